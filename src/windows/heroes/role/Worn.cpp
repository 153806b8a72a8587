/*
 * Keeps the shown hero's items in four slots and the window's _nowItem as the one item that the
 * details and the other boxes work on. A tap on a slot sets it through showEquipInfo. A server
 * change goes through refreshEquip, which updates the slots, replaces _nowItem and lets nextAfter
 * pick the next box from those that are open. showAll must run when the hero changes, because it
 * also records whose items these are, and refreshEquip needs that to drop late answers about
 * another hero.
 */
#include "windows/heroes/role/Worn.h"

#include "data/Game.h"
#include "kit/assets/SoundAction.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/heroes/role/Role.h"

#include <algorithm>
#include <fmt/format.h>

namespace role
{

// The places around the portrait.
static const struct {
    // The row number is also the index in _slots, so both must keep the same order and length.
    // Sort 4 stands before sort 3, so a sort can't be turned into an index by subtracting one.
    int equipSort;
    const char* name;
    Point at;
} kSlots[] = {
    {1, "weaponImg_1", {159, 132}},
    {2, "clothesImg_1", {382, 132}},
    {4, "necklaceImg_1", {159, 224}},
    {3, "ringImg_1", {382, 224}},
};

bool canAdvance(const Value& item)
{
    return item["MaxLv"].toInt() == item["StrengthenLv"].toInt() && item["AutoEquipId"].toInt() > 0;
}

bool canStrengthen(const Value& item) { return item["MaxLv"].toInt() > item["StrengthenLv"].toInt(); }

// The order of the tests is the priority. With the strengthen box open, an item at 19 of 20 stays
// there; at 20 of 20 with a better item to come it goes to Advance, and that one, at 0 of 25, goes
// back to Strengthen because the advance box counts too. An open recast box holds back Advance.
Next nextAfter(const Value& item, OpenBoxes open)
{
    if (open.inlay) return Next::Inlay;
    if (canAdvance(item) && !open.recast) return Next::Advance;
    if (canStrengthen(item) && (open.strengthen || open.advance)) return Next::Strengthen;
    return open.recast ? Next::Recast : Next::Nothing;
}

void Worn::start()
{
    _rankBar_equipInfo = rankBarAt(&_role, _role._lbl_equipName0);
    for (size_t i = 0; i < _slots.size(); ++i) {
        auto slot = _slots[i] = make<EquipListItem_Role>(&_role);
        slot->setName(kSlots[i].name);
        slot->move(kSlots[i].at.x, kSlots[i].at.y);
        slot->setVisible(false);
        listen(slot, "select", &_role, [this, slot = slot.get()] { showEquipInfo(slot); });
        // The index is looked up anew for each slot, since each insertion moves the boxes up by
        // one.
        _role.addAt(slot, _role.indexOf(_role._container_makeStoneBox)); // beneath the boxes
    }
}

EquipListItem_Role* Worn::slotOf(int equipSort) const
{
    for (size_t i = 0; i < _slots.size(); ++i)
        if (kSlots[i].equipSort == equipSort) return _slots[i];
    return nullptr;
}

EquipListItem_Role* Worn::slot(const std::string& name) const
{
    return static_cast<EquipListItem_Role*>(_role.child(name));
}

void Worn::showAll(const Value& equips)
{
    setTouchable(true);
    _role._nowItem = {};
    _role._container_equipInfoBox->setVisible(false);
    for (const auto& slot : _slots) {
        // fill touches just the sorts in its list, so without this an item of the former hero
        // would stay in a slot that the new hero has empty.
        slot->setVisible(false);
        slot->show({}, 0);
    }
    // Entries stay when the hero changes, so that refreshEquip can still tell whose item a late
    // answer is about.
    for (const Value& equip : equips) _wearers[equip["UserBagId"].toInt()] = _role.hero()->RoleId;
    fill(equips);
}

void Worn::fill(const Value& equips)
{
    for (const Value& equip : equips)
        if (auto* slot = slotOf(equip["EquipSortId"].toInt())) {
            slot->setVisible(true);
            slot->show(equip, _role._nowHeroVo["Lv"].toInt());
        }
}

void Worn::unselect()
{
    for (const auto& slot : _slots) slot->setIsSelected(false);
    _role._recast.callOff(); // its answer would be about the last item
}

void Worn::setTouchable(bool touchable)
{
    _role._container_equipInfoBox->setTouchable(touchable);
    for (const auto& slot : _slots) slot->setTouchable(touchable);
}

int Worn::lowestRank() const
{
    auto rank = [](const auto& slot) { return slot->equip()["Rank"].toInt(); };
    return rank(*std::min_element(_slots.begin(), _slots.end(),
                                  [&](const auto& a, const auto& b) { return rank(a) < rank(b); }));
}

// The chosen item --------------------------------------------------------------------------------------------

void Worn::showEquipInfo(EquipListItem_Role* slot)
{
    if (!slot || !slot->equip().isRecord()) return;
    unselect();
    slot->setIsSelected(true);
    // An item without a list of effects gets the selection mark, but _nowItem and the details stay
    // as they were.
    if (!slot->equip()["EffList"].isList()) return;
    _role._nowItem = slot->equip();
    _role._container_strengthenBox->setVisible(false);
    _role._container_equipBreakBox->setVisible(false);
    _role._container_equipInfoBox->setVisible(true);
    showInfo();
}

void Worn::showInfo()
{
    const Value& item = _role._nowItem;
    showEquip(&_role, {_role._img_equipImg0, _role._lbl_equipName0, _rankBar_equipInfo, _role._qb_strengthenLv2}, item);
    for (int n : {1, 2}) {
        Value effect = item["EffList"][n - 1];
        showEffect(_role.lbl_equipAbility(n), _role.lbl_equipAbilityNum(n), effect["EffName"], effectNumber(effect));
    }
    _role._txa_equipInfo->setText(item["Info"]);
    _role._lbl_needLv->setText(fmt::format("<font color='#000000'>需要等级:{}</font>", item["EquipLv"].toInt()));
}

// A changed item ---------------------------------------------------------------------------------------------

void Worn::refreshEquip(const Value& items)
{
    if (items.empty()) return;
    auto wearer = _wearers.find(items[0]["UserBagId"].toInt());
    if (wearer != _wearers.end() && wearer->second != _role.hero()->RoleId) return; // he was shown before this one
    fill(items);
    const Value& chosen = _role._nowItem;
    // Compared by sort and not by bag id, so a replacement in the same slot still counts as the
    // chosen item. If nothing is chosen, the changed item becomes the choice.
    if (chosen.isRecord() && chosen["EquipSortId"] != items[0]["EquipSortId"]) return; // another one since then
    // Must come before _nowItem is replaced, because it compares the old rank with the new one.
    celebrate(items[0]);
    _role._nowItem = items[0];
    showInfo();
    showEquip(&_role, {.strengthenLv = _role._qb_strengthenLv}, _role._nowItem); // its box may stay open
    goOn(openBoxes());
}

void Worn::celebrate(const Value& changed)
{
    if (_role._nowItem.isRecord() && changed["Rank"].toInt() > _role._nowItem["Rank"].toInt())
        return Common::gpuStage->mainRender->showUpEffect(MainRender::UpEquip, Common::screenWidth / 2,
                                                          Common::screenHeight / 2); // it has the same sound
    SoundAction::playSound("uplevel");
    if (_role._recastBox->visible())
        sparkle(_role._recastBox, _role._recastEquitImg);
    else
        sparkle(_role._container_strengthenBox, _role._img_equipImg);
}

OpenBoxes Worn::openBoxes() const
{
    return {.strengthen = _role._container_strengthenBox->visible(),
            .advance = _role._container_equipBreakBox->visible(),
            .recast = _role._recastBox->visible(),
            .inlay = _role._container_insertStoneBox->visible()};
}

void Worn::goOn(OpenBoxes open)
{
    switch (nextAfter(_role._nowItem, open)) {
    case Next::Inlay:
        return _role._inlay.refreshGemAttachPropertys();
    case Next::Advance:
        return _role._upgrades.openAdvance();
    case Next::Strengthen:
        return _role._upgrades.openStrengthen();
    case Next::Recast:
        return _role._recast.ask();
    case Next::Nothing:
        return;
    }
}

} // namespace role
