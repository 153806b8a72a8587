#include "platform/text/TextLayout.h"
#include "platform/text/Tones.h"

#include <gtest/gtest.h>
#include <random>
#include <set>

static const TextFormat kPlain{.size = 20};

TEST(Markup, tagsAreRemovedAndTextsStay)
{
    // The defaults are the plain look, so a case without them expects its last letter unchanged in
    // colour and size. In the second case the closing tag ends the inner font: the size returns to
    // 20 and the red of the outer one stays.
    struct Case {
        const char *markup, *text;
        unsigned color = 0xFFFFFF; ///< of the last letter
        double size = 20;
    } cases[] = {
        {"a<font color='#FF0000' size='14'>b</font>", "ab", 0xFF0000, 14},
        {"<font color=\"#ff0000\"><font size=30>a</font>b", "ab", 0xFF0000, 20},
        {"<FONT COLOR='#00FF00'><b>x</b></FONT>y", "xy"},
        {"一<br />二<br>三\n四", "一\n二\n三\n四"},
        {"1 < 2 <3> a<b", "1 < 2 <3> a<b"},
        {"<foo bar='1'>x</foo></b></font><p>y", "xy"},
        {"&lt;b&gt; &amp;amp; &quot;&apos; &nbsp; &", "<b> &amp; \"' &nbsp; &"},
        {"<font color='x' size='-3'>a<", "a<"},
        {"<font color='#123456", "<font color='#123456"},
        {"\xE4<b>\xBD</b>名", "\uFFFD\uFFFD名"}, // a style never begins inside a character
    };
    for (const Case& c : cases) {
        StyledText out = parseMarkup(c.markup, kPlain);
        EXPECT_EQ(out.text, c.text);
        EXPECT_EQ(out.styleAt(int(out.text.size()) - 1).color, c.color) << c.markup;
        EXPECT_EQ(out.styleAt(int(out.text.size()) - 1).size, c.size) << c.markup;
    }
    std::string name = "<b>'&\"名</b>";
    EXPECT_EQ(parseMarkup(escapeMarkup(name), kPlain).text, name);
}

TEST(Markup, piecesInAnyOrderGiveAValidText)
{
    constexpr std::string_view kPieces[] = {"<b>",          "</b>",   "<font size='40' color='#F'>",
                                            "</font>",      "<u>",    "<",
                                            "&lt;",         "&",      "名",
                                            "\xE5\x90",     "\x8D",   "\xFF",
                                            "\xE2\x80\xAE", "\u0301", "\t",
                                            "\n",           "x",      "😀"};
    // The fixed seed gives the same 3000 texts in each run.
    std::mt19937 random(11);
    for (int i = 0; i < 3000; ++i) {
        std::string text;
        for (size_t n = random() % 20; n > 0; --n) text += kPieces[random() % std::size(kPieces)];
        // Widths 0, 60 and 120 each meet wrapping on and off within six rounds.
        TextLayout layout = layOut(parseMarkup(text, kPlain), {.fixedWidth = double(i % 3 * 60), .wrap = i % 2 > 0});
        for (const auto& glyph : layout.glyphs) ASSERT_LT(size_t(glyph.style), layout.styles.size()) << text;
        std::string line = oneLine(text);
        ASSERT_EQ(line.find_first_of("\n\t"), line.npos);
        ASSERT_EQ(line.find("\xE2\x80\xAE"), line.npos);
    }
}

TEST(Markup, serverColoursAreReadableOnPaper)
{
    constexpr unsigned kLight = 0xFFFFFF, kInk = 0x3B2A1C;
    // Takes in each tone once, so two colours that became the same on paper fail.
    std::set<unsigned> onPaper;
    for (unsigned marked : {0xFF0000, 0x00FF00, 0xFFFF00, 0x00FFFF, 0xFF00FF}) {
        EXPECT_EQ(Tone::of(marked, kLight), marked);
        EXPECT_EQ(Tone::of(marked, marked), marked) << "a whole label of that colour lies on dark ground";
        unsigned tone = Tone::of(marked, kInk);
        EXPECT_TRUE(Tone::isDark(tone) && onPaper.insert(tone).second) << std::hex << marked;
    }
    EXPECT_EQ(Tone::of(0xFFFFFF, kInk), kInk);
    EXPECT_FALSE(Tone::isDark(0xE037CC)) << "a download's rewards keep their edges before any sky";
}

TEST(TextLayout, measuresInDesignPixels)
{
    // A Chinese character is as wide as the font size.
    for (double size : {14.0, 20.0, 33.0}) {
        TextLayout line = layOut(plainText("等级不足", {.size = size}), {});
        EXPECT_DOUBLE_EQ(line.width, 4 * size);
        EXPECT_NEAR(line.height, 1.15 * size, 1e-9);
    }
    EXPECT_EQ(layOut(plainText("", kPlain), {}).width, 0);
    EXPECT_NE(layOut(plainText("\U000F0001", kPlain), {}).glyphs[0].index, 0) << "no font has it, but it is seen";
    EXPECT_EQ(layOut(plainText("", kPlain), {}).lines.size(), 1u);
    layOut(plainText("\xFF\xC0 damaged \xE4\xBD", kPlain), {}); // must not fail
    std::string styles;
    for (int i = 0; i < 40000; ++i) styles += "<b>x</b>y";
    layOut(parseMarkup(styles, kPlain), {}); // nor may this

    // A width of 65 holds three characters of 20, so the seven make lines of 3, 3 and 1. The last
    // one, set right, starts at 65 - 20.
    TextLayout wrapped = layOut(plainText("一二三四五六七", kPlain), {Align::Right, 5, {}, 65, true});
    ASSERT_EQ(wrapped.lines.size(), 3u);
    EXPECT_NEAR(wrapped.height, 3 * 23 + 2 * 5, 1e-9);
    EXPECT_DOUBLE_EQ(wrapped.lines[2].x, 45);
    EXPECT_EQ(layOut(plainText("一二三四五六七", kPlain), {Align::Left, 0, {}, 65}).lines.size(), 1u);

    std::string notice;
    for (int i = 0; i < 1000; ++i) notice += "活动期间，每日登录。";
    TextLayout whole = layOut(plainText(notice, kPlain), {.fixedWidth = 400, .wrap = true});
    // The last line must reach the final byte, or wrapping would have dropped text.
    EXPECT_EQ(whole.lines.back().endByte, int(notice.size()));

    TextLayout tabbed = layOut(plainText("1\t二", kPlain), {.tabStops = {50}});
    EXPECT_DOUBLE_EQ(tabbed.width, 70);
}

TEST(TextLayout, aTextThatWasShrunkToItsLabelStaysInOneLine)
{
    constexpr double kWidth = 100;
    for (double size = 10; size < 40; ++size) {
        TextFormat format{.size = size};
        // Scales the size so that the text is as wide as the label. Rounding can leave it a trace
        // wider, and that must not wrap the last word.
        format.size *= kWidth / layOut(plainText("Hello wide world", format), {}).width;
        TextLayout shrunk = layOut(plainText("Hello wide world", format), {.fixedWidth = kWidth, .wrap = true});
        EXPECT_EQ(shrunk.lines.size(), 1u) << size;
    }
}

TEST(TextLayout, findsThePlaceOfTheCaret)
{
    TextLayout text = layOut(plainText("一二三\n四", kPlain), {});
    EXPECT_EQ(text.caret(3).x, 20);
    EXPECT_EQ(text.caret(9).x, 60);
    // Bytes 0 to 8 are the first line, 9 is the line break, and 10 starts the second one, 23
    // lower.
    EXPECT_EQ(text.caret(10), (Rect{0, 23, 0, 23}));
    // The middle of the second character is at 30: left of it the caret goes before the character,
    // right of it after.
    EXPECT_EQ(text.byteAt({29, 5}), 3);
    EXPECT_EQ(text.byteAt({31, 5}), 6);
    EXPECT_EQ(text.byteAt({500, 5}), 9);
    EXPECT_EQ(text.byteAt({500, 500}), 13);
}
