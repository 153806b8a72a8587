#pragma once

#include "childclass/SettingClass.h"
#include "data/Windows.h"

/// The settings: music, sounds, hiding other players. Also sends feedback, and signs out to change the account.
class Setting : public SettingClass
{
public:
    void muiseSwitch() override;
    void switchSound() override;
    void hiddenPlayer() override;
    void gotoQuestion() override;
    void enterQuestion() override;
    void accountSwitch() override;
    void closenterewin() override;

private:
    void initialize() override;
    void wordsEntered();
    bool isTooLong() const;
};

namespace Common
{
inline Slot<Setting> settingWin;
}
void openSettingWindow();
