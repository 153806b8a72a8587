// Where fighters appear.
#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/RoleObj.h"
#include "data/Rules.h"
#include "data/Team.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"

namespace battle
{

static int between(int low, int high) { return int(randomNumber(low, high)); }

/// Sets the height of a fighter, and his place in some kinds of fights.
void Spawning::settle(HeroClip& army, int buildLayer)
{
    if (Common::fight.kind == BattleKind::ArenaTeams) {
        bool isLeft = army._camps == 1;
        army.setX((isLeft ? 700 : 1050) + between(50, 200));
        if (!isLeft) army.face(-1);
    }
    army.setY(army.groundY() - buildLayer - army._distaneY);
    if (Common::fight.kind == BattleKind::Guide && _battle._myHero != &army) _battle.jobs->lessons.place(army, _index);
    if (army.isTown()) placeTown(army);
}

// The player's side --------------------------------------------------------------------------------------------

void Spawning::placeOwn(HeroClip& army, const Value& record, int baseX)
{
    const RoleObj* slot = heroOf(army._roleId);
    bool isStory =
        Common::fight.kind == BattleKind::Story && Common::series != Series::Trial && !Common::fight->hasFloors;
    if (!army.isHero())
        army.setX(record["MapX"].toInt());
    else
        army.setX(slot && !isStory ? slot->MapX + 50 : baseX);

    bool isLeader = _battle._myHero == &army;
    if (army.isOwn()) {
        if (isLeader && _battle._goArea < 0) {
            army.face(-1);
            if (slot) army.setX(slot->MapX);
        }
        if (slot && slot->ScaleX < 0) army.face(1);
        takeOver(army, record["IsHead"].toBool() || record["Position"].toInt() == TeamPlace::Leader);
    } else if (HeroClip* leader = _battle._myHero.get()) {
        army.moveTo(int(leader->x()) + between(-200, 200));
    }
}

/// Removes the hero of the town whom this fighter replaces.
void Spawning::takeOver(const HeroClip& army, bool isLeader)
{
    City* city = Common::cityWin.get();
    if (!city) return;
    if (isLeader) return void(city->jobs->actors.deleteHero(city->_myHero.get()));
    for (Hero* hero : City::Heroes(city->_myHeroArr))
        if (hero->_hero->_roleId == army._roleId) city->jobs->actors.deleteHero(hero);
}

// The other side -----------------------------------------------------------------------------------------------

void Spawning::placeEnemy(HeroClip& army, int baseX)
{
    placeDepth(army);
    if (_isFirstHitArmy && Common::nowFightHero && Common::cityWin) return placeStreetMonster(army, baseX);

    int left = _battle._minMapX, right = _battle._maxMapX;
    if (Common::fight->defendsTown) {
        bool isEven = _battle.wave() % 2 == 0;
        army.setX(isEven ? right - baseX - 50 : left + baseX + 100);
    } else if (Common::fight.kind == BattleKind::Guide) {
        army.setX(_index++ % 2 == 0 ? right - baseX - 100 : left + baseX + 200);
    } else if (!army.visible()) {
        return; // placed when it is revealed
    } else if (_battle._goArea < 0) {
        army.setX(left + baseX - army._px);
    } else {
        army.face(-1);
        bool isAround = Common::fight->hasNoAmbush;
        int side = _index++ % 2 == 0 ? 1 : -1;
        army.setX(isAround ? right / 2 + side * baseX + army._px : right - baseX + army._px);
    }
}

/// The monster that the player touched stays where it was; the others come from both sides.
void Spawning::placeStreetMonster(HeroClip& army, int baseX)
{
    Hero& monster = *Common::nowFightHero.get();
    if (army._armySortId != monster._resId) {
        army.setX(_index++ % 2 == 0 ? _battle._maxMapX - baseX - 100 : _battle._minMapX + baseX + 200);
        return;
    }
    bool facedLeft = monster._hero && monster._hero->_scaleX < 0;
    if (facedLeft) army.face(-1);
    army.setX(Common::nowEnemyMapX + (facedLeft ? 2 * army._px : 0));
    army.setVisible(true);
    Common::cityWin->jobs->actors.deleteHero(&monster);
    _isFirstHitArmy = false;
}

void Spawning::placeDepth(HeroClip& army)
{
    int place = 0;
    if (Common::fight->defendsTown && !army.isTown()) place = actorLayer()->count() > 6 ? 5 : actorLayer()->count() - 1;
    actorLayer()->setIndex(&army, place);
}

void Spawning::placeTown(HeroClip& town)
{
    town.setX(Common::gpuStage->mapRender->_mapBg3->width() / 2 - 100);
    Container& bar = *_battle._towerHpBox;
    bar.setPivotX(bar.width() / 2);
    bar.move(town._centerX(), town.y() - 80);
    bar.setVisible(true);
    actorLayer()->add(&bar);
    actorLayer()->setIndex(&town, 0);
}

// Those who arrive later ---------------------------------------------------------------------------------------

bool Spawning::staysVisible() const
{
    constexpr int kStagesWithoutAmbush = 7;
    return Common::fight->hasNoAmbush || _battle.isTutorial() || Common::groupCityStreetId == kStagesWithoutAmbush;
}

void Spawning::showNewcomer(HeroClip& army)
{
    _battle.jobs->marks.addIcon(&army);
    if (army._userId != 0 || army._isNpc) return;
    if (!army.isTown()) _battle.jobs->armies.keepInside(army); // so that it starts inside the area
    Common::gpuStage->mainRender->addMovieAndDeleteByOnce2("newmonster", army._centerX(),
                                                           army._centerY() + army._py / 2 - 30, {}, 24);
}

int Spawning::shown() const
{
    return _battle._enemyArmyArr.count([](const HeroClip& army) { return army.visible(); });
}

void Spawning::showArmyByNum(int count)
{
    constexpr Ms kRevealPause = 500ms;
    cancel(_reveal);
    int visible = shown();
    if (visible == _battle._enemyArmyArr.size() || visible == count) return;
    for (int i = visible <= 3 ? 3 : 2; i > 0; --i) showVisibleArmy();
    _reveal = after(&_battle, kRevealPause, [=, this] { showArmyByNum(count); });
}

void Spawning::showVisibleArmy()
{
    HeroClip* leader = _battle._myHero.get();
    if (!leader) return;
    // In the last wave but one the boss appears after the others, if there are any.
    const ArmyList& foes = _battle._enemyArmyArr;
    bool isLastButOne = _battle.wave() == _battle.waves() - 1;
    bool hasOthers = foes.any([](const HeroClip& foe) { return foe.visible() || !foe._isBoss; });
    bool bossWaits = isLastButOne && hasOthers && shown() <= foes.size() / 2;
    for (HeroClip* army : foes) {
        if (army->visible() || (army->_isBoss && bossWaits)) continue;
        int centre = leader->_centerX();
        double x = between(centre - 300, centre + 300);
        if (army->_scaleX < 0) x = std::max(x, army->width());
        if (army->_scaleX > 0) x = std::min(x, double(_battle._maxRoleX - army->_px - 100));
        if (x < _battle._minRoleX || centre < _battle._minRoleX + 200)
            x = between(centre + 100, centre + 300);
        else if (centre > 1650)
            x = between(centre - 500, centre - 200);
        army->setX(x);
        army->setVisible(true);
        army->setAlpha(0);
        tween(army, 0.4)->to(Prop::alpha, 1);
        showNewcomer(*army);
        break;
    }
    _battle.jobs->combatAi.setAIObject();
}

} // namespace battle
