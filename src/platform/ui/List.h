#pragma once

#include "platform/ui/Control.h"

/// How rows or children are placed. Gaps and paddings in pixels; a cell has the largest row's size.
struct ListLayout {
    enum Kind { Vertical, Horizontal, TiledRows, TiledColumns };
    enum Paging { None, Across, Down };
    Kind kind = Vertical;
    double gapX = 0, gapY = 0;
    double paddingTop = 0, paddingRight = 0, paddingBottom = 0, paddingLeft = 0;
    Align alignX = Align::Left;
    Align alignY = Align::Left; ///< Left = top, Right = bottom
    Paging paging = None;       ///< tiles fill one page after the other
    bool square = false;        ///< square tiles
    bool virtualRows = false;   ///< keeps only the visible rows and uses them again

    static ListLayout vertical(double gap, double padding = 0);
    static ListLayout horizontal(double gap, double padding = 0);
    static ListLayout tiledRows(double gapX, double gapY, double padding = 0);
    static ListLayout tiledColumns(double gapX, double gapY, double padding = 0);
};

/// The records that lists show; works on the very list it was given.
/// Events: "change" (all), "add", "remove", "replace", "update" (data: index).
class Collection : public Dispatcher
{
public:
    explicit Collection(Value list = Value::list()) : _list(std::move(list)) {}
    const Value& list() const { return _list; }
    int size() const { return _list.size(); }
    Value operator[](int index) const { return _list[index]; }
    int indexOf(const Value& item) const { return _list.indexOf(item); }
    void add(Value item);
    void insert(int index, Value item);
    void removeAt(int index);
    void remove(const Value& item);
    void replace(int index, Value item);
    void sort(const std::function<bool(const Value&, const Value&)>& less);
    void removeAll();
    void update(int index); ///< redraw the row although the record is the same
    void updateAll();

private:
    Value _list;
};

class List;

/// What a list tells its rows; any control can be one.
class ListRow
{
public:
    virtual ~ListRow() = default;
    virtual void setRowData(const Value& data) = 0; ///< before the selection
    virtual void setRowIndex(int) {}
    virtual void setOwner(List*) {}
    virtual void setRowSelected(bool) {}
    virtual bool rowSelected() const { return false; }
};

/// Moves its content by the finger. Events: "scroll" at each move, "scrollComplete", "pageChange".
class Scroller : public Control
{
public:
    enum class Policy { Off, Auto, On };
    Policy horizontalPolicy = Policy::Auto, verticalPolicy = Policy::Auto;
    bool snapToPages = false;
    bool elastic = true;
    bool stopsTouchesWhileMoving = true;
    bool showBars = false;

    double scrollX() const;
    double scrollY() const;
    void setScrollX(double x);
    void setScrollY(double y);
    double maxScrollX() const; ///< validates first
    double maxScrollY() const;
    void scrollTo(double x, double y, double seconds = 0); ///< clamped to the end
    void scrollToPage(int pageX, int pageY, double seconds = 0.5);
    int pageX() const;
    int pageY() const;
    int pageCountX() const;
    int pageCountY() const;
    /// From 10 px of drag until rest, and while the dragging touch's end is delivered.
    bool isScrolling() const;
    void stopScrolling();

    Node* hitTest(Point own) override;

protected:
    Scroller();
    void redraw() override;
    void handle(Event& event) override;
    /// Where the scrolled content lies; its extent gives the limits.
    Container* content() const { return _content; }

private:
    Ref<Container> _content;
    struct Motion;
    std::shared_ptr<Motion> _motion;
};

/// Any children at any place.
class ScrollContainer : public Scroller
{
public:
    ScrollContainer() = default;
    /// Into the scrolled content; children added to the container itself lie over it and do not scroll.
    void addContent(Node* child);
    Container* contentBox() const { return content(); }
    void setLayout(const ListLayout& layout);
};

/// Rows for the records of a collection. Event: "change" at each real change of the selection, by touch or code.
class List : public Scroller
{
public:
    using RowFactory = std::function<Ref<Control>()>; ///< the control is a ListRow too

    List() = default;
    Collection* collection() const { return _collection; }
    void setCollection(Collection* collection); ///< selects none
    void setItems(Value list);                  ///< a new collection over the list
    void setRowFactory(RowFactory factory);
    template <class Row> void setRow()
    {
        setRowFactory([] { return Ref<Control>(make<Row>()); });
    }
    const ListLayout& layout() const { return _layout; }
    void setLayout(const ListLayout& layout);

    int selectedIndex() const { return _selected; }
    void setSelectedIndex(int index); ///< -1 = none
    Value selectedItem() const;
    void setSelectedItem(const Value& item);
    bool selectable = true;

    Control* row(int index) const; ///< none while it is not alive
    int rowIndex(const Control* row) const;
    void scrollToRow(int index, double seconds = 0);
    /// A row asks for the selection, as by a tap on it.
    void select(Control* row, bool selected = true);
    /// Rows take touches only through their children.
    bool rowsByShape = false;

protected:
    void redraw() override;
    void handle(Event& event) override;

private:
    Ref<Collection> _collection;
    RowFactory _factory;
    ListLayout _layout;
    std::vector<Ref<Control>> _rows;
    int _selected = -1;
};

/// Children in a layout without scrolling; reports "resize".
class LayoutGroup : public Control
{
public:
    explicit LayoutGroup(const ListLayout& layout = {}) : _layout(layout) {}
    void setLayout(const ListLayout& layout);

protected:
    void redraw() override;

private:
    ListLayout _layout;
};

/// Event: "change" only at a touch.
class PageIndicator : public Control
{
public:
    PageIndicator(Texture* normal, Texture* selected, double gap = 3, double padding = 6);
    void setPageCount(int count);
    int pageCount() const { return _count; }
    void setSelectedIndex(int index);
    int selectedIndex() const { return _selected; }

protected:
    void redraw() override;
    void handle(Event& event) override;

private:
    Ref<Texture> _normal, _chosen;
    double _gap, _padding;
    int _count = 0, _selected = 0;
};
