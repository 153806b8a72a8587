#pragma once

#include "childclass/LuckyCatClass.h"
#include "kit/Texts.h"
#include "windows/events/SubWindow.h"

/// Takes crystals and gives back more or less of them; then it has to recover.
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
    void stake(int crystals);
    int stake() const;

    Value _luckyCatInfo;
    Countdown _recovery;
};
