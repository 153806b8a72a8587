#include "battle/Battle.h"

#include "battle/Armies.h"
#include "battle/AutoBattle.h"
#include "battle/Bars.h"
#include "battle/BattleFun.h"
#include "battle/BossHpEffect.h"
#include "battle/BuffOrbs.h"
#include "battle/Camera.h"
#include "battle/Casting.h"
#include "battle/Clocks.h"
#include "battle/Combo.h"
#include "battle/Control.h"
#include "battle/Deaths.h"
#include "battle/Duel.h"
#include "battle/Hits.h"
#include "battle/Kinds.h"
#include "battle/Lessons.h"
#include "battle/Loading.h"
#include "battle/Marks.h"
#include "battle/Mind.h"
#include "battle/Partners.h"
#include "battle/Pauses.h"
#include "battle/Potions.h"
#include "battle/Projectiles.h"
#include "battle/Protocol.h"
#include "battle/PvpPanel.h"
#include "battle/RaidCounters.h"
#include "battle/Revive.h"
#include "battle/Rounds.h"
#include "battle/Signs.h"
#include "battle/Spawning.h"
#include "battle/Teardown.h"
#include "battle/TimerUtil.h"
#include "city/City.h"
#include "city/Dummy.h"
#include "data/Common.h"
#include "data/Team.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/assets/EffectTexture.h"
#include "kit/Boxes.h"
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

constexpr int kListLv = 6; ///< heroes above it have combos to look up

Battle::Battle()
    : BattleClass(false), _minMapX(Common::fight.left), _maxMapX(Common::fight.right), _armies(new Armies(*this)),
      _autoBattle(new AutoBattle(*this)), _bars(new Bars(*this)), _orbs(new BuffOrbs(*this)),
      _camera(new Camera(*this)), _casting(new Casting(*this)), _clocks(new Clocks(*this)), _combo(new Combo(*this)),
      _control(new battle::Control(*this)), _deaths(new Deaths(*this)), _duel(new Duel(*this)), _hits(new Hits(*this)),
      _lessons(new Lessons(*this)), _loading(new Loading(*this)), _marks(new Marks(*this)), _mind(new Mind(*this)),
      _partners(new Partners(*this)), _pauses(new Pauses(*this)), _potions(new Potions(*this)),
      _projectiles(new Projectiles(*this)), _protocol(new Protocol(*this)), _pvp(new PvpPanel(*this)),
      _raid(new RaidCounters(*this)), _revive(new Revive(*this)), _rounds(new Rounds(*this)), _signs(new Signs(*this)),
      _spawning(new Spawning(*this)), _teardown(new Teardown(*this))
{
}

Battle::~Battle() = default;

bool Battle::isGuildTeam() const { return Common::fight->lendsHeroes && Common::userGuildId > 0; }

bool Battle::isBetweenBouts() const { return _duel->isBetweenBouts(); }
bool Battle::isHeld() const { return isDecided(_wave) || _duel->isKo(); }

void Battle::initialize()
{
    TimerUtil::instance().initDeply(100ms).start();
    if (Common::cityWin) {
        Dummy::getInstance().clearAll();
        Common::cityWin->onlyClearCityTexture();
    }
    EffectQueqeIno::load(this, {"newmonster", "skillcombo"}, [this] { initData(); });
}

void Battle::initData()
{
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
    _bossLv->setWidth(200);
    _bossLv->setY(_bossLv->y() + 10);

    _protocol->sendStart();

    for (int i = 1; i <= 5; ++i) {
        skillBt(i)->_sound.clear();
        if (i > 1) tipMovie(i)->setTouchable(false);
    }
    BattleFun::hideButton(true);
    _casting->listenToTouches(true);
    _control->start();
    _clocks->start();
    _combo->start();
    MainUIWin& hud = *Common::mainUIWin.get();
    hud._joystick->velocityX = 0;
    for (const auto& button : {hud._leftBt, hud._rightBt}) button->isTouch = false;
    Common::isBattleOver = false;
    _doublehit2->setVisible(IncClass::getHighestLv()["Lv"].toInt() > kListLv && !Common::fight->isArena &&
                            !Common::fight->isDuel);
    _autoBattle->initMyHeroAiState();
}

void Battle::startLoop() { listen(this, "enterFrame", this, &Battle::enterFrame); }
void Battle::stopLoop() { unlisten(this, "enterFrame", this, &Battle::enterFrame); }

/// Touches come here before a button of the layout ends them.
void Battle::handle(Event& event)
{
    static const EventType kTouch(TouchEvent::kType);
    BattleClass::handle(event);
    if (event.type == kTouch) _casting->touchEvent(static_cast<TouchEvent&>(event));
}

/// Every job does its part of the frame, always in this order.
void Battle::enterFrame(Event& event)
{
    double seconds = event.data.toReal();
    Common::gpuStage->mainRender->spriteEnterFraem(); // also while the fight is held
    if (Common::isStop || _isPause) return;
    if (!isHeld()) _mind->tick();
    _hits->step();
    _bars->step();
    _signs->step();
    _projectiles->arrowMove(seconds);
    _control->myAction(seconds);
    _control->checkMyHeroHpMp();
    _armies->myPetAction(seconds);
    _autoBattle->myHeroAiMove();
    if (__isOpenOtherAction) _armies->otherAction(seconds);
    if (Common::fight->hasAltar) _bars->changeTownHp();
    if (Common::fight->isDuel) {
        runAction(seconds);
        arenaAction();
    }
    if (Common::fight->isArena && isBetweenBouts()) changeFirendButton(false, false);
}

void Battle::dataReceive(int code, const Value& body) { _protocol->dataReceive(code, body); }

Node* Battle::getUiButton(const std::string& name)
{
    if (name == "_jumpBox") return _jumpBox;
    auto control = _comArr.find(name);
    return control == _comArr.end() ? child(name) : control->second.objCom.get();
}

std::string Battle::getMyHeroIdArrStr() const
{
    std::string ids;
    for (const HeroClip* army : _myArmyArr) ids += fmt::format("{},", IncClass::getRoleHeroId(army->_roleId));
    return ids;
}

Result Battle::result() const
{
    return {1, _maxHitNum, _control->notes(), int(_townHp->getNowHp()), _guildStr, Common::superRaidStar};
}

void Battle::readyCloseWin() { _teardown->readyCloseWin(); }
void Battle::finallyClear()
{
    _roleLight ? _teardown->finallyClear() : BattleClass::closeWin();
    Common::fight = {};
}
void Battle::closeWin()
{
    if (_roleLight) return _teardown->closeWin();
    BattleClass::closeWin(); // it never began
    if (Common::cityWin && Common::cityWin->_isLeaving)
        Common::gameMain->openCity();
    else
        Common::fight = {};
}

void Battle::clearHero(HeroClip* clip) { _teardown->clearHero(clip); }
void Battle::chooseTarget(bool left) { _casting->chooseTarget(left); }
bool Battle::useMp(HeroClip* army, int action, bool isDecMp) { return _casting->useMp(army, action, isDecMp); }
void Battle::skillNote(int action) { _control->skillNote(action); }
void Battle::doSkillHandler(HeroClip* actor, int actionType, const std::vector<Weak<HeroClip>>& atks, bool isEffOver)
{
    _casting->doSkillHandler(actor, actionType, atks, isEffOver);
}
void Battle::recoverHpMp(int roleId) { _casting->recoverHpMp(roleId); }
void Battle::changeLeader(int roleId) { _partners->changeLeader(roleId); }
void Battle::useItemHpByPar(int roleId) { _potions->useItemHpByPar(roleId); }
void Battle::changeArrow() { _potions->changeArrow(); }
void Battle::attackAction(HeroClip* army) { _hits->attackAction(army); }
void Battle::skillAction(SkillClip* clip, HeroClip* owner) { _hits->skillAction(clip, owner); }
void Battle::blackHoleAction(SkillClip* clip, HeroClip* owner) { _hits->blackHoleAction(clip, owner); }
void Battle::blackHoleAction2(HeroClip* army, int camps, double k) { _hits->blackHoleAction2(army, camps, k); }
void Battle::reSetPos(int camps) { _hits->reSetPos(camps); }
void Battle::clearArmyHitCount(int id, const std::string& key) { _projectiles->clearArmyHitCount(id, key); }
void Battle::addNotBreakEffect(int id) { _marks->addNotBreakEffect(id); }
void Battle::removeNotBreakEffect(int id) { _marks->removeNotBreakEffect(id); }
void Battle::addBigShadow(HeroClip* army) { _hits->addBigShadow(army); }
void Battle::automatic() { _autoBattle->automatic(); }
void Battle::openDoubleHitWin() { openDoubleHitWindow(); }
void Battle::useHpItem() { _potions->useHpItem(); }
void Battle::useMpItem() { _potions->useMpItem(); }

void Battle::sendreliveOneHero(int payFlag, int askFlag, int roleId)
{
    _revive->sendreliveOneHero(payFlag, askFlag, roleId);
}
void Battle::reliveHero(const Value& armies) { _revive->reliveHero(armies); }
void Battle::onlyReliveHero(int status) { _revive->onlyReliveHero(status); }
void Battle::setPlayerName(const std::string& name) { _pvp->setPlayerName(name); }
void Battle::addArenaRoleNpc(const Value& armies) { _duel->addArenaRoleNpc(armies); }
void Battle::initPvpBox() { _pvp->initPvpBox(); }
void Battle::runAction(double seconds) { _duel->runAction(seconds); }
void Battle::arenaAction() { _duel->arenaAction(); }
void Battle::myHeroMoveFin() { _duel->myHeroMoveFin(); }
void Battle::nextArenaRoundTime() { _duel->nextArenaRoundTime(); }
void Battle::showKO(int camps) { _duel->showKO(camps); }
void Battle::startTimer() { _duel->startTimer(); }
void Battle::changeDead(int roleId, int userId) { _pvp->changeDead(roleId, userId); }
void Battle::setHp(int roleId, int userId, int value) { _pvp->setHp(roleId, userId, value); }
void Battle::setMp(int roleId, int userId, int value) { _pvp->setMp(roleId, userId, value); }
void Battle::changeSp(int, bool) { _pvp->changeSp(); }
void Battle::useSp() { _pvp->useSp(); }
void Battle::setPos(HeroClip* army) { _duel->setPos(army); }
void Battle::initRaidRound() { _raid->initRaidRound(); }
void Battle::initRaidExp(int num) { _raid->initRaidExp(num); }
void Battle::initGuild3() { _raid->initGuild3(); }
void Battle::sendGuild3NextRound() { _raid->sendGuild3NextRound(); }
void Battle::sendGuild3NextHard(int nowHard, int maxHard) { _raid->sendGuild3NextHard(nowHard, maxHard); }

void Battle::removeLister() { _isPause = true; }
void Battle::addLister() { _isPause = false; }
void Battle::removeEmeyLister() { _pauses->removeEmeyLister(); }
void Battle::addEmeyLister() { _pauses->addEmeyLister(); }
void Battle::startAll() { _pauses->startAll(); }

void Battle::firendSkill() { _combo->firendSkill(); }
void Battle::changeFirendButton(bool, bool isEnabled, int roleId, int)
{
    _combo->changeFirendButton(isEnabled, roleId);
}
int Battle::isNeedArmy(int role, int pos) { return _combo->isNeedArmy(role, pos); }
int Battle::isNeedArmySkill(int role, int pos) { return _combo->isNeedArmySkill(role, pos); }
void Battle::changeParAction(int role, int dist, int action, double scaleX, const Value&, int pos)
{
    _combo->changeParAction(role, dist, action, scaleX < 0 ? -1 : 1, pos);
}
int Battle::getTeamNum() { return _combo->getTeamNum(); }
void Battle::partnerMoveEnded(HeroClip* partner) { _combo->partnerMoveEnded(*partner); }
void Battle::removeBlackBg() { _combo->removeBlackBg(); }

void Battle::guideTouched(const MyButton& button, const Touch& touch) { _lessons->touched(button, touch); }
void Battle::jumpMapNew(const Touch* touch) { _lessons->jumpMapNew(*touch); }
void Battle::newguideMove() { _lessons->newguideMove(); }
void Battle::moveFinish() { _lessons->moveFinish(); }
void Battle::newguideMoveFin() { _lessons->newguideMoveFin(); }
void Battle::removeNpc() { _lessons->removeNpc(); }
void Battle::myHeroMoveTo(int x) { _lessons->myHeroMoveTo(x); }
void Battle::taskAction() { _lessons->taskAction(); }

void Battle::nextOrb() { _orbs->nextRound(_battleInfo["NowRound"].toInt()); }
void Battle::clearOrbs() { _orbs->clearAllBuff(); }
