/*
 * Lets the leader call one or two partners into a joint attack. An action of his that matches a
 * combo record puts up a button for a while; pressing it brings the first partner in at once and
 * the second after a delay taken from the record. Each entry pauses the fight, darkens the map and
 * shows a close-up, and the fight goes on when the last close-up has left. The chosen record stays
 * in `_combo` from the offer to the end, so the later steps read the same roles and actions. The
 * combo ends once no partner is marked as in it and no call is pending.
 */
#include "battle/attacks/Combo.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Edges.h"
#include "kit/GuideRows.h"
#include "platform/time/Tween.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"
#include "windows/goals/NewGuide.h"

#include <fmt/format.h>

namespace battle
{

constexpr const char* kDark = "blackBg";
constexpr int kListLv = 6; ///< heroes above this level have a list of combos

// During these guide steps a partner counts as ready even if the leader's record doesn't list him
// as learned.
static bool offersAll()
{
    return Common::newGuideSortId == NewGuideSort::Battle || Common::newGuideSortId == NewGuideSort::BattlePart3;
}

void Combo::start()
{
    // Withdraws an offer that wasn't taken in time. While this timer runs, offerCombo lets actions
    // without a combo pass, so the button doesn't vanish at the leader's next move.
    listen(_showFriendTimer.get(), "timer", &_battle, [this] {
        _showFriendTimer->stop();
        bool stays = Common::newGuideSortId == NewGuideSort::BattlePart3 || isLesson("combo");
        if (!stays) changeFirendButton(false);
    });
}

// Pictures that it shows for a moment -------------------------------------------------------------------------------

static Ref<Image> closeUp(const std::string& name)
{
    auto picture = make<Image>(effectPicture(name));
    picture->setTouchable(false);
    picture->setAlpha(0);
    return picture;
}

/// Slides a picture in from one point and out to the other.
static void showSmallCloseup(const std::string& name, Point from, Point to, std::function<void()> onEnd)
{
    auto picture = closeUp(name);
    double width = picture->width();
    // With the pivot in the middle, x means the centre of the picture. For a width of 100, from
    // 400 to 600, it starts at 300, rests at 500 and leaves towards 700.
    picture->setPivotX(width / 2);
    picture->move(from.x - width, from.y);
    actorLayer()->add(picture);
    // 0.3 s in, 0.4 s at rest and 0.3 s out: `onEnd` comes about a second after the start, and the
    // fight stays paused until then.
    auto leave = make<Tween>(picture, 0.3, easeOut);
    leave->delay(0.4)->to(Prop::alpha, 0)->to(Prop::x, to.x + width)->to(Prop::y, to.y);
    leave->onComplete([picture = picture.get(), onEnd = std::move(onEnd)] {
        picture->removeFromParent(true);
        onEnd();
    });
    tween(picture, 0.3, easeOut)->to(Prop::alpha, 1)->to(Prop::x, (from.x + to.x) / 2)->next(leave);
}

static void showComboEffect(Battle& battle, const std::string& name)
{
    auto picture = closeUp(name);
    picture->setPivot(picture->width() / 2, picture->height() / 2);
    picture->move(Common::screenWidth / 2, Common::screenHeight / 2);
    // Shrinks from double to normal size, rests for half a second, then grows to triple size while
    // it fades.
    picture->setScale(2);
    battle.add(picture);
    auto leave = make<Tween>(picture, 0.2);
    leave->delay(0.5)->to(Prop::scaleX, 3)->to(Prop::scaleY, 3)->to(Prop::alpha, 0);
    leave->onComplete([picture = picture.get()] { picture->removeFromParent(true); });
    auto enter = tween(picture, 0.2, easeInOutBack);
    enter->to(Prop::scaleX, 1)->to(Prop::scaleY, 1)->to(Prop::alpha, 1)->next(leave);
}

// The button --------------------------------------------------------------------------------------------------------

void Combo::showList()
{
    if (Common::fight->isDuel) { // in duels the opponent's portraits are at its usual place
        _battle._doublehit2->move(397, 72);
        moveToEdge(*_battle._doublehit2, "top");
    }
    _battle._doublehit2->setVisible(getHighestLv()["Lv"].toInt() > kListLv && !Common::fight->isArena);
}

void Combo::changeFirendButton(bool isEnabled, int roleId)
{
    if (!_battle._firendSkillBt) return;
    MyButton& button = *_battle._firendSkillBt;
    if (!_battle.isTutorial() && !Common::battlebuttonList.has("firendSkillBt")) return button.setVisible(false);
    // The exchange stands first so that the new role is remembered even when the visibility alone
    // has changed.
    bool isNew = std::exchange(_shownRole, roleId) != roleId || button.visible() != isEnabled;
    if (!isNew) return; // called for every action of the leader
    button.setIcon(make<Image>(commonPicture(fmt::format("smallHead{}", roleId))), {0, 2}, {0, 2});
    button.setVisible(isEnabled);
    // Below the list level the button keeps its effect even when disabled; from there on a
    // disabled button gives way to the list, except in the arena.
    bool glows = isEnabled || getHighestLv()["Lv"].toInt() < kListLv;
    if (glows)
        button.setMovCommon("tpeffect");
    else
        button.clearLoopMovie();
    _battle._doublehit2->setVisible(!glows && !Common::fight->isArena);
}

/// Called for every action of the leader: shows or hides the button for a combo.
void Combo::offerCombo(HeroClip& leader, int action)
{
    // No combo can be offered now, but a combo under way keeps its button.
    if (Common::nowBatter <= 0) {
        if (!isUnderWay) changeFirendButton(false);
        return;
    }
    Value combo = isCanBatter(leader, action);
    if (!combo.isRecord()) {
        if (_showFriendTimer->running() || isUnderWay) return;
        changeFirendButton(false, leader._roleId);
        _offeredTo = nullptr;
        return;
    }
    if (Clock::now() < _readyAt) return Common::gameMain->alertMessage(Inter::Battle_CDIng);
    if (Common::fight->isArena && _battle.jobs->duel.isBetweenBouts()) return changeFirendButton(false);

    // At least one partner must be ready. If the first is locked and the second is ready, the
    // button shows the second one's head.
    Readiness first = readiness(combo, kFirst);
    if (first == Locked && readiness(combo, kSecond) == Locked) return;
    _combo = combo;
    _offeredTo = &leader;
    changeFirendButton(true, combo[(first == Ready ? kFirst : kSecond).role].toInt());
    // A repeated offer starts the time again from zero.
    _showFriendTimer->reset();
    _showFriendTimer->start();
}

void Combo::firendSkill()
{
    constexpr double kCooldown = 5000;
    Ref<HeroClip> leader = _battle._myHero.get();
    // An offer holds only for the leader it was made to; if another has taken his place, the press
    // does nothing.
    if (_battle.jobs->duel.isBetweenBouts() || !leader || !(_offeredTo == leader.get())) return;
    changeFirendButton(false, _combo[kFirst.role].toInt());
    // Keeps checkEnd from ending the combo when the first partner finishes before the second has
    // been called.
    _isCalling = true;
    _offeredTo = nullptr;
    startBatter();
    // Must follow startBatter, whose readiness check sets `_readyAt` to 0 for a locked partner. A
    // second partner found locked in nextBatter still ends the cooldown early.
    _readyAt = Clock::now() + kCooldown;
    after(&_battle, Ms(_combo["Auto_Time1"].toInt()), [this] {
        // startBatter sets `isUnderWay` only on the path where the first partner isn't locked. If
        // he is, the second has been called already and isn't called again here.
        if (_battle._myHero && isUnderWay) nextBatter();
        _isCalling = false;
        checkEnd();
    });
    showComboEffect(_battle, fmt::format("bigSkillName{}", leader->_roleId));
    changeFirendButton(false, _combo[kSecond.role].toInt());
    // Comes after changeFirendButton, which may clear the button's looping effect.
    _battle._firendSkillBt->setMovCommon("skilleffect");
    Common::mainUIWin->jobs->gauge.useSp();
}

// Who is ready ------------------------------------------------------------------------------------------------------

HeroClip* Combo::find(const Value& combo, const Partner& partner) const
{
    HeroClip* found = nullptr;
    for (HeroClip* army : _battle._myArmyArr) {
        // A partner already in a combo isn't found, so he can't be called twice. If several match,
        // the last one is taken.
        bool isFree = _battle._myHero != army && !army->_isDead && !army->_isInCombo;
        if (isFree && army->_roleId == combo[partner.role].toInt() && army->_position == partner.position) found = army;
    }
    return found;
}

/// Locked means that he is there but hasn't learned the combo; this also ends the cooldown.
Combo::Readiness Combo::readiness(const Value& combo, const Partner& partner)
{
    HeroClip* leader = _battle._myHero.get();
    if (!leader || !find(combo, partner)) return Missing;
    if (leader->_batterSkillRole.has(combo[partner.role].toText()) || offersAll()) return Ready;
    _readyAt = 0;
    return Locked;
}

int Combo::getTeamNum() const
{
    // The dead count too: two heroes standing and one in `_myDeadArmy` make 3, so isCanBatter
    // still asks for both partners and finds no combo. A lone hero gets none either.
    return _battle._myArmyArr.count([](const HeroClip& army) { return army.isHero(); }) + _battle._myDeadArmy.size();
}

/// The combo that an action offers. With one partner: the first one that he has learned. With two: the last one for
/// which both are there.
Value Combo::isCanBatter(const HeroClip& leader, int action)
{
    int heroes = getTeamNum();
    Value found;
    for (const Value& combo : leader._batterSkill) {
        if (combo["Action"].toInt() != action || combo["RoleId"].toInt() != leader._roleId) continue;
        if (heroes == 2 && readiness(combo, kFirst) == Ready) return combo;
        if (heroes == 3 && find(combo, kFirst) && find(combo, kSecond)) found = combo;
    }
    return found;
}

// The partners ------------------------------------------------------------------------------------------------------

void Combo::startBatter()
{
    if (readiness(_combo, kFirst) != Locked) {
        isUnderWay = true;
        return changeParAction(kFirst);
    }
    changeParAction(kSecond);
    refuse(kFirst);
}

// A missing second partner also goes to changeParAction, which then only hides the button.
void Combo::nextBatter() { readiness(_combo, kSecond) == Locked ? refuse(kSecond) : changeParAction(kSecond); }

/// Tells the player whose combo is still locked.
void Combo::refuse(const Partner& partner)
{
    Common::gameMain->alertMessage(strReplace(Inter::Battle_NoActive, getRoleName(_combo[partner.role].toInt())));
    changeFirendButton(false);
}

void Combo::changeParAction(const Partner& partner)
{
    constexpr int kFps = 12;
    Ref<HeroClip> army = find(_combo, partner), leader = _battle._myHero.get();
    // Needs a leader, which firendSkill has checked on both ways here. A partner in the air or
    // floating isn't brought in.
    if (!army || army->_isFloating || army->_isAir) return changeFirendButton(false, leader->_roleId);
    _battle.jobs->pauses.stopAll();
    // Counts entries whose close-up is still to end, so that with two overlapping partners the
    // first one's end doesn't resume the fight.
    ++_entering;
    addBlackBg();
    int side = leader->_scaleX;
    army->_isInCombo = true;
    army->setVisible(false);
    army->face(side);
    army->changeAction(ActionType::Wait);
    // The offset is mirrored with the leader's facing: with the leader at 500 and an offset of 80,
    // the partner stands at 580 for side 1 and at 420 for side -1.
    army->setCenterX(leader->_centerX() + side * _combo[partner.dir].toInt());
    // Held weakly, because the partner may be gone by the time the light has played.
    auto enter = [this, entered = Weak<HeroClip>(army), action = _combo[partner.action].toInt()] {
        if (entered) movieComplete(*entered.get(), action);
    };
    Common::gpuStage->mainRender->addMovieAndDeleteByOnce3("friendLight", army->_centerX(), army->_centerY(),
                                                           "friendskill", kFps, enter);
}

/// The fight stands still until the player has tapped a lesson's text away.
void Combo::whenRead(std::function<void()> then)
{
    if (!isAwaited("tap")) return then();
    after(&_battle, 50ms, [=, this] { whenRead(then); });
}

void Combo::movieComplete(HeroClip& partner, int action)
{
    auto show = [this, entered = Weak<HeroClip>(&partner)] {
        if (!entered) return;
        double x = entered->_centerX() - 100, y = entered->y() - 50;
        showSmallCloseup(fmt::format("battleFace{}", entered->_roleId), {x, y}, {entered->x() + 100, y},
                         [this, entered] {
                             if (entered) closeUpComplete(*entered.get());
                         });
    };
    // May run at once, before the partner is visible; the close-up needs only his place and role.
    whenRead(show);
    partner.setVisible(true);
    partner.changeAction(action);
    partner._order = Order::NoOrder;
    partner._isInCombo = true;
    partner.playFrame(3);
    _battle.jobs->hits.addBigShadow(&partner);
}

void Combo::closeUpComplete(HeroClip& partner)
{
    bool isPart3 = Common::newGuideSortId == NewGuideSort::BattlePart3;
    // Never below zero: letGo may have reset the count while a close-up was still showing. The
    // lesson resumes the fight without waiting for other entries.
    _entering = isPart3 ? 0 : std::max(_entering - 1, 0);
    if (!_entering) _battle.jobs->pauses.startAll();
    if (isPart3 && Common::newGuideWin) {
        if (_battle._myHero) _battle._myHero->addGoNextEvent();
        tellGuide("closeUp");
    }
    partner.changeNotBreak(2000);
}

void Combo::partnerMoveEnded(HeroClip& partner)
{
    // Cleared first, since checkEnd looks for partners that still carry this mark.
    partner._isInCombo = false;
    HeroClip* leader = _battle._myHero.get();
    if (leader && _combo[kFirst.role].toInt() == partner._roleId) changeFirendButton(false, leader->_roleId);
    checkEnd();
    if (Common::fight->isArena) _battle.jobs->duel.setPos(&partner);
}

/// Ends the combo when no partner is in it and none is still to come.
void Combo::checkEnd()
{
    if (!_isCalling && !_battle._myArmyArr.any([](const HeroClip& army) { return army._isInCombo; })) end();
}

void Combo::end()
{
    letGo();
    removeBlackBg();
}

void Combo::letGo()
{
    // Resets the count together with the pause, so that a combo broken off halfway doesn't hold up
    // the fight. The dark is left to the caller or to its own timer.
    isUnderWay = false;
    _entering = 0;
    _battle.jobs->pauses.startAll();
}

void Combo::reopen()
{
    letGo();
    showList();
}

// The dark ----------------------------------------------------------------------------------------------------------

void Combo::addBlackBg()
{
    MapRender& map = *Common::gpuStage->mapRender;
    // The second partner shares the dark of the first.
    if (!map.child(kDark)) {
        auto dark = make<Wide<Quad>>(2048, 2048, 0x000000);
        dark->setName(kDark);
        dark->setAlpha(0.7);
        dark->setTouchable(false);
        map.add(dark);
    }
    // Bounds the dark to 4 s even if the combo lasts longer. If it has gone before, removeBlackBg
    // finds nothing and does nothing.
    after(&_battle, 4s, [this] { removeBlackBg(); });
}

void Combo::removeBlackBg()
{
    if (Node* dark = Common::gpuStage->mapRender->child(kDark)) dark->removeFromParent(true);
}

} // namespace battle
