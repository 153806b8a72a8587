#pragma once

/// The colours that mark words, apart from white, ink and gold.
namespace Tone
{
// On dark ground
inline constexpr unsigned Good = 0x00FF00, Bad = 0xFF0000, Player = 0xFFF600, Own = 0x00FFEA, Rare = 0xF600FF;
// On paper
inline constexpr unsigned PaperGood = 0x2E7D4F, PaperBad = 0xB0412E, PaperPrice = 0xA3501A, PaperLink = 0x1D6C80,
                          PaperRare = 0x8C3F94;

bool isDark(unsigned color);
/// Texts from outside mark words in pure red, green, yellow, cyan and magenta. Among dark letters, on paper, they
/// become tones that can be read there.
unsigned of(unsigned marked, unsigned around);
} // namespace Tone
