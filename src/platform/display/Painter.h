#pragma once

#include "platform/display/Node.h"
#include "platform/display/Texture.h"

/// Turns the display tree into one stream of corners, with several textures in one draw call.
/// Nodes hand it their pictures inside draw(), in their own coordinates.
class Painter
{
public:
    /// A node and all below it, as it stands in the current coordinates.
    void draw(Node* node);
    /// The same under a matrix of one's own; nothing shows outside the clip (device pixels).
    void draw(Node* node, const Matrix& matrix, const Rect& clip);

    /// A part of a picture, in its own pixels, stretched over a rectangle. Samples stay inside `limits`, a part of the
    /// picture too: neighbours in the atlas never shine through. A `solid` part without a clear pixel needs no mixing
    /// with what lies below, which is half the work.
    void picture(const Texture* texture, const Rect& place, const Rect& part, const Rect& limits,
                 unsigned color = 0xFFFFFF, double alpha = 1, bool solid = false);
    void picture(const Texture* texture, const Rect& place, unsigned color = 0xFFFFFF, double alpha = 1)
    {
        Rect whole{0, 0, texture->width(), texture->height()};
        picture(texture, place, whole, whole, color, alpha);
    }
    /// A picture made for this very scale(), such as a text: its pixels fall on those of the device.
    void sharp(const Texture* texture, Point at, unsigned color = 0xFFFFFF, double alpha = 1);
    void fill(const Rect& place, unsigned color, double alpha = 1);

    /// Until the node that calls this has been drawn.
    void clip(const Rect& own);
    void fade(double share) { _state.alpha *= share; } ///< as long
    void overAll(const Rect& own);                     ///< stretches it over all that may be seen
    void transform(const Matrix& outer, const Matrix& own) { _state.matrix = own.within(outer); }
    const Matrix& matrix() const { return _state.matrix; }
    /// Whether any of it may be seen.
    bool shows(const Rect& own) const { return _state.alpha > 0 && _state.matrix.apply(own).intersects(_state.clip); }
    /// Pixels of the device for one own pixel.
    double scale() const;

private:
    friend class Renderer;

    struct Vertex {
        float x, y;         ///< device pixels
        float u, v;         ///< units of the texture
        uint16_t limits[4]; ///< left, top, right, bottom in sixteenths of a unit
        uint32_t color;     ///< ABGR, multiplied by its opacity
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

    void quad(GpuTexture* texture, const Rect& from, const Rect& limits, const Rect& to, unsigned color, double alpha,
              bool solid);
    int slotOf(GpuTexture* texture, bool solid);
    void emit(const Corner& corner, const Vertex& rest);

    State _state;
    std::vector<Vertex> _vertices; ///< four for each quad
    std::vector<Call> _calls;
};
