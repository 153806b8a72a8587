// Mazes: a board of 9 by 5 cells with events that happen once.
#include "server/State.h"

namespace
{

constexpr int kWide = 9, kCells = 45, kSteps = 20, kMoreSteps = 10, kStepsPrice = 100, kEvents = 12;

/// The window itself announces the events from Jump on.
enum Event { Battle = 1, Lottery = 2, Exit = 3, Jump = 5, Gold = 6, Crystals = 7, Nothing = 8, Goods = 9 };
constexpr int kOften[] = {Battle, Battle, Lottery, Jump, Gold, Gold, Crystals, Nothing, Goods};

/// {Id, NowPosi, StepNum, PosiList, PastList, Cell}; without an id the player is in no maze.
Value board(GameServer& server) { return featureState(server, "Maze"); }

/// What has happened on the player's cell: {Event, Picks, First}; after the exit {Gift}, the one that he took.
Value onCell(GameServer& server) { return board(server)["Cell"]; }
void setOnCell(GameServer& server, std::initializer_list<Value::Pair> what)
{
    board(server).set("Cell", Value::record(what));
}

Value orderOf(GameServer& server, int id) { return server.row("SELECT * FROM maze WHERE Id = :id", {{"id", id}}); }

void list(GameServer& server, const Request&)
{
    server.memory.remove("inMaze");
    Value previews = Value::list();
    for (const Value& row : server.data("mazes")) {
        previews.push(server.goods(row["goods"].toInt()));
        previews.back().set("MazeId", row["MazeId"]);
    }
    server.push(12900, Value::record({{"NowOrderNum", orderOf(server, board(server)["Id"].toInt())["OrderNum"].toInt()},
                                      {"MaxOrderNum", timesDone(server, TaskSort::ID_45_Search)},
                                      {"GoodsList", previews}}));
}

void build(GameServer& server, int id)
{
    Value events = Value::list({Value::record({{"Position", kCells}, {"EventType", Exit}})});
    while (events.size() <= kEvents) {
        int cell = 2 + pick(kCells - 2);
        if (find(events, "Position", cell).isAbsent())
            events.push(Value::record({{"Position", cell}, {"EventType", kOften[pick(std::size(kOften))]}}));
    }
    board(server).merge(Value::record(
        {{"Id", id}, {"NowPosi", 1}, {"StepNum", kSteps}, {"PosiList", events}, {"PastList", Value::list({1})}}));
}

/// The first visit of a day fills up the steps.
void visit(GameServer& server)
{
    board(server).set("StepNum", std::max(kSteps, board(server)["StepNum"].toInt()));
    recordDeed(server, TaskSort::ID_40_Maze, board(server)["Id"].toInt());
    today(server).set("Maze", true);
}

void enter(GameServer& server, const Request& request)
{
    enum { LevelTooLow = -1, Another = -2, OverLimit = -3 };
    Value maze = orderOf(server, request.number(0));
    int under = board(server)["Id"].toInt();
    if (maze.isAbsent() || server.player["UserLv"].toInt() < maze["LimitLv"].toInt())
        return server.push(12901, LevelTooLow);
    if (under && under != request.number(0)) return server.push(12901, Another);
    // A visit begins with the list of mazes. An open window asks again after a reconnect and at midnight, which is a
    // visit only if the player can't go on without its steps.
    bool isStuck = under && board(server)["StepNum"].toInt() < 1 && board(server)["NowPosi"].toInt() != kCells;
    bool isVisit = !today(server)["Maze"].toBool() && (isStuck || !server.memory["inMaze"].toBool());
    if (!under && !isVisit) return server.push(12901, OverLimit);
    if (onCell(server)["Event"].toInt() == Battle) setOnCell(server, {}); // the player comes back from it
    if (!under) build(server, request.number(0));
    if (isVisit) visit(server);
    server.memory.set("inMaze", true);
    server.push(12901, board(server));
}

Value prizes(GameServer& server, const char* table)
{
    Value list = Value::list();
    for (const Value& row : server.data(table)) {
        list.push(server.goods(row["goods"].toInt(), row["Num"].toInt()));
        list.back().merge(row);
    }
    return list;
}

void moveTo(const Value& board, int cell)
{
    board.set("NowPosi", cell);
    if (board["PastList"].indexOf(cell) < 0) board["PastList"].push(cell);
}

void happen(GameServer& server, int event)
{
    setOnCell(server, {{"Event", event}});
    if (event >= Jump) server.push(12910, event);
    Value now = board(server);
    switch (event) {
    case Battle:
        return server.push(12903, BattleKind::Maze * 100 + now["Id"].toInt());
    case Lottery:
        return server.push(12904, prizes(server, "mazeLottery"));
    case Exit:
        return server.push(12906, prizes(server, "mazeGifts"));
    case Jump: { // never to another event, because only a step triggers one
        int end = 0;
        do end = 2 + pick(kCells - 2);
        while (find(now["PosiList"], "Position", end).isRecord());
        moveTo(now, end);
        return server.push(12902, end);
    }
    case Gold:
        return gain(server, server.goods(GoodsId::Gold, 3000));
    case Crystals:
        return gain(server, server.goods(GoodsId::Crystals, 10));
    case Goods:
        return gain(server, server.goods(GoodsId::Iron, 3));
    default:
        return;
    }
}

/// The window reports every cell on which its token stops. Only a step to a neighbouring cell is a move. It isn't
/// answered; the window only hears what happens there, or that it was no step.
void step(GameServer& server, const Request& request)
{
    Value now = board(server);
    int from = now["NowPosi"].toInt(), to = request.number(0), apart = std::abs(to - from);
    if (now["Id"].toInt() && from == kCells && to == kCells) return happen(server, Exit); // he left without a gift
    int last = onCell(server)["Event"].toInt(), picks = onCell(server)["Picks"].toInt();
    if (from == to && (last == Battle || (last == Lottery && !picks)))
        return happen(server, last); // the first message was lost
    if (from == to) return;
    bool isStep = (apart == kWide || (apart == 1 && (to - 1) / kWide == (from - 1) / kWide)) && to >= 1 && to <= kCells;
    if (!now["Id"].toInt() || !isStep || now["StepNum"].toInt() < 1) return server.push(12902, from);
    now.set("StepNum", now["StepNum"].toInt() - 1);
    moveTo(now, to);
    setOnCell(server, {});
    if (Value event = find(now["PosiList"], "Position", to); event.isRecord()) {
        now["PosiList"].removeAt(now["PosiList"].indexOf(event));
        happen(server, event["EventType"].toInt());
    }
}

/// Whoever has stayed in the maze over midnight gets the free steps of the new day first.
void buySteps(GameServer& server, const Request&)
{
    constexpr int kNoCrystals = -1;
    int steps = board(server)["StepNum"].toInt() + kMoreSteps;
    if (!today(server)["Maze"].toBool() && steps <= kSteps)
        visit(server);
    else if (spend(server, "Money", kStepsPrice))
        board(server).set("StepNum", steps);
    else
        return server.push(12909, kNoCrystals);
    server.push(12909, board(server)["StepNum"]);
}

/// The first pick is free, each further one costs 50 crystals more.
void pickCard(GameServer& server, const Request&)
{
    int picks = onCell(server)["Picks"].toInt();
    Value cards = prizes(server, "mazeLottery");
    if (onCell(server)["Event"].toInt() != Lottery || picks >= cards.size() || !spend(server, "Money", 50 * picks))
        return showMessage(server, "您的晶石不足，无法抽取此奖励。");
    int first = picks ? onCell(server)["First"].toInt() : pick(cards.size());
    onCell(server).merge(Value::record({{"Picks", picks + 1}, {"First", first}}));
    Value card = cards[(first + picks) % cards.size()]; // each card once
    server.push(12907, card["Id"]);
    gain(server, card, Told::Silently);
}

/// Taking the gift at the exit ends the maze.
void takeGift(GameServer& server, const Request& request)
{
    Value gift = find(prizes(server, "mazeGifts"), "Id", request.number(0));
    if (gift.isRecord() && gift["Id"] == onCell(server)["Gift"])
        return server.push(12908, gift["Id"]); // the first answer was lost
    if (gift.isAbsent() || board(server)["NowPosi"].toInt() != kCells) return showMessage(server, "请先走出迷宫");
    if (!spend(server, "Money", gift["NeedMoney"].toInt()))
        return showMessage(server, "您的晶石不足，无法抽取此奖励。");
    reached(server, TaskSort::ID_45_Search, 0, orderOf(server, board(server)["Id"].toInt())["OrderNum"].toInt());
    board(server).merge(Value::record({{"Id", 0}, {"NowPosi", 1}}));
    setOnCell(server, {{"Gift", gift["Id"]}});
    server.push(12908, gift["Id"]);
    gain(server, gift, Told::Silently);
}

const Answers maze{{12900, list},     {12901, enter},    {12902, step},
                   {12907, pickCard}, {12908, takeGift}, {12909, buySteps}};

} // namespace
