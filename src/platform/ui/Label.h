#pragma once

#include "platform/text/TextNode.h"
#include "platform/ui/Control.h"

/// A text as a control. Its height always comes from the text.
class Label : public Control
{
public:
    explicit Label(std::string text = {}, TextFormat format = {});

    const std::string& text() const { return _node->text(); } ///< exactly what was set
    void setText(const Value& text);                          ///< numbers are accepted
    void setMarkup(bool markup);
    void setWrap(bool wrap);
    const TextFormat& format() const { return _node->format(); }
    void setFormat(TextFormat format);
    void setColor(unsigned color);
    void setOutline(double width, unsigned color = 0);
    void setHeight(double) override {}

protected:
    void redraw() override;

private:
    Ref<TextNode> _node;
};
