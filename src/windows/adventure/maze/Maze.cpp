/*
 * Runs the window of the mazes: choosing one, entering it, buying steps and leaving for a fight.
 * The window begins with the list of mazes or, after a fight, directly with the maze the player
 * came from. Board, lottery and gifts are separate parts that hold a reference to this window;
 * messages from the server are passed on to them in dataReceive(). _maze is the chosen maze
 * throughout, and enter() needs it to be set. Before a fight it is kept in Common, because the
 * next window has to go on with it.
 */
#include "windows/adventure/maze/Maze.h"

#include "battle/phases/Start.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Money.h"
#include "platform/time/Timer.h"
#include "windows/adventure/maze/MazeBoard.h"
#include "windows/adventure/maze/MazeEntryItem.h"
#include "windows/adventure/maze/MazeGifts.h"
#include "windows/adventure/maze/MazeLottery.h"
#include "windows/adventure/maze/MazePreGoodsItem.h"

// openMazeWindow() finds this maker by the name of the layout, so the two names must agree.
static WindowMaker maker({.layout = "Maze", .slot = &Common::mazeWin, .codes = {12900, 12998}, .closeOrder = 25},
                         [](const Value&) { return make<Maze>(); });
constexpr int kEnter = 12901;
void openMazeWindow() { openWindow("Maze"); }

Maze::Maze()
    : _board(std::make_unique<MazeBoard>(*this)), _lottery(std::make_unique<MazeLottery>(*this)),
      _gifts(std::make_unique<MazeGifts>(*this))
{
}

// Defined here because the header only declares the classes of the parts, and unique_ptr needs
// their full definitions to delete them.
Maze::~Maze() = default;

void Maze::initialize()
{
    _mazePicList->setItemRendererType<MazeEntryItem>();
    ListLayout tiles = ListLayout::tiledRows(20, 30), preview = ListLayout::horizontal(0);
    tiles.paging = ListLayout::Across;
    tiles.paddingTop = tiles.paddingLeft = 10; // for the highlight
    preview.paddingLeft = 50;
    _mazePicList->setLayout(tiles);
    listen(_mazePicList->list(), "change", this, [this] { choose(_mazePicList->list()->selectedItem()); });
    _goodsList->setRow<MazePreGoodsItem>();
    _goodsList->setLayout(preview);
    _mazeInfo->setText("请先选一座迷宫。");
    // The balance can change before a board exists; showNumbers() then does nothing.
    listen(Common::gameMain.get(), Kestor::BALANCES, this, [this] { _board->showNumbers(); });
    // Takes the maze out of Common, so that it is used for one return only.
    _maze = std::exchange(Common::mazeTollgate, Value());
    // The flag is reset even if no maze was kept, because the exchange stands before the check of
    // the record. Otherwise a later opening would be taken for a return from a fight.
    if (std::exchange(Common::isBackCityOpenMaze, false) && _maze.isRecord())
        enter();
    else
        askForMazes();
    // Looks once a second whether the window has anything to show. It stays open while an answer
    // is awaited or one of its four boxes is visible.
    every(this, 1s, [this] {
        if (awaitsAnswer(this, {12900, kEnter})) return; // also after a reconnect
        for (Container* part : {_mazeDoorBox.get(), _mazeBox.get(), _secretBox.get(), _roomGiftBox.get()})
            if (part->visible()) return;
        closeWin(); // no answer came, and the player would be left with a dark screen
    });
}

void Maze::dataReceive(int code, const Value& body)
{
    switch (code) {
    case 12902:
        return _board->jump(body.toInt());
    case 12903:
        return fight(body.toInt());
    case 12904:
        return _lottery->open(body);
    case 12906:
        return _gifts->open(body);
    case 12910:
        return _board->tell(body.toInt());
    }
}

// The list of mazes ------------------------------------------------------------------------------------------------

void Maze::askForMazes()
{
    // Forgets the last choice, so that a list that comes back starts from the maze in progress,
    // unless the player chooses one before it arrives.
    _maze = Value();
    askView(this, _mazeDoorBox, 12900, {}, [this](const Value& list) { listed(list); });
}

/// The goods of a maze; each is followed by the two that all mazes have.
static Value previewOf(const Value& maze, const Value& all)
{
    Value goods = Value::list();
    for (const Value& entry : all) {
        // `all` holds the goods of every maze. Each match adds three entries, so a maze with two
        // goods of its own shows six.
        if (entry["MazeId"] != maze["Id"]) continue;
        goods.push(entry);
        goods.push(Value::record({{"Pic", "mapImg_500"}, {"Name", "大量道具"}}));
        goods.push(Value::record({{"Pic", "gameMoneyIcon"}, {"Name", "大量金币"}}));
    }
    return goods;
}

void Maze::listed(const Value& list)
{
    if (_mazeBox->visible()) return; // the player has entered a maze in the meantime
    _nowOrderNum = list["NowOrderNum"].toInt();
    _mazes = SQLite::query("SELECT * FROM maze");
    int chosen = _maze.isRecord() ? _maze["OrderNum"].toInt() : _nowOrderNum; // the last choice, or the one in progress
    Value shown;
    for (const Value& maze : _mazes) {
        int order = maze["OrderNum"].toInt();
        // The maze after the highest finished one is reachable as well: with MaxOrderNum 2 these
        // are mazes 1 to 3. The player's level must also suffice.
        bool isReached = order <= list["MaxOrderNum"].toInt() + 1;
        maze.set("GoodsList", previewOf(maze, list["GoodsList"]));
        maze.set("isOpen", isReached && maze["LimitLv"].toInt() <= Value(Common::userLv).toInt());
        if (chosen && order == chosen) shown = maze;
    }
    // The list gets the mazes only after their goods and their state are filled in, since the
    // tiles are drawn from these records.
    _mazePicList->setDataArrary(_mazes);
    _mazePicList->pageIndicator()->setVisible(_mazePicList->list()->pageCountX() > 1);
    _mazePicList->list()->setSelectedItem(shown);
    fade(_mazeDoorBox, true);
}

void Maze::choose(const Value& maze)
{
    // A change to no selection keeps the last choice, so _maze stays usable for entering. Choosing
    // the same maze again changes nothing.
    if (maze.isAbsent() || maze == _maze) return;
    Collection& tiles = *_mazePicList->list()->collection();
    if (_maze.isRecord()) _maze.set("isSelected", false);
    maze.set("isSelected", true);
    _maze = maze;
    // Two records have changed, the old choice and the new one, so the tiles are redrawn after
    // both flags are set.
    tiles.updateAll();
    _goodsList->setItems(maze["GoodsList"]);
    _mazeInfo->setText(maze["Info"]);
}

void Maze::enterMaze()
{
    // A second press is ignored until the first request is answered.
    if (_maze.isAbsent() || awaitsAnswer(this, {kEnter})) return;
    // A maze in progress must be finished first. The message names the level of that maze, not of
    // the chosen one. The number 0 blocks nothing.
    if (_nowOrderNum && _nowOrderNum != _maze["OrderNum"].toInt()) {
        for (const Value& maze : _mazes)
            if (maze["OrderNum"].toInt() == _nowOrderNum)
                Common::gameMain->alertMessage(strReplace("您还未完成{0}级地图的探索!", maze["LimitLv"]));
        return;
    }
    if (!_maze["isOpen"].toBool()) return Common::gameMain->alertMessage("此关卡暂未激活，请继续努力哦！");
    enter();
}

/// Enters the chosen maze, or continues in it.
void Maze::enter()
{
    askView(this, _mazeBox, kEnter, {_maze["Id"]}, [this](const Value& board) { entered(board); });
}

void Maze::entered(const Value& board)
{
    // A record is the board itself. Anything else is a status that refused() reports.
    if (board.isRecord()) {
        if (_mazeDoorBox->visible()) fade(_mazeDoorBox, false);
        return _board->build(board);
    }
    if (_mazeBox->visible()) return; // asked again after the end of the maze, when only its gift is left
    refused(kEnter, board);
    if (!_mazeDoorBox->visible()) askForMazes(); // after a fight the list of mazes isn't open yet
}

/// Afterwards the town opens this window again.
void Maze::fight(int battleId)
{
    // A number of 0 or less means no fight, and the window stays as it is.
    if (battleId <= 0) return;
    Common::isBackCityOpenMaze = true;
    // Both values must be set before the fight starts: initialize() of the next window reads them
    // to return to this maze.
    Common::mazeTollgate = _maze;
    battle::startFight(BattleKind::Maze, battleId);
}

// Buying steps -----------------------------------------------------------------------------------------------------

void Maze::buyMazeTime() { openBox(_buyTimesBox, {.darkness = 0.8, .closesOnOutsideTouch = false}); }
void Maze::closeBuyTimes() { closeBox(_buyTimesBox); }

void Maze::buyTiems()
{
    constexpr int kBuy = 12909, kPrice = 100;
    // The box closes first, whether or not the player can pay.
    closeBuyTimes();
    if (!canPay({.crystals = kPrice})) return;
    auto bought = [this](const Value& steps) {
        // The answer is the new total of steps, not the number bought; addSteps() works out the
        // difference.
        if (!refused(kBuy, steps)) _board->addSteps(steps.toInt());
    };
    askOnce(this, _buyTimeBt, kBuy, {}, bought);
}

void Maze::backWin1() { _lottery->close(); }
