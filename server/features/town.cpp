// Streets and the figures in them.
#include "server/Features.h"

#include "platform/time/Timer.h"

namespace
{

int street(GameServer& server) { return server.player["CityStreetId"].toInt(); }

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

std::string petName(GameServer& server, int sort)
{
    return find(server.data("pets"), "PetSortId", sort)["Name"].text();
}

/// The player's figures in the street: the pet and the captain, outside the towns also the partners.
Value team(GameServer& server)
{
    bool outside = isOutside(server);
    Value list = Value::list();
    int x = streetState(server)["X"].toInt(), user = server.player["UserId"].toInt();
    if (Value pet = find(featureState(server, "Pets"), "Status", 1); pet.isRecord())
        list.push(petWalker(pet, petName(server, pet["PetSortId"].toInt()), user, x));
    for (const Value& hero : outside ? teamOutside(server) : server.player["RoleList"])
        if (bool leads = hero["IsHead"].toBool(); leads || outside) list.push(walker(hero, user, leads ? x : x - 80));
    return list;
}

void showTeam(GameServer& server)
{
    Value here = team(server);
    streetState(server).set("Team", here);
    server.push(10600, here);
}

/// Begins the street's fight after some seconds.
void beginFight(GameServer& server, double breath = 1.5)
{
    streetState(server).set("Called", true);
    later(server, breath, [&server, here = street(server)] {
        if (here == street(server)) server.push(10655, here);
    });
}

/// Calls the client to the fight again if it hasn't begun.
const OnReturn calledAgain{[](GameServer& server) {
    if (streetState(server)["Called"].toBool()) beginFight(server);
}};

void beginTrial(GameServer& server)
{
    if (outing(server)["Trial"] != Value(street(server))) return;
    outing(server).remove("Trial");
    beginFight(server);
}

/// Whether a fight of the stage begins in this street: it has one, and nobody was beaten here yet.
bool isFightNext(GameServer& server)
{
    return server.row("SELECT NeedPH FROM citystreet WHERE Id = :id", {{"id", street(server)}})["NeedPH"].toInt() > 0 &&
           beatenHere(server).empty();
}

/// Whether this is the last street of a stage. Only its own fight ends with the stage's report, not one with a single
/// monster.
bool isLastOfStage(GameServer& server)
{
    return server.row("SELECT IsLast FROM citystreet WHERE Id = :id", {{"id", street(server)}})["IsLast"].toBool();
}

/// Puts a demon into the streets of won stages until the player has beaten one that day.
void showInvader(GameServer& server, const Value& gone)
{
    constexpr int kFromLv = 12, kInvader = 9002, kStatue = 105;
    int stage = stageOf(server, street(server));
    bool isFree =
        server.player["UserLv"].toInt() >= kFromLv && stars(server, stage) && !isEliteRun(server, street(server));
    if (gone.empty() || !isFree || timesDoneToday(server, Deed::DemonsBeaten)) return;
    Value where = place(server, gone[0]["Id"].toInt());
    server.push(10612, Value::list({Value::record({{"StreetId", street(server)},
                                                   {"Id", kInvader},
                                                   {"ResId", kStatue},
                                                   {"ResSortId", 13},
                                                   {"MapX", where["MapX"]},
                                                   {"MapY", where["MapY"]},
                                                   {"NpcName", "游荡石像"}})}));
}

void arrive(GameServer& server, int x, bool isBack = false)
{
    if (!isOutside(server)) server.memory.set("home", street(server));
    server.memory.set("stay", Value::record({{"X", x}}));
    server.push(10601, taskMarks(server));
    showTeam(server);
    if (!isOutside(server)) startOuting(server);
    Value gone = beatenHere(server);
    if (!gone.empty()) server.push(10602, gone);
    showInvader(server, gone);
    constexpr double kArrived = 2;
    later(server, kArrived, [&server] { tellAchieved(server); });
    beginTrial(server);
    if (isBack && server.player.has("Heard")) return; // the talk that led to the fight goes on first
    if (!isOutside(server) || !gone.empty())          // otherwise enemies come soon
        startNextLesson(server, isOutside(server), isBack);
}

/// Ends the last fight. Without a street the player stays where he is.
void moveTo(GameServer& server, const Value& streetId)
{
    bool isInStage = fight(server)["Street"].toInt();
    if (isFighting(server) && !isInStage) pickTeam(server, {}); // the team was for that fight
    fight(server).set("IsOn", false);
    if (streetId.toInt()) server.player.set("CityStreetId", streetId);
}

/// Where the player stands after a login or a fight: in a town where there is room, outside near the entrance, but so
/// far from it that a short push doesn't lead him out of the stage.
int arrivalPlace(GameServer& server)
{
    static const std::map<int, int> kPlaces{{1, 700}, {3, 890}, {5, 830}, {21, 840}};
    if (isOutside(server))
        return server
            .row("SELECT min(MapX) + 200 AS X FROM citylayout WHERE CityStreetId = :id AND SendCityStreetId > 0",
                 {{"id", street(server)}})["X"]
            .toInt();
    auto place = kPlaces.find(street(server));
    return place == kPlaces.end() ? 590 : place->second;
}

/// Called when the player has walked through an exit; without one he comes from a fight or has just signed in.
void enterStreet(GameServer& server, const Request& request)
{
    Value exit = place(server, request.number(0));
    int x = place(server, exit["SendCityLayoutId"].toInt())["MapX"].toInt();
    moveTo(server, exit["SendCityStreetId"]);
    bool isAwake = !server.memory.has("stay"); // he has just signed in
    bool fights = (exit.isRecord() || (isAwake && isLastOfStage(server))) && isFightNext(server);
    arrive(server, x ? x : arrivalPlace(server), exit.isAbsent());
    if (fights) isAwake ? beginFight(server, 0) : beginFight(server); // after a login during the loading bar
}

/// Moves the player into an exit, or beside another figure.
void jump(GameServer& server, const Request& request)
{
    Value goal = place(server, request.number(0));
    moveTo(server, goal["CityStreetId"]);
    if (roleOfTrial(server, street(server))) payFight(server, street(server)); // sets the team, too
    arrive(server, goal["MapX"].toInt() + (goal["SendCityStreetId"].toInt() ? 0 : 70));
}

void showTeamAgain(GameServer& server, const Request&) { showTeam(server); }

void leaveDungeon(GameServer& server, const Request&)
{
    server.push(10609,
                server.row("SELECT c.CityLayoutId AS Id FROM chapter c, citystreet s WHERE s.ChapterId = c.Id AND "
                           "s.Id = :home",
                           {{"home", homeStreet(server)}})["Id"]);
}

void remember(GameServer& server, const Request& request) { streetState(server).set("X", request.number(0)); }

// Other players -----------------------------------------------------------------------------------

/// Where other players stand in the streets of the town: apart from its figures and from where the player arrives.
/// There is one place more than players.
const std::map<int, std::vector<int>> kStands{
    {1, {475, 1085, 1390, 1757}}, {3, {470, 1060, 1330, 1660}}, {5, {470, 1100, 1430, 1735}}};
/// The client puts a new player this many px to the right of his X, and a walker twice as many ahead of it.
constexpr int kAhead = 20;

/// The other players in this street, each with his place.
Value strollers(GameServer& server)
{
    Value here = Value::list();
    for (const Value& other : people(server)) {
        if (other["StreetId"].toInt() != street(server) || !other["Online"].toBool()) continue;
        if (!other.has("MapX")) other.set("MapX", kStands.at(street(server))[size_t(here.size())]);
        here.push(other);
    }
    return here;
}

/// One of the other players walks to the free place.
void stroll(GameServer& server)
{
    int turn = server.memory["turn"].toInt() + 1;
    server.memory.set("turn", turn);
    if (Value here = strollers(server); turn % 2 == 0 && !here.empty()) {
        const Value& other = here[turn / 2 % here.size()];
        for (int place : kStands.at(street(server))) {
            if (find(here, "MapX", place).isRecord()) continue;
            int side = place > other["MapX"].toInt() ? 1 : -1, x = place - side * 2 * kAhead;
            other.set("MapX", place);
            server.push(10699, Value::list({Value::record({{"HeroId", other["Heroes"][0]["Id"]}, {"X", x}})}));
            break;
        }
    }
    if (turn % 30 == 5 && !isFighting(server)) // the news bar would cover the fight's counters
        server.push(20100, server.data("news")[turn / 30 % server.data("news").size()]);
}

/// Calls stroll() every two seconds until the next login.
void keepStrolling(GameServer& server)
{
    after(&server, 2s, [&server, login = server.memory] {
        if (!(server.memory == login)) return;
        stroll(server);
        keepStrolling(server);
    });
}

void showOthers(GameServer& server, const Request&)
{
    Value list = Value::list(), pets = Value::list();
    for (const Value& other : strollers(server)) {
        int user = other["UserId"].toInt(), x = other["MapX"].toInt() - kAhead, pet = other["PetSortId"].toInt();
        list.push(walker(other["Heroes"][0], user, x));
        if (pet)
            pets.push(
                petWalker(Value::record({{"Id", user * 10 + 9}, {"PetSortId", pet}}), petName(server, pet), user, x));
    }
    // The client shows only the first looks in a list; players come before pets.
    for (const Value& pet : pets) list.push(pet);
    if (!list.empty()) server.push(10600, list);
    if (server.memory.has("turn")) return;
    server.memory.set("turn", 0);
    keepStrolling(server);
}

const Answers town{
    {10600, showTeamAgain}, {10601, enterStreet},  {10609, jump},
    {10615, showOthers},    {10652, leaveDungeon}, {10699, remember},
};

} // namespace

Value place(GameServer& server, int id) { return server.row("SELECT * FROM citylayout WHERE Id = :id", {{"id", id}}); }

int homeStreet(GameServer& server)
{
    if (int street = server.memory["home"].toInt()) return street;
    constexpr const char* kTown = // the one of the chapter, else of the first chapter
        "SELECT s.Id FROM chapter c, citylayout l, citystreet s WHERE l.Id = c.CityLayoutId AND s.Id = l.CityStreetId "
        "AND NOT s.IsOut AND c.Id IN (1, (SELECT ChapterId FROM citystreet WHERE Id = :street)) ORDER BY c.Id DESC";
    return server.row(kTown, {{"street", street(server)}})["Id"].toInt();
}

bool isOutside(GameServer& server)
{
    return server.row("SELECT IsOut FROM citystreet WHERE Id = :id", {{"id", street(server)}})["IsOut"].toBool();
}

bool isAtHome(GameServer& server) { return server.memory["home"] == Value(street(server)); }

Value streetState(GameServer& server)
{
    if (!server.memory.has("stay")) server.memory.set("stay", Value::record());
    return server.memory["stay"];
}

bool isFighting(GameServer& server) { return fight(server)["IsOn"].toBool(); }

void showInStreet(GameServer& server)
{
    Value gone = Value::list();
    for (const Value& walker : streetState(server)["Team"])
        gone.push(Value::record({{"HeroId", walker["HeroId"]}, {"IsDel", true}}));
    if (!gone.empty()) server.push(10603, gone);
    showTeam(server);
}
