#pragma once

#include "windows/adventure/maze/MazePlayerControl.h"
#include "windows/adventure/maze/MessageCenterTip.h"

class Maze;

/// The board of 9 × 5 cells: visited cells, events, and the head that the player moves from cell to cell.
class MazeBoard
{
public:
    explicit MazeBoard(Maze& maze) : _maze(maze) {}

    void build(const Value& board);
    void jump(int position); ///< called with the player's position on the server, from 1
    void addSteps(int steps);
    void showNumbers();
    void tell(int event);

private:
    void go(MazePlayerControl::Way way);
    void moveTo(int cell, bool travels);
    void arrive(int cell);
    void place(Node* what, int cell) const;
    void mark(int cell, bool fades);

    int unconfirmedSteps() const;

    Maze& _maze;
    Ref<Container> _marks, _events;
    Ref<MazePlayerControl> _head;
    Ref<MessageCenterTip> _tip;
    std::vector<Ref<Image>> _past, _waiting; ///< indexed by cell
    int _index = -1;                         ///< the cell where the head stopped last
    int _steps = 0;                          ///< steps left; those unknown to the server are deducted
    bool _isStepping = false;                ///< the head is moving, and the move costs a step

    struct Move {
        int position;
        bool isStep;   ///< it costs a step, which is given back if the server cancels the move
        bool isTunnel; ///< then the server may answer only with the cell at its other end
    };
    std::deque<Move> _unanswered;         ///< moves that were reported to the server
    std::optional<bool> _answersEachMove; ///< unknown until the first answer: some servers only tell of wrong moves
};
