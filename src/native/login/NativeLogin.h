#pragma once

#include "native/update/IUpdateView.h"

class ListServerItem;
class LoginProgressBar;
class NativeConfirm;
class ServerListRequest;
class TestBox;

/// The first screen (Common::loginWin). It signs the player in, shows the account's servers and connects to one; later
/// it shows the progress of updates and of loading the game.
class NativeLogin : public IUpdateView
{
public:
    static constexpr const char* RESOURCE_ID = "NativeLogin_ResourceID";
    static constexpr const char* BACKGROUND_ID = "StartingMovie_ResourceID";

    NativeLogin();

    // Both request the account's servers; false if a field is empty or can't be sent.
    bool startLoadZandri(const std::string& channelId, const std::string& channelUserId, const std::string& token,
                         int isreg = 1);
    /// For the developers' login.
    bool startLoad(const std::string& account, const std::string& password, int isreg = 1);
    void clearSrever();
    /// Whether somebody is signed in with the channel. False while his servers are being listed.
    bool hasServers() const { return _serverList.isList(); }
    void doLogin(); ///< signs in again with the account in the developers' panel

    void connectServer(); ///< connects to the chosen server again
    void normalLogin();
    void sdkLogin();
    void showTip();

    /// Called when the game can start: fills the loading bar, then closes the screen.
    void startLoading();

    void showRestartWindow() override;
    void setDonwloadInfo(const std::string& text) override;
    void updateProgress(double rate) override;
    void switchToDownloading() override;
    void closeView() override;

private:
    void build();
    void whenBuilt(Object* owner, Call call); ///< calls at once, or as soon as the screen is built
    bool useAccount(const std::string& account, const std::string& pass);
    bool askForServers(Ref<ServerListRequest> request);
    void showServers(const Value& reply);
    void endRequest();
    bool endLastLogin();
    void chooseServer(const Value& server);
    bool isOpen() const; ///< whether the chosen server isn't under maintenance
    void showMaintenance();
    void openServerList();
    void enterGame();
    void showLoginBox(bool shown);
    void finish();

    Value _serverList, _userList, _lastLoginServer;
    std::string _useAcount, _usePass;
    bool _isSdk = false; ///< whether the channel's login was used
    bool _isShowTiped = false;
    bool _isToldClosed = false; ///< whether a tap on the button has shown that the chosen server is closed
    Weak<NativeConfirm> _tip;
    Ref<ServerListRequest> _request;

    Ref<Container> _loginBox, _serverLayer, _rebootBox;
    Ref<ListServerItem> _nowServer;
    Ref<LoginProgressBar> _loadingBox;
    Ref<TestBox> _testBox;
};
