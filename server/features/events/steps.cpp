// Rewards that are paid once: for levels, power, cards, top-ups and cleared stages, and each month for the place in the
// ranking.
#include "server/features/events/Hub.h"

namespace
{

using namespace events;

// Pays rewards for reaching a number, for cleared stages and for the monthly ranking. Four kinds
// of steps share their handlers: the request code selects an entry of kSteps, which names the
// table, the fields and the function that gives the player's number. Showing, claiming and the
// hub's marks all compare that number with the rows and use the same names for what is taken.
// Stages and the ranking have handlers of their own, but keep their marks in the same way.
int power(GameServer& server) { return card(server, server.player["UserId"].toInt())["Power"].toInt(); }
int cards(GameServer& server) { return featureState(server, "Cards").size(); }
int paid(GameServer& server) { return featureState(server, "Events")["Paid"].toInt(); }

// The codes in show and claim both select the entry and serve as the codes of the answers. The
// table's name in data is also part of the marks, so renaming a table would make claimed rewards
// claimable again.
struct Steps {
    int show, claim;
    const char *data, *list, *key, *own; // own: the name under which the player's number is sent
    int (*has)(GameServer&);
};
// The positions matter: the activities at the end refer to them as waits<0> to waits<3>.
constexpr Steps kSteps[] = {
    {12605, 12606, "levelGifts", "UserLvList", "UserLv", "", level},
    {12615, 12616, "powerGifts", "PowerList", "Power", "", power},
    {12617, 12618, "cardGifts", "Card_ChipList", "Num", "Card_ChipNum", cards},
    {12628, 12629, "payGifts", "PayList", "PayNum", "NowPayNum", paid},
};

const Steps& stepsOf(int code)
{
    for (const Steps& steps : kSteps)
        if (steps.show == code || steps.claim == code) return steps;
    return kSteps[0];
}

std::string mark(const Steps& steps, const Value& row)
{
    // Gives, for instance, "levelGifts 10". The mark holds the required number, not the row's
    // place, so rows can be moved but a changed number makes a new reward.
    return std::string(steps.data) + " " + row[steps.key].toText();
}

void showSteps(GameServer& server, const Request& request)
{
    const Steps& steps = stepsOf(request.code);
    int has = steps.has(server);
    Value list = Value::list(), answer = period({});
    for (const Value& row : server.data(steps.data)) {
        // Taken comes before reached in the status, so a claimed reward stays claimed even if the
        // player's number falls later.
        bool taken = isTaken(server, mark(steps, row)), isReached = has >= row[steps.key].toInt();
        list.push(row.copy());
        list.back().merge(Value::record({{"IsReceive", taken},
                                         {"Status", taken       ? 2
                                                    : isReached ? 1
                                                                : 0},
                                         {"GoodsList", goodsOf(server, row["GoodsList"])}}));
    }
    answer.set(steps.list, list);
    // An empty name means that the number is not sent.
    if (*steps.own) answer.set(steps.own, has);
    server.push(steps.show, answer);
}

void claimStep(GameServer& server, const Request& request)
{
    const Steps& steps = stepsOf(request.code);
    // The client names a step by its required number. If there is none, isReached is false and
    // claim refuses without marking.
    Value row = find(server.data(steps.data), steps.key, request.number(1));
    bool isReached = row.isRecord() && steps.has(server) >= row[steps.key].toInt();
    if (claim(server, steps.claim, mark(steps, row), isReached, row[steps.key])) gain(server, row["GoodsList"]);
}

// The hub takes plain function pointers, which carry no data, so the entry is a template argument
// and each kind gets a function of its own.
template <int steps> bool waits(GameServer& server)
{
    int has = kSteps[steps].has(server);
    for (const Value& row : server.data(kSteps[steps].data))
        if (has >= row[kSteps[steps].key].toInt() && !isTaken(server, mark(kSteps[steps], row))) return true;
    return false;
}

// Cleared stages ----------------------------------------------------------------------------------

std::string passMark(int street) { return "pass " + std::to_string(street); }

void showPasses(GameServer& server, const Request&)
{
    enum { Closed = 0, Cleared = 1, Claimed = 2, Open = 4 };
    Value list = Value::list();
    for (const Value& row : server.data("passGifts")) {
        int street = row["CityStreetId"].toInt();
        // The first match wins: a claimed stage also has stars, so Claimed must be tested before
        // Cleared, and Open comes last.
        int status = isTaken(server, passMark(street)) ? Claimed
                     : stars(server, street)           ? Cleared
                     : isStageOpen(server, street)     ? Open
                                                       : Closed;
        list.push(row.copy());
        list.back().merge(Value::record({{"Status", status}, {"GoodsList", goodsOf(server, row["GoodsList"])}}));
    }
    server.push(12611, period({{"StreetList", list}}));
}

void claimPass(GameServer& server, const Request& request)
{
    int street = request.number(1);
    Value row = find(server.data("passGifts"), "CityStreetId", street);
    // A stage counts as cleared with at least one star.
    if (claim(server, 12612, passMark(street), row.isRecord() && stars(server, street), street))
        gain(server, row["GoodsList"]);
}

bool hasPass(GameServer& server)
{
    for (const Value& row : server.data("passGifts"))
        if (stars(server, row["CityStreetId"].toInt()) && !isTaken(server, passMark(row["CityStreetId"].toInt())))
            return true;
    return false;
}

// The ranking -------------------------------------------------------------------------------------

constexpr int kLastRewarded = 100;

// The month in the mark makes the reward claimable once in each month, with no need to delete old
// marks.
std::string rankMark() { return "rank " + thisMonth(); }

int powerRank(GameServer& server)
{
    int rank = 1, own = power(server);
    // Only stronger players push the rank down, so equals share the better place: with 700 against
    // 900, 700 and 500 the rank is 2.
    for (const Value& other : people(server)) rank += other["Power"].toInt() > own;
    return rank;
}

void showRanking(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& row : server.data("rankGifts")) {
        list.push(row.copy());
        list.back().set("GoodsList", goodsOf(server, row["GoodsList"]));
    }
    int rank = powerRank(server);
    bool isPaid = isTaken(server, rankMark());
    // Both ranks are the present one; no earlier rank is stored.
    server.push(12613, period({{"NowRank", rank}, {"OldRank", rank}, {"IsRank", isPaid}, {"RankList", list}}));
}

void claimRank(GameServer& server, const Request&)
{
    int rank = powerRank(server);
    if (isTaken(server, rankMark())) return; // repeated after a lost connection
    // The first row that fits is paid, so the table must be sorted by rising MaxRank. With limits
    // of 10 and 50, rank 7 gets the first row and rank 30 the second. The mark is set before the
    // goods are given.
    for (const Value& row : server.data("rankGifts"))
        if (rank <= row["MaxRank"].toInt()) return markTaken(server, rankMark()), gain(server, row["GoodsList"]);
    showMessage(server, "尚未进入奖励名次");
}

// The limit must agree with the largest MaxRank in the table, or the hub's mark and claimRank
// would disagree. The mark is tested first, which saves going through all players once the reward
// is taken.
bool rankWaits(GameServer& server) { return !isTaken(server, rankMark()) && powerRank(server) <= kLastRewarded; }

const Activity stages{3, hasPass}, ranking{4, rankWaits}, levels{5, waits<0>}, powers{6, waits<1>}, albums{7, waits<2>},
    payments{16, waits<3>};
const Answers steps{{12605, showSteps},   {12606, claimStep}, {12611, showPasses}, {12612, claimPass},
                    {12613, showRanking}, {12614, claimRank}, {12615, showSteps},  {12616, claimStep},
                    {12617, showSteps},   {12618, claimStep}, {12628, showSteps},  {12629, claimStep}};

} // namespace
