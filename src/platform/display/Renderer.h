#pragma once

#include "platform/display/Painter.h"

/// Draws with OpenGL ES 3.0 in whatever context is current on the main thread.
class Renderer
{
public:
    static Renderer& instance();

    /// Called when a new context is current; false if it lacks something that the game needs.
    bool begin(std::string& problem);
    /// Called before the context is closed.
    void end();
    /// Called when the context was lost, with everything in it.
    void lose();
    bool ready() const { return _ready; }
    bool lost() const { return _lost; }
    Rect place; ///< where the picture is in the window; empty = the whole window
    /// Called after begin() for a new context: gives all existing textures their storage again and calls their restore
    /// functions.
    void restoreTextures();

    using Scene = std::function<void(Painter&)>;
    /// Draws on the screen.
    void draw(int width, int height, const Scene& scene);
    /// Draws into a new texture.
    Ref<GpuTexture> drawTexture(int width, int height, const Scene& scene);
    static Ref<Bitmap> read(const GpuTexture& texture);

    /// Stores a small picture, such as a letter, in a shared texture. `coverage` has one byte per pixel; the colour is
    /// chosen when drawing. The shared texture is released when newer pictures need the space or the context is lost:
    /// then the picture must be stored again. Null if there is no context or the picture is too large.
    Ref<Texture> keep(int width, int height, const uint8_t* coverage);

private:
    friend class GpuTexture;

    struct Page {
        Ref<GpuTexture> texture;
        int x = 0, y = 0, row = 0; ///< the next free place and the height of its row
    };
    /// A small picture that waits for its upload to a page.
    struct Kept {
        Ref<GpuTexture> page;
        int x, y, width, height;
        std::vector<uint32_t> pixels;
    };
    void sendCalls(const Painter& painter);
    void sendKept();
    void flush(GpuTexture* target, int width, int height, const Scene& scene);

    bool _ready = false, _lost = false, _software = false;
    unsigned _program = 0, _corners = 0, _indexes = 0, _layout = 0, _white = 0, _frame = 0;
    int _screen = 0, _texel = 0, _generation = 0;
    std::vector<GpuTexture*> _textures;
    std::vector<Page> _pages;
    std::vector<Kept> _kept;                ///< waiting for the next frame
    std::vector<Ref<GpuTexture>> _oldPages; ///< the next frame may still need them
    Painter _painter;
};
