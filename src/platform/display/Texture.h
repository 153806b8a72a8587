#pragma once

#include "platform/base/Numbers.h"
#include "platform/event/Event.h"
#include "platform/io/Files.h"

class Bitmap;
class GpuTexture;
class Xml;

/// A picture: a rectangle of a texture on the GPU. Cheap: there are thousands.
class Texture : public Object
{
public:
    double width() const { return _rect.width; }
    double height() const { return _rect.height; }
    Rect whole() const { return {0, 0, width(), height()}; } ///< in its own coordinates
    /// Its rectangle in the texture.
    const Rect& rect() const { return _rect; }
    GpuTexture* base() const { return _base; } ///< null if the picture couldn't be loaded
    /// A part of this picture, relative to it; fractions allowed.
    Ref<Texture> region(const Rect& rect) const;
    /// Releases the texture behind it. Nodes that still show the picture keep their size but draw nothing.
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
    /// Creates a texture from a compressed file; throws std::runtime_error if its header is damaged or there is no
    /// context. The upload runs on a worker thread; `done` is called once, later.
    static Ref<GpuTexture> fromCompressed(Bytes file, std::function<void(bool)> done);
    /// Creates a texture from a bitmap, at once. After a loss of the context it restores itself.
    static Ref<GpuTexture> fromBitmap(const Bitmap& bitmap);
    /// Loads a file of the same size and format into this texture.
    void upload(Bytes file, std::function<void(bool)> done);

    int width() const { return _width; }
    int height() const { return _height; }
    /// The whole texture as a picture.
    Ref<Texture> picture();

    /// Frees the memory at once. A second call does nothing.
    void release();
    bool released() const { return _released; }
    /// Sets a function that is called after a loss of the context, when the texture has new, empty storage.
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
    /// Whether it has pixels to show. Uploads its bitmap first if that has changed.
    bool ready()
    {
        if (_bitmapChanged) uploadBitmap();
        return _ready;
    }
    void uploadBitmap();

    std::function<void()> _restore;
    std::shared_ptr<void> _bitmap; ///< the pixels it was made from
    int _density;                  ///< pixels per unit; the storage is measured in pixels, all else in units
    int _width, _height, _storageWidth, _storageHeight;
    unsigned _format, _id = 0;
    bool _ready = false, _released = false, _bitmapChanged = false;
    bool _multiplied = false; ///< the colours are premultiplied by alpha
    int _slot = 0;            ///< in the painter's current call
};

/// Named pictures of one texture, from an `ico` description (`info` elements with name, x, y, w, h).
class TextureAtlas : public Object
{
public:
    TextureAtlas(Texture* texture, const Xml& description);
    TextureAtlas(Texture* texture) : _texture(texture) {}
    void addRegion(std::string name, const Rect& rect);

    Ref<Texture> getTexture(std::string_view name) const; ///< null for an unknown name
    Texture* texture() const { return _texture; }

private:
    Ref<Texture> _texture;
    std::vector<std::pair<std::string, Rect>> _regions; ///< sorted by name
};

/// Cuts a strip into frames from left to right. cutWhole() rounds the width of a frame down to whole pixels, cutExact()
/// keeps the fraction. Both are in use: don't replace one with the other.
std::vector<Ref<Texture>> cutWhole(const Texture* strip, int count);
std::vector<Ref<Texture>> cutExact(const Texture* strip, int count);
