#pragma once

#include "platform/display/Painter.h"

/// Draws with OpenGL ES 3.2 in whatever context is current on the main thread.
class Renderer
{
public:
    static Renderer& instance();

    /// A context has been made current; false when it lacks something.
    bool begin(std::string& problem);
    /// The context is about to go.
    void end();
    /// The context has gone with all that it held.
    void lose();
    bool ready() const { return _ready; }
    bool lost() const { return _lost; }
    Rect place; ///< of the picture in its window; none = all of it
    /// After begin() of a new context: storage again for every live texture, and their restore calls.
    void restoreTextures();

    using Scene = std::function<void(Painter&)>;
    /// Into what is shown.
    void draw(int width, int height, const Scene& scene);
    /// Into a new texture.
    Ref<GpuTexture> drawTexture(int width, int height, const Scene& scene);
    static Ref<Bitmap> read(const GpuTexture& texture);

    /// Room in shared textures for small pictures made at run time; `coverage` is one byte for each pixel, the colour
    /// comes when it is drawn. The texture behind it is released when it is old and more room is needed, and with a
    /// lost context: then ask again.
    Ref<Texture> keep(int width, int height, const uint8_t* coverage);

private:
    friend class GpuTexture;

    struct Page {
        Ref<GpuTexture> texture;
        int x = 0, y = 0, row = 0; ///< the next free place and the height of its row
    };
    /// A small picture on its way into its page.
    struct Kept {
        Ref<GpuTexture> page;
        int x, y, width, height;
        std::vector<uint32_t> pixels;
    };
    void sendKept();
    void flush(GpuTexture* target, int width, int height, const Scene& scene);

    bool _ready = false, _lost = false, _software = false;
    unsigned _program = 0, _corners = 0, _indexes = 0, _layout = 0, _white = 0, _frame = 0;
    int _screen = 0, _texel = 0, _generation = 0;
    std::vector<GpuTexture*> _textures;
    std::vector<Page> _pages;
    std::vector<Kept> _kept;                ///< since the last picture
    std::vector<Ref<GpuTexture>> _oldPages; ///< until the frame that may show them is drawn
    Painter _painter;
};
