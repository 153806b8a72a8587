#pragma once

#include "childclass/LuckyCatClass.h"
#include "kit/CountPicker.h"
#include "kit/Texts.h"
#include "windows/events/SubWindow.h"

/// The player stakes crystals and gets back more or fewer. Then he has to wait before the next try.
class LuckyCat : public SubWindow<LuckyCatClass>
{
public:
    void closeluckycatBox() override { back(); }
    void buybutten() override;
    void closeWin() override;
    std::vector<int> dataSections() const override { return {12638}; }
    void receiveData(int code, const Value& winner) override;

private:
    void initialize() override;
    void showInfo(const Value& info);
    void recover(int seconds);
    void show(int crystals) { _stake.reset(crystals, crystals); }
    void stake(int crystals);

    Value _luckyCatInfo;
    CountPicker _stake;
    Countdown _recovery;
};
