#pragma once

#include "platform/display/Image.h"

struct _cairo;
struct _cairo_surface;

/// A picture in memory that can be drawn into; images share it without copying. Sizes and positions are in design
/// units, each `density` pixels wide: a PNG with 144 dpi has a density of 2.
class Bitmap : public Object
{
public:
    Bitmap(int width, int height, unsigned color = 0, double alpha = 0, int density = 1);
    /// Decodes a PNG on a worker thread; null if it is damaged.
    static void decode(Object* owner, Bytes png, std::function<void(Ref<Bitmap>)> done);
    static Ref<Bitmap> decodeNow(std::string_view png);

    int width() const;
    int height() const;
    int density() const;
    unsigned pixel(int x, int y) const; ///< 0xAARRGGBB, straight alpha
    /// Sets all pixels: 0xAARRGGBB, with colours premultiplied by alpha.
    void setPixels(const uint32_t* pixels);

    void fill(const Rect& rect, unsigned color, double alpha = 1);
    /// Copies a rectangle of another bitmap. Where it reaches beyond that bitmap, nothing changes.
    void copy(const Bitmap& from, const Rect& rect, double x, double y);
    void circle(double x, double y, double radius, unsigned color, double alpha = 1);
    void polygon(const std::vector<Point>& points, unsigned color, double alpha = 1);
    void text(std::string_view text, double x, double y, double size, unsigned color, bool bold = false);
    bool savePng(const std::filesystem::path& file) const;

    /// The texture on the GPU. It is created when first needed and updated after changes.
    Texture* texture() const;

private:
    friend class GpuTexture;
    explicit Bitmap(std::shared_ptr<_cairo_surface> surface) : _surface(std::move(surface)) {}
    template <class T, class... Args> friend Ref<T> make(Args&&...);
    void paint(unsigned color, double alpha, const std::function<void(_cairo*)>& draw);

    std::shared_ptr<_cairo_surface> _surface;
    mutable Ref<Texture> _texture;
};

/// Converts between the colour order of bitmaps and that of the GPU.
void swapRedAndBlue(std::vector<uint32_t>& pixels);

/// Draws a node into a new texture, which the caller must release.
Ref<Texture> snapshot(Node* node);
