#pragma once

#include "native/update/IUpdateView.h"

class ListServerItem;
class LoginProgressBar;
class NativeConfirm;
class ServerListRequest;
class TestBox;

/// The first screen: signs in, shows the account's servers and connects to one; later shows how an update goes and how
/// the game loads. Common::loginWin.
class NativeLogin : public IUpdateView
{
public:
    static constexpr const char* RESOURCE_ID = "NativeLogin_ResourceID";
    static constexpr const char* BACKGROUND_ID = "StartingMovie_ResourceID";

    NativeLogin();

    // Each asks for the account's servers; false when an entry is empty or cannot be sent.
    bool startLoadZandri(const std::string& channelId, const std::string& channelUserId, const std::string& token,
                         int isreg = 1);
    bool startLoad(const std::string& account, const std::string& password, int isreg = 1); ///< the developers' way
    void clearSrever();
    void doLogin(); ///< what the developers' panel holds, once more

    void connectServer(); ///< to the chosen server again
    void normalLogin();
    void sdkLogin();
    void showTip();

    /// The game can start: fills the loading bar, then leaves.
    void startLoading();

    void showRestartWindow() override;
    void setDonwloadInfo(const std::string& text) override;
    void updateProgress(double rate) override;
    void switchToDownloading() override;
    void closeView() override;

private:
    void build();
    void whenBuilt(Object* owner, Call call); ///< at once, or as soon as the screen has its pictures
    bool useAccount(const std::string& account, const std::string& pass);
    bool askForServers(Ref<ServerListRequest> request);
    void showServers(const Value& reply);
    void endRequest();
    void chooseServer(const Value& server);
    bool isOpen() const; ///< the chosen server is not under maintenance
    void showMaintenance();
    void openServerList();
    void enterGame();
    void showLoginBox(bool shown);
    void finish();

    Value _serverList, _userList, _lastLoginServer;
    std::string _useAcount, _usePass;
    bool _isSdk = false; ///< the channel's login has been used
    bool _isShowTiped = false;
    Weak<NativeConfirm> _tip;
    Ref<ServerListRequest> _request;

    Ref<Container> _loginBox, _serverLayer, _rebootBox;
    Ref<ListServerItem> _nowServer;
    Ref<LoginProgressBar> _loadingBox;
    Ref<TestBox> _testBox;
};
