#pragma once

#include "platform/base/Value.h"

class Arena;
class Collection;
class List;

namespace arena
{

/// The list of ranks, and what a rank brings.
class Rewards
{
public:
    explicit Rewards(Arena& window);
    ~Rewards();

    void start();
    void reset();
    void take(const Value& page);
    void takeTable(const Value& table); ///< what each bracket of ranks brings
    void openRanks();
    void openGift();
    void pickGift();
    void look();
    void openRules();

private:
    void askRanks();
    void showRanks(const Value& page);
    void showButtons();
    void showTable(List* list);
    void buildRules();
    void addRuleRows();
    std::string rankText() const;

    Arena& _window;
    Value _state; ///< the reward's part of the last page
    Value _table; ///< one row for each bracket of ranks
    Ref<Collection> _ranks;
    int _page = 0;           ///< of the ranks, the last that was asked for
    bool _isPending = false; ///< it is still under way
    bool _hasRules = false;
};

} // namespace arena
