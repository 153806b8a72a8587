#pragma once

#include "platform/base/Numbers.h"
#include "platform/text/TextFormat.h"

/// How rows or children are arranged. Gaps and paddings are in pixels; each tile has the size of the largest row.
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
    bool virtualRows = false;   ///< creates only the visible rows, and reuses them

    static ListLayout vertical(double gap, double padding = 0);
    static ListLayout horizontal(double gap, double padding = 0);
    static ListLayout tiledRows(double gapX, double gapY, double padding = 0);
    static ListLayout tiledColumns(double gapX, double gapY, double padding = 0);
    bool operator==(const ListLayout&) const = default;
};

struct Arrangement {
    std::vector<Point> places;
    Point size; ///< of everything, including the paddings
};

/// Calculates the places of rows with the given sizes. A view size of 0 means: as large as the rows need.
Arrangement arrange(const ListLayout& layout, const std::vector<Point>& sizes, Point view);
