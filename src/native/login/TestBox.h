#pragma once

#include "platform/display/Image.h"

class TextInput;

/// The developers' panel: signs in, or registers, with an account and a password and without the channel's login.
class TestBox : public Container
{
public:
    /// Asks for the servers of an account; false when the entries cannot be used.
    using Login = std::function<bool(const std::string& account, const std::string& password, int isreg)>;

    explicit TestBox(Login login);
    void login() { signIn(0); }

private:
    void signIn(int isreg);
    Ref<TextInput> input(double y);
    void addButton(const char* text, double x, std::function<void()> tapped);

    Login _login;
    Ref<TextInput> _account, _password;
};
