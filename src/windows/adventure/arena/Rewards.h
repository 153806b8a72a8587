#pragma once

#include "platform/base/Value.h"

class Arena;
class Collection;
class List;

namespace arena
{

/// The rank list, and the rewards for ranks.
class Rewards
{
public:
    explicit Rewards(Arena& window);
    ~Rewards();

    void start();
    void reset();
    void take(const Value& page);
    void takeTable(const Value& table); ///< the rewards for each range of ranks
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
    Value _state; ///< the last page of opponents, which also contains the rewards
    Value _table; ///< one row for each range of ranks
    Ref<Collection> _ranks;
    int _page = 0; ///< last page of the rank list that has arrived
    bool _hasRules = false;
};

} // namespace arena
