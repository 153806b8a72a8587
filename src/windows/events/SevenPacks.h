#pragma once

#include "childclass/SevenPacksClass.h"
#include "windows/events/SubWindow.h"

/// A gift for each of the first seven days: cards in a row, one of them enlarged with its rewards.
class SevenPacks : public SubWindow<SevenPacksClass>
{
public:
    void receiveReward() override;
    void closeSevenPacksBox() override;

private:
    void initialize() override;
    void chosen();
    void enlarge(const Value& day);
    void hide(std::function<void()> then = {});
    void goToClaimDay();
    void goToDay(int day);
    void showProgress();
    void touched(TouchEvent& event);

    Value _days;
    int _current = -1;               ///< the day last chosen, counted from 0
    Ref<Image> _big = make<Image>(); ///< the card of the chosen day at its full size
};
