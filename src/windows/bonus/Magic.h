#pragma once

#include "childclass/MagicClass.h"
#include "data/Windows.h"

/// Five magic arrays, one for each hero class. The player activates them and then raises their levels.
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

private:
    void initialize() override;
    void choose(int roleId);
    void merge(const Value& arrays);
    Value arrayOf(int roleId) const; ///< absent if it isn't active
    void showChosen();
    void showLevel(int lv);
    void showExp(int exp, int maxExp);
    void activate(const Value& row);
    void pay(int code, const Value& id);
    void showAttBox(bool shown);

    std::map<int, Value> _rows;   ///< rows of the table, by hero class
    std::map<int, Value> _arrays; ///< active arrays, by hero class
    int _chosen = 1;
    int _gold = 0, _crystals = 0; ///< price of the level-up that was shown last
    Value _item;
};

namespace Common
{
inline Slot<Magic> magicWin;
}
void openMagicWindow();
