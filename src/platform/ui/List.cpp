/*
 * Keeps one row entry per record and gives it a control when it has to be shown. Collection events
 * update the entries one by one, or rearrange() matches them all against the records again.
 * redraw() measures and arranges the rows, then calls show() for those to be displayed; with
 * virtual rows, drop() puts the others' controls into _spare for reuse. Selection changes from
 * code and from rows meet in setSelectedIndex().
 */
#include "platform/ui/List.h"

void List::setCollection(Collection* collection)
{
    if (collection == _collection) return;
    // Read before the switch, since the selected index belongs to the old collection.
    Value chosen = selectionKey ? selectedItem()[selectionKey] : Value();
    for (const char* type : {"add", "remove", "replace", "update", "change"}) {
        if (_collection) unlisten(_collection.get(), type, this, &List::collectionChanged);
        if (collection) listen(collection, type, this, &List::collectionChanged);
    }
    _collection = collection;
    rearrange(false);
    if (!collection || !selectionKey || !collection->list()[0].has(selectionKey)) return;
    // If the old key is now at index 3, that row is selected; a key not found gives -1, which
    // becomes 0. Listeners may already have got a "change" from rearrange() for the lost
    // selection.
    setSelectedIndex(chosen.isAbsent() ? 0 : std::max(findRow(collection->list(), selectionKey, chosen), 0));
}

void List::setRowFactory(RowFactory factory)
{
    _factory = std::move(factory);
    // Comes before the spares are disposed, because virtual rows put their controls there.
    for (Row& row : _rows) drop(row);
    for (const auto& spare : _spare) spare->dispose();
    _spare.clear();
    invalidate(Data);
}

void List::setLayout(const ListLayout& layout)
{
    bool isAcross = layout.paging == ListLayout::Across || layout.kind == ListLayout::Horizontal ||
                    layout.kind == ListLayout::TiledColumns;
    (isAcross ? verticalPolicy : horizontalPolicy) = Policy::Off;
    // Checked after the policies, so that they are set even if the layout is equal.
    if (_layout == layout) return;
    _layout = layout;
    invalidate(Layout);
}

void List::collectionChanged(Event& event)
{
    static const EventType kAdd("add"), kRemove("remove"), kChange("change");
    int index = event.data.toInt(), size = _collection->size();
    // The number of rows there should be after this event. With 5 rows and an "add" it is 6; if
    // the collection has 7, something changed unreported and all rows are matched again.
    int known = int(_rows.size()) + (event.type == kAdd) - (event.type == kRemove);
    if (event.type == kChange || known != size) return rearrange();
    invalidate(Data);
    if (event.type == kAdd) {
        _rows.insert(_rows.begin() + index, Row{(*_collection)[index]});
        // Inserting at 2 while 2 is selected moves the selection to 3. It is still the same
        // record, so there is no "change".
        if (index <= _selected) ++_selected;
    } else if (event.type == kRemove) {
        drop(_rows[index]);
        _rows.erase(_rows.begin() + index);
        if (index == _selected) return setSelectedIndex(-1);
        if (index < _selected) --_selected;
    } else {
        _rows[index].item = (*_collection)[index];
        _rows[index].stale = true;
    }
}

/// Moves rows to the new places of their records, and removes rows whose record is gone.
void List::rearrange(bool keepSelection)
{
    invalidate(Data);
    std::vector<Row> old = std::exchange(_rows, {});
    int before = std::exchange(_selected, -1);
    for (int i = 0; _collection && i < _collection->size(); ++i) {
        Value item = (*_collection)[i];
        // Most records are at their old place or behind it, so the search begins there.
        auto isIt = [&](const Row& row) { return !row.item.isAbsent() && row.item == item; };
        auto here = old.begin() + std::min(i, int(old.size())), found = std::find_if(here, old.end(), isIt);
        if (found == old.end()) found = std::find_if(old.begin(), here, isIt);
        // A failed second search returns `here`, which can be a real row with another record, so
        // it is tested again.
        bool known = found != old.end() && isIt(*found);
        bool selected = known && found - old.begin() == before;
        // The emptied old entry can't match again, so equal records each get their own row.
        _rows.push_back(known ? std::exchange(*found, {}) : Row{item});
        if (selected && keepSelection) _selected = i;
    }
    for (Row& row : old) drop(row);
    if (!keepSelection)
        for (Row& row : _rows) row.stale = true; // old records may have been changed, too
    // Reports a lost selection, not one that merely moved to another index.
    if (before >= 0 && _selected < 0) dispatch("change");
}

void List::drop(Row& row)
{
    Ref<Control> control = std::exchange(row.control, nullptr);
    row.stale = true;
    if (!control) return;
    if (!_layout.virtualRows) return control->dispose();
    control->removeFromParent();
    _spare.push_back(control);
}

Control* List::show(int index)
{
    Row& row = _rows[index];
    if (!row.control && !_spare.empty()) {
        row.control = _spare.back();
        _spare.pop_back();
    } else if (!row.control) {
        row.control = _factory();
        // Listeners are attached at creation only; a spare control still has them.
        listen(row.control.get(), "change", this, &List::rowChanged);
        listen(row.control.get(), "resize", this, &List::rowResized);
    }
    Ref<Control> control = row.control;
    auto* told = dynamic_cast<ListRow*>(control.get());
    if (told) told->setRowIndex(index);
    // Cleared before the control is filled, so that setSelectedIndex() already reaches this row if
    // the selection changes meanwhile.
    if (!std::exchange(row.stale, false)) return control;
    control->invalidate();
    if (!told) return control;
    told->setOwner(this);
    // The copy stays valid even if the call changes _rows.
    told->setRowData(Value(row.item));
    told->setRowSelected(index == _selected);
    return control;
}

void List::redraw()
{
    int size = _collection ? _collection->size() : 0;
    if (isInvalid(Data) && int(_rows.size()) != size) rearrange(); // the list was changed without the collection
    if (!_factory) return Scroller::redraw();
    Point view{std::max(_explicitWidth, 0.0), std::max(_explicitHeight, 0.0)};
    // Mere scrolling keeps the arrangement and skips measuring.
    if (isInvalid(~Scroll)) {
        std::vector<Point> sizes;
        for (int i = 0; i < int(_rows.size()); ++i) {
            if (i > 0 && _layout.virtualRows) {
                // Virtual rows take the size of the first, so 1000 records need one control for
                // measuring.
                sizes.resize(_rows.size(), sizes.front());
                break;
            }
            Control* row = show(i);
            sizes.push_back({row->width(), row->height()});
        }
        _arranged = arrange(_layout, sizes, view);
        _rowSize = sizes.empty() ? Point{} : sizes.front();
    }
    Scroller::redraw();

    Rect shown{scrollX(), scrollY(), localBounds().width, localBounds().height};
    // Counts displayed rows only: if rows 10 and 11 are visible, they become children 0 and 1.
    int place = 0;
    // Drawing a row may change the selection, and its listeners may change the records.
    for (size_t i = 0; i < std::min(_rows.size(), _arranged.places.size()); ++i) {
        Point at = _arranged.places[i];
        if (_layout.virtualRows && !shown.intersects({at.x, at.y, _rowSize.x, _rowSize.y})) {
            // A row further down can take over this control in the same loop.
            drop(_rows[i]);
            continue;
        }
        Control* row = show(i);
        row->move(at.x, at.y);
        if (content()->childAt(place) != row) content()->addAt(row, place);
        ++place;
    }
}

void List::setSelectedIndex(int index)
{
    if (!_collection || index < 0 || index >= _collection->size()) index = -1;
    if (index == _selected) return;
    // Set before the rows are told: their own "change" events then find the selection as wanted,
    // and rowChanged() stops there.
    int before = std::exchange(_selected, index);
    auto tell = [this](int index, bool selected) {
        // A stale row gets its selection from show() when it is filled.
        if (index < 0 || index >= int(_rows.size()) || _rows[index].stale) return;
        if (auto* row = dynamic_cast<ListRow*>(_rows[index].control.get())) row->setRowSelected(selected);
    };
    tell(before, false);
    tell(index, true);
    dispatch("change");
}

/// Called when a row has selected or deselected itself.
void List::rowChanged(Event& event)
{
    auto* control = dynamic_cast<Control*>(event.currentTarget.get());
    auto* row = dynamic_cast<ListRow*>(control);
    int index = rowIndex(control);
    // A "change" from a control inside the row, such as a check box, isn't about the selection.
    if (!row || index < 0 || event.target != event.currentTarget) return;
    bool wanted = row->rowSelected();
    if (wanted == (index == _selected)) return;
    // A tap that became a scroll must not select, so the row is set back.
    if (wanted && isScrolling()) return row->setRowSelected(false);
    setSelectedIndex(wanted ? index : -1);
}

int List::rowIndex(const Control* row) const
{
    // Null would match a row without a control, so it is ruled out first.
    for (int i = 0; row && i < int(_rows.size()); ++i)
        if (_rows[i].control == row) return i;
    return -1;
}

Control* List::row(int index) const
{
    // Called for its side effect: it redraws if needed, so the rows are current.
    localBounds();
    return index >= 0 && index < int(_rows.size()) ? _rows[index].control.get() : nullptr;
}
