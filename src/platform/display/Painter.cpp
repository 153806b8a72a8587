/*
 * Turns requests for pictures and fills into vertices in device pixels. Drawing a node combines
 * its matrix and opacity with the current state, lets the node draw itself and then puts the state
 * back. Pictures and fills end in quad(), which skips what can't be seen, gets a texture slot,
 * cuts the shape at the clip and emits four vertices per quad. A call records only its first
 * vertex, so slotOf() must run before the vertices of its quad are added.
 */
#include "platform/display/Painter.h"

void Painter::draw(Node* node)
{
    if (!node->visible() || node->alpha() == 0) return;
    // Restoring this copy ends whatever the node did with clip(), fade() or transform(), so its
    // siblings aren't affected.
    State outer = _state;
    _state.matrix = node->matrix().within(outer.matrix);
    _state.alpha *= node->alpha();
    node->draw(*this);
    _state = outer;
}

void Painter::draw(Node* node, const Matrix& matrix, const Rect& clip)
{
    _state = {matrix, 1, clip};
    draw(node);
}

double Painter::scale() const
{
    const Matrix& m = _state.matrix;
    // The root of the area factor ignores rotation and mirroring; scales of 2 and 8 give 4.
    return std::sqrt(std::abs(m.a * m.d - m.b * m.c));
}

// The clip stays upright: a rotated rectangle limits drawing only to the upright one around it.
void Painter::clip(const Rect& own) { _state.clip = _state.clip.intersection(_state.matrix.apply(own)); }

void Painter::overAll(const Rect& own)
{
    if (own.width <= 0 || own.height <= 0) return;
    const Rect& clip = _state.clip;
    double scaleX = clip.width / own.width, scaleY = clip.height / own.height;
    // Drops any rotation. For a rectangle from 20 to 120 and a clip from 0 to 800, the scale is 8
    // and the shift -160.
    _state.matrix = {scaleX, 0, 0, scaleY, clip.x - own.x * scaleX, clip.y - own.y * scaleY};
}

void Painter::fill(const Rect& place, unsigned color)
{
    // The source has no size, so all corners read the same point of the white texture.
    quad(nullptr, {0.5, 0.5, 0, 0}, {0, 0, 1, 1}, place, color, false);
}

void Painter::picture(const Texture* texture, const Rect& place, const Rect& part, const Rect& limits, unsigned color,
                      bool solid)
{
    GpuTexture* base = texture->base();
    if (!base || !base->ready()) return;
    auto inBase = [&](const Rect& rect) {
        return Rect{texture->rect().x + rect.x, texture->rect().y + rect.y, rect.width, rect.height};
    };
    quad(base, inBase(part), inBase(limits), place, color, solid);
}

void Painter::sharp(const Texture* texture, Point at, unsigned color)
{
    Matrix outer = _state.matrix;
    double scale = this->scale();
    if (scale == 0) return;
    // Cancels the scale so that one pixel of the picture covers one of the device; rounding then
    // avoids blur, but only helps if nothing is rotated.
    transform(outer, {1 / scale, 0, 0, 1 / scale, at.x, at.y});
    Matrix& m = _state.matrix;
    if (m.b == 0 && m.c == 0) {
        m.tx = std::round(m.tx);
        m.ty = std::round(m.ty);
    }
    picture(texture, texture->whole(), color);
    m = outer;
}

int Painter::slotOf(GpuTexture* texture, bool solid)
{
    // Only the last call may be extended, since overlapping quads must keep their order.
    if (_calls.empty() || _calls.back().solid != solid) _calls.push_back({_vertices.size(), solid});
    if (!texture) return 0;
    auto holds = [&](const Call& call) {
        // The slot stored in the texture may stem from an earlier call, so the table has to
        // confirm it.
        return texture->_slot < call.slots && call.textures[texture->_slot] == texture;
    };
    if (holds(_calls.back())) return texture->_slot;
    if (_calls.back().slots == kSlots) _calls.push_back({_vertices.size(), solid});
    Call& call = _calls.back();
    call.textures[call.slots] = texture;
    return texture->_slot = call.slots++;
}

/// Cuts a polygon along one side of the clip; `inside` is positive within.
template <class Corner, class Distance> static int cut(Corner* corners, int count, Distance inside)
{
    // A cut adds at most one corner to a convex shape, so four cuts make at most 8 out of 4.
    Corner old[12];
    std::copy(corners, corners + count, old);
    int kept = 0;
    for (int i = 0; i < count; ++i) {
        const Corner &a = old[i], &b = old[(i + 1) % count];
        double da = inside(a), db = inside(b);
        if (da >= 0) corners[kept++] = a;
        if ((da >= 0) == (db >= 0)) continue;
        // The share of the way to the crossing: distances of 3 and -1 give 0.75. The signs differ
        // here, so the divisor isn't 0.
        double t = da / (da - db);
        corners[kept++] = {a.x + t * (b.x - a.x), a.y + t * (b.y - a.y), a.u + t * (b.u - a.u), a.v + t * (b.v - a.v)};
    }
    return kept;
}

static uint32_t multiplied(unsigned color, double alpha)
{
    // Colour 0xFF8000 at opacity 0.5 becomes 0x80004080: red moves to the lowest byte, alpha to
    // the highest.
    auto channel = [&](int shift) { return uint32_t((color >> shift & 255) * alpha + 0.5); };
    return channel(16) | channel(8) << 8 | channel(0) << 16 | uint32_t(255 * alpha + 0.5) << 24;
}

void Painter::emit(const Corner& corner, const Vertex& rest)
{
    Vertex& vertex = _vertices.emplace_back(rest);
    vertex.x = float(corner.x);
    vertex.y = float(corner.y);
    vertex.u = float(corner.u);
    vertex.v = float(corner.v);
}

void Painter::quad(GpuTexture* texture, const Rect& from, const Rect& limits, const Rect& to, unsigned color,
                   bool solid)
{
    double alpha = _state.alpha;
    const Matrix& m = _state.matrix;
    const Rect& clip = _state.clip;
    Rect bounds = m.apply(to);
    if (alpha <= 0 || !bounds.intersects(clip)) return;

    // Zeroed because the shader compares the whole word of slot, flag and unused bytes with 0xFF.
    Vertex rest{};
    // A faded picture needs blending even if its pixels are solid.
    rest.slot = uint8_t(slotOf(texture, solid && alpha == 1));
    rest.straight = texture && !texture->_multiplied;
    rest.color = multiplied(color, alpha);
    // Half a texel inside the edge, so that the filter doesn't read beyond it.
    double half = texture ? 0.5 / texture->_density : 0.5;
    double left = limits.x + half, right = std::max(left, limits.right() - half);
    double top = limits.y + half, bottom = std::max(top, limits.bottom() - half);
    auto sixteenths = [](double texel) { return uint16_t(std::clamp(texel * 16, 0.0, 65535.0)); };
    // Lower limits are rounded up and upper ones down, to stay inside: 10.3 becomes 165 sixteenths
    // as a left limit, 164 as a right one. Adding 1/17 rather than 1/16 leaves exact sixteenths
    // unchanged. Each low limit is stored next to its high one, as the shader unpacks them in
    // pairs.
    rest.limits[0] = sixteenths(left + 1 / 17.0);
    rest.limits[2] = sixteenths(top + 1 / 17.0);
    rest.limits[1] = sixteenths(right);
    rest.limits[3] = sixteenths(bottom);

    auto corner = [&](double x, double y, double u, double v) {
        Point p = m.apply(Point{x, y});
        return Corner{p.x, p.y, u, v};
    };
    Corner corners[12] = {corner(to.x, to.y, from.x, from.y), corner(to.right(), to.y, from.right(), from.y),
                          corner(to.right(), to.bottom(), from.right(), from.bottom()),
                          corner(to.x, to.bottom(), from.x, from.bottom())};
    // Five corners give the quads 0, 1, 2, 3 and 0, 3, 4, 4, the second with an empty triangle;
    // fewer than three give none.
    int count = 4;
    if (bounds.x < clip.x) count = cut(corners, count, [&](const Corner& c) { return c.x - clip.x; });
    if (bounds.y < clip.y) count = cut(corners, count, [&](const Corner& c) { return c.y - clip.y; });
    if (bounds.right() > clip.right()) count = cut(corners, count, [&](const Corner& c) { return clip.right() - c.x; });
    if (bounds.bottom() > clip.bottom())
        count = cut(corners, count, [&](const Corner& c) { return clip.bottom() - c.y; });
    // A cut quad has up to eight corners; it is drawn as several quads that share the first one.
    for (int i = 1; i + 1 < count; i += 2)
        for (int index : {0, i, i + 1, std::min(i + 2, count - 1)}) emit(corners[index], rest);
}
