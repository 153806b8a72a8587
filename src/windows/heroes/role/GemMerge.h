#pragma once

#include "windows/heroes/role/Gems.h"

#include <array>

namespace role
{

/// The box for merging: up to four gems are used up to improve a main one.
class GemMerge
{
public:
    explicit GemMerge(Role& role) : _role(role) {}

    void openMakeStoneWin();
    void close();            ///< puts the materials back; the list is fetched again next time
    void addStone(int slot); ///< 1 to 4; 5 is for the main gem
    void easyToAdd();
    void gotoMakeStone();

    void takeAgain();    ///< chooses the same gems from a new list; a gem that has gone leaves its slot
    bool isBusy() const; ///< open, with a main gem
    bool mainGemChanged(const Value& gem); ///< false if it is another one

private:
    enum Bar { AtOnce, Moving };
    void setMainGem(HeldGem gem, Bar bar = AtOnce);
    void showMainGem(Bar bar);
    void put(int slot, HeldGem gem);
    void clear(bool giveBack);
    void showPrice();
    bool hasMainGem() const; ///< tells the player if there is none
    void playDuangWithMerge();

    Role& _role;
    HeldGem _makeMainGem;
    std::array<HeldGem, 4> _materials;
};

} // namespace role
