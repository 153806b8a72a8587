#pragma once

#include "native/NativeResourceManager.h"
#include "platform/display/Container.h"
#include "platform/text/TextNode.h"

/// A screen or question of the native layer. It loads its pictures, builds itself hidden at the size of the design,
/// reports "resize" for the controller to fit it to the device, and shows itself.
class NativeScreen : public Container
{
protected:
    using Call = std::function<void()>;
    struct Atlas {
        const char *id, *name;
    };

    NativeScreen() { setVisible(false); }
    /// Calls back at once when all pictures are there already.
    void load(std::vector<Atlas> atlases, Call done);
    /// With the next frame; then `shown` is called.
    void present(Call shown = {});
};

// What the native screens are made of

/// A picture by name; an unknown one shows nothing.
Ref<Image> nativePicture(const std::string& resId, const std::string& resName);
/// What lies behind a whole screen: the middle of its picture fills the design, the rest shows on devices of another
/// shape.
class Backdrop : public Image
{
public:
    static constexpr Rect kPlace{-133, -120, 1120, 720}; ///< of the whole picture, in units of the design
    using Image::Image;
    Rect localBounds() const override;

protected:
    void draw(Painter& painter) override;
};
/// Shows a number made of pictures.
void nativeNumber(Image* image, const std::string& resId, const std::string& resBaseName, const std::string& text,
                  double gap = 0);
/// A centred text that takes no touches.
Ref<TextNode> nativeText(const std::string& text, double x, double y, double width, TextFormat format);
/// Black over the whole screen: what lies below takes no touches.
Ref<Quad> nativeMask(double alpha);
/// Where a part begins that stands in the middle, in whole pixels.
inline int middle(double outer, double inner) { return int(outer - inner) >> 1; }
