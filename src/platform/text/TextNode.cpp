/*
 * Shows a text and caches the work in two stages. The layout holds positions in design pixels and
 * depends only on the text and its settings; the drawn letters hold pictures for one scale. A
 * changed setting drops both, while a new scale replaces only the letters. draw() decides whether
 * paint() must run again, then puts the letters and underlines on the screen. Measuring calls use
 * just the layout, so they work before the first draw.
 */
#include "platform/text/TextNode.h"

#include "platform/display/Changes.h"
#include "platform/display/Painter.h"
#include "platform/text/GlyphCache.h"
#include "platform/text/TextLayout.h"
#include "platform/text/Tones.h"

/// The letters of a text, drawn for one scale. Positions are in device pixels from the text's corner.
struct TextNode::Drawn {
    struct Letter {
        Ref<Texture> picture;
        double x, y;
        int line, style;
        bool outline;
    };
    double scale;
    std::vector<Letter> letters;
};

TextNode::TextNode(std::string text, TextFormat format) : _text(std::move(text)), _format(std::move(format)) {}

TextNode::~TextNode() = default;

template <class T> void TextNode::change(T& field, T value)
{
    // Setting the same value again costs nothing: both caches stay and no redraw is asked for.
    if (field == value) return;
    field = std::move(value);
    _layout.reset();
    ++redrawRequests;
    _drawn.reset();
}

void TextNode::setText(std::string text) { change(_text, std::move(text)); }
void TextNode::setMarkup(bool markup) { change(_markup, markup); }
void TextNode::setFormat(TextFormat format) { change(_format, std::move(format)); }
void TextNode::setFixedWidth(double width) { change(_fixedWidth, std::max(width, 0.0)); }
void TextNode::setWrap(bool wrap) { change(_wrap, wrap); }

void TextNode::setOutline(double width, unsigned color)
{
    change(_outline, width);
    change(_outlineColor, color);
}

const TextLayout& TextNode::layout() const
{
    if (!_layout) {
        auto text = _markup ? parseMarkup(_text, _format) : plainText(_text, _format);
        _layout = std::make_shared<TextLayout>(
            layOut(text, {_format.align, _format.leading, _format.tabStops, _fixedWidth, _wrap}));
    }
    return *_layout;
}

double TextNode::textWidth() const { return layout().width; }
double TextNode::textHeight() const { return layout().height; }

Rect TextNode::localBounds() const
{
    const TextLayout& text = layout();
    // A fixed width counts even if the lines are narrower or stick out.
    return {0, 0, _fixedWidth > 0 ? _fixedWidth : text.width, text.height};
}

/// The colour in which a style is drawn.
unsigned TextNode::colorOf(const TextStyle& style) const
{
    return _markup ? Tone::of(style.color, _format.color) : style.color;
}

void TextNode::paint(double scale)
{
    const TextLayout& text = layout();
    _drawn = std::make_shared<Drawn>();
    _drawn->scale = scale;
    // All outlines come before all letters, so that an outline never covers the letter next to it.
    for (bool outline : {true, false}) {
        if (outline && _outline <= 0) continue;
        for (int i = 0; i < int(text.lines.size()); ++i) {
            const auto& line = text.lines[i];
            for (int g = line.firstGlyph; g < line.endGlyph; ++g) {
                const auto& glyph = text.glyphs[g];
                if (glyph.index == 0) continue;
                // A dark outline would only blur dark letters.
                if (outline && Tone::isDark(_outlineColor) && Tone::isDark(colorOf(text.styles[glyph.style]))) continue;
                // The whole part of x places the picture and the fraction goes into the drawing:
                // 12.3 gives pixel 12 and a shift of 0.3. Glyphs have no vertical shift, so the
                // baseline is rounded to a whole pixel.
                double x = (line.x + glyph.x) * scale, y = std::round(line.baseline * scale);
                GlyphPicture drawn = glyphPicture(glyph.face, glyph.index, text.styles[glyph.style].size * scale,
                                                  x - std::floor(x), outline ? _outline * scale : 0);
                if (!drawn.picture) continue;
                _drawn->letters.push_back(
                    {drawn.picture, std::floor(x) + drawn.left, y + drawn.top, i, glyph.style, outline});
            }
        }
    }
}

void TextNode::draw(Painter& painter)
{
    double scale = painter.scale();
    if (scale <= 0 || _text.empty() || !painter.shows(localBounds())) return;
    // While a text is being scaled, it is drawn with its old letters, until its scale rests or they are much too small.
    bool resting = std::exchange(_lastScale, scale) == scale;
    auto lost = [](const Drawn::Letter& letter) { return letter.picture->base()->released(); };
    // Letters drawn at scale 1 are kept while the text grows to 1.5; beyond that they are drawn
    // anew at once. While it shrinks, they wait until the scale rests. Lost textures also force a
    // new drawing. The test for null must come first.
    if (!_drawn || (_drawn->scale != scale && resting) || scale > 1.5 * _drawn->scale ||
        std::any_of(_drawn->letters.begin(), _drawn->letters.end(), lost))
        paint(scale);

    // Never null here: localBounds() above has already made the layout.
    const TextLayout& text = *_layout;
    const Matrix upright = painter.matrix();
    for (const auto& letter : _drawn->letters) {
        const TextStyle& style = text.styles[letter.style];
        Point at{letter.x / _drawn->scale, letter.y / _drawn->scale};
        unsigned color = letter.outline ? _outlineColor : colorOf(style);
        // Only upright letters at their own scale match the screen's pixels; all others must be
        // stretched or slanted.
        if (_drawn->scale == scale && !style.italic) {
            painter.sharp(letter.picture, at, color);
            continue;
        }
        constexpr double kSlant = 0.2;
        // The slant leaves the baseline in place: a point 10 above it moves 2 to the right. That
        // is why each letter knows its line.
        if (style.italic) painter.transform(upright, {1, 0, -kSlant, 1, kSlant * text.lines[letter.line].baseline, 0});
        painter.picture(letter.picture,
                        {at.x, at.y, letter.picture->width() / _drawn->scale, letter.picture->height() / _drawn->scale},
                        color);
        painter.transform(upright, {});
    }
    for (const auto& line : text.underlines) painter.fill(line.place, colorOf(text.styles[line.style]));
}
