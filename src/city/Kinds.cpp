/*
 * Describes in one table how objects in a street behave: the picture of the talk button, what
 * meeting them does, and how they are dressed. kindOf() finds the row by _resSortId;
 * Meeting::talkEvent() runs its meet function and passes the bool on to its own caller. The meet
 * functions hand over to Meeting, a window or the guide, while the dress functions use the actor's
 * data row to name him, put up a sign or change the pace of his clip.
 */
#include "city/Kinds.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "kit/GuideRows.h"
#include "stage/actors/Hero.h"
#include "windows/bonus/PetStore.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/Newssign.h"
#include "windows/goods/Alchemy.h"
#include "windows/goods/Fashionshop.h"

#include <fmt/format.h>

namespace city
{

// What is above them ------------------------------------------------------------------------------

static void bare(Hero&, const Value&) {}
static void named(Hero& hero, const Value& row) { hero.addName(row["NpcName"].toText()); }

static void showSign(Hero& hero, const std::string& name, int dir)
{
    hero.addArrow(name, dir, Common::cityWin->selectResByName("roadSign"));
}

static void exitSign(Hero& hero, const Value& row)
{
    // An arrow needs a street to point to; without one, the exit gets a plain name.
    hero._streetId > 0 ? showSign(hero, row["NpcName"].toText(), row["Dir"].toInt()) : named(hero, row);
}

static void trialSign(Hero& hero, const Value& row)
{
    constexpr int kTextAlone = 5;
    hero._streetId > 0 ? showSign(hero, "", kTextAlone) : named(hero, row);
}

static void withLevel(Hero& hero, const Value& row)
{
    hero.addName(fmt::format("Lv.{}\n{}", row["ArmyLv"].toInt(), row["NpcName"].toText()));
}

static void still(Hero& hero, const Value&) { hero._hero->stop(); }
// Multiplies the current rate, so dressing the same actor twice would compound it: with times = 3,
// 10 fps becomes 30 and then 90.
template <int times> static void fast(Hero& hero, const Value&) { hero._hero->setFps(hero._hero->fps() * times); }

/// Monsters in the wild have names, because the one that was just beaten may have looked the same.
static void wild(Hero& hero, const Value& row)
{
    named(hero, row);
    fast<3>(hero, row);
}

// What happens beside them ------------------------------------------------------------------------

template <void (*open)()> static bool opens(City&, Hero&) { return open(), false; }
static bool ranks(City& town, Hero&) { return town.openRank(), false; }
static bool gather(City& town, Hero& hero) { return town.jobs->meeting.startGather(hero), false; }
static bool leave(City& town, Hero& hero) { return town.jobs->meeting.leaveBy(hero), true; }
// The one answer here that varies: false if the fight is refused because something is open on the
// screen.
static bool attack(City& town, Hero& hero) { return town.jobs->meeting.attack(hero); }
// True although the fight still waits for the player's answer; Movement then ends the leader's
// step for this frame.
static bool challenge(City& town, Hero& hero) { return town.jobs->meeting.showBattleTip(hero), true; }
static bool trial(City&, Hero&) { return tellGuide("touch"), false; }

static bool guide(City&, Hero&)
{
    if (Common::newGuideWin) Common::newGuideWin->showTalk();
    return false;
}

// An Npc with a talk doesn't get here, because talkEvent() first opens the story of anyone who has
// a _movie.
static bool silent(City&, Hero&) { return false; }

const Kind& kindOf(const Hero& hero)
{
    // Sorts without a row, such as Box or Bg, get this one: a name, no button and no effect.
    static const Kind kOther{0, "", silent, named};
    static const Kind kKinds[] = {
        {ResSort::Gather, "talkBt", gather, named},
        {ResSort::OtherGather, "talkBt", gather, named},
        {ResSort::Npc, "talkBt", silent, named, true},
        {ResSort::EquipShop, "fashions", opens<openFashionShopWindow>, named, true},
        {ResSort::PetShop, "pets", opens<openPetStoreWindow>, named, true},
        {ResSort::Cauldron, "talkBt", opens<openCookWindow>, named},
        {ResSort::Rank, "talkBt", ranks, bare},
        {ResSort::Newssign, "talkBt", opens<openNewssignWindow>, bare},
        {ResSort::Road, "talkBt", leave, exitSign},
        {ResSort::Trial, "talkBt", trial, trialSign},
        {ResSort::Monster, "", attack, withLevel},
        {ResSort::RandBattle, "talkBt", challenge, wild},
        {ResSort::Buff, "", silent, fast<2>},
        {ResSort::Pitfall, "", silent, still},
        {ResSort::NewGuide, "", guide, named},
    };
    for (const Kind& kind : kKinds)
        if (kind.sort == hero._resSortId) return kind;
    return kOther;
}

} // namespace city
