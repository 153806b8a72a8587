// The new-player guide: the player's progress, and what the server does at some of its steps.
#include "data/GuideSteps.h"
#include "server/Features.h"

#include <algorithm>

namespace
{

namespace Sort = NewGuideSort;

constexpr int kName = 47; ///< the row of the first guide at which the team gets its name

/// The lessons with fights of their own, in the order of the fights' numbers.
constexpr int kFights[] = {Sort::Battle, Sort::BattlePart2, Sort::BattlePart3, Sort::BattlePart4, Sort::BattlePart5};

void beginFight(GameServer& server, int sort)
{
    auto number = std::ranges::find(kFights, sort) - kFights;
    if (number < std::ssize(kFights)) server.push(20015, int(BattleKind::Guide * 100 + 1 + number));
}

void showGuard(GameServer& server)
{
    constexpr int kGuardId = 9001, kGuardRes = 204;
    server.push(10612, Value::list({Value::record({{"StreetId", server.player["CityStreetId"]},
                                                   {"Id", kGuardId},
                                                   {"ResId", kGuardRes},
                                                   {"ResSortId", 17},
                                                   {"MapX", 620},
                                                   {"MapY", 385},
                                                   {"NpcName", "守卫·小武"}})}));
}

/// The guide waits here for the captain's new level. He gets it only once; if the step is repeated, only the message is
/// sent again.
void rise(GameServer& server)
{
    Value lessons = featureState(server, "Lessons"), hero = captain(server);
    if (lessons["HasRisen"].toBool()) return server.push(20007, hero["RoleId"]);
    lessons.set("HasRisen", true);
    setLevel(server, hero, hero["Lv"].toInt() + 1);
}

/// Asks for a name after two seconds, when the reward of the first task has flown to its place, unless the guide has
/// already gone on.
void askName(GameServer& server)
{
    later(server, 2, [&server, row = server.player["Step"]] {
        if (server.player["Step"] == row) server.push(20008, 0);
    });
}

/// The lessons about setting gems and recasting need a gem and stones: give them to a player who has none.
void giveGem(GameServer& server)
{
    int gem = goodsWithPic(server, "gem_atk_1");
    if (!owned(server, gem)) gain(server, Value::record({{"goods", gem}}));
}
void giveStones(GameServer& server)
{
    constexpr int kOnce = 2, kFirst = GoodsId::FirstRecastStone;
    for (int stone : {kFirst, kFirst + 1})
        if (owned(server, stone) < kOnce) gain(server, Value::record({{"goods", stone}, {"Num", kOnce}}));
}

template <int Number> void bringWave(GameServer& server) { sendWave(server, Number); }

/// Ends the cooling of equipment, so that nobody has to wait or pay in a lesson.
void cool(GameServer& server) { featureState(server, "Cooling").set("End", 0); }

using enum guide::Brings;
constexpr std::pair<guide::Brings, void (*)(GameServer& server)> kBrings[] = {
    {Wave1, bringWave<1>}, {Wave2, bringWave<2>}, {Wave3, bringWave<3>}, {Partners, sendPartners},
    {Guard, showGuard},    {Level, rise},         {Name, askName},       {Cooling, cool},
    {Stones, giveStones},  {Gem, giveGem},        {Power, givePower},
};

/// Does what the guide needs at this row. The client may report a row some time before it shows it, and then again:
/// only what the player may have used up or sold meanwhile is brought twice.
void bring(GameServer& server, int sort, int step, bool isAgain)
{
    for (const guide::Step& row : guide::kSteps)
        for (auto [what, act] : kBrings)
            if (row.sort == sort && row.number == step && row.more.brings == what && (!isAgain || what >= Cooling))
                act(server);
}

/// Whether the row is the last one, or none.
bool isOver(GameServer& server, int sort, int step)
{
    return server
               .row("SELECT NextStep FROM newguide WHERE NewGuideSortId = :sort AND Step = :step",
                    {{"sort", sort}, {"step", step}})["NextStep"]
               .toInt() <= 0;
}

/// The client reports the row that the guide has reached. It is kept as it is and named again at the next login: where
/// a lesson goes on, and whether it is over, is the client's business. The first report after a login only says that
/// the guide is ready. After a reconnect it says where the guide is: what the server sent for that row may be lost and
/// is sent again.
void save(GameServer& server, const Request& request)
{
    int step = request.number(0), sort = request.number(1);
    bool isThere = request.field(2) == "true", isBack = isThere && server.memory["isBack"].toBool();
    if (isThere && step <= guide::kFight) return beginFight(server, sort);
    bool isAgain = !isBack && sort == server.player["NewGuideSortId"].toInt() && step == server.player["Step"].toInt();
    server.memory.remove("isBack");
    server.player.set("Step", step);
    server.player.set("NewGuideSortId", sort);
    if (isOver(server, sort, step)) featureState(server, "Lessons").set(std::to_string(sort), true);
    beginLessonPause(server);
    bring(server, sort, step, isAgain);
}

/// Who left the game instead of naming his team is asked again.
const UserInfoPart unnamed{[](GameServer& server, const Value& info) {
    bool isAsked = server.player["NewGuideSortId"].toInt() == Sort::Battle && server.player["Step"].toInt() >= kName;
    info.set("IsUpdateName", isAsked && server.player["UserName"] == server.data("beginner")["UserName"]);
}};
/// The reward for a lesson that was a fight.
const FightEnd taught{BattleKind::Guide, [](GameServer& server, int number, bool won) {
                          if (number < 2 || number > std::ssize(kFights) || !won) return;
                          int lv = server.player["UserLv"].toInt();
                          fightReport(server).merge(Value::record({{"Exp", 10 * lv}, {"GameMoney", 50 * lv}}));
                      }};
const OnReturn returned{[](GameServer& server) { server.memory.set("isBack", true); }};
const Answers lessons{{20013, save}};

} // namespace
