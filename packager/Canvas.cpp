#include "Canvas.h"

#include "Step.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <pango/pangocairo.h>
#include <stdexcept>
#include <zlib.h>

Colour mix(Colour from, Colour to, double share)
{
    auto blend = [share](double a, double b) { return a + (b - a) * share; };
    Colour result;
    result.r = blend(from.r, to.r), result.g = blend(from.g, to.g), result.b = blend(from.b, to.b);
    result.a = blend(from.a, to.a);
    return result;
}

Canvas::Canvas(int width, int height, int density)
    : _surface(
          cairo_image_surface_create(CAIRO_FORMAT_ARGB32, std::max(width * density, 1), std::max(height * density, 1)))
{
    cairo_surface_set_device_scale(_surface, density, density);
    _context = cairo_create(_surface);
}

Canvas::Canvas(Canvas&& other) noexcept : _surface(other._surface), _context(other._context)
{
    other._surface = nullptr;
    other._context = nullptr;
}

Canvas::~Canvas()
{
    if (_context) cairo_destroy(_context);
    if (_surface) cairo_surface_destroy(_surface);
}

int Canvas::width() const { return cairo_image_surface_get_width(_surface); }
int Canvas::height() const { return cairo_image_surface_get_height(_surface); }

void Canvas::save(const std::string& pngFile) const
{
    cairo_surface_flush(_surface);
    if (cairo_surface_write_to_png(_surface, pngFile.c_str())) throw std::runtime_error("cannot write " + pngFile);
    double density = 1;
    cairo_surface_get_device_scale(_surface, &density, &density);
    if (density == 1) return;
    // Stores the resolution. 72 dpi means one pixel for each unit.
    constexpr size_t kAfterHead = 33;
    auto number = [](uint32_t value) {
        return std::string{char(value >> 24), char(value >> 16), char(value >> 8), char(value)};
    };
    std::string file = readFile(pngFile), dots = number(uint32_t(2835 * density)), chunk = "pHYs" + dots + dots + '\1';
    uint32_t sum = uint32_t(crc32(0, reinterpret_cast<const Bytef*>(chunk.data()), uInt(chunk.size())));
    writeFile(pngFile, file.insert(kAfterHead, number(uint32_t(chunk.size() - 4)) + chunk + number(sum)));
}

void setColour(cairo_t* cr, Colour c) { cairo_set_source_rgba(cr, c.r, c.g, c.b, c.a); }

static void setPattern(cairo_t* cr, cairo_pattern_t* pattern, std::initializer_list<Stop> stops)
{
    for (const Stop& stop : stops)
        cairo_pattern_add_color_stop_rgba(pattern, stop.at, stop.colour.r, stop.colour.g, stop.colour.b, stop.colour.a);
    cairo_set_source(cr, pattern);
    cairo_pattern_destroy(pattern);
}

void setLinear(cairo_t* cr, double x0, double y0, double x1, double y1, std::initializer_list<Stop> stops)
{
    setPattern(cr, cairo_pattern_create_linear(x0, y0, x1, y1), stops);
}

void setRadial(cairo_t* cr, double x, double y, double radius, std::initializer_list<Stop> stops)
{
    setPattern(cr, cairo_pattern_create_radial(x, y, 0, x, y, radius), stops);
}

void fill(cairo_t* cr, Colour colour)
{
    setColour(cr, colour);
    cairo_fill(cr);
}

void stroke(cairo_t* cr, Colour colour, double width)
{
    setColour(cr, colour);
    cairo_set_line_width(cr, width);
    cairo_stroke(cr);
}

void roundRect(cairo_t* cr, double x, double y, double w, double h, double radius)
{
    double r = std::max(0.0, std::min({radius, w / 2, h / 2}));
    cairo_new_sub_path(cr);
    cairo_arc(cr, x + w - r, y + r, r, -M_PI / 2, 0);
    cairo_arc(cr, x + w - r, y + h - r, r, 0, M_PI / 2);
    cairo_arc(cr, x + r, y + h - r, r, M_PI / 2, M_PI);
    cairo_arc(cr, x + r, y + r, r, M_PI, M_PI * 1.5);
    cairo_close_path(cr);
}

void circle(cairo_t* cr, double x, double y, double radius)
{
    cairo_new_sub_path(cr);
    cairo_arc(cr, x, y, radius, 0, 2 * M_PI);
    cairo_close_path(cr);
}

void outline(cairo_t* cr, std::initializer_list<Point> points)
{
    cairo_new_sub_path(cr);
    for (Point p : points) cairo_line_to(cr, p.x, p.y);
    cairo_close_path(cr);
}

void curve(cairo_t* cr, const std::vector<Point>& points, bool closed, const std::vector<bool>& corner)
{
    int n = int(points.size());
    auto index = [&](int i) { return size_t(closed ? (i + n) % n : std::clamp(i, 0, n - 1)); };
    auto at = [&](int i) { return points[index(i)]; };
    auto bend = [&](int i) {
        if (!corner.empty() && corner[index(i)]) return Point{0, 0};
        return Point{(at(i + 1).x - at(i - 1).x) / 6, (at(i + 1).y - at(i - 1).y) / 6};
    };
    cairo_new_sub_path(cr);
    cairo_move_to(cr, points[0].x, points[0].y);
    for (int i = 0; i < (closed ? n : n - 1); i++) {
        Point a = at(i), b = at(i + 1), from = bend(i), to = bend(i + 1);
        cairo_curve_to(cr, a.x + from.x, a.y + from.y, b.x - to.x, b.y - to.y, b.x, b.y);
    }
    if (closed) cairo_close_path(cr);
}

// One pass of a running mean over lines of four-byte pixels.
static void average(const uint8_t* from, uint8_t* to, int length, int lines, int step, int lineStep, int radius)
{
    for (int line = 0; line < lines; ++line)
        for (int channel = 0; channel < 4; ++channel) {
            const uint8_t* in = from + line * lineStep + channel;
            uint8_t* out = to + line * lineStep + channel;
            int sum = 0;
            for (int i = 0; i < std::min(radius, length); ++i) sum += in[i * step];
            for (int i = 0; i < length; ++i) {
                if (i + radius < length) sum += in[(i + radius) * step];
                if (i - radius - 1 >= 0) sum -= in[(i - radius - 1) * step];
                out[i * step] = uint8_t(sum / (2 * radius + 1));
            }
        }
}

void blurred(cairo_t* cr, double x, double y, double w, double h, double radius, const Draw& draw)
{
    int margin = int(std::ceil(radius * 2)) + 1, pass = std::max(1, int(std::lround(radius / 1.7)));
    Canvas layer(int(std::ceil(w)) + 2 * margin, int(std::ceil(h)) + 2 * margin);
    cairo_translate(layer, margin - x, margin - y);
    draw(layer);
    cairo_surface_flush(layer);
    uint8_t* pixels = cairo_image_surface_get_data(layer);
    int stride = cairo_image_surface_get_stride(layer), width = layer.width(), height = layer.height();
    std::vector<uint8_t> other(size_t(stride) * height);
    for (int i = 0; i < 2; ++i) {
        average(pixels, other.data(), width, height, 4, stride, pass);
        average(other.data(), pixels, height, width, stride, 4, pass);
    }
    cairo_surface_mark_dirty(layer);
    cairo_set_source_surface(cr, layer, x - margin, y - margin);
    cairo_paint(cr);
}

static PangoLayout* textLayout(cairo_t* cr, const std::string& text, double size, bool bold, bool serif = false)
{
    PangoLayout* layout = pango_cairo_create_layout(cr);
    PangoFontDescription* font = pango_font_description_from_string(serif ? "Noto Serif CJK SC" : "Noto Sans CJK SC");
    pango_font_description_set_weight(font, bold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_NORMAL);
    pango_font_description_set_absolute_size(font, size * PANGO_SCALE);
    pango_layout_set_font_description(layout, font);
    pango_font_description_free(font);
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(pango_layout_get_context(layout), options);
    cairo_font_options_destroy(options);
    pango_layout_set_text(layout, text.c_str(), -1);
    return layout;
}

double textWidth(const std::string& text, double size, bool bold, bool serif)
{
    Canvas scratch(1, 1);
    PangoLayout* layout = textLayout(scratch, text, size, bold, serif);
    PangoRectangle box;
    pango_layout_get_extents(layout, nullptr, &box);
    g_object_unref(layout);
    return double(box.width) / PANGO_SCALE;
}

void drawText(cairo_t* cr, const std::string& text, double x, double y, double w, double h, const TextLook& look)
{
    if (text.empty()) return;
    double size = look.size;
    if (double width = textWidth(text, size, look.bold, look.serif); width > w) size *= w / width;
    PangoLayout* layout = textLayout(cr, text, size, look.bold, look.serif);
    pango_layout_set_alignment(layout, look.align < 0.25   ? PANGO_ALIGN_LEFT
                                       : look.align > 0.75 ? PANGO_ALIGN_RIGHT
                                                           : PANGO_ALIGN_CENTER);
    // Centres the visible letters, not the line with its empty space for accents.
    PangoRectangle ink, box;
    pango_layout_get_extents(layout, &ink, &box);
    double inkY = double(ink.y) / PANGO_SCALE, inkH = double(ink.height) / PANGO_SCALE;
    double boxW = double(box.width) / PANGO_SCALE;
    cairo_save(cr);
    cairo_translate(cr, x + (w - boxW) * look.align - double(box.x) / PANGO_SCALE, y + (h - inkH) / 2 - inkY);
    cairo_new_path(cr);
    pango_cairo_layout_path(cr, layout);
    if (look.rim.a > 0) {
        setColour(cr, look.rim);
        cairo_set_line_join(cr, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_width(cr, look.rimWidth);
        cairo_stroke_preserve(cr);
    }
    setLinear(cr, 0, inkY, 0, inkY + inkH, {{0, look.colour}, {0.45, look.colour}, {1, look.low}});
    cairo_fill(cr);
    cairo_restore(cr);
    g_object_unref(layout);
}
