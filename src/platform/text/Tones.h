#pragma once

/// The colours that highlight words, besides white, ink and gold.
namespace Tone
{
// On dark backgrounds
inline constexpr unsigned Good = 0x00FF00, Bad = 0xFF0000, Player = 0xFFF600, Own = 0x00FFEA, Rare = 0xF600FF;
// On paper
inline constexpr unsigned PaperGood = 0x2E7D4F, PaperBad = 0xB0412E, PaperPrice = 0xA3501A, PaperLink = 0x1D6C80,
                          PaperRare = 0x8C3F94;

bool isDark(unsigned color);
/// Texts highlight words in pure red, green, yellow, cyan, magenta and white. If the text around them is dark, as on
/// paper, this returns a tone that is readable there, else the colour itself.
unsigned of(unsigned marked, unsigned around);
} // namespace Tone
