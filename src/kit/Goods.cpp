/*
 * Turns goods records into what the player sees: rows of cells, owned and needed numbers, info
 * boxes and the square cell of the bag. showGoods() builds one GoodsItem for each record, and a
 * tapped cell sends its record up the display tree as SHOW_INFO. In a window that called
 * useInfoBox() the listener stops that event and fills the window's own box; otherwise the cell
 * falls back to showGoodsInfo(). Both ways ask hasInfo() first, so currencies and values that
 * aren't records open nothing.
 */
#include "kit/Goods.h"

#include "data/GoodsSort.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/Texts.h"
#include "kit/Visual.h"
#include "platform/text/Tones.h"

#include <algorithm>
#include <fmt/format.h>

constexpr double kCell = 56;

// Rows of cells ------------------------------------------------------------------------------------------------

void showNeeded(Label* label, const Value& goods, bool onPaper)
{
    // Owning exactly the needed number is enough: 5/5 is good, 4/5 is bad. The paper tones are for
    // labels on a paper background.
    int has = goods["NowNum"].toInt(), needs = goods["NeedNum"].toInt();
    label->setText(fmt::format("{}/{}", has, needs));
    if (onPaper)
        label->setColor(has < needs ? Tone::PaperBad : Tone::PaperGood);
    else
        label->setColor(has < needs ? Tone::Bad : Tone::Good);
}

// The picture must already have a parent, because the label becomes its sibling. The place is
// computed once, so a picture that is moved later leaves its number behind.
Ref<Label> addCount(Image* picture)
{
    auto count = make<Label>("0", TextFormat{.size = 15, .color = Tone::Player, .bold = true, .align = Align::Right});
    // With right alignment the digits end 45 px from the picture's left edge, however many there
    // are.
    count->setWidth(45);
    count->move(picture->x(), picture->y() + 25);
    count->setTouchable(false);
    setBroad(count);
    picture->parent()->add(count);
    return count;
}

void showCount(Label* count, const Value& material)
{
    count->setText(material["NeedNum"]);
    count->setColor(material["NowNum"].toInt() < material["NeedNum"].toInt() ? Tone::Bad : Tone::Player);
}

// The label is one step wide and centred on the cell, so the texts of neighbouring cells get equal
// room. With a step of 60 it starts at (56 - 60) / 2 = -2.
static Ref<Label> below(double y, const GoodsRowStyle& style)
{
    auto label = make<Label>(std::string(), TextFormat{.size = 14, .align = Align::Center});
    label->setWidth(style.step);
    label->move((kCell - style.step) / 2, y);
    label->setOutline(1);
    label->setTouchable(false);
    return label;
}

void showGoods(Container* box, const Value& goods, const GoodsRowStyle& style)
{
    box->removeAll(true);
    // The last cell needs its own width rather than a step. Five goods at step 60 take 4 * 60 + 56
    // = 296 px; in a width of 148 they are halved, while in 400 they keep their size, as the scale
    // never exceeds 1.
    double all = (goods.size() - 1) * style.step + kCell, scale = style.width ? std::min(1.0, style.width / all) : 1;
    // Only a centred row with a given width gets an offset: 296 px in 400 start at 52. It is cut
    // to whole pixels.
    double x = style.width && style.align == Align::Center ? int((style.width - all * scale) / 2) : 0;
    for (const Value& entry : goods) {
        auto cell = make<GoodsItem>();
        // A shrunk cell stays vertically centred in the full cell height: at scale 0.5 it moves
        // down by 14 px.
        cell->move(x, kCell * (1 - scale) / 2);
        cell->setScale(scale);
        cell->setGoodsData(entry);
        cell->setIsDispatcher(style.touchable);
        double y = kCell;
        if (style.needed) {
            // Must come after setGoodsData(), which decides anew whether the badge is visible.
            cell->hideCount();
            auto count = below(y, style);
            showNeeded(count, entry);
            cell->add(count);
            // Makes room for the name, which otherwise takes this place directly below the cell.
            y += 18;
        }
        if (style.names) {
            auto name = below(y, style);
            showName(name, entry["Name"]);
            cell->add(name);
        }
        box->add(cell);
        // The cells were shrunk, so the distance between them has to shrink by the same factor.
        x += style.step * scale;
    }
}

// The info box -------------------------------------------------------------------------------------------------

bool hasInfo(const Value& goods)
{
    int sort = goods["GoodsSortId"].toInt();
    return goods.isRecord() && sort != GoodsSort::Money && sort != GoodsSort::GameMoney;
}

void fillInfoBox(const GoodsInfoBox& box, const Value& goods)
{
    if (box.picture) {
        box.picture->setTexture(icon(goods["Pic"].toText()));
        // Takes the size of the new texture, as the one before may have had another.
        box.picture->actualSize();
    }
    if (box.name) box.name->setText(goods["Name"]);
    if (box.info) box.info->setText(goods["Info"]);
    if (box.price) box.price->setText(goods["SellPrice"].toInt());
}

void openInfoBox(const GoodsInfoBox& box, const Value& goods)
{
    if (!hasInfo(goods)) return;
    fillInfoBox(box, goods);
    openBox(box.box, {.darkness = box.darkness});
}

void useInfoBox(BaseUI* window, const GoodsInfoBox& box)
{
    // The listener keeps a copy of the struct but not of the controls, so these must live as long
    // as the window listens.
    listen(window, GoodsItem::SHOW_INFO, window, [box](Event& event) {
        // GoodsItem checks this after dispatching; without it the call-out would appear as well as
        // the box.
        event.stop();
        openInfoBox(box, event.data);
    });
}

void showGoodsInfo(Node* cell, const Value& goods)
{
    // The name is the heading of the call-out, so a record without one shows nothing. A missing
    // description only drops the line break.
    if (!hasInfo(goods) || goods["Name"].text().empty()) return;
    std::string info = goods["Info"].toText();
    callOut(cell, fmt::format("<b>{}</b>{}{}", goods["Name"].text(), info.empty() ? "" : "<br />", info));
}

// The cell of the bag --------------------------------------------------------------------------------------------

constexpr double kIcon = 43;

GoodsListItem_Bag::GoodsListItem_Bag()
    : _frame(make<Image>(commonPicture("selectkuang"))), _icon(make<Image>()),
      _badge(make<Label>(std::string(), TextFormat{.size = 15, .align = Align::Right}))
{
    constexpr double kSize = 48, kBeyond = 4; // px by which the frame is larger than the cell, on each side
    hitsByShape = true;
    setWidth(kSize);
    setHeight(kSize);
    auto ground = make<Image>(commonPicture("goodsBlackBg"));
    _frame->move(-kBeyond, -kBeyond);
    // The frame is 48 + 2 * 4 = 56 px wide and starts at -4, so it surrounds the cell evenly.
    _frame->setWidth(kSize + 2 * kBeyond);
    _frame->setHeight(kSize + 2 * kBeyond);
    _icon->move((kSize - kIcon) / 2, (kSize - kIcon) / 2);
    _badge->setWidth(kSize - 5);
    _badge->setY(28);
    _badge->setOutline(2); // or it would be gold on gold
    for (Node* part : std::initializer_list<Node*>{_frame, _badge}) part->setTouchable(false);
    // The order of adding is the order of drawing: the badge comes last to stay readable on top of
    // the icon.
    for (Node* part : std::initializer_list<Node*>{ground, _frame, _icon, _badge}) add(part);
    selectOnTap();
}

void GoodsListItem_Bag::reDrawWithDataChanged()
{
    constexpr unsigned kWhite = 0xFFFFFF, kYellow = Tone::Player;
    // An empty cell has no picture name. The icon is then hidden rather than left with the picture
    // of the goods shown before.
    Ref<Texture> picture = _data["Pic"].text().empty() ? nullptr : icon(_data["Pic"].text());
    _icon->setVisible(picture);
    if (picture) {
        _icon->setTexture(picture);
        // Set again after each change of texture, so that pictures of any size fill the same
        // square.
        _icon->setWidth(kIcon);
        _icon->setHeight(kIcon);
    }
    int level = _data["StrengthenLv"].toInt(), count = _data["Num"].toInt(); // exact: it is shown nowhere else
    _badge->setColor(level > 0 ? kYellow : kWhite);
    // The level wins over the number: level 3 with 5 pieces shows "+3", level 0 with 5 pieces
    // shows "5", and a single piece without a level shows nothing.
    _badge->setText(level > 0 ? fmt::format("+{}", level) : count > 1 ? std::to_string(count) : "");
    // The frame depends on the record too, so new data can change it without a new selection.
    selectedStateChanged();
}

void GoodsListItem_Bag::selectedStateChanged()
{
    // A tap marks only cells whose record has a `Rank`, while `isSelected` in the record shows the
    // frame whatever the list has selected.
    bool isChosen = (_isSelected && _data.has("Rank")) || _data["isSelected"].toBool();
    _frame->setVisible(isChosen);
}
