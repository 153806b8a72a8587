/*
 * Passes its settings on to a text node and takes its content size from it. Setters that can
 * change the measurements also request a redraw.
 */
#include "platform/ui/Label.h"

Label::Label(std::string text, TextFormat format) : _node(make<TextNode>(std::move(text), std::move(format)))
{
    addPart(_node);
}

void Label::setText(const Value& text)
{
    _node->setText(text.toText());
    invalidate(Data);
}
void Label::setMarkup(bool markup)
{
    _node->setMarkup(markup);
    invalidate(Data);
}
void Label::setWrap(bool wrap)
{
    _node->setWrap(wrap);
    invalidate(Data);
}
void Label::setFormat(TextFormat format)
{
    _node->setFormat(std::move(format));
    invalidate(Data);
}
void Label::setColor(unsigned color)
{
    // A colour doesn't affect the size, so the control needs no redraw.
    TextFormat format = _node->format();
    format.color = color;
    _node->setFormat(std::move(format));
}
void Label::setOutline(double width, unsigned color) { _node->setOutline(width, color); }

void Label::redraw()
{
    // An unset width of -1 is passed on as 0.
    _node->setFixedWidth(std::max(_explicitWidth, 0.0));
    setContentSize(_node->localBounds().width, _node->textHeight());
}
