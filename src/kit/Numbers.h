#pragma once

#include "kit/BaseUI.h"
#include "kit/Digits.h"

/// How to draw a number with one picture per character, named `prefix` + "7". Some pictures are named with "(" instead
/// of ":" or "]" instead of "/"; the text then needs that character, too.
struct NumberLook {
    std::string prefix;
    const BaseUI* window = nullptr; ///< the window whose atlas has the pictures; null = the common atlas
    Align align = Align::Left;      ///< within `width`
    double width = 0;
    int places = 0;                 ///< minimum number of digits, filled up with zeros
    DigitStyle style = {.gap = -2}; ///< each picture has a margin around its digit
};
void showNumber(QuadBatch* batch, int64_t number, const NumberLook& look);
void showDigits(QuadBatch* batch, const std::string& text, const NumberLook& look);

/// Sets the width of a bar; `full` is its width at the maximum. Hides it at 0.
void showBar(Node* bar, double full, double now, double maximum);
