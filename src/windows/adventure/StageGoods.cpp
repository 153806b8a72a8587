/*
 * Splits a table text into entries at each bar and their fields at each comma.
 */
#include "windows/adventure/StageGoods.h"

#include "platform/base/Value.h"

#include <algorithm>

std::vector<StageGoods> stageGoods(const std::string& text)
{
    std::vector<StageGoods> all;
    if (text.empty()) return all;
    for (const std::string& entry : split(text, "|")) {
        auto fields = split(entry, ",");
        // Short entries are padded, so that fields[3] exists: "a,b" gets an empty fourth field.
        fields.resize(std::max(fields.size(), size_t(4)));
        all.push_back({fields[0], fields[1], Value(fields[3]).toInt()});
    }
    return all;
}
