/*
 * Shows the settlement with its rewards and leads on from there. show() fills and arranges the
 * panel, then stars and stamp land in a chain of callbacks. close() leaves the fight, if need be
 * after a film about new skills, using what show() has kept from the report. nextFloor() raises
 * the shared floor number before the server has agreed, and stay() takes that back.
 */
#include "battle/report/Settlement.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "battle/report/BattleReport.h"
#include "data/Common.h"
#include "data/Rules.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SoundAction.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "kit/Numbers.h"
#include "stage/MainRender.h"
#include "windows/adventure/ChapterTaskTip.h"

#include <algorithm>

namespace battle
{

SettlementPlaces placeSettlement(SettlementPlaces now, const SettlementHeights& heights, bool hasDrops, bool hasFirst)
{
    // Only the first-time rewards: a list 100 high puts the buttons at 278 + 100 + 20 = 398, and
    // the other places stay.
    if (hasFirst && !hasDrops) {
        now.firstTitle = 238;
        now.first = 278;
        now.buttons = now.first + heights.first + 20;
        return now;
    }
    now.exp = hasFirst ? 181 : 204;
    now.dropTitle = hasFirst ? 230 : 265;
    // The list starts 10 above the lower edge of its title: a title at 230 that is 40 high puts it
    // at 260.
    now.drops = now.dropTitle + heights.dropTitle - 10;
    if (hasFirst) {
        // Relative to the current place, so the result must not be fed in again.
        now.firstTitle -= 15;
        now.first -= 15;
    }
    // Neither list is shown here, because the other case without drops has already returned. With
    // an experience box 60 high the buttons move to 204 + 60 + 80 = 344.
    if (!hasDrops) now.buttons = now.exp + heights.exp + 80;
    return now;
}

void Settlement::show(const Value& report)
{
    Common::gameMain->root()->clearStarTime();
    _isFirstPassSection = true;
    _isBackCity = report["IsBackCity"].toBool() || Common::series == Series::Elite;
    _firstWinData = report["GoodsList"];
    _report._container_settlementOfAccountsBox->setVisible(true);
    _report._resultBox->setVisible(Common::series != Series::Elite);
    _report._starBgBox->setVisible(Common::series == Series::Elite);
    showNumber(_report._qb_lbl_reportExp, report["Exp"].toInt(), {"exp_", &_report});
    showNumber(_report._qb_lbl_reportGameMoney, report["GameMoney"].toInt(), {"gold_", &_report});
    showLists(report["GoodsList"], report["GoodsListFirst"]);
    if (Common::battleWin) Common::battleWin->jobs->teardown.readyCloseWin();
    showButtons();
    // Elite fights show their stars first, at most 3 even for a higher rank, and the last star
    // calls stamp().
    if (Common::series != Series::Elite)
        stamp();
    else if (int stars = std::min(report["Rank"].toInt(), 3); stars > 0)
        addStar(1, stars);
}

void Settlement::showLists(const Value& drops, const Value& first)
{
    constexpr double kStep = 74;
    BattleReport& r = _report;
    _hasFirst = !first.empty();
    showGoods(r._fbRewardBox, drops, {.width = 528, .step = kStep});
    showGoods(r._firstReportListBox, first, {.width = 522, .step = kStep});
    setShown({r._dropOutFont, r._fbRewardBox}, !drops.empty());
    for (Node* part : {r._container_firstReportTitle.get(), r._firstReportListBox.get()}) part->setVisible(_hasFirst);
    r._img_additionalReward->setVisible(Common::series == Series::Elite);
    r._img_firstReporFont->setVisible(Common::series != Series::Elite);

    // Runs after showGoods(), because the height of the first-time list depends on what was put
    // into it.
    SettlementPlaces at =
        placeSettlement({r._god_ExpBox->y(), r._dropOutFont->y(), r._fbRewardBox->y(),
                         r._container_firstReportTitle->y(), r._firstReportListBox->y(), r._buttonBox->y()},
                        {r._god_ExpBox->height(), r._dropOutFont->height(), r._firstReportListBox->height()},
                        !drops.empty(), _hasFirst);
    const std::pair<Node*, double> parts[] = {
        {r._god_ExpBox, at.exp},           {r._dropOutFont, at.dropTitle},
        {r._fbRewardBox, at.drops},        {r._container_firstReportTitle, at.firstTitle},
        {r._firstReportListBox, at.first}, {r._buttonBox, at.buttons}};
    for (auto [part, y] : parts) part->setY(y);
}

void Settlement::showButtons()
{
    constexpr double kBackAlone = 130, kPickAlone = 110;
    // With 8 floors, floor 7 still offers the next one and floor 8 doesn't.
    bool hasNextFloor = Common::fight->hasFloors && Common::nowTowLayer + 1 <= Common::maxTowLayer;
    _report._nextbutten->setVisible(hasNextFloor);
    _report._btn_backCity1Bt->setVisible(Common::fight->hasFloors);
    _report._btn_pickGiftBt->setVisible(!Common::fight->hasFloors);
    if (!hasNextFloor) _report._btn_backCity1Bt->setX(kBackAlone);
    _report._btn_pickGiftBt->setX(kPickAlone);
    if (hasNextFloor) climbOn();
}

/// Continues by itself if auto-battle is on.
void Settlement::climbOn()
{
    if (!Common::hasAiOnMyHero) return;
    Common::gameMain->alertMessage("挂机中");
    _atuoTime = after(&_report, 3s, [this] { nextFloor(); });
}

// Stars and stamp land one after the other -------------------------------------------------------------------------

/// Shrinks a picture from three times its size to its place.
static void land(Node* picture, std::function<void()> then)
{
    // The picture's pivot must already be at its centre, or it would shrink towards a corner.
    picture->setScale(3);
    picture->setAlpha(0.5);
    tween(picture, 0.35, easeIn)
        ->to(Prop::scaleX, 1)
        ->to(Prop::scaleY, 1)
        ->to(Prop::alpha, 1)
        ->onComplete(std::move(then));
}

void Settlement::addStar(int number, int count)
{
    after(&_report, 100ms, [=, this] {
        Container& panel = *_report._container_settlementOfAccountsBox;
        // Measured in the panel's coordinates, because the star is added to the panel and not to
        // its background.
        Rect place = _report.img_starBg(number)->bounds(&panel);
        Point centre{place.x + place.width / 2, place.y + place.height / 2};
        auto star = make<Image>(_report.selectResByName("startbig"));
        star->setName("Star_" + std::to_string(number));
        star->setPivot(star->width() / 2, star->height() / 2);
        star->move(centre.x, centre.y);
        panel.add(star);
        land(star, [=, this, &panel] {
            SoundAction::playSound("seal");
            playClip(&panel, _report.selectResArrByName("startEffect"), centre, {.loop = true});
            // Each star starts the next only after it has landed: with a count of 3 the order is
            // 1, 2, 3, stamp.
            number < count ? addStar(number + 1, count) : stamp();
        });
    });
}

void Settlement::stamp()
{
    if (!_hasFirst) return;
    Image& seal = *_report._sweepSeal;
    Point centre{seal.x() + seal.width() / 2, seal.y() + seal.height() / 2};
    seal.setPivot(seal.width() / 2, seal.height() / 2);
    // Moving the pivot alone would shift the seal by half its size, so it is placed at the centre
    // worked out before.
    seal.move(centre.x, centre.y);
    seal.setVisible(true);
    // Adding it again puts it above the stars that were added in the meantime.
    _report._container_settlementOfAccountsBox->add(&seal);
    land(&seal, {});
}

// The way on -------------------------------------------------------------------------------------------------------

void Settlement::close()
{
    constexpr Ms kPause = 500ms;
    if (std::exchange(_isClosing, true)) return;
    std::vector<std::string> skills;
    for (const Value& goods : _firstWinData)
        if (std::string pic = goods["Pic"].toText(); pic.find("skill") != std::string::npos) skills.push_back(pic);
    // Without a new skill the player leaves at once, to the street named by the server only if the
    // report or an elite fight asks for it.
    if (skills.empty()) return _report.leave(_isBackCity ? _report._streetId : 0);
    after(&_report, kPause, [=, this] {
        _report._container_settlementOfAccountsBox->setVisible(false);
        // The window may be gone when the film ends, so the callback holds only a weak reference.
        Common::gameMain->root()->playNewHeroMovie(0, skills, [report = Weak<BattleReport>(&_report)] {
            if (Ref<BattleReport> kept = report.get()) kept->leave(0);
        });
    });
}

void Settlement::showFloor()
{
    ChapterTaskTip::instance().refreshInfo(
        Value::record({{"TaskSortId", ChapterTaskType::TYPE_200}, {"nowLayer", Common::nowTowLayer}}));
}

void Settlement::nextFloor()
{
    constexpr int kTower = 26;
    // The button and the auto-battle timer both lead here; a timer left running could start the
    // climb a second time.
    cancel(_atuoTime);
    std::string heroes = Common::battleWin ? Common::battleWin->getMyHeroIdArrStr() : "";
    // Both checks come before anything is changed, so returning here leaves nothing to undo.
    if (heroes.empty() || isHavePack(Common::nowTowLayer, kTower)) return;
    _report._nextbutten->setEnabled(false);
    ++Common::nowTowLayer;
    showFloor();
    // A lost request is tried again after 3 seconds if auto-battle is on. A refusal only calls
    // stay() and leaves the choice to the player.
    auto lost = [this] {
        stay();
        climbOn();
    };
    auto answered = [=, this](const Value& battleId) {
        if (refused(19005, battleId)) return stay();
        ask(&_report, 10200, {battleId}, {}, lost); // the fight takes the record
    };
    askOnce(&_report, nullptr, 19005, {heroes}, answered, lost);
}

/// The next floor couldn't be started.
void Settlement::stay()
{
    // Undoes the step of nextFloor(), for example from 8 back to 7, so it may run only once for
    // each raise.
    --Common::nowTowLayer;
    showFloor();
    _report._nextbutten->setEnabled(true);
}

} // namespace battle
