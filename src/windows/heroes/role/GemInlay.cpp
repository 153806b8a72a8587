/*
 * Puts gems into the shown item and takes them out, and splits the item's effects into its own
 * share and that of the gems. openInsertStone copies the item's gems into _gems, and
 * addInsertStone then works on that copy. A gem put in is shown at once, before the server
 * answers, while one taken out leaves its slot only after the answer.
 */
#include "windows/heroes/role/GemInlay.h"

#include "data/Game.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "windows/heroes/role/Role.h"

#include <fmt/format.h>

namespace role
{

constexpr int _theEquipGemMaxNum = 2; // slots that are open

void GemInlay::start() { _rankBar_gemInlay = rankBarAt(&_role, _role._lbl_insertStoneName); }

void GemInlay::openInsertStone()
{
    const Value& item = _role._nowItem;
    if (!item.isRecord()) return;
    showEquip(&_role,
              {_role._img_addInsertStone5, _role._lbl_insertStoneName, _rankBar_gemInlay, _role._qb_insertStrengthenLv},
              item);
    show(1, item["JewelInfo1"]);
    show(2, item["JewelInfo2"]);
    refreshGemAttachPropertys();
    _role.open(_role._container_insertStoneBox);
    _role._gems.fetch();
}

void GemInlay::close()
{
    _role._container_insertStoneBox->setVisible(false);
    _gems = {};
}

void GemInlay::show(int slot, const Value& gem)
{
    _gems[size_t(slot - 1)] = gem;
    _role.showGem(_role.img_addInsertStone(slot), gem);
    std::string name = gem["Name"].toText();
    // The word for gem is dropped to keep the label short: "攻击宝石" becomes "攻击". size() counts
    // bytes, as erase needs.
    if (size_t at = name.find("宝石"); at != name.npos) name.erase(at, std::string_view("宝石").size());
    _role.lbl_stoneName(slot)->setText(name);
}

void GemInlay::addInsertStone(int slot)
{
    if (slot > _theEquipGemMaxNum) return Common::gameMain->alertMessage(Inter::Gem_TheInlaySpaceNotOpen);
    // An empty slot opens the picker, and the slot is filled only if set accepts the gem.
    if (!_gems[size_t(slot - 1)].isRecord())
        return _role._gems.pick(
            Gems::For::Inlay, [this, slot](const Value& gem) { return set(slot, gem); }, _role._nowItem);
    // The item is captured with the request, because _nowItem may be another one when the answer
    // comes.
    askOnce(&_role, _role.img_addInsertStone(slot), 10119, {_role._nowItem["UserBagId"], slot},
            [this, item = _role._nowItem](const Value& emptied) {
                // The answer is the number of the emptied slot; anything outside the open slots is
                // ignored.
                int slot = emptied.toInt();
                if (!refused(10119, emptied) && slot > 0 && slot <= _theEquipGemMaxNum) empty(item, slot);
            });
}

bool GemInlay::set(int slot, const Value& gem)
{
    // The check runs before anything is taken or sent, so a gem turned down here changes nothing.
    for (const Value& other : _gems)
        if (other.isRecord() && other["EffName"] == gem["EffName"])
            return Common::gameMain->alertMessage(Inter::Role_EmbeddedGemHasSomeOne), false;
    _role._gems.take(gem); // the server sends it again when it is taken out
    show(slot, gem);
    sparkle(_role._container_insertStoneBox, _role.img_addInsertStone(slot));
    askOnce(&_role, nullptr, {10118, 10111}, {_role._nowItem["UserBagId"], gem["UserBagId"], slot},
            [this](const Value& status) {
                // The gem is already out of the list and in the slot, so after a refusal the data
                // is fetched again.
                if (refused(10118, status)) _role.fetch();
            });
    return true;
}

/// Clears the slot, unless the player has chosen another item meanwhile.
void GemInlay::empty(const Value& item, int slot)
{
    if (_role._nowItem["UserBagId"] != item["UserBagId"]) return;
    show(slot, {});
    refreshGemAttachPropertys(); // the changed item may have come before the answer
}

// EffNum includes what the gems add. With 150 and a matching gem of 30, the labels show 120 and
// "+30".
void GemInlay::refreshGemAttachPropertys()
{
    for (int n : {1, 2}) {
        Value effect = _role._nowItem["EffList"][n - 1];
        std::string name = effect["EffName"].toText();
        int64_t added = 0;
        // A gem counts if its effect name occurs within the item's effect name. An empty name
        // would be found in every text, so it is ruled out first.
        for (const Value& gem : _gems)
            if (std::string raises = gem["EffName"].toText(); !raises.empty() && name.find(raises) != name.npos)
                added += gem["EffNum"].toInt();
        showEffect(_role.lbl_itemEffect(n), _role.lbl_itemEffectNum(n), name,
                   effect.isRecord() ? Value(effect["EffNum"].toInt() - added) : Value());
        _role.lbl_stoneEffectNum(n)->setText(added ? fmt::format("+{}", added) : "");
    }
}

} // namespace role
