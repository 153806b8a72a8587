// Skills: levels, breakthroughs, skill points, and the combos with partners.
#include "server/Features.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

// Raises the skills of heroes and their combos with partners, and sells skill points. Each level
// has a row in the skillup table with its price and the hero level it needs; a level divisible by
// five also sets the skill's IsUp, which the next raise clears for refining stones. If points are
// missing, the raise quotes a price in crystals and keeps the offer in the server's memory until
// the same request comes again. Skill records are changed in place within the hero, so a state
// built afterwards already shows the new values.
constexpr int kSpSeconds = 600, kSpPack = 10, kSpPackPrice = 20, kSpPrice = 5, kPacksADay = 10;
constexpr int kHighest = 20, kPartnerPrice = 50;

// Prefers the row whose IsUp matches: the comparison yields 1 or 0, and sorting it downwards puts
// a match first. If the level has only another row, that one is used.
Value rowOf(GameServer& server, int skill, int lv, int isUp)
{
    return server.row("SELECT * FROM skillup WHERE SkillId = :skill AND Lv = :lv ORDER BY IsUp = :up DESC",
                      {{"skill", skill}, {"lv", lv}, {"up", isUp}});
}

// Builds the skill window's content. Without a hero, as tellPoints() calls it, the list of skills
// is empty and only the points matter.
Value state(GameServer& server, const Value& hero)
{
    double since = featureState(server, "Since")["NowSp"].toReal();
    Value skills = Value::list();
    for (const Value& skill : hero["Skills"])
        skills.push(Value::record({{"SkillId", skill["SkillId"]}, {"Lv", skill["Lv"]}, {"IsUp", skill["IsUp"]}}));
    // The timer counts down from 600 seconds: 250 seconds after the last point it shows 350. It
    // never falls below 1, even if the next point is overdue.
    return Value::record({{"RefreshTimer", std::max(1, kSpSeconds - int(Clock::unixSeconds() - since))},
                          {"NowSp", server.player["NowSp"]},
                          {"IsStopSp", server.player["NowSp"].toInt() >= vip(server, Privilege::SkillPoints)},
                          {"SkillList", skills}});
}

void show(GameServer& server, const Request& request)
{
    server.memory.remove("pointsFor"); // a window that has just opened doesn't show the price
    server.push(11100, state(server, hero(server, request.number(0))));
}
void tellPoints(GameServer& server, const Request&) { server.push(11102, state(server, {})); }

// Levels ------------------------------------------------------------------------------------------

enum { Done = 0, LevelTooLow = -1, NoGold = -2, NoPoints = -3, NoMaterial = -4 };

// The stones for a breakthrough. Dividing first gives steps of five levels: 2 stones at level 5, 4
// at level 10, 6 at level 15.
int materials(const Value& skill) { return skill["Lv"].toInt() / 5 * 2; }

/// Buys missing skill points. The first request gets the price, the same request again pays it.
int missingPoints(GameServer& server, int need, const std::string& asked)
{
    // With 3 points there and 8 needed, the price is 5 * 5 = 25 crystals. It is always positive
    // when returned, so it can share one number with Done, which is 0, and the negative refusals.
    int price = (need - server.player["NowSp"].toInt()) * kSpPrice;
    if (price <= 0) return Done;
    // The offer combines the request's text with the price. If the skill asked for or the number
    // of missing points has changed since, the texts differ and the new price is quoted instead of
    // charged.
    std::string offer = fmt::format("{} {}", asked, price);
    if (server.memory["pointsFor"].text() != offer) return server.memory.set("pointsFor", offer), price;
    // Forgotten before paying, so that a failed payment is followed by a fresh quote.
    server.memory.remove("pointsFor");
    if (!spend(server, "Money", price)) return NoPoints;
    // Exactly what raise() spends next.
    server.player.set("NowSp", need);
    return Done;
}

/// Raises a skill by one level. After every fifth level, except the highest, it needs a breakthrough first.
int raise(GameServer& server, const Value& hero, int id, const std::string& asked)
{
    Value skill = find(hero["Skills"], "SkillId", id);
    int lv = skill["Lv"].toInt() + 1, isUp = lv % 5 == 0;
    // A pending breakthrough takes the whole request: a skill at level 5 costs 2 stones and stays
    // at 5, and only the next request raises it to 6.
    if (skill["IsUp"].toBool()) {
        if (!take(server, GoodsId::RefiningStone, materials(skill))) return NoMaterial;
        skill.set("IsUp", false);
        return Done;
    }
    Value row = rowOf(server, id, lv, isUp);
    int gold = row["NeedGameMoney"].toInt(), points = row["NeedSp"].toInt();
    // Unknown skills, levels without a row and the end at level 20 share this answer with heroes
    // whose level is too low.
    if (skill.isAbsent() || row.isAbsent() || lv > kHighest || hero["Lv"].toInt() < row["NeedLv"].toInt())
        return LevelTooLow;
    // Gold is checked before the points, because missingPoints() may already spend crystals that a
    // later refusal wouldn't return.
    if (server.player["GameMoney"].toInt() < gold) return NoGold;
    if (int price = missingPoints(server, points, asked); price != Done) return price;
    // Neither result needs a check, as the lines above have made sure that there is enough of
    // both.
    spend(server, "GameMoney", gold);
    spend(server, "NowSp", points);
    // Level 15 asks for a breakthrough, level 20 doesn't, since nothing follows it.
    skill.merge(Value::record({{"Lv", lv}, {"IsUp", isUp && lv < kHighest}}));
    reached(server, TaskSort::ID_24_UpSkill, id, lv);
    recordDeed(server, Deed::SkillsRaised);
    return Done;
}

void learn(GameServer& server, const Request& request)
{
    Value learner = hero(server, request.number(1));
    int id = request.number(0);
    bool isHis = server.row("SELECT RoleId FROM skill WHERE Id = :id AND IsStudy = 1", {{"id", id}})["RoleId"] ==
                 learner["RoleId"];
    // raise() already pays, so it is called only for an existing hero whose class can study this
    // skill.
    int status = learner.isRecord() && isHis ? raise(server, learner, id, request.text()) : int(LevelTooLow);
    server.push(11101, status);
    // A quoted price ends here, too, since it isn't Done.
    if (status != Done) return;
    refresh(server);
    Value news = state(server, learner);
    // Reduced to the raised skill.
    news.set("SkillList", Value::list({find(news["SkillList"], "SkillId", id)}));
    server.push(11102, news);
}

/// Lists the skills of a hero class, for the captain's combos.
void listLearned(GameServer& server, const Request& request)
{
    const Value learner = heroOfClass(server, request.number(0));
    Value ids = Value::list();
    for (const Value& skill : learner["Skills"]) ids.push(skill["SkillId"]);
    server.push(20024, ids);
}

void listMaterials(GameServer& server, const Request& request)
{
    Value skill = find(hero(server, request.number(0))["Skills"], "SkillId", request.number(1));
    Value material = server.goods(GoodsId::RefiningStone);
    // Uses the same formula as raise(), so the window shows what will be taken.
    material.merge(Value::record({{"NeedNum", materials(skill)}, {"NowNum", owned(server, GoodsId::RefiningStone)}}));
    server.push(11105, Value::list({material}));
}

void buyPoints(GameServer& server, const Request& request)
{
    enum { NoCrystals = -1, OverLimit = -2 };
    int bought = today(server)["SpPacks"].toInt();
    // Asking for the price is answered even when the day's limit is used up.
    if (request.number(1)) return server.push(11107, kSpPackPrice);
    if (bought >= kPacksADay) return server.push(11107, OverLimit);
    if (!spend(server, "Money", kSpPackPrice)) return server.push(11107, NoCrystals);
    today(server).set("SpPacks", bought + 1);
    server.player.set("NowSp", server.player["NowSp"].toInt() + kSpPack); // the window adds them by itself
    server.push(11107, Done);
}

// Combos ------------------------------------------------------------------------------------------

Value combos(const Value& hero)
{
    // Only skills with a combo level are listed, even if that level is 0.
    Value list = Value::list();
    for (const Value& skill : hero["Skills"])
        if (skill.has("HandsLv"))
            list.push(Value::record({{"SkillId", skill["SkillId"]},
                                     {"HandsLv", skill["HandsLv"]},
                                     {"OpenRoleIdArr", skill["OpenRoleIdArr"].toText()}}));
    return list;
}

void showCombos(GameServer& server, const Request& request)
{
    server.push(11130, combos(hero(server, request.number(0))));
}

// Raises a combo by one level for gold. It can't overtake the level of its skill.
void raiseCombo(GameServer& server, const Request& request)
{
    enum { Inactive = -1, TooPoor = -2, AtEnd = -3, SkillTooLow = -4 };
    Value owner = hero(server, request.number(1)), skill = find(owner["Skills"], "SkillId", request.number(0));
    int lv = skill["HandsLv"].toInt() + 1;
    Value row = rowOf(server, request.number(0), lv, 0);
    // A next level of 1 means that the combo hasn't been activated, which this request can't do.
    // Paying comes last, after all other refusals.
    int status = lv == 1                                                      ? int(Inactive)
                 : lv > kHighest                                              ? int(AtEnd)
                 : lv > skill["Lv"].toInt()                                   ? int(SkillTooLow)
                 : !spend(server, "GameMoney", row["HandsGameMoney"].toInt()) ? int(TooPoor)
                                                                              : int(Done);
    server.push(11131, status);
    if (status != Done) return;
    skill.set("HandsLv", lv); // the window adds it by itself
    recordDeed(server, Deed::CombosRaised);
}

void openPartner(GameServer& server, const Request& request)
{
    enum { NoPartner = -1, NoCrystals = -2, Already = -3, NotLearned = -4 };
    Value skill = find(hero(server, request.number(1))["Skills"], "SkillId", request.number(0));
    // The partner's class is used both as text, for the list of opened partners, and as a number,
    // to find the hero.
    std::string role = request.field(3), open = skill["OpenRoleIdArr"].toText();
    auto refuse = [&](int status) { server.push(11133, status); };
    if (!skill["HandsLv"].toInt()) return refuse(NotLearned);
    if (heroOfClass(server, request.number(3)).isAbsent()) return refuse(NoPartner);
    // The commas on both sides make whole numbers match: class 1 isn't found in "11,12".
    if (("," + open + ",").find("," + role + ",") != open.npos) return refuse(Already);
    // The price is quoted only after the refusals, so a quote means that the partner can be
    // opened.
    if (request.number(2)) return server.push(11133, kPartnerPrice);
    if (!spend(server, "Money", kPartnerPrice)) return refuse(NoCrystals);
    // The first partner stands alone, later ones follow a comma: "3", then "3,5".
    skill.set("OpenRoleIdArr", open.empty() ? role : open + "," + role);
    server.push(11133, Done);
}

const Answers skills{
    {11100, show},       {11101, learn},      {11105, listMaterials}, {11106, tellPoints},  {11107, buyPoints},
    {11130, showCombos}, {11131, raiseCombo}, {11133, openPartner},   {20024, listLearned},
};

} // namespace

// True if the next raise() of this skill would be a breakthrough and the stones for it are there.
bool mayBreakThrough(GameServer& server, const Value& skill)
{
    return skill["IsUp"].toBool() && owned(server, GoodsId::RefiningStone) >= materials(skill);
}
