// The climbing tower: a fight for each floor, sweeps of those that were cleared.
#include "server/Tasks.h"

namespace
{

constexpr int kFloors = 100, kFightsADay = 10, kResetPrice = 50, kResetsADay = 1;

/// {Now: the current floor, Best: the highest floor cleared, Dead: classes of the dead heroes}.
Value tower(Peer& peer)
{
    Value tower = part(peer, "Tower");
    if (!tower.has("Now")) tower.merge(Value::record({{"Now", 1}, {"Best", 0}, {"Dead", Value::list()}}));
    return tower;
}

int count(Peer& peer, const char* what) { return today(peer)[what].toInt(); }
int mostResets(Peer& peer) { return peer.player["VipLv"].toInt() / 3; }

void show(Peer& peer, const Request&)
{
    Value now = tower(peer);
    peer.push(13200, Value::record({{"Layer", kFloors},
                                    {"NowLayer", now["Now"]},
                                    {"MaxLayer", now["Best"]},
                                    {"HitNum", std::max(0, kFightsADay - count(peer, "TowerFights"))},
                                    {"DelList", now["Dead"]},
                                    {"ChapterId", kTowerChapter},
                                    {"RefreshNum", count(peer, "TowerBought")},
                                    {"MaxRefreshNum", mostResets(peer)}}));
}

/// Begins the next floor, from the window or from the result of the last one.
void begin(Peer& peer, const Request& request)
{
    enum { NoHeroes = -1, DeadHero = -2, NotOpen = -3 };
    Value now = tower(peer), ids = Value::list();
    int floor = now["Best"].toInt() + 1;
    for (auto& id : split(request.field(0), ","))
        if (Value chosen = hero(peer, Value(id).toInt()); chosen.isRecord()) ids.push(chosen["RoleId"]);
    if (ids.empty()) return peer.push(request.code, NoHeroes);
    for (const Value& role : ids)
        if (now["Dead"].indexOf(role) >= 0) return peer.push(request.code, DeadHero);
    if (floor > kFloors || count(peer, "TowerFights") >= kFightsADay) return peer.push(request.code, NotOpen);
    now.set("Team", ids);
    pickTeam(peer, ids);
    peer.push(request.code, BattleKind::Tower * 100 + floor % 100); // ids have two digits for the floor
}

void ended(Peer& peer, int floor, bool won)
{
    Value now = tower(peer);
    if (!won) {
        countToday(peer, "TowerFights");
        for (const Value& role : now["Team"]) now["Dead"].push(role);
        return;
    }
    now.set("Best", std::max(floor, now["Best"].toInt()));
    now.set("Now", now["Best"].toInt() + 1);
    reached(peer, TaskSort::ID_46_Trial, 0, floor);
}

void sweep(Peer& peer, const Request&)
{
    Value now = tower(peer), report = Value::list(), gains = Value::list();
    int best = now["Best"].toInt();
    if (now["Now"].toInt() == 1)
        for (int floor = 1; floor <= best; ++floor) {
            Value row =
                peer.row("SELECT GoodsArr_Down FROM chaptergoods_as WHERE ChapterId = :chapter AND Hard = :floor",
                         {{"chapter", kTowerChapter}, {"floor", floor}});
            Value goods = dropsOf(peer, row["GoodsArr_Down"].text());
            report.push(Value::record({{"Layer", floor}, {"GoodsList", goods}}));
            for (const Value& item : goods) gains.push(item);
        }
    now.set("Now", best + 1);
    peer.push(13202, report);
    gain(peer, gains, Told::Silently);
    show(peer, {});
}

void reset(Peer& peer, const Request&)
{
    enum { Done = 0, AtTheFoot = -1, OverLimit = -2 };
    Value now = tower(peer);
    if (now["Now"].toInt() <= 1 && now["Dead"].empty()) return peer.push(13203, AtTheFoot);
    if (count(peer, "TowerResets") >= kResetsADay + count(peer, "TowerBought")) return peer.push(13203, OverLimit);
    countToday(peer, "TowerResets");
    now.merge(Value::record({{"Now", 1}, {"Dead", Value::list()}}));
    peer.push(13203, Done);
    show(peer, {});
}

void buyReset(Peer& peer, const Request& request)
{
    enum { Done = 0, NoCrystals = -1, OverLimit = -2 };
    int bought = count(peer, "TowerBought");
    if (bought >= mostResets(peer)) return peer.push(13201, OverLimit);
    if (request.number(0)) return peer.push(13201, kResetPrice);
    if (!spend(peer, "Money", kResetPrice)) return peer.push(13201, NoCrystals);
    countToday(peer, "TowerBought");
    peer.push(13201, Done);
    show(peer, {});
}

const FightEnd end{BattleKind::Tower, ended};
const Answers answers{{13200, show}, {13201, buyReset}, {13202, sweep}, {13203, reset}, {13204, begin}, {19005, begin}};

} // namespace
