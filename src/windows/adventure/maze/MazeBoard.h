#pragma once

#include "windows/adventure/maze/MazePlayerControl.h"
#include "windows/adventure/maze/MessageCenterTip.h"

class Maze;

/// Nine by five cells: where one was, what waits, and the head that goes from cell to cell.
class MazeBoard
{
public:
    explicit MazeBoard(Maze& maze) : _maze(maze) {}

    void build(const Value& board);
    void jump(int position); ///< where the server has the player, from 1
    void addSteps(int steps);
    void showNumbers();
    void tell(int event);

private:
    void go(MazePlayerControl::Way way);
    void moveTo(int cell, bool travels);
    void arrive(int cell);
    void place(Node* what, int cell) const;
    void mark(int cell, bool fades);

    Maze& _maze;
    Value _mazeData; ///< the board as the server told it; `StepNum` counts down here
    Ref<Container> _marks, _events;
    Ref<MazePlayerControl> _head;
    Ref<MessageCenterTip> _tip;
    std::vector<Ref<Image>> _past, _waiting; ///< by cell
    int _index = -1;                         ///< the cell on which the head stands
    struct Told {
        int position;
        double at; ///< on the clock
    };
    std::deque<Told> _told; ///< places that the server hasn't confirmed yet
    int _goal = 0;          ///< the one to which it goes
    bool _isPaid = false;   ///< the move that runs has cost a step
};
