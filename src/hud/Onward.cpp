/*
 * Builds the sign that points onward, an arrow and a word moving inside one untouchable box, and
 * gives the toggle for automatic fighting its skins, with a selected state read from
 * Common::hasAiOnMyHero once, at the time of the call.
 */
#include "hud/Onward.h"

#include "data/Game.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Edges.h"
#include "kit/MyButton.h"
#include "platform/time/Tween.h"

using namespace hud;

static Image* centred(Container* box, const char* picture, double x)
{
    auto image = make<Image>(commonPicture(picture));
    // With the pivot in the middle, the word grows evenly to both sides and the arrow can be
    // mirrored without leaving its place.
    image->setPivot(int(image->width()) / 2, int(image->height()) / 2);
    image->setX(x);
    return box->add(image);
}

Ref<Container> hud::makeGoSign(bool isLeft)
{
    auto box = make<Container>();
    Image *arrow = centred(box, "leftArrow", isLeft ? -100 : 30), *word = centred(box, "goImg", isLeft ? 0 : -30);
    if (isLeft) arrow->setScaleX(-1);
    tween(word, 0.5)->to(Prop::scaleX, 1.1)->to(Prop::scaleY, 1.1)->repeat(0);
    tween(arrow, 0.5)->to(Prop::x, arrow->x() + 30)->repeat(0);
    box->setName("GoRight");
    box->setTouchable(false);
    moveToEdge(*box, isLeft ? "left" : "right");
    box->move(isLeft ? 180 : Common::screenWidth - box->width() / 2, 200);
    return box;
}

void hud::dressAutomatic(MyToggleButton& button)
{
    auto picture = [](const char* name) { return make<Image>(commonPicture(name)); };
    Ref<Image> normal = picture("automatic");
    button.setIsSelectAble(true);
    button.setDefaultSkin(normal);
    button.setSelectedSkin(picture("cancel"));
    button.setDownSkin(picture("cancel"));
    // The size comes from the normal skin, whichever skin is showing.
    button.setWidth(normal->width());
    button.setHeight(normal->height());
    button.setSelected(Common::hasAiOnMyHero);
}
