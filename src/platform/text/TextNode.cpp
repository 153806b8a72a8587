#include "platform/text/TextNode.h"

#include "platform/text/TextLayout.h"

TextNode::TextNode(std::string text, TextFormat format) : _text(std::move(text)), _format(std::move(format)) {}

TextNode::~TextNode() = default;

template <class T> void TextNode::change(T& field, T value)
{
    if (field == value) return;
    field = std::move(value);
    _layout.reset();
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
    return {0, 0, _fixedWidth > 0 ? _fixedWidth : text.width, text.height};
}

void TextNode::draw(Painter& painter) {}
