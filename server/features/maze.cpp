// Mazes: a board of 9 by 5 cells with events that happen once.
#include "server/State.h"

namespace
{

constexpr int kWide = 9, kCells = 45, kSteps = 20, kMoreSteps = 10, kStepsPrice = 100, kEvents = 12;

/// The window itself announces the events from 5 on.
enum Event { Battle = 1, Lottery = 2, Exit = 3, Jump = 5, Gold = 6, Crystals = 7, Nothing = 8, Goods = 9 };
constexpr int kOften[] = {Battle, Battle, Lottery, Jump, Gold, Gold, Crystals, Nothing, Goods};

/// {Id, NowPosi, StepNum, PosiList, PastList}; without an id the player is in no maze.
Value board(Peer& peer) { return part(peer, "Maze"); }

/// What has happened on the player's cell: {Event, Picks, First}; after the exit {Gift}, the one that he took.
Value onCell(Peer& peer) { return peer.memory["mazeCell"]; }
void setOnCell(Peer& peer, std::initializer_list<Value::Pair> what)
{
    peer.memory.set("mazeCell", Value::record(what));
}

Value orderOf(Peer& peer, int id) { return peer.row("SELECT * FROM maze WHERE Id = :id", {{"id", id}}); }

void list(Peer& peer, const Request&)
{
    Value previews = Value::list();
    for (const Value& row : peer.data("mazes")) {
        previews.push(peer.goods(row["goods"].toInt()));
        previews.back().set("MazeId", row["MazeId"]);
    }
    peer.push(12900, Value::record({{"NowOrderNum", orderOf(peer, board(peer)["Id"].toInt())["OrderNum"].toInt()},
                                    {"MaxOrderNum", done(peer, TaskSort::ID_45_Search)},
                                    {"GoodsList", previews}}));
}

void build(Peer& peer, int id)
{
    Value events = Value::list({Value::record({{"Position", kCells}, {"EventType", Exit}})});
    while (events.size() <= kEvents) {
        int cell = 2 + pick(kCells - 2);
        if (find(events, "Position", cell).isAbsent())
            events.push(Value::record({{"Position", cell}, {"EventType", kOften[pick(std::size(kOften))]}}));
    }
    board(peer).merge(Value::record(
        {{"Id", id}, {"NowPosi", 1}, {"StepNum", kSteps}, {"PosiList", events}, {"PastList", Value::list({1})}}));
}

void enter(Peer& peer, const Request& request)
{
    enum { LevelTooLow = -1, Another = -2, OverLimit = -3 };
    Value maze = orderOf(peer, request.number(0));
    int under = board(peer)["Id"].toInt();
    if (maze.isAbsent() || peer.player["UserLv"].toInt() < maze["LimitLv"].toInt())
        return peer.push(12901, LevelTooLow);
    if (under && under != request.number(0)) return peer.push(12901, Another);
    if (!under && today(peer)["Maze"].toBool()) return peer.push(12901, OverLimit);
    Value cell = onCell(peer);
    // So that the next card is neither cheaper nor the same.
    setOnCell(peer, {{"Picks", cell["Picks"]}, {"First", cell["First"]}});
    if (!under) build(peer, request.number(0));
    if (!today(peer)["Maze"].toBool()) { // a repeated request is no new deed
        board(peer).set("StepNum", std::max(kSteps, board(peer)["StepNum"].toInt()));
        did(peer, TaskSort::ID_40_Maze, request.number(0));
    }
    today(peer).set("Maze", true);
    peer.push(12901, board(peer));
}

Value prizes(Peer& peer, const char* table)
{
    Value list = Value::list();
    for (const Value& row : peer.data(table)) {
        list.push(peer.goods(row["goods"].toInt(), row["Num"].toInt()));
        list.back().merge(row);
    }
    return list;
}

void happen(Peer& peer, int event)
{
    setOnCell(peer, {{"Event", event}});
    if (event > Jump - 1) peer.push(12910, event);
    Value now = board(peer);
    switch (event) {
    case Battle:
        return peer.push(12903, BattleKind::Maze * 100 + now["Id"].toInt());
    case Lottery:
        return peer.push(12904, prizes(peer, "mazeLottery"));
    case Exit:
        return peer.push(12906, prizes(peer, "mazeGifts"));
    case Jump:
        now.set("NowPosi", 2 + pick(kCells - 2));
        return peer.push(12902, now["NowPosi"]);
    case Gold:
        return gain(peer, peer.goods(Purse::Gold, 3000));
    case Crystals:
        return gain(peer, peer.goods(Purse::Crystals, 10));
    case Goods:
        return gain(peer, peer.goods(41, 3));
    default:
        return;
    }
}

/// The window reports every cell on which its token stops. Only a step to a neighbouring cell is a move.
void step(Peer& peer, const Request& request)
{
    Value now = board(peer);
    int from = now["NowPosi"].toInt(), to = request.number(0), apart = std::abs(to - from);
    if (now["Id"].toInt() && from == kCells && to == kCells) return happen(peer, Exit); // he left without a gift
    if (int event = onCell(peer)["Event"].toInt(); from == to && (event == Battle || event == Lottery))
        return happen(peer, event); // the first message was lost
    bool isStep = (apart == kWide || (apart == 1 && (to - 1) / kWide == (from - 1) / kWide)) && to >= 1 && to <= kCells;
    if (!now["Id"].toInt() || !isStep || now["StepNum"].toInt() < 1) return peer.push(12902, from);
    now.merge(Value::record({{"NowPosi", to}, {"StepNum", now["StepNum"].toInt() - 1}}));
    if (now["PastList"].indexOf(to) < 0) now["PastList"].push(to);
    setOnCell(peer, {});
    peer.push(12902, to);
    if (Value event = find(now["PosiList"], "Position", to); event.isRecord()) {
        now["PosiList"].removeAt(now["PosiList"].indexOf(event));
        happen(peer, event["EventType"].toInt());
    }
}

void buySteps(Peer& peer, const Request&)
{
    constexpr int kNoCrystals = -1;
    if (!spend(peer, "Money", kStepsPrice)) return peer.push(12909, kNoCrystals);
    board(peer).set("StepNum", board(peer)["StepNum"].toInt() + kMoreSteps);
    peer.push(12909, board(peer)["StepNum"]);
}

/// The first pick is free, each further one costs 50 crystals more.
void pickCard(Peer& peer, const Request&)
{
    int picks = onCell(peer)["Picks"].toInt();
    Value cards = prizes(peer, "mazeLottery");
    if (picks >= cards.size() || !spend(peer, "Money", 50 * picks)) return say(peer, "您的晶石不足，无法抽取此奖励。");
    int first = picks ? onCell(peer)["First"].toInt() : pick(cards.size());
    onCell(peer).merge(Value::record({{"Picks", picks + 1}, {"First", first}}));
    Value card = cards[(first + picks) % cards.size()]; // each card once
    peer.push(12907, card["Id"]);
    gain(peer, card, Told::Silently);
}

/// Taking the gift at the exit ends the maze.
void takeGift(Peer& peer, const Request& request)
{
    Value gift = find(prizes(peer, "mazeGifts"), "Id", request.number(0));
    if (gift.isRecord() && gift["Id"] == onCell(peer)["Gift"])
        return peer.push(12908, gift["Id"]); // the first answer was lost
    if (gift.isAbsent() || board(peer)["NowPosi"].toInt() != kCells) return say(peer, "请先走出迷宫");
    if (!spend(peer, "Money", gift["NeedMoney"].toInt())) return say(peer, "您的晶石不足，无法抽取此奖励。");
    reached(peer, TaskSort::ID_45_Search, 0, orderOf(peer, board(peer)["Id"].toInt())["OrderNum"].toInt());
    board(peer).merge(Value::record({{"Id", 0}, {"NowPosi", 1}}));
    setOnCell(peer, {{"Gift", gift["Id"]}});
    peer.push(12908, gift["Id"]);
    gain(peer, gift, Told::Silently);
}

const Answers maze{{12900, list},     {12901, enter},    {12902, step},
                   {12907, pickCard}, {12908, takeGift}, {12909, buySteps}};

} // namespace
