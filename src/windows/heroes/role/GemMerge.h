#pragma once

#include "windows/heroes/role/Gems.h"

#include <array>

namespace role
{

/// Up to four gems are fed into a main one.
class GemMerge
{
public:
    explicit GemMerge(Role& role) : _role(role) {}

    void openMakeStoneWin();
    void close();            ///< the materials go back, the main gem waits
    void addStone(int slot); ///< 1 to 4, 5 is the main gem's
    void easyToAdd();
    void gotoMakeStone();

    void takeAgain();    ///< what is chosen, from a list that has come anew; what has gone leaves its slot
    bool isBusy() const; ///< open, with a main gem
    void mainGemChanged(const Value& gem);

private:
    enum Bar { AtOnce, Moving };
    void setMainGem(HeldGem gem, Bar bar = AtOnce);
    void showMainGem(Bar bar);
    void put(int slot, HeldGem gem);
    void clear(bool giveBack);
    void showPrice();
    bool hasMainGem() const; ///< says so when it is missing
    void playDuangWithMerge();

    Role& _role;
    HeldGem _makeMainGem;
    std::array<HeldGem, 4> _materials;
};

} // namespace role
