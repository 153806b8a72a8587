/*
 * Adds made-up passers-by to a street beside the real players. fill() works out how many are
 * wanted, makes them the first time and afterwards only takes away or brings back those it has.
 * clearAll() disposes of them, so the next fill() starts afresh.
 */
#include "city/Dummy.h"

#include "city/Looks.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/Rules.h"
#include "data/SQLite.h"
#include "kit/GuideRows.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"
#include "wire/GameDebug.h"

constexpr int kPlayer = 2147483647; ///< their user id, which belongs to no real player
constexpr int kQuiet = 10, kFewest = 5, kMost = 9;
constexpr int kRoles = 3, kFirstLook = 1500;
constexpr int kStreet = 1500; ///< px

Dummy& Dummy::getInstance()
{
    static Ref<Dummy> dummy = make<Dummy>();
    return *dummy;
}

int Dummy::wanted(int realHeroNum)
{
    // The cast cuts off the fraction, so 9.7 gives 9 and the bound is one above kMost. Beyond
    // kQuiet they fill up the street: if maxHeroNum were 30, 12 players would give 18 and 35 would
    // give 0.
    if (realHeroNum <= kQuiet) return int(randomNumber(kFewest, kMost + 1));
    return std::max(Common::maxHeroNum - realHeroNum, 0);
}

void Dummy::fill(int realHeroNum)
{
    if (!Common::gpuStage || !Common::gpuStage->roleRender) return;
    Value street = streetRow(Common::streetId);
    if (street.isAbsent() || street["IsOut"].toBool() || isGuided()) return;
    int count = wanted(realHeroNum);
    // Once some are made, their number can fall and rise again, but not above those first made
    // until clearAll().
    if (!_dummyHeroArr.empty()) return showAgain(count);
    for (int i = 1; i <= count; ++i) addDunmmyHero(i);
    isAdd = true;
}

void Dummy::addDunmmyHero(int heroId)
{
    int roleId = int(randomNumber(1, kRoles + 1));
    // Two made one after the other never share a role: 1 becomes 2, 2 becomes 3, and 3 becomes 1.
    bool isTwin = !_dummyHeroArr.empty() && _dummyHeroArr.back()->_hero->_roleId == roleId;
    if (isTwin) roleId = roleId % kRoles + 1;
    auto hero = city::makeActor("dummy_" + std::to_string(heroId), "citynpc", std::to_string(kFirstLook + roleId - 1));
    if (!hero) return GameDebug::reportBugInfo("loadRoleTextureFinish:" + std::to_string(roleId), 115);
    HeroClip& clip = *hero->_hero;
    clip._userId = kPlayer;
    clip._roleId = roleId;
    clip._roleSpeed = 6;
    hero->setTouchable(false);
    hero->addName(randomName());
    hero->move(int(randomNumber(0, kStreet)), clip.groundY());
    hero->setVisible(!Common::isHiderOtherHero);
    actorLayer()->add(hero);
    Common::gpuStage->roleRender->sortRoleLayerWithCity();
    _dummyHeroArr.push_back(hero);
}

std::string Dummy::randomName()
{
    // The rows are read once and kept. The first and last parts of a name come from two random
    // rows, the middle part from the first row.
    if (_dummyNameArr.isAbsent()) _dummyNameArr = SQLite::query("SELECT * FROM teamname WHERE id > 0 AND id < 30");
    auto any = [this] { return _dummyNameArr[int(randomNumber(0, _dummyNameArr.size()))]; };
    return any()["FrontName"].toText() + _dummyNameArr[0]["MidName"].toText() + any()["BreakName"].toText();
}

void Dummy::showAgain(int count)
{
    Container& layer = *actorLayer();
    for (int i = 0; i < int(_dummyHeroArr.size()); ++i) {
        Hero* hero = _dummyHeroArr[i];
        if (i >= count) {
            // Stays in the array to be used again: with 8 made and 5 wanted, indexes 5 to 7 leave
            // the layer.
            hero->removeFromParent();
            continue;
        }
        if (!hero->parent()) {
            // One who comes back gets a new name and so passes for somebody else.
            hero->addName(randomName());
            layer.add(hero);
        }
        hero->setVisible(!Common::isHiderOtherHero);
    }
    Common::gpuStage->roleRender->sortRoleLayerWithCity();
}

void Dummy::clearAll()
{
    isAdd = false;
    // The array is emptied first, so no disposed hero can be reached through it.
    for (Hero* hero : std::exchange(_dummyHeroArr, {})) {
        hero->removeFromParent();
        hero->dispose();
    }
}
