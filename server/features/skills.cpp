// Skills: levels, breakthroughs, skill points, and the combos with partners.
#include "server/Tasks.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

constexpr int kSpSeconds = 600, kSpPack = 10, kSpPackPrice = 20, kSpPrice = 5, kPacksADay = 10;
constexpr int kHighest = 20, kBreakMaterial = 42, kPartnerPrice = 50;

Value rowOf(Peer& peer, int skill, int lv, int isUp)
{
    return peer.row("SELECT * FROM skillup WHERE SkillId = :skill AND Lv = :lv ORDER BY IsUp = :up DESC",
                    {{"skill", skill}, {"lv", lv}, {"up", isUp}});
}

Value state(Peer& peer, const Value& hero)
{
    double since = part(peer, "Since")["NowSp"].toReal();
    Value skills = Value::list();
    for (const Value& skill : hero["Skills"])
        skills.push(Value::record({{"SkillId", skill["SkillId"]}, {"Lv", skill["Lv"]}, {"IsUp", skill["IsUp"]}}));
    return Value::record({{"RefreshTimer", std::max(1, kSpSeconds - int(Clock::unixSeconds() - since))},
                          {"NowSp", peer.player["NowSp"]},
                          {"IsStopSp", peer.player["NowSp"].toInt() >= vip(peer, Privilege::SkillPoints)},
                          {"SkillList", skills}});
}

void show(Peer& peer, const Request& request) { peer.push(11100, state(peer, hero(peer, request.number(0)))); }
void tellPoints(Peer& peer, const Request&) { peer.push(11102, state(peer, {})); }

// Levels ------------------------------------------------------------------------------------------

enum { Done = 0, LevelTooLow = -1, NoGold = -2, NoPoints = -3, NoMaterial = -4 };

int materials(const Value& skill) { return skill["Lv"].toInt() / 5 * 2; }

/// Buys missing skill points. The first request gets the price, the same request again pays it.
int missingPoints(Peer& peer, int need, const std::string& asked)
{
    int price = (need - peer.player["NowSp"].toInt()) * kSpPrice;
    if (price <= 0) return Done;
    if (peer.memory["pointsFor"].text() != asked) return peer.memory.set("pointsFor", asked), price;
    peer.memory.remove("pointsFor");
    if (!spend(peer, "Money", price)) return NoPoints;
    peer.player.set("NowSp", need);
    return Done;
}

/// Raises a skill by one level. After every fifth level it needs a breakthrough first.
int raise(Peer& peer, const Value& hero, int id, const std::string& asked)
{
    Value skill = find(hero["Skills"], "SkillId", id);
    int lv = skill["Lv"].toInt() + 1, isUp = lv % 5 == 0;
    if (skill["IsUp"].toBool()) {
        if (!take(peer, kBreakMaterial, materials(skill))) return NoMaterial;
        skill.set("IsUp", false);
        return Done;
    }
    Value row = rowOf(peer, id, lv, isUp);
    int gold = row["NeedGameMoney"].toInt(), points = row["NeedSp"].toInt();
    if (skill.isAbsent() || row.isAbsent() || lv > kHighest || hero["Lv"].toInt() < row["NeedLv"].toInt())
        return LevelTooLow;
    if (peer.player["GameMoney"].toInt() < gold) return NoGold;
    if (int price = missingPoints(peer, points, asked); price != Done) return price;
    spend(peer, "GameMoney", gold);
    spend(peer, "NowSp", points);
    skill.merge(Value::record({{"Lv", lv}, {"IsUp", isUp == 1}}));
    bool isCombo = peer.row("SELECT IsHands FROM skill WHERE Id = :id", {{"id", id}})["IsHands"].toBool();
    if (isCombo && !skill["HandsLv"].toInt()) // the first partner is one whom every player has early
        skill.merge(Value::record({{"HandsLv", 1}, {"OpenRoleIdArr", hero["RoleId"].toInt() == 2 ? "1" : "2"}}));
    reached(peer, TaskSort::ID_24_UpSkill, id, lv);
    return Done;
}

void learn(Peer& peer, const Request& request)
{
    Value learner = hero(peer, request.number(1));
    int id = request.number(0);
    bool isHis = peer.row("SELECT RoleId FROM skill WHERE Id = :id AND IsStudy = 1", {{"id", id}})["RoleId"] ==
                 learner["RoleId"];
    int status = learner.isRecord() && isHis ? raise(peer, learner, id, request.text()) : int(LevelTooLow);
    peer.push(11101, status);
    if (status != Done) return;
    peer.push(11102, state(peer, learner));
    refresh(peer);
}

/// Lists the skills of a hero class, for the captain's combos.
void listLearned(Peer& peer, const Request& request)
{
    const Value learner = heroOfClass(peer, request.number(0));
    Value ids = Value::list();
    for (const Value& skill : learner["Skills"]) ids.push(skill["SkillId"]);
    peer.push(20024, ids);
}

void listMaterials(Peer& peer, const Request& request)
{
    Value skill = find(hero(peer, request.number(0))["Skills"], "SkillId", request.number(1));
    Value material = peer.goods(kBreakMaterial);
    material.merge(Value::record({{"NeedNum", materials(skill)}, {"NowNum", owned(peer, kBreakMaterial)}}));
    peer.push(11105, Value::list({material}));
}

void buyPoints(Peer& peer, const Request& request)
{
    enum { NoCrystals = -1, OverLimit = -2 };
    int bought = today(peer)["SpPacks"].toInt();
    if (request.number(1)) return peer.push(11107, kSpPackPrice);
    if (bought >= kPacksADay) return peer.push(11107, OverLimit);
    if (!spend(peer, "Money", kSpPackPrice)) return peer.push(11107, NoCrystals);
    today(peer).set("SpPacks", bought + 1);
    peer.player.set("NowSp", peer.player["NowSp"].toInt() + kSpPack); // the window adds them by itself
    peer.push(11107, Done);
}

// Combos ------------------------------------------------------------------------------------------

Value combos(const Value& hero)
{
    Value list = Value::list();
    for (const Value& skill : hero["Skills"])
        if (skill.has("HandsLv"))
            list.push(Value::record({{"SkillId", skill["SkillId"]},
                                     {"HandsLv", skill["HandsLv"]},
                                     {"OpenRoleIdArr", skill["OpenRoleIdArr"].toText()}}));
    return list;
}

void showCombos(Peer& peer, const Request& request) { peer.push(11130, combos(hero(peer, request.number(0)))); }

void raiseCombo(Peer& peer, const Request& request)
{
    enum { Inactive = -1, TooPoor = -2, AtEnd = -3, SkillTooLow = -4 };
    Value owner = hero(peer, request.number(1)), skill = find(owner["Skills"], "SkillId", request.number(0));
    int lv = skill["HandsLv"].toInt() + 1;
    Value row = rowOf(peer, request.number(0), lv, 0);
    int status = lv == 1                                                    ? int(Inactive)
                 : lv > kHighest                                            ? int(AtEnd)
                 : lv > skill["Lv"].toInt()                                 ? int(SkillTooLow)
                 : !spend(peer, "GameMoney", row["HandsGameMoney"].toInt()) ? int(TooPoor)
                                                                            : int(Done);
    peer.push(11131, status);
    if (status != Done) return;
    skill.set("HandsLv", lv);
    peer.push(11132, combos(owner));
    did(peer, Deed::CombosRaised);
}

void openPartner(Peer& peer, const Request& request)
{
    enum { NoPartner = -1, NoCrystals = -2, Already = -3, NotLearned = -4 };
    Value skill = find(hero(peer, request.number(1))["Skills"], "SkillId", request.number(0));
    std::string role = request.field(3), open = skill["OpenRoleIdArr"].toText();
    auto refuse = [&](int status) { peer.push(11133, status); };
    if (!skill["HandsLv"].toInt()) return refuse(NotLearned);
    if (heroOfClass(peer, request.number(3)).isAbsent()) return refuse(NoPartner);
    if (("," + open + ",").find("," + role + ",") != open.npos) return refuse(Already);
    if (request.number(2)) return peer.push(11133, kPartnerPrice);
    if (!spend(peer, "Money", kPartnerPrice)) return refuse(NoCrystals);
    skill.set("OpenRoleIdArr", open.empty() ? role : open + "," + role);
    peer.push(11133, Done);
}

const Answers skills{
    {11100, show},       {11101, learn},      {11105, listMaterials}, {11106, tellPoints},  {11107, buyPoints},
    {11130, showCombos}, {11131, raiseCombo}, {11133, openPartner},   {20024, listLearned},
};

} // namespace

bool mayBreakThrough(Peer& peer, const Value& skill)
{
    return skill["IsUp"].toBool() && owned(peer, kBreakMaterial) >= materials(skill);
}
