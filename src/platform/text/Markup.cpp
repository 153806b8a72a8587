/*
 * Turns raw strings into a StyledText: clean UTF-8 and a list of style changes in ascending byte
 * order. Both plainText() and parseMarkup() first pass their input through wholeCharacters(), so
 * later steps can rely on valid text of limited length. parseMarkup() then walks over the bytes
 * once, decodes entities, and keeps a stack of open tags to restore styles when they close.
 * escapeMarkup() is the reverse for entities and uses the same table. Damaged markup isn't an
 * error: what can't be read as a tag or an entity stays in the text.
 */
#include "platform/text/Markup.h"

#include "platform/base/Value.h"

#include <algorithm>
#include <cctype>
#include <glib.h>

Align alignOf(const std::string& name)
{
    return name == "center" ? Align::Center : name == "right" ? Align::Right : Align::Left;
}

static constexpr std::pair<std::string_view, char> kEntities[] = {
    {"&amp;", '&'}, {"&lt;", '<'}, {"&gt;", '>'}, {"&quot;", '"'}, {"&apos;", '\''}};

std::string escapeMarkup(std::string_view text)
{
    std::string escaped;
    for (char c : text) {
        auto* entity = std::find_if(std::begin(kEntities), std::end(kEntities), [c](auto& e) { return e.second == c; });
        if (entity == std::end(kEntities))
            escaped += c;
        else
            escaped += entity->first;
    }
    return escaped;
}

/// The length in bytes of the control character at the start of the text; 0 if there is none.
static size_t controlSize(std::string_view text)
{
    auto isBetween = [&](size_t byte, int first, int last) {
        return byte < text.size() && uint8_t(text[byte]) >= first && uint8_t(text[byte]) <= last;
    };
    // The text must not be empty here, since text[0] is read without a check; oneLine() sees to
    // that. The later bytes are checked by isBetween(), so a character that is cut off at the end
    // counts as no control character.
    if (isBetween(0, 0, ' ' - 1) || text[0] == 127) return 1;
    if (text[0] == '\xC2' && isBetween(1, 0x80, 0x9F)) return 2;
    // In UTF-8 these are U+2028 to U+202E, and below U+2066 to U+2069.
    bool isLineOrDirection = text.starts_with("\xE2\x80") && isBetween(2, 0xA8, 0xAE);
    bool isIsolate = text.starts_with("\xE2\x81") && isBetween(2, 0xA6, 0xA9);
    return isLineOrDirection || isIsolate ? 3 : 0;
}

std::string oneLine(std::string_view text)
{
    std::string line;
    while (!text.empty()) {
        size_t control = controlSize(text);
        // A control character of two or three bytes becomes a single space, but "\r\n" becomes
        // two. Other characters are copied byte by byte; their continuation bytes never look like
        // the start of a control character.
        line += control ? ' ' : text[0];
        text.remove_prefix(std::max<size_t>(control, 1));
    }
    return line;
}

const TextStyle& StyledText::styleAt(int byte) const
{
    // Finds the first change behind the byte; the one before it is in force. With changes at 0 and
    // 5, byte 4 gets the first style and byte 5 the second.
    auto after = std::upper_bound(changes.begin(), changes.end(), byte,
                                  [](int place, const Change& change) { return place < change.byte; });
    return after == changes.begin() ? changes.front().style : std::prev(after)->style;
}

/// Bytes. Longer texts are mistakes, and would block the game for seconds.
static constexpr size_t kLongest = 1 << 16;

/// Cuts texts that are too long and replaces invalid UTF-8. This must happen before styles are applied: one that begins
/// inside a character makes Pango read outside its memory.
static std::string wholeCharacters(std::string_view text)
{
    // The cut may fall inside a character. The validation below then fails, and the rest of that
    // character is replaced.
    std::string clean(text.substr(0, kLongest));
    // g_utf8_validate() rejects zero bytes, and the assignment from a C string below would end at
    // one.
    std::replace(clean.begin(), clean.end(), '\0', ' ');
    if (g_utf8_validate(clean.data(), gssize(clean.size()), nullptr)) return clean;
    char* valid = g_utf8_make_valid(clean.data(), gssize(clean.size()));
    clean = valid;
    g_free(valid);
    return clean;
}

StyledText plainText(std::string_view text, const TextFormat& format)
{
    return {wholeCharacters(text), {{0, {format.size, format.color, format.bold}}}};
}

namespace
{

struct Tag {
    std::string name; ///< in lower case
    bool closes = false;
    std::vector<std::pair<std::string, std::string>> attributes;
};

std::string lower(std::string_view text)
{
    std::string small(text);
    for (char& c : small) c = char(std::tolower((unsigned char)c));
    return small;
}

/// Parses the text between "<" and ">".
Tag readTag(std::string_view inner)
{
    Tag tag;
    size_t at = 0;
    // Skips slashes too, so the one in "/b" or "br/" never gets into a name.
    auto blanks = [&] {
        while (at < inner.size() && (std::isspace((unsigned char)inner[at]) || inner[at] == '/')) ++at;
    };
    auto word = [&](std::string_view ends) {
        size_t from = at;
        while (at < inner.size() && !std::isspace((unsigned char)inner[at]) && ends.find(inner[at]) == ends.npos) ++at;
        return inner.substr(from, at - from);
    };
    tag.closes = inner.starts_with('/');
    blanks();
    tag.name = lower(word("/"));
    // Each pass moves on by at least one byte, even at a stray "=", which gives an attribute
    // without a name. So the loop ends for any input.
    for (blanks(); at < inner.size(); blanks()) {
        std::string name = lower(word("=/"));
        while (at < inner.size() && std::isspace((unsigned char)inner[at])) ++at;
        std::string_view value;
        if (at < inner.size() && inner[at] == '=') {
            ++at;
            while (at < inner.size() && std::isspace((unsigned char)inner[at])) ++at;
            if (at < inner.size() && (inner[at] == '\'' || inner[at] == '"')) {
                // Without a closing quote, the value reaches to the end of the tag.
                size_t end = std::min(inner.find(inner[at], at + 1), inner.size());
                value = inner.substr(at + 1, end - at - 1);
                at = std::min(end + 1, inner.size());
            } else {
                // Here only a blank ends the value; a "/" belongs to it.
                value = word("");
            }
        }
        tag.attributes.emplace_back(std::move(name), value);
    }
    return tag;
}

void applyTag(const Tag& tag, TextStyle& style)
{
    if (tag.name == "b") style.bold = true;
    if (tag.name == "i") style.italic = true;
    if (tag.name == "u") style.underline = true;
    if (tag.name != "font") return;
    for (const auto& [name, value] : tag.attributes) {
        double number;
        // "#FF0000" is read as "0xFF0000". A value that isn't a number leaves the style as it was.
        if (name == "color" && parseNumber(value.starts_with('#') ? "0x" + value.substr(1) : value, number))
            style.color = unsigned(std::clamp(number, 0.0, double(0xFFFFFF)));
        if (name == "size" && parseNumber(value, number) && number > 0) style.size = std::min(number, 500.0);
    }
}

} // namespace

StyledText parseMarkup(std::string_view raw, const TextFormat& format)
{
    const std::string whole = wholeCharacters(raw);
    std::string_view text = whole;
    StyledText out = plainText({}, format);
    std::vector<std::pair<std::string, TextStyle>> open; // a tag and the style that it changed
    TextStyle style = out.changes.front().style;
    // Two changes never share a byte: "<b><i>x" leaves one change at byte 0, both bold and italic.
    // This keeps the places strictly ascending, as styleAt() and layOut() need. The last change
    // may lie at the end of the text, as after "<b>x</b>".
    auto setStyle = [&](const TextStyle& fresh) {
        style = fresh;
        int here = int(out.text.size());
        if (out.changes.back().byte == here)
            out.changes.back().style = fresh;
        else
            out.changes.push_back({here, fresh});
    };

    for (size_t at = 0; at < text.size();) {
        char c = text[at];
        if (c == '&') {
            // The decoded character goes straight to the output and isn't read again: "&amp;lt;"
            // shows "&lt;".
            auto* entity = std::find_if(std::begin(kEntities), std::end(kEntities),
                                        [&](auto& e) { return text.substr(at).starts_with(e.first); });
            if (entity != std::end(kEntities)) {
                out.text += entity->second;
                at += entity->first.size();
                continue;
            }
        }
        if (c == '<') {
            // Another "<" before the ">" means that this one is plain text. In "1 < 2 <b>", the
            // first is shown and the second begins a tag.
            size_t end = text.find_first_of("<>", at + 1);
            size_t letter = at + (at + 1 < text.size() && text[at + 1] == '/' ? 2 : 1);
            if (end != text.npos && text[end] == '>' && std::isalpha((unsigned char)text[letter])) {
                Tag tag = readTag(text.substr(at + 1, end - at - 1));
                at = end + 1;
                if (tag.name == "br") {
                    out.text += '\n';
                } else if (!tag.closes) {
                    open.emplace_back(tag.name, style);
                    TextStyle inner = style;
                    applyTag(tag, inner);
                    setStyle(inner);
                } else {
                    // Looks for the innermost open tag of this name and returns to the style from
                    // before it. Tags opened inside it end as well: in "<b>x<i>y</b>z", the z is
                    // plain, and a later "</i>" finds nothing and is ignored.
                    auto begun = std::find_if(open.rbegin(), open.rend(), [&](auto& o) { return o.first == tag.name; });
                    if (begun == open.rend()) continue;
                    setStyle(begun->second);
                    open.erase(std::prev(begun.base()), open.end());
                }
                continue;
            }
        }
        out.text += c;
        ++at;
    }
    return out;
}
