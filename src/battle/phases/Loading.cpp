/*
 * Fetches the atlases a wave needs, then places its fighters and sets the fight going.
 * checkResLoad queues what isn't held yet; whether something had to be loaded or not, control ends
 * in onAllResourceLoadeComplete, which calls begin if there is a leader. A second loader brings
 * the numbered battle atlases for signs and countdown, and resLoadComplete tells the two apart by
 * the request type. Between waves, turnPage has to run before the next record overwrites NextPic
 * and NextSkillPic, since it moves those names to NowPic and NowSkillPic, which checkResLoad
 * reads.
 */
#include "battle/phases/Loading.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "battle/phases/Start.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "hud/Jobs.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/GuideRows.h"
#include "kit/Visual.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"
#include "windows/goals/NewGuide.h"

#include <fmt/format.h>

namespace battle
{

// Both bounds are excluded: 501 and 699 pass, 500 and 700 don't.
bool isBossRole(int roleId) { return roleId > 500 && roleId < 700; }

bool isModel(const Value& record)
{
    constexpr int kFirstBoss = 500;
    // A boss with ArmySortId 3 that is no NPC passes with RoleId 520, but not with 120: he then
    // shares the soldiers' atlas.
    bool isOfItsOwn = record["ArmySortId"].toInt() == 0 || record["IsNpc"].toBool() ||
                      (record["IsBoss"].toBool() && record["RoleId"].toInt() >= kFirstBoss);
    // A BuildSortId of 1 or more rules a record out, even if its ArmySortId is 0.
    return isOfItsOwn && record["BuildSortId"].toInt() < 1;
}

std::string lookOf(const Value& record)
{
    // The role id has to come first, because Teardown reads it back from the front of the look to
    // recognise bosses.
    return fmt::format("{}_{}", record["RoleId"].toInt(), record["FashionId"].toInt());
}

Loading::Loading(Battle& battle) : _battle(battle)
{
    // Both loaders report to the same callback, so the request types of the two groups must not
    // overlap: fighters use 1 and 6, the others start above 100.
    for (Ref<QueqeLoader>* loader : {&_queueLoader, &_otherLoader})
        *loader = make<QueqeLoader>(&battle, [this](LoadedEvent& loaded) { resLoadComplete(loaded); });
}

// The fighters -------------------------------------------------------------------------------------------------

void Loading::checkResLoad()
{
    const Value& record = _battle._battleInfo;
    // An empty name in the record means no change: the key of the last wave stays.
    auto take = [](std::string& key, const std::string& next) {
        if (!next.empty()) key = next;
    };
    take(_npcResKey, record["NowPic"].toText());
    // Only the look has a fallback. An empty skill key is simply passed over by queue.
    if (_npcResKey.empty()) _npcResKey = Common::cityPic;
    take(_npcSkillResKey, record["NowSkillPic"].toText());
    queue(Look, "image/npc/", _npcResKey);
    queue(Skill, "image/skill/", _npcSkillResKey);
    for (const Value& army : record["Infos"]) {
        if (!isModel(army)) continue;
        queue(Skill, "image/skill/", "role_" + army["RoleId"].toText());
        queue(Look, "image/player/", lookOf(army));
        queue(Look, "image/player/", attackAtlas(lookOf(army)));
    }
    // Without a request there would be no load event, and the wave would never begin, so the next
    // step is called directly.
    if (_queueLoader->hasLoaderList())
        _queueLoader->startLoad();
    else
        onAllResourceLoadeComplete();
}

void Loading::queue(Kind kind, const std::string& folder, const std::string& name)
{
    // Atlases that are already held aren't requested again, which is how those kept from an
    // earlier wave are reused.
    if (name.empty() || (kind == Look ? actorAtlas(name) : skillAtlas(name))) return;
    // The bare name travels along as resName, since the atlas is stored under it and not under its
    // path.
    _queueLoader->addLoaderQueue(ResLoaderObj::getResLoaderObject(kind, folder + name, name));
}

/// A file that couldn't be loaded is simply missing in the picture.
void Loading::resLoadComplete(LoadedEvent& loaded)
{
    const ResLoaderObj& request = *loaded.request;
    // The number of the atlas is the distance from Other: type 103 goes to slot 3.
    if (request.resType >= Other) {
        _others[request.resType - Other] = loaded.texture;
        // Leaves before the test for the last file, because battle2 brings only a sign and must
        // not start a countdown.
        if (request.resType == Other + 2) return showTip();
        if (loaded.isFinish) _battle.jobs->timers.startCountdown();
        return;
    }
    // A failed file isn't stored, but it still counts towards the end of the queue, so it can't
    // hold up the wave.
    if (loaded.texture->isReady)
        (request.resType == Skill ? Common::gpuStage->mainRender->skillEffectArr
                                  : Common::gpuStage->roleRender->_resTextureContainer)[request.resName] =
            loaded.texture;
    if (loaded.isFinish) onAllResourceLoadeComplete();
}

void Loading::turnPage()
{
    Value& record = _battle._battleInfo;
    // Atlases are released only if the name changes; a wave with the same soldiers goes on using
    // them.
    if (record["NowPic"] != record["NextPic"]) {
        releaseLook(_npcResKey);
        record.set("NowPic", record["NextPic"]);
    }
    if (record["NowSkillPic"] != record["NextSkillPic"]) {
        releaseSkill(_npcSkillResKey);
        record.set("NowSkillPic", record["NextSkillPic"]);
    }
}

void Loading::forgetSoldiers()
{
    // The keys must be emptied too, or checkResLoad would keep the old ones whenever the next
    // record has no names.
    releaseLook(_npcResKey);
    _npcResKey.clear();
    _npcSkillResKey.clear();
}

// The fight begins ---------------------------------------------------------------------------------------------

void Loading::onAllResourceLoadeComplete()
{
    MainUIWin& hud = *Common::mainUIWin.get();
    if (_battle.isGuildTeam() && _isFirstBackUp) hud.jobs->lineup.backUpAllRole();
    const Value& armies = _battle._battleInfo["Infos"];
    if (Common::fight->isDuel)
        _battle.jobs->duel.addArenaRoleNpc(armies);
    else
        _battle.jobs->spawning.addRoleNpc(armies);
    // Any other phase is left alone, so a fight decided during loading doesn't come back to life.
    // Judging waits until the newcomers stand, as the last wave may have gone on fighting while
    // this one loaded.
    if (_battle._phase == Phase::Loading) {
        _battle._phase = Phase::Fights;
        _battle.jobs->ending.judgeAgain();
    }
    if (_battle.isGuildTeam()) hud.changeRoleInfo();
    if (Common::fight->isDuel) _battle.jobs->pvp.initPvpBox();
    if (_battle._myHero) begin();
    Common::gameMain->jobs->scenes.removeWinMovie();
    _isFirstBackUp = false;
    _battle.jobs->potions.showUseItem();
}

void Loading::begin()
{
    HeroClip& leader = *_battle._myHero.get();
    MainUIWin& hud = *Common::mainUIWin.get();
    // This runs for every wave that finds a leader, not just for the first.
    changeSkillInfo();
    _battle.jobs->combo.changeFirendButton(false, leader._roleId);
    hud.jobs->gauge.changeSp(0);
    showAllTips();
    tellGuide("begun");
    if (Common::fight.kind == BattleKind::Arena) {
        BattleFun::hideButton(true);
    } else if (!isLesson("walk")) {
        BattleFun::showButton(leader._roleId);
        BattleFun::changeButton(leader._roleId, ActionType::Wait);
    }
    if (Common::fight.kind == BattleKind::Guide && Common::newGuideWin) Common::newGuideWin->loadCompleteNew();
    hud._joystick->setVisible(true);
    if (Common::fight.kind == BattleKind::Guide) hud.fullHpMp(1);
    _battle.jobs->timers.startFight();
    _battle.startLoop();
    _battle.jobs->lessons.myHeroMoveTo(460);
    _battle.jobs->lessons.taskAction();
    if (Common::fight->defendsTown) _battle.jobs->orbs.nextRound(_battle.wave());
    if (Common::newGuideSortId == NewGuideSort::Battle) _battle.jobs->bars.clearBossHp();
}

/// Gives the partners the level of the combos that the leader has learned.
void Loading::changeSkillInfo()
{
    const HeroClip& leader = *_battle._myHero.get();
    // The action passed on last, kept across combos and partners: one that equals it is skipped,
    // so the same action isn't sent twice in a row. Starting at 0 also skips slots without an
    // action.
    int last = 0;
    for (HeroClip* army : _battle._myArmyArr) {
        if (army->_roleId == leader._roleId) continue;
        for (const Value& learned : leader._batteSkillInfo)
            for (const Value& combo : leader._batterSkill)
                for (auto [role, action] :
                     {std::pair{"Auto_RoleId1", "Auto_Action1"}, {"Auto_RoleId2", "Auto_Action2"}})
                    if (combo[role].toInt() == army->_roleId && combo[action].toInt() != last) {
                        // The break below leaves only the loop over the two partner slots; the
                        // search goes on with the next combo.
                        last = combo[action].toInt();
                        army->changeSkillInfo(learned["HandsLv"].toInt(), last);
                        break;
                    }
    }
}

// Signs that have atlases of their own ---------------------------------------------------------------------------

/// The first wave shows the name of the street or the raid, and every wave announces its boss.
void Loading::showAllTips()
{
    // The flag is cleared only when the name is really due, so later waves don't repeat it.
    bool showsName = _isShowStreetTip && !Common::fight->isArena && Common::series != Series::Trial;
    bool announcesBoss = _battle.isHaveBoss && !Common::fight->defendsTown && !_battle.isTutorial();
    if (showsName) _isShowStreetTip = false;
    // Fights that count waves get their name from the renderer instead, and need battle2 only for
    // a boss.
    if (announcesBoss || (showsName && !Common::fight->countsWaves)) loadBattle2Texture();
    if (showsName && Common::fight->countsWaves) Common::gpuStage->mainRender->loadRaidTip();

    // battle3 serves as the marker here: once it is held, later waves of a town defence start
    // without another countdown.
    if (!Common::fight->defendsTown || _others.contains(3) || _battle.isBattleOver()) return;
    BattleFun::hideButton(true);
    // Set before the request, so the fight already waits while the atlas is on its way.
    _battle._phase = Phase::CountsDown;
    loadOthers({3});
}

void Loading::loadBattle2Texture() { _others.contains(2) ? showTip() : loadOthers({2}); }

// If a boss and the name are both due, the boss wins. This is decided when the atlas is there, not
// when it is requested.
void Loading::showTip() { _battle.isHaveBoss ? _battle.jobs->signs.bossTip() : _battle.jobs->signs.streetTip(); }

void Loading::loadArenaTexture()
{
    // With both atlases present no load event would come, so the countdown starts here; otherwise
    // the last loaded file starts it.
    if (_others.contains(3) && _others.contains(4)) return _battle.jobs->timers.startCountdown();
    loadOthers({3, 4});
}

/// The loader ignores files that are already being loaded.
void Loading::loadOthers(std::initializer_list<int> sorts)
{
    for (int sort : sorts)
        if (!_others.contains(sort))
            _otherLoader->addLoaderQueue(
                ResLoaderObj::getResLoaderObject(Other + sort, fmt::format("image/ui/battle{}", sort)));
    _otherLoader->startLoad();
}

Ref<Texture> Loading::selectResByOther(const std::string& picName, int sort) const
{
    auto atlas = _others.find(sort);
    // Null until the atlas has arrived, so a caller has to be ready for that.
    return atlas == _others.end() ? nullptr : ::selectResByName(atlas->second, "Battle", picName);
}

void Loading::clearOtherRes(int sort)
{
    // Dropping the entry also makes the next request load the atlas again. Sort 3 leaves 2 and 4
    // in place.
    std::erase_if(_others, [=](const auto& other) {
        if (sort != 0 && other.first != sort) return false;
        other.second->releaseBase();
        return true;
    });
}

} // namespace battle
