/*
 * Runs the tower window around one server record, `_towerVo`, which `show` stores and the other
 * actions read and partly patch. Touching a floor on the ladder displays its monster and drops,
 * and the floor due next also opens the hero choice, from which a fight is requested. Sweeps,
 * resets and purchases each send a request and act on its answer, where a refusal ends the action.
 * The next and the top floor are also kept in `Common`, where the checks for fights and sweeps
 * find them. Actions that need the record return early while it is absent.
 */
#include "windows/adventure/tower/Tower.h"

#include "battle/phases/Start.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/HeroClass.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "data/Rules.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "windows/adventure/ChapterTaskTip.h"
#include "windows/adventure/StageGoods.h"
#include "windows/adventure/tower/TowerListItem_Tower.h"
#include "windows/goals/NewGuide.h"

#include <algorithm>

static WindowMaker maker({.layout = "Tower", .slot = &Common::towerWin, .codes = {13200, 13298}, .closeOrder = 28},
                         [](const Value&) { return make<Tower>(); });
void openTowerWindow() { openWindow("Tower"); }

enum { kShow = 13200, kBuyReset = 13201, kSweep = 13202, kReset = 13203, kFight = 13204 };
constexpr int kPlaces = 3;

void Tower::initialize()
{
    std::vector<TeamPicker::Hero> heroes;
    std::vector<TeamPicker::Place> places;
    for (MyImage* portrait :
         std::initializer_list<MyImage*>{_selectRole1, _selectRole2, _selectRole3, _selectRole4, _selectRole5}) {
        // The role follows from the number of heroes added so far, so the portraits must stay
        // listed in role order: the first gets 0 + 1 = 1.
        int role = int(heroes.size()) + 1;
        heroes.push_back({portrait, roleLv(role), selectLabel(role)});
        // Keeps the label from catching touches meant for the portrait.
        deaLabel(role)->setTouchable(false);
    }
    for (int place = 1; place <= kPlaces; ++place) places.push_back({optHero(place), battleRoleLv(place)});
    _team.start(this, heroes, places, "optHero");

    _buyFightNumBt->setVisible(false);
    // Must exist before the record is requested, because `show` draws on it, and before a guide
    // row looks up a box.
    _ladder = make<TowerLadder>(this, [this](int floor) { touched(floor); });
    _towerStoreyBox->add(_ladder);
    setGuideRows(this, {{"TowBox_", [this] { openFightHeroBox(); }, [this](int box) { return _ladder->box(box); }},
                        {"selectRole1", [this] { selectTeam(); }}});
    askView(this, kShow, {}, [this](const Value& tower) { show(tower); });
}

void Tower::dataReceive(int code, const Value& body)
{
    // A record that arrives outside the request in `initialize` takes the same path through
    // `show`.
    if (code == kShow) show(body);
}

// The floors -------------------------------------------------------------------------------------------------------

void Tower::show(const Value& tower)
{
    constexpr int kMostFloors = 100;
    // `MaxLayer` arrives as the highest cleared floor. With 7 cleared of 40, `next` is 8; with all
    // 40 cleared it is 41, above `top`, which marks the tower as finished.
    int top = std::clamp(tower["Layer"].toInt(), 0, kMostFloors), next = std::min(tower["MaxLayer"].toInt(), top) + 1;
    // Has to be compared before `Common::nowTowLayer` is overwritten below. `_floor` is 0 until
    // the first record has been shown, so a fresh window always draws its ladder.
    bool isNew = !_floor || next != Common::nowTowLayer; // otherwise the player may be looking at another floor
    _towerVo = tower;
    _isFinished = next > top;
    Common::nowTowLayer = next;
    Common::maxTowLayer = top;
    // From here on the entry means the floor to fight, not the highest cleared one. `touched` and
    // `report` rely on this changed meaning.
    _towerVo.set("MaxLayer", std::min(next, top)); // if all floors are cleared, shows the last one
    if (isNew) _ladder->show(next, top);
    _towerStoreyBox->setVisible(true);
    _fightNum->setText(tower["HitNum"].toInt());
    _lbl_towerNumEnd->setText(next - 1);
    // After progress the view moves to the floor to fight; on a mere refresh it stays where the
    // player left it.
    showFloor(isNew ? _towerVo["MaxLayer"].toInt() : _floor);
    if (Common::newGuideSortId != NewGuideSort::OpenTower) return;
    setNewGuideWindowTop();
    tellGuide("ready");
}

void Tower::showFloor(int floor)
{
    constexpr size_t kDrops = 5;
    _floor = floor;
    // In this table the `Hard` column holds the floor number.
    Value row = SQLite::query("SELECT * FROM chaptergoods_as WHERE ChapterId = :chapter AND Hard = :floor",
                              Value::record({{"chapter", _towerVo["ChapterId"]}, {"floor", floor}}))[0];
    _towerNum->setText(floor);
    _monsterName->setText(row["ResName"]);
    _monsterLv->setText(row["ResLv"]);
    _towerInfo->setText(row["Info"]);
    Value drops = Value::list();
    // Keeps the first five drops and ignores the rest.
    for (const StageGoods& drop : stageGoods(row["GoodsArr_Down"].toText()))
        if (drops.size() < int(kDrops))
            drops.push(Value::record({{"Pic", drop.pic}, {"Name", drop.name}, {"IsSp", true}}));
    showGoods(_towerDropBox, drops, {.step = kGoodsSlot});
}

void Tower::touched(int floor)
{
    showFloor(floor);
    // Other floors are only displayed. In a finished tower `MaxLayer` is the last floor, so
    // touching that one leads to the message in `openFightHeroBox`.
    if (floor == _towerVo["MaxLayer"].toInt()) openFightHeroBox();
}

// The fight --------------------------------------------------------------------------------------------------------

void Tower::openFightHeroBox()
{
    if (_towerVo.isAbsent()) return;
    if (_isFinished) return Common::gameMain->alertMessage(selectLanguage("InitBattle_Tower2"));
    _team.setAllowed([](int) { return true; }); // also dead heroes, since the server decides
    // Sets each label both ways, so the marks of heroes no longer in `DelList` disappear when the
    // box opens again.
    for (int role = 1; role <= HeroClass::kCount; ++role)
        deaLabel(role)->setVisible(_towerVo["DelList"].indexOf(role) >= 0);
    openBox(_fightHeroBox, {.darkness = 0.6, .closesOnOutsideTouch = false});
}

/// Used by the lesson, where the player touches only the first hero: fills the other places as well.
void Tower::selectTeam()
{
    selectRole(1);
    // The team's size is read anew for each hero, so the picking stops once three places are
    // taken.
    for (const RoleObj* hero : team())
        if (int(_team.classes().size()) < kPlaces) selectRole(hero->RoleId);
}

void Tower::closeChooseWin() { closeBox(_fightHeroBox); }

void Tower::fightTower()
{
    constexpr int kChapter = 26;
    if (_team.empty()) return Common::gameMain->alertMessage(Inter::Tower_ChooseHeroTip);
    if (isHavePack(Common::nowTowLayer, kChapter)) return;
    if (_towerVo["HitNum"].toInt() < 1) return Common::gameMain->alertMessage(Inter::Tower_NoHitNum);
    // The team is copied at the moment of the request, so the line-up matches what was sent even
    // if the player picks other heroes before the answer. A positive answer is the battle's id;
    // anything else goes to `refused`.
    askOnce(this, _fightTowerBt, kFight, {_team.text("Id")}, [this, team = _team.classes()](const Value& battleId) {
        if (battleId.toInt() > 0)
            start(battleId.toInt(), team);
        else
            refused(kFight, battleId);
    });
}

void Tower::start(int battleId, const std::vector<int>& team)
{
    // The line-up changes before the fight starts, so that the battle begins with the chosen team.
    Common::mainUIWin->jobs->lineup.changeTeamInfo(team);
    battle::startFight(BattleKind::Tower, battleId);
    ChapterTaskTip::instance().refreshInfo(
        Value::record({{"TaskSortId", ChapterTaskType::TYPE_200}, {"nowLayer", Common::nowTowLayer}}));
}

// Sweeps -----------------------------------------------------------------------------------------------------------

void Tower::fastSweepTower()
{
    if (_towerVo.isAbsent()) return;
    // The next floor being 1 means that none is cleared, so there is nothing to sweep.
    if (Common::nowTowLayer == 1) return Common::gameMain->alertMessage(Inter::Tower_NoLayer);
    // A sweep is offered only from the start of the tower. Above 1, the player has to reset with
    // `fightTowerAgain` first.
    if (_towerVo["NowLayer"].toInt() > 1) return Common::gameMain->alertMessage(Inter::Tower_NoAttackNum);
    _lbl_towerNumStart->setText(_towerVo["NowLayer"]);
    openBox(_container_sweepBox, {.closesOnOutsideTouch = false});
}

void Tower::closeMinWin() { closeBox(_container_sweepBox); }

void Tower::gotoSweepTower()
{
    askOnce(this, _btn_gotoSweepBt, kSweep, {}, [this](const Value& rows) {
        if (!refused(kSweep, rows)) report(rows);
    });
    // Doesn't wait for the answer: the question closes at once, and the report opens later if the
    // sweep is accepted.
    closeMinWin();
}

void Tower::report(const Value& rows)
{
    Value all = Value::list();
    for (const Value& row : rows) all.push(row);
    if (!all.empty()) {
        all.push(Value::record({{"Layer", _towerVo["MaxLayer"].toInt() + 1}, {"IsEnd", true}}));
        // Records the sweep locally: with floor 8 next, `NowLayer` becomes 8, and `fastSweepTower`
        // refuses until a reset sets it to 1. An empty report leaves it unchanged.
        _towerVo.set("NowLayer", Common::nowTowLayer);
    }
    // Alternates 0 and 1 from row to row, the closing row included.
    for (int i = 0; i < all.size(); ++i) all[i].set("Index", i % 2);
    // Longer reports use a shorter pace: 10 rows get 666 ms, 11 get 333 ms and 31 get 166.5 ms.
    // The closing row counts too.
    Ms pace = all.size() > 30 ? 166.5ms : all.size() > 10 ? 333ms : 666ms;
    _sweepReportList->setRow<TowerListItem_Tower>();
    _sweepReportList->setLayout(ListLayout::vertical(3, 10));
    _sweepRows.start(_sweepReportList, all, pace);
    openBox(_container_sweepReportBox, {.closesOnOutsideTouch = false});
}

void Tower::closeSweepReport() { closeBox(_container_sweepReportBox); }

// Starting again ---------------------------------------------------------------------------------------------------

void Tower::fightTowerAgain()
{
    if (_towerVo.isAbsent()) return;
    // On floor 1 with no dead heroes, a reset would change nothing, so it isn't offered.
    if (_towerVo["NowLayer"].toInt() == 1 && _towerVo["DelList"].empty())
        return Common::gameMain->alertMessage(Inter::Tower_NoAllow);
    confirm(this, Inter::Tower_ChangleTip, [this] {
        askOnce(this, _fightAgainBt, kReset, {}, [this](const Value& status) {
            if (refused("ResetTower", status)) return;
            // Patches the two entries that a reset affects, without requesting the record again.
            // Sweeping becomes possible, and the next opening of the hero box shows no hero as
            // dead.
            _towerVo.merge(Value::record({{"NowLayer", 1}, {"DelList", Value::list()}}));
            Common::gameMain->alertMessage(selectLanguage("ResetTower"));
        });
    });
}

void Tower::buyFightNum()
{
    constexpr int kVip = 5;
    if (Common::vipLv < kVip) return Common::gameMain->alertMessage(Inter::Tower_VipTip);
    buyReset(true);
}

/// The answer is a price above 0, or the result of the purchase.
void Tower::buyReset(bool asksPrice)
{
    // Goes round twice: `true` sends 1 and brings the price, and the player's consent calls this
    // again with `false`, which sends 0 and buys.
    askOnce(this, _buyFightNumBt, kBuyReset, {int(asksPrice)}, [this](const Value& answer) {
        // Purchases still open: with a maximum of 3 and 1 used, the question names 2.
        int left = _towerVo["MaxRefreshNum"].toInt() - _towerVo["RefreshNum"].toInt();
        if (int price = answer.toInt(); price > 0)
            confirmPrice(this, strReplace(Inter::Tower_BuyTowerTime, left, "{0}"), price, [this] { buyReset(false); });
        else if (!refused("BuyTowerNum", answer))
            Common::gameMain->alertMessage(selectLanguage("BuyTowerNum"));
    });
}
