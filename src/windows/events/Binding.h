#pragma once

#include "childclass/BindingClass.h"
#include "platform/time/Timer.h"
#include "windows/events/SubWindow.h"

/// Binds the role to a phone number. The account service sends the codes and checks them.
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
    void bind(MyButton* pressed, const char* kind, const TextInput* phone, const std::string& oldPhone,
              const TextInput* code);

    Delayed _codeTimer;
};
