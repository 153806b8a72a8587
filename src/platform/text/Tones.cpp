/*
 * Swaps signal colours for tones that can be read on paper. Each channel of the marked colour
 * counts as off or full, and the three bits pick the tone, but only where the surrounding colour
 * is dark.
 */
#include "platform/text/Tones.h"

#include <initializer_list>

static int red(unsigned color) { return color >> 16 & 0xFF; }
static int green(unsigned color) { return color >> 8 & 0xFF; }
static int blue(unsigned color) { return color & 0xFF; }
constexpr int kFull = 0xE0;

bool Tone::isDark(unsigned color)
{
    constexpr int kMiddle = 120 * 10;     // chosen so that pink and bronze are light
    bool isGlowing = red(color) >= kFull; // bright red, for warnings on dark backgrounds, counts as light
    return !isGlowing && 3 * red(color) + 6 * green(color) + blue(color) < kMiddle;
}

unsigned Tone::of(unsigned marked, unsigned around)
{
    constexpr int kNone = 0x20;
    if (!isDark(around)) return marked;
    unsigned parts = 0;
    // The bits run red, green, blue: 0xFFF600 gives 110 and so PaperPrice. A single channel
    // strictly between the two limits keeps the colour as it is.
    for (int part : {red(marked), green(marked), blue(marked)}) {
        if (part > kNone && part < kFull) return marked;
        parts = parts << 1 | (part >= kFull);
    }
    switch (parts) {
    case 0b100:
        return PaperBad;
    case 0b010:
        return PaperGood;
    case 0b011:
        return PaperLink;
    case 0b110:
        return PaperPrice;
    case 0b101:
        return PaperRare;
    case 0b111:
        return around;
    default:
        return marked;
    }
}
