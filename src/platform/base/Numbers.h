#pragma once

#include <algorithm>
#include <cmath>
#include <vector>

struct Point {
    double x = 0, y = 0;
    bool operator==(const Point&) const = default;
};

struct Rect {
    double x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;

    double right() const { return x + width; }
    double bottom() const { return y + height; }
    bool empty() const { return width <= 0 || height <= 0; }
    /// The left and the top edge belong to the rectangle, the others do not.
    bool contains(Point p) const { return p.x >= x && p.x < right() && p.y >= y && p.y < bottom(); }
    /// Rectangles that only touch do not intersect.
    bool intersects(const Rect& r) const
    {
        return x < r.right() && r.x < right() && y < r.bottom() && r.y < bottom() && !empty() && !r.empty();
    }
    Rect intersection(const Rect& r) const
    {
        double left = std::max(x, r.x), top = std::max(y, r.y);
        return {left, top, std::max(0.0, std::min(right(), r.right()) - left),
                std::max(0.0, std::min(bottom(), r.bottom()) - top)};
    }
    Rect united(const Rect& r) const
    {
        double left = std::min(x, r.x), top = std::min(y, r.y);
        return {left, top, std::max(right(), r.right()) - left, std::max(bottom(), r.bottom()) - top};
    }
};

/// A random number in [0, 1). All random numbers come from here, so that tests can seed them.
double chance();
void seedChance(unsigned seed);

/// The filled share of a bar: 0 when there is no maximum.
inline double ratio(double value, double max) { return max > 0 && value > 0 ? std::min(value / max, 1.0) : 0; }

/// A stable sort that is safe even if `less` is inconsistent.
template <class T, class Less> void stableSort(std::vector<T>& items, Less less)
{
    std::vector<T> merged(items.size());
    for (size_t width = 1; width < items.size(); width *= 2) {
        for (size_t from = 0; from < items.size(); from += 2 * width) {
            size_t middle = std::min(from + width, items.size()), to = std::min(from + 2 * width, items.size());
            size_t left = from, right = middle;
            for (size_t i = from; i < to; ++i) {
                bool takeRight = left == middle || (right < to && less(items[right], items[left]));
                merged[i] = std::move(items[takeRight ? right++ : left++]);
            }
        }
        items.swap(merged);
    }
}
