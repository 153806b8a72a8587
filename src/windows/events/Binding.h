#pragma once

#include "childclass/BindingClass.h"
#include "platform/time/Timer.h"
#include "windows/events/SubWindow.h"

/// Ties the role to a phone; the account service sends the codes and judges them.
class Binding : public SubWindow<BindingClass>
{
public:
    void backWin() override { back(); }
    void lockPhone() override;
    void lockPhoneWin() override;
    void pickGiftWin() override;
    void sendTelMessage() override;
    void confirmLockTel() override;
    void sendTelMessage2() override;
    void changeLockTel() override;

private:
    void initialize() override;
    void reset();
    void sendCode(const TextInput* phone);
    void bind(const char* kind, const TextInput* phone, const std::string& oldPhone, const TextInput* code);

    Delayed _codeTimer;
};
