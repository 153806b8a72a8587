#pragma once

#include "platform/base/Numbers.h"
#include "platform/event/Event.h"
#include "platform/io/Files.h"

class Bitmap;
class GpuTexture;
class Xml;

/// A picture: a rectangle of a texture on the GPU. Cheap, made by the thousand.
class Texture : public Object
{
public:
    double width() const { return _rect.width; }
    double height() const { return _rect.height; }
    /// Where it lies in its texture.
    const Rect& rect() const { return _rect; }
    GpuTexture* base() const { return _base; } ///< none for a picture that could not be had
    /// A part of this picture, relative to it; fractions allowed.
    Ref<Texture> region(const Rect& rect) const;
    /// Frees the texture behind it: what still shows it draws nothing and keeps its size.
    void releaseBase();

protected:
    friend class GpuTexture;
    Texture(GpuTexture* base, const Rect& rect) : _base(base), _rect(rect) {}
    template <class T, class... Args> friend Ref<T> make(Args&&...);

private:
    Ref<GpuTexture> _base;
    Rect _rect;
};

/// The owner of GPU memory. Events: "release".
class GpuTexture : public Dispatcher
{
public:
    /// Of a size and format read from a compressed texture file's header; throws std::runtime_error when that is
    /// damaged or there is no context. The upload runs beside the frames; `done` comes later, exactly once.
    static Ref<GpuTexture> fromCompressed(Bytes file, std::function<void(bool)> done);
    /// From pixels in memory, at once; restores itself after a loss.
    static Ref<GpuTexture> fromBitmap(const Bitmap& bitmap);
    /// Puts a file of the same size into this texture again.
    void upload(Bytes file, std::function<void(bool)> done);

    int width() const { return _width; }
    int height() const { return _height; }
    /// The whole of it as a picture.
    Ref<Texture> picture();

    /// Frees the memory at once; twice is harmless.
    void release();
    bool released() const { return _released; }
    /// Called after a loss of the device, when the storage stands again and is empty.
    void onRestore(std::function<void()> restore) { _restore = std::move(restore); }

protected:
    GpuTexture(int width, int height, unsigned format, int density = 1);
    template <class T, class... Args> friend Ref<T> make(Args&&...);
    ~GpuTexture() override;
    void onDispose() override { release(); }

private:
    friend class Bitmap;
    friend class Painter;
    friend class Renderer;

    void makeStorage();
    void deleteStorage();
    /// Whether it holds pixels to show; brings those of a changed bitmap.
    bool ready()
    {
        if (_bitmapChanged) uploadBitmap();
        return _ready;
    }
    void uploadBitmap();

    std::function<void()> _restore;
    std::shared_ptr<void> _bitmap; ///< the pixels it was made from
    int _density;                  ///< pixels for each unit; the storage is measured in pixels, all else in units
    int _width, _height, _storageWidth, _storageHeight;
    unsigned _format, _id = 0;
    bool _ready = false, _released = false, _bitmapChanged = false;
    bool _multiplied = false; ///< colours come multiplied by their opacity
    int _slot = 0;            ///< in the painter's current call
};

/// Named pictures of one texture, from an `ico` description (`info` elements with name, x, y, w, h).
class TextureAtlas : public Object
{
public:
    TextureAtlas(Texture* texture, const Xml& description);
    TextureAtlas(Texture* texture) : _texture(texture) {}
    void addRegion(std::string name, const Rect& rect);

    Ref<Texture> getTexture(std::string_view name) const; ///< none for an unknown name
    Texture* texture() const { return _texture; }
    void releaseTexture() { _texture->releaseBase(); }

private:
    Ref<Texture> _texture;
    std::vector<std::pair<std::string, Rect>> _regions; ///< sorted by name
};

/// A strip cut into frames from left to right. Whole: each frame the integer part of width / count wide.
/// Exact: with the fraction kept. Both rules are in use, never mix them.
std::vector<Ref<Texture>> cutWhole(const Texture* strip, int count);
std::vector<Ref<Texture>> cutExact(const Texture* strip, int count);
