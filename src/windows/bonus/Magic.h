#pragma once

#include "childclass/MagicClass.h"
#include "data/Windows.h"

/// Five magic arrays, one for each hero class: activated once, then broken through level by level.
class Magic : public MagicClass
{
public:
    void optHero(int roleId) override;
    void openHero(int roleId) override;
    void upMagic() override;
    void itemWay() override;
    void magicAttBox() override;
    void closeMagicAttBox() override;
    void dataReceive(int code, const Value& body) override;
    void reGetList(); ///< the item may have been bought meanwhile

private:
    void initialize() override;
    void choose(int roleId);
    void merge(const Value& arrays);
    Value arrayOf(int roleId) const; ///< absent: not active yet
    void showChosen();
    void showLevel(int lv);
    void showExp(int exp, int maxExp);
    void activate(const Value& row);
    void pay(int code, const Value& id);
    void showAttBox(bool shown);

    std::map<int, Value> _rows;   ///< of the table, by hero class
    std::map<int, Value> _arrays; ///< that are active
    int _chosen = 1;
    int _gold = 0, _crystals = 0; ///< of the breakthrough shown last, also for an array that isn't active
    Value _item;
};

namespace Common
{
inline Slot<Magic> magicWin;
}
void openMagicWindow();
