#pragma once

#include "platform/display/Image.h"

struct _cairo;
struct _cairo_surface;

/// Pixels in memory that can be drawn into; images share them without copying. Measured in units of the design, each of
/// them `density` pixels wide: a PNG of 144 dots to the inch has two.
class Bitmap : public Object
{
public:
    Bitmap(int width, int height, unsigned color = 0, double alpha = 0, int density = 1);
    /// Decodes a PNG beside the frames; none when it is damaged.
    static void decode(Object* owner, Bytes png, std::function<void(Ref<Bitmap>)> done);
    static Ref<Bitmap> decodeNow(std::string_view png);

    int width() const;
    int height() const;
    int density() const;
    unsigned pixel(int x, int y) const; ///< 0xAARRGGBB, straight alpha
    /// All pixels at once, 0xAARRGGBB with colours multiplied by their opacity.
    void setPixels(const uint32_t* pixels);

    void fill(const Rect& rect, unsigned color, double alpha = 1);
    /// Copies a rectangle of another bitmap; parts outside it leave what was there.
    void copy(const Bitmap& from, const Rect& rect, double x, double y);
    void circle(double x, double y, double radius, unsigned color, double alpha = 1);
    void polygon(const std::vector<Point>& points, unsigned color, double alpha = 1);
    void text(std::string_view text, double x, double y, double size, unsigned color, bool bold = false);
    bool savePng(const std::filesystem::path& file) const;

    /// Its picture on the GPU, made when first shown and again after a change.
    Texture* texture() const;

private:
    friend class GpuTexture;
    explicit Bitmap(std::shared_ptr<_cairo_surface> surface) : _surface(std::move(surface)) {}
    template <class T, class... Args> friend Ref<T> make(Args&&...);
    void paint(unsigned color, double alpha, const std::function<void(_cairo*)>& draw);

    std::shared_ptr<_cairo_surface> _surface;
    mutable Ref<Texture> _texture;
};

/// Between the bitmaps' order of colours and the GPU's.
void swapRedAndBlue(std::vector<uint32_t>& pixels);

/// The same as a texture on the GPU, for the owner to release.
Ref<Texture> snapshot(Node* node);
