#pragma once

#include "platform/display/Image.h"
#include "platform/text/TextFormat.h"

/// How the pictures of a number stand side by side.
struct DigitStyle {
    double gap = 0;            ///< added to each picture's width
    double share = 1;          ///< of a picture's width; below 1 they overlap
    double step = 0;           ///< one distance for all instead of their widths
    Align align = Align::Left; ///< of pictures that differ in height: Left = top, Right = bottom
};

/// Adds one picture for each character to the batch, from x on to the right.
/// False at a character without a picture: what stands already stays, the rest is left out.
bool addDigits(QuadBatch* batch, std::string_view text,
               const std::function<Ref<Texture>(const std::string& character)>& picture, const DigitStyle& style = {},
               double x = 0);
