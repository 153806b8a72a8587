/*
 * Moves the leader frame by frame and watches his HP and MP. myAction runs the frame: it repeats a
 * held attack, takes an order from the goal or the stick, moves him, keeps him inside the area and
 * then lets camera and aiming arrow follow. The keys reach it through keydown and keyup, which
 * share the flag _isGoOnAtk with the touch code. checkMyHeroHpMp is a separate step for the
 * warnings; it uses the red frame without a null check, so start must have run before it.
 */
#include "battle/controls/Control.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/EliteLimitType.h"
#include "data/NewGuideSort.h"
#include "hud/Jobs.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

#include <fmt/format.h>

namespace battle
{

using namespace ActionType;

// Keys --------------------------------------------------------------------------------------------------------------

constexpr int kAttack = 'J', kJump = ' ', kLeft = 'A', kRight = 'D';

void Control::start()
{
    MainUIWin& hud = *Common::mainUIWin.get();
    hud._leftBt->keyCode = kLeft;
    hud._rightBt->keyCode = kRight;
    setShown({hud._leftBt, hud._rightBt, hud._joystick.get()}, true);
    _redFrame = make<Wide<Image>>(effectPicture("redFrame"));
    _redFrame->setWidth(Common::screenWidth);
    _redFrame->setHeight(Common::screenHeight);
    // The frame covers the whole screen and would otherwise catch the touches meant for the fight.
    _redFrame->setTouchable(false);
    _redFrame->setVisible(false);
    _battle.addAt(_redFrame, 0);
    listen(&_battle, "keyDown", &_battle, [this](KeyEvent& event) { keydown(event); });
    listen(&_battle, "keyUp", &_battle, [this](KeyEvent& event) { keyup(event); });
}

/// The town doesn't use these keys.
void Control::releaseKeys()
{
    MainUIWin& hud = *Common::mainUIWin.get();
    hud._leftBt->keyCode = hud._rightBt->keyCode = 0;
    // Ends a movement that is still under way when the keys lose their codes.
    hud.jobs->input.stop();
}

void Control::keydown(KeyEvent& event)
{
    HeroClip* leader = _battle.steerableLeader();
    // In the guide battle, during a pause and while the battle is not on, key presses do nothing.
    if (!leader || Common::newGuideSortId == NewGuideSort::Battle || _battle.isPause() || !_battle.isOn()) return;
    if (event.code == kJump) {
        if (leader->mayAct() && !leader->_isJumping) leader->jump();
    } else if (event.code == kAttack) {
        int action = _battle.jobs->button(1)._actionType;
        // Same test as for the touch button: a Mage's chain on the ground ends at 7, so action 8
        // is a skill.
        bool isSkill = action > BattleFun::autoGoOnHitNum(leader->_roleId, leader->_isJumping);
        // A skill returns before the flag is set, so holding the key does not cast it again and
        // again.
        if (isSkill) return _battle.jobs->casting.doDownSkillAction(leader, action);
        _isGoOnAtk = true;
        // Strikes at once; myAction repeats it while the key is held.
        _battle.jobs->casting.doAttackAction();
    }
}

void Control::keyup(KeyEvent& event)
{
    if (event.code == kAttack) _isGoOnAtk = false; // even if there is no leader right now
    if (event.code == kLeft || event.code == kRight) Common::mainUIWin->jobs->input.stop();
}

// The leader's frame ------------------------------------------------------------------------------------------------

void Control::myAction(double seconds)
{
    // The Ref holds the leader for the whole frame, whatever the steps below do to the battle.
    Ref<HeroClip> leader = _battle._myHero.get();
    if (Common::gameMain->isSceneLoading() || !leader || !leader->_isCanAction || _battle.isBattleOver()) return;
    _battle.jobs->rounds.checkGoPoint();
    // Disabling the attack button also pauses a held attack, without forgetting that the key is
    // down.
    if (_isGoOnAtk && _battle.skillBt(1)->isEnabled()) _battle.jobs->casting.doAttackAction();
    // The order of these steps matters: myMoveAction reads the order set here, keepInside corrects
    // the position after the move, and the camera and arrow need the corrected one.
    takeOrder(*leader);
    if (_battle.isSteered(*leader)) myMoveAction(*leader, seconds);
    keepInside(*leader);
    // The camera moves first, as its scroll offset places the arrow.
    showAim(*leader, moveCamera(*leader, seconds));
    _battle.jobs->orbs.hitBuff(*leader);
}

void Control::takeOrder(HeroClip& leader)
{
    // 0 means that he has no goal. With one, the stick is ignored until he arrives or the goal is
    // dropped.
    if (leader._autoMoveX != 0) return goOnWay(leader);
    if (_battle.isAllowAction() && _battle.isSteered(leader)) Common::mainUIWin->jobs->input.lead(leader);
}

void Control::goOnWay(HeroClip& leader)
{
    constexpr int kNear = 30;
    // Measured from his centre. With the goal at 500 and the centre at 475, 25 are left, which is
    // near enough.
    int left = leader._autoMoveX - leader._centerX();
    bool isNear = std::abs(left) < kNear;
    // He has a goal but stands idle with no order, though he could act.
    bool isHeldUp = leader._actionType == Wait && leader._order == Order::Wait && leader.mayAct();
    if (isHeldUp && !isNear) return leader.moveToByAuto(leader._autoMoveX); // a late hit has stopped him
    // During other actions, such as an attack, he keeps the goal and goes on later.
    if (!isHeldUp && leader._actionType != Run) return;
    // A long frame can carry him past the goal: running right with the goal at 500 and the centre
    // at 540 gives -40, so he stops there but does not count as near.
    if (isNear || (leader._scaleX > 0 && left < 0)) arrive(leader, isNear);
}

void Control::arrive(HeroClip& leader, bool isNear)
{
    // Cleared before the calls below, so a new goal that one of them sets is not lost.
    leader._autoMoveX = 0;
    leader.changeAction(Wait);
    _battle.jobs->duel.myHeroMoveFin();
    _battle.jobs->lessons.moveFinish();
    // The guide step counts as done only if he really got near the goal.
    if (isNear) _battle.jobs->lessons.newguideMoveFin();
}

void Control::myMoveAction(HeroClip& leader, double seconds)
{
    int side = leader.heading();
    // _roleSpeed is the way per frame at 60 frames a second: a speed of 4 gives 4 in a sixtieth of
    // a second and 8 in a thirtieth, so he is equally fast at each frame rate.
    double way = leader._roleSpeed * 60 * seconds;
    // In the air he can be steered, but his action stays Jump.
    if (leader._actionType == Jump) {
        if (!side) return;
        leader.face(side);
        leader.setX(leader.x() + side * way);
        return;
    }
    // These two classes can walk while they hold a skill in Wait2.
    bool walksInWait2 =
        leader._actionType == Wait2 && (leader._roleId == HeroClass::Archer || leader._roleId == HeroClass::Assassin);
    bool canWalk = (leader._actionType == Wait || leader._actionType == Run) && !leader._isJumping;
    if (!canWalk && !walksInWait2 && !leader.isSpecialAction()) return;
    if (leader._order == Order::Wait) {
        // Wait is not set again if he already waits, and the Alchemist's Attack_20 goes on
        // although there is no order to move.
        if (leader._actionType != Wait && !(leader._roleId == HeroClass::Alchemist && leader._actionType == Attack_20))
            leader.changeAction(Wait);
    } else if (side && leader.isSpecialAction()) { // slides without turning round
        // Attack_31 slides at a third of the speed, so a way of 6 becomes 2.
        leader.setX(leader.x() + side * way / (leader._actionType == Attack_31 ? 3 : 1));
    } else if (side) {
        leader.run(side);
        // Here the step has a fixed length per call and does not depend on the frame time.
        bool isDuel = Common::fight->isArena || Common::fight.kind == BattleKind::GuildChallenge;
        leader.setX(leader.x() + side * (isDuel ? leader._roleSpeed : way));
    }
}

void Control::keepInside(HeroClip& leader)
{
    constexpr int kMargin = 100;
    double left = leader.width() + _battle._minRoleX, right = _battle._maxRoleX - leader._px - kMargin;
    // Only the edge he faces is checked. On the left he may be up to 2 over it: with left at 80,
    // an x of 79 stays, while 77 is set back to 80.
    bool isOutside = leader._scaleX < 0 ? leader.x() < left - 2 : leader.x() > right;
    if (isOutside) leader.setX(leader._scaleX < 0 ? left : right);
    // A blow has turned him away from his goal: he stays inside, but keeps the goal.
    bool turnsBack = leader._autoMoveX != 0 && (leader._autoMoveX - leader._centerX()) * leader._scaleX < 0;
    if (isOutside && !turnsBack) {
        // When the player doesn't steer him, the edge ends his way: goal and order are dropped, or
        // he would go on running against it.
        if (!_battle.isSteered(leader)) {
            leader._autoMoveX = 0;
            leader._order = Order::Wait;
            if (leader._actionType != Wait) leader.changeAction(Wait);
        } else if (leader._autoMoveX != 0) {
            arrive(leader, true); // his goal is outside, so he can't get any nearer
        }
    }
    // This skill can carry him over the left edge whichever way he faces, so it is checked on its
    // own.
    bool isArchersSkill = leader._roleId == HeroClass::Archer && leader._actionType == Attack_29;
    if (isArchersSkill && leader.x() < _battle._minRoleX) leader.setX(left - leader._px);
}

/// Returns the scroll offset; 0 before the fight has begun.
double Control::moveCamera(HeroClip& leader, double seconds)
{
    constexpr int kDuelScroll = -770;
    // Only this case returns a scroll offset. In a duel the map stands at a fixed place, and when
    // the town is defended the camera moves but its offset is not passed on.
    if (_battle.isAllowAction()) return _battle.jobs->camera.mapMove(&leader, seconds);
    if (Common::fight->isDuel)
        Common::gpuStage->mainRender->setMapRoleX(kDuelScroll);
    else if (Common::fight->defendsTown)
        _battle.jobs->camera.mapMove(&leader, seconds);
    return 0;
}

void Control::showAim(HeroClip& leader, double scroll)
{
    bool aims = leader._roleId == HeroClass::Mage && leader._actionType == Wait2;
    // Repeated each frame, so a mage who has no target gets one as soon as an enemy can be aimed
    // at.
    if (aims) _battle.jobs->casting.aim(leader);
    HeroClip* target = leader._target.get();
    // chooseTarget can also pick the leader himself, and a target may die while it is aimed at;
    // both hide the arrow.
    bool isShown = aims && target && target != &leader && !target->_isDead && !leader._isDead;
    _battle._mgArrow->setVisible(isShown);
    // The target's place on the map becomes one on the screen: a centre of 600 with a scroll of
    // -200 puts the arrow at 380.
    if (isShown) _battle._mgArrow->move(target->_centerX() + scroll - 20, target->y() - 80);
}

// What the leader used ----------------------------------------------------------------------------------------------

void Control::skillNote(int action)
{
    HeroClip* leader = _battle._myHero.get();
    Value skill = leader ? leader->skillRow(action) : Value();
    if (!skill.isRecord()) return;
    // The names are stored at the first use and kept; later uses of the same action only raise the
    // count.
    auto [note, isNew] = _skillNotes.try_emplace(action, Note{leader->_name, skill["Name"].toText(), 0});
    ++note->second.count;
}

std::string Control::notes() const
{
    std::string text;
    // Sorted by action number, as the map is. Each entry ends with &, the last one too, and no
    // skills give an empty text.
    for (const auto& [action, note] : _skillNotes)
        text += fmt::format("{}:{}:{}&", note.roleName, note.skillName, note.count);
    return text;
}

// Warnings ----------------------------------------------------------------------------------------------------------

/// Makes a picture fade in and out as long as this is called every frame.
static void pulse(Node* picture, double brightest, double seconds)
{
    picture->setVisible(true);
    // A new fade starts only when the last one has ended, so the calls in between change nothing.
    if (Tween::running(picture)) return;
    // The direction depends on where the last fade ended. The red frame rests at alpha 1 and so
    // fades out first, while the glows rest at 0 and brighten first.
    tween(picture, seconds)->to(Prop::alpha, picture->alpha() == 0 ? brightest : 0);
}

static void rest(Node* picture, double alpha)
{
    // Glows are null until their potion has been shown. A hidden picture is already at rest, so
    // calling this each frame costs little.
    if (!picture || !picture->visible()) return;
    // A fade that went on would overwrite the alpha set below.
    Tween::stopAll(picture);
    picture->setVisible(false);
    picture->setAlpha(alpha);
}

static void hint(Node* arrow, bool& isWanted)
{
    if (isWanted) arrow->setVisible(true);
    // The flag belongs to the caller and is used up, so the arrow appears once and is not brought
    // back each frame after it has been hidden.
    isWanted = false;
}

void Control::checkMyHeroHpMp()
{
    constexpr double kLow = 0.25, kFrameTime = 0.5, kGlowTime = 0.6, kGlow = 0.5;
    HeroClip* leader = _battle._myHero.get();
    if (Common::gameMain->isSceneLoading() || !leader) return;
    int kind = Common::fight.kind;
    Node *frame = _redFrame, *hpGlow = _battle.jobs->potions.hpWhiteImg, *mpGlow = _battle.jobs->potions.mpWhiteImg;
    // With a maxHp of 400 the warning begins at 100. The guide fight has no warnings.
    bool isHurt = leader->nowHp() <= leader->maxHp * kLow && kind != BattleKind::Guide;
    // Low HP come first: while he is hurt, the MP warning rests even if both are low.
    bool isTired = !isHurt && leader->nowMp() <= leader->maxMp * kLow && kind != BattleKind::Guide;
    if (isHurt) {
        // The flag is used up only while the button is visible; otherwise the hint waits for it.
        if (_battle._hpImg->visible()) hint(_battle._hpArrow, Common::isUseHpTip);
        pulse(frame, 1, kFrameTime);
        if (hpGlow && !Common::fight->isArena && Common::eliteLimits.canUseHp) pulse(hpGlow, kGlow, kGlowTime);
    } else {
        rest(frame, 1);
        rest(hpGlow, 0);
    }
    if (isTired) {
        if (_battle._mpImg->visible()) hint(_battle._mpArrow, Common::isUseMpTip);
        if (mpGlow && !Common::fight->isArena && Common::eliteLimits.canUseMp) pulse(mpGlow, kGlow, kGlowTime);
    } else {
        rest(mpGlow, 0);
    }
}

void Control::clearWarnings()
{
    // Each picture goes back to the alpha from which its next pulse starts.
    rest(_redFrame, 1);
    rest(_battle.jobs->potions.hpWhiteImg, 0);
    rest(_battle.jobs->potions.mpWhiteImg, 0);
}

} // namespace battle
