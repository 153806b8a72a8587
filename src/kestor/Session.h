#pragma once

#include "data/Members.h"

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
    void loadingFinish();

    void backLogin();    ///< after a kick, or when the line is given up
    void switchAcount(); ///< after a logout of the channel; the connection stays

private:
    using Pushes = std::vector<std::pair<int, Value>>;
    void take(const Pushes& pushes);
    void forgetLastPlayer(const Value& info);
    void takePlayer(const Value& info);
    void takeHeroes(const Value& heroes);
    void showHud();
    void takeLists(const Value& info);
    void tellSdks();
    void openEvents();
    void leaveGame();

    Kestor& _main;
    int _dataType = 1; ///< which kind of login it was
    bool _isUpdateName = false;
    const CommonDefaults _defaults;
    std::pair<int, int> _player; ///< user and server of the last user info
    bool _isKnown = false;       ///< it belongs to who plays now
    Pushes _before, _since;      ///< said before the user info, and since then while the pictures load
};

} // namespace kestor
