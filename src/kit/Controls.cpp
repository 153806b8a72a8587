/*
 * Turns one element of a window's layout into a control. makeControl() picks the class by type,
 * and the helpers above it read the attributes for pictures, colours and text formats. Pictures
 * are cut from the window's layout atlas, which must be loaded by then, while the frames of
 * animations are asked from the window by name. Position, name and listeners aren't set here; the
 * caller gets the bare control.
 */
#include "kit/Controls.h"

#include "data/Game.h"
#include "kit/MyButton.h"
#include "kit/MyControls.h"

// The last four parameters are names of attributes, not coordinates, so one element can describe
// several pictures.
static Ref<Texture> picture(const BaseUI& window, const Xml& info, const char* x, const char* y, const char* w,
                            const char* h)
{
    return window._layoutTexture->region({info.real(x), info.real(y), info.real(w), info.real(h)});
}

static unsigned colorOf(const Xml& info)
{
    // White is preset for parseNumber() to replace. A double holds every 24-bit colour exactly, so
    // the cast loses nothing.
    double color = 0xFFFFFF;
    parseNumber(info.attribute("color"), color);
    return unsigned(color);
}

static Ref<Label> makeLabel(const Xml& info, bool wrap)
{
    TextFormat format;
    format.color = colorOf(info);
    // A size of 0 keeps the default of TextFormat.
    if (info.integer("fontsize")) format.size = info.integer("fontsize");
    format.bold = info.attribute("isbold") == "1";
    format.align = alignOf(info.attribute("align"));
    format.leading = info.integer("leading");
    auto label = make<Label>(std::string(), format);
    label->setMarkup(true);
    label->setWrap(wrap);
    // Only texts that wrap take touches; one-line labels are switched off for them.
    label->setTouchable(wrap);
    return label;
}

// Of the format only the colour is read from the layout; size and alignment keep their defaults.
static Ref<TextInput> makeInput(const Xml& info)
{
    TextFormat format;
    format.color = colorOf(info);
    auto input = make<TextInput>(format);
    input->setMaxChars(info.integer("maxchars"));
    input->setRestrict(info.attribute("restrict"));
    input->setPassword(info.attribute("displayaspassword") == "1");
    return input;
}

static Ref<Clip> makeAnimation(const BaseUI& window, const Xml& info)
{
    auto clip = make<Clip>(window.selectResArrByName(info.attribute("texture")), 12);
    // The clip joins the game clock here, so the caller needn't start it.
    gameClock().add(clip);
    return clip;
}

Ref<Node> makeControl(const BaseUI& window, ControlType type, const Xml& info)
{
    // These are functions so that a region is cut only for the types that show one; other elements
    // needn't have these attributes.
    auto first = [&] { return picture(window, info, "x1", "y1", "w1", "h1"); };
    auto second = [&] { return picture(window, info, "x2", "y2", "w2", "h2"); };
    switch (type) {
    case ControlType::Box:
    case ControlType::Layer:
        return make<Container>();
    case ControlType::Button: {
        auto button = make<MyButton>("button");
        button->setDefaultSkin(make<Image>(first()));
        button->setDownSkin(make<Image>(second()));
        return button;
    }
    case ControlType::Image:
        return make<MyImage>(first());
    case ControlType::Label:
        return makeLabel(info, false);
    case ControlType::Text:
        return makeLabel(info, true);
    case ControlType::Input:
        return makeInput(info);
    case ControlType::List:
        return make<List>();
    case ControlType::Quad: {
        int width = std::max(info.integer("width"), 1), height = std::max(info.integer("height"), 1);
        // Both sides must reach the screen's size: on a screen of 854 × 480, a quad of 854 × 470
        // stays a plain one.
        bool dimsAll = width >= Common::screenWidth && height >= Common::screenHeight;
        Ref<Quad> quad = dimsAll ? Ref<Quad>(make<Wide<Quad>>(width, height, 0)) : make<Quad>(width, height, 0);
        quad->setAlpha(0.6);
        return quad;
    }
    case ControlType::Animation:
        return makeAnimation(window, info);
    case ControlType::Pages:
        return make<PageList>();
    case ControlType::Scroll:
        return make<ScrollContainer>();
    case ControlType::Batch: {
        auto batch = make<QuadBatch>();
        batch->setTouchable(false);
        return batch;
    }
    case ControlType::Toggle: {
        auto toggle = make<MyToggleButton>();
        toggle->setDefaultSkin(make<Image>(first()));
        // Pressing shows the same picture as resting, so the look changes only with the selection.
        toggle->setDownSkin(make<Image>(first()));
        toggle->setSelectedSkin(make<Image>(second()));
        return toggle;
    }
    case ControlType::Bar:
        return make<MyProgressBar>(first(), info.integer("pt1"), info.integer("pt2"),
                                   info.attribute("ishorizontal") == "1");
    // Listed instead of a `default`, so that compilers can warn when a new ControlType has no case
    // here.
    case ControlType::Unknown:
        break;
    }
    return nullptr;
}
