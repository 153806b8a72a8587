/*
 * Puts pictures and icons into image controls and plays strips over them. Positions are worked out
 * from the centre, so pictures of different sizes stay in place.
 */
#include "kit/Pictures.h"

#include "kit/assets/SharedAtlases.h"

#include <algorithm>

static Point middle(const Rect& place) { return {place.x + place.width / 2, place.y + place.height / 2}; }

void showPicture(Image* control, Texture* picture)
{
    // Measured before the change, in the parent's coordinates; the difference to the new centre is
    // then added to the position.
    Point stays = middle(control->bounds(control->parent()));
    control->setTexture(picture);
    control->actualSize();
    Point now = middle(control->bounds(control->parent()));
    control->move(control->x() + int(stays.x - now.x), control->y() + int(stays.y - now.y));
}

void showIcon(Image* control, const Value& pic, double size)
{
    control->setTexture(icon(pic.toText()));
    control->setWidth(size);
    control->setHeight(size);
}

void showIconAt(Image* control, const Value& pic, Point middle, double most)
{
    control->setTexture(icon(pic.toText()));
    control->actualSize();
    // Only shrinks: a picture of 60 x 120 with `most` 80 is scaled by 80 / 120 and becomes 40 x
    // 80.
    control->setScale(std::min(1.0, most / std::max(control->width(), control->height())));
    control->move(middle.x - control->width() / 2, middle.y - control->height() / 2);
}

void playOver(BaseUI* window, const Node* control, const std::string& strip)
{
    playClip(window, window->selectResArrByName(strip), middle(control->bounds(window)), {.fps = 0});
}
