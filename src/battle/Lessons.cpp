/*
 * Plays the battle's part in the guides: it answers touches on the buttons, walks the leader to
 * his mark and sets up scripted scenes. A touch enters through touchSkill, which handles some
 * routes itself and finds the others in kLessons; the guide moves on only when the cast was
 * accepted. A walk switches the stage off and moveFinish switches it on again, then starts the
 * lesson on newly learned skills. Common::newGuideSortId and Common::step tell throughout which
 * guide is running and where it stands.
 */
#include "battle/Lessons.h"

#include "battle/Battle.h"
#include "battle/BattleFun.h"
#include "battle/Casting.h"
#include "battle/Clocks.h"
#include "battle/Control.h"
#include "battle/Marks.h"
#include "battle/Mind.h"
#include "battle/Rounds.h"
#include "data/Common.h"
#include "data/Identifiers.h"
#include "kestor/Kestor.h"
#include "kit/GuideRows.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"

#include <limits>

namespace battle
{

using namespace ActionType;

// Routes ------------------------------------------------------------------------------------------------------------

constexpr int kAny = -1, kLate = -2; ///< any guide or step; the steps from kFirstLate on
// Concerns only rows with kLate: step 36 finds such a row, step 35 doesn't.
constexpr int kFirstLate = 36;
// These share a column with real actions, so none of them may equal the number of an action that a
// lesson casts.
constexpr int kOwn = 0, kRelease = -1, kNothing = -2; ///< the button's own action, its release

/// What a touch on a button does in a step of a guide: casts or releases, goes on with the fight, takes steps.
struct Lesson {
    const char* route;
    TouchPhase phase;
    // `sort` and `step` narrow the row to one guide and one step, unless they are kAny.
    int button, sort, step, action;
    bool resumes;
    int steps;
};
constexpr auto Began = TouchPhase::Began, Ended = TouchPhase::Ended;
namespace Guide = NewGuideSort;
// The first row that fits wins, so rows for a single step must stand above the kAny row of the
// same route. In touchSkillBt5, step 10 of BattlePart2 takes two steps; below the kAny row it
// would take none.
constexpr Lesson kLessons[] = {
    // clang-format off
    {"touchSkillBt4",           Began, 4, Guide::Battle,      22,    Attack_15, false, 0},
    {"touchSkillBt4",           Began, 4, Guide::Battle,      23,    Attack_35, false, 0},
    {"touchSkillBt4",           Began, 4, Guide::Battle,      24,    Attack_33, true,  1},
    {"touchSkillBt4",           Began, 4, Guide::Battle,      kLate, Attack_15, false, 0},
    {"touchSkillBt4",           Began, 4, Guide::Battle_1,    6,     Attack_15, false, 0},
    {"touchSkillBt4",           Began, 4, Guide::Battle_1,    8,     Attack_35, false, 0},
    {"touchSkillBt4",           Began, 4, Guide::Battle_1,    10,    Attack_33, true,  2},
    {"touchSkillBt4",           Began, 4, Guide::BattlePart3, kAny,  Attack_15, false, 0},
    {"touchSkillBt4",           Ended, 4, kAny,               kAny,  kRelease,  false, 0},
    {"touchSkillBt2ByPart2",    Began, 2, Guide::BattlePart2, 4,     kOwn,      false, 2},
    {"touchSkillBt2ByPart2",    Began, 2, Guide::BattlePart5, kAny,  kOwn,      false, 1},
    {"touchSkillBt2ByPart2",    Ended, 2, kAny,               kAny,  kRelease,  false, 2},
    {"touchSkillBt2ByPart3",    Began, 2, kAny,               kAny,  kOwn,      false, 2},
    {"touchSkillBt2ByBattle_1", Began, 2, kAny,               kAny,  Attack_25, false, 1},
    {"touchSkillBt2ByBattle_2", Began, 2, kAny,               4,     Attack_25, false, 1},
    {"touchSkillBt2ByBattle_2", Began, 2, kAny,               6,     Attack_27, true,  2},
    {"touchSkillBt2ByBattle_2", Began, 2, kAny,               kAny,  kNothing,  false, 1},
    {"touchSkillBt3ByBattle_3", Began, 3, kAny,               4,     Attack_34, false, 1},
    {"touchSkillBt2ByBattle_3", Began, 2, kAny,               6,     Attack_25, true,  2},
    {"touchSkillBt5",           Began, 5, Guide::BattlePart2, 10,    kOwn,      false, 2},
    {"touchSkillBt5",           Began, 5, Guide::BattlePart2, kAny,  kOwn,      false, 0},
    {"touchSkillBt5",           Began, 5, Guide::BattlePart5, kAny,  kOwn,      false, 3},
    {"touchSkillBt5",           Ended, 5, kAny,               kAny,  kRelease,  false, 0},
    // clang-format on
};

// Null means that the touch has no meaning at this point of the guide, and the caller ignores it.
// For a press on touchSkillBt4 in guide Battle, step 40 gives the kLate row, while step 30 gives
// null.
static const Lesson* lessonFor(const std::string& route, TouchPhase phase)
{
    for (const Lesson& lesson : kLessons) {
        bool isSort = lesson.sort == kAny || lesson.sort == Common::newGuideSortId;
        bool isStep =
            lesson.step == kAny || lesson.step == Common::step || (lesson.step == kLate && Common::step >= kFirstLate);
        if (isSort && isStep && lesson.phase == phase && route == lesson.route) return &lesson;
    }
    return nullptr;
}

// Undoes the removeLister and removeEmeyLister with which startNewGuide halts the fight.
void Lessons::resume()
{
    _battle.addLister();
    _battle.addEmeyLister();
}

void Lessons::touchSkill(const std::string& route, const Touch& touch)
{
    // Held for the whole touch, since casting and advancing the guide run a lot of other code
    // while he is still needed.
    Ref<HeroClip> leader = _battle._myHero.get();
    bool began = touch.phase == Began;
    // Only the start and the end of a touch count; other phases, such as moves, are dropped.
    if (!leader || (!began && touch.phase != Ended)) return;
    if (route == "touchSkillBt1") return attack(began);
    if (route == "touchFriedSkill") return began ? combo() : void();
    if (route == "touchSkillBt2") { // the first fight goes on
        if (began) _battle.addLister(), leader->addLister();
        return;
    }
    if (route == "touchSkillBt2ByPart2") {
        const MyButton& second = *_battle.skillBt(2);
        // The button must have its full size and be enabled, otherwise neither the new skill nor
        // the table gets the touch.
        if (second.scaleX() != 1 || !second.isEnabled()) return;
        // A press in step 12 or a release in step 7 goes to the new skill. A press in step 4
        // passes on to the table and takes the button's own action.
        if (Common::newGuideSortId == Guide::BattlePart2 && Common::step == (began ? 12 : 7))
            return castNewSkill(*leader, began);
    }
    bool isFourth = route == "touchSkillBt4" && began;
    if (isFourth && _currstep == Common::step) return; // once for each step
    const Lesson* lesson = lessonFor(route, touch.phase);
    // A refused cast leaves before the guide moves, so the player can press again in the same
    // step.
    if (!lesson || !cast(*leader, lesson->button, lesson->action)) return;
    if (lesson->resumes) resume();
    advanceGuide(lesson->steps);
    // Read after advanceGuide: what is kept is the step where the guide stands now, not the one in
    // which the press began.
    if (isFourth) _currstep = Common::step;
}

/// False when it was refused: the press may come again.
bool Lessons::cast(HeroClip& leader, int button, int action)
{
    const MyButton& skill = *_battle.skillBt(button);
    // Counts as accepted, so the guide takes its steps although nothing is cast.
    if (action == kNothing) return true;
    if (action == kRelease) {
        _battle._casting->doUpSkillAction(&leader, skill._upActionType, false);
        return true;
    }
    _battle._casting->doDownSkillAction(&leader, action == kOwn ? skill._actionType : action, false);
    // The result is read from the leader himself: if he is in an attack after the call, the press
    // is taken as accepted.
    return isAttack(leader._actionType);
}

void Lessons::castNewSkill(HeroClip& leader, bool began)
{
    const MyButton& second = *_battle.skillBt(2);
    // Until the second button carries Attack_21, press and release both do nothing.
    if (second._actionType != Attack_21) return;
    if (!began) return _battle._casting->doUpSkillAction(&leader, second._upActionType, false);
    // The first press sets the flag and later ones end here, so the guide moves by 2 only once.
    // Releases have already returned above and don't touch the flag.
    if (std::exchange(_hasCastNewSkill, true)) return;
    _battle._casting->doDownSkillAction(&leader, Attack_21, false);
    advanceGuide(2);
}

void Lessons::attack(bool began)
{
    // Relies on the check in touchSkill; without a leader this must not be called.
    HeroClip& leader = *_battle._myHero.get();
    if (began && leader._isJumping) return;
    int action = _battle.skillBt(1)->_actionType;
    // Actions above the hero's last automatic hit are cast as skills; the others go through the
    // ordinary attack.
    if (began && action > BattleFun::autoGoOnHitNum(leader._roleId, false))
        _battle._casting->doDownSkillAction(&leader, action);
    else if (began)
        _battle._casting->doAttackAction();
    // Cleared on press and release alike, so a touch in a guide doesn't leave the attack key
    // counted as held.
    _battle._control->_isGoOnAtk = false;
    if (Common::newGuideSortId == Guide::Battle && Common::step == 10) advanceGuide();
}

void Lessons::combo()
{
    _battle.firendSkill();
    if (Common::newGuideSortId == Guide::BattlePart3) {
        // Step 7 plus 3 makes 10, and the next line reads the step afresh, so one touch can go
        // through both parts.
        if (Common::step == 7) advanceGuide(3);
        if (Common::step != 10) return;
        advanceGuide();
        // Runs over a copy, because starting a close-up may change batterArmyArr during the loop.
        for (const auto& partner : std::vector(_battle.batterArmyArr)) // their close-ups were held back
            if (partner && partner->_batterTween) start(partner->_batterTween);
    } else if (Common::newGuideSortId == Guide::Battle) {
        // The guide moves on twice in this branch: here and at the end of setAi.
        advanceGuide();
        Common::isStop = false;
        _battle.__isOpenOtherAction = true;
        if (_battle._myHero) _battle._myHero->addLister();
        setAi();
    }
}

/// From now on everybody fights by himself, and the bosses are beyond harm.
void Lessons::setAi()
{
    for (HeroClip* army : _battle._allArmyArr) {
        // The leader is left out, as the player goes on steering him.
        if (_battle._myHero == army) continue;
        if (army->_isBoss) army->changeNotBreak(std::numeric_limits<int>::max());
        // Both locks are taken off before setAIObject is called below.
        army->_isNotAllowAction = army->_isUserControl = false;
    }
    _battle._mind->setAIObject();
    advanceGuide();
}

void Lessons::jumpMapNew(const Touch& touch)
{
    HeroClip* leader = _battle._myHero.get();
    // Only a press inside the jump box counts, so touches elsewhere neither make him jump nor move
    // the guide.
    if (!leader || touch.phase != Began || !_battle._jumpBox->hits(touch.in(_battle._jumpBox))) return;
    leader->jump();
    advanceGuide(2);
}

// Walks -------------------------------------------------------------------------------------------------------------

/// One that can't begin has ended.
void Lessons::walk(int x)
{
    // Both callers have made sure that there is a leader.
    HeroClip& leader = *_battle._myHero.get();
    Common::gameMain->setIsActivate(false);
    // Set before the walk begins, so that moveFinish knows that it has to activate the stage
    // again.
    _isWalking = true;
    leader.moveTo(x);
    // Leaves only if he is really on his way. If he already stands at x, or moveTo set no goal,
    // both endings are called below by hand; otherwise the stage would stay inactive.
    if (leader._autoMoveX != 0 && leader._centerX() != x) return;
    leader._autoMoveX = 0;
    _battle.moveFinish();
    _battle.newguideMoveFin();
}

void Lessons::newguideMove()
{
    constexpr int kGoal = 900;
    if (!_battle._myHero) return;
    _battle._myHero->changeAction(Wait);
    walk(kGoal);
}

void Lessons::myHeroMoveTo(int x)
{
    constexpr int kWarrior = 1; // whose skills they are
    // For another hero, or without one, the list is emptied, which also ends the method on the
    // next line and keeps startNewGuide from showing these skills later.
    if (!_battle._myHero || _battle._myHero->_roleId != kWarrior) Common::getNewGuideSkillArr = Value::list();
    if (Common::getNewGuideSkillArr.empty()) return;
    // Stays off during the walk; moveFinish turns it on again.
    _battle.__isOpenOtherAction = false;
    BattleFun::showButtonByNum({1});
    walk(x);
}

/// After every way that the leader went by himself.
void Lessons::moveFinish()
{
    BattleFun::showButtonByNum({1});
    _battle.__isOpenOtherAction = true;
    startNewGuide();
    // Other ways end here too, and only one begun by walk has switched the stage off. The exchange
    // makes sure that it is switched on once for each walk.
    if (std::exchange(_isWalking, false)) Common::gameMain->setIsActivate(true);
}

void Lessons::newguideMoveFin()
{
    Ref<HeroClip> leader = _battle._myHero.get();
    // walk calls this after walks without a guide window as well; then there is no step to finish.
    if (!Common::newGuideWin || !leader) return;
    Common::gameMain->setIsActivate(true);
    leader->face(1);
    leader->_order = Order::Wait;
    leader->changeAction(Wait);
    advanceGuide();
}

/// The icons of what was learned fly to their buttons, then the guide explains them.
void Lessons::startNewGuide()
{
    constexpr int kExplains = 4;
    // A copy, since goOn replaces the global list when the lesson is over.
    Value skills = Common::getNewGuideSkillArr;
    if (skills.empty()) return;
    // Asks for the battle through Common::battleWin when it runs, because the lesson may end after
    // the battle has been closed.
    auto goOn = [] {
        if (Common::battleWin) Common::battleWin->addLister(), Common::battleWin->addEmeyLister();
        Common::getNewGuideSkillArr = Value::list();
    };
    // The first skill alone decides which guide runs and at which step, even if several were
    // learned.
    auto begin = [=, this, first = skills[0]] {
        _battle.removeLister();
        _battle.removeEmeyLister(); // or they would strike down whoever listens
        if (_battle._myHero) _battle._myHero->changeAction(Wait);
        if (Common::newGuideWin) Common::newGuideWin->closeWin(); // left over from the street
        // Must be set before teaches() is asked about it and the window is opened.
        Common::newGuideSortId = first["NewGuideSortId"].toInt();
        Common::step = first["NewGuideStep"].toInt();
        if (NewGuide::teaches(Common::newGuideSortId)) setNewGuideWindowTop({}, goOn);
        if (Common::newGuideWin) Common::newGuideWin->setVisible(false);
    };
    auto end = [=] {
        // Happens when teaches() said no: begin has closed any older window and opened none. Guide
        // and step go back to 0 and the fight resumes at once, or it would stay halted.
        if (!Common::newGuideWin) { // nobody explains them
            Common::newGuideSortId = Common::step = 0;
            return goOn();
        }
        Common::newGuideWin->setVisible(true);
        // The window and the global step are set to the same number, because lessons are chosen by
        // Common::step.
        Common::newGuideWin->setStep(kExplains);
        Common::step = kExplains;
    };
    Common::gpuStage->mainRender->playNewGuideMovie(skills, begin, end);
}

// Scripted fights ---------------------------------------------------------------------------------------------------

void Lessons::taskAction()
{
    constexpr int kStreet = 396, kTask = 11;
    // All three must fit, so the scene plays in the first round of this street only while that
    // task is the current one.
    if (Common::streetId != kStreet || Common::nowTaskId != kTask || _battle._battleInfo["NowRound"].toInt() != 1)
        return;
    for (HeroClip* army : _battle._myArmyArr) {
        if (army->_roleId != 2) continue;
        army->changeAction(Attack_22);
        // The attack is ended by hand after three seconds, which puts him back into Wait.
        after(army, 3s, [army] { army->changeAction(Wait); });
    }
    _battle._clocks->restartSkills(200ms);
}

void Lessons::removeNpc()
{
    for (HeroClip* army : _battle._allArmyArr) {
        if (army->isOwn()) continue;
        // The marks let go of him before he is recycled, in the same order as when a body is
        // removed after a death. No job is asked here whether the fight is decided.
        _battle._marks->forget(army);
        army->recycle();
    }
}

} // namespace battle
