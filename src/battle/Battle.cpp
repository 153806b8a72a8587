/*
 * Runs a fight as a window: it keeps the state that the parts of the fight share, such as phase,
 * holds and leader, and hands the work to the objects in `jobs`. initialize() loads the effects,
 * then initData() prepares the display, asks the server for the start and starts the jobs. While
 * startLoop() has it listening, enterFrame() steps the jobs; pauses, holds and the kind of fight
 * decide which of them run. reopen() readies the same window for another fight. Both ways of
 * closing go through jobs->teardown if a fight has begun.
 */
#include "battle/Battle.h"

#include "battle/attacks/TimerUtil.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "battle/report/BattleReport.h"
#include "battle/view/BossHpEffect.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/assets/EffectTexture.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/actors/SkillCache.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/heroes/DoubleHit.h"

#include <fmt/format.h>

using namespace battle;

static WindowMaker maker({.layout = "Battle", .slot = &Common::battleWin, .codes = {10200, 10299}},
                         [](const Value&) { return make<Battle>(); });

// The jobs get a reference to a Battle that is still under construction, so their constructors may
// keep it but not use its members.
Battle::Battle()
    : BattleClass(false), _minMapX(Common::fight.left), _maxMapX(Common::fight.right), jobs(new battle::Jobs{*this}),
      _isInGuild(Common::userGuildId > 0)
{
}

Battle::~Battle() = default;

// Keeps `_isLeader` on one fighter at a time. The old mark is removed before the new one is set:
// when the same fighter is assigned again, the other order would leave him unmarked. Null leaves
// no leader.
void Leader::operator=(HeroClip* army)
{
    if (HeroClip* before = get()) before->_isLeader = false;
    if (army) army->_isLeader = true;
    Weak::operator=(army);
}

bool Battle::isGuildTeam() const { return Common::fight->lendsHeroes && _isInGuild; }

bool Battle::isTutorial() const
{
    return Common::fight.kind == BattleKind::Guide ? isGuided() : !Common::getNewGuideSkillArr.empty();
}

bool Battle::isAllowAction() const
{
    return _phase != Phase::RunsIn && _phase != Phase::CountsDown && _phase != Phase::Ko;
}
bool Battle::isStop() const { return jobs->pauses.isStopped(); }
// Relies on the order of the phases: DuelistDead and whatever is declared after it count as over.
// A new phase must be put on the right side of it.
bool Battle::isBattleOver() const { return _phase >= Phase::DuelistDead; }
bool Battle::isSteered(const HeroClip& army) const { return _myHero == &army && !Common::hasAiOnMyHero; }
bool Battle::isUserControl(const HeroClip& army) const { return isSteered(army) || army._isTaught; }

// Null while a scene loads, the report is open, there is no leader, or he is moving by himself
// (`_autoMoveX` isn't 0). The test for a leader must stay before the one that reads his field.
HeroClip* Battle::steerableLeader() const
{
    bool isCovered = Common::gameMain->isSceneLoading() || Common::battleReportWin;
    return isCovered || !_myHero || _myHero->_autoMoveX != 0 ? nullptr : _myHero.get();
}

void Battle::initialize()
{
    TimerUtil::instance().initDeply(100ms).start();
    if (Common::cityWin) {
        Common::cityWin->jobs->handover.onlyClearCityTexture();
        Common::cityWin->setAlpha(0); // or its texts would be visible in the fight until it closes
    }
    setAlpha(0); // until the data are there, only the bare layout would be visible
    EffectQueqeIno::load(this, {"newmonster", "skillcombo"}, [this] { initData(); });
}

void Battle::initData()
{
    setAlpha(1);
    resetShared();
    SkillCache::clearAllSkill();
    _useHpBox->setAlpha(0);
    _jumpBox->setAlpha(0);
    _hitFontChar = _hitFont;
    _hitLineImg = _hitLine;
    setShown({_hitFont, _hitLine, _hpImg, _mpImg, _mgArrow, _hpArrow, _mpArrow, _firendSkillBt}, false);
    _roleLight = make<MyImage>(selectResByName("roleLightSelf"));
    _roleLight->setTouchable(false);
    _roleLight->setVisible(false);
    actorLayer()->add(_roleLight);
    _townHp = make<BossHpEffect>(this);
    _townHp->initMaxHp(1);
    _townHp->move(39, 41.7);
    _towerHpBox->add(_townHp);
    for (Label* foe : {_npcName, _bossLv}) foe->setOutline(1);
    _bossLv->setWidth(200);
    // Relative to the layout, so a second run on the same window would shift the text by another
    // 10.
    _bossLv->setY(_bossLv->y() + 10);

    // By now the light and the town's bar exist, so the handling of the answer can use them.
    jobs->protocol.sendStart();

    for (int i = 1; i <= 5; ++i) {
        skillBt(i)->_sound.clear();
        if (i > 1) tipMovie(i)->setTouchable(false);
    }
    BattleFun::hideButton(true);
    jobs->casting.listenToTouches(true);
    jobs->control.start();
    jobs->timers.start();
    jobs->combo.start();
    Common::mainUIWin->jobs->input.stop();
    jobs->combo.showList();
    jobs->autoBattle.initMyHeroAiState();
}

void Battle::startLoop() { listen(this, "enterFrame", this, &Battle::enterFrame); }
// Must name the same event, owner and method as startLoop(), or the listener stays.
void Battle::stopLoop() { unlisten(this, "enterFrame", this, &Battle::enterFrame); }

void Battle::reopen()
{
    _phase = Phase::Loading;
    // A hold left from the last fight would go on working: with Hold::Walk still set, enterFrame()
    // would skip the other fighters.
    _holds.clear();
    Common::isFromBattle = false;
    _hitFontBox->setVisible(true);
    _mapBox->setVisible(!Common::fight->isDuel);
    jobs->autoBattle.initAutomaticBt();
    jobs->bars.clear();
    jobs->casting.listenToTouches(true);
    jobs->combo.reopen();
    jobs->control.clearWarnings();
    jobs->ending.stopCheering();
    jobs->loot.clear();
    jobs->hits.clear();
    jobs->projectiles.clear();
}

/// Touches arrive here first; a button of the layout may stop them.
void Battle::handle(Event& event)
{
    static const EventType kTouch(TouchEvent::kType);
    BattleClass::handle(event);
    // The cast is valid only because the type has been compared first.
    if (event.type == kTouch) jobs->casting.touchEvent(static_cast<TouchEvent&>(event));
}

/// Runs all jobs for one frame, always in this order.
void Battle::enterFrame(Event& event)
{
    double seconds = event.data.toReal();
    Common::gpuStage->mainRender->spriteEnterFraem(); // also while the fight is paused
    // A stopped fight still gets its light, but no job moves on. This test comes before isPause(),
    // so the camera doesn't follow the leader either.
    if (isStop()) return jobs->camera.light();
    if (isPause()) { // the skills that a lesson teaches may carry him out of the picture
        if (_myHero) jobs->camera.mapMove(_myHero.get(), seconds, false);
        return;
    }
    if (!isBattleOver()) jobs->combatAi.tick();
    jobs->hits.step();
    jobs->bars.step();
    jobs->signs.step();
    jobs->projectiles.arrowMove(seconds);
    jobs->control.myAction(seconds);
    jobs->control.checkMyHeroHpMp();
    jobs->armies.myPetAction(seconds);
    jobs->autoBattle.myHeroAiMove();
    // Hold::Walk stops only this step: the steered leader and the pet have had theirs above.
    if (!_holds.contains(Hold::Walk)) jobs->armies.otherAction(seconds);
    if (Common::fight->defendsTown) jobs->bars.changeTownHp();
    if (Common::fight->isDuel) {
        jobs->duel.runAction(seconds);
        jobs->duel.arenaAction();
    }
    if (Common::fight->isArena && jobs->duel.isBetweenBouts()) jobs->combo.changeFirendButton(false);
}

void Battle::dataReceive(int code, const Value& body) { jobs->protocol.dataReceive(code, body); }

void Battle::guideTouched(const MyButton& button, const Touch& touch) { jobs->lessons.touched(button, touch); }

// Looks up a control by name: first the jump box, then the controls of the layout, and last the
// direct children.
Node* Battle::getUiButton(const std::string& name)
{
    if (name == "_jumpBox") return _jumpBox;
    auto control = _comArr.find(name);
    return control == _comArr.end() ? child(name) : control->second.objCom.get();
}

// Each id is followed by a comma, the last one too: heroes 3 and 7 give "3,7,". Without fighters
// the text is empty.
std::string Battle::getMyHeroIdArrStr() const
{
    std::string ids;
    for (const HeroClip* army : _myArmyArr) ids += fmt::format("{},", getRoleHeroId(army->_roleId));
    return ids;
}

Result Battle::result() const
{
    // The town's HP lose their fraction: 812.9 becomes 812.
    return {1, _maxHitNum, jobs->control.notes(), int(_townHp->getNowHp()), _guildStr, Common::superRaidStar};
}

void Battle::finallyClear()
{
    if (Common::cityWin) Common::cityWin->setAlpha(1); // if no fight has begun, the town is still there
    hasBegun() ? jobs->teardown.finallyClear() : BattleClass::closeWin();
    // Emptied last, since the closing above may still read the fight's data.
    Common::fight = {};
}

void Battle::closeWin()
{
    // Noted before anything closes, because closing can change Common::cityWin.
    bool hasTown = Common::cityWin && !Common::cityWin->_isLeaving; // a new town takes over what is left of the fight
    if (hasBegun()) {
        jobs->teardown.closeWin();
    } else {
        BattleClass::closeWin();
        if (Common::cityWin && !hasTown) Common::gameMain->jobs->scenes.openCity();
    }
    // The fight's data stay only if there was no lasting town before but there is one now. If the
    // old town was leaving and openCity() has put a new one in its place, `hasTown` is false and
    // Common::cityWin is set, so the new town still finds them. With no town at all they are
    // emptied.
    if (hasTown || !Common::cityWin) Common::fight = {};
}

void Battle::attackAction(HeroClip* army) { jobs->hits.attackAction(army); }
void Battle::skillAction(SkillClip* clip, HeroClip* owner) { jobs->hits.skillAction(clip, owner); }
bool Battle::useMp(HeroClip* army, int action, bool isDecMp) { return jobs->casting.useMp(army, action, isDecMp); }

void Battle::automatic() { jobs->autoBattle.automatic(); }
void Battle::firendSkill() { jobs->combo.firendSkill(); }
void Battle::openDoubleHitWin() { openDoubleHitWindow(); }
void Battle::useHpItem() { jobs->potions.useHpItem(); }
void Battle::useMpItem() { jobs->potions.useMpItem(); }
