#include "battle/kinds/Lessons.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/GuideSteps.h"
#include "data/Rules.h"
#include "kestor/Kestor.h"
#include "kestor/Progress.h"
#include "kit/GuideRows.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"

#include <limits>

namespace battle
{

using namespace ActionType;

void Lessons::hold()
{
    _battle._holds.insert(Hold::Lesson);
    _battle.jobs->pauses.removeEmeyLister();
}

void Lessons::resume()
{
    _battle._holds.erase(Hold::Lesson);
    _battle.jobs->pauses.addEmeyLister();
}

// Where fighters stand ----------------------------------------------------------------------------------------------

namespace
{
enum Acts { AsIs, Free, Held };
struct Placement {
    int sort;
    const char* lesson; ///< null: any
    Acts acts;
    bool centresLeader;
    int distance, gap; ///< from the leader; between the fighters
    bool facesLeader = false;
};
constexpr Placement kPlacements[] = {
    {NewGuideSort::Battle, "walk", Held, true, 320, 0, true}, // the NPC to whom the player learns to walk
    {NewGuideSort::Battle, "attack", Held, false, 65, 0},
    {NewGuideSort::Battle, "boss", Held, false, 250, 50, true},
    {NewGuideSort::Battle, "partners", Held, false, -80, -110},
    {NewGuideSort::Battle, "skills", Free, false, 0, 100},
    {NewGuideSort::Battle, nullptr, AsIs, true, 0, 80},
    {NewGuideSort::BattlePart2, nullptr, Held, true, 0, 95},
    {NewGuideSort::BattlePart3, nullptr, Held, true, 0, 20},
    {NewGuideSort::BattlePart4, nullptr, Held, true, 0, 95},
    {NewGuideSort::BattlePart5, nullptr, Free, true, 0, 95},
};
} // namespace

/// A held fighter stands still and is moved only by the lesson.
static void setHeld(HeroClip& army, bool isHeld) { army._isNotAllowAction = army._isTaught = isHeld; }

/// In tutorial fights, replaces the place that the fighter would have in others.
void Lessons::place(HeroClip& army, int& number)
{
    int middle = _battle._minMapX + 427;
    auto row = std::ranges::find_if(kPlacements, [](const Placement& row) {
        return row.sort == Common::newGuideSortId && (!row.lesson || isLesson(row.lesson));
    });
    if (row == std::end(kPlacements)) return;
    HeroClip* leader = _battle._myHero.get();
    if (!leader && row->sort != NewGuideSort::BattlePart3 && row->sort < NewGuideSort::BattlePart4) return;
    if (leader && row->centresLeader) leader->setX(middle);
    int distance = row->distance;
    if (row->lesson && isLesson("skills") && number <= 2)
        distance = number == 2 ? 90 : 100; // the first two stand close together
    else if (row->gap)
        distance += row->gap * number++;
    if (isLesson("attack")) distance += int(randomNumber(-35, 35));
    if (!leader && row->sort != NewGuideSort::BattlePart3) distance = 0;
    if (row->facesLeader) army.face(-1);
    army.setCenterX((leader ? leader->_centerX() : middle) + distance);
    if (row->acts != AsIs) setHeld(army, row->acts == Held);
}

// Touches on the buttons that the guide points at ---------------------------------------------------------------------

void Lessons::touched(const MyButton& button, const Touch& touch)
{
    Ref<HeroClip> leader = _battle._myHero.get();
    bool began = touch.phase == TouchPhase::Began;
    if (!leader || (!began && touch.phase != TouchPhase::Ended)) return;
    if (button.name() == "skillBt1") return attack(began);
    if (button.name() == "firendSkillBt") return began ? combo() : void();
    auto found = std::ranges::find(_battle.jobs->buttons, &button, &SkillButton::control);
    if (found == std::end(_battle.jobs->buttons)) return; // the guide points at another control
    const SkillButton& skill = *found;
    if (!began) return _battle.jobs->casting.doUpSkillAction(leader, skill._upActionType, false);
    std::pair row{Common::newGuideSortId, Common::step};
    bool isCasting = row == _cast && isAttack(leader->_actionType); // he may be interrupted, and then casts again
    if (isCasting || button.scaleX() != 1) return;                  // or the button is flipping
    int action = guidedAction();
    _battle.jobs->casting.doDownSkillAction(leader, action ? action : skill._actionType, false);
    if (!isAttack(leader->_actionType)) return; // refused: the player may press again
    _cast = row;
    if (tellGuide("cast") && !isAwaited("ended")) resume();
}

void Lessons::attack(bool began)
{
    HeroClip& leader = *_battle._myHero.get();
    if (began && leader._isJumping) return;
    int action = _battle.jobs->button(1)._actionType;
    if (began && action > BattleFun::autoGoOnHitNum(leader._roleId, false))
        _battle.jobs->casting.doDownSkillAction(&leader, action);
    else if (began)
        _battle.jobs->casting.doAttackAction();
    _battle.jobs->control._isGoOnAtk = false;
    tellGuide("struck");
}

void Lessons::combo()
{
    _battle.jobs->pauses.startAll(); // stopped at the end of the leader's last attack
    _battle.jobs->combo.firendSkill();
    bool isFirst = Common::newGuideSortId == NewGuideSort::Battle;
    if (!tellGuide("combined") || !isFirst) return;
    _battle.jobs->pauses.startAll(); // in this lesson the others go on fighting while the partners join
    if (_battle._myHero) _battle._myHero->addLister();
    setAi();
}

/// From now on everybody fights by himself. Hits don't interrupt bosses any more.
void Lessons::setAi()
{
    for (HeroClip* army : _battle._allArmyArr) {
        if (_battle._myHero == army) continue;
        if (army->_isBoss) army->changeNotBreak(std::numeric_limits<int>::max());
        setHeld(*army, false);
    }
    _battle.jobs->combatAi.setAIObject();
}

void Lessons::jumpMapNew(const Touch& touch)
{
    HeroClip* leader = _battle._myHero.get();
    if (!leader || touch.phase != TouchPhase::Began || !_battle._jumpBox->hits(touch.in(_battle._jumpBox))) return;
    leader->jump();
    tellGuide("jumped");
}

// Walks -------------------------------------------------------------------------------------------------------------

/// A walk that can't begin counts as finished.
void Lessons::walk(int x)
{
    HeroClip& leader = *_battle._myHero.get();
    Common::gameMain->setIsActivate(false);
    _isWalking = true;
    leader.moveTo(x);
    if (leader._autoMoveX != 0 && leader._centerX() != x) return;
    leader._autoMoveX = 0;
    moveFinish();
    newguideMoveFin();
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
    bool hasBegun = _battle.isPause(); // another wave has come meanwhile
    if (Common::getNewGuideSkillArr.empty() || hasBegun) return;
    bool isWarrior = _battle._myHero && _battle._myHero->_roleId == HeroClass::Warrior; // the skills are his
    if (!isWarrior) {
        Common::getNewGuideSkillArr = Value::list();
        return _battle.jobs->autoBattle.resume();
    }
    _battle.jobs->autoBattle.handBack();
    _battle._holds.insert(Hold::Walk);
    BattleFun::showButtonByNum({1});
    walk(x);
}

/// Called whenever the leader has finished a walk of his own.
void Lessons::moveFinish()
{
    BattleFun::showButtonByNum({1});
    _battle._holds.erase(Hold::Walk);
    startNewGuide();
    if (std::exchange(_isWalking, false)) Common::gameMain->setIsActivate(true);
}

void Lessons::newguideMoveFin()
{
    Ref<HeroClip> leader = _battle._myHero.get();
    if (!_battle.isTutorial() || !leader) return;
    Common::gameMain->setIsActivate(true);
    leader->face(1);
    leader->_order = Order::Wait;
    leader->changeAction(Wait);
    tellGuide("arrived");
}

/// Flies the icons of new skills to their buttons, then lets the guide explain them.
void Lessons::startNewGuide()
{
    Value skills = Common::getNewGuideSkillArr;
    if (skills.empty()) return;
    auto goOn = [fight = Weak<Battle>(&_battle)] {
        Common::getNewGuideSkillArr = Value::list();
        if (!fight || fight.get() != Common::battleWin.get()) return; // the next one may still be loading
        fight->jobs->lessons.resume();
        fight->jobs->autoBattle.resume();
    };
    auto begin = [=, this, first = skills[0]] {
        hold();
        _cast = {};
        if (_battle._myHero) _battle._myHero->changeAction(Wait);
        if (Common::newGuideWin) Common::newGuideWin->closeWin(); // a lesson left over from the street
        Common::newGuideSortId = first["NewGuideSortId"].toInt();
        Common::step = first["NewGuideStep"].toInt();
        kestor::Progress::noteSkillLesson(Common::newGuideSortId);
        if (NewGuide::teaches(Common::newGuideSortId)) setNewGuideWindowTop(goOn);
        if (Common::newGuideWin) Common::newGuideWin->setVisible(false);
    };
    auto end = [=] {
        if (!Common::newGuideWin) { // there is no lesson about these skills
            Common::newGuideSortId = Common::step = 0;
            return goOn();
        }
        Common::newGuideWin->setVisible(true);
    };
    Common::gpuStage->mainRender->playNewGuideMovie(skills, begin, end);
}

// Scripted fights ---------------------------------------------------------------------------------------------------

void Lessons::taskAction()
{
    bool isAmbush = Common::streetId == guide::kAmbushStreet && Common::nowTaskId == guide::kAmbushTask;
    if (!isAmbush || _battle.wave() != 1) return;
    for (HeroClip* army : _battle._myArmyArr) {
        if (army->_roleId != HeroClass::Mage) continue;
        army->changeAction(Attack_22);
        after(army, 3s, [army] { army->changeAction(Wait); });
    }
    _battle.jobs->timers.restartSkills(200ms);
}

void Lessons::removeNpc()
{
    for (HeroClip* army : _battle._allArmyArr) {
        if (army->isOwn()) continue;
        _battle.jobs->marks.forget(army);
        army->recycle();
    }
}

} // namespace battle
