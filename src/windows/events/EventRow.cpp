/*
 * Gives event rows their common steps: adding text, sizing the row by its background, and setting
 * the looks of buttons and pictures.
 */
#include "windows/events/EventRow.h"

Ref<Label> EventRow::words(double x, double y, double width, TextFormat format)
{
    auto label = put(make<Label>(std::string(), format), x, y);
    if (width) label->setWidth(width);
    label->setTouchable(false);
    return label;
}

void EventRow::lay(Image* ground, const std::string& name)
{
    // The texture comes first, because the row takes its size from the ground.
    ground->setTexture(picture(name));
    setWidth(ground->width());
    setHeight(ground->height());
}

void EventRow::dress(MyButton* button, const char* normal, const char* pressed, const char* disabled)
{
    button->setDefaultSkin(make<Image>(picture(normal)));
    button->setDownSkin(make<Image>(picture(pressed)));
    button->setDisabledSkin(make<Image>(picture(disabled)));
}

void EventRow::dim(Image* part, bool isDim)
{
    // White stands for an undimmed part, so dim(part, false) undoes an earlier dimming when a row
    // gets new data.
    constexpr unsigned kPlain = 0xFFFFFF, kDim = 0x9A9A9A;
    part->setColor(isDim ? kDim : kPlain);
}
