#pragma once

#include "platform/display/Image.h"

/// A piece of a background, drawn in tiles: not those that are clear or stand behind solid ones of nearer pieces, and
/// the solid ones without mixing them with what lies below. It is seen again beside itself where the street ends.
class StreetPiece : public Image
{
public:
    /// `tiles` tells each tile from left to right and down the rows: clear '.', solid '#' or mixed '+'.
    StreetPiece(Texture* texture, std::string tiles);
    void addNearer(StreetPiece* piece) { _nearer.emplace_back(piece); }
    void setPeriod(double period) { _period = period; } ///< after which it comes again; its width at first

protected:
    void draw(Painter& painter) override;

private:
    static constexpr int kTile = 32;

    /// Whether a place in its coordinates shows nothing of what is behind.
    bool covers(Rect place) const;
    void drawTiles(Painter& painter, double aside);

    std::string _tiles;
    int _columns, _rows;
    double _period;
    std::vector<Weak<StreetPiece>> _nearer;
};
