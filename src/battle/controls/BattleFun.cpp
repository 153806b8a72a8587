/*
 * Lays out, enables and hides the five buttons of a fight and animates the rings of buttons 2 to
 * 5. changeButton is the centre: it disables everything, reads from the database which skills can
 * follow the current action, lays them on their buttons and then starts or stops the rings. The
 * battle is looked up through fight() each time, so without a loaded fight the buttons stay
 * untouched. Shared state is one ring timer and a cache of followers; running bursts are found
 * again by name among the battle's children.
 */
#include "battle/controls/BattleFun.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/SQLite.h"
#include "kit/assets/EffectTexture.h"
#include "kit/GuideRows.h"
#include "stage/actors/HeroClip.h"

#include <fmt/format.h>
#include <map>

using battle::SkillButton;

namespace
{

constexpr int kAttackButton = 1, kFirstSkill = 2, kLastButton = 5;

Delayed ringTimer;

bool isResting(int action) { return action == ActionType::Wait || action == ActionType::Run; }

/// The running fight; null until its buttons are loaded.
Battle* fight()
{
    Battle* battle = Common::battleWin.get();
    return battle && battle->skillBt(kAttackButton) ? battle : nullptr;
}

// Calls call with each button from first to 5, and not at all without a fight.
template <class F> void forButtons(int first, F call)
{
    Battle* battle = fight();
    for (int i = first; battle && i <= kLastButton; ++i) call(battle->jobs->button(i));
}

/// The skills that can follow an action, with their buttons. Cached.
const Value& followers(int roleId, int action)
{
    static std::map<std::pair<int, int>, Value> known;
    // operator[] inserts an empty entry for a new pair. An empty result therefore counts as not
    // yet loaded and is queried again next time. References into a std::map stay valid when others
    // are added, so callers may hold the returned one.
    Value& rows = known[{roleId, action}];
    if (rows.empty())
        rows = SQLite::query(fmt::format("SELECT s.*, a.* FROM skillaction a JOIN skill s ON s.Action=a.Action AND "
                                         "s.RoleId=a.RoleId WHERE s.RoleId={} AND a.FrontAction={}",
                                         roleId, action));
    return rows;
}

// showRings and endBurst must build the same name, because it is the one link between a button and
// its burst.
std::string burstName(int button) { return fmt::format("skillcombo_{}", button); }

/// Also removes the ring of a button that is hidden.
void endBurst(Battle& battle, int button)
{
    if (Node* burst = battle.child(burstName(button))) burst->removeFromParent(true);
}

void endBursts(Battle& battle)
{
    for (int i = kFirstSkill; i <= kLastButton; ++i) endBurst(battle, i);
}

void hideRings()
{
    // The timer goes first, so that no further step can touch the rings after their alpha has been
    // set to 0.
    cancel(ringTimer);
    if (Battle* battle = fight()) endBursts(*battle);
    forButtons(kFirstSkill, [](SkillButton& button) { button.ring()->setAlpha(0); });
}

void stepRings()
{
    Battle* battle = fight();
    HeroClip* leader = battle ? battle->_myHero.get() : nullptr;
    for (int i = kFirstSkill; battle && i <= kLastButton; ++i) {
        SkillButton& button = battle->jobs->button(i);
        // While the leader has a target, the first button whose action is missing from his skills
        // ends the pulsing for all of them. Otherwise each button takes its step.
        if (!leader || !leader->_target || leader->skillRow(button._actionType).isRecord()) {
            button.step(leader);
            continue;
        }
        cancel(ringTimer);
        return forButtons(kFirstSkill, [](SkillButton& button) { button.stopFlip(); });
    }
}

/// Each ring appears with a burst and then pulses.
void showRings(Battle& battle)
{
    constexpr int kRingFps = 12;
    for (int i = kFirstSkill; i <= kLastButton; ++i) {
        Ref<Image> ring = battle.tipMovie(i);
        if (!ring->visible()) continue;
        std::string name = burstName(i);
        // showButton places a ring 2 below its button, so this brings the burst back to the
        // button's own height: a button at y 400 has its ring at 402 and its burst at 400.
        Point place{ring->x(), ring->y() - 2};
        // A burst that still runs is moved along instead of being started again.
        if (Node* running = battle.child(name)) {
            running->move(place.x, place.y);
            continue;
        }
        Frames frames = EffectTexture::getTextureMovieNoUse("skillcombo");
        if (frames.empty()) continue;
        auto burst = make<Clip>(std::move(frames), kRingFps);
        burst->setName(name);
        burst->setTouchable(false);
        burst->setOffset(ring->offset());
        // The ring stays hidden until the burst ends. The callback holds its own Ref to it, since
        // the local one is gone by then.
        ring->setVisible(false);
        playClip(&battle, burst, place, {.fps = kRingFps, .onEnd = [ring] {
                                             ring->setVisible(true);
                                             ring->setAlpha(1);
                                         }});
    }
    // This is called on every change of action, so a new timer starts only when the old one has
    // expired.
    if (ringTimer.expired()) ringTimer = every(&battle, 20ms, stepRings);
}

} // namespace

void BattleFun::showButton(int roleId)
{
    Battle* battle = fight();
    if (!battle) return;
    for (const Value& row : SQLite::query(fmt::format("SELECT * FROM rolebutton WHERE roleid={}", roleId))) {
        int num = row["ButtonNum"].toInt();
        MyButton& button = *battle->skillBt(num);
        // X and Y in the table count from the right and bottom edges: with a screen width of 1000,
        // an X of 100 puts the button at 900.
        button.move(Common::screenWidth - row["X"].toInt(), Common::screenHeight - row["Y"].toInt());
        // The attack button gets no ring, which is why hideButton tests ring() for null.
        if (num == kAttackButton) continue;
        Image& ring = *battle->tipMovie(num);
        ring.setPivot(int(ring.width()) >> 1, int(ring.height()) >> 1);
        ring.move(button.x(), button.y() + 2);
    }
}

// With false, the buttons stay visible but disabled, and running bursts go on so that showRings
// can pick them up again.
void BattleFun::hideButton(bool isHideAll)
{
    if (Battle* battle = isHideAll ? fight() : nullptr) endBursts(*battle);
    forButtons(kAttackButton, [&](SkillButton& button) {
        if (isHideAll) button.control()->setVisible(false);
        button.setEnabled(false);
        if (button.ring()) button.ring()->setVisible(false);
    });
}

void BattleFun::enabledButton(bool isEnable)
{
    forButtons(kAttackButton, [&](SkillButton& button) { button.setEnabled(isEnable); });
}

void BattleFun::changeButton(int roleId, int nowActionType)
{
    // Everything is disabled first, so each early return below leaves the buttons disabled until
    // the next call.
    hideButton(false);
    Battle* battle = fight();
    HeroClip* leader = battle ? battle->_myHero.get() : nullptr;
    if (!leader || !battle->isOn() || !battle->isSteered(*leader)) return;
    const Value& rows = followers(roleId, nowActionType);
    bool onlyAttack = isLesson("walk") || isLesson("jump") || isLesson("attack");
    for (const Value& row : rows) {
        int action = row["Action"].toInt(), number = row["ButtonNum"].toInt();
        Value skill = leader->skillRow(action);
        // A follower that the leader has no skill row for leaves its button disabled.
        if (!skill.isRecord()) continue;
        // A skill that has been repeated as often as allowed ends the chain.
        if (action == nowActionType && leader->_skillMaxNum + 1 >= skill["SkillNum"].toInt()) return;
        // These lessons allow the basic attack alone.
        if (onlyAttack && number != kAttackButton) continue;
        battle->jobs->button(number).lay(*leader, row, !isResting(nowActionType));
    }
    if (rows.empty()) return;
    // After waiting or running no chain is open, so the rings go; after other actions they show
    // what continues it.
    isResting(nowActionType) ? hideRings() : showRings(*battle);
}

void BattleFun::clearAllBtnCd()
{
    // Recharges are cleared for all fighters of the own side, while the buttons show just the
    // leader's.
    if (Battle* battle = fight())
        for (HeroClip* army : battle->_myArmyArr) army->_recharges.clear();
    forButtons(kFirstSkill, [](SkillButton& button) { button.hideRecharge(); });
}

void BattleFun::showButtonByNum(std::initializer_list<int> numbers)
{
    if (!numbers.size()) return;
    Battle* battle = fight();
    for (int i = kFirstSkill; battle && i <= kLastButton; ++i) {
        // std::prev needs at least one number, hence the check above. No skill button has the
        // number 1, so {1} matches none.
        bool isShown = *std::prev(numbers.end()) == i;
        battle->skillBt(i)->setVisible(isShown);
        if (isShown) continue;
        endBurst(*battle, i);
        battle->tipMovie(i)->setVisible(false);
    }
}

Point BattleFun::getButtonPos(int num)
{
    Battle* battle = fight();
    if (!battle) return {};
    const MyButton& button = *battle->skillBt(num);
    return {button.x() + button.offset().x, button.y() + button.offset().y};
}

int BattleFun::autoStartHitNum(int roleId, bool isJump)
{
    // The chain runs through consecutive action numbers, from 3 on the ground and from 12 in a
    // jump, up to autoGoOnHitNum.
    if (!HeroClass::isHero(roleId)) return 0;
    return isJump ? 12 : 3;
}

int BattleFun::autoGoOnHitNum(int roleId, bool isJump)
{
    if (!HeroClass::isHero(roleId)) return 0;
    if (isJump) return 14;
    // On the ground a Mage or Assassin has the chain 3 to 7, the other heroes 3 to 6. Casting and
    // Control treat a higher number on the attack button as a skill.
    return roleId == HeroClass::Mage || roleId == HeroClass::Assassin ? 7 : 6;
}
