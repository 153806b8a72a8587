/*
 * Computes where the rows or tiles of a list go from their sizes alone, without touching a node. A
 * vertical list is placed by column(), tiles in rows by tiles(). The two other kinds swap x and y
 * in the layout, the sizes and the view, go through arrange() once more and swap the result back,
 * so each rule for gaps, alignment and pages is written for one direction only. Nothing is kept
 * between calls.
 */
#include "platform/ui/ListLayout.h"

static ListLayout made(ListLayout::Kind kind, double gapX, double gapY, double padding)
{
    return {kind, gapX, gapY, padding, padding, padding, padding};
}
ListLayout ListLayout::vertical(double gap, double padding) { return made(Vertical, gap, gap, padding); }
ListLayout ListLayout::horizontal(double gap, double padding) { return made(Horizontal, gap, gap, padding); }
ListLayout ListLayout::tiledRows(double x, double y, double padding) { return made(TiledRows, x, y, padding); }
ListLayout ListLayout::tiledColumns(double x, double y, double padding) { return made(TiledColumns, x, y, padding); }

static double share(Align align) { return align == Align::Center ? 0.5 : align == Align::Right ? 1 : 0; }

static Arrangement column(const ListLayout& layout, const std::vector<Point>& sizes, Point view)
{
    Arrangement out;
    double widest = 0, y = layout.paddingTop;
    for (Point size : sizes) widest = std::max(widest, size.x);
    // Rows align within the view, or within the widest row if that is wider: a row of 40, centred
    // in a view of 100 without padding, starts at 30.
    double room = std::max(widest, view.x - layout.paddingLeft - layout.paddingRight);
    for (Point size : sizes) {
        out.places.push_back({layout.paddingLeft + share(layout.alignX) * (room - size.x), y});
        y += size.y + layout.gapY;
    }
    // The loop has added a gap behind the last row too, which must not count in the size.
    if (!sizes.empty()) y -= layout.gapY;
    out.size = {layout.paddingLeft + widest + layout.paddingRight, y + layout.paddingBottom};
    // Only spare height moves the rows, so content higher than the view still starts at its top
    // padding.
    double shift = share(layout.alignY) * std::max(0.0, view.y - out.size.y);
    for (Point& place : out.places) place.y += shift;
    return out;
}

/// How many cells fit in; at least one.
static int fitting(double room, double cell, double gap, int all)
{
    // Without a limit everything goes into one line. The second test also keeps a negative gap
    // from making the divisor zero or negative.
    if (room <= 0 || cell + gap <= 0) return std::max(all, 1);
    // Cells need one gap less than their number, so the room gets one more: 100 with cells of 30
    // and gaps of 5 gives 105 / 35 = 3. The tiny addition keeps an exact fit from being cut down
    // by rounding.
    return std::max(1, int((room + gap) / (cell + gap) + 1e-6));
}

static Arrangement tiles(const ListLayout& layout, const std::vector<Point>& sizes, Point view)
{
    Point cell;
    for (Point size : sizes) cell = {std::max(cell.x, size.x), std::max(cell.y, size.y)};
    if (layout.square) cell.x = cell.y = std::max(cell.x, cell.y);
    int count = int(sizes.size());
    double sides = layout.paddingLeft + layout.paddingRight, ends = layout.paddingTop + layout.paddingBottom;
    int columns = view.x > 0 ? fitting(view.x - sides, cell.x, layout.gapX, count) : std::max(count, 1);
    int rows = (count + columns - 1) / columns;
    bool paged = layout.paging != ListLayout::None && view.x > 0 && view.y > 0;
    if (paged) rows = fitting(view.y - ends, cell.y, layout.gapY, rows);

    auto length = [](int cells, double size, double gap) { return cells ? cells * (size + gap) - gap : 0; };
    // A first page that isn't full counts only the rows it has, so that alignment centres the
    // tiles and not the empty rows.
    Point used{sides + length(std::min(columns, count), cell.x, layout.gapX),
               ends + length(paged ? std::min(rows, (count + columns - 1) / columns) : rows, cell.y, layout.gapY)};
    Point shift{layout.paddingLeft + share(layout.alignX) * std::max(0.0, view.x - used.x),
                layout.paddingTop + share(layout.alignY) * std::max(0.0, view.y - used.y)};
    Arrangement out{{}, used};
    // 10 tiles in 3 columns and 2 rows fill 6 cells a page, so (10 + 5) / 6 = 2 pages. Tile 7 is
    // then cell 1 of page 1: second column, first row.
    int pages = paged ? std::max(1, (count + columns * rows - 1) / (columns * rows)) : 1;
    if (paged)
        out.size = layout.paging == ListLayout::Across ? Point{pages * view.x, view.y} : Point{view.x, pages * view.y};
    for (int i = 0; i < count; ++i) {
        int page = paged ? i / (columns * rows) : 0, cellIndex = paged ? i % (columns * rows) : i;
        Point place{shift.x + cellIndex % columns * (cell.x + layout.gapX),
                    shift.y + cellIndex / columns * (cell.y + layout.gapY)};
        if (layout.paging == ListLayout::Across) place.x += page * view.x;
        if (layout.paging == ListLayout::Down) place.y += page * view.y;
        out.places.push_back(place);
    }
    return out;
}

static Point turned(Point p) { return {p.y, p.x}; }

/// Exchanges x and y, so that a layout of columns can be calculated like one of rows.
static ListLayout turned(const ListLayout& l)
{
    // Values follow the order of the fields: left becomes top and bottom becomes right, matching
    // the swapped axes.
    ListLayout out{l.kind == ListLayout::Horizontal ? ListLayout::Vertical : ListLayout::TiledRows,
                   l.gapY,
                   l.gapX,
                   l.paddingLeft,
                   l.paddingBottom,
                   l.paddingRight,
                   l.paddingTop,
                   l.alignY,
                   l.alignX};
    if (l.paging == ListLayout::Across) out.paging = ListLayout::Down;
    if (l.paging == ListLayout::Down) out.paging = ListLayout::Across;
    out.square = l.square;
    return out;
}

Arrangement arrange(const ListLayout& layout, const std::vector<Point>& sizes, Point view)
{
    if (layout.kind == ListLayout::Vertical) return column(layout, sizes, view);
    if (layout.kind == ListLayout::TiledRows) return tiles(layout, sizes, view);
    std::vector<Point> other;
    for (Point size : sizes) other.push_back(turned(size));
    // The turned kind is Vertical or TiledRows, so this recursion ends after one step.
    Arrangement out = arrange(turned(layout), other, turned(view));
    for (Point& place : out.places) place = turned(place);
    out.size = turned(out.size);
    return out;
}
