#include "battle/Deaths.h"

#include "battle/Battle.h"
#include "battle/BattleFun.h"
#include "battle/Jobs.h"
#include "battle/report/BattleReport.h"
#include "city/City.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/RoleObj.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/assets/EffectTexture.h"
#include "kit/assets/Pictures.h"
#include "kit/assets/PlayClip.h"
#include "kit/Boxes.h"
#include "kit/Edges.h"
#include "kit/GuideRows.h"
#include "platform/display/Screen.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MapRender.h"
#include "windows/goals/NewGuide.h"

#include <fmt/format.h>
#include <numbers>

namespace battle
{

using namespace ActionType;

constexpr double kSlowRate = 6;

Deaths::Deaths(Battle& battle) : _battle(battle)
{
    listen(&battle, "enterFrame", &battle, [this](Event& event) { stepBoxes(event.data.toReal()); });
}

/// In these lessons the guide decides when the fight ends.
static bool waitsForGuide()
{
    bool isFirst = Common::newGuideSortId == NewGuideSort::Battle;
    return (isFirst || Common::newGuideSortId == NewGuideSort::BattlePart2) && !isLesson("over");
}

// Death -------------------------------------------------------------------------------------------------------------

void Deaths::throwBack(const HeroClip& attacker, HeroClip& target)
{
    target._floating = 130;
    target._isFloating = true;
    target._isAir = target._isJumping = target._isHiting = target._isDizzy = false;
    target._floatTimeNum = 0;
    target._backing = 140;
    target._backingDir = 1;
    target._backDir = attacker._hitDir;
    target._isBacking = true;
    target._backTimeNum = 0;
    if (std::exchange(target._isComboSkill, false)) _battle.jobs->combo.end();
    _battle.jobs->marks.removeNotBreakEffect(target._id);
}

/// Some skills stop when their target dies.
void Deaths::forgetTarget(const HeroClip& dead)
{
    for (HeroClip* army : _battle.foesOf(dead._camps)) {
        if (!(army->_target == &dead) || !army->skillRow(army->_actionType)["IsBreakOnTargetDead"].toBool()) continue;
        army->_target = nullptr;
        army->changeAction(army->_backAction);
        army->clearAllSkill();
        if (_battle._myHero == army) _battle._mgArrow->setVisible(false);
    }
}

/// A guild challenge reports the remaining HP and MP of both.
static std::string duelText(const HeroClip& attacker, const HeroClip& target)
{
    auto side = [](const HeroClip& army, double times) {
        int hp = std::max(army.nowHp() / Common::ArenaTimes, 0);
        return fmt::format("{},{},{}", army._id, hp, int(army.nowMp() / times));
    };
    std::string victim = side(target, Common::ArenaTimes);
    if (attacker.isOwn()) return side(attacker, 1) + "&" + victim;
    return victim + "&" + side(attacker, Common::ArenaTimes);
}

void Deaths::killArmy(HeroClip* attacker, HeroClip* target)
{
    if (target->_isDead) return;
    target->_distaneY = 0;
    if (!target->isTown()) throwBack(*attacker, *target);
    target->changeAction(Stand);
    target->_isDead = true;
    if (Common::fight->defendsTown) _battle.jobs->raid.initRaidExp(target->_haveExp);
    forgetTarget(*target);
    if (RoleObj* stored = target->storedHero()) stored->IsDead = true;
    if (Common::fight.kind == BattleKind::GuildChallenge) _battle._guildStr = duelText(*attacker, *target);

    if (!Common::fight->isArena) {
        checkBattleOver(target->_camps, false);
    } else if (Common::fight.kind == BattleKind::Arena) {
        if (!_battle.isOwnSide(target->_camps) && _battle._myHero) _battle._myHero->_order = Order::Wait;
        _battle.jobs->duel.nextArenaRoundTime();
        _battle.jobs->combo.letGo();
    }
    _battle.jobs->rounds.sendArmyDead(target->_id);
}

void Deaths::leaveLists(HeroClip& target)
{
    for (HeroClip* army : _battle._allArmyArr) {
        auto& hated = army->_targetObjArr;
        auto record = std::ranges::find_if(hated, [&](const auto& entry) { return entry->_target == &target; });
        if (record == hated.end()) continue;
        (*record)->recycle();
        hated.erase(record);
    }
    bool fellOnOurSide = target.isHero() && _battle._myArmyArr.has(&target); // by side, not by owner
    if (RoleObj* stored = fellOnOurSide ? heroOf(target._roleId) : nullptr) {
        _battle._myDeadArmy.push(Value::record({{"id", target._id}, {"RoleId", target._roleId}}));
        stored->MapX = int(target.x());
    }
    for (ArmyList* list : {&_battle._allArmyArr, &_battle._myArmyArr, &_battle._enemyArmyArr}) list->remove(&target);
    _battle.jobs->marks.forget(&target);
}

void Deaths::delArmy(HeroClip* target)
{
    Ref<HeroClip> keep(target);
    int camps = target->_camps;
    leaveLists(*target);
    if (!Common::fight->isArena) {
        bool isRaidBoss = Common::fight.kind == BattleKind::TeamRaid && target->_isBoss;
        if (isRaidBoss && _battle.jobs->raid.isTimed() && !isDecided(_battle._phase))
            _battle.jobs->raid.sendGuild3NextRound();
        else
            checkBattleOver(camps, true);
        if (isRaidBoss) _battle.jobs->bars.clearBossHp();
    } else if (Common::fight.kind == BattleKind::Arena) {
        _battle.jobs->pvp.changeDead(target->_roleId, target->_userId);
        target->clearAllSkill();
        _battle.jobs->duel.showKO(camps);
        if (_battle._myHero == target) _battle.jobs->duel.startTimer();
    }
    if (HeroClip* leader = _battle._myHero.get(); leader && leader->_target == target) leader->_target = nullptr;
    if (target->isTown()) {
        _battle._towerHpBox->removeFromParent(true);
        for (HeroClip* army : _battle._myArmyArr) army->changeAction(Wait);
    }
    if (_battle._myHero == target) _battle._myHero = nullptr;
    target->recycle();
}

// Outcome -----------------------------------------------------------------------------------------------------------

Outcome Deaths::outcome(bool ownFell) const
{
    auto lives = [](const HeroClip& army) { return !army._isDead; };
    Standing now;
    now.ownFell = ownFell;
    now.leaderLives = _battle._myArmyArr.any([&](const HeroClip& army) { return army._isLeader && lives(army); });
    now.townStands =
        !Common::fight->defendsTown || _battle._myArmyArr.any([](const HeroClip& army) { return army._isBoss; });
    now.foesLive = _battle._enemyArmyArr.any(lives);
    now.wavesLeft = _battle.hasNextRound();
    now.isTeamRaid = Common::fight.kind == BattleKind::TeamRaid;
    now.lastDifficulty = !_battle.jobs->raid.isBeyondLast();
    return outcomeOf(now);
}

/// The first result counts; later deaths only clean up.
void Deaths::checkBattleOver(int camps, bool isOver)
{
    Phase& phase = _battle._phase;
    bool ownFell = _battle.isOwnSide(camps);
    Outcome now = outcome(ownFell);
    if (phase == Phase::Loading || phase == Phase::Over || (isBetween(phase) && now != Outcome::Lost)) return;
    if (ownFell)
        _battle._isMyTownLive = _battle._myArmyArr.any([](const HeroClip& army) { return army._isBoss; });
    else if (now == Outcome::Won || now == Outcome::NextWave)
        _battle.isHaveBoss = false;
    if (now == Outcome::Open) return;
    if (now == Outcome::NextWave) return _battle.jobs->rounds.waveCleared();

    Phase decided = now == Outcome::Won ? Phase::Won : Phase::Lost;
    if (isDecided(phase) && phase != decided) return;
    if (isOver) return sendResult(decided == Phase::Won);
    if (isDecided(phase) || waitsForGuide()) return;
    phase = decided;
    // The attacker still uses the fight in this frame.
    after(&_battle, 0ms, [=, this] { endFight(decided == Phase::Won); });
}

void Deaths::judgeAgain()
{
    if (!Common::fight->isArena) checkBattleOver(_battle._battleInfo["UserCamps"].toInt(), true);
}

void Deaths::endFight(bool isWon)
{
    constexpr int kOverlay = 1000;
    constexpr Ms kSlow = 2500ms;
    for (HeroClip* army : _battle._allArmyArr) {
        if (army->_repeatNum > 0 || army->_roleId == HeroClass::Mage) army->changeAction(Wait);
        army->_order = Order::Wait; // or a runner would run on while he cheers
    }
    _battle.jobs->combo.letGo();
    _battle.jobs->hits.tellCombo(); // the combo can't end by itself any more
    setShown({_battle._firendSkillBt, _battle._hpArrow, _battle._mpArrow}, false);
    _battle.jobs->timers.stopFight();
    Screen::instance().setFrameRate(kSlowRate);
    Common::gpuStage->mapRender->startEffect(kOverlay);
    after(&_battle, kSlow, [] { Screen::instance().setFrameRate(Common::Fps); });
    if (isWon) _cheering = after(&_battle, kSlow, [this] { cheer(); });
    BattleFun::hideButton(true);
}

/// The player's side cheers as soon as everybody stands still.
void Deaths::cheer()
{
    if (_battle._myArmyArr.any([](const HeroClip& a) { return a._actionType != Wait && a._actionType != Run; }))
        return void(_cheering = after(&_battle, 200ms, [this] { cheer(); }));
    for (HeroClip* army : _battle._myArmyArr) army->changeAction(Win);
}

void Deaths::sendResult(bool isWon)
{
    bool isGuideFight = Common::fight.kind == BattleKind::Guide && Common::newGuideWin;
    if (isGuideFight && Common::newGuideWin->checkBattleOverNew()) return;
    _battle.jobs->casting.listenToTouches(false);
    BattleFun::hideButton(true);
    if (!Common::fight->isArena && Common::series == Series::Trial) return endTrial(isWon);
    _battle.jobs->rounds.sendBattleOver(isWon);
}

/// A trial leads through several streets. A victory is reported only after the last one.
void Deaths::endTrial(bool isWon)
{
    if (!isWon || Common::cityWin) return _battle.jobs->rounds.sendBattleOver(isWon);
    Value street = streetRow(Common::fight.street);
    _battle._roleLight->setVisible(false);
    Screen::instance().setFrameRate(Common::Fps);
    if (!street["IsLast"].toBool()) return _battle.jobs->rounds.goHome();
    _battle.jobs->teardown.readyCloseWin();
    _battle.jobs->rounds.sendBattleOver(0, true);
}

// What falls --------------------------------------------------------------------------------------------------------

constexpr const char* kBox = "boxeffect";
constexpr double kHop = 0.5, kHopHeight = 100, kLies = 2;

void Deaths::drop(HeroClip& army)
{
    for (const Value& goods : std::exchange(army._goodList, Value())) {
        double aside = chance() * 50 * (chance() < 0.5 ? -1 : 1);
        auto box = make<Container>();
        box->move(army._centerX() + aside, army._centerY() + 28);
        Common::gpuStage->mapRender->_goodsContainer->add(box);
        _boxes.push_back({.picture = box, .goods = Value::list({goods}), .ground = box->y()});
        EffectMovie::buildEffectByName(box, kBox, [box = box.get()](Ref<EffectMovie> movie) { // perhaps after the fight
            playClip(box, movie, {}, {.loop = true});
        });
    }
}

void Deaths::stepBoxes(double seconds)
{
    const HeroClip* leader = _battle._myHero.get();
    for (Box& box : _boxes) {
        if (box.state == Box::Flies) continue;
        box.time += seconds;
        if (box.state == Box::Hops) {
            box.picture->setY(box.ground - std::sin(std::min(box.time / kHop, 1.0) * std::numbers::pi) * kHopHeight);
            if (box.time < kHop) continue;
            box.state = Box::Waits;
            box.time = 0;
        }
        bool isReached = leader && std::abs(leader->foot().x - box.picture->x()) < box.picture->width();
        if (isReached || box.time >= kLies) takeBox(box);
    }
}

/// Flies to the bag.
void Deaths::takeBox(Box& box)
{
    MapRender& map = *Common::gpuStage->mapRender;
    Point place{box.picture->x(), box.picture->y()};
    map.getScreenPointByMap(place);
    box.picture->removeFromParent(true);
    auto still = make<Image>(commonPicture("boxIcon2"));
    still->move(place.x, place.y);
    map._goodsLocalContainer->add(still);
    box.picture = still;
    box.state = Box::Flies;
    Point bag = atEdge({40, 40}, "left top");
    tween(still, 1, easeInOut)->to(Prop::x, bag.x)->to(Prop::y, bag.y)->onComplete([this, picture = still.get()] {
        handOver(picture);
    });
}

void Deaths::handOver(const Node* picture)
{
    auto box = std::ranges::find_if(_boxes, [&](const Box& box) { return box.picture == picture; });
    if (box == _boxes.end()) return;
    Box taken = std::move(*box);
    _boxes.erase(box);
    taken.picture->removeFromParent(true);
    if (Common::gameMain && !Common::battleReportWin)
        Common::gameMain->jobs->messages.getItem(taken.goods); // otherwise the report lists them
}

void Deaths::clear()
{
    cancel(_cheering);
    for (HeroClip* army : _battle._enemyArmyArr)
        if (army->_isDead) drop(*army); // he was still fading
    while (!_boxes.empty()) handOver(_boxes.front().picture);
}

} // namespace battle
