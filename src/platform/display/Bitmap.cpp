/*
 * Draws into cairo images in memory and hands them to the GPU as textures. Sizes and positions are
 * in units, which the device scale of the surface, its density, turns into pixels. Drawing goes
 * through paint(), which marks an existing texture as changed and requests a redraw;
 * uploadBitmap() then copies the pixels to the GPU. A Bitmap and its GpuTexture share one surface,
 * so later drawing reaches the texture with the next upload. snapshot() instead renders a node
 * straight into a texture.
 */
#include "platform/display/Bitmap.h"

#include "platform/display/Changes.h"
#include "platform/display/Renderer.h"
#include "platform/text/Glyphs.h"
#include "platform/text/TextLayout.h"
#include "platform/time/Loop.h"

#include <cairo.h>
#include <cstring>
#include <GLES3/gl3.h>
#include <numbers>

using Surface = std::shared_ptr<cairo_surface_t>;

static Surface own(cairo_surface_t* surface) { return {surface, cairo_surface_destroy}; }

static Surface blank(int width, int height, int density)
{
    Surface surface = own(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, std::max(width * density, 0), std::max(height * density, 0)));
    cairo_surface_set_device_scale(surface.get(), density, density);
    return surface;
}

/// The number of pixels per unit, from the resolution that a PNG may have in its header.
static int densityOf(std::string_view png)
{
    // The search ends at the image data, where the same letters could occur by chance. The four
    // bytes after the name hold the horizontal resolution, highest byte first: 5670 / 2835 gives
    // density 2.
    size_t at = png.substr(0, png.find("IDAT")).find("pHYs");
    if (at == png.npos || png.size() < at + 8) return 1;
    double dots = 0;
    for (size_t i = at + 4; i < at + 8; ++i) dots = dots * 256 + uint8_t(png[i]);
    return std::clamp(int(std::round(dots / 2835)), 1, 4);
}

static Surface decodePng(std::string_view png)
{
    auto read = [](void* rest, unsigned char* to, unsigned length) {
        auto& bytes = *static_cast<std::string_view*>(rest);
        if (bytes.size() < length) return CAIRO_STATUS_READ_ERROR;
        std::memcpy(to, bytes.data(), length);
        bytes.remove_prefix(length);
        return CAIRO_STATUS_SUCCESS;
    };
    // Must come before the PNG is read, because the callback shortens this same view as it goes.
    int density = densityOf(png);
    Surface file = own(cairo_image_surface_create_from_png_stream(read, &png));
    if (cairo_surface_status(file.get()) != CAIRO_STATUS_SUCCESS) return {};
    cairo_surface_set_device_scale(file.get(), density, density);
    // Other formats, such as that of a PNG without transparency, are redrawn as ARGB32, because
    // pixel() needs a valid alpha byte.
    if (cairo_image_surface_get_format(file.get()) == CAIRO_FORMAT_ARGB32) return file;
    Surface surface = blank(cairo_image_surface_get_width(file.get()) / density,
                            cairo_image_surface_get_height(file.get()) / density, density);
    cairo_t* cairo = cairo_create(surface.get());
    cairo_set_source_surface(cairo, file.get(), 0, 0);
    cairo_paint(cairo);
    cairo_destroy(cairo);
    return surface;
}

Bitmap::Bitmap(int width, int height, unsigned color, double alpha, int density)
    : _surface(blank(width, height, density))
{
    if (alpha > 0) fill({0, 0, double(width), double(height)}, color, alpha);
}

void Bitmap::decode(Object* owner, Bytes png, std::function<void(Ref<Bitmap>)> done)
{
    // The bytes move into the job because decodePng() only gets a view of them. If the PNG can't
    // be read, `done` gets a null Ref.
    Loop::work(
        owner, [png = std::move(png)] { return decodePng(png); },
        [done = std::move(done)](Surface surface) { done(surface ? make<Bitmap>(surface) : Ref<Bitmap>()); });
}

Ref<Bitmap> Bitmap::decodeNow(std::string_view png)
{
    Surface surface = decodePng(png);
    return surface ? make<Bitmap>(surface) : Ref<Bitmap>();
}

int Bitmap::width() const { return cairo_image_surface_get_width(_surface.get()) / density(); }
int Bitmap::height() const { return cairo_image_surface_get_height(_surface.get()) / density(); }

int Bitmap::density() const
{
    double across = 1, down = 1;
    cairo_surface_get_device_scale(_surface.get(), &across, &down);
    return int(across);
}

// Goes by the stride, which can be longer than the pixels of a row. Flush the surface before using
// the pointer, and mark it dirty after writing.
static uint32_t* row(const Surface& surface, int y)
{
    return reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface.get()) +
                                       y * cairo_image_surface_get_stride(surface.get()));
}

unsigned Bitmap::pixel(int x, int y) const
{
    if (x < 0 || y < 0 || x >= width() || y >= height()) return 0;
    cairo_surface_flush(_surface.get());
    uint32_t pixel = row(_surface, y * density())[x * density()], alpha = pixel >> 24;
    if (alpha == 0) return 0;
    for (int shift : {0, 8, 16}) {
        // cairo stores colors multiplied by alpha, so this divides them again, rounded: with alpha
        // 128, a channel of 64 gives (64 * 255 + 64) / 128 = 128.
        uint32_t channel = std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha);
        pixel = (pixel & ~(255u << shift)) | channel << shift;
    }
    return pixel;
}

// Expects rows of pixels, not units, without gaps and with colors already multiplied by alpha.
// paint() is used only to get the texture refreshed.
void Bitmap::setPixels(const uint32_t* pixels)
{
    paint(0, 0, [&](cairo_t*) {
        cairo_surface_flush(_surface.get());
        int across = width() * density(), down = height() * density();
        for (int y = 0; y < down; ++y) std::memcpy(row(_surface, y), pixels + size_t(y) * across, across * 4);
        cairo_surface_mark_dirty(_surface.get());
    });
}

// `draw` starts with the color as its source and may replace it. Without a texture, there is
// nothing to refresh afterwards.
void Bitmap::paint(unsigned color, double alpha, const std::function<void(cairo_t*)>& draw)
{
    cairo_t* cairo = cairo_create(_surface.get());
    cairo_set_source_rgba(cairo, (color >> 16 & 255) / 255.0, (color >> 8 & 255) / 255.0, (color & 255) / 255.0, alpha);
    draw(cairo);
    cairo_destroy(cairo);
    if (!_texture) return;
    _texture->base()->_bitmapChanged = true;
    ++redrawRequests;
}

void Bitmap::fill(const Rect& rect, unsigned color, double alpha)
{
    paint(color, alpha, [&](cairo_t* cairo) {
        // Replaces the pixels instead of blending, so an alpha of 0 erases the rectangle.
        cairo_set_operator(cairo, CAIRO_OPERATOR_SOURCE);
        cairo_rectangle(cairo, rect.x, rect.y, rect.width, rect.height);
        cairo_fill(cairo);
    });
}

void Bitmap::copy(const Bitmap& from, const Rect& rect, double x, double y)
{
    // Clipped because this operator would clear the target wherever the source has no pixels. With
    // rect.x = -5, a width of 20 and x = 100, a source at least 15 wide is copied from 0 to 105,
    // 15 wide.
    Rect part = rect.intersection({0, 0, double(from.width()), double(from.height())});
    if (part.empty()) return;
    paint(0, 0, [&](cairo_t* cairo) {
        cairo_set_operator(cairo, CAIRO_OPERATOR_SOURCE);
        cairo_set_source_surface(cairo, from._surface.get(), x - rect.x, y - rect.y);
        cairo_rectangle(cairo, x + part.x - rect.x, y + part.y - rect.y, part.width, part.height);
        cairo_fill(cairo);
    });
}

void Bitmap::circle(double x, double y, double radius, unsigned color, double alpha)
{
    paint(color, alpha, [&](cairo_t* cairo) {
        cairo_arc(cairo, x, y, std::max(0.0, radius), 0, 2 * std::numbers::pi);
        cairo_fill(cairo);
    });
}

void Bitmap::polygon(const std::vector<Point>& points, unsigned color, double alpha)
{
    paint(color, alpha, [&](cairo_t* cairo) {
        // Without a current point, the first call only sets the start; cairo_fill() closes the
        // outline.
        for (Point point : points) cairo_line_to(cairo, point.x, point.y);
        cairo_fill(cairo);
    });
}

void Bitmap::text(std::string_view text, double x, double y, double size, unsigned color, bool bold)
{
    TextFormat format{.size = size, .color = color, .bold = bold};
    TextLayout layout = layOut(plainText(std::string(text), format), {});
    paint(color, 1, [&](cairo_t* cairo) {
        for (const auto& line : layout.lines)
            for (int i = line.firstGlyph; i < line.endGlyph; ++i) {
                const auto& glyph = layout.glyphs[i];
                double left = x + line.x + glyph.x, baseline = std::round(y + line.baseline);
                // The shape is drawn for the fraction of its position and placed at the whole
                // part: left = 10.3 gives a shape for 0.3, placed from 10.
                GlyphShape shape = drawGlyph(glyph.face, glyph.index, size, left - std::floor(left), 0);
                if (shape.width == 0) continue;
                Surface mask = own(cairo_image_surface_create(CAIRO_FORMAT_A8, shape.width, shape.height));
                for (int r = 0; r < shape.height; ++r)
                    std::memcpy(row(mask, r), &shape.coverage[size_t(r) * shape.width], shape.width);
                cairo_surface_mark_dirty(mask.get());
                cairo_mask_surface(cairo, mask.get(), std::floor(left) + shape.left, baseline + shape.top);
            }
    });
}

bool Bitmap::savePng(const std::filesystem::path& file) const
{
    return cairo_surface_write_to_png(_surface.get(), file.c_str()) == CAIRO_STATUS_SUCCESS;
}

Texture* Bitmap::texture() const
{
    // Created on first use, and again once the old one has been released.
    if (!_texture || _texture->base()->released()) _texture = GpuTexture::fromBitmap(*this)->picture();
    return _texture;
}

Ref<GpuTexture> GpuTexture::fromBitmap(const Bitmap& bitmap)
{
    int density = bitmap.density();
    auto texture = make<GpuTexture>(bitmap.width() * density, bitmap.height() * density, GL_RGBA8, density);
    texture->_bitmap = bitmap._surface;
    texture->_bitmapChanged = texture->_multiplied = true;
    return texture;
}

void swapRedAndBlue(std::vector<uint32_t>& pixels)
{
    // Turns 0xFF112233 into 0xFF332211: cairo keeps blue in the lowest byte, where GL_RGBA expects
    // red.
    for (uint32_t& pixel : pixels) pixel = (pixel & 0xFF00FF00) | (pixel & 0xFF) << 16 | (pixel >> 16 & 0xFF);
}

void GpuTexture::uploadBitmap()
{
    // Without an id the change stays marked, so a later call can still upload it.
    if (!_id) return;
    auto surface = std::static_pointer_cast<cairo_surface_t>(_bitmap);
    cairo_surface_flush(surface.get());
    int width = _width * _density, height = _height * _density;
    glBindTexture(GL_TEXTURE_2D, _id);
    constexpr int kStrip = 64; // rows; to get memory for a copy of a large picture takes longer than to upload it
    std::vector<uint32_t> pixels;
    for (int top = 0; top < height; top += kStrip) {
        int end = std::min(top + kStrip, height);
        // Keeps the capacity, so later strips reuse the memory. A height of 150 gives strips of
        // 64, 64 and 22 rows.
        pixels.clear();
        for (int y = top; y < end; ++y) pixels.insert(pixels.end(), row(surface, y), row(surface, y) + width);
        swapRedAndBlue(pixels);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, width, end - top, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    }
    _ready = true;
    _bitmapChanged = false;
}

/// Draws a node, with its scale and rotation, into a texture of its size.
static Ref<GpuTexture> draw(Node* node)
{
    // The bounds may start anywhere, so the node is shifted by their negative corner to begin at
    // 0, 0. Sizes are rounded up and kept from 1 to 4096 pixels; what lies beyond is cut off.
    Rect bounds = node->matrix().apply(node->localBounds());
    int width = std::clamp(int(std::ceil(bounds.width)), 1, 4096);
    int height = std::clamp(int(std::ceil(bounds.height)), 1, 4096);
    return Renderer::instance().drawTexture(width, height, [&](Painter& painter) {
        painter.draw(node, {1, 0, 0, 1, -bounds.x, -bounds.y}, {0, 0, double(width), double(height)});
    });
}

Ref<Texture> snapshot(Node* node) { return draw(node)->picture(); }
