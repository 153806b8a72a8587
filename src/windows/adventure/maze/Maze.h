#pragma once

#include "childclass/MazeClass.h"
#include "data/Windows.h"

#include <memory>

class MazeBoard;
class MazeGifts;
class MazeLottery;

/// The mazes: the player chooses one and walks over its board with a limited number of steps.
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

    Value _mazes, _maze;  ///< all mazes, and the chosen one
    int _nowOrderNum = 0; ///< number of the maze in progress; 0 = none

    const std::unique_ptr<MazeBoard> _board;
    const std::unique_ptr<MazeLottery> _lottery;
    const std::unique_ptr<MazeGifts> _gifts;
};

namespace Common
{
inline Slot<Maze> mazeWin;
}
void openMazeWindow();
