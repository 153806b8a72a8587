#pragma once

#include <string>
#include <vector>

constexpr double kGoodsSlot = 56; ///< how wide a cell is: in a row of drops each begins where the last one ends

/// An entry of the tables' rewards and drops.
struct StageGoods {
    std::string name, pic;
    int count = 0;
};
/// Of "name,picture,…,count|name,picture,…".
std::vector<StageGoods> stageGoods(const std::string& text);
