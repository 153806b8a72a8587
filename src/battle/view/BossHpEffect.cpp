/*
 * Shows one long strip of HP through a clip that is one bar wide. The front and the trail start as
 * wide as all bars together and have their pivot at the right end, so they drain from the left.
 * nowHp() shortens the front, showBars() shifts the strip to the next bar, and trail() runs every
 * frame. initMaxHp() must come first.
 */
#include "battle/view/BossHpEffect.h"

#include "kit/Visual.h"

#include <fmt/format.h>

static std::string pictureOf(int index)
{
    static const char* const kColors[] = {"grayHpImg",   "redHpImg",    "yellowHpImg", "greenHpImg",
                                          "blueHpImg",   "yellowHpImg", "greenHpImg",  "blueHpImg",
                                          "yellowHpImg", "greenHpImg",  "blueHpImg"};
    // Index 0, or one out of range, gives grey, which lies under the last bar.
    return kColors[index >= 0 && index <= 10 ? index : 0];
}

BossHpEffect::BossHpEffect(BaseUI* window) : _window(window)
{
    for (Ref<Image>* bar : {&_background, &_trail, &_front}) {
        *bar = make<Image>(window->selectResByName("grayHpImg"));
        (*bar)->setPivot(bar == &_background ? 0 : (*bar)->width(), (*bar)->height() / 2);
        (*bar)->setY(Height);
        add(*bar);
    }
    _label = make<Label>("", TextFormat{.size = 14, .align = Align::Center});
    _label->setWidth(200);
    _label->setY(3);
    setBroad(_label);
    add(_label);
    setClip(Rect{0, 0, Width, 2 * Height});
    setTouchable(false);
    listen(this, "enterFrame", this, &BossHpEffect::trail);
}

void BossHpEffect::initMaxHp(int bars)
{
    _bars = _index = bars;
    for (Image* bar : {_front.get(), _trail.get()}) bar->setWidth(Width * bars);
    showBars();
}

void BossHpEffect::showBars()
{
    if (!_window) return;
    // With three bars the right end is at 630. A front 500 wide then starts at 130, so 80 pixels
    // of the top bar remain in the clip.
    for (Image* bar : {_front.get(), _trail.get()}) bar->setX(Width * _index);
    _front->setTexture(_window->selectResByName(pictureOf(_index)));
    _background->setTexture(_window->selectResByName(pictureOf(_index - 1)));
    _background->setVisible(_index == _bars || _index > 1);
}

void BossHpEffect::nowHp(int hp, int max)
{
    // x is 0 before initMaxHp() and after the last bar has gone; further hits then change nothing,
    // not even the label.
    if (disposed() || _front->x() <= 0) return;
    _hp = hp;
    _max = max;
    _label->setText(fmt::format("{}/{}", hp, max));
    _front->setWidth(ratio(hp, max) * Width * _bars);
    // At 60 of 90 HP the front is 420 wide, no more than the two lower bars, so the third one is
    // used up.
    if (_front->width() > (_index - 1) * Width) return;
    --_index;
    showBars();
}

void BossHpEffect::trail()
{
    double gap = _trail->width() - _front->width();
    // The trail closes a tenth of the gap per frame: 100 pixels become 90, then 81. If the front
    // has grown, the trail jumps to it.
    _trail->setWidth(gap > 0 ? _trail->width() - gap / 10 : _front->width());
}
