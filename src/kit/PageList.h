#pragma once

#include "platform/ui/List.h"
#include "platform/ui/PageIndicator.h"

/// Rows on pages side by side, with an indicator below. Event: "scroll".
class PageList : public Control
{
public:
    PageList();

    /// The inner list: its items, its selection and their "change".
    List* list() const;
    PageIndicator* pageIndicator() const { return _indicator; }
    void setLayout(const ListLayout& layout);
    void setGap(int gap); ///< between list and indicator; negative overlaps
    template <class Row> void setItemRendererType()
    {
        setItemRendererFactory([] { return Ref<Control>(make<Row>()); });
    }
    void setItemRendererFactory(List::RowFactory factory);
    /// Filled up with empty records to MaxCount; a new list of its own, or the given one itself.
    void setDataArrary(const Value& items);
    void setDataList(Collection* items);

    int MaxCount = 2147483647; ///< as it stands nothing is filled up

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
