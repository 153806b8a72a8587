#pragma once

#include "native/NativeResourceManager.h"
#include "platform/display/Container.h"
#include "platform/text/TextNode.h"

/// Base of the screens and dialogs of the native layer. It loads its pictures, is built invisibly at the design size,
/// dispatches "resize" so that the controller fits it to the device, and becomes visible.
class NativeScreen : public Container
{
protected:
    using Call = std::function<void()>;
    struct Atlas {
        const char *id, *name;
    };

    NativeScreen() { setVisible(false); }
    /// Calls back at once if all pictures are loaded already.
    void load(std::vector<Atlas> atlases, Call done);
    /// Shows the screen in the next frame, then calls `shown`.
    void present(Call shown = {});
};

// Parts of native screens

/// Returns a picture by name, or an empty one if the name is unknown.
Ref<Image> nativePicture(const std::string& resId, const std::string& resName);
/// The background of a whole screen. The middle of its picture fills the design size; the rest is visible on devices
/// with another aspect ratio.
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
/// A black layer over the whole screen that keeps touches from everything below.
Ref<Quad> nativeMask(double alpha);
/// The position of a centred part, in whole pixels.
inline int middle(double outer, double inner) { return int(outer - inner) >> 1; }
