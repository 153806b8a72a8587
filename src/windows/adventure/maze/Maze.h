#pragma once

#include "childclass/MazeClass.h"
#include "data/Windows.h"

#include <memory>

class MazeBoard;
class MazeGifts;
class MazeLottery;

/// A walk over a board with few steps: which maze, the board, and what happens on it.
class Maze : public MazeClass
{
public:
    Maze();
    ~Maze() override;
    void dataReceive(int code, const Value& body) override;

    void enterMaze() override;
    void buyMazeTime() override;
    void buyTiems() override;
    void closeBuyTimes() override;
    void backWin1() override;
    void backWin2() override { closeWin(); }

private:
    void initialize() override;
    void askForMazes();
    void listed(const Value& list);
    void choose(const Value& maze);
    void enter();
    void entered(const Value& board);
    void fight(int battleId);

    Value _mazes, _maze;  ///< all, and the one chosen
    int _nowOrderNum = 0; ///< of the maze under way, 0 = none

    const std::unique_ptr<MazeBoard> _board;
    const std::unique_ptr<MazeLottery> _lottery;
    const std::unique_ptr<MazeGifts> _gifts;
};

namespace Common
{
inline Slot<Maze> mazeWin;
}
void openMazeWindow();
