#pragma once

#include "windows/adventure/maze/MazeLotteryItem.h"

class Maze;

/// Shows prizes, turns them face down and lets the player pick. The first pick is free, each further one costs more.
class MazeLottery
{
public:
    explicit MazeLottery(Maze& maze) : _maze(maze) {}

    void open(const Value& goods);
    void close();

private:
    void pick(MazeLotteryItem* card);
    void drawn(int id);

    Maze& _maze;
    Value _lotteryGoodsList;
    std::vector<Ref<MazeLotteryItem>> _lotteryItems;
    Ref<MazeLotteryItem> _currentClickedItem;
    int _hasClickedNum = 0;
    bool _isLockClick = false; ///< whether a pick is waiting for its answer
};
