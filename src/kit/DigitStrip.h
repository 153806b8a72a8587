#pragma once

#include "kit/BaseUI.h"

struct DigitStripAlign {
    static constexpr const char *UP = "up", *CENTER = "center", *BOTTOM = "bottom";
};

/// A number in pictures of a window's own atlas.
class DigitStrip : public QuadBatch
{
public:
    DigitStrip(BaseUI* masterWin, std::string fontName) : _masterWin(masterWin), _fontName(std::move(fontName)) {}

    int number() const { return _number; }
    void setNumber(int number);
    void setStringNumber(const std::string& text); ///< "12/30", where there are pictures for it
    /// The same pictures for use elsewhere.
    Ref<QuadBatch> getNumber(const std::string& text) const;
    /// Both count from the next change of the number or the text on.
    std::string align; ///< one of DigitStripAlign
    double hGap = 0;   ///< after each picture

private:
    void fill(QuadBatch* batch, const std::string& text) const;

    Weak<BaseUI> _masterWin;
    std::string _fontName;
    int _number = -1;
    std::optional<std::string> _text;
};
