#pragma once

#include "platform/display/Node.h"
#include "platform/text/TextFormat.h"

struct TextLayout;
struct TextStyle;

/// A text on the screen, drawn sharply at the resolution of the device. Its size is in design pixels and known at once.
class TextNode : public Node
{
public:
    explicit TextNode(std::string text = {}, TextFormat format = {});

    const std::string& text() const { return _text; }
    void setText(std::string text);
    /// Turns on tags such as <font color='#RRGGBB' size='20'>, <b>, <i>, <u>, <br />; otherwise they are shown as text.
    void setMarkup(bool markup);
    const TextFormat& format() const { return _format; }
    void setFormat(TextFormat format);
    /// 0 = as wide as the text.
    void setFixedWidth(double width);
    void setWrap(bool wrap);
    void setOutline(double width, unsigned color = 0);

    double textWidth() const; ///< of the text itself, without regard to the fixed width
    double textHeight() const;
    const TextLayout& layout() const;
    Rect localBounds() const override;

protected:
    ~TextNode() override;
    void draw(Painter& painter) override;

private:
    struct Drawn;
    template <class T> void change(T& field, T value);
    unsigned colorOf(const TextStyle& style) const;
    void paint(double scale);

    std::string _text;
    TextFormat _format;
    double _fixedWidth = 0, _outline = 0;
    unsigned _outlineColor = 0;
    bool _markup = false, _wrap = false;
    mutable std::shared_ptr<TextLayout> _layout; ///< null after a change
    std::shared_ptr<Drawn> _drawn;
    double _lastScale = 0;
};
