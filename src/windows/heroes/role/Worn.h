#pragma once

#include "windows/heroes/role/EquipListItem_Role.h"
#include "windows/heroes/role/EquipView.h"

#include <array>

class Role;

namespace role
{

/// The boxes in which a change of the shown item can meet the player.
struct OpenBoxes {
    bool strengthen = false, advance = false, recast = false, inlay = false;
    bool operator==(const OpenBoxes&) const = default;
};
/// What comes next after the server has changed it.
enum class Next { Nothing, Inlay, Advance, Strengthen, Recast };
Next nextAfter(const Value& item, OpenBoxes open);

bool canAdvance(const Value& item);    ///< at its end, and there is a better one
bool canStrengthen(const Value& item); ///< below its end

/// What the hero wears: four slots, and the chosen item beside them.
class Worn
{
public:
    explicit Worn(Role& role) : _role(role) {}
    void start();

    void showAll(const Value& equips); ///< another hero's
    void unselect();
    void setTouchable(bool touchable);               ///< not while another hero's sheet is on its way
    EquipListItem_Role* slotOf(int equipSort) const; ///< none for a sort outside 1 to 4
    EquipListItem_Role* slot(const std::string& name) const;
    void showEquipInfo(EquipListItem_Role* slot);
    /// The server has changed items, the one worked on first.
    void refreshEquip(const Value& items);
    int lowestRank() const; ///< of all four
    OpenBoxes openBoxes() const;
    void goOn(OpenBoxes open); ///< with the item as it is now

private:
    void fill(const Value& equips);
    void showInfo();
    void celebrate(const Value& changed);

    Role& _role;
    std::array<Ref<EquipListItem_Role>, 4> _slots;
    Ref<EquipRankBar> _rankBar_equipInfo;
};

} // namespace role
