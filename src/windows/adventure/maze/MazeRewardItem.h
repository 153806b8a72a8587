#pragma once

#include "kit/MyButton.h"

/// A gift at the end of a maze, with a button to take it. Event: "triggered".
class MazeRewardItem : public Container
{
public:
    static constexpr double kWidth = 180, kHeight = 260;

    MazeRewardItem(const BaseUI* window, const Value& gift);
    const Value& rewardData() const { return _gift; }
    void showEffect();
    void disableButton() { _take->setEnabled(false); }

private:
    const BaseUI* _window;
    Value _gift;
    Ref<MyButton> _take = make<MyButton>("button");
};
