/*
 * Keeps a paged list and its page indicator in step. Scrolling the list selects the page in the
 * indicator, and a change of the indicator scrolls the list. The setters pass their values on and
 * invalidate the control; redraw() then sets sizes, page count and the indicator's place.
 */
#include "kit/PageList.h"

#include "kit/assets/SharedAtlases.h"

PageList::PageList()
{
    _indicator = make<PageIndicator>(commonPicture("pageIconSmall"), commonPicture("pageIconBig"));
    ListLayout pages = ListLayout::tiledRows(0, 0);
    pages.paging = ListLayout::Across;
    _list->setLayout(pages);
    _list->snapToPages = true;
    _list->horizontalPolicy = Scroller::Policy::On;
    add(_list);
    add(_indicator);
    listen(_list.get(), "scroll", this, &PageList::scrolled);
    listen(_indicator.get(), "change", this, &PageList::turnPage);
}

List* PageList::list() const
{
    localBounds(); // makes sure that its size is up to date
    return _list;
}

void PageList::setLayout(const ListLayout& layout)
{
    _list->setLayout(layout);
    invalidate(Data);
}

void PageList::setGap(int gap)
{
    _gap = gap;
    invalidate(Data);
}

void PageList::setItemRendererFactory(List::RowFactory factory)
{
    _list->setRowFactory(std::move(factory));
    invalidate(Data);
}

// With a MaxCount of 8, 5 items get 3 empty records; a longer collection isn't cut.
void PageList::fillUp(Collection* items) const
{
    while (MaxCount != 2147483647 && items->size() < MaxCount) items->add(Value::record());
}

void PageList::setDataArrary(const Value& items)
{
    Value own = Value::list();
    for (const Value& item : items) own.push(item);
    setDataList(make<Collection>(own));
}

void PageList::setDataList(Collection* items)
{
    // Holds a collection that the caller has just made and nobody else owns yet, until the list
    // has it.
    Ref<Collection> keep(items);
    fillUp(items);
    _list->setCollection(items);
    invalidate(Data);
}

void PageList::turnPage() { _list->scrollToPage(_indicator->selectedIndex(), 0); }

void PageList::scrolled()
{
    _indicator->setSelectedIndex(_list->pageX());
    dispatch("scroll");
}

void PageList::redraw()
{
    // An explicit size below 0 counts as not set, and the list then keeps its own.
    if (_explicitWidth >= 0) _list->setWidth(_explicitWidth);
    if (_explicitHeight >= 0) _list->setHeight(_explicitHeight);
    if (_explicitWidth >= 0) _indicator->setWidth(_explicitWidth);
    _indicator->setPageCount(_list->pageCountX());
    _indicator->setSelectedIndex(_list->pageX());
    // Read after the list got its height: 300 with a gap of 10 puts the indicator at 310. The
    // content size below leaves the indicator out.
    _indicator->setY(_gap + _list->height());
    setContentSize(_list->width(), _list->height());
    invalidate(Layout); // check again before the next draw: the list's records can change without a notice
}
