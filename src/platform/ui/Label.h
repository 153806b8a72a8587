#pragma once

#include "platform/text/TextNode.h"
#include "platform/ui/Control.h"

/// A text as a control. Its height always comes from the text; "resize" comes before the first draw.
class Label : public Control
{
public:
    explicit Label(std::string text = {}, TextFormat format = {});

    const std::string& text() const; ///< exactly what was set
    void setText(const Value& text); ///< numbers are accepted
    void setMarkup(bool markup);
    void setWrap(bool wrap);
    const TextFormat& format() const;
    void setFormat(TextFormat format);
    void setColor(unsigned color);
    void setOutline(double width, unsigned color = 0);
    void setHeight(double) override {}

protected:
    void redraw() override;

private:
    Ref<TextNode> _node;
};

/// A text that the player edits; phones show their keyboard while it has the focus.
/// Events: "change" (the player's edits only), "enter", "focusIn", "focusOut".
class TextInput : public Control
{
public:
    explicit TextInput(TextFormat format = {}, bool multiline = false);

    const std::string& text() const;
    void setText(std::string text);
    void setFormat(TextFormat format);
    void setPrompt(std::string prompt, TextFormat format = {});
    void setRestrict(std::string characters); ///< "0-9 a-z"; "" = any
    void setMaxChars(int count);              ///< UTF-16 units; 0 = no limit
    void setPassword(bool masked);
    void setEditable(bool editable);

    bool hasFocus() const;
    void setFocus();
    void clearFocus();
    /// The input with the focus, if any.
    static TextInput* focused();

    // What the keyboard does; tests type with these.
    void type(std::string_view text);
    void pressKey(int code);

protected:
    void initialize() override;
    void redraw() override;
    void handle(Event& event) override;
    void onDispose() override;

private:
    struct Editor;
    std::shared_ptr<Editor> _editor;
};
