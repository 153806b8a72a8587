#pragma once

#include "kit/BaseUI.h"

/// Several HP bars on top of each other, each in its own colour. After a hit a trail shrinks behind the bar.
class BossHpEffect : public Container
{
public:
    static constexpr int Width = 210, Height = 12;

    /// The window's atlas must contain the pictures of the bars.
    explicit BossHpEffect(BaseUI* window);

    void initMaxHp(int bars); ///< sets the number of bars and fills them
    void nowHp(int hp, int max);
    double getNowHp() const { return _hp; }
    double getMaxHp() const { return _max; }

private:
    void showBars();
    void trail();

    Weak<BaseUI> _window;
    Ref<Image> _background, _trail, _front;
    Ref<Label> _label;
    int _bars = 0, _index = 0; ///< number of bars; the one in front, counted from 1 at the bottom
    double _hp = 0, _max = 0;
};
