/*
 * Draws a rank as a row of diamonds from left to right, rebuilt only when the rank changes.
 */
#include "windows/heroes/role/EquipRankBar.h"

EquipRankBar::EquipRankBar(const BaseUI* window)
    : _smallDiamond(window->selectResByName("smallDiamond")), _bigDiamond(window->selectResByName("bigDiamond"))
{
    setTouchable(false);
}

void EquipRankBar::setRankLevel(int rank)
{
    if (rank == _rankLevel) return;
    _rankLevel = rank;
    clear();
    // Ranks 1 to 3 are small diamonds only. Rank 4 is one big, rank 6 one big and two small, rank
    // 8 two big and one small. A negative rank draws nothing.
    int big = rank > 3 ? (rank - 1) / 3 : 0, small = rank > 3 ? (rank - 1) % 3 : std::max(rank, 0);
    double x = 0;
    for (int i = 0; i < big + small; ++i) {
        Texture* diamond = i < big ? _bigDiamond : _smallDiamond;
        addPicture(diamond, x, 0);
        x += diamond->width();
    }
}
