#pragma once

#include "Canvas.h"
#include "Step.h"

#include <deque>

struct Picture {
    std::string name;
    int w = 0, h = 0; // of one frame
    int frames = 1;   // side by side
    std::function<void(cairo_t*, int frame)> draw;
    int px = 0, py = 0;
    std::string more;   // further attributes for its description, as XML
    int x = -1, y = -1; // given by hand, or found by packing
};

/// Named pictures in one texture. Their places depend only on names, sizes and order, so that the atlases of all
/// outfits of a figure have the same rectangles.
class Atlas
{
public:
    /// `path` as the game names it: "image/ui/bag".
    explicit Atlas(std::string path) : path(std::move(path)) {}

    Picture& add(const std::string& name, int w, int h, Draw draw);
    Picture& addStrip(const std::string& name, int w, int h, int frames, std::function<void(cairo_t*, int)> draw);
    const Picture* find(const std::string& name) const;

    /// Finds a place for every picture. write() calls it; call it earlier if the rectangles are needed before.
    void pack();
    /// Draws the texture and writes it in blocks of `block` x `block` pixels: 4 for sharp pictures, 6 for streets.
    void write(Step& step, int block = 4);
    void writePng(Step& step);
    /// Adds every picture to xml/embedded/<document>.xml.
    void describe(Step& step, const std::string& document) const;
    /// The description of this atlas alone: <ico><info name= x= y= w= h= .../></ico>.
    std::string description() const;

    std::string path;
    std::deque<Picture> pictures;

private:
    Canvas paint(int density) const;
    int _width = 0, _height = 0, _density = kDensity;
};

/// Makes a compressed texture file of a picture. The results are cached, so that this machine encodes each picture
/// once.
std::string encodeTexture(const Canvas& canvas, int block, int density = 1);
