#pragma once

#include "windows/adventure/maze/MazeRewardItem.h"

class Maze;

/// The gifts at the end of a maze. The player may take one.
class MazeGifts
{
public:
    explicit MazeGifts(Maze& maze) : _maze(maze) {}

    void open(const Value& gifts);

private:
    void take(MazeRewardItem* card);
    void getReward(MazeRewardItem* card);

    Maze& _maze;
    Value _tollgateRewardList;
    std::vector<Ref<MazeRewardItem>> _rewardItems;
};
