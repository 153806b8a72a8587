#pragma once

#include "kit/BaseUI.h"

struct DigitStripAlign {
    static constexpr const char *UP = "up", *CENTER = "center", *BOTTOM = "bottom";
};

/// A number made of digit pictures from the window's own atlas.
class DigitStrip : public QuadBatch
{
public:
    DigitStrip(BaseUI* masterWin, std::string fontName) : _masterWin(masterWin), _fontName(std::move(fontName)) {}

    int number() const { return _number; }
    void setNumber(int number);
    void setStringNumber(const std::string& text); ///< "12/30"; needs pictures for all characters
    /// A new batch with the same pictures, to be used elsewhere.
    Ref<QuadBatch> getNumber(const std::string& text) const;
    /// Changes take effect when the number or text is set again.
    std::string align; ///< one of DigitStripAlign
    double hGap = 0;   ///< px after each picture

private:
    void fill(QuadBatch* batch, const std::string& text) const;

    Weak<BaseUI> _masterWin;
    std::string _fontName;
    int _number = -1;
    std::optional<std::string> _text;
};
