#pragma once

/// The colours that mark words, apart from white, ink and gold.
namespace Tone
{
// On dark ground
inline constexpr unsigned Good = 0x8FE388, Bad = 0xFF8A78, Link = 0x7FE0E6, Player = 0xFFE07A, Own = 0x8CF0E0,
                          Rare = 0xE9A6F2;
// On paper
inline constexpr unsigned PaperGood = 0x2E7D4F, PaperBad = 0xB0412E, PaperPrice = 0xA3501A, PaperLink = 0x1D6C80,
                          PaperRare = 0x8C3F94;

bool isDark(unsigned color);
/// Texts from outside mark words in pure red, green, yellow, cyan and magenta: the tone for it among letters of
/// the colour `around`, and every other colour as it is.
unsigned of(unsigned marked, unsigned around);
} // namespace Tone
