#include "city/Dummy.h"

#include "city/Looks.h"
#include "data/Common.h"
#include "data/Identifiers.h"
#include "data/IncClass.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"
#include "wire/GameDebug.h"

constexpr int kPlayer = 2147483647; ///< the user id of them all: a player, but nobody real
constexpr int kQuiet = 10, kFewest = 5, kMost = 9;
constexpr int kLooks = 3, kStreetWidth = 1850;
constexpr double kDistance = 120; ///< so that no two names lie on each other

Dummy& Dummy::getInstance(int realHeroNum)
{
    static Ref<Dummy> dummy = make<Dummy>();
    nowRealHeroNum = realHeroNum;
    dummy->fill();
    return *dummy;
}

int Dummy::wanted(int realHeroNum)
{
    if (realHeroNum <= kQuiet) return int(IncClass::randomNumber(kFewest, kMost + 1));
    return std::max(Common::maxHeroNum - realHeroNum, 0);
}

void Dummy::fill()
{
    if (!Common::gpuStage || !Common::gpuStage->roleRender) return;
    Value street = SQLite::rowById("SELECT IsOut FROM citystreet WHERE Id = :id", Common::streetId);
    if (street.isAbsent() || street["IsOut"].toBool() || Common::step > 0) return;
    int count = wanted(nowRealHeroNum);
    if (!_dummyHeroArr.empty()) return showAgain(count);
    for (int i = 1; i <= count; ++i) addDunmmyHero(i);
    isAdd = true;
}

/// Names stand over the feet, wherever the corner of a picture lies.
static double feet(const Node& actor)
{
    auto* hero = dynamic_cast<const Hero*>(&actor);
    return actor.x() + (hero && hero->_hero ? hero->_hero->_px : 0);
}

/// How far it is from there to the next one in the street.
static double gapAt(double x, const Node* except = nullptr)
{
    const Container& actors = *Common::gpuStage->roleRender->_roleSprite;
    double gap = kDistance;
    for (int i = 0; i < actors.count(); ++i)
        if (actors.childAt(i) != except) gap = std::min(gap, std::abs(feet(*actors.childAt(i)) - x));
    return gap;
}

/// Somewhere in the street, away from those who stand there; where it is crowded, in the widest gap of some.
static double freePlace()
{
    double best = 0, widest = -1;
    for (int tries = 0; tries < 60 && widest < kDistance; ++tries) {
        double x = IncClass::randomNumber(0, kStreetWidth), gap = gapAt(x);
        if (gap > widest) best = x, widest = gap;
    }
    return best;
}

/// Away from real players who have come meanwhile.
static void makeRoom(Hero& hero)
{
    constexpr int kSide = 50, kStep = 30;
    double best = feet(hero), widest = gapAt(best, &hero);
    for (double x = kSide; x < kStreetWidth && widest < kDistance; x += kStep)
        if (double gap = gapAt(x, &hero); gap > widest) best = x, widest = gap;
    hero.setX(best - hero._hero->_px);
}

void Dummy::addDunmmyHero(int heroId)
{
    int roleId = int(IncClass::randomNumber(1, kLooks + 1));
    auto hero = city::makeActor("dummy_" + std::to_string(heroId), "citynpc", std::to_string(1499 + roleId));
    if (!hero) return GameDebug::reportBugInfo("loadRoleTextureFinish:" + std::to_string(roleId), 115);
    HeroClip& clip = *hero->_hero;
    clip._userId = kPlayer;
    clip._roleId = roleId;
    clip._roleSpeed = 6;
    hero->setTouchable(false);
    hero->addName(randomName());
    hero->move(freePlace() - clip._px, clip.groundY());
    hero->setVisible(!Common::isHiderOtherHero);
    Common::gpuStage->roleRender->_roleSprite->add(hero);
    _dummyHeroArr.push_back(hero);
}

std::string Dummy::randomName()
{
    if (_dummyNameArr.isAbsent()) _dummyNameArr = SQLite::query("SELECT * FROM teamname WHERE id > 0 AND id < 30");
    auto any = [this] { return _dummyNameArr[int(IncClass::randomNumber(0, _dummyNameArr.size()))]; };
    return any()["FrontName"].toText() + _dummyNameArr[0]["MidName"].toText() + any()["BreakName"].toText();
}

void Dummy::showAgain(int count)
{
    Container& layer = *Common::gpuStage->roleRender->_roleSprite;
    for (int i = 0; i < int(_dummyHeroArr.size()); ++i) {
        Hero* hero = _dummyHeroArr[i];
        if (i >= count) {
            hero->removeFromParent();
            continue;
        }
        if (!hero->parent()) {
            hero->addName(randomName());
            layer.add(hero);
        }
        if (Common::gameMain->_mask) makeRoom(*hero); // nobody sees it
        hero->setVisible(!Common::isHiderOtherHero);
    }
}

void Dummy::clearAll()
{
    isAdd = false;
    for (Hero* hero : std::exchange(_dummyHeroArr, {})) {
        hero->removeFromParent();
        hero->dispose();
    }
}
