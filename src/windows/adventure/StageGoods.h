#pragma once

#include <string>
#include <vector>

constexpr double kGoodsSlot = 56; ///< width of a cell in a row of drops

/// A reward or drop, as the tables list them.
struct StageGoods {
    std::string name, pic;
    int count = 0;
};
/// Parses "name,picture,…,count|name,picture,…".
std::vector<StageGoods> stageGoods(const std::string& text);
