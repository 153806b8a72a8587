/*
 * Turns the leader's current action into the skills that the buttons offer next. changeButton()
 * disables the buttons, asks the database which skills may follow the action and lays those the
 * leader has on their buttons. Buttons 2 to 5 also have a ring: showRings() lets it burst and
 * starts a timer whose stepRings() pulses the rings, turns changed buttons and checks the target.
 * Nothing happens until fight() finds the layout loaded. showButton() has to place the buttons
 * first, because the rings take their position from them.
 */
#include "battle/BattleFun.h"

#include "battle/Battle.h"
#include "data/Common.h"
#include "data/Identifiers.h"
#include "data/SQLite.h"
#include "kit/assets/EffectTexture.h"
#include "kit/GuideRows.h"
#include "stage/actors/HeroClip.h"

#include <fmt/format.h>
#include <map>

namespace
{

constexpr int kAttackButton = 1, kFirstSkill = 2, kLastButton = 5;
constexpr int kRingFps = 12;
enum SkillType { AtFoes = 1, AtFriends = 2 };
enum Flip { Still, Shrinks, Grows };

Delayed ringTimer;

bool isResting(int action) { return action == ActionType::Wait || action == ActionType::Run; }

/// The buttons of the running fight; none while its layout loads.
Battle* fight()
{
    // The attack button stands for the whole layout: once it exists, the callers use buttons 1 to
    // 5 without a null check.
    Battle* battle = Common::battleWin.get();
    return battle && battle->skillBt(kAttackButton) ? battle : nullptr;
}

template <class F> void forButtons(int first, F call)
{
    Battle* battle = fight();
    for (int i = first; battle && i <= kLastButton; ++i) call(*battle, i);
}

/// The skills that may follow an action, each with its button; read once in a run.
const Value& followers(int roleId, int action)
{
    static std::map<std::pair<int, int>, Value> known;
    // A std::map keeps its entries in place, so the returned reference stays valid when later
    // calls add other keys. An action without followers is queried again next time.
    Value& rows = known[{roleId, action}];
    if (rows.empty())
        rows = SQLite::query(fmt::format("SELECT s.*, a.* FROM skillaction a JOIN skill s ON s.Action=a.Action AND "
                                         "s.RoleId=a.RoleId WHERE s.RoleId={} AND a.FrontAction={}",
                                         roleId, action));
    return rows;
}

// Uses alpha instead of setVisible(false), so the visible flag stays as layButton() set it.
void hideRings()
{
    cancel(ringTimer);
    forButtons(kFirstSkill, [](Battle& battle, int i) { battle.tipMovie(i)->setAlpha(0); });
}

// One step of the turn a button makes when its skill changes; the new picture is already on it.
// With a full width of 1 it shrinks over 0.66 and 0.32 to 0 and grows over 0.34 and 0.68 to 1, as
// both ends are clamped. The last growing step still disables it, so stepRings() has to enable it
// afterwards.
void flip(MyButton& button)
{
    constexpr double kStep = 0.34;
    if (button._movieState == Shrinks) {
        double width = button.scaleX() - kStep;
        button.setScaleX(std::max(width, 0.0));
        if (width <= 0) button._movieState = Grows;
        button.setEnabled(width <= 0);
    } else if (button._movieState == Grows) {
        double width = button.scaleX() + kStep;
        button.setScaleX(std::min(width, button._scaleX));
        if (width >= button._scaleX) button._movieState = Still;
        button.setEnabled(false);
    }
}

// ring.data holds the direction, true while the ring gets brighter. It turns round at 1 and below
// 0.3, which takes seven or eight steps each way.
void pulse(Image& ring)
{
    constexpr double kStep = 0.1, kDimmest = 0.3;
    bool brightens = ring.data.toBool();
    ring.setAlpha(ring.alpha() + (brightens ? kStep : -kStep));
    if (brightens ? ring.alpha() >= 1 : ring.alpha() < kDimmest) ring.data = !brightens;
}

/// Some skills are meant for the own side, the others for the enemy.
bool suitsTarget(const HeroClip& leader, const Value& skill)
{
    if (!leader._target) return true;
    bool isFriend = leader._target->_camps == leader._camps;
    // A skill of neither type suits both sides. With an enemy as the target, type 1 passes and
    // type 2 doesn't; with a friend it is the reverse.
    return skill["SkillTypeId"].toInt() != (isFriend ? AtFoes : AtFriends);
}

// Ends the animation and undoes a half-made turn; without the reset a button could stay narrow and
// disabled, as nothing steps it any more.
void stopRings()
{
    cancel(ringTimer);
    forButtons(kFirstSkill, [](Battle& battle, int i) {
        MyButton& button = *battle.skillBt(i);
        button.setScaleX(1);
        button._scaleX = 1;
        if (button._movieState != Still) button.setEnabled(true);
        button._movieState = Still;
    });
}

void stepRings()
{
    Battle* battle = fight();
    for (int i = kFirstSkill; battle && i <= kLastButton; ++i) {
        MyButton& button = *battle->skillBt(i);
        Image& ring = *battle->tipMovie(i);
        HeroClip* leader = battle->_myHero.get();
        Value skill = leader ? leader->skillRow(button._actionType) : Value();
        // A target but no skill for this button stops the whole animation, not just this ring.
        if (leader && leader->_target && !skill.isRecord()) return stopRings();
        if (leader && !suitsTarget(*leader, skill)) {
            ring.setAlpha(0);
            button.setEnabled(false);
        } else if (ring.visible()) {
            button.setEnabled(true);
            pulse(ring);
        }
        // Comes last, because the lines above may enable the button and a growing one must stay
        // disabled.
        flip(button);
    }
}

/// The rings burst into sight, then they pulse.
void showRings(Battle& battle)
{
    for (int i = kFirstSkill; i <= kLastButton; ++i) {
        Ref<Image> ring = battle.tipMovie(i);
        if (!ring->visible()) continue;
        std::string name = fmt::format("skillcombo_{}", i);
        Point place{ring->x(), ring->y() - 2};
        if (Node* running = battle.child(name)) {
            running->move(place.x, place.y);
            continue;
        }
        Frames frames = EffectTexture::getTextureMovieNoUse("skillcombo");
        if (frames.empty()) continue;
        auto burst = make<Clip>(std::move(frames), kRingFps);
        burst->setName(name);
        burst->setTouchable(false);
        // Hidden until the burst ends, so stepRings() doesn't pulse it meanwhile. The lambda's Ref
        // keeps the ring alive until then.
        ring->setVisible(false);
        playClip(&battle, burst, place, {.fps = kRingFps, .onEnd = [ring] {
                                             ring->setVisible(true);
                                             ring->setAlpha(1);
                                         }});
    }
    // A running timer is kept; a second one would double the speed of the pulse and the turn.
    if (ringTimer.expired()) ringTimer = every(&battle, 20ms, stepRings);
}

void setSkin(const Battle& battle, MyButton& button, const Value& row)
{
    auto skin = [&](const char* column) { return make<Image>(battle.selectResByName(row[column].toText())); };
    Ref<Image> normal = skin("UpPic");
    button.setDefaultSkin(normal);
    button.setDownSkin(skin("DownPic"));
    button.setWidth(normal->width());
    button.setHeight(normal->height());
    // The pivot in the middle lets flip() narrow the button towards its centre; a width of 75
    // gives 37.
    button.setPivot(int(normal->width()) >> 1, int(normal->height()) >> 1);
    button.setVisible(true);
    button.setEnabled(true);
    button.setScaleX(1);
    button._scaleX = 1;
}

void layButton(Battle& battle, HeroClip& leader, int nowAction, const Value& row)
{
    int num = row["ButtonNum"].toInt(), before = battle.skillBt(num)->_actionType, roleId = leader._roleId;
    MyButton& button = *battle.skillBt(num);
    button._actionType = row["Action"].toInt();
    button._upActionType = row["UpAction"].toInt();
    bool isOther = before != button._actionType;
    if (num == kAttackButton)
        leader.setUse(button._actionType);
    else
        button.showOnlyCd(roleId, button._actionType);
    setSkin(battle, button, row);
    // Only marks the turn, which stepRings() carries out. At rest its timer is cancelled, so the
    // picture changes without it.
    button._movieState = isOther ? Shrinks : Still;
    if (num == kAttackButton) return;

    Image& ring = *battle.tipMovie(num);
    ring.move(button.x() + 1, button.y() + 2);
    // showRings() passes over invisible rings, so this decides whether the button gets a burst.
    ring.setVisible(!isResting(nowAction) && !isLesson("skills"));
    Value skill = leader.skillRow(button._actionType);
    button._coolTime = row["CoolTime"].toReal();
    button._currCoolTime = skill["CurrCoolTime"].toReal();
    if (skill["isUse"].toBool()) button.setCdMovie("coldTime", &battle, roleId, button._coolTime, button._currCoolTime);
}

/// The leader has entered a skill after which no other one comes: it recharges, though nothing shows it yet.
void addCd(Battle& battle, int roleId, int action)
{
    HeroClip* leader = battle._myHero.get();
    if (!leader || !leader->skillRow(action).isRecord()) return;
    for (int i = kFirstSkill; i <= kLastButton; ++i) {
        MyButton& button = *battle.skillBt(i);
        if (button._actionType == action && button._coolTime > 0)
            button.addCdMovie("coldTime", &battle, roleId, action, button._coolTime);
    }
}

} // namespace

void BattleFun::showButton(int roleId)
{
    Battle* battle = fight();
    if (!battle) return;
    for (const Value& row : SQLite::query(fmt::format("SELECT * FROM rolebutton WHERE roleid={}", roleId))) {
        int num = row["ButtonNum"].toInt();
        MyButton& button = *battle->skillBt(num);
        // X and Y count from the right and bottom edges: X 100 on a screen 960 wide puts the
        // button at 860.
        button.move(Common::screenWidth - row["X"].toInt(), Common::screenHeight - row["Y"].toInt());
        if (num == kAttackButton) continue;
        Image& ring = *battle->tipMovie(num);
        ring.setPivot(int(ring.width()) >> 1, int(ring.height()) >> 1);
        ring.move(button.x(), button.y() + 2);
    }
}

// With isHideAll false the buttons stay in sight but can't be pressed. The rings go in both cases.
void BattleFun::hideButton(bool isHideAll)
{
    forButtons(kAttackButton, [&](Battle& battle, int i) {
        if (isHideAll) battle.skillBt(i)->setVisible(false);
        battle.skillBt(i)->setEnabled(false);
        if (i >= kFirstSkill) battle.tipMovie(i)->setVisible(false);
    });
}

void BattleFun::enabledButton(bool isEnable)
{
    forButtons(kAttackButton, [&](Battle& battle, int i) { battle.skillBt(i)->setEnabled(isEnable); });
}

void BattleFun::changeButton(int roleId, int nowActionType)
{
    // Comes before the checks, so a return there leaves the buttons disabled and the rings hidden.
    hideButton(false);
    Battle* battle = fight();
    bool isHeld = Common::isStop || Common::isBattleOver || Common::hasAiOnMyHero;
    if (!battle || isHeld || !Common::isAllowAction || Common::isFromBattle) return;
    const Value& rows = followers(roleId, nowActionType);
    if (rows.empty()) return addCd(*battle, roleId, nowActionType);
    Ref<HeroClip> leader = battle->_myHero.get();
    if (!leader) return;
    bool onlyAttack = isLesson("walk") || isLesson("jump") || isLesson("attack");
    for (const Value& row : rows) {
        Value skill = leader->_skillInfos[fmt::format("{}_{}", roleId, row["Action"].toInt())];
        if (!skill.isRecord()) continue;
        // A skill that was repeated as often as it may be lets nothing follow.
        if (row["Action"].toInt() == nowActionType && leader->_skillMaxNum + 1 >= skill["SkillNum"].toInt()) return;
        if (onlyAttack && row["ButtonNum"].toInt() != kAttackButton) continue;
        layButton(*battle, *leader, nowActionType, row);
    }
    isResting(nowActionType) ? hideRings() : showRings(*battle);
}

void BattleFun::clearAllBtnCd()
{
    Battle* battle = fight();
    HeroClip* leader = battle ? battle->_myHero.get() : nullptr;
    if (!leader) return;
    for (int i = kFirstSkill; i <= kLastButton; ++i) battle->skillBt(i)->clearAllCd();
    // The whole team is reset, not just the leader, so that a hero who takes the lead later has
    // ready skills too.
    for (HeroClip* army : battle->_myArmyArr)
        for (const std::string& key : army->_skillInfos.keys()) {
            army->_skillInfos[key].set("CurrCoolTime", 0);
            army->_skillInfos[key].set("isUse", false);
        }
}

void BattleFun::startAllBtnCd()
{
    forButtons(kFirstSkill, [](Battle& battle, int i) { battle.skillBt(i)->startBtnCD(); });
}

void BattleFun::showButtonByNum(std::initializer_list<int> numbers)
{
    if (!numbers.size()) return;
    // {2, 4} shows button 4 and hides 2, 3 and 5.
    forButtons(kFirstSkill,
               [&](Battle& battle, int i) { battle.skillBt(i)->setVisible(*std::prev(numbers.end()) == i); });
}

Point BattleFun::getButtonPos(int num)
{
    // Gives a default Point while no fight has its buttons. The number isn't checked and must be 1
    // to 5.
    Battle* battle = fight();
    return battle ? Point{battle->skillBt(num)->x(), battle->skillBt(num)->y()} : Point{};
}

static bool isHeroClass(int roleId) { return roleId >= 1 && roleId <= 5; }

int BattleFun::autoStartHitNum(int roleId, bool isJump)
{
    if (!isHeroClass(roleId)) return 0;
    return isJump ? 12 : 3;
}

// The jump goes before the class: a mage gets 14 in the air and 7 on the ground.
int BattleFun::autoGoOnHitNum(int roleId, bool isJump)
{
    if (!isHeroClass(roleId)) return 0;
    if (isJump) return 14;
    return roleId == HeroClass::Mage || roleId == HeroClass::Assassin ? 7 : 6;
}
