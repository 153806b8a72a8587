#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/BaseUI.h"
#include "kit/GoodsItem.h"

/// How a row of goods looks.
struct GoodsRowStyle {
    double width = 0;            ///< the room for the row, which is shrunk if it is longer; 0 = any
    Align align = Align::Center; ///< within `width`
    double step = 60;            ///< px from one cell to the next
    bool needed = false;         ///< shows "owned/needed" below each cell, in red if too few
    bool names = false;          ///< shows the name below each cell
    bool touchable = true;       ///< a tap opens the info box
};
/// Replaces the content of a box by one cell for each goods record.
void showGoods(Container* box, const Value& goods, const GoodsRowStyle& style = {});

/// Shows "3/5": `NowNum` and `NeedNum`; red if too few.
void showNeeded(Label* label, const Value& goods, bool onPaper = false);
/// Adds a label for the needed number to the lower edge of a material's picture.
Ref<Label> addCount(Image* picture);
void showCount(Label* count, const Value& material); ///< red if too few

/// The controls of a window's own info box; each may be null.
struct GoodsInfoBox {
    Container* box = nullptr;
    Image* picture = nullptr;
    Label *name = nullptr, *info = nullptr, *price = nullptr;
    double darkness = 0.7; ///< opacity of the quad behind it
};
bool hasInfo(const Value& goods); ///< false for gold and crystals
void fillInfoBox(const GoodsInfoBox& box, const Value& goods);
void openInfoBox(const GoodsInfoBox& box, const Value& goods); ///< opens it if there is something to tell
/// Opens the box when the player taps any goods cell of the window.
void useInfoBox(BaseUI* window, const GoodsInfoBox& box);
/// Shows a call-out beside the cell. This is what a tap does in windows without useInfoBox().
void showGoodsInfo(Node* cell, const Value& goods);

/// The square cell of the bag and the mailbox, for lists and page lists.
class GoodsListItem_Bag : public BaseListItemRender
{
public:
    GoodsListItem_Bag();

protected:
    void selectedStateChanged() override;

    Ref<Image> _frame; ///< shown while the cell is selected

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _icon;
    Ref<Label> _badge;
};
