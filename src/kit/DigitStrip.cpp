/*
 * Builds a number from the window's digit pictures, which are named by the font name plus the
 * character. The setters refill the strip itself and skip a value equal to the last one they got;
 * getNumber() fills a separate batch with the same settings and leaves the strip as it is.
 */
#include "kit/DigitStrip.h"

#include "kit/Digits.h"

void DigitStrip::fill(QuadBatch* batch, const std::string& text) const
{
    batch->clear();
    // Any other text, also an empty one, aligns at the top.
    Align side = align == DigitStripAlign::CENTER   ? Align::Center
                 : align == DigitStripAlign::BOTTOM ? Align::Right
                                                    : Align::Left;
    auto picture = [this](const std::string& digit) {
        // The window is held weakly; once it is gone there are no pictures and the batch stays
        // empty.
        return _masterWin ? _masterWin->selectResByName(_fontName + digit) : nullptr;
    };
    addDigits(batch, text, picture, {.gap = hGap, .align = side});
}

void DigitStrip::setNumber(int number)
{
    if (_number == number) return;
    _number = number;
    fill(this, std::to_string(number));
}

void DigitStrip::setStringNumber(const std::string& text)
{
    if (_text == text) return;
    _text = text;
    fill(this, text);
}

Ref<QuadBatch> DigitStrip::getNumber(const std::string& text) const
{
    auto batch = make<QuadBatch>();
    fill(batch, text);
    return batch;
}
