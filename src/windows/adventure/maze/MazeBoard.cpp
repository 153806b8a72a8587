/*
 * Holds the board of a maze and moves the player's head over it without waiting for the server.
 * go() deducts a step and moveTo() starts the movement; when the head stops, arrive() reports the
 * position and puts the move into _unanswered. jump() compares the server's position with these
 * moves and either confirms them or takes the player back and refunds steps. The totals from the
 * server lag behind in the same way, so addSteps() subtracts what it hasn't counted yet. Cells
 * count from 0 here, row by row, but from 1 in messages to and from the server.
 */
#include "windows/adventure/maze/MazeBoard.h"

#include "data/Common.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/PlayClip.h"
#include "kit/Boxes.h"
#include "kit/Numbers.h"
#include "windows/adventure/maze/Maze.h"

#include <algorithm>
#include <cmath>
#include <numbers>

constexpr double kCell = 80;
// Gives cells 0 to 44. Cell 13 is in row 13 / 9 = 1 and column 13 % 9 = 4.
constexpr int kWide = 9, kHigh = 5, kCells = kWide * kHigh;
constexpr Point kCorner{69, 67};
constexpr int kTunnel = 5; ///< the first event that the board tells about

// Building ---------------------------------------------------------------------------------------------------------

void MazeBoard::build(const Value& board)
{
    // _head shows that the board is already built. Only the number of steps is taken over then;
    // building again would add a second set of layers.
    if (_head) return addSteps(board["StepNum"].toInt()); // the board was requested again
    _steps = board["StepNum"].toInt();
    auto tiles = make<Container>();
    auto ground = make<QuadBatch>();
    Ref<Texture> cell = _maze.selectResByName("mazeCell");
    for (int i = 0; i < kCells; ++i) ground->addPicture(cell, kCell * (i % kWide) + 1, kCell * (i / kWide) + 1);
    _marks = make<Container>();
    _events = make<Container>();
    _head = make<MazePlayerControl>(&_maze, kCell, [this](MazePlayerControl::Way way) { go(way); });
    // The order sets what covers what: marks lie on the ground, events above them and the head on
    // top.
    for (Node* layer : std::initializer_list<Node*>{ground, _marks, _events, _head}) tiles->add(layer);
    tiles->move(kCorner.x, kCorner.y);
    _maze._mazeBox->add(tiles);
    _tip = make<MessageCenterTip>(&_maze);
    _tip->move((Common::screenWidth - _tip->width()) / 2, Common::screenHeight * 0.2);
    _maze._mazeBox->add(_tip);
    showNumbers();

    // Both lists have one entry for each cell, and nullptr means none. They must have their size
    // before the loops below and mark() use them.
    _past.assign(kCells, nullptr);
    _waiting.assign(kCells, nullptr);
    for (const Value& event : board["PosiList"]) {
        int cell = event["Position"].toInt() - 1;
        // Positions outside the board are skipped. If two events share a cell, the first one
        // stays.
        if (cell < 0 || cell >= kCells || _waiting[size_t(cell)]) continue;
        Value kind = SQLite::rowById("SELECT Pic FROM maze_eventtype WHERE Id = :id", event["EventType"]);
        auto icon = make<Image>(_maze.selectResByName(kind["Pic"].toText()));
        icon->setName("event" + std::to_string(cell + 1));
        // arrive() reads the type from here to recognise a tunnel.
        icon->data = event["EventType"];
        place(icon, cell);
        _events->add(icon);
        _waiting[size_t(cell)] = icon;
    }
    for (const Value& position : board["PastList"]) mark(position.toInt() - 1, false);
    listen(_events.get(), "enterFrame", &_maze, [this, phase = 0.0](Event& event) mutable {
        phase += std::numbers::pi * event.data.toReal();
        _events->setY(std::cos(phase)); // the events float up and down
    });
    fade(_maze._mazeBox, true);
    // Placing the player isn't a step, so it costs nothing. A position outside the board is moved
    // to the nearest valid cell.
    moveTo(std::clamp(board["NowPosi"].toInt() - 1, 0, kCells - 1), false);
}

void MazeBoard::place(Node* what, int cell) const
{
    // Centres the picture in its cell: one 60 wide starts 10 to the right of the cell's edge. A
    // larger one sticks out evenly on both sides.
    what->move(kCell * (cell % kWide) + int(kCell - what->width()) / 2,
               kCell * (cell / kWide) + int(kCell - what->height()) / 2);
}

void MazeBoard::mark(int cell, bool fades)
{
    // A cell gets only one mark, however often the player crosses it.
    if (cell < 0 || cell >= kCells || _past[size_t(cell)]) return;
    auto mark = make<Image>(_maze.selectResByName("blackBroad"));
    place(mark, cell);
    _marks->add(mark);
    _past[size_t(cell)] = mark;
    if (!fades) return;
    mark->setAlpha(0);
    tween(mark, 0.3)->to(Prop::alpha, 1);
}

void MazeBoard::showNumbers()
{
    if (!_head) return;
    const NumberLook look{.prefix = "mazeFont", .window = &_maze};
    showNumber(_maze._countNum, _steps, look);
    showNumber(_maze._money, Common::money, look);
}

// Steps ------------------------------------------------------------------------------------------------------------

/// Steps that are already deducted here, but not yet counted by the server.
int MazeBoard::unconfirmedSteps() const
{
    // A running step always counts. Reported ones count only if the server answers each move,
    // because only then do their entries show what is still open. Until that is known, they are
    // left out.
    int unanswered = int(std::ranges::count(_unanswered, true, &Move::isStep));
    return _isStepping + (_answersEachMove.value_or(false) ? unanswered : 0);
}

void MazeBoard::addSteps(int steps)
{
    // If the server says 20 while 2 steps are unconfirmed, 18 are left here. The message appears
    // only if this is more than was shown before.
    steps -= unconfirmedSteps();
    if (steps > _steps) Common::gameMain->alertMessage("已增加步数" + std::to_string(steps - _steps));
    _steps = steps;
    showNumbers();
}

void MazeBoard::go(MazePlayerControl::Way way)
{
    // In the order left, right, up, down: one cell sideways, or a whole row of 9 up or down.
    constexpr int kSteps[] = {-1, 1, -kWide, kWide};
    if (_steps <= 0) return Common::gameMain->alertMessage("当前步数不足，无法移动位置。");
    // Deducted at once, before the server knows of it; jump() gives the step back if the move is
    // cancelled.
    --_steps;
    showNumbers();
    moveTo(_index + kSteps[way], true);
}

void MazeBoard::moveTo(int cell, bool travels)
{
    using Way = MazePlayerControl;
    int row = cell / kWide, column = cell % kWide;
    // One bit for each way that stays on the board. In the top left corner only right and down
    // remain. go() has no check of its own and relies on these bits.
    unsigned ways = (column > 0) << Way::Left | (column < kWide - 1) << Way::Right | (row > 0) << Way::Up |
                    (row < kHigh - 1) << Way::Down;
    // The icon fades while the head is still on its way, but stays in _waiting until arrive(), so
    // that jump() can bring it back if the move is cancelled.
    if (Image* icon = _waiting[size_t(cell)]) {
        tween(icon, 0.2)->to(Prop::alpha, 0);
        playClip(_events, _maze.selectResArrByName("cirlEffect"), {kCell * (column + 0.5), kCell * (row + 0.5)});
    }
    // Must be set before the head moves, since arrive() reads and clears it.
    _isStepping = travels;
    _head->moveTo({kCell * column, kCell * row}, travels, ways, [this, cell] { arrive(cell); });
}

/// Called when the head stops on a cell. Tells the server, which answers with what happens there.
void MazeBoard::arrive(int cell)
{
    constexpr int kSettled = 12902;
    // Taken out of the list, so a later jump() doesn't show it again. The reference keeps the icon
    // alive until it has been read and removed below.
    Ref<Image> event = std::exchange(_waiting[size_t(cell)], nullptr);
    _index = cell;
    _unanswered.push_back({cell + 1, std::exchange(_isStepping, false), event && event->data.toInt() == kTunnel});
    ::tell(kSettled, {cell + 1});
    if (event) event->removeFromParent(true);
    mark(cell, true);
}

/// Called with the player's position on the server. If he has reported it, and the server answers each move beginning
/// with the first, this is the answer to that move. Otherwise he returns there; his moves since then are cancelled and
/// cost nothing. If a tunnel has led him there, those are the moves after the step into it.
void MazeBoard::jump(int position)
{
    if (!_head) return;
    auto told = std::ranges::find(_unanswered, position, &Move::position);
    bool isReported = told != _unanswered.end();
    // Decided once, by the first message: if it names the oldest open move, the server is taken to
    // answer each one.
    if (!_answersEachMove) _answersEachMove = isReported && told == _unanswered.begin();
    // The answer also settles all earlier moves. With 12, 13 and 14 open, an answer of 13 leaves
    // only 14.
    if (*_answersEachMove && isReported) return void(_unanswered.erase(_unanswered.begin(), told + 1));
    if (position == _index + 1 || position < 1 || position > kCells) return;
    auto tunnel = std::ranges::find(_unanswered, true, &Move::isTunnel);
    // The moves up to the step into the tunnel did happen and stay paid. Without a tunnel, and if
    // the server doesn't answer each move, no reported move is refunded.
    if (tunnel != _unanswered.end())
        _unanswered.erase(_unanswered.begin(), tunnel + 1);
    else if (!*_answersEachMove)
        _unanswered.clear();
    // Gives back the running step and every step left in the list: one running and two reported
    // make 3.
    _steps += _isStepping + int(std::ranges::count(_unanswered, true, &Move::isStep));
    showNumbers();
    std::ranges::fill(_unanswered, Move{position}); // the server will answer these moves with the same position
    // Icons still in the list belong to cells that weren't reached. One may have begun to fade for
    // the cancelled step, so its fade is stopped and it is made visible again.
    for (Image* missed : _waiting) {
        if (!missed) continue;
        Tween::stopAll(missed);
        missed->setAlpha(1);
    }
    moveTo(position - 1, false);
}

// Messages ---------------------------------------------------------------------------------------------------------

void MazeBoard::tell(int event)
{
    constexpr double kHold = 1.5;
    static constexpr const char* kTexts[] = {
        "你找到了矿工偷凿隧道暗门，穿过隧道后发现来到了另一个地方。",
        "你发现了莫兰提亚人藏起来的钱袋，真是大丰收啊！",
        "你看见在石缝里有淡淡的光华，挖开石缝后一看原来是珍贵的晶石。",
        "不远处有个黑影一闪而过，你仔细一看原来是一只老鼠，虚惊一场。",
        "你翻开一个陈旧的背包，里面露出了一些东西",
    };
    // Event 5 takes the first text and event 9 the last. Other events have no message, and before
    // the board is built there is no place to show one.
    if (_tip && event >= kTunnel && event < kTunnel + int(std::size(kTexts)))
        _tip->appendTip(kTexts[event - kTunnel], kHold);
}
