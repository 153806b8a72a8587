#pragma once

#include "childclass/ArenaClass.h"
#include "data/Windows.h"
#include "platform/time/Timer.h"

namespace arena
{
class HonourShop;
class Lineup;
class Rewards;

constexpr int kHeroArena = 2;         ///< the number of this arena in requests
int64_t powerOf(const Value& player); ///< of the team that defends his rank
} // namespace arena

/// The arena: ranked duels against other players, rewards for ranks, and the honour shop. Its boxes are in the other
/// files of this folder.
class Arena : public ArenaClass
{
public:
    explicit Arena(int sort);
    ~Arena() override;

    void dataReceive(int code, const Value& body) override;
    void refreshData() override;

    // The pages
    void changeRolePvp() override;
    void openTeamPvp() override;
    void openPvpShopWin() override;
    void backToMain() override;
    void addGameMoney() override;
    void addMoney() override;

    // A duel (arena/Lineup)
    void openBattleBox(int slot) override;
    void openChangeBox(int head) override;
    void changeMyTeam(int place) override;
    void gotoRolePvp() override;
    void addPkTime() override;

    // Ranks and their rewards (arena/Rewards)
    void pickReward1v1() override;
    void closeTeamRank() override;
    void openPvpGift() override;
    void pickPvpGift() override;
    void lookReward1v1() override;
    void openRoleInfoWin() override;

    void bugPvpGoods() override;

private:
    void initialize() override;
    void showPage(int page, std::initializer_list<Node*> parts);
    void askOpponents();
    void showOpponents(const Value& page);
    void rested();

    const int _sort; ///< the page to open first
    const std::unique_ptr<arena::Lineup> _lineup;
    const std::unique_ptr<arena::Rewards> _rewards;
    const std::unique_ptr<arena::HonourShop> _shop;
    Value _memberList;
    bool _awaitsOutfits = false;
    Delayed _rested; ///< until the next duel is allowed
};

namespace Common
{
inline Slot<Arena> arenaWin;
}
void openArenaWindow(int sort = 0);
