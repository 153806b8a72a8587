// The other players. Their names are made from two lists, everything else follows from their rank.
#include "server/State.h"

namespace
{

// The user ids run from 2001 to 2150, without gaps, in the order of the ranks.
constexpr int kFirstPerson = 2001, kPeople = 150;

Value team(GameServer& server, int user, int lv, int rank)
{
    Value heroes = Value::list();
    for (int i = 0, count = 1 + rank % 5; i < count; ++i) {
        // Steps of 2 among 5 classes don't repeat within five heroes: rank 4 gives 5, 2, 4, 1 and
        // 3. So the hero ids, which end in the class, differ as well.
        int role = (rank + i * 2) % 5 + 1;
        Value hero = makeHero(server, role, std::max(1, lv - i), user * 10 + role);
        hero.merge(Value::record({{"UserId", user},
                                  {"FashionId", i ? 1 + (rank / 3 + i + 1) % 3 : 2 + rank % 2},
                                  {"IsHead", i == 0},
                                  {"Position", i < 3 ? i + 1 : 0}}));
        // makeHero reckoned with the first outfit and, lacking a UserId, with this player's team
        // bonuses. Both are put right now that the merged values are in place.
        computeStats(server, hero);
        heroes.push(hero);
    }
    return heroes;
}

/// The player with this rank; the first is the strongest. Three of them walk in each street of the town. Their classes
/// show every outfit, so that none looks like a figure of the story.
Value newPerson(GameServer& server, int rank)
{
    int round = rank / 30, role = rank % 30 / 11;
    constexpr int kStreets[] = {1, 3, 5};
    Value names = server.data("names"), fronts = names["fronts"], backs = names["backs"];
    // In each of the first three blocks of 30 these are the ranks 0, 11 and 22 of the block. Rank
    // 41 has round 1 and role 1, so it walks in street 5.
    bool strolls = round < 3 && rank % 30 % 11 == 0;
    // Levels sink evenly from 48 at rank 0 to 2 at rank 149, where 149 * 47 / 150 is cut to 46.
    int user = kFirstPerson + rank, lv = std::max(1, 48 - rank * 47 / kPeople), power = 0;
    // Players with the same front part differ in rank / fronts.size(), so no pair repeats while
    // there are at least as many combinations as people. The shift by front * 3 keeps neighbours
    // from sharing a back part.
    int front = rank % fronts.size(), back = (rank / fronts.size() + front * 3) % backs.size();
    std::string name = fronts[front].text() + backs[back].text();
    Value heroes = team(server, user, lv, rank);
    heroes[0].set("Name", name);
    for (const Value& hero : heroes) power += powerOf(hero);
    return Value::record({{"UserId", user},
                          {"Name", name},
                          {"Lv", lv},
                          {"VipLv", rank % 4 ? 0 : 1 + rank % 9},
                          {"Online", rank % 10 < 7 || strolls},
                          {"StreetId", strolls ? kStreets[(round + role) % 3] : 0},
                          {"Power", power},
                          {"PetSortId", rank % 11 ? 0 : 1 + rank / 11 % 5},
                          {"Heroes", heroes}});
}

} // namespace

Value people(GameServer& server)
{
    // Made once and then shared, so callers get the same people in the order of their ranks, which
    // the dealing out of guild members relies on.
    if (server.memory["people"].isAbsent()) {
        Value all = Value::list();
        for (int rank = 0; rank < kPeople; ++rank) all.push(newPerson(server, rank));
        server.memory.set("people", all);
    }
    return server.memory["people"];
}

Value person(GameServer& server, int userId) { return find(people(server), "UserId", userId); }

Value card(GameServer& server, int userId)
{
    bool own = userId == server.player["UserId"].toInt();
    Value other = own ? Value() : person(server, userId), leader = own ? captain(server) : other["Heroes"][0];
    Value card = Value::record({{"UserId", userId},
                                {"Name", own ? server.player["UserName"] : other["Name"]},
                                {"Lv", own ? server.player["UserLv"] : other["Lv"]},
                                {"VipLv", own ? server.player["VipLv"] : other["VipLv"]},
                                {"HeadRoleId", leader["RoleId"]}});
    // For the player's own card, other is absent and this starts at 0; the heroes are added up
    // below.
    int power = other["Power"].toInt();
    if (own)
        for (const Value& hero : server.player["RoleList"]) power += powerOf(hero);
    card.set("Power", power);
    // For the player's own captain the totals include the team's bonuses, for another player's
    // leader they don't.
    for (const char* stat : kStats) card.set(keyOf(stat), total(server, leader, stat));
    return card;
}
