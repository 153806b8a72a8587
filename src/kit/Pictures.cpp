#include "kit/Pictures.h"

#include "kit/assets/PlayClip.h"

static Point middle(const Rect& place) { return {place.x + place.width / 2, place.y + place.height / 2}; }

void showPicture(Image* control, Texture* picture)
{
    Point stays = middle(control->bounds(control->parent()));
    control->setTexture(picture);
    control->actualSize();
    Point now = middle(control->bounds(control->parent()));
    control->move(control->x() + int(stays.x - now.x), control->y() + int(stays.y - now.y));
}

void playOver(BaseUI* window, const Node* control, const std::string& strip, std::function<void()> then)
{
    playClip(window, window->selectResArrByName(strip), middle(control->bounds(window)),
             {.fps = 0, .onEnd = std::move(then)});
}
