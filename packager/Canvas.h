#pragma once

#include <cairo.h>
#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

struct Point {
    double x, y;
};

struct Colour {
    double r = 0, g = 0, b = 0, a = 1;
    constexpr Colour() = default;
    constexpr Colour(unsigned rgb, double alpha = 1)
        : r((rgb >> 16 & 255) / 255.0), g((rgb >> 8 & 255) / 255.0), b((rgb & 255) / 255.0), a(alpha)
    {
    }
    constexpr Colour alpha(double value) const
    {
        Colour result = *this;
        result.a = value;
        return result;
    }
};
Colour mix(Colour from, Colour to, double share);
inline Colour lighter(Colour colour, double share) { return mix(colour, Colour(0xFFFFFF, colour.a), share); }
inline Colour darker(Colour colour, double share) { return mix(colour, Colour(0x0A0E18, colour.a), share); }

/// A picture in memory and its drawing context. It can be passed to Cairo's functions as either of them.
class Canvas
{
public:
    /// `density` pixels for each unit that is drawn.
    Canvas(int width, int height, int density = 1);
    Canvas(const Canvas&) = delete;
    Canvas(Canvas&& other) noexcept;
    ~Canvas();

    operator cairo_t*() const { return _context; }
    operator cairo_surface_t*() const { return _surface; }
    int width() const; ///< pixels
    int height() const;
    void save(const std::string& pngFile) const;

private:
    cairo_surface_t* _surface;
    cairo_t* _context;
};

constexpr int kDensity = 2; ///< pixels in a texture for each pixel of the design

using Draw = std::function<void(cairo_t*)>;

struct Stop {
    double at;
    Colour colour;
};
void setColour(cairo_t* cr, Colour colour);
/// Gradients become the source for the next fill or stroke.
void setLinear(cairo_t* cr, double x0, double y0, double x1, double y1, std::initializer_list<Stop> stops);
void setRadial(cairo_t* cr, double x, double y, double radius, std::initializer_list<Stop> stops);
/// Draws the path in one colour, which stays the current source.
void fill(cairo_t* cr, Colour colour);
void stroke(cairo_t* cr, Colour colour, double width);

void roundRect(cairo_t* cr, double x, double y, double w, double h, double radius);
void circle(cairo_t* cr, double x, double y, double radius);
/// Adds a closed line through the points.
void outline(cairo_t* cr, std::initializer_list<Point> points);
/// Adds a line that bends through the points; at a `corner` it doesn't bend.
void curve(cairo_t* cr, const std::vector<Point>& points, bool closed, const std::vector<bool>& corner = {});
/// Draws something blurred by `radius`, for shadows and glows.
void blurred(cairo_t* cr, double x, double y, double w, double h, double radius, const Draw& draw);

struct TextLook {
    double size = 20;
    Colour colour = 0xFFF3D6;
    bool bold = true;
    Colour rim = Colour(0x000000, 0); // outline under the letters, drawn when not transparent
    double rimWidth = 3;
    double align = 0.5;  // 0 left, 1 right
    Colour low = colour; // colour at the bottom of the letters
    bool serif = false;  // the font of headings
};
/// Draws one or more lines of text, centred in the height of the box and scaled down if they are too wide for it.
void drawText(cairo_t* cr, const std::string& text, double x, double y, double w, double h, const TextLook& look);
double textWidth(const std::string& text, double size, bool bold = true, bool serif = false);
