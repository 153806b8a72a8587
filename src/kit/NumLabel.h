#pragma once

#include "platform/display/Container.h"
#include "platform/display/Image.h"
#include "platform/display/Texture.h"

/// A number in digit pictures of a shared atlas that overlap a little.
class NumLabel : public Container
{
public:
    explicit NumLabel(TextureAtlas* atlas, std::string textureName = {});
    void setNum(const std::string& text);
    int number() const { return _number; }
    /// Shows one picture for each key, side by side.
    void setText(const std::vector<std::string>& keys);

    Ref<TextureAtlas> commonTexturea;
    std::string textureName; ///< prefix of the pictures' names

private:
    Ref<QuadBatch> _digits = make<QuadBatch>();
    int _number = 0;
};
