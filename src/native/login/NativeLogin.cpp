/*
 * Leads the player from signing in to the loaded game. An account starts a ServerListRequest; its
 * reply fills the lists and selects a server, and chooseServer() connects to it unless it is under
 * maintenance. enterGame() then sends the login, and startLoading() swaps the login box for the
 * bar, whose "complete" closes the screen. The parts exist only after the atlases have loaded, so
 * calls from outside that need them go through whenBuilt().
 */
#include "native/login/NativeLogin.h"

#include "data/Common.h"
#include "data/LocalStorageSession.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "native/login/LoginProgressBar.h"
#include "native/login/RebootBox.h"
#include "native/login/ServerListBox.h"
#include "native/login/ServerListRequest.h"
#include "native/login/TestBox.h"
#include "native/NativeConfirm.h"
#include "native/sdk/ChannelSdk.h"
#include "native/sdk/RuvoSdk.h"
#include "native/update/UpdateInfo.h"
#include "platform/base/Log.h"
#include "platform/io/Settings.h"
#include "platform/io/StartMark.h"
#include "wire/ClientSocket.h"
#include "wire/DataSendPack.h"

constexpr double kBoxWidth = 1136, kBoxHeight = 640; // the login box is drawn larger than the screen's design
constexpr const char* kLastServer = "ServerId";
constexpr const char* kDevice = ",,,,"; // five details of the device, all empty
constexpr Ms kLoginPatience = 3s;

NativeLogin::NativeLogin()
{
    setName("NativeLogin");
    setTouchable(false);
    // Calls back even if files are missing, and inside this constructor if both atlases are loaded
    // already.
    load({{RESOURCE_ID, "login"}, {BACKGROUND_ID, "cg"}}, [this] { build(); });
}

void NativeLogin::build()
{
    add(make<Backdrop>(nativePicture(BACKGROUND_ID, "cg")->texture()));

    _loginBox = make<Container>();
    // Each axis is scaled by itself, so positions inside the box are in units of 1136 x 640
    // whatever the screen's design size is.
    _loginBox->setScaleX(Common::screenWidth / kBoxWidth);
    _loginBox->setScaleY(Common::screenHeight / kBoxHeight);
    add(_loginBox);

    _nowServer = make<ListServerItem>("loginframe2", "loginframe");
    _nowServer->setName("nowServer");
    _nowServer->move(middle(kBoxWidth, _nowServer->width()), kBoxHeight - _nowServer->height() - 100);
    _nowServer->setVisible(false);
    listen(_nowServer.get(), "click", this, &NativeLogin::openServerList);
    _loginBox->add(_nowServer);

    auto enter = nativeButton(RESOURCE_ID, "joingamebutten", this, [this] { enterGame(); });
    enter->move(middle(kBoxWidth, enter->width()), kBoxHeight - enter->height() - 50);
    _loginBox->add(enter);

    _loadingBox = make<LoginProgressBar>();
    listen(_loadingBox.get(), "complete", this, &NativeLogin::finish);
    _loadingBox->move(middle(Common::screenWidth, _loadingBox->width()), Common::screenHeight - _loadingBox->height());
    add(_loadingBox);

    _rebootBox = make<RebootBox>();
    _rebootBox->setVisible(false);
    add(_rebootBox);

    _testBox = make<TestBox>([this](const std::string& account, const std::string& password, int isreg) {
        return startLoad(account, password, isreg);
    });
    _testBox->setVisible(Settings::get("developer").toBool());
    add(_testBox);

    showLoginBox(true);
    listen(this, "addedToStage", this, [this] { showLoginBox(true); });
    if (Kestor* main = Common::gameMain.get()) {
        main->jobs->lifecycle.setAiState();
        main->jobs->pulse.requetStop();
        // Loading has ended by now, so an absent atlas means that its files couldn't be used.
        if (!NativeResourceManager::instance().has(RESOURCE_ID)) main->askForReinstall();
    }
    // Sent when every part exists. Calls that have waited run now, before the screen is visible,
    // and may already have swapped the login box for the loading bar; hence the test of visible()
    // below.
    dispatch("built");
    bool isUsable = enter->width() > 0;
    present([this, isUsable] {
        setTouchable(true);
        if (isUsable && _loginBox->visible()) StartMark::set(StartMark::kLogin);
    });
}

void NativeLogin::whenBuilt(Object* owner, Call call)
{
    // The login box doubles as the sign that build() has run.
    if (_loginBox) return call();
    once(this, "built", owner, std::move(call));
}

void NativeLogin::showLoginBox(bool shown)
{
    _loginBox->setVisible(shown);
    _loadingBox->setVisible(!shown);
}

bool NativeLogin::startLoadZandri(const std::string& channelId, const std::string& channelUserId,
                                  const std::string& token, int isreg)
{
    // A refused account returns before anything changes, so the current servers and request stay.
    if (!useAccount(channelId, channelUserId)) return false;
    _isSdk = true;
    return askForServers(make<ServerListRequest>(channelId, channelUserId, token, isreg));
}

bool NativeLogin::startLoad(const std::string& account, const std::string& password, int isreg)
{
    return useAccount(account, password) && askForServers(make<ServerListRequest>("", account, "", isreg, password));
}

/// Stores the account. False if a field is empty or contains "|", which separates the fields of a request.
bool NativeLogin::useAccount(const std::string& account, const std::string& pass)
{
    // Both fields are checked before either is stored.
    for (const std::string& field : {account, pass})
        if (field.empty() || field.find('|') != field.npos) return false;
    _useAcount = account;
    _usePass = pass;
    return true;
}

bool NativeLogin::askForServers(Ref<ServerListRequest> request)
{
    // Must come before `_request` is replaced: it ends the old request through that member.
    clearSrever(); // they may be another account's
    _request = request;
    constexpr double kDimmed = 0.6;
    setTouchable(false);
    if (_loginBox) _loginBox->setAlpha(kDimmed);
    // Delayed, so that the loading sign isn't due at once. The timer is tied to the request, which
    // endRequest() disposes of.
    after(request, 500ms, [] { Common::gameMain->jobs->natives.addLoading(); });
    // The reply can arrive before the screen is built, but showServers() needs its parts.
    listen(request.get(), "complete", this,
           [this](Event& event) { whenBuilt(_request, [this, reply = event.data] { showServers(reply); }); });
    listen(request.get(), "ioError", this, &NativeLogin::showTip);
    return true;
}

void NativeLogin::showTip()
{
    // The flag is never reset, so repeated errors of the connection open one dialog in the life of
    // this screen.
    if (std::exchange(_isShowTiped, true)) return;
    _tip = Common::gameMain->createNativeConfirm("提示", "连接不上服务器，请检查网络连接");
}

void NativeLogin::showServers(const Value& reply)
{
    // Comes first, so that each early return below leaves the screen usable.
    endRequest();
    if (_tip) _tip->removeMe();
    // `_serverList` stays empty here, so the next tap on the enter button starts the channel's
    // login.
    if (reply.isAbsent()) return logLine("账号密码错误");
    int last = LocalStorageSession::localStorageSession().getLocalObject(kLastServer).toInt();
    Value server = defaultServer(reply["ServerList"], last);
    if (server.isAbsent()) return showMaintenance(); // the next tap asks again
    _serverList = reply["ServerList"];
    _userList = reply["UserList"];
    // The default can be another server than the last one: if 7 was stored and 9 is chosen, no
    // last login is shown in the list.
    _lastLoginServer = server["Id"].toInt() == last ? server : Value();
    _testBox->setVisible(false);
    chooseServer(server);
}

// Can run before build(), hence the null checks.
void NativeLogin::clearSrever()
{
    _serverList = _userList = _lastLoginServer = {};
    if (_nowServer) _nowServer->setVisible(false);
    if (auto list = std::exchange(_serverLayer, nullptr))
        list->removeFromParent(true); // it shows the heroes of the old account
    // A disposed request has been through endRequest() already; a second pass would remove a
    // loading sign that isn't its own.
    if (!_request || _request->disposed()) return;
    endRequest(); // it belongs to the old account
}

void NativeLogin::doLogin()
{
    whenBuilt(this, [this] { _testBox->login(); });
}

void NativeLogin::endRequest()
{
    _request->dispose();
    Common::gameMain->jobs->natives.removeLoading();
    setTouchable(true);
    if (_loginBox) _loginBox->setAlpha(1);
}

/// Forgets a player who has signed in but not entered the game, and messages that may have been for another one. False
/// if the game has begun to open while he was pressing a button.
bool NativeLogin::endLastLogin()
{
    if (!_loginBox->visible()) return false;
    Common::gameMain->jobs->session.signOut();
    return true;
}

// Used for the default server and for a choice from the list. The old login is ended first, while
// the shared server id still belongs to it.
void NativeLogin::chooseServer(const Value& server)
{
    if (!endLastLogin()) return;
    _isToldClosed = false;
    _nowServer->setServerData(server);
    _nowServer->setVisible(true);
    Common::serverId = server["Id"].toInt();
    Common::serverName = server["Name"].toText();
    auto info = make<UpdateInfo>();
    info->serverVersion = server["ver"].toText();
    info->packageUrl = server["url"].toText();
    Common::updateInfo = info;

    if (!Common::socketConn) Common::socketConn = make<ClientSocket>();
    // The socket object is shared and reused, so its old connection is closed even if the new
    // server is under maintenance and none follows.
    Common::socketConn->closeSocket();
    isOpen() ? connectServer() : showMaintenance();
}

// An unknown state, status 0, counts as open.
bool NativeLogin::isOpen() const { return _nowServer->serverStatus() != ListServerItem::Maintenance; }

void NativeLogin::connectServer()
{
    const Value& server = _nowServer->serverData();
    Common::socketConn->connectServer(server["ServerIp"].toText(), server["ServerPort"].toInt());
}

void NativeLogin::showMaintenance()
{
    Common::gameMain->createNativeConfirm("维护状态",
                                          "当前服务器正处于维护状态，敬请关注我们的官网以获取最新的维护信息！");
}

void NativeLogin::openServerList()
{
    // Built once for each set of servers and then only hidden and shown. clearSrever() drops it,
    // so the next opening uses the new lists.
    if (_serverLayer) return _serverLayer->setVisible(true);
    _serverLayer = make<Container>();
    auto mask = make<Wide<Quad>>(kBoxWidth, kBoxHeight, 0x000000);
    mask->setAlpha(0.5);
    _serverLayer->add(mask);

    auto box = make<ServerListBox>();
    box->move(middle(kBoxWidth, box->width()), middle(kBoxHeight, box->height()));
    box->setData(_serverList, _userList);
    box->setLastLoginInfo(_lastLoginServer);
    listen(box.get(), "selectedServer", this, [this](Event& event) {
        _serverLayer->setVisible(false);
        chooseServer(event.data);
    });
    _serverLayer->add(box);

    auto close = nativeButton(RESOURCE_ID, "close", this, [this] { _serverLayer->setVisible(false); });
    close->move(box->x() + 730, box->y() - 10);
    _serverLayer->add(close);
    _loginBox->add(_serverLayer);
}

// Does whatever step comes next. Without a list it signs in, and a closed server gives the notice
// on the first tap and a new request for the account on the second. A lost connection is only
// opened again, without sending a login. If nothing stands in the way, the login is sent.
void NativeLogin::enterGame()
{
    if (!_serverList.isList()) return ChannelSdk::login();
    if (!_nowServer->visible()) return;
    if (!isOpen()) {
        if (!std::exchange(_isToldClosed, true)) return showMaintenance();
        return _isSdk ? ChannelSdk::login() : doLogin(); // it may have opened since
    }
    if (!endLastLogin()) return;
    // The connection was lost, and the player didn't want to reconnect then.
    if (!Common::socketConn->isConnect()) return connectServer();
    // Keeps a second tap from sending the login twice. The timer below unlocks the screen after
    // three seconds in case no answer has moved things on.
    setTouchable(false);
    // A known `_openId` selects the channel's message even if the servers were requested by
    // startLoad().
    _isSdk || !RuvoSdk::_openId.empty() ? sdkLogin() : normalLogin();
    Common::gameMain->jobs->natives.addLoading();
    LocalStorageSession::localStorageSession().setLocalObject(kLastServer, Common::serverId);
    after(this, kLoginPatience, [this] { setTouchable(true); });
}

void NativeLogin::normalLogin()
{
    DataSendPack::SendData(10000, _useAcount, _usePass, Common::serverId, kDevice, UpdateInfo::INIT_CLIENT_VERSION);
}

// Sends the same fields as normalLogin(), under another message number.
void NativeLogin::sdkLogin()
{
    DataSendPack::SendData(10050, _useAcount, _usePass, Common::serverId, kDevice, UpdateInfo::INIT_CLIENT_VERSION);
}

void NativeLogin::startLoading()
{
    StartMark::set(StartMark::kLoading);
    switchToDownloading();
    // The bar goes on from where an update left it: at rate 1 the first tick makes 590 of 580 and
    // completes it.
    whenBuilt(this, [this] { _loadingBox->start(); });
    // Matches the addLoading() of enterGame().
    Common::gameMain->jobs->natives.removeLoading();
}

void NativeLogin::finish()
{
    // Keeps the screen alive to the end of this method, though it is removed and Common::loginWin
    // is cleared on the way.
    Ref<NativeLogin> self(this);
    removeFromParent(true);
    NativeResourceManager::instance().deleteResouceByID(RESOURCE_ID);
    NativeResourceManager::instance().deleteResouceByID(BACKGROUND_ID);
    Common::loginWin = nullptr;
    Common::gameMain->jobs->session.loadingFinish();
}

void NativeLogin::showRestartWindow()
{
    whenBuilt(this, [this] { _rebootBox->setVisible(true); });
}

void NativeLogin::setDonwloadInfo(const std::string& text)
{
    whenBuilt(this, [=, this] { _loadingBox->setTip(text); });
}

void NativeLogin::updateProgress(double rate)
{
    // Progress that arrives before the screen is built waits for the bar to exist.
    whenBuilt(this, [=, this] { _loadingBox->setProgress(rate); });
}

void NativeLogin::switchToDownloading()
{
    whenBuilt(this, [this] {
        showLoginBox(false);
        _testBox->setVisible(false);
    });
}

void NativeLogin::closeView()
{
    // Brings back the login box only; the developers' panel stays hidden if switchToDownloading()
    // has hidden it.
    whenBuilt(this, [this] { showLoginBox(true); });
}
