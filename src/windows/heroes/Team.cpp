/*
 * Shows the team as a strip of boxes and lets the player rearrange it. Box 1 holds the captain, 2
 * and 3 the partners, and the boxes from kFirstStandby on the rest. A first tap on a place sets
 * _orderType and marks the candidates; a second tap picks a hero or cancels. The change goes to
 * the server, and only an agreement alters the heroes' Position and IsHead. changed() then
 * refreshes the HUD and redraws the boxes. The requests can outlive the window, so their answers
 * work on the heroes and not on the window's own state.
 */
#include "windows/heroes/Team.h"

#include "city/City.h"
#include "data/Game.h"
#include "data/Rules.h"
#include "data/Team.h"
#include "hud/MainUIWin.h"
#include "kit/Ask.h"
#include "kit/assets/SoundAction.h"
#include "kit/GuideRows.h"
#include "kit/Numbers.h"
#include "platform/time/Timer.h"
#include "stage/GpuStage.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

static WindowMaker maker({.layout = "Team", .slot = &Common::teamWin, .codes = {11600, 11699}, .closeOrder = 12},
                         [](const Value&) { return make<Team>(); });
void openTeamWindow() { openWindow("Team"); }

constexpr double kScroll = 1; // seconds

void Team::initialize()
{
    _teamBigBox->stopsTouchesWhileMoving = false;
    _teamBigBox->verticalPolicy = Scroller::Policy::Off;
    const Rect screen = GpuStage::screen(); // the strip of heroes reaches to its edges
    _teamBigBox->setX(screen.x);
    _teamBigBox->setWidth(screen.width);
    Container& heroes = *_teamBigBox->contentBox();
    // Undoes the shift of the strip, so that the boxes stay where they were: with the strip at
    // -40, a box at 100 moves to 140 inside it.
    for (int i = 0; i < heroes.count(); ++i) heroes.childAt(i)->setX(heroes.childAt(i)->x() - screen.x);
    for (int box = 1; box <= kBoxes; ++box) roleInfoBox(box)->setTouchable(false); // the card below takes the tap
    // These marks lie on the cards. A touch has to reach the card, whose name tells touched() the
    // box.
    for (int box = 2; box <= kBoxes; ++box) tobeLeader(box)->setTouchable(false);
    for (int box = kFirstStandby; box <= kBoxes; ++box) tobePartner(box)->setTouchable(false);
    setGuide();
    drawBoxes();
    listen(this, TouchEvent::kType, this, &Team::touched);
    every(this, 1s, [this] { refreshData(); }); // HP and MP recover while the window is open
}

// The boxes --------------------------------------------------------------------------------------------------

void Team::drawBoxes()
{
    // Ends a started order. The refresh each second calls refreshData() alone, so it doesn't
    // interrupt the player's choice.
    reset();
    refreshData();
    tellGuide("drawn");
}

void Team::refreshData()
{
    constexpr double kBattleWidth = 733, kBetween = 70, kCard = 245;
    // Empties all boxes first, because a hero who has moved would otherwise remain in his old one
    // as well.
    for (int box = 1; box <= kBoxes; ++box) drawHero(box, nullptr);
    int standby = 0;
    for (RoleObj* hero : team()) {
        bool isPartner = hero->Position == TeamPlace::Second || hero->Position == TeamPlace::Third;
        // A partner's Position is also his box number. Heroes on standby fill the boxes from
        // kFirstStandby on, in team order.
        int box = hero->IsHead ? 1 : isPartner ? hero->Position : kFirstStandby + standby++;
        if (box <= kBoxes) drawHero(box, hero);
    }
    double beside = GpuStage::screen().width - Common::screenWidth;
    // Two heroes on standby need 733 + 70 + 2 * 245 = 1293, plus what the screen has beyond the
    // common width.
    double width = kBattleWidth + kBetween + kCard * standby + beside;
    _teamBigBox->setExtent(width > _teamBigBox->width() ? width : width + 10, _teamBigBox->height());
}

void Team::drawHero(int box, RoleObj* hero)
{
    _shown[size_t(box)] = hero;
    // The three places in the fight stay visible when empty, so that they can be tapped; empty
    // standby boxes disappear.
    roleBox(box)->setVisible(hero || box < kFirstStandby);
    roleInfoBox(box)->setVisible(hero);
    roleInfoBg(box)->setTexture(selectResByName(hero ? "roleInfoBg" : "roleEmptyBg"));
    if (!hero) return;
    teamTitle(box)->setTexture(selectResByName(hero->IsHead          ? "leaderIcon"
                                               : box < kFirstStandby ? "partnerIcon"
                                                                     : "standIcon"));
    roleImg(box)->setTexture(selectResByName(fmt::format("roleImg{}", hero->RoleId)));
    showBar(expImg(box), 176, hero->NowExp(), hero->MaxExp);
    for (auto [label, number] : {std::pair{expPoint(box), hero->NowExp()},
                                 {hp(box), hero->NowHp()},
                                 {mp(box), hero->NowMp()},
                                 {lv(box), hero->Lv},
                                 {battlePoint(box), hero->AllPower()}})
        label->setText(number);
}

void Team::reset()
{
    _orderType = Nobody;
    for (int box = 1; box < kFirstStandby; ++box) blackBox(box)->setVisible(false), blackBox(box)->setTouchable(false);
    for (int box : {2, 3}) outTeamBt(box)->setVisible(false);
    for (int box = 2; box <= kBoxes; ++box) tobeLeader(box)->setVisible(false);
    for (int box = kFirstStandby; box <= kBoxes; ++box) tobePartner(box)->setVisible(false);
}

// Taps -------------------------------------------------------------------------------------------------------

void Team::touched(TouchEvent& event)
{
    constexpr int kSlip = 20; // px; more means that the strip was dragged
    constexpr std::string_view kCard = "roleInfoBg";
    if (const Touch* touch = event.touch(this, TouchPhase::Began)) _point = touch->point;
    const Touch* touch = event.touch(this, TouchPhase::Ended);
    // The distance is cut to whole pixels: 12 across and 16 down make 20 and still count as a tap,
    // while 21 doesn't.
    if (!touch || int(std::hypot(touch->point.x - _point.x, touch->point.y - _point.y)) > kSlip) return;
    std::string name = touch->target ? touch->target->name() : "";
    // "roleInfoBg3" gives box 3. Whatever isn't a card gives 0, which cancels a started order.
    tapped(name.starts_with(kCard) ? Value(name.substr(kCard.size())).toInt() : 0);
}

void Team::tapped(int box)
{
    RoleObj* hero = _shown[size_t(box)];
    bool isStandby = box >= kFirstStandby;
    // With no order started, a tap on standby does nothing.
    if (_orderType == Nobody) {
        if (box == 1) chooseCaptainBox();
        // Tapping the captain again, or a fighting place during a partner order, calls the order
        // off. An empty box that doesn't cancel is ignored.
        if (box == 2 || box == 3) choosePartnerBox(box);
    } else if (box == 0 || (_orderType == Captain && box == 1) || (_orderType == Partner && !isStandby)) {
        reset();
    } else if (hero) {
        _orderType == Captain ? changeCaptain(hero) : changePartner(hero);
    }
}

void Team::chooseCaptainBox()
{
    _orderType = Captain;
    blackBox(1)->setVisible(true);
    // Only boxes with a hero in them can be offered as the next captain.
    for (int box = 2; box <= kBoxes; ++box) tobeLeader(box)->setVisible(_shown[size_t(box)]);
}

void Team::choosePartnerBox(int box)
{
    const RoleObj* partner = _shown[size_t(box)];
    _orderType = Partner;
    _place = box;
    blackBox(box)->setVisible(true);
    // There is nobody to send away from an empty place.
    outTeamBt(box)->setVisible(partner);
    ignoreRepeatedTaps(); // it appears where the card was touched
    for (int other = kFirstStandby; other <= kBoxes; ++other) tobePartner(other)->setVisible(_shown[size_t(other)]);
    if (!partner) showStandby();
}

/// Brings all heroes on standby into view.
void Team::showStandby()
{
    // Scroll ends by the number of heroes on standby, 0 to 4; more standby boxes would need more
    // entries.
    constexpr double kEnds[] = {0, 180, 425, 660, 750};
    auto standby = std::count_if(_shown.begin() + kFirstStandby, _shown.end(), [](const auto& hero) { return hero; });
    // Scrolls forward only: with two heroes the end is 425, and from 415 on the strip stays put.
    if (double end = kEnds[standby]; _teamBigBox->scrollX() < end - 10) _teamBigBox->scrollTo(end, 0, kScroll);
}

// Changes ----------------------------------------------------------------------------------------------------

/// Asks the server to move a hero to a place; 0 is standby. The town waits for the answer, since the player may have
/// closed this window by then.
void Team::goFight(RoleObj* hero, int position, std::function<void(bool agreed)> then)
{
    // The Ref keeps the hero alive until the answer.
    auto answered = [hero = Ref<RoleObj>(hero), position, then](const Value& status) {
        if (refused(11600, status, Refuses::AllBut0)) return then(false);
        // A place holds one hero, so whoever had it goes to standby. Standby itself is shared,
        // hence the test for 0.
        for (RoleObj* other : team())
            if (position && other->Position == position) other->Position = 0;
        hero->Position = position;
        then(true);
    };
    ask(Common::cityWin.window(), 11600, {hero->Id, position}, answered);
}

void Team::gotoStandby(int index)
{
    RoleObj* hero = _shown[size_t(index)];
    if (!hero) return;
    goFight(hero, 0, [](bool agreed) {
        // The hero's Position is 0 by now, so changePos() can see whether his place has to be
        // filled.
        if (agreed) changePos(), changed();
    });
}

void Team::changePartner(RoleObj* hero)
{
    // If the captain fights alone, the newcomer gets the second place, even if the third was
    // tapped.
    bool isAlone = Common::mainUIWin->inBattleNum() == 1;
    // The old partner is sent away before the new one is sent in.
    if (RoleObj* leaves = _shown[size_t(_place)])
        goFight(leaves, 0, [](bool agreed) {
            if (agreed) changed();
        });
    goFight(hero, isAlone ? TeamPlace::Second : _place, [=](bool agreed) {
        if (agreed) changed(hero);
        // Also runs after a refusal, since the old partner may have left all the same.
        changePos(); // on a slow connection the place before his may be free by now
    });
}

/// The second partner moves up when the first one's place is free.
void Team::changePos()
{
    RoleObj *first = nullptr, *second = nullptr;
    for (RoleObj* hero : team()) {
        if (hero->Position == TeamPlace::Second) first = hero;
        if (hero->Position == TeamPlace::Third) second = hero;
    }
    // Does nothing unless the third place is taken and the second is free. The answer redraws the
    // boxes even if it was a refusal.
    if (second && !first) goFight(second, TeamPlace::Second, [](bool) { changed(); });
}

/// One change at a time: an answer doesn't name the hero, and a refusal may come without one.
void Team::changeCaptain(RoleObj* next)
{
    if (awaitsAnswer(Common::cityWin.window(), {11601})) return;
    auto answered = [next = Ref<RoleObj>(next)](const Value& status) {
        if (refused(11601, status, Refuses::AllBut0)) return;
        if (RoleObj* old = getLeaderRole(); old && old != next.get()) {
            old->IsHead = false;
            // The captains swap places, so this has to read the new one's Position before it is
            // overwritten: if he came from standby, the old captain goes there.
            old->Position = next->Position;
        }
        next->IsHead = true;
        next->Position = TeamPlace::Leader;
        changed(next.get());
    };
    ask(Common::cityWin.window(), 11601, {next->Id}, answered);
}

/// Refreshes the HUD, and the window if one is open. There, a hero who has got a place says something.
void Team::changed(RoleObj* speaker)
{
    Common::mainUIWin->changeRoleInfo();
    if (!Common::teamWin.isReady()) return;
    Common::teamWin->drawBoxes();
    if (!speaker) return;
    SoundAction::playSound(fmt::format("talk_{}_{}", speaker->RoleId, int(randomNumber(1, 3))));
    // Back to the start of the strip, where the captain and the partners are.
    Common::teamWin->_teamBigBox->scrollTo(0, 0, kScroll);
}
