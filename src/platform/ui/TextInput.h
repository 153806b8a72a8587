#pragma once

#include "platform/text/TextNode.h"
#include "platform/ui/Control.h"

/// A text that the player edits; phones show their keyboard while it has the focus.
/// Events: "change" (the player's edits only), "enter", "focusIn", "focusOut".
class TextInput : public Control
{
public:
    explicit TextInput(TextFormat format = {}, bool multiline = false);

    const std::string& text() const { return _text; }
    void setText(std::string text);
    void setFormat(TextFormat format);
    void setPrompt(std::string prompt, TextFormat format = {}); ///< shown while the input is empty and has no focus
    void setRestrict(const std::string& characters);            ///< "0-9 a-z"; "" = any
    void setMaxChars(int count) { _maxChars = count; }          ///< UTF-16 units; 0 = no limit
    void setPassword(bool masked);
    void setMultiline(bool multiline);

    bool hasFocus() const { return focused() == this; }
    void setFocus();
    void clearFocus();
    /// The input that has the focus, or null.
    static TextInput* focused();

    // Called for keys and typed text, also by tests.
    enum Key { Backspace = 8, Enter = 13, End = 35, Home = 36, Left = 37, Up = 38, Right = 39, Down = 40, Delete = 46 };
    void type(std::string_view text);
    void pressKey(int code);

protected:
    void redraw() override;
    void handle(Event& event) override;
    void onDispose() override;

private:
    bool loseFocus(); ///< without "focusOut": the input is closed or has left the stage
    void edit(int from, int to, std::string_view with);
    bool allows(char32_t letter) const;
    int shownByte(int byte) const;
    int ownByte(int shown) const;
    void touchedAnywhere(TouchEvent& event);
    void blink();

    std::string _text;
    std::vector<std::pair<char32_t, char32_t>> _allowed; ///< ranges of characters
    Ref<TextNode> _shown, _prompt;
    Ref<Quad> _caret;
    double _typedAt = 0;
    int _maxChars = 0, _place = 0; ///< of the caret, in bytes
    bool _multiline = false, _masked = false;
};
