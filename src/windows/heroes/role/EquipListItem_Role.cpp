/*
 * Draws an equipment slot as a stack of pictures with a strengthening level, and turns a tap into
 * a "select" event. The constructor builds the layers once; after that show only swaps textures,
 * colours and visibility. show also keeps the record in data, which setIsSelected reads to choose
 * the glow, so the item has to be shown before it is selected.
 */
#include "windows/heroes/role/EquipListItem_Role.h"

#include "kit/Pictures.h"
#include "kit/Visual.h"
#include "platform/text/Tones.h"

#include <algorithm>
#include <fmt/format.h>

EquipListItem_Role::EquipListItem_Role(const BaseUI* window) : _window(window)
{
    auto picture = [this](const char* name, Point at) {
        // A null name makes an image without a texture; the icon stays so until show gives it one.
        auto image = make<Image>(name ? _window->selectResByName(name) : nullptr);
        image->move(at.x, at.y);
        add(image);
        return image;
    };
    _selectedGlow = picture("light02", {-10, -10});
    _glow = picture("light01", {-8, -7});
    _frame = picture("goodsRank1", {-4, -4});
    _icon = picture(nullptr, {2, 2});
    _best = picture("bestEquip", {0, 0});
    _strengthenLv =
        make<Label>(std::string(), TextFormat{.size = 15, .color = Tone::Player, .bold = true, .align = Align::Right});
    // The text is right-aligned in 46 units, which is where the icon ends: it starts at 2 and is
    // 44 wide.
    _strengthenLv->setWidth(46);
    _strengthenLv->move(0, 30);
    setBroad(_strengthenLv);
    add(_strengthenLv);
    _selectedGlow->setVisible(false);
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (isTap(event, this)) dispatch("select");
    });
}

void EquipListItem_Role::show(const Value& equip, int heroLv)
{
    constexpr unsigned kTooHigh = 0xFF6C6C, kFits = 0xFFFFFF;
    constexpr double kIcon = 44;
    data = equip;
    int rank = equip["Rank"].toInt(), lv = equip["StrengthenLv"].toInt();
    // Only five frames are used: rank 0 or an absent rank takes goodsRank1, and rank 7 takes
    // goodsRank5.
    _frame->setTexture(_window->selectResByName(fmt::format("goodsRank{}", std::clamp(rank, 1, 5))));
    // A record without a picture counts as an empty slot.
    bool isThere = !equip["Pic"].toText().empty();
    _icon->setVisible(isThere);
    if (isThere) {
        showIcon(_icon, equip["Pic"], kIcon);
        // A heroLv of 0 switches the check off. An item for level 30 is red for a hero of level 25
        // and white for one of level 30.
        _icon->setColor(heroLv && equip["EquipLv"].toInt() > heroLv ? kTooHigh : kFits);
    }
    _strengthenLv->setVisible(lv != 0);
    _strengthenLv->setText(fmt::format("+{}", lv));
    _best->setVisible(equip["isbest"].toBool());
}

void EquipListItem_Role::setIsSelected(bool selected)
{
    if (selected == _isSelected) return;
    _isSelected = selected;
    // An empty slot has rank 0 and keeps the ordinary glow even when it is selected.
    bool glows = selected && data["Rank"].toInt() > 0;
    _selectedGlow->setVisible(glows);
    _glow->setVisible(!glows);
}
