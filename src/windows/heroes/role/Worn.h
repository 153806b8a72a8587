#pragma once

#include "windows/heroes/role/EquipListItem_Role.h"
#include "windows/heroes/role/EquipView.h"

#include <array>
#include <map>

class Role;

namespace role
{

/// Which boxes are open when the chosen item changes.
struct OpenBoxes {
    bool strengthen = false, advance = false, recast = false, inlay = false;
    bool operator==(const OpenBoxes&) const = default;
};
/// What to show after that.
enum class Next { Nothing, Inlay, Advance, Strengthen, Recast };
Next nextAfter(const Value& item, OpenBoxes open);

bool canAdvance(const Value& item);    ///< it has its highest level, and there is a better item
bool canStrengthen(const Value& item); ///< below its highest level

/// The hero's equipment: four slots, and details of the chosen item.
class Worn
{
public:
    explicit Worn(Role& role) : _role(role) {}
    void start();

    void showAll(const Value& equips); ///< shows another hero's equipment
    void unselect();
    void setTouchable(bool touchable);               ///< off while another hero's values are being fetched
    EquipListItem_Role* slotOf(int equipSort) const; ///< null if the sort isn't 1 to 4
    EquipListItem_Role* slot(const std::string& name) const;
    void showEquipInfo(EquipListItem_Role* slot);
    /// Called when the server has changed items; the chosen one comes first.
    void refreshEquip(const Value& items);
    int lowestRank() const; ///< of all four
    OpenBoxes openBoxes() const;
    void goOn(OpenBoxes open); ///< shows what comes next for the changed item

private:
    void fill(const Value& equips);
    void showInfo();
    void celebrate(const Value& changed);

    Role& _role;
    std::array<Ref<EquipListItem_Role>, 4> _slots;
    std::map<int, int> _wearers; ///< the hero's class by the item's bag id, of all heroes that were shown
    Ref<EquipRankBar> _rankBar_equipInfo;
};

} // namespace role
