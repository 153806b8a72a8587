#pragma once
#include "../Atlas.h"
#include "Figure.h"

struct Box {
    int x1 = 1 << 20, y1 = 1 << 20, x2 = -(1 << 20), y2 = -(1 << 20);
    void join(const Box& o)
    {
        x1 = std::min(x1, o.x1), y1 = std::min(y1, o.y1), x2 = std::max(x2, o.x2), y2 = std::max(y2, o.y2);
    }
};
/// The area that a drawing covers around the origin, and a checksum for finding equal drawings.
std::pair<Box, size_t> cover(const Draw& draw);

// Puts the frames of figures into atlases, and writes the database rows that tell the game about them.
class FigureSheet
{
public:
    explicit FigureSheet(std::vector<figure::Figure> figures);

    /// Adds all actions. The rectangles are the same for every outfit.
    void addActions(Atlas& atlas, int outfit = 1) const;
    /// Adds the attacks of figures that have them in a second atlas.
    void addAttacks(Atlas& atlas, int outfit) const;
    /// Adds the skill effects and projectiles.
    void addClips(Atlas& atlas) const;
    /// The atlases must be packed.
    void writeRows(Step& step, const Atlas& actions, const Atlas& attacks, const Atlas& clips) const;

private:
    struct Cell {
        std::string name; // of its picture in the atlas
        int id, x, y, w, h;
        const figure::Figure* figure;
        const figure::Frame* frame;
        bool isApart;
    };
    struct ClipCell {
        std::string name;
        int id, x, y, w, h;
        const figure::Clip* clip;
        const figure::Figure* figure;
        double progress;
    };
    void measure(const figure::Figure& figure);
    void add(Atlas& atlas, int outfit, bool apart) const;
    const Cell& cellOf(const figure::Frame& frame) const { return _cells[_places.at(&frame)]; }

    std::vector<figure::Figure> _figures;
    std::vector<Cell> _cells;
    std::vector<ClipCell> _clips;
    std::map<const figure::Frame*, size_t> _places;
};

/// Reads a figure of package/art/figures with all that it includes.
figure::Figure readFigure(Step& step, const std::string& name);
