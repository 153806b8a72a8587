// The new-player guide: how far each player came, and what the first guide needs at its steps.
#include "data/GuideSteps.h"
#include "server/Tasks.h"

#include <algorithm>

namespace
{

namespace Sort = NewGuideSort;

/// Where the guide goes on after a new login; 0 when it is over.
int resumedStep(Peer& peer, int sort, int step)
{
    if (step <= 0) return 0;
    // The film and the first fight are played in one go, so are the gate and the way to the name.
    if (sort == Sort::Battle)
        for (int part : {guide::kNamed, guide::kRoad, guide::kTown, 1})
            if (step >= part) return part;
    // All others begin anew, at the first thing that they show in the town.
    return peer
        .row("SELECT min(Step) AS Step FROM newguide WHERE NewGuideSortId = :sort AND "
             "((IsShowStory AND Step = 1) OR (ControlName <> '' AND ControlArea IN (0, 1)))",
             {{"sort", sort}})["Step"]
        .toInt();
}

/// The lessons that have fights of their own, in the order of these.
constexpr int kFights[] = {Sort::Battle, Sort::BattlePart2, Sort::BattlePart3, Sort::BattlePart4, Sort::BattlePart5};

void beginFight(Peer& peer, int sort)
{
    auto number = std::ranges::find(kFights, sort) - kFights;
    if (number < std::ssize(kFights)) peer.push(20015, int(BattleKind::Guide * 100 + 1 + number));
}

void showGuard(Peer& peer)
{
    constexpr int kGuardId = 9001, kGuardRes = 204;
    peer.push(10612, Value::list({Value::record({{"StreetId", peer.player["CityStreetId"]},
                                                 {"Id", kGuardId},
                                                 {"ResId", kGuardRes},
                                                 {"ResSortId", 17},
                                                 {"MapX", 620},
                                                 {"MapY", 385},
                                                 {"NpcName", "守卫·小武"}})}));
}

/// The guide waits until the player rises. He does so once: after a lost answer, or when he left before he had a name
/// and comes by here again, he is only told.
void rise(Peer& peer)
{
    Value lessons = part(peer, "Lessons"), hero = captain(peer);
    if (lessons["HasRisen"].toBool()) return peer.push(20007, hero["RoleId"]);
    lessons.set("HasRisen", true);
    setLevel(peer, hero, hero["Lv"].toInt() + 1);
}

/// Once what the first task has brought has flown to its place, and if he hasn't told it by then.
void askName(Peer& peer)
{
    later(peer, 2, [&peer, row = peer.player["Step"]] {
        if (peer.player["Step"] == row) peer.push(20008, 0);
    });
}

/// Nobody learns to set gems without one, or to recast without the stones for what he wears by then.
void giveGem(Peer& peer)
{
    int gem = goodsWithPic(peer, "gem_atk_1");
    if (!owned(peer, gem)) gain(peer, Value::record({{"goods", gem}}));
}
void giveStones(Peer& peer)
{
    constexpr int kOnce = 2;
    for (int stone : {180, 181})
        if (owned(peer, stone) < kOnce) gain(peer, Value::record({{"goods", stone}, {"Num", kOnce}}));
}

template <int Number> void bringWave(Peer& peer) { sendWave(peer, Number); }

/// Nobody waits or pays in a lesson.
void cool(Peer& peer) { part(peer, "Cooling").set("End", 0); }

using enum guide::Brings;
constexpr std::pair<guide::Brings, void (*)(Peer& peer)> kBrings[] = {
    {Wave1, bringWave<1>}, {Wave2, bringWave<2>}, {Wave3, bringWave<3>}, {Partners, sendPartners},
    {Guard, showGuard},    {Level, rise},         {Name, askName},       {Cooling, cool},
    {Stones, giveStones},  {Gem, giveGem},        {Power, givePower},
};

/// The row has been reached.
void bring(Peer& peer, int sort, int step)
{
    for (const guide::Step& row : guide::kSteps)
        for (auto [what, act] : kBrings)
            if (row.sort == sort && row.number == step && row.more.brings == what) act(peer);
}

/// There is more to see than how the window closes.
bool goesOn(Peer& peer, int sort, int step)
{
    return step > 0 && peer.row("SELECT Step FROM newguide WHERE NewGuideSortId = :sort AND Step >= :step AND "
                                "ControlName <> 'closeBt' AND (IsShowTipk OR IsShowStory)",
                                {{"sort", sort}, {"step", step}})
                           .isRecord();
}

void end(Peer& peer, int sort)
{
    part(peer, "Lessons").set(std::to_string(sort), true);
    hasLearned(peer);
    peer.player.set("Step", 0);
    peer.player.set("NewGuideSortId", 0);
}

/// The first save after a login only tells that the guide is there. After a line that broke it tells where: what that
/// row has brought may have gone down with it.
void save(Peer& peer, const Request& request)
{
    int step = request.number(0), sort = request.number(1);
    bool isThere = request.field(2) == "true", isBack = isThere && peer.memory["isBack"].toBool();
    if (isThere && step <= guide::kFight) {
        bool isBeyond = sort == Sort::Battle && resumedStep(peer, sort, peer.player["Step"].toInt()) > 1;
        return isBeyond ? void() : beginFight(peer, sort);
    }
    int now = peer.player["NewGuideSortId"].toInt(), reached = sort == now ? peer.player["Step"].toInt() : 0;
    if (sort == Sort::Battle && now != sort) return;                      // a new name later on is no lesson
    if (step && (step < reached || (step == reached && !isBack))) return; // said again over a new line
    peer.memory.remove("isBack");
    peer.player.set("Step", step);
    peer.player.set("NewGuideSortId", sort);
    if (!goesOn(peer, sort, step)) end(peer, sort);
    bring(peer, sort, step);
}

const UserInfoPart resumed{[](Peer& peer, const Value& info) {
    int sort = info["NewGuideSortId"].toInt();
    peer.player.set("Step", isStillDue(peer, sort) ? resumedStep(peer, sort, info["Step"].toInt()) : 0);
    info.set("Step", peer.player["Step"]);
}};
/// Who has learned something in a fight gets a little for it.
const FightEnd taught{BattleKind::Guide, [](Peer& peer, int number, bool won) {
                          if (number < 2 || number > std::ssize(kFights) || !won) return;
                          end(peer, kFights[number - 1]);
                          int lv = peer.player["UserLv"].toInt();
                          fightReport(peer).merge(Value::record({{"Exp", 10 * lv}, {"GameMoney", 50 * lv}}));
                      }};
const OnReturn returned{[](Peer& peer) { peer.memory.set("isBack", true); }};
const Answers lessons{{20013, save}};

} // namespace
