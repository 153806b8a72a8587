#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/BaseUI.h"
#include "kit/GoodsItem.h"

/// How a row of goods looks.
struct GoodsRowStyle {
    double width = 0;      ///< the row is centred in it; 0 = it begins at the left
    double step = 60;      ///< from one cell to the next
    bool needed = false;   ///< "owned/needed" below each cell, red while it is too little
    bool names = false;    ///< below each cell
    bool touchable = true; ///< a tap opens the info box
};
/// Fills a box with one cell for each goods record; what was in it goes.
void showGoods(Container* box, const Value& goods, const GoodsRowStyle& style = {});

/// "3/5": owned `NowNum`, or `Num`, and `NeedNum`; red while it is too little.
void showNeeded(Label* label, const Value& goods, bool onPaper = false);
/// A label over the foot of a material's picture: how many are needed.
Ref<Label> addCount(Image* picture);
void showCount(Label* count, const Value& material); ///< red while there are too few

/// The controls of a window's own info box; each may be missing.
struct GoodsInfoBox {
    Container* box = nullptr;
    Image* picture = nullptr;
    Label *name = nullptr, *info = nullptr, *price = nullptr;
    double darkness = 0.7; ///< of what lies behind it
};
bool hasInfo(const Value& goods); ///< gold and crystals explain themselves
void fillInfoBox(const GoodsInfoBox& box, const Value& goods);
void openInfoBox(const GoodsInfoBox& box, const Value& goods); ///< filled, if there is something to tell
/// Opens it at each tap on a cell of the window.
void useInfoBox(BaseUI* window, const GoodsInfoBox& box);
/// A call-out beside the cell, for windows without a box of their own: what a tap does unless useInfoBox() was called.
void showGoodsInfo(Node* cell, const Value& goods);

/// The square cell of the bag and the mailbox, for lists and page lists.
class GoodsListItem_Bag : public BaseListItemRender
{
public:
    GoodsListItem_Bag();

protected:
    void selectedStateChanged() override;

    Ref<Image> _frame; ///< of the chosen one

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _icon;
    Ref<Label> _badge;
};
