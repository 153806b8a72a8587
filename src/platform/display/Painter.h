#pragma once

#include "platform/display/Node.h"
#include "platform/display/Texture.h"

/// Turns the display tree into one list of vertices, with several textures in one draw call.
/// Nodes use it in their draw(), with their own coordinates.
class Painter
{
public:
    /// Draws a node and all below it, placed in the current coordinates.
    void draw(Node* node);
    /// The same with a given matrix; the clip is in device pixels.
    void draw(Node* node, const Matrix& matrix, const Rect& clip);

    /// Draws a part of a picture, in the picture's pixels, stretched to a rectangle. Only pixels inside `limits` are
    /// read, so that neighbours in the atlas don't shine through. Parts without transparent pixels can be drawn as
    /// `solid`: without blending, which is half the work.
    void picture(const Texture* texture, const Rect& place, const Rect& part, const Rect& limits,
                 unsigned color = 0xFFFFFF, bool solid = false);
    void picture(const Texture* texture, const Rect& place, unsigned color = 0xFFFFFF)
    {
        picture(texture, place, texture->whole(), texture->whole(), color);
    }
    /// Draws a picture that was made for the current scale(), such as a letter, exactly on the pixels of the device.
    void sharp(const Texture* texture, Point at, unsigned color);
    void fill(const Rect& place, unsigned color);

    /// Limits the drawing to a rectangle until the calling node has been drawn.
    void clip(const Rect& own);
    void fade(double share) { _state.alpha *= share; } ///< also until that node has been drawn
    void overAll(const Rect& own);                     ///< stretches the rectangle over everything that may be visible
    void transform(const Matrix& outer, const Matrix& own) { _state.matrix = own.within(outer); }
    const Matrix& matrix() const { return _state.matrix; }
    /// Whether any part of a rectangle may be visible.
    bool shows(const Rect& own) const { return _state.alpha > 0 && _state.matrix.apply(own).intersects(_state.clip); }
    /// Pixels of the device per own pixel.
    double scale() const;

private:
    friend class Renderer;

    struct Vertex {
        float x, y;         ///< device pixels
        float u, v;         ///< units of the texture
        uint16_t limits[4]; ///< left, top, right, bottom in sixteenths of a unit
        uint32_t color;     ///< ABGR, premultiplied
        uint8_t slot, straight, unused[2];
    };
    static constexpr int kSlots = 16; ///< slot 0 is plain white
    struct Call {
        size_t first;
        bool solid = false;
        int slots = 1;
        std::array<GpuTexture*, kSlots> textures{};
    };
    struct Corner {
        double x, y, u, v;
    };
    struct State {
        Matrix matrix;
        double alpha = 1;
        Rect clip;
    };

    void quad(GpuTexture* texture, const Rect& from, const Rect& limits, const Rect& to, unsigned color, bool solid);
    int slotOf(GpuTexture* texture, bool solid);
    void emit(const Corner& corner, const Vertex& rest);

    State _state;
    std::vector<Vertex> _vertices; ///< four for each quad
    std::vector<Call> _calls;
};
