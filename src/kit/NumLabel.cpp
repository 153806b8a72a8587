/*
 * Shows a number or a row of named pictures from an atlas in one batch. Both setters clear the
 * batch first, but only setNum() changes number().
 */
#include "kit/NumLabel.h"

#include "kit/Digits.h"
#include "platform/base/Log.h"

NumLabel::NumLabel(TextureAtlas* atlas, std::string textureName)
    : commonTexturea(atlas), textureName(std::move(textureName))
{
    add(_digits);
}

void NumLabel::setNum(const std::string& text)
{
    _number = Value(text).toInt();
    _digits->clear();
    auto picture = [this](const std::string& digit) { return commonTexturea->getTexture(textureName + digit); };
    if (!addDigits(_digits, text, picture, {.share = 1 / 1.3})) logLine("纹理不存在");
}

void NumLabel::setText(const std::vector<std::string>& keys)
{
    _digits->clear();
    double x = 0;
    for (const std::string& key : keys) {
        Ref<Texture> picture = commonTexturea->getTexture(textureName + key);
        // A missing picture ends the row here; the pictures before it stay.
        if (!picture) return;
        _digits->addPicture(picture, x, 0);
        x += picture->width();
    }
}
