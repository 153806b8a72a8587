#pragma once

#include "platform/base/Value.h"

#include <vector>

class Kestor;

namespace kestor
{

/// Brings the player from the login screen into the game and back.
class Session
{
public:
    explicit Session(Kestor& main) : _main(main) {}

    void initLoginWindow();
    void login(int status);
    void loginSdk(int status);
    void getUserInfo(const Value& info);
    /// Keeps what the server says of a player whose user info has not been taken yet. False when that is done.
    bool keep(int code, const Value& body);
    void connected();
    void sendReConnect(); ///< asks the server to take back who has signed in
    void loadingFinish();

    void backLogin();    ///< after a kick, or when the line is given up
    void switchAcount(); ///< after a logout of the channel; the connection stays

private:
    using Pushes = std::vector<std::pair<int, Value>>;
    void take(const Pushes& pushes);
    void takePlayer(const Value& info);
    void takeHeroes(const Value& heroes);
    void showHud();
    void takeLists(const Value& info);
    void tellSdks();
    void openEvents();
    void leaveGame();

    Kestor& _main;
    struct {
        int dataType = 1; ///< which kind of login it was
        bool isUpdateName = false;
        std::string timeRub;  ///< the server's time mark
        bool isKnown = false; ///< the user info has been taken
        Pushes before, since; ///< said before it came, and since then while the pictures load
    } _now;                   ///< of the present login
};

} // namespace kestor
