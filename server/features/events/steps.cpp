// Rewards that are paid once: for levels, power, cards, top-ups, cleared stages, and the place in the ranking.
#include "server/features/events/Hub.h"

namespace
{

using namespace events;

int power(Peer& peer) { return card(peer, peer.player["UserId"].toInt())["Power"].toInt(); }
int cards(Peer& peer) { return part(peer, "Cards").size(); }
int paid(Peer& peer) { return part(peer, "Events")["Paid"].toInt(); }

struct Steps {
    int show, claim;
    const char *data, *list, *key, *own; // own: the name under which the player's number is sent
    int (*has)(Peer&);
};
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
    return std::string(steps.data) + " " + row[steps.key].toText();
}

void showSteps(Peer& peer, const Request& request)
{
    const Steps& steps = stepsOf(request.code);
    int has = steps.has(peer);
    Value list = Value::list(), answer = period({});
    for (const Value& row : peer.data(steps.data)) {
        bool taken = isTaken(peer, mark(steps, row)), isReached = has >= row[steps.key].toInt();
        list.push(row.copy());
        list.back().merge(Value::record({{"IsReceive", taken},
                                         {"Status", taken       ? 2
                                                    : isReached ? 1
                                                                : 0},
                                         {"GoodsList", goodsOf(peer, row["GoodsList"])}}));
    }
    answer.set(steps.list, list);
    if (*steps.own) answer.set(steps.own, has);
    peer.push(steps.show, answer);
}

void claimStep(Peer& peer, const Request& request)
{
    const Steps& steps = stepsOf(request.code);
    Value row = find(peer.data(steps.data), steps.key, request.number(1));
    bool isReached = row.isRecord() && steps.has(peer) >= row[steps.key].toInt();
    if (claim(peer, steps.claim, mark(steps, row), isReached, row[steps.key])) gain(peer, row["GoodsList"]);
}

template <int steps> bool waits(Peer& peer)
{
    int has = kSteps[steps].has(peer);
    for (const Value& row : peer.data(kSteps[steps].data))
        if (has >= row[kSteps[steps].key].toInt() && !isTaken(peer, mark(kSteps[steps], row))) return true;
    return false;
}

// Cleared stages ----------------------------------------------------------------------------------

std::string passMark(int street) { return "pass " + std::to_string(street); }

void showPasses(Peer& peer, const Request&)
{
    enum { Closed = 0, Cleared = 1, Claimed = 2, Open = 4 };
    Value list = Value::list();
    for (const Value& row : peer.data("passGifts")) {
        int street = row["CityStreetId"].toInt();
        int status = isTaken(peer, passMark(street)) ? Claimed
                     : stars(peer, street)           ? Cleared
                     : isStageOpen(peer, street)     ? Open
                                                     : Closed;
        list.push(row.copy());
        list.back().merge(Value::record({{"Status", status}, {"GoodsList", goodsOf(peer, row["GoodsList"])}}));
    }
    peer.push(12611, period({{"StreetList", list}}));
}

void claimPass(Peer& peer, const Request& request)
{
    int street = request.number(1);
    Value row = find(peer.data("passGifts"), "CityStreetId", street);
    if (claim(peer, 12612, passMark(street), row.isRecord() && stars(peer, street), street))
        gain(peer, row["GoodsList"]);
}

bool hasPass(Peer& peer)
{
    for (const Value& row : peer.data("passGifts"))
        if (stars(peer, row["CityStreetId"].toInt()) && !isTaken(peer, passMark(row["CityStreetId"].toInt())))
            return true;
    return false;
}

// The ranking -------------------------------------------------------------------------------------

constexpr int kLastRewarded = 100;

int powerRank(Peer& peer)
{
    int rank = 1, own = power(peer);
    for (const Value& other : people(peer)) rank += other["Power"].toInt() > own;
    return rank;
}

void showRanking(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& row : peer.data("rankGifts")) {
        list.push(row.copy());
        list.back().set("GoodsList", goodsOf(peer, row["GoodsList"]));
    }
    int rank = powerRank(peer);
    peer.push(12613,
              period({{"NowRank", rank}, {"OldRank", rank}, {"IsRank", isTaken(peer, "rank")}, {"RankList", list}}));
}

void claimRank(Peer& peer, const Request&)
{
    int rank = powerRank(peer);
    if (isTaken(peer, "rank")) return say(peer, "该奖励已领取");
    for (const Value& row : peer.data("rankGifts"))
        if (rank <= row["MaxRank"].toInt()) return markTaken(peer, "rank"), gain(peer, row["GoodsList"]);
    say(peer, "尚未进入奖励名次");
}

bool rankWaits(Peer& peer) { return !isTaken(peer, "rank") && powerRank(peer) <= kLastRewarded; }

const Activity stages{3, hasPass}, ranking{4, rankWaits}, levels{5, waits<0>}, powers{6, waits<1>}, albums{7, waits<2>},
    payments{16, waits<3>};
const Answers steps{{12605, showSteps},   {12606, claimStep}, {12611, showPasses}, {12612, claimPass},
                    {12613, showRanking}, {12614, claimRank}, {12615, showSteps},  {12616, claimStep},
                    {12617, showSteps},   {12618, claimStep}, {12628, showSteps},  {12629, claimStep}};

} // namespace
