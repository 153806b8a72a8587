/*
 * Reads and repairs the player's line-up in the lists that Common shares with the rest of the
 * game. Most lookups go through team(), which skips empty slots, while heroOf() takes a slot
 * directly by role id. Since both read roleInfoList, they see the copies during a fight with lent
 * heroes; only getHighestLv() goes through ownHeroes() to the real ones.
 */
#include "data/Team.h"

#include "data/Common.h"
#include "data/HeroClass.h"
#include "data/SQLite.h"

#include <algorithm>
#include <array>

std::vector<RoleObj*> team()
{
    std::vector<RoleObj*> heroes;
    for (const auto& hero : Common::roleInfoList)
        if (hero) heroes.push_back(hero.get());
    return heroes;
}

// Null for an id that isn't a hero's, which also guards the index, and for a class whose slot is
// empty.
RoleObj* heroOf(int roleId) { return HeroClass::isHero(roleId) ? Common::roleInfoList[size_t(roleId)].get() : nullptr; }

std::span<ForwardRef<RoleObj>> ownHeroes()
{
    if (Common::backUpRoleInfoList.empty()) return Common::roleInfoList;
    return Common::backUpRoleInfoList; // during a fight with lent heroes
}

int keepOneLeader()
{
    int leaders = 0;
    // The counter is still 0 at the first leader, so that one stays. With three leaders it ends at
    // 3 and the result is 2.
    for (RoleObj* hero : team())
        if (hero->IsHead && leaders++) hero->IsHead = false;
    return std::max(leaders - 1, 0);
}

int64_t expFor(int roleId, int lv)
{
    return SQLite::query("SELECT Exp FROM herosup WHERE RoleId = :roleId AND Lv = :lv",
                         SqlParameter::record({{"roleId", roleId}, {"lv", lv}}))[0]["Exp"]
        .toInt64();
}

std::string getRoleName(int roleId)
{
    constexpr std::array names{"巡风客", "魔女", "随从骑士", "学者", "夜锋卒"};
    return HeroClass::isHero(roleId) ? names[size_t(roleId - 1)] : "";
}

Value getHighestLv()
{
    Value best = Value::record({{"RoleId", 0}, {"Lv", 0}});
    // Only a higher level replaces the best one, so among equals the first class wins.
    for (const auto& hero : ownHeroes())
        if (hero && hero->Lv > best["Lv"].toInt()) best = Value::record({{"RoleId", hero->RoleId}, {"Lv", hero->Lv}});
    return best;
}

template <class Test> static RoleObj* findHero(Test test)
{
    for (RoleObj* hero : team())
        if (test(*hero)) return hero;
    return nullptr;
}

RoleObj* getLeaderRole()
{
    return findHero([](const RoleObj& hero) { return hero.IsHead; });
}

int getRoleHeroId(int roleId)
{
    RoleObj* hero = findHero([&](const RoleObj& hero) { return hero.RoleId == roleId; });
    return hero ? hero->Id : 0;
}

bool isMyTeamById(int id)
{
    // 0 is what getRoleHeroId() returns for a missing hero, so it never counts as a member.
    return id && findHero([&](const RoleObj& hero) { return hero.Id == id; });
}

std::string strByRoleList()
{
    std::array<std::string, 3> places;
    for (const RoleObj* hero : team()) {
        // A leader goes to place 1 whatever its Position says. Leader 7 and hero 9 at Position 2
        // give "7,9".
        size_t place = hero->IsHead ? 1 : size_t(std::max(hero->Position, 0));
        if (place >= 1 && place <= 3) places[place - 1] = Value(hero->Id).toText();
    }
    std::string text = places[0];
    for (size_t i = 1; i < 3 && !places[i].empty(); ++i) text += "," + places[i];
    return text;
}
