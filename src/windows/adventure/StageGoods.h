#pragma once

#include <string>
#include <vector>

/// An entry of the tables' rewards and drops.
struct StageGoods {
    std::string name, pic;
    int count = 0;
};
/// Of "name,picture,…,count|name,picture,…".
std::vector<StageGoods> stageGoods(const std::string& text);
