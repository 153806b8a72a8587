#pragma once

#include "platform/ui/List.h"
#include "platform/ui/PageIndicator.h"

/// Rows on pages side by side, with an indicator below. Event: "scroll".
class PageList : public Control
{
public:
    PageList();

    /// The list inside: use it for items, selection and "change" events.
    List* list() const;
    PageIndicator* pageIndicator() const { return _indicator; }
    void setLayout(const ListLayout& layout);
    void setGap(int gap); ///< px between list and indicator; negative = they overlap
    template <class Row> void setItemRendererType()
    {
        setItemRendererFactory([] { return Ref<Control>(make<Row>()); });
    }
    void setItemRendererFactory(List::RowFactory factory);
    /// Set the items and fill them up with empty records to MaxCount. setDataArrary() does that in a copy of the list,
    /// setDataList() in the given collection itself.
    void setDataArrary(const Value& items);
    void setDataList(Collection* items);

    int MaxCount = 2147483647; ///< default: no filling up

protected:
    void redraw() override;

private:
    void fillUp(Collection* items) const;
    void turnPage();
    void scrolled();

    Ref<List> _list = make<List>();
    Ref<PageIndicator> _indicator;
    int _gap = 0;
};
