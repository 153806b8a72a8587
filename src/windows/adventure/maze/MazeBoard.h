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

    int unheard() const;

    Maze& _maze;
    Ref<Container> _marks, _events;
    Ref<MazePlayerControl> _head;
    Ref<MessageCenterTip> _tip;
    std::vector<Ref<Image>> _past, _waiting; ///< by cell
    int _index = -1;                         ///< the cell on which the head last stood
    int _steps = 0;                          ///< left, with those taken off that the server hasn't heard of

    struct Move {
        int position;
        bool isPaid; ///< has cost a step
    };
    std::deque<Move> _moves; ///< that the server hasn't answered; the last may be under way
    bool _answers = false;   ///< it answers each, not only when it disagrees
};
