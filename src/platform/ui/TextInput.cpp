/*
 * Edits a UTF-8 string with a caret, in one line or several. _place is the caret's byte offset in
 * the real text; the displayed text can be a mask, so shownByte() and ownByte() translate between
 * the two. Typed text is filtered in type() and, like deletions, changed in edit(), while redraw()
 * lays out the result and scrolls it to the caret. One input at a time has the focus, which brings
 * the keyboard, the blinking caret and a watch for touches elsewhere.
 */
#include "platform/ui/TextInput.h"

#include "platform/display/Renderer.h"
#include "platform/display/Screen.h"
#include "platform/text/TextLayout.h"
#include "platform/time/Clock.h"
#include "platform/ui/Scroller.h"

#include <SDL.h>

static constexpr double kBlink = 500, kCaret = 2;
static constexpr std::string_view kMask = "*";

static Weak<TextInput>& focus()
{
    // Never deleted, so it stays usable while other static objects are destroyed at exit.
    static auto* input = new Weak<TextInput>;
    return *input;
}

TextInput* TextInput::focused() { return focus().get(); }

/// Returns the character at a byte and moves `at` behind it. Each damaged byte counts as a character.
static char32_t nextLetter(std::string_view text, size_t& at)
{
    auto byte = [&](size_t i) { return (unsigned char)text[i]; };
    unsigned char first = byte(at++);
    int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    // The mask keeps the payload bits of the first byte. For C3 A9, more is 1: C3 & 1F = 3, then 3
    // << 6 | 29 = E9. A sequence that breaks off ends the loop early, and the next call starts at
    // the byte that didn't fit. `at` must be inside the text.
    char32_t letter = more ? first & (0x3F >> more) : first;
    for (; more > 0 && at < text.size() && (byte(at) & 0xC0) == 0x80; --more)
        letter = letter << 6 | (byte(at++) & 0x3F);
    return letter;
}

static int utf16Length(std::string_view text)
{
    int length = 0;
    // Characters above FFFF take two units in UTF-16; the limit in type() is counted this way.
    for (size_t at = 0; at < text.size();) length += nextLetter(text, at) > 0xFFFF ? 2 : 1;
    return length;
}

static int letters(std::string_view text)
{
    int count = 0;
    for (size_t at = 0; at < text.size(); ++count) nextLetter(text, at);
    return count;
}

static int letterBefore(const std::string& text, int byte)
{
    do --byte;
    while (byte > 0 && (text[byte] & 0xC0) == 0x80);
    return std::max(byte, 0);
}

static int letterAfter(const std::string& text, int byte)
{
    size_t at = byte;
    if (at < text.size()) nextLetter(text, at);
    return int(at);
}

TextInput::TextInput(TextFormat format, bool multiline)
    : _shown(make<TextNode>(std::string(), format)), _prompt(make<TextNode>()), _caret(make<Quad>(kCaret, 1))
{
    setMultiline(multiline);
    _caret->setVisible(false);
    addPart(_caret);
    addPart(_shown);
    addPart(_prompt);
    setFormat(std::move(format));
}

void TextInput::setMultiline(bool multiline)
{
    _multiline = multiline;
    _shown->setWrap(multiline);
    invalidate(Data);
}

void TextInput::setText(std::string text)
{
    if (_text == text) return;
    _text = std::move(text);
    // The caret goes behind the new text. Neither the allowed characters nor the maximum length is
    // applied here, and no \"change\" is sent.
    _place = int(_text.size());
    invalidate(Data);
}

void TextInput::setFormat(TextFormat format)
{
    // The colour has to be read before the format is moved away.
    _caret->setColor(format.color);
    _shown->setFormat(std::move(format));
    invalidate(Data);
}

void TextInput::setPrompt(std::string prompt, TextFormat format)
{
    _prompt->setText(std::move(prompt));
    _prompt->setFormat(std::move(format));
    invalidate(Data);
}

void TextInput::setPassword(bool masked)
{
    _masked = masked;
    invalidate(Data);
}

void TextInput::setRestrict(const std::string& characters)
{
    _allowed.clear();
    for (size_t at = 0; at < characters.size();) {
        char32_t first = nextLetter(characters, at), last = first;
        // \"a-z\" becomes one range; a hyphen at the very end stands for itself. Without a range,
        // a character becomes a range of one.
        if (at + 1 < characters.size() && characters[at] == '-') last = nextLetter(characters, ++at);
        _allowed.emplace_back(first, last);
    }
}

bool TextInput::allows(char32_t letter) const
{
    // Line breaks depend on the mode alone, whatever characters are allowed.
    if (letter == '\n') return _multiline;
    if (letter < ' ') return false;
    return _allowed.empty() || std::any_of(_allowed.begin(), _allowed.end(), [letter](auto& range) {
               return letter >= range.first && letter <= range.second;
           });
}

void TextInput::type(std::string_view text)
{
    if (!isEnabled()) return;
    int room = _maxChars > 0 ? _maxChars - utf16Length(_text) : 1 << 30;
    std::string taken;
    for (size_t at = 0; at < text.size();) {
        size_t from = at;
        char32_t letter = nextLetter(text, at);
        int length = letter > 0xFFFF ? 2 : 1;
        if (!allows(letter)) continue;
        // Stops at the first character that doesn't fit, so that no later, shorter one slips in.
        // With a limit of 5 and \"abc\" present, a plain letter fits, but a following emoji needs
        // 2 units where 1 is left.
        if (length > room) break;
        taken += text.substr(from, at - from);
        room -= length;
    }
    edit(_place, _place, taken);
}

void TextInput::edit(int from, int to, std::string_view with)
{
    // Set even if nothing changes, so that the caret shows right after each attempt to type.
    _typedAt = Clock::now();
    if (from == to && with.empty()) return;
    _text.replace(from, to - from, with);
    _place = from + int(with.size());
    invalidate(Data);
    // Sent last, when text and caret already agree for a listener that reads or changes them.
    dispatch("change");
}

void TextInput::pressKey(int code)
{
    if (!isEnabled()) return;
    int size = int(_text.size());
    auto lineAway = [this](int direction) {
        Rect caret = _shown->layout().caret(shownByte(_place));
        // Aims at the middle of the neighbouring line: for a caret at 40 with height 20, up is 30
        // and down is 70.
        return ownByte(_shown->layout().byteAt({caret.x, caret.y + caret.height * (direction + 0.5)}));
    };
    switch (code) {
    case Backspace:
        if (_place > 0) edit(letterBefore(_text, _place), _place, {});
        // edit() has already reset the blinking and invalidated; the keys that only move the caret
        // leave the switch and do so below.
        return;
    case Delete:
        if (_place < size) edit(_place, letterAfter(_text, _place), {});
        return;
    case Enter:
        if (_multiline) return type("\n");
        dispatch("enter");
        return clearFocus();
    case Left:
        _place = letterBefore(_text, _place);
        break;
    case Right:
        _place = letterAfter(_text, _place);
        break;
    case Home:
        _place = 0;
        break;
    case End:
        _place = size;
        break;
    case Up:
    case Down:
        if (_multiline) _place = lineAway(code == Up ? -1 : 1);
        break;
    }
    _typedAt = Clock::now();
    invalidate(Data);
}

int TextInput::shownByte(int byte) const
{
    // In a masked text each character is one mask, however many bytes it has: with 61 C3 A9 62,
    // byte 3 is shown at 2. ownByte() walks the same way back.
    return _masked ? letters(std::string_view(_text).substr(0, byte)) * int(kMask.size()) : byte;
}

int TextInput::ownByte(int shown) const
{
    if (!_masked) return std::min(shown, int(_text.size()));
    size_t at = 0;
    // Walks whole characters, so the caret can't land inside one.
    for (int left = shown / int(kMask.size()); left > 0 && at < _text.size(); --left) nextLetter(_text, at);
    return int(at);
}

void TextInput::redraw()
{
    std::string masked;
    for (int i = _masked ? letters(_text) : 0; i > 0; --i) masked += kMask;
    _shown->setText(_masked ? masked : _text);
    _shown->setFixedWidth(_multiline ? std::max(_explicitWidth, 0.0) : 0);
    _prompt->setVisible(_text.empty() && !hasFocus());
    // localBounds() is read only after the new content size is set, since the clip and the
    // positions depend on it.
    setContentSize(std::max(_shown->width(), 1.0), _shown->height());
    Rect own = localBounds();
    setClip(own);

    // A single line is centred vertically. The text moves only as far as needed to show the caret.
    Rect caret = _shown->layout().caret(shownByte(_place));
    auto placed = [&](const TextNode* node) {
        double room = own.width - node->width(), align = 0;
        if (node->format().align == Align::Center) align = 0.5;
        if (node->format().align == Align::Right) align = 1;
        return Point{room > 0 && !_multiline ? room * align : 0, _multiline ? 0 : (own.height - node->height()) / 2};
    };
    Point at = placed(_shown), prompt = placed(_prompt);
    // Keeps the previous scroll position, limited so that no needless space opens at either end. A
    // text of 150 in a width of 100 may stand from -52 to 0; the extra 2 leave room for a caret at
    // its end.
    if (!_multiline && _shown->width() > own.width)
        at.x = std::clamp(_shown->x(), own.width - kCaret - _shown->width(), 0.0);
    // With that text at 0, a caret at 120 moves it to 98 - 120 = -22.
    if (caret.x + at.x > own.width - kCaret) at.x = own.width - kCaret - caret.x;
    if (caret.x + at.x < 0) at.x = -caret.x;
    if (_multiline) {
        at.y = std::min(_shown->y(), 0.0);
        if (caret.bottom() + at.y > own.height) at.y = own.height - caret.bottom();
        // Checked after the lower edge, so in a box lower than one line the top of the caret wins.
        if (caret.y + at.y < 0) at.y = -caret.y;
    }
    _shown->move(at.x, at.y);
    _prompt->move(prompt.x, prompt.y);
    _caret->resize(kCaret, caret.height);
    _caret->move(at.x + caret.x, at.y + caret.y);
}

void TextInput::handle(Event& event)
{
    static const EventType kTouch(TouchEvent::kType), kRemoved("removedFromStage");
    // Losing the focus this way sends no \"focusOut\", unlike clearFocus().
    if (event.type == kRemoved) loseFocus();
    if (event.type != kTouch) return;
    const Touch* touch = static_cast<TouchEvent&>(event).touch(this, TouchPhase::Ended);
    // A scroller around the input keeps its drag marked until the next frame, so the end of a
    // scroll doesn't focus the input.
    if (!touch || !hits(touch->in(this)) || Scroller::isDraggedBy(*touch)) return;
    setFocus();
    Point point = touch->in(this);
    // The layout starts at the text's own position, which includes how far it is scrolled.
    _place = ownByte(_shown->layout().byteAt({point.x - _shown->x(), point.y - _shown->y()}));
    invalidate(Data);
}

/// From the picture to the window, which may have another size and be measured in points.
static Point inWindow(Point pixel)
{
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    int width = 0, drawn = 0;
    SDL_GetWindowSize(window, &width, nullptr);
    SDL_GL_GetDrawableSize(window, &drawn, nullptr);
    const Rect& place = Renderer::instance().place;
    // Two steps: scale leads from the picture to drawn pixels, unit from those to window points. A
    // window 800 wide that is drawn with 1600 pixels has a unit of 0.5.
    double scale = place.width / Screen::instance().fullWidth(), unit = double(width) / std::max(drawn, 1);
    return {(place.x + pixel.x * scale) * unit, (place.y + pixel.y * scale) * unit};
}

/// Shows the keyboard for an input, or hides it if `input` is null.
static void showKeyboard(const TextInput* input)
{
    // Set before the check for video, so the screen knows about typing even where SDL has no
    // keyboard to show.
    Screen::instance().typing = input;
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    if (!input) return SDL_StopTextInput();
    Rect size = input->localBounds();
    Point corner = inWindow(input->toScreen({})), end = inWindow(input->toScreen({size.width, size.height}));
    SDL_Rect place{int(corner.x), int(corner.y), int(end.x - corner.x), int(end.y - corner.y)};
    SDL_SetTextInputRect(&place); // the keyboard and the window for composing Chinese characters stay beside it
    SDL_StartTextInput();
}

void TextInput::setFocus()
{
    if (hasFocus() || !isEnabled() || disposed()) return;
    // Has to happen while the other input is still registered: otherwise its loseFocus() would
    // return early, leaving its listeners in place and sending no \"focusOut\".
    if (TextInput* other = focused()) other->clearFocus();
    focus() = this;
    _typedAt = Clock::now();
    showKeyboard(this);
    listen(&Screen::instance(), TouchEvent::kType, this, &TextInput::touchedAnywhere);
    listen(this, "enterFrame", this, &TextInput::blink);
    invalidate(State);
    dispatch("focusIn");
}

void TextInput::clearFocus()
{
    if (loseFocus()) dispatch("focusOut");
}

bool TextInput::loseFocus()
{
    if (!hasFocus()) return false;
    focus() = nullptr;
    showKeyboard(nullptr);
    unlisten(&Screen::instance(), TouchEvent::kType, this);
    unlisten(this, "enterFrame", this);
    // blink() no longer runs, so a caret that happened to be visible would stay.
    _caret->setVisible(false);
    invalidate(State);
    return true;
}

void TextInput::onDispose()
{
    // Ends the keyboard and the listener on the screen before the base class disposes of the rest.
    loseFocus();
    Control::onDispose();
}

/// A touch elsewhere removes the focus, before any node gets that touch.
void TextInput::touchedAnywhere(TouchEvent& event)
{
    for (const Touch& touch : event.touches)
        if (touch.phase == TouchPhase::Began && !touch.belongsTo(this)) return clearFocus();
}

// Visible in the first half of each second since the last key: at 1200 ms the remainder is 200 and
// it shows, at 700 it doesn't. Steady typing keeps it visible.
void TextInput::blink() { _caret->setVisible(std::fmod(Clock::now() - _typedAt, 2 * kBlink) < kBlink); }
