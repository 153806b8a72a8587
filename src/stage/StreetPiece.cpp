/*
 * Draws a wide picture in tiles and leaves out those that wouldn't be seen. _tiles has one
 * character for each tile, row by row: '#' is solid and can hide what is behind it, '.' isn't
 * drawn, and others are drawn but hide nothing. draw() repeats the picture to both sides, and
 * drawTiles() asks the pieces in front through covers() and joins the remaining tiles into runs.
 */
#include "stage/StreetPiece.h"

#include "platform/display/Painter.h"

StreetPiece::StreetPiece(Texture* texture, std::string tiles)
    : Image(texture), _tiles(std::move(tiles)), _columns(int(std::ceil(texture->width() / kTile))),
      _rows(int(std::ceil(texture->height() / kTile))), _period(texture->width())
{
    // With a map of the wrong size all tiles are drawn and none hides another piece.
    if (_tiles.size() != size_t(_columns) * _rows) _tiles.assign(size_t(_columns) * _rows, '+');
}

bool StreetPiece::covers(Rect place) const
{
    // Brings x into the first period: with a period of 1000, -30 becomes 970. A place that then
    // reaches past the last column counts as not covered, which costs only some drawing.
    place.x -= std::floor(place.x / _period) * _period;
    // Rounded outwards, so that a tile that is merely touched has to be solid too.
    int left = int(std::floor(place.x / kTile)), right = int(std::ceil(place.right() / kTile));
    int top = int(std::floor(place.y / kTile)), bottom = int(std::ceil(place.bottom() / kTile));
    if (left < 0 || top < 0 || right > _columns || bottom > _rows) return false;
    for (int row = top; row < bottom; ++row)
        for (int column = left; column < right; ++column)
            if (_tiles[size_t(row) * _columns + column] != '#') return false;
    return true;
}

void StreetPiece::draw(Painter& painter)
{
    const Matrix own = painter.matrix();
    for (int turn : {-1, 0, 1}) {
        painter.transform(own, {1, 0, 0, 1, turn * _period, 0});
        if (painter.shows(localBounds())) drawTiles(painter, turn * _period);
    }
}

void StreetPiece::drawTiles(Painter& painter, double aside)
{
    const Rect whole = localBounds();
    // Contains the shift of this copy, so that each copy is compared with what lies in front of it
    // there.
    const Matrix here = Matrix{1, 0, 0, 1, aside, 0}.within(matrixTo(nullptr));
    std::vector<std::pair<const StreetPiece*, Matrix>> nearer; // with the matrix from here to there
    // A piece that is hidden, off the stage or half transparent covers nothing; counting it would
    // leave holes in the street.
    for (const auto& piece : _nearer)
        if (piece && piece->stage() && piece->visible() && piece->parent()->visible() && piece->alpha() == 1)
            nearer.emplace_back(piece.get(), here.within(piece->matrixTo(nullptr).inverted()));
    auto seen = [&](int column, int row) {
        Rect tile{double(column * kTile), double(row * kTile), kTile, kTile};
        tile = tile.intersection(whole);
        return painter.shows(tile) && std::none_of(nearer.begin(), nearer.end(), [&](const auto& other) {
                   return other.first->covers(other.second.apply(tile));
               });
    };
    // A copy, because the pieces behind this one still need the full map in covers().
    std::string shown = _tiles;
    for (int row = 0; row < _rows; ++row)
        for (int column = 0; column < _columns; ++column)
            if (char& tile = shown[size_t(row) * _columns + column]; tile != '.' && !seen(column, row)) tile = '.';
    // Solid runs come first, then the others. A row "##+#" gives the solid runs 0 to 1 and 3, and
    // in the second pass 2.
    for (bool solid : {true, false})
        for (int row = 0; row < _rows; ++row)
            for (int column = 0, first; column < _columns; ++column) {
                auto belongs = [&](int at) {
                    // The column after the last counts as empty, which ends a run at the edge.
                    char tile = at < _columns ? shown[size_t(row) * _columns + at] : '.';
                    return tile != '.' && (tile == '#') == solid;
                };
                if (!belongs(first = column)) continue;
                while (belongs(column + 1)) ++column;
                Rect run{double(first * kTile), double(row * kTile), double((column + 1 - first) * kTile), kTile};
                run = run.intersection(whole);
                painter.picture(texture(), run, run, whole, color(), solid);
            }
}
