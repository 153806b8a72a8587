// The climbing tower: a fight for each floor, sweeps of those that were cleared.
#include "server/Features.h"

namespace
{

// Runs a climb whose progress lies in the player's "Tower" record, while fights, resets and bought
// resets are counted by the day. A floor takes three steps: begin() checks the heroes and grants
// the fight, the handler for its start counts the attempt, and ended() writes the result into the
// record. Sweeping and resetting change where the climb stands but leave Best as it is.
constexpr int kFloors = 100, kClimbsADay = 10, kResetPrice = 50, kResetsADay = 1;

/// {Now: the current floor, Best: the highest floor cleared, Dead: classes of the dead heroes}.
Value tower(GameServer& server)
{
    Value tower = featureState(server, "Tower");
    if (!tower.has("Now")) tower.merge(Value::record({{"Now", 1}, {"Best", 0}, {"Dead", Value::list()}}));
    return tower;
}

int count(GameServer& server, const char* what) { return today(server)[what].toInt(); }
// Whole division: VIP level 5 allows one purchase a day, and a level below 3 none.
int mostResets(GameServer& server) { return server.player["VipLv"].toInt() / 3; }

void show(GameServer& server, const Request&)
{
    Value now = tower(server);
    server.push(13200, Value::record({{"Layer", kFloors},
                                      {"NowLayer", now["Now"]},
                                      {"MaxLayer", now["Best"]},
                                      {"HitNum", std::max(0, kClimbsADay - count(server, "TowerFights"))},
                                      {"DelList", now["Dead"]},
                                      {"ChapterId", kTowerChapter},
                                      {"RefreshNum", count(server, "TowerBought")},
                                      {"MaxRefreshNum", mostResets(server)}}));
}

/// Begins the next floor, from the window or from the result of the last one. An attempt begins in the window and lasts
/// until the heroes lose or go home.
void begin(GameServer& server, const Request& request)
{
    enum { NoHeroes = -1, DeadHero = -2, AtTheTop = -3, OverLimit = -4 };
    Value now = tower(server), ids = Value::list();
    // Taken from Best, not Now, so a reset doesn't bring back old fights: with Best at 7 the next
    // one is floor 8, even if Now is 1.
    int floor = now["Best"].toInt() + 1;
    for (auto& id : split(request.field(0), ","))
        if (Value chosen = hero(server, Value(id).toInt()); chosen.isRecord()) ids.push(chosen["RoleId"]);
    if (ids.empty()) return server.push(request.code, NoHeroes);
    // One dead hero is enough to refuse the whole team.
    for (const Value& role : ids)
        if (now["Dead"].indexOf(role) >= 0) return server.push(request.code, DeadHero);
    if (floor > kFloors) return server.push(request.code, AtTheTop);
    bool isAttempt = request.code == 13204;
    if (isAttempt && count(server, "TowerFights") >= kClimbsADay) return server.push(request.code, OverLimit);
    // Stored before the fight is granted, since ended() needs Team and the start handler needs
    // IsAttempt.
    now.merge(Value::record({{"Team", ids}, {"IsAttempt", isAttempt}}));
    int fight = BattleKind::Tower * 100 + floor % 100; // ids have two digits for the floor
    grantFight(server, fight, Value::record({{"Team", ids}}));
    server.push(request.code, fight);
}

void ended(GameServer& server, int floor, bool won)
{
    Value now = tower(server);
    if (!won) {
        // The whole team is lost, and begin() refuses these heroes until reset() empties the list.
        for (const Value& role : now["Team"]) now["Dead"].push(role);
        return;
    }
    now.set("Best", std::max(floor, now["Best"].toInt()));
    now.set("Now", now["Best"].toInt() + 1);
    reached(server, TaskSort::ID_46_Trial, 0, floor);
}

void sweep(GameServer& server, const Request&)
{
    Value now = tower(server), report = Value::list(), gains = Value::list();
    int best = now["Best"].toInt();
    // Pays only while Now is 1. With Best at 3 it pays floors 1 to 3 and moves Now to 4, so a
    // second sweep reports an empty list until the next reset.
    if (now["Now"].toInt() == 1)
        for (int floor = 1; floor <= best; ++floor) {
            Value goods = floorGoods(server, kTowerChapter, floor);
            report.push(Value::record({{"Layer", floor}, {"GoodsList", goods}}));
            for (const Value& item : goods) gains.push(item);
        }
    now.set("Now", best + 1);
    server.push(13202, report);
    gain(server, gains, Told::Silently);
}

void reset(GameServer& server, const Request&)
{
    enum { Done = 0, AtTheFoot = -1, OverLimit = -2 };
    Value now = tower(server);
    // A hero lost on the first floor is reason enough for a reset, even if Now is still 1.
    if (now["Now"].toInt() <= 1 && now["Dead"].empty()) return server.push(13203, AtTheFoot);
    // Each purchase raises today's limit by one: after one purchase, two resets are possible.
    if (count(server, "TowerResets") >= kResetsADay + count(server, "TowerBought"))
        return server.push(13203, OverLimit);
    countToday(server, "TowerResets");
    now.merge(Value::record({{"Now", 1}, {"Dead", Value::list()}}));
    server.push(13203, Done);
}

void buyReset(GameServer& server, const Request& request)
{
    enum { Done = 0, NoCrystals = -1, OverLimit = -2 };
    int bought = count(server, "TowerBought");
    if (bought >= mostResets(server)) return server.push(13201, OverLimit);
    // A number other than 0 only asks for the price, and nothing is spent.
    if (request.number(0)) return server.push(13201, kResetPrice);
    if (!spend(server, "Money", kResetPrice)) return server.push(13201, NoCrystals);
    countToday(server, "TowerBought");
    server.push(13201, Done);
}

const FightBegin attempt{BattleKind::Tower, [](GameServer& server) {
                             // Floors begun from the result window leave IsAttempt false and cost
                             // no attempt.
                             if (tower(server)["IsAttempt"].toBool()) useAttempt(server, "TowerFights");
                         }};
const FightEnd end{BattleKind::Tower, ended};
const Answers answers{{13200, show}, {13201, buyReset}, {13202, sweep}, {13203, reset}, {13204, begin}, {19005, begin}};

} // namespace
