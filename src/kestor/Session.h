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
    /// Keeps messages about the player until his user info has been applied. False if it already has.
    bool keep(int code, const Value& body);
    void sendReConnect(); ///< asks the server to continue the player's session
    /// Opens the window for the team's name at the end of the loading.
    void nameTeamAtEnd() { _now.isUpdateName = true; }
    void loadingFinish();

    void backLogin();    ///< after a kick, or when the player doesn't want to reconnect
    void switchAcount(); ///< after the channel has logged out; the connection stays
    void signOut();      ///< forgets the player, who may not have entered the game yet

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
        int dataType = 1; ///< the kind of login, for the SDK
        bool isUpdateName = false;
        std::string timeRub;  ///< the server's time stamp, sent back when reconnecting
        bool isKnown = false; ///< the user info has been taken
        Pushes before, since; ///< messages that came before the user info, and after it while pictures load
    } _now;                   ///< values of the current login
};

} // namespace kestor
