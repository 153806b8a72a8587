/*
 * Drives a window with four dungeons, each with an entry picture and a box of details.
 * initialize() fills _panels and requests the list, listed() fills _raids, and a touch on an entry
 * leads through open(), a request, told() and merge() to show(). _panels, _raids and kDungeons
 * share one index, so their order must agree. _now is the dungeon opened last, and _renewed the
 * one whose attempts are being bought; they decide where late answers belong. A purchase first
 * asks for the price, then for the player's consent, and its counts end up in bought().
 */
#include "windows/adventure/raid/Raid.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/EffectTexture.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "kit/Visual.h"
#include "windows/adventure/raid/Dungeons.h"
#include "windows/goals/NewGuide.h"

#include <algorithm>

using namespace raid;

// The maker unpacks the one value that openRaidWindow() puts into the list.
static WindowMaker maker({.layout = "Raid", .slot = &Common::raidWin, .codes = {11900, 11998}, .closeOrder = 13},
                         [](const Value& arg) { return make<Raid>(arg[0].toInt()); });
void openRaidWindow(int chooseRaid) { openWindow("Raid", {chooseRaid}); }

// The guide --------------------------------------------------------------------------------------------------------

static bool isOfDungeons()
{
    // The check for an open guide comes first, because endGuide() uses newGuideWin without a check
    // of its own and callers rely on this result.
    return Common::newGuideWin && std::ranges::any_of(kDungeons, [](const Dungeon& dungeon) {
               return dungeon.guide == Common::newGuideSortId;
           });
}

/// Closes the guide. Only the lesson about materials counts as finished then.
static void endGuide()
{
    NewGuide& guide = *Common::newGuideWin.get();
    Common::newGuideSortId == NewGuideSort::EquipRaid ? guide.finish() : guide.closeWin();
}

/// A lesson about one dungeon ends when the player opens another.
static void guideTo(int dungeon)
{
    // The lesson about this dungeon goes on, one about another dungeon ends, and a lesson about
    // anything else is left alone.
    if (Common::newGuideSortId == kDungeons[dungeon].guide)
        tellGuide("touch");
    else if (isOfDungeons())
        endGuide();
}

// The window -------------------------------------------------------------------------------------------------------

void Raid::initialize()
{
    // The rows are in the order GoldRun, Trial, Exp, Material. The trial has no field for
    // "DesInfo", so show() has to check `info` for null.
    _panels = {
        {_raidBg1, _raidInfoBox1, _raidInfo1, _raidTime1, _moneyVipTime, _moneyVipIcon, _refreshBt1},
        {_raidBg2, _raidInfoBox2, nullptr, _roleRaidTime, _roleVipTime, _roleVipIcon, _buyRoleRaidBt},
        {_raidBg3, _raidInfoBox3, _raidInfo3, _raidTime3, _expVipTime, _expVipIcon, _refreshBt3},
        {_raidBg4, _raidInfoBox4, _raidInfo4, _raidTime4, _equipVipTime, _equipVipIcon, _refreshBt},
    };
    for (int i = 0; i < int(_panels.size()); ++i) {
        MyImage* entry = _panels[size_t(i)].entry;
        // Each entry starts with false here, and listed() sets true just for the dungeons whose
        // record it stores.
        setGrayAble(entry, false);
        listen(entry, TouchEvent::kType, this, [this, i, entry](TouchEvent& event) {
            if (event.touch(entry, TouchPhase::Began)) open(i);
        });
    }
    for (auto [tip, box] : {std::pair{&_tips[0], _raidInfoBox3.get()}, {&_tips[1], _raidInfoBox4.get()}}) {
        *tip = make<Image>(selectResByName("shallStart"));
        (*tip)->setTouchable(false);
        box->add(*tip);
    }
    startTrials();
    showBalances(this, {.gold = _gameMoney, .crystals = _money});
    constexpr Point kOntoSign{0, -80}; // from the middle of a dungeon's picture to its sign
    std::vector<GuideRow> targets;
    for (const char* name :
         {"raidBg1", "raidBg2", "raidBg3", "raidBg4", "raidRoom3_1", "raidRoom4_1", "gotoRaidBt1", "enterRaidBt1"})
        targets.push_back({.name = name, .shift = kOntoSign});
    setGuideRows(this, std::move(targets)); // these rows have no handlers: touches reach the controls
    ask(this, 11900, {}, [this](const Value& dungeons) { listed(dungeons); });
}

constexpr int kBought = 11924;

void Raid::dataReceive(int code, const Value& body)
{
    // The message isn't searched for a dungeon. A purchase noted in _renewed claims it once,
    // otherwise it goes to the dungeon opened last. Before a dungeon has been opened, it is
    // dropped.
    if (code == kBought && _now >= 0) bought(_renewed < 0 ? _now : std::exchange(_renewed, -1), body);
}

// The four dungeons ------------------------------------------------------------------------------------------------

void Raid::listed(const Value& dungeons)
{
    // From now on a missing record means that the dungeon isn't open, and open() says so. Before
    // the list is here, open() stays silent.
    _isListed = true;
    for (const Value& dungeon : dungeons) {
        int sort = dungeon["ChapterSortId"].toInt();
        Value record = chapterRow(dungeon["ChapterId"]);
        // The server counts from 1 and _raids from 0, so sort 4 fills index 3. A dungeon without a
        // row from chapterRow(), or with a sort out of range, is left out and can't be opened.
        if (record.isAbsent() || sort < 1 || sort > _raids.size()) continue;
        record.merge(dungeon);
        // NowHitNum counts the attempts used, since left() subtracts it from the maximum: a
        // MaxAtkNum of 5 and a HitNum of 2 give 3.
        record.set("NowHitNum", std::max(0, dungeon["MaxAtkNum"].toInt() - dungeon["HitNum"].toInt()));
        _raids.set(sort - 1, record);
        setGrayAble(_panels[size_t(sort - 1)].entry, true);
    }
    if (isOfDungeons()) {
        tellGuide("listed");
        setNewGuideWindowTop();
    }
    pointAt(_chooseRaid);
}

void Raid::pointAt(int place)
{
    // `place` counts the pictures from the left and isn't a dungeon's index: 0 is Exp, which is
    // panel 2. A place outside 0 to 3 shows no finger.
    constexpr int kFromTheLeft[] = {Exp, Trial, Material, GoldRun};
    if (place < 0 || place >= int(std::size(kFromTheLeft))) return;
    const MyImage* entry = _panels[size_t(kFromTheLeft[place])].entry;
    Point middle{entry->x() + entry->width() / 2, entry->y() + entry->height() / 2};
    EffectMovie::buildEffectByName(this, "fingerclick", [this, middle](Ref<EffectMovie> finger) {
        if (_now >= 0) return finger->dispose(); // a dungeon has been opened in the meantime
        finger->setTouchable(false);
        // Kept so that open() can remove the finger once a dungeon has been chosen.
        _finger = finger;
        playClip(this, finger, middle, {.fps = 0, .loop = true});
    });
}

/// Gives feedback before the server has answered.
static void flash(Node* entry)
{
    entry->setAlpha(0.5);
    tween(entry, 0.3)->to(Prop::alpha, 1);
}

void Raid::open(int dungeon)
{
    Value record = _raids[dungeon];
    if (record.isAbsent()) return _isListed ? Common::gameMain->alertMessage(Inter::Raid_NoOpen) : void();
    // Set before the request, because told() compares it with the dungeon of the answer, and a
    // finger that is still loading is dropped because of it.
    _now = dungeon;
    flash(_panels[size_t(dungeon)].entry);
    if (dungeon == Trial)
        askTrial();
    else
        askView(this, _panels[size_t(dungeon)].box, kDungeons[dungeon].info, {record["ChapterId"]},
                [=, this](const Value& reply) { told(dungeon, reply); });
    guideTo(dungeon);
    if (_finger) _finger->removeFromParent(true);
}

/// Ignores the answer if the player has opened another dungeon in the meantime.
void Raid::told(int dungeon, const Value& reply)
{
    // The record takes in the reply in either case. Only the box stays hidden if the player has
    // moved on.
    merge(dungeon, reply);
    if (dungeon == _now) show(dungeon);
}

void Raid::merge(int dungeon, const Value& reply)
{
    Value record = _raids[dungeon];
    int chapter = record["ChapterId"].toInt();
    // Emptied first, so that a reply without one of these fields doesn't leave an old value
    // behind.
    for (const char* key : {"RefreshNum", "MaxRefreshNum", "Hard"}) record.set(key, Value());
    if (dungeon == Trial) record.set("NowHitNum", Value()); // the hero before had his own
    record.merge(reply);
    // Put back in case the reply has a ChapterId of its own: open(), buyRuns() and gotoRaid1() go
    // by the one from the list.
    record.set("ChapterId", chapter);
}

void Raid::show(int dungeon)
{
    const Panel& panel = _panels[size_t(dungeon)];
    Value record = _raids[dungeon];
    if (panel.info) panel.info->setText(record["DesInfo"]);
    panel.vipIcon->setTexture(commonPicture("vipIcon" + std::to_string(Common::vipLv)));
    // The table holds a pointer, so the number is read anew each time the box is shown.
    panel.vipTime->setText(*kDungeons[dungeon].attempts);
    showAttempts(dungeon);
    if (dungeon == Trial) showTrial();
    if (dungeon == Exp || dungeon == Material) showRooms(dungeon);
    for (const Value& item : record["ItemList"]) {
        // GoodsId 404 gives 1 and 405 gives 2, the same numbers that buyProps() takes. Other goods
        // have no fields here and are skipped.
        int number = item["GoodsId"].toInt() - 403; // 1 = magnet, 2 = shield
        if (number != 1 && number != 2) continue;
        propsNum(number)->setText(item["NowNum"]);
        propsMoney(number)->setText(item["NeedMoeny"]);
        itemInfo(number)->setText(item["Info"]);
    }
    // The box appears last, when its texts are already filled in.
    fade(panel.box, true);
}

int Raid::left(int dungeon) const
{
    Value record = _raids[dungeon];
    // With a MaxHitNum of 5 and a NowHitNum of 3, 2 are left. The limit of 0 matters to
    // showAttempts(), where a negative number would count as true.
    return std::max(0, record["MaxHitNum"].toInt() - record["NowHitNum"].toInt());
}

void Raid::showAttempts(int dungeon)
{
    const Panel& panel = _panels[size_t(dungeon)];
    panel.attempts->setText(left(dungeon));
    // An attempt can be bought only when none is left. The start button of the gold run appears in
    // the opposite case, so one takes the place of the other.
    panel.refresh->setVisible(!left(dungeon));
    if (dungeon == GoldRun) _gotoRaidBt1->setVisible(left(dungeon));
}

void Raid::backToRaidRoom()
{
    // _now keeps its value when the boxes close, so counts that arrive afterwards still find their
    // dungeon.
    for (const Panel& panel : _panels)
        if (panel.box->visible()) fade(panel.box, false);
}

// Buying attempts --------------------------------------------------------------------------------------------------

void Raid::refreshRaidTime1() { buyAttempts(GoldRun); }
// The numbers in these names are those of the panels, one more than the index: 3 is Exp, index 2.
void Raid::refreshRaidTime3() { buyAttempts(Exp); }
void Raid::refreshRaidTime4() { buyAttempts(Material); }
void Raid::buyRoleRaid() { buyAttempts(Trial); }

void Raid::buyAttempts(int dungeon)
{
    bool isPrivileged = *kDungeons[dungeon].attempts > 0;
    // A player who may buy gets further only when his attempts are used up.
    if (isPrivileged && !isUsedUp(dungeon)) return;
    if (!isPrivileged && !hasAttempts(dungeon)) return;
    if (!isPrivileged)
        return confirm(this, Inter::Raid_NeedToChargeVip, [this] {
            closeWin();
            if (Common::cityWin) follow([] { Common::cityWin->openVipWin(); });
        });
    // The trial is bought for a hero and the others for a chapter. Both ways ask for the price
    // first.
    dungeon == Trial ? buyTrials(_role, true) : buyRuns(dungeon);
}

/// The new counts arrive as a message of their own. A price is only asked for while the player still looks at what it
/// is for.
void Raid::buyRuns(int dungeon)
{
    // The callbacks hold `row` by reference, which stays valid because kDungeons exists as long as
    // the program runs.
    const Dungeon& row = kDungeons[dungeon];
    MyButton* pressed = _panels[size_t(dungeon)].refresh;
    Value chapter = _raids[dungeon]["ChapterId"];
    // One code serves both requests: the second value is 1 to ask for the price and 0 to buy.
    askOnce(this, pressed, row.price, {chapter, 1}, [=, this, &row](const Value& price) {
        if (refused(row.price, price) || !isOpen(_panels[size_t(dungeon)].box)) return;
        confirmPrice(this, row.question, price.toInt(), [=, this, &row] {
            if (!isUsedUp(dungeon)) return; // midnight has brought new attempts
            // Noted before the request goes out. If the player opens another dungeon before the
            // counts arrive, dataReceive() would otherwise give them to that one.
            _renewed = dungeon;
            askOnce(this, pressed, {row.price, kBought}, {chapter, 0},
                    [&row](const Value& status) { refused(row.price, status); });
        });
    });
}

/// Both answers are {Result, Obj}. Obj is the price, or the updated trial, also after a refusal.
void Raid::buyTrials(int role, bool asksPrice)
{
    constexpr const Dungeon& row = kDungeons[Trial];
    // Called twice for a purchase: with asksPrice true it leads to the question, and the player's
    // consent calls it again with false.
    askOnce(this, _buyRoleRaidBt, row.price, {role, int(asksPrice)}, [=, this](const Value& answer) {
        const Value& told = answer["Obj"];
        bool isRefused = refused(row.price, answer["Result"]);
        // After a change of hero the answer belongs to someone who is no longer shown. A refusal
        // has been handled by then.
        if (role != _role) return;
        // A record holds new counts and ends the purchase, even after a refusal, when it corrects
        // what is shown. Otherwise Obj is read as the price.
        if (told.isRecord()) return bought(Trial, told);
        if (!isRefused && isOpen(_panels[Trial].box)) {
            confirmPrice(this, row.question, told.toInt(), [=, this] {
                if (isUsedUp(Trial)) buyTrials(role, false);
            });
        }
    });
}

void Raid::bought(int dungeon, const Value& counts)
{
    // Only the counts that the answer contains are replaced. The rest of the record, such as its
    // texts and items, stays as it was.
    for (const char* count : {"NowHitNum", "MaxHitNum", "RefreshNum", "MaxRefreshNum"})
        if (counts.has(count)) _raids[dungeon].set(count, counts[count]);
    showAttempts(dungeon);
}

// The gold run -----------------------------------------------------------------------------------------------------

void Raid::gotoRaid1()
{
    City* city = Common::cityWin.get();
    const RoleObj* leader = getLeaderRole();
    // Nothing may be changed before these checks: the run needs an attempt, the city to hand over
    // to and a leader.
    if (!hasAttempts(GoldRun) || !city || !leader) return;
    if (Common::newGuideSortId == kDungeons[GoldRun].guide) tellGuide("touch");
    Common::isNeedJumpStreet = false;
    Common::raceGameMoney = 0;
    Common::mainUIWin->jobs->lineup.changeIsBattle(leader->RoleId);         // without partners
    city->jobs->handover.openParkour(_raids[GoldRun]["ChapterId"].toInt()); // closes this window
}

/// During a lesson, a touch beside the box also closes it.
void Raid::buyPropsBt() { openBox(_buyPropsBox, {.darkness = 0.5, .closesOnOutsideTouch = bool(Common::newGuideWin)}); }
void Raid::closeBuyPropsBox() { closeBox(_buyPropsBox); }

void Raid::buyProps(int number)
{
    constexpr int kBuy = 11928, kMagnet = 404, kShield = 405;
    // Number 1 asks for the magnet, and any other number for the shield, so callers should keep to
    // 1 and 2.
    askPerTap(this, propsBt(number), kBuy, {number == 1 ? kMagnet : kShield}, [this](const Value& goodsId) {
        if (refused(kBuy, goodsId)) return;
        // The purchase is added to the local record, so that show() can display the new number
        // without another request.
        for (const Value& item : _raids[GoldRun]["ItemList"])
            if (item["GoodsId"] == goodsId) item.set("NowNum", item["NowNum"].toInt() + 1);
        show(GoldRun);
        Common::gameMain->alertMessage(Inter::Raid_BuySuccess);
    });
}

// Closing ----------------------------------------------------------------------------------------------------------

void Raid::hideMinBox()
{
    // Lessons about the dungeons end with their boxes, while a lesson about anything else goes on.
    if (isOfDungeons()) endGuide();
    backToRaidRoom();
}

void Raid::closeWin()
{
    // The lesson "trial" outlasts the window. Any other guide that is open ends here, even one
    // that isn't about a dungeon.
    if (Common::newGuideWin && !isLesson("trial")) endGuide();
    RaidClass::closeWin();
}
