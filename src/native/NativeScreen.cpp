/*
 * Loads the atlases of a screen one after the other, shows the finished screen a frame later, and
 * supplies the parts that screens are built from. The picture helpers accept unknown names: they
 * leave an image without a texture instead of failing.
 */
#include "native/NativeScreen.h"

#include "data/Game.h"
#include "platform/display/Painter.h"

// Takes the first atlas off its own copy of the list and passes the rest on through the callback.
// A missing file doesn't stop the chain, as loadResource() calls back in that case too.
void NativeScreen::load(std::vector<Atlas> atlases, Call done)
{
    if (atlases.empty()) return done();
    Atlas first = atlases.front();
    atlases.erase(atlases.begin());
    NativeResourceManager::instance().loadResource(this, first.id, "xml/" + std::string(first.name) + ".xml",
                                                   "image/ui/" + std::string(first.name) + ".png",
                                                   [=, this] { load(atlases, done); });
}

void NativeScreen::present(Call shown)
{
    once(this, "enterFrame", this, [=, this] {
        // The resize comes before the screen is visible, so that it never appears at the unfitted
        // size.
        dispatch("resize");
        setVisible(true);
        if (shown) shown();
    });
}

Ref<Image> nativePicture(const std::string& resId, const std::string& resName)
{
    auto picture = NativeResourceManager::instance().getBitmapByName(resId, resName);
    return picture ? picture : make<Image>();
}

Rect Backdrop::localBounds() const { return {0, 0, double(Common::screenWidth), double(Common::screenHeight)}; }

void Backdrop::draw(Painter& painter)
{
    if (texture()) painter.picture(texture(), kPlace);
}

void nativeNumber(Image* image, const std::string& resId, const std::string& resBaseName, const std::string& text,
                  double gap)
{
    auto number = NativeResourceManager::instance().getNumberBitmap(resId, resBaseName, text, gap);
    // A number that can't be built clears the texture, so no old number stays behind.
    image->setTexture(number ? number->texture() : nullptr);
    image->actualSize();
}

Ref<TextNode> nativeText(const std::string& text, double x, double y, double width, TextFormat format)
{
    format.align = Align::Center;
    auto node = make<TextNode>(text, format);
    node->setFixedWidth(width);
    node->setTouchable(false);
    node->move(x, y);
    return node;
}

Ref<Quad> nativeMask(double alpha)
{
    auto mask = make<Wide<Quad>>(Common::screenWidth, Common::screenHeight, 0x000000);
    mask->setAlpha(alpha);
    return mask;
}
