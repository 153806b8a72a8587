// Pictures that a combo shows for a moment.
#include "battle/Battle.h"
#include "data/Game.h"
#include "kit/assets/Pictures.h"
#include "platform/time/Tween.h"
#include "stage/actors/Atlases.h"

// Shows pictures that fade in, wait and fade out, with two tweens chained by next(). closeUp()
// makes a picture that starts transparent and ignores touches; the leaving tween removes it again.
static Ref<Image> closeUp(const std::string& name)
{
    auto picture = make<Image>(effectPicture(name));
    picture->setTouchable(false);
    picture->setAlpha(0);
    return picture;
}

Ref<Tween> Battle::showSmallCloseup(const std::string& name, double x1, double y1, double x2, double y2,
                                    std::function<void()> onEnd)
{
    auto picture = closeUp(name);
    double width = picture->width();
    picture->setPivotX(width / 2);
    picture->move(x1 - width, y1);
    actorLayer()->add(picture);
    auto leave = make<Tween>(picture, 0.3, easeOut);
    // With x1 = 100, x2 = 300 and a width of 50 the picture starts at 50, waits at 200 and leaves
    // towards 350; y changes only on the way out.
    leave->delay(0.4)->to(Prop::alpha, 0)->to(Prop::x, x2 + width)->to(Prop::y, y2);
    leave->onComplete([picture = picture.get(), onEnd = std::move(onEnd)] {
        picture->removeFromParent(true);
        if (onEnd) onEnd();
    });
    auto enter = make<Tween>(picture, 0.3, easeOut);
    enter->to(Prop::alpha, 1)->to(Prop::x, x1 + (x2 - x1) / 2)->next(leave);
    return enter;
}

void Battle::showComboEffect(const std::string& name, double x, double y)
{
    auto picture = closeUp(name);
    picture->setPivot(picture->width() / 2, picture->height() / 2);
    picture->move(x, y);
    // Shrinks from double size while it appears and grows to triple as it fades, 0.9 s in all: 0.2
    // in, 0.5 waiting, 0.2 out.
    picture->setScale(2);
    add(picture);
    auto leave = make<Tween>(picture, 0.2);
    leave->delay(0.5)->to(Prop::scaleX, 3)->to(Prop::scaleY, 3)->to(Prop::alpha, 0);
    leave->onComplete([picture = picture.get()] { picture->removeFromParent(true); });
    auto enter = tween(picture, 0.2, easeInOutBack);
    enter->to(Prop::scaleX, 1)->to(Prop::scaleY, 1)->to(Prop::alpha, 1)->next(leave);
}
