#pragma once

#include "childclass/SettingClass.h"
#include "data/Windows.h"

/// Music, sounds, other players; words to the makers; another account.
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
