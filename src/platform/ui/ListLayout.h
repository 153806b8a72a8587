#pragma once

#include "platform/base/Numbers.h"
#include "platform/text/TextFormat.h"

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
    bool operator==(const ListLayout&) const = default;
};

struct Arrangement {
    std::vector<Point> places;
    Point size; ///< of all, with the paddings
};

/// Places rows of the given sizes in a view; 0 = as long as the rows need.
Arrangement arrange(const ListLayout& layout, const std::vector<Point>& sizes, Point view);
