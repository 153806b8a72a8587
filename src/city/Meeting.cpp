#include "city/Meeting.h"

#include "battle/Jobs.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Identifiers.h"
#include "data/Team.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/GuideRows.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/bonus/PetStore.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/Newssign.h"
#include "windows/goals/Story.h"
#include "windows/goods/Alchemy.h"
#include "windows/goods/Fashionshop.h"

namespace city
{

enum Exit { ChapterMap = 2, WorldMap = 4 }; ///< `res` of the exits that open a map
constexpr int kEdge = 20;
constexpr double kGatherStep = 0.5, kGatherWidth = 136; ///< px of the bar: a frame, all
constexpr int kBehind = 150;                            ///< how far from the enemy's side a fight begins

bool touching(const Hero& a, const Hero& b) { return a.bounds(a.parent()).intersects(b.bounds(b.parent())); }

/// The stick has to be moved anew.
static void releaseStick()
{
    for (const auto& button : {Common::mainUIWin->_leftBt, Common::mainUIWin->_rightBt})
        if (button) button->isTouch = false;
}

bool Meeting::talkEvent(Hero* hero)
{
    if (hero->_movie) return openStory(*hero), false;
    switch (hero->_resSortId) {
    case ResSort::Road:
        return leaveBy(*hero), true;
    case ResSort::Monster:
        if (isWindowOpen() || (Common::storyWin && Common::storyWin->visible())) return false;
        return fight(*hero, BattleKind::Street), true;
    case ResSort::RandBattle:
        return showBattleTip(hero), true;
    case ResSort::Gather:
    case ResSort::OtherGather:
        startGather(hero);
        break;
    case ResSort::EquipShop:
        openFashionShopWindow();
        break;
    case ResSort::Rank:
        _city.openRank();
        break;
    case ResSort::Newssign:
        openNewssignWindow();
        break;
    case ResSort::PetShop:
        openPetStoreWindow();
        break;
    case ResSort::Cauldron:
        openCookWindow();
        break;
    case ResSort::Trial:
        tellGuide("touch");
        _city._npcId = hero->_id;
        break;
    case ResSort::NewGuide:
        if (Common::newGuideWin) Common::newGuideWin->showTalk();
        break;
    }
    return false;
}

void Meeting::openStory(Hero& hero)
{
    releaseStick();
    AutoWalk::forget();
    openStoryWindow(hero._taskId, hero._talkType, hero._id);
    hero.changeMovie(1);
    _city._taskList->setSelectedIndex(-1);
    Common::gameMain->setIsActivate(true);
}

void Meeting::offerAgain(int npcId, int talkType)
{
    if (Hero* hero = _city.jobs->actors.find("citynpc_" + std::to_string(npcId))) hero->changeMovie(talkType);
}

// Exits -------------------------------------------------------------------------------------------

void Meeting::leaveBy(const Hero& exit)
{
    int chapter = _city._tagetCharpterId;
    bool isElsewhere = chapter != -1 && chapter != Common::chapterId && Common::streetId != kStreetWithoutMap;
    if (exit._resId == ChapterMap) {
        _city.openBigMap();
    } else if (exit._resId == WorldMap || isElsewhere) {
        openBigMapWindow(true);
        _city._tagetCharpterId = -1;
    } else {
        _city.jobs->streets.enterStreet(exit._streetId, exit._id, false);
    }
}

bool Meeting::autoJumpStreet()
{
    Hero* leader = _city._myHero.get();
    if (_city._isLoading || !leader || leader->_hero->_actionType != ActionType::Run) return false;
    for (Hero* exit : City::Heroes(_city._allHeroArr)) {
        if (exit->_resSortId != ResSort::Road || !touching(*exit, *leader)) continue;
        bool right = leader->_hero->_scaleX > 0;
        bool isAtEdge =
            right ? leader->x() > _city._maxWidth - leader->width() - kEdge : leader->x() < _city._minWidth + kEdge;
        if (!isAtEdge || leader->_isAutoMoving) return false;
        leader->_hero->_order = Order::Wait;
        leader->changeAction(ActionType::Wait); // an exit to a map leaves him here
        releaseStick();
        return talkEvent(exit);
    }
    return false;
}

// Street fights -----------------------------------------------------------------------------------

void Meeting::showBattleTip(Hero* boss)
{
    Common::nowFightHero = boss;
    Common::nowEnemyMapX = int(boss->x());
    Common::gameMain->openTipBox("触发事件恶魔入侵，该事件难度较高，是否挑战？",
                                 [this, city = Weak<City>(&_city), boss = Weak<Hero>(boss)] {
                                     if (city && city->_myHero && boss) fight(*boss.get(), BattleKind::Invasion);
                                 });
}

void Meeting::fight(Hero& enemy, int battleType)
{
    Hero* leader = _city._myHero.get();
    auto keepPlace = [](const Hero* hero) {
        if (RoleObj* slot = heroOf(hero->_hero->_roleId)) slot->MapX = int(hero->x()) - hero->_hero->_scaleX * kBehind;
    };
    keepPlace(leader);
    for (const Hero* partner : _city._myHeroArr) keepPlace(partner);

    int id = enemy._id;
    Common::nowFightHero = &enemy;
    Common::nowEnemyMapX = int(enemy.x());
    _city._navBt->setVisible(false);
    leader->changeAction(ActionType::Jump);
    jumpMovie(leader);
    _city.jobs->hud.deleteGo();
    _city.jobs->handover.readyCloseWin();
    Common::gameMain->closeAllWinodws();
    Common::gameMain->jobs->scenes.openBattle(
        {.kind = battleType, .id = id, .left = _city._minWidth, .right = _city._maxWidth});
    if (battleType == BattleKind::Invasion) _city._topBox->setVisible(false);
}

/// The leader leaps at the enemy.
void Meeting::jumpMovie(Hero* leader)
{
    double ground = leader->y();
    tween(leader, 0.3)->to(Prop::x, int(leader->x()) + leader->_hero->_scaleX * kBehind);
    auto down = make<Tween>(leader, 0.15, easeInOutBack);
    down->to(Prop::y, ground)->onComplete([leader] { leader->changeAction(ActionType::Wait); });
    tween(leader, 0.15, easeOutBounce)->to(Prop::y, ground - 50)->next(down);
}

// Gathering ---------------------------------------------------------------------------------------

void Meeting::startGather(Hero* hero)
{
    _gatherTarget = hero;
    _gatherWidth = 0;
    if (!_gatherMovie) {
        _gatherMovie = make<Clip>(_city.selectResArrByName("pickPoint"), 4);
        _gatherMovie->move(105, 20);
        _city._pickBox->add(_gatherMovie);
        gameClock().add(_gatherMovie);
    }
    _city._pickBox->setX(_city._myHero->x() + Common::gpuStage->roleRender->x() - 45);
    _city._pickBox->setVisible(true);
}

void Meeting::pick()
{
    if (!_city._pickBox->visible()) return;
    _gatherWidth += kGatherStep;
    _city._pickImg->show({0, 0, _gatherWidth, 11});
    if (_gatherWidth <= kGatherWidth) return;
    _city._pickBox->setVisible(false);
    if (_gatherTarget) _city.jobs->protocol.sendPickUp(_gatherTarget->_id);
}

void Meeting::stopGather()
{
    _gatherTarget = nullptr;
    _city._pickBox->setVisible(false);
}

} // namespace city
