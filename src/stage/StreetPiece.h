#pragma once

#include "platform/display/Image.h"

/// A piece of a background, drawn in tiles. Transparent tiles and those behind solid ones of nearer pieces are left
/// out; solid ones are drawn without blending. The piece is repeated to the left and right.
class StreetPiece : public Image
{
public:
    /// `tiles` has a character for each tile, row by row: '.' transparent, '#' solid, '+' mixed.
    StreetPiece(Texture* texture, std::string tiles);
    void addNearer(StreetPiece* piece) { _nearer.emplace_back(piece); }
    void setPeriod(double period) { _period = period; } ///< the distance of its repetitions; at first its width

protected:
    void draw(Painter& painter) override;

private:
    static constexpr int kTile = 32;

    /// Whether the piece hides everything behind this place, which is in its own coordinates.
    bool covers(Rect place) const;
    void drawTiles(Painter& painter, double aside);

    std::string _tiles;
    int _columns, _rows;
    double _period;
    std::vector<Weak<StreetPiece>> _nearer;
};
