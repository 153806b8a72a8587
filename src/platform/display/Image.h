#pragma once

#include "platform/display/Container.h"
#include "platform/display/Texture.h"

/// Shows a picture.
class Image : public Node
{
public:
    explicit Image(Texture* texture = nullptr);

    Texture* texture() const { return _texture; }
    /// Changes the picture but not the size; an empty image takes the size of its first picture.
    void setTexture(Texture* texture);
    /// Takes the natural size of the picture and keeps the scale.
    void refit();
    /// Takes the natural size of the picture at scale 1. A mirrored image stays mirrored.
    void actualSize();
    /// Shows only a part of the picture, at its natural size. The part may be 0 wide.
    void show(const Rect& part);

    unsigned color() const { return _color; }
    void setColor(unsigned color); ///< multiplied with the picture; 0xFFFFFF changes nothing

    Rect localBounds() const override { return {0, 0, _naturalWidth, _naturalHeight}; }

protected:
    void draw(Painter& painter) override;

private:
    Ref<Texture> _texture;
    std::optional<Rect> _part;
    double _naturalWidth = 0, _naturalHeight = 0;
    unsigned _color = 0xFFFFFF;
};

/// A rectangle of one colour; with a line width only its outline.
class Quad : public Node
{
public:
    Quad(double width, double height, unsigned color = 0xFFFFFF, double lineWidth = 0);
    void setColor(unsigned color);
    void resize(double width, double height); ///< the natural size, not the scale
    Rect localBounds() const override { return {0, 0, _naturalWidth, _naturalHeight}; }

protected:
    void draw(Painter& painter) override;

private:
    double _naturalWidth, _naturalHeight, _lineWidth;
    unsigned _color;
};

/// An image or quad that is drawn over the whole screen, also beside the stage. Touches hit it only at its place on the
/// stage.
template <class Picture> class Wide : public Picture
{
public:
    using Picture::Picture;

protected:
    void draw(Painter& painter) override;
};

/// Many pictures drawn as one node, which has the size of its content.
class QuadBatch : public Node
{
public:
    QuadBatch() = default;
    void clear();
    void addPicture(Texture* texture, double x, double y, double scale = 1);
    int pictureCount() const { return int(_pictures.size()); }
    Rect localBounds() const override { return _bounds; }

protected:
    void draw(Painter& painter) override;

private:
    struct Picture {
        Ref<Texture> texture;
        Matrix matrix;
    };
    std::vector<Picture> _pictures;
    Rect _bounds;
};

/// A picture with a stretchable middle; the edges keep their size.
class SliceImage : public Node
{
public:
    /// Cuts the picture into nine parts around a centre rectangle.
    SliceImage(Texture* texture, const Rect& centre);
    /// Cuts the picture into three parts, at two places along its width or its height.
    SliceImage(Texture* texture, double first, double second, bool horizontal);

    void setTexture(Texture* texture);
    void setWidth(double width) override;
    void setHeight(double height) override;
    Rect localBounds() const override { return {0, 0, _shownWidth, _shownHeight}; }

protected:
    void draw(Painter& painter) override;

private:
    Ref<Texture> _texture;
    Rect _centre;
    double _shownWidth = 0, _shownHeight = 0;
};
