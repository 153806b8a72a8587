// Heroes: the values that follow from level, equipment, outfit, skills and the team's bonuses.
#include "server/Features.h"

#include "platform/base/Numbers.h"

#include <fmt/format.h>

#include <map>

namespace
{

constexpr int kFirstCombo = 10, kHighestRank = 5;

// The index is the effect id, so the order must stay as it is. Entry 0 only fills the gap, because
// ids count from 1.
constexpr std::pair<const char*, const char*> kEffects[] = {
    {"", ""},       {"Atk", "物攻"},  {"MAtk", "魔攻"}, {"Mp", "法力"},
    {"Hp", "生命"}, {"MDef", "魔防"}, {"Def", "物防"},  {"Crit", "暴击"},
};

// The map is built when it is first asked for. So a Bonuses object can register itself during
// static initialization, whichever source file is initialized first. Being sorted by prefix, it is
// walked in the same order each time.
std::map<std::string, Bonuses::Sums>& sources()
{
    static std::map<std::string, Bonuses::Sums> all;
    return all;
}

Value noStats()
{
    Value sums = Value::record();
    for (const char* stat : kStats) sums.set(stat, 0);
    return sums;
}

void add(const Value& sums, const char* stat, int number)
{
    // An effect id without a stat comes as an empty name from statOf and is left out here.
    if (*stat) sums.set(stat, sums[stat].toInt() + number);
}

/// The bonuses of the equipment. With all slots filled, the sets up to the lowest rank count as well.
Value equipSums(GameServer& server, const Value& hero)
{
    constexpr int kSlots = 4;
    // With fewer than four items the minimum starts at 0 and stays there, whatever the items'
    // ranks are. With all four it starts at the highest rank and sinks to the weakest item.
    int lowest = hero["Equips"].size() < kSlots ? 0 : kHighestRank;
    Value sums = noStats();
    for (const Value& worn : hero["Equips"]) {
        Value item = shown(server, worn);
        lowest = std::min(lowest, item["Rank"].toInt());
        for (const Value& effect : item["EffList"])
            add(sums, statOf(effect["EffId"].toInt()), effect["EffNum"].toInt() + effect["WashNum"].toInt());
    }
    // Sets add up: items of the ranks 3, 4, 2 and 5 give a lowest rank of 2, so the rows of rank 1
    // and of rank 2 both count.
    const Value reached = server.tables.query("SELECT * FROM equipset WHERE RoleId = :role AND Rank <= :rank",
                                              Value::record({{"role", hero["RoleId"]}, {"rank", lowest}}));
    for (const Value& set : reached)
        for (const char* stat : kStats) add(sums, stat, set[stat].toInt());
    return sums;
}

Value outfitSums(GameServer& server, const Value& hero)
{
    Value row = server.row("SELECT * FROM equipfashion WHERE RoleId = :role AND FashionId = :fashion",
                           {{"role", hero["RoleId"]}, {"fashion", hero["FashionId"]}});
    Value sums = noStats();
    for (const char* stat : kStats) add(sums, stat, row[stat].toInt());
    return sums;
}

// Only the better of the two attacks counts, and the divisions drop their remainders. Atk 100,
// MAtk 40, Def 30, MDef 20, Crit 10, Hp 505 and Mp 99 give 400 + 60 + 40 + 30 + 101 + 9 = 640.
int worth(const Value& stats)
{
    return std::max(stats["Atk"].toInt(), stats["MAtk"].toInt()) * 4 + stats["Def"].toInt() * 2 +
           stats["MDef"].toInt() * 2 + stats["Crit"].toInt() * 3 + stats["Hp"].toInt() / 5 + stats["Mp"].toInt() / 10;
}

/// The bonus sums that have changed, by their names in the user info.
Value newSums(GameServer& server)
{
    // This only compares and leaves the player as is; refresh merges the result. A bonus that has
    // fallen to 0 is included too, since it differs from the old number.
    Value news = Value::record();
    for (auto& [prefix, sums] : sources()) {
        Value now = sums(server);
        for (const char* stat : kStats)
            if (std::string name = prefix + stat; server.player[name].toInt() != now[stat].toInt())
                news.set(name, now[stat].toInt());
    }
    return news;
}

/// The power of bonuses that no stat shows, such as those of guardians.
int helpersPower(GameServer& server)
{
    int power = 0;
    for (auto& [prefix, sums] : sources()) power += sums(server)["Power"].toInt();
    return power;
}

/// The values of a hero that have changed since the client was told.
Value newsOf(GameServer& server, const Value& hero)
{
    Value now = plainCopy(hero), known = server.memory["heroes"][hero["Id"].toText()], news = Value::record();
    for (auto& key : now.keys())
        if (!(now[key] == known[key])) news.set(key, now[key]);
    // The memory moves on with each call, even if refresh then sends nothing. Such changes don't
    // turn up as news later; tellHeroes, which sends whole heroes, doesn't depend on this memory.
    server.memory["heroes"].set(hero["Id"].toText(), now);
    if (known.isAbsent()) // new heroes have full HP and MP
        news.merge(Value::record({{"NowHp", total(server, hero, "Hp")}, {"NowMp", total(server, hero, "Mp")}}));
    // The class rarely differs from what is known, so it would be missing from the news and
    // nothing would say whose values these are.
    if (!news.empty()) news.set("RoleId", hero["RoleId"]);
    return news;
}

/// Adds the skills that the hero's level unlocks; some come earlier with a VIP level. A combo begins with its skill,
/// and its first partner is one whom every player has early.
void learnSkills(GameServer& server, const Value& hero)
{
    // The joined row of level 1 holds the conditions for learning the skill. A VipLv of 0 lies
    // outside the range, so it unlocks nothing early, and for a player without VIP the range is
    // empty.
    constexpr const char* kDue = "SELECT Id, IsHands FROM skill JOIN skillup ON SkillId = Id AND Lv = 1 AND IsUp = 0 "
                                 "WHERE RoleId = :role AND IsStudy = 1 AND (NeedLv <= :lv OR VipLv BETWEEN 1 AND :vip)";
    for (const Value& row : server.tables.query(
             kDue, Value::record({{"role", hero["RoleId"]}, {"lv", hero["Lv"]}, {"vip", server.player["VipLv"]}}))) {
        // This runs at each refresh, so a skill that is already there must not be added again or
        // set back to level 1.
        if (find(hero["Skills"], "SkillId", row["Id"]).isAbsent())
            hero["Skills"].push(Value::record({{"SkillId", row["Id"]}, {"Lv", 1}, {"IsUp", false}}));
        // Searched anew because it may just have been added. Skills learnt long ago pass here as
        // well and get their combo if it is still lacking. The partner is class 1 for a hero of
        // class 2 and class 2 for the others, so nobody is their own partner.
        Value skill = find(hero["Skills"], "SkillId", row["Id"]);
        if (row["IsHands"].toBool() && !skill["HandsLv"].toInt())
            skill.merge(Value::record({{"HandsLv", 1}, {"OpenRoleIdArr", hero["RoleId"].toInt() == 2 ? "1" : "2"}}));
    }
}

/// Gives experience to the line-up and to those who fought in its place, or to everybody. Returns the classes with a
/// new level.
std::vector<int> takeExp(GameServer& server, int exp, bool isForAll)
{
    std::vector<int> risen;
    for (const Value& hero : server.player["RoleList"]) {
        bool fought = outing(server)["Team"].indexOf(hero["RoleId"]) >= 0;
        // Position 0 means outside the line-up.
        if (hero["Position"].toInt() < 1 && !fought && !isForAll) continue;
        int now = hero["NowExp"].toInt() + exp, lv = hero["Lv"].toInt();
        // MaxExp must fit the present level before the loop reads it.
        computeStats(server, hero);
        // One gain can bring several levels. With 250 points and needs of 100 and then 120, the
        // hero rises twice and keeps 30. The need is read again after each rise, and a need of 0,
        // at the highest level, ends the loop.
        for (int need = hero["MaxExp"].toInt(); need > 0 && now >= need; need = hero["MaxExp"].toInt()) {
            now -= need;
            hero.set("Lv", hero["Lv"].toInt() + 1);
            computeStats(server, hero);
        }
        // At the highest level the remaining experience is dropped.
        hero.set("NowExp", hero["MaxExp"].toInt() ? now : 0);
        if (hero["Lv"].toInt() > lv) risen.push_back(hero["RoleId"].toInt());
    }
    return risen;
}

} // namespace

// A second source with the same prefix would replace the first, so prefixes must differ.
Bonuses::Bonuses(const char* prefix, Sums sums) { sources()[prefix] = sums; }

const char* statOf(int effId) { return effId > 0 && effId <= 7 ? kEffects[effId].first : ""; }
const char* nameOf(int effId) { return effId > 0 && effId <= 7 ? kEffects[effId].second : ""; }

// The hero's own HP and MP are stored as limits, MaxHp and MaxMp, beside the current NowHp and
// NowMp.
std::string keyOf(const std::string& stat) { return stat == "Hp" || stat == "Mp" ? "Max" + stat : stat; }

// Rebuilds the derived values from scratch, so it can be called at any time without adding a bonus
// twice. It must run after a change of level, equipment, outfit or skills, because the stored
// numbers don't follow by themselves.
void computeStats(GameServer& server, const Value& hero)
{
    Value kind = server.data("heroes")[hero["RoleId"].toInt() - 1];
    int lv = hero["Lv"].toInt(), skills = 0;
    // Each stat has a pair: the value at level 1 and the growth per level. A pair of 50 and 8
    // gives 50 + 8 * 10 = 130 at level 11.
    for (const char* stat : kStats) hero.set(keyOf(stat), kind[stat][0].toInt() + kind[stat][1].toInt() * (lv - 1));
    Value equip = equipSums(server, hero), outfit = outfitSums(server, hero), all = Value::record();
    // The equipment and outfit values must be set before total is called, which reads them from
    // the hero. The name is a std::string because two plain character pointers can't be joined
    // with a plus sign.
    for (const std::string stat : kStats) {
        hero.set("Equip" + stat, equip[stat]);
        hero.set("Fashion" + stat, outfit[stat]);
        all.set(stat, total(server, hero, stat));
    }
    for (const Value& skill : hero["Skills"]) skills += skill["Lv"].toInt();
    // The row of the next level holds what it takes to get there from this one.
    Value next = server.row("SELECT Exp FROM herosup WHERE RoleId = :role AND Lv = :lv",
                            {{"role", hero["RoleId"]}, {"lv", lv + 1}});
    hero.set("MaxExp", next["Exp"].toInt()); // 0 at the highest level
    if (next.isAbsent()) hero.set("NowExp", 0);
    hero.set("EquipPower", worth(equip));
    hero.set("SkillPower", skills * 25);
    // The helpers' power belongs to this player's team, so heroes with a UserId, who are other
    // players', go without it. For the rest, refresh must have stored the sum before.
    hero.set("Power", worth(all) + (hero.has("UserId") ? 0 : server.memory["helpersPower"].toInt()));
}

Value hero(GameServer& server, int id) { return find(server.player["RoleList"], "Id", id); }
Value heroOfClass(GameServer& server, int role) { return find(server.player["RoleList"], "RoleId", role); }
Value captain(GameServer& server) { return find(server.player["RoleList"], "IsHead", true); }

int highestLevel(GameServer& server)
{
    int highest = 0;
    for (const Value& hero : server.player["RoleList"]) highest = std::max(highest, hero["Lv"].toInt());
    return highest;
}

// Builds a complete hero whose equipment and skills follow from the level alone, but adds it to no
// list. Classes count from 1.
Value makeHero(GameServer& server, int role, int lv, int id)
{
    Value kind = server.data("heroes")[role - 1], equips = Value::list(), skills = Value::list();
    // The rank of the equipment rises every 12 levels: 1 below level 12, 3 at level 30, and 5 from
    // level 48 on.
    int rank = std::clamp(1 + lv / 12, 1, 5);
    // How many levels the strengthening of each slot lags behind the hero. Slots count from 1, so
    // the first entry is never read.
    constexpr int kBehind[] = {0, 2, 1, 1, 8};
    for (int sort = 1; sort <= 4; ++sort) {
        // The digits are put together from class, slot and rank: class 3, slot 2 and rank 4 give
        // 1324.
        int goods = 1000 + role * 100 + sort * 10 + rank;
        // The bag id stays unique as long as hero ids do, since the slot takes the last digit. A
        // hero of level 5 would be at -3 in slot 4 and gets 0 instead.
        equips.push(
            Value::record({{"UserBagId", id * 10 + sort},
                           {"GoodsId", goods},
                           {"EquipSortId", sort},
                           {"StrengthenLv", std::clamp(lv - kBehind[sort], 0, server.goods(goods)["MaxLv"].toInt())}}));
    }
    // Each further skill is reckoned one hero level behind the one before. At level 4 the first
    // three come to 5/3, 4/3 and 3/3, so level 1 each, and the fourth to 0, which is left out. The
    // first skill is added even at level 1, where its result is 0.
    for (const Value& skill : kind["Skills"])
        if (int level = (lv + 1 - skills.size()) / 3; level > 0 || skills.empty())
            skills.push(Value::record({{"SkillId", skill}, {"Lv", std::max(1, level)}, {"IsUp", level == 5}}));
    // The combo starts at 1 and gains a level every 5 hero levels, so it is 3 at level 23. The
    // partners are the next two classes, counted round: 2 and 3 for class 1, 1 and 2 for class 5.
    if (lv >= kFirstCombo)
        skills[0].merge(Value::record({{"HandsLv", 1 + (lv - kFirstCombo) / 5},
                                       {"OpenRoleIdArr", fmt::format("{},{}", role % 5 + 1, (role + 1) % 5 + 1)}}));
    Value hero = Value::record({{"Id", id},
                                {"RoleId", role},
                                {"FashionId", 1},
                                {"Name", kind["Name"]},
                                {"RoleName", kind["RoleName"]},
                                {"Pic", fmt::format("roletouxiang{}", role)},
                                {"Lv", lv},
                                {"IsHead", false},
                                {"Position", 0},
                                {"ScaleX", 1},
                                {"NowExp", 0},
                                {"Equips", equips},
                                {"Skills", skills},
                                {"BuffList", Value::list()}});
    computeStats(server, hero);
    return hero;
}

// The id follows from the class, so this is meant for a class that the player doesn't have yet.
// The hero returned is the one in the list, and its first outfit is entered as owned. The client
// hears of it at the next refresh that tells.
Value addHero(GameServer& server, int role, int lv)
{
    Value heroes = server.player["RoleList"];
    heroes.push(makeHero(server, role, lv, 10 + role));
    Value outfit = server.row("SELECT Id FROM equipfashion WHERE RoleId = :role AND FashionId = :fashion",
                              {{"role", role}, {"fashion", heroes.back()["FashionId"]}});
    addOutfit(server, outfit["Id"].toInt());
    return heroes.back();
}

int powerOf(const Value& hero) { return hero["Power"].toInt() + hero["SkillPower"].toInt(); }

// Adds up what computeStats has stored, so it is only as fresh as the last call of that. The base
// value, buffs, equipment and outfit belong to the hero; the rest comes from the player and helps
// the whole team.
int total(GameServer& server, const Value& hero, const std::string& stat)
{
    int sum = hero[keyOf(stat)].toInt();
    for (const char* own : {"Buff", "Equip", "Fashion"}) sum += hero[own + stat].toInt();
    if (hero.has("UserId")) return sum; // another player's
    for (const char* team : {"Card", "Magic", "Pet"}) sum += server.player[team + stat].toInt();
    return sum + server.player[stat == "Hp" ? "AIHp" : stat == "Atk" || stat == "MAtk" ? "AIAtk" : ""].toInt();
}

// The hero as a battle needs it: a copy with the totals in place of the bare values, so that the
// fight doesn't wear down the hero itself.
Value fighter(GameServer& server, const Value& hero)
{
    Value army = plainCopy(hero), skills = Value::list();
    for (const char* stat : kStats) army.set(keyOf(stat), total(server, hero, stat));
    for (const Value& skill : hero["Skills"])
        skills.push(Value::record({{"SkillId", skill["SkillId"]},
                                   {"SkillLv", skill["Lv"]},
                                   {"IsHands", skill["HandsLv"].toInt() > 0},
                                   {"HandsLv", skill["HandsLv"].toInt()},
                                   {"OpenRoleIdArr", skill["OpenRoleIdArr"].toText()}}));
    army.merge(server.data("heroes")[hero["RoleId"].toInt() - 1]["Fight"]);
    // This comes after the totals are set, because current HP and MP are taken from the new
    // limits: a fighter starts with full bars.
    army.merge(Value::record({{"HeroId", hero["Id"]},
                              {"UserId", hero.has("UserId") ? hero["UserId"] : server.player["UserId"]},
                              {"NowHp", army["MaxHp"]},
                              {"NowMp", army["MaxMp"]},
                              {"SkillInfos", skills}}));
    return army;
}

// The pet has no stats of its own but takes them from the captain, so it grows with the captain's
// level and equipment. Without an active pet the result is an absent value, which callers must
// expect.
Value petFighter(GameServer& server)
{
    Value pet = find(featureState(server, "Pets"), "Status", 1), leader = captain(server);
    if (pet.isAbsent()) return {};
    int sort = pet["PetSortId"].toInt(), id = pet["Id"].toInt(), rank = pet["Rank"].toInt();
    Value army = Value::record(
        {{"Id", id},
         {"HeroId", id},
         {"UserId", server.player["UserId"]},
         {"RoleId", 700 + sort},
         {"FashionId", 1},
         {"IsPet", true},
         {"PetSortId", sort},
         {"Name", find(server.data("pets"), "PetSortId", sort)["Name"]},
         {"Lv", pet["Lv"]},
         {"NowHp", total(server, leader, "Hp")},
         {"NowMp", total(server, leader, "Mp")},
         {"SkillInfos", Value::list({Value::record(
                            {{"SkillId", 70000 + sort * 100 + 11}, {"SkillLv", rank}, {"IsHands", false}})})}});
    // A pet of rank 1 has 3 tenths of the captain's stats, one of rank 3 has half. Multiplying
    // first matters, as the fraction alone would be cut to 0 in whole numbers.
    for (const char* stat : kStats) army.set(keyOf(stat), total(server, leader, stat) * (2 + rank) / 10);
    // HP and MP aren't reduced, so this has to follow the loop above and overwrite its values.
    for (const char* stat : {"Hp", "Mp"}) army.set(keyOf(stat), total(server, leader, stat));
    return army;
}

// Brings all derived values up to date after a change and tells the client only what differs. With
// a Told other than Yes, the values are stored but nothing is sent and nothing is put on from the
// bag.
void refresh(GameServer& server, Told told)
{
    // New equipment must be on before anything is reckoned from it.
    if (told == Told::Yes) wearFromBag(server);
    Value sums = newSums(server), changed = Value::list();
    // The team's bonuses have to be in the player before the heroes are computed, because total
    // reads them there.
    server.player.merge(sums);
    if (server.memory["heroes"].isAbsent()) server.memory.set("heroes", Value::record());
    server.memory.set("helpersPower", helpersPower(server));
    for (const Value& hero : server.player["RoleList"]) {
        // Skills come first, as computeStats counts their levels into SkillPower.
        learnSkills(server, hero);
        computeStats(server, hero);
        if (Value news = newsOf(server, hero); !news.empty()) changed.push(news);
    }
    // The player's level is that of the captain, so it also changes when another hero takes the
    // lead.
    if (int lv = captain(server)["Lv"].toInt(); server.player["UserLv"].toInt() != lv) sums.set("UserLv", lv);
    if (told == Told::Yes && !sums.empty()) changeAll(server, sums);
    if (told == Told::Yes && !changed.empty()) server.push(20011, changed);
    // Without telling, changeAll isn't called, and the new UserLv reaches the player only here.
    server.player.merge(sums);
}

void tellHeroes(GameServer& server)
{
    Value sums = Value::record({{"UserLv", server.player["UserLv"]}});
    // Sends the bonuses whether they have changed or not, but leaves out names that the player has
    // never been given.
    for (auto& [prefix, source] : sources())
        for (const char* stat : kStats)
            if (std::string name = prefix + stat; server.player.has(name)) sums.set(name, server.player[name]);
    changeAll(server, sums);
    Value heroes = Value::list();
    for (const Value& hero : server.player["RoleList"]) heroes.push(plainCopy(hero));
    server.push(20011, heroes);
}

void gainExp(GameServer& server, int exp, bool isForAll)
{
    std::vector<int> risen = takeExp(server, exp, isForAll);
    // The refresh sends the new levels and stats before the messages below announce the rise.
    refresh(server);
    for (int role : risen) server.push(20007, role);
}

void setLevel(GameServer& server, const Value& hero, int lv)
{
    // Must be compared before the new level is written. A fall in level is stored and refreshed
    // but not announced.
    bool rises = lv > hero["Lv"].toInt();
    hero.set("Lv", lv);
    hero.set("NowExp", 0);
    refresh(server);
    if (rises) server.push(20007, hero["RoleId"]);
}

void addOutfit(GameServer& server, int id)
{
    Value outfits = featureState(server, "Outfits"), own = find(outfits, "EquipFashionId", id);
    if (own.isAbsent()) outfits.push(Value::record({{"EquipFashionId", id}}));
    for (const char* until : {"EndTimer", "Minutes"}) own.remove(until); // it may have been lent until now
}

void wearFashion(GameServer& server, const Value& hero, int fashion)
{
    hero.set("FashionId", fashion);
    // The outfit's stats count for the hero, so the values are renewed before the change of looks
    // is announced.
    refresh(server);
    server.push(20093, hero["RoleId"]);
    showInStreet(server);
}

void addPet(GameServer& server, int sort)
{
    Value pets = featureState(server, "Pets");
    // There is at most one pet of each sort; a second one is dropped without a message. This also
    // keeps the ids unique, as they follow from the sort.
    if (find(pets, "PetSortId", sort).isRecord()) return;
    // The list is still empty when the first pet's Status is worked out, since arguments are
    // evaluated before the call.
    pets.push(Value::record({{"Id", 90 + sort},
                             {"PetSortId", sort},
                             {"Lv", 1},
                             {"Rank", 1},
                             {"Status", int(pets.empty())}})); // the first pet is active at once
    server.push(13701, sort);
    refresh(server);
    if (pets.size() == 1) showInStreet(server);
}
