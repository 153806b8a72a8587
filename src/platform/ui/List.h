#pragma once

#include "platform/ui/Collection.h"
#include "platform/ui/ListLayout.h"
#include "platform/ui/Scroller.h"

class List;

/// The interface through which a list controls its rows. A row that selects itself dispatches "change".
class ListRow
{
public:
    virtual ~ListRow() = default;
    virtual void setRowData(const Value& data) = 0; ///< called before setRowSelected()
    virtual void setRowIndex(int) {}
    virtual void setOwner(List*) {}
    virtual void setRowSelected(bool) {}
    virtual bool rowSelected() const { return false; }
};

/// Shows a row for each record of a collection. Event: "change" when the selection has changed, by touch or code.
class List : public Scroller
{
public:
    using RowFactory = std::function<Ref<Control>()>; ///< the control should also be a ListRow

    List() = default;
    Collection* collection() const { return _collection; }
    void setCollection(Collection* collection); ///< selects nothing, unless selectionKey is set
    void setItems(Value list) { setCollection(make<Collection>(std::move(list))); }
    void setRowFactory(RowFactory factory);
    template <class Row> void setRow()
    {
        setRowFactory([] { return Ref<Control>(make<Row>()); });
    }
    void setLayout(const ListLayout& layout);

    /// The name of a key in the records, such as "Id". If it is set, the record with the same key is selected again in
    /// a new collection, or else the first one.
    const char* selectionKey = nullptr;
    int selectedIndex() const { return _selected; }
    void setSelectedIndex(int index); ///< -1 = none
    Value selectedItem() const { return _selected < 0 ? Value() : (*_collection)[_selected]; }
    void setSelectedItem(const Value& item) { setSelectedIndex(_collection ? _collection->indexOf(item) : -1); }

    Control* row(int index) const; ///< null while the row has no control
    int rowIndex(const Control* row) const;

protected:
    void redraw() override;
    Point contentSize() override { return _arranged.size; }

private:
    struct Row {
        Value item;
        Ref<Control> control;
        bool stale = true; ///< doesn't show its record yet
    };
    void collectionChanged(Event& event);
    void rearrange(bool keepSelection = true);
    void drop(Row& row);
    Control* show(int index);
    void rowChanged(Event& event);
    void rowResized() { invalidate(Layout); }

    Ref<Collection> _collection;
    RowFactory _factory;
    ListLayout _layout;
    std::vector<Row> _rows; ///< one for each record
    std::vector<Ref<Control>> _spare;
    Arrangement _arranged;
    Point _rowSize; ///< of the first one; virtual rows all have the same size
    int _selected = -1;
};
