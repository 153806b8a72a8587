#pragma once

#include "kit/BaseUI.h"
#include "kit/Digits.h"

/// Which pictures write a number, one for each character: `prefix` + "7". Where the tables can't name a picture by its
/// character, "(" or "]" stands for ":" or "/": then the text has that, too.
struct NumberLook {
    std::string prefix;
    const BaseUI* window = nullptr; ///< whose pictures; none = the common atlas
    Align align = Align::Left;      ///< within `width`
    double width = 0;
    int places = 0; ///< at least so many, with leading zeros
    DigitStyle style = {.gap = -2}; ///< each picture has an edge around its digit
};
void showNumber(QuadBatch* batch, int64_t number, const NumberLook& look);
void showDigits(QuadBatch* batch, const std::string& text, const NumberLook& look);

/// A bar that is `full` wide at the maximum; a maximum of 0 is empty.
void showBar(Node* bar, double full, double now, double maximum);
