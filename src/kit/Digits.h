#pragma once

#include "platform/display/Image.h"
#include "platform/text/TextFormat.h"

/// How the digits of a number are spaced and aligned.
struct DigitStyle {
    double gap = 0;            ///< px added to each picture's width
    double share = 1;          ///< share of a picture's width that is used; below 1 they overlap
    double step = 0;           ///< fixed distance instead of the pictures' widths
    Align align = Align::Left; ///< for pictures of different heights: Left = top, Right = bottom
};

/// Adds one picture for each character, from left to right. Stops and returns false at a character that has no picture.
bool addDigits(QuadBatch* batch, std::string_view text,
               const std::function<Ref<Texture>(const std::string& character)>& picture, const DigitStyle& style = {},
               double x = 0);
