#pragma once

#include "kit/BaseUI.h"

/// Several bars over each other, each of its own colour, with a trail that closes in after a hit.
class BossHpEffect : public Container
{
public:
    static constexpr int Width = 210, Height = 12;

    /// The window's atlas has the pictures of the bars.
    explicit BossHpEffect(BaseUI* window);

    void initMaxHp(int bars); ///< all full
    void nowHp(int hp, int max);
    double getNowHp() const { return _hp; }
    double getMaxHp() const { return _max; }

private:
    void showBars();
    void trail();

    Weak<BaseUI> _window;
    Ref<Image> _background, _trail, _front;
    Ref<Label> _label;
    int _bars = 0, _index = 0; ///< of the bar in front, from 1 at the bottom
    double _hp = 0, _max = 0;
};
