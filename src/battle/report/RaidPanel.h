#pragma once

#include "platform/base/Value.h"

#include <vector>

class BattleReport;
class QuadBatch;

namespace battle
{

/// The rewards of a daily dungeon: items, and gold or experience.
class RaidPanel
{
public:
    explicit RaidPanel(BattleReport& report) : _report(report) {}

    void show(const Value& report);

private:
    /// A number that counts up.
    struct Row {
        Ref<QuadBatch> digits;
        const char* font;
        int end, shown = 0;
    };

    void showGold(int gold);
    void showExp(int exp);
    void addRow(QuadBatch* digits, const char* font, int end);
    void count();

    BattleReport& _report;
    std::vector<Row> _rows;
};

} // namespace battle
