/*
 * Draws pictures, plain rectangles, batches and stretchable pictures through the painter. The
 * nodes store their size or bounds themselves and report them in localBounds(), so a new texture
 * need not change the layout. Changes either go through setAndRedraw() or count up redrawRequests
 * directly; otherwise the next frame might not be drawn.
 */
#include "platform/display/Image.h"

#include "platform/display/Changes.h"
#include "platform/display/Painter.h"

Image::Image(Texture* texture) { setTexture(texture); }

void Image::setTexture(Texture* texture)
{
    setAndRedraw(_texture, Ref<Texture>(texture));
    // Without a texture the size returns to 0, so the next picture sets it again. The test of
    // _part protects a part of size 0, which would otherwise look like an empty image.
    if (!texture || (_naturalWidth == 0 && _naturalHeight == 0 && !_part)) refit();
}

void Image::refit()
{
    setAndRedraw(_part, std::optional<Rect>());
    setAndRedraw(_naturalWidth, _texture ? _texture->width() : 0);
    setAndRedraw(_naturalHeight, _texture ? _texture->height() : 0);
}

void Image::actualSize()
{
    refit();
    setScaleX(scaleX() < 0 ? -1 : 1);
    setScaleY(scaleY() < 0 ? -1 : 1);
}

void Image::show(const Rect& part)
{
    ++redrawRequests;
    _part = part;
    _naturalWidth = std::max(0.0, part.width);
    _naturalHeight = std::max(0.0, part.height);
}

void Image::setColor(unsigned color) { setAndRedraw(_color, color); }

void Image::draw(Painter& painter)
{
    if (!_texture) return;
    Rect part = _part.value_or(_texture->whole());
    // A part may reach beyond the texture. The painter gets both the whole part and the piece of
    // it that the texture really has.
    painter.picture(_texture, localBounds(), part, part.intersection(_texture->whole()), _color);
}

Quad::Quad(double width, double height, unsigned color, double lineWidth)
    : _naturalWidth(width), _naturalHeight(height), _lineWidth(lineWidth), _color(color)
{
}

void Quad::setColor(unsigned color) { setAndRedraw(_color, color); }

void Quad::resize(double width, double height)
{
    setAndRedraw(_naturalWidth, width);
    setAndRedraw(_naturalHeight, height);
}

void Quad::draw(Painter& painter)
{
    double w = _naturalWidth, h = _naturalHeight, line = _lineWidth;
    // When the two lines meet or overlap, the outline is a full rectangle: 10 by 6 with a line of
    // 3 is simply filled.
    if (line <= 0 || 2 * line >= std::min(w, h)) return painter.fill(localBounds(), _color);
    // The left and right sides leave out the corners, which would otherwise be painted twice and
    // look denser when translucent. For 100 by 50 with a line of 2 they start at 2 and are 46
    // high.
    for (const Rect& side : {Rect{0, 0, w, line}, Rect{0, h - line, w, line}, Rect{0, line, line, h - 2 * line},
                             Rect{w - line, line, line, h - 2 * line}})
        painter.fill(side, _color);
}

template <class Picture> void Wide<Picture>::draw(Painter& painter)
{
    painter.overAll(this->localBounds());
    Picture::draw(painter);
}
// draw() is defined here and not in the header, so each type used with Wide needs its own line.
template class Wide<Image>;
template class Wide<Quad>;

void QuadBatch::clear()
{
    ++redrawRequests;
    _pictures.clear();
    _bounds = {};
}

void QuadBatch::addPicture(Texture* texture, double x, double y, double scale)
{
    if (!texture) return;
    ++redrawRequests;
    Matrix matrix{scale, 0, 0, scale, x, y};
    Rect bounds = matrix.apply(texture->whole());
    // The first picture replaces the empty bounds; uniting with them would pull in the origin.
    _bounds = _pictures.empty() ? bounds : _bounds.united(bounds);
    _pictures.push_back({texture, matrix});
}

void QuadBatch::draw(Painter& painter)
{
    Matrix own = painter.matrix();
    for (const Picture& picture : _pictures) {
        // Each picture starts from the node's own matrix, saved before the loop, so that the
        // placements don't add up.
        painter.transform(own, picture.matrix);
        painter.picture(picture.texture, picture.texture->whole());
    }
}

SliceImage::SliceImage(Texture* texture, const Rect& centre) : _centre(centre) { setTexture(texture); }

constexpr double kWhole = 1e9; ///< more than any picture has: it is limited to the picture's size

// The centre covers the picture's full extent in the other direction. There the outer cuts fall on
// the edges, so the outer rows or columns are empty and the middle takes the whole stretch.
SliceImage::SliceImage(Texture* texture, double first, double second, bool horizontal)
    : SliceImage(texture, horizontal ? Rect{first, 0, second - first, kWhole} : Rect{0, first, kWhole, second - first})
{
}

void SliceImage::setTexture(Texture* texture)
{
    setAndRedraw(_texture, Ref<Texture>(texture));
    if (!texture || _shownWidth > 0 || _shownHeight > 0) return;
    _shownWidth = texture->width();
    _shownHeight = texture->height();
}

void SliceImage::setWidth(double width)
{
    // Changes the size before scaling, not the scale, so only the middle stretches. At scale 2 a
    // width of 300 is stored as 150.
    if (_texture && std::isfinite(width) && scaleX() != 0) setAndRedraw(_shownWidth, std::abs(width / scaleX()));
}
void SliceImage::setHeight(double height)
{
    if (_texture && std::isfinite(height) && scaleY() != 0) setAndRedraw(_shownHeight, std::abs(height / scaleY()));
}

/// The cuts in one direction: where they are in the picture and where on the screen.
struct Cuts {
    Cuts(double natural, double from, double length, double shown)
        : source{0, std::min(from, natural), std::min(from + length, natural), natural}
    {
        double first = source[1], last = natural - source[2];
        // A picture 100 wide with its centre from 30 to 70, shown 200 wide, is placed at 0, 30,
        // 170, 200. Shown 30 wide, the edges need 60 and are halved: 0, 15, 15, 30, with nothing
        // left for the middle.
        if (first + last > shown) {
            double shrink = shown / (first + last);
            first *= shrink;
            last *= shrink;
        }
        double places[] = {0, first, shown - last, shown};
        std::copy(places, places + 4, place);
    }
    double source[4], place[4];
};

void SliceImage::draw(Painter& painter)
{
    if (!_texture) return;
    Cuts across(_texture->width(), _centre.x, _centre.width, _shownWidth);
    Cuts down(_texture->height(), _centre.y, _centre.height, _shownHeight);
    // Reads two neighbouring cuts from each pointer, so the four cuts in a direction give three
    // cells.
    auto cell = [](const double* x, const double* y) { return Rect{x[0], y[0], x[1] - x[0], y[1] - y[0]}; };
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            painter.picture(_texture, cell(across.place + column, down.place + row),
                            cell(across.source + column, down.source + row), _texture->whole());
}
