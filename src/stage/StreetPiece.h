#pragma once

#include "platform/display/Image.h"

/// A piece of a background, drawn in tiles: not those that are clear or stand behind solid ones of nearer pieces, and
/// the solid ones without mixing them with what lies below.
class StreetPiece : public Image
{
public:
    /// `tiles` tells each tile from left to right and down the rows: clear '.', solid '#' or mixed '+'.
    StreetPiece(Texture* texture, std::string tiles);
    void addNearer(StreetPiece* piece) { _nearer.emplace_back(piece); }

protected:
    void draw(Painter& painter) override;

private:
    static constexpr int kTile = 32;

    /// Whether a place in its coordinates shows nothing of what is behind.
    bool covers(const Rect& place) const;

    std::string _tiles;
    int _columns, _rows;
    std::vector<Weak<StreetPiece>> _nearer;
};
