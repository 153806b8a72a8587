/*
 * Turns an encounter in the street into its result. The talk button, the stick at the ends of the
 * street and the leader's arrival at a target all lead to talkEvent(), which opens a story or asks
 * the object's Kind; the Kind then calls back into leaveBy(), attack(), showBattleTip() or
 * startGather(). The bool travels the same way back, and after true the caller must leave the
 * street's objects alone. Gathering runs on over many frames through pick(), until the bar is full
 * or stopGather() ends it.
 */
#include "city/Meeting.h"

#include "battle/Jobs.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "city/Kinds.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/Story.h"
#include "windows/goods/VipUpGrade.h"

#include <algorithm>

namespace city
{

enum Exit { ChapterMap = 2, WorldMap = 4 }; ///< `res` ids of the exits that open a map
constexpr int kEdge = 20;
// The bar is full once it exceeds 136: 272 frames bring it exactly there, and the next one
// finishes the gathering.
constexpr double kGatherStep = 0.5, kGatherWidth = 136; ///< px of the progress bar: per frame, in all
constexpr int kBehind = 150;                            ///< px from the enemy where the fight begins

bool touching(const Hero& a, const Hero& b) { return a.bounds(a.parent()).intersects(b.bounds(b.parent())); }

bool Meeting::talkEvent(Hero* hero)
{
    // A waiting story goes before the object's own behaviour, so a shop with a _movie opens the
    // story and not its window.
    return hero->_movie ? (openStory(*hero), false) : kindOf(*hero).meet(_city, *hero);
}

void Meeting::openStory(Hero& hero)
{
    Common::mainUIWin->jobs->input.stop();
    AutoWalk::stop();
    openStoryWindow(hero._taskId, hero._talkType, hero._id);
    hero.changeMovie(1);
    _city._taskList->setSelectedIndex(-1);
    Common::gameMain->setIsActivate(true);
}

void Meeting::offerAgain(int npcId, int talkType)
{
    if (Hero* hero = _city.jobs->actors.find("citynpc_" + std::to_string(npcId))) hero->changeMovie(talkType);
}

// The talk button ---------------------------------------------------------------------------------

/// Whether he has nothing to say. The leader talks to somebody else beside him instead.
static bool isSilent(const Hero& hero) { return hero._resSortId == ResSort::Npc && !hero._movie; }

int Meeting::distance(const Hero& hero) const { return std::abs(hero._centerX() - _city._myHero->_centerX()); }

bool Meeting::isBeside(const Hero& hero) const
{
    // Exits go by the distance between the centres, everybody else by overlapping bounds.
    constexpr int kAtExit = 40;
    bool isExit = hero._resSortId == ResSort::Road || hero._resSortId == ResSort::Trial;
    return isExit ? distance(hero) < kAtExit : touching(hero, *_city._myHero.get());
}

void Meeting::talkBtChange()
{
    if (!_city._myHero || Common::gameMain->_mask) return;
    MyButton* button = _city._talkBt;
    std::string picture;
    // This step of the guide needs the button whoever is near, so the search is skipped and
    // _buttonState keeps its old value.
    if (Common::newGuideSortId == NewGuideSort::TaskBtClick) {
        if (button->visible()) return;
        picture = "talkBt";
    } else {
        for (const auto& hero : _city._allHeroArr)
            if (hero->_resSortId > 0 && isBeside(*hero)) picture = isSilent(*hero) ? "" : kindOf(*hero).button;
        bool isForgotten = picture.empty() && button->visible(); // something else has shown the whole HUD again
        if (picture == _buttonState && !isForgotten) return;
        _buttonState = picture;
    }
    button->setVisible(!picture.empty());
    if (picture.empty()) return;
    button->setDefaultSkin(make<MyImage>(_city.selectResByName(picture + "1")));
    button->setDownSkin(make<MyImage>(_city.selectResByName(picture + "2")));
}

void Meeting::talkToNpc()
{
    if (!_city._myHero || Common::gameMain->_mask) return;
    constexpr int kReach = 66;
    for (Hero* hero : _city._allHeroArr) {
        int kind = hero->_resSortId;
        if (kind <= 0 || isSilent(*hero)) continue;
        // The reach matters for roads and monsters alone. At 50 px a road is taken without
        // touching it, while a monster must touch the leader as well; an Npc needs only the touch.
        bool isNear = distance(*hero) < kReach || (kind != ResSort::Road && kind != ResSort::Monster);
        if (isNear && (kind == ResSort::Road || touching(*hero, *_city._myHero.get()))) return void(talkEvent(hero));
    }
}

// Exits -------------------------------------------------------------------------------------------

void Meeting::leaveBy(const Hero& exit)
{
    int chapter = _city._tagetCharpterId;
    auto fights = [](const auto& hero) { return hero->_resSortId == ResSort::Monster; };
    // Set when the leader is bound for another chapter; -1 means no such goal. With goal 3 in
    // chapter 2, an ordinary road opens the world map instead of the next street, but a ChapterMap
    // exit is tested first and still opens its own map.
    bool isElsewhere = chapter != -1 && chapter != Common::chapterId && Common::streetId != kStreetWithoutMap;
    if (exit._resId == ChapterMap) {
        _city.openBigMap();
    } else if (exit._resId == WorldMap || isElsewhere) {
        openBigMapWindow(true);
        // Forgets the goal, or the following exits would open the world map again.
        _city._tagetCharpterId = -1;
    } else if (Common::isCityOut && !Common::journey && !streetRow(exit._streetId)["IsOut"].toBool() &&
               std::ranges::any_of(_city._allHeroArr, fights)) {
        _city.mapBackCity(); // asks first, because the stage would begin again
    } else {
        _city.jobs->streets.enterStreet({exit._streetId, exit._id});
    }
}

bool Meeting::autoJumpStreet()
{
    Hero* leader = _city._myHero.get();
    if (_city._isLoading || !leader || leader->_hero->_actionType != ActionType::Run) return false;
    for (Hero* exit : City::Heroes(_city._allHeroArr)) {
        if (exit->_resSortId != ResSort::Road || !touching(*exit, *leader)) continue;
        // Only the end he faces counts, so he can run away from an exit that he still touches.
        // With _maxWidth 2000 and a width of 80, he leaves on the right beyond x = 1900; with
        // _minWidth 0, on the left below x = 20.
        bool right = leader->_hero->_scaleX > 0;
        bool isAtEdge =
            right ? leader->x() > _city._maxWidth - leader->width() - kEdge : leader->x() < _city._minWidth + kEdge;
        // A leader who walks by himself isn't sent through here; Movement meets his _target when
        // he arrives.
        if (!isAtEdge || leader->_isAutoMoving) return false;
        leader->_hero->_order = Order::Wait;
        leader->changeAction(ActionType::Wait); // if the exit only opens a map, he stays here
        Common::mainUIWin->jobs->input.stop();
        return talkEvent(exit);
    }
    return false;
}

// Street fights -----------------------------------------------------------------------------------

bool Meeting::attack(Hero& monster)
{
    bool isReading = Common::vipUpGradeWin || (Common::storyWin && Common::storyWin->visible());
    // After this refusal Movement::hunt() can make the leader the monster's target again while he
    // is near, so the fight may still come later.
    if (isWindowOpen() || isReading) return false;
    return fight(monster, BattleKind::Street), true;
}

void Meeting::showBattleTip(Hero& boss)
{
    Common::nowFightHero = &boss;
    Common::nowEnemyMapX = int(boss.x());
    // The box may be answered after the street has changed, so the town, the leader and the boss
    // are all checked again before the fight.
    Common::gameMain->openTipBox("触发事件恶魔入侵，该事件难度较高，是否挑战？",
                                 [this, city = Weak<City>(&_city), boss = Weak<Hero>(&boss)] {
                                     if (city && city->_myHero && boss) fight(*boss.get(), BattleKind::Invasion);
                                 });
}

void Meeting::fight(Hero& enemy, int battleType)
{
    Hero* leader = _city._myHero.get();
    auto keepPlace = [](const Hero* hero) {
        // Facing right with _scaleX 1 at x = 500, he gets 350, which is 150 px behind him. Actors
        // without a hero slot are passed over.
        if (RoleObj* slot = heroOf(hero->_hero->_roleId)) slot->MapX = int(hero->x()) - hero->_hero->_scaleX * kBehind;
    };
    // Must come before jumpMovie(), which changes the leader's x.
    keepPlace(leader);
    for (const Hero* partner : _city._myHeroArr) keepPlace(partner);

    // What the fight needs from the enemy is read before the windows close and the battle opens.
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

/// Makes the leader jump at the enemy.
void Meeting::jumpMovie(Hero* leader)
{
    // Two movements run side by side: 0.3 s forwards, and 0.15 s up by 50 px followed by 0.15 s
    // down. The landing gets the height from before the jump, and only then does he go back to
    // waiting.
    double ground = leader->y();
    tween(leader, 0.3)->to(Prop::x, int(leader->x()) + leader->_hero->_scaleX * kBehind);
    auto down = make<Tween>(leader, 0.15, easeInOutBack);
    down->to(Prop::y, ground)->onComplete([leader] { leader->changeAction(ActionType::Wait); });
    tween(leader, 0.15, easeOutBounce)->to(Prop::y, ground - 50)->next(down);
}

// Gathering ---------------------------------------------------------------------------------------

void Meeting::startGather(Hero& hero)
{
    // Starting again while the bar is running switches to the new target and begins from 0.
    _gatherTarget = &hero;
    _gatherWidth = 0;
    // Made at the first gathering and then reused, so the clock gets it only once.
    if (!_gatherMovie) {
        _gatherMovie = make<Clip>(_city.selectResArrByName("pickPoint"), 4);
        _gatherMovie->move(105, 20);
        _city._pickBox->add(_gatherMovie);
        gameClock().add(_gatherMovie);
    }
    // Adds the scroll of the actors' layer to his place in the street: x = 900 with the layer at
    // -500 puts the box at 355.
    _city._pickBox->setX(_city._myHero->x() + Common::gpuStage->roleRender->x() - 45);
    _city._pickBox->setVisible(true);
}

void Meeting::pick()
{
    // The visible box is what marks a gathering as under way; hiding it is enough to end the
    // count.
    if (!_city._pickBox->visible()) return;
    _gatherWidth += kGatherStep;
    _city._pickImg->show({0, 0, _gatherWidth, 11});
    if (_gatherWidth <= kGatherWidth) return;
    _city._pickBox->setVisible(false);
    // The target is held weakly: if it has gone in the meantime, the bar closes and nothing is
    // sent.
    if (_gatherTarget) _city.jobs->protocol.sendPickUp(_gatherTarget->_id);
}

// Also called when the player takes the stick, so walking off cancels the gathering before
// anything is sent.
void Meeting::stopGather()
{
    _gatherTarget = nullptr;
    _city._pickBox->setVisible(false);
}

} // namespace city
