#pragma once

#include "windows/adventure/maze/MazeLotteryItem.h"

class Maze;

/// Prizes are shown, turned over and drawn: the first for nothing, each further one for more.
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
    bool _isLockClick = false; ///< a pick has not been answered yet
};
