#pragma once

#include "platform/display/Image.h"

class TextInput;

/// The developers' panel, to sign in or register by name and password instead of the channel's login.
class TestBox : public Container
{
public:
    /// Requests the servers of an account; false if the input can't be used.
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
