/*
 * Helpers with which a row builds itself from labels and pictures of its window.
 */
#include "kit/PlacedRow.h"

Ref<Label> PlacedRow::words(double x, double y, double width, TextFormat format)
{
    auto label = put(make<Label>(std::string(), format), x, y);
    // At 0 the label gets no width, so its text decides.
    if (width) label->setWidth(width);
    label->setTouchable(false);
    return label;
}

void PlacedRow::lay(Image* ground, const std::string& name)
{
    // The picture must be set first, because the row takes its size from it.
    ground->setTexture(picture(name));
    setWidth(ground->width());
    setHeight(ground->height());
}

void PlacedRow::dim(Image* part, bool isDim)
{
    constexpr unsigned kPlain = 0xFFFFFF, kDim = 0x9A9A9A;
    part->setColor(isDim ? kDim : kPlain);
}

void PlacedRow::dress(MyButton* button, const std::string& normal, const std::string& pressed,
                      const std::string& disabled)
{
    button->setDefaultSkin(make<Image>(picture(normal)));
    button->setDownSkin(make<Image>(picture(pressed)));
    // Without a name the button's disabled skin isn't touched, and MyButton::setEnabled() swaps
    // the other two if it has none.
    if (!disabled.empty()) button->setDisabledSkin(make<Image>(picture(disabled)));
}
