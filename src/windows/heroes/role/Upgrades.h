#pragma once

#include "windows/heroes/role/EquipView.h"

#include <array>

class Role;

namespace role
{

/// The boxes for strengthening the shown item and, after its highest level, for turning it into a better one.
class Upgrades
{
public:
    explicit Upgrades(Role& role) : _role(role) {}
    void start();

    void openStrengthen();
    void openAdvance();
    void strengthen(Node* pressed, bool tenTimes);
    void advance();
    void showTipInfo(int material); ///< shows where to get a material, counted from 1
    /// Whether the price or the materials aren't shown yet, or the item is just being raised. Presses do nothing then.
    bool isWaiting() const;

    void updateTime(const Value& cooling);

private:
    void offerToEndWait(const Value& price);
    void showPreview(const Value& item, const Value& preview);
    void showBreak(const Value& now, const Value& preview);
    void showMaterials(const Value& materials);
    void raise(Node* pressed, bool tenTimes);

    Role& _role;
    Ref<EquipRankBar> _rankBar_intensify, _rankBar_upgrade1, _rankBar_upgrade2;
    std::array<Ref<Label>, 3> _numLab; ///< how many of each material
    Value _infoArr;                    ///< the materials of the last preview
    int _needGameMoney = 0;
};

} // namespace role
