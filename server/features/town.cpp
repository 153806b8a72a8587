// Streets and the figures in them.
#include "server/Tasks.h"

#include "platform/time/Timer.h"

namespace
{

int street(Peer& peer) { return peer.player["CityStreetId"].toInt(); }

Value walker(const Value& hero, int user, int x)
{
    Value entry = Value::record(
        {{"UserId", user}, {"HeroId", hero["Id"]}, {"MapX", x}, {"RoleSpeed", 6}, {"Weight", 1}, {"ResSortId", 0}});
    for (const char* key : {"Id", "RoleId", "FashionId", "Name", "PetSortId", "IsPet", "IsHead"})
        entry.set(key, hero[key]);
    return entry;
}

Value petWalker(const Value& pet, const std::string& name, int user, int x)
{
    return walker(Value::record({{"Id", pet["Id"]},
                                 {"RoleId", 700 + pet["PetSortId"].toInt()},
                                 {"FashionId", 1},
                                 {"Name", name},
                                 {"PetSortId", pet["PetSortId"]},
                                 {"IsPet", true}}),
                  user, x);
}

std::string petName(Peer& peer, int sort) { return find(peer.data("pets"), "PetSortId", sort)["Name"].text(); }

/// The player's figures in the street: the captain and the pet, outside the towns also the partners.
Value team(Peer& peer)
{
    bool outside = isOutside(peer);
    Value list = Value::list();
    int x = stay(peer)["X"].toInt(), user = peer.player["UserId"].toInt();
    for (const Value& hero : outside ? teamOutside(peer) : peer.player["RoleList"])
        if (hero["IsHead"].toBool())
            list.insert(0, walker(hero, user, x));
        else if (outside)
            list.push(walker(hero, user, x - 80));
    if (Value pet = find(part(peer, "Pets"), "Status", 1); pet.isRecord())
        list.push(petWalker(pet, petName(peer, pet["PetSortId"].toInt()), user, x));
    return list;
}

void showTeam(Peer& peer)
{
    Value here = team(peer);
    stay(peer).set("Team", here);
    peer.push(10600, here);
}

/// Begins the street's fight after a moment.
void beginFight(Peer& peer)
{
    constexpr double kBreath = 1.5;
    stay(peer).set("Called", true);
    later(peer, kBreath, [&peer, here = street(peer)] {
        if (here == street(peer)) peer.push(10655, here);
    });
}

/// Calls the client to the fight again if it hasn't begun.
const OnReturn calledAgain{[](Peer& peer) {
    if (stay(peer)["Called"].toBool()) beginFight(peer);
}};

void beginTrial(Peer& peer)
{
    if (outing(peer)["Trial"] != Value(street(peer))) return;
    outing(peer).remove("Trial");
    beginFight(peer);
}

/// Whether a fight of the stage begins in this street: it has one, and nobody was beaten here yet.
bool isFightNext(Peer& peer)
{
    return peer.row("SELECT NeedPH FROM citystreet WHERE Id = :id", {{"id", street(peer)}})["NeedPH"].toInt() > 0 &&
           beatenHere(peer).empty();
}

/// Whether this is the last street of a stage. Only its own fight ends with the stage's report, not one with a single
/// monster.
bool isLastOfStage(Peer& peer)
{
    return peer.row("SELECT IsLast FROM citystreet WHERE Id = :id", {{"id", street(peer)}})["IsLast"].toBool();
}

/// Puts a demon into the streets of won stages until the player has beaten one that day.
void showInvader(Peer& peer, const Value& gone)
{
    constexpr int kFromLv = 12, kInvader = 9002, kStatue = 105;
    int stage =
        peer.row("SELECT GroupCityStreetId AS Id FROM citystreet WHERE Id = :id", {{"id", street(peer)}})["Id"].toInt();
    bool isFree = peer.player["UserLv"].toInt() >= kFromLv && stars(peer, stage) && !isEliteRun(peer, street(peer));
    if (gone.empty() || !isFree || doneToday(peer, Deed::DemonsBeaten)) return;
    Value where = place(peer, gone[0]["Id"].toInt());
    peer.push(10612, Value::list({Value::record({{"StreetId", street(peer)},
                                                 {"Id", kInvader},
                                                 {"ResId", kStatue},
                                                 {"ResSortId", 13},
                                                 {"MapX", where["MapX"]},
                                                 {"MapY", where["MapY"]},
                                                 {"NpcName", "游荡石像"}})}));
}

void arrive(Peer& peer, int x, bool isBack = false, bool fights = false)
{
    if (!isOutside(peer)) peer.memory.set("home", street(peer));
    peer.memory.set("stay", Value::record({{"X", x}}));
    fight(peer).set("IsOn", false);
    showTeam(peer);
    if (!fights) peer.push(10601, taskMarks(peer)); // before a fight it would end the auto-battle
    if (!isOutside(peer)) startOuting(peer);
    Value gone = beatenHere(peer);
    if (!gone.empty()) peer.push(10602, gone);
    showInvader(peer, gone);
    constexpr double kArrived = 2;
    later(peer, kArrived, [&peer] { tellAchieved(peer); });
    beginTrial(peer);
    if (isBack && peer.player.has("Heard")) return; // the talk that led to the fight goes on first
    if (!isOutside(peer) || !gone.empty()) teach(peer, isOutside(peer), isBack); // otherwise enemies come soon
}

void moveTo(Peer& peer, const Value& streetId)
{
    if (streetId.toInt()) peer.player.set("CityStreetId", streetId);
}

/// Where the player stands after a login or a fight: in a town where there is room, outside at the entrance.
int arrivalPlace(Peer& peer)
{
    static const std::map<int, int> kPlaces{{1, 700}, {3, 800}, {5, 880}, {21, 840}};
    if (isOutside(peer))
        return peer
            .row("SELECT min(MapX) AS X FROM citylayout WHERE CityStreetId = :id AND SendCityStreetId > 0",
                 {{"id", street(peer)}})["X"]
            .toInt();
    auto place = kPlaces.find(street(peer));
    return place == kPlaces.end() ? 590 : place->second;
}

/// Called when the player has walked through an exit; without one he comes from a fight or has just signed in.
void enterStreet(Peer& peer, const Request& request)
{
    Value exit = place(peer, request.number(0));
    int x = place(peer, exit["SendCityLayoutId"].toInt())["MapX"].toInt();
    moveTo(peer, exit["SendCityStreetId"]);
    bool isAwake = !peer.memory.has("stay"); // he has just signed in
    bool fights = (exit.isRecord() || (isAwake && isLastOfStage(peer))) && isFightNext(peer);
    arrive(peer, x ? x : arrivalPlace(peer), exit.isAbsent(), fights);
    if (fights) beginFight(peer);
}

/// Moves the player into an exit, or beside another figure.
void jump(Peer& peer, const Request& request)
{
    Value goal = place(peer, request.number(0));
    moveTo(peer, goal["CityStreetId"]);
    arrive(peer, goal["MapX"].toInt() + (goal["SendCityStreetId"].toInt() ? 0 : 70));
}

void showTeamAgain(Peer& peer, const Request&) { showTeam(peer); }

void leaveDungeon(Peer& peer, const Request&)
{
    peer.push(10609, peer.row("SELECT c.CityLayoutId AS Id FROM chapter c, citystreet s WHERE s.ChapterId = c.Id AND "
                              "s.Id = :home",
                              {{"home", homeStreet(peer)}})["Id"]);
}

void remember(Peer& peer, const Request& request) { stay(peer).set("X", request.number(0)); }

// Other players -----------------------------------------------------------------------------------

Value strollers(Peer& peer)
{
    Value here = Value::list();
    for (const Value& other : people(peer))
        if (other["StreetId"].toInt() == street(peer) && other["Online"].toBool()) here.push(other);
    return here;
}

/// Moves some of the other players a few steps from where they began.
void stroll(Peer& peer)
{
    int turn = peer.memory["turn"].toInt() + 1;
    peer.memory.set("turn", turn);
    Value moves = Value::list(), here = strollers(peer);
    for (int i = 0; i < here.size(); ++i)
        if ((turn + i) % 3 == 0)
            moves.push(Value::record({{"HeroId", here[i]["Heroes"][0]["Id"]},
                                      {"X", here[i]["MapX"].toInt() + (turn * 7 + i) % 5 * 30 - 60}}));
    if (!moves.empty()) peer.push(10699, moves);
    if (turn % 30 == 5 && !isFighting(peer)) // the news bar would cover the fight's counters
        peer.push(20100, peer.data("news")[turn / 30 % peer.data("news").size()]);
}

/// Calls stroll() every two seconds until the next login.
void keepStrolling(Peer& peer)
{
    after(&peer, 2s, [&peer, login = peer.memory] {
        if (!(peer.memory == login)) return;
        stroll(peer);
        keepStrolling(peer);
    });
}

void showOthers(Peer& peer, const Request&)
{
    Value list = Value::list(), pets = Value::list();
    for (const Value& other : strollers(peer)) {
        int user = other["UserId"].toInt(), x = other["MapX"].toInt(), pet = other["PetSortId"].toInt();
        list.push(walker(other["Heroes"][0], user, x));
        if (pet)
            pets.push(
                petWalker(Value::record({{"Id", user * 10 + 9}, {"PetSortId", pet}}), petName(peer, pet), user, x));
    }
    // The client shows only the first looks in a list; players come before pets.
    for (const Value& pet : pets) list.push(pet);
    if (!list.empty()) peer.push(10600, list);
    if (peer.memory.has("turn")) return;
    peer.memory.set("turn", 0);
    keepStrolling(peer);
}

const Answers town{
    {10600, showTeamAgain}, {10601, enterStreet},  {10609, jump},
    {10615, showOthers},    {10652, leaveDungeon}, {10699, remember},
};

} // namespace

Value place(Peer& peer, int id) { return peer.row("SELECT * FROM citylayout WHERE Id = :id", {{"id", id}}); }

int homeStreet(Peer& peer)
{
    if (int street = peer.memory["home"].toInt()) return street;
    constexpr const char* kTown = // the one of the chapter, else of the first chapter
        "SELECT s.Id FROM chapter c, citylayout l, citystreet s WHERE l.Id = c.CityLayoutId AND s.Id = l.CityStreetId "
        "AND NOT s.IsOut AND c.Id IN (1, (SELECT ChapterId FROM citystreet WHERE Id = :street)) ORDER BY c.Id DESC";
    return peer.row(kTown, {{"street", street(peer)}})["Id"].toInt();
}

bool isOutside(Peer& peer)
{
    return peer.row("SELECT IsOut FROM citystreet WHERE Id = :id", {{"id", street(peer)}})["IsOut"].toBool();
}

bool isAtHome(Peer& peer) { return peer.memory["home"] == Value(street(peer)); }

Value stay(Peer& peer)
{
    if (!peer.memory.has("stay")) peer.memory.set("stay", Value::record());
    return peer.memory["stay"];
}

bool isFighting(Peer& peer) { return fight(peer)["IsOn"].toBool(); }

void showInStreet(Peer& peer)
{
    Value gone = Value::list();
    for (const Value& walker : stay(peer)["Team"])
        gone.push(Value::record({{"HeroId", walker["HeroId"]}, {"IsDel", true}}));
    if (!gone.empty()) peer.push(10603, gone);
    showTeam(peer);
}
