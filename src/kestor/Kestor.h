#pragma once

#include "data/Fight.h"
#include "data/Windows.h"
#include "platform/display/Image.h"

class MainRender;
class NativeConfirm;

namespace kestor
{
class Lifecycle;
class Messages;
class NativeLayer;
class Progress;
class Pulse;
class Scenes;
class Session;
class Updates;
} // namespace kestor

/// The controller: starts the game, takes the server's global messages, opens every window and scene. Its jobs stand in
/// kestor/, each with a reference to this object. Starts itself on the native root and lives there for the whole run;
/// Common::gameMain.
class Kestor : public Container
{
public:
    static constexpr const char* BALANCES = "balances";        ///< crystals or gold have changed
    static constexpr const char* LINE_IS_BACK = "line is back"; ///< whenLineIsBack() of kit/Ask listens to it
    /// Where the session store keeps the player's switches.
    static constexpr const char *ISHAVESOUND = "isHaveSound", *ISHAVEMUSIC = "isHaveMusic",
                                *ISHIDEOTHER = "isHideOtherHero", *HASAI = "hasAiOnMyHero";
    using Call = std::function<void()>;

    Kestor();
    ~Kestor() override;

    /// The game's render tree, once its pictures are there.
    MainRender* root() const;

    /// Whether the game takes touches: false while it sleeps in the background or a native dialog stands.
    bool isActivate() const;
    void setIsActivate(bool active);
    void refreshTouches();

    // The native layer
    void changeSize(Node* component); ///< fits it to the screen, then dispatches "change" on it
    NativeConfirm* createNativeConfirm(const std::string& title, const std::string& content, unsigned buttonFlag = 3);
    void askForReinstall(); ///< files of the package itself are damaged
    void addNativeComonent(Container* component);
    void addLoading();
    void removeLoading();
    void removeBg();
    void startStory(const std::string& storyName, Call callBack, const std::string& musicName);
    void setAiState();
    void musicEnable(bool enable);

    // Login and update
    void getUserInfo(const Value& info);
    void loadingFinish();
    void updatePhase(int newPhase, bool openAlways = false, bool notAlert = false);
    void backLogin();
    void switchAcount();

    // Connection
    void connetSuccess();
    void sendReConnect(); ///< asks the server to take back who has signed in
    void requetStart(); ///< an answer is awaited: shows the busy spinner when it takes long
    void requetStop();

    /// Messages 10000 to 10099 and 20000 to 20100.
    void dataReceive(int code, const Value& body);
    void getItem(const Value& goods);
    void makeItemMovie(); ///< unless it stands
    void showCarToon(const std::string& text);

    // Heroes and unlocks
    void refreshPower(int oldPower);
    void openFunctionByLv(const Value& hero);
    void refreshContorl(const std::string& ids);

    // Scenes
    void openCity();
    void openBattle(const Fight& fight);
    void openParkour(int chapterId);
    void changeWinMovie(bool isLoading);
    void removeWinMovie();
    void addTowerMovie();

    // Notices
    void alertMessage(const std::string& text);
    void openTipBox(const std::string& message, Call callback, Call cancelCallBack = {}, bool isAllowClose = true,
                    bool isShowCanel = true, int state = 1);

    void closeAllWinodws();

    Ref<Quad> _mask;             ///< over the game while scenes change
    Ref<Container> _cityLoading; ///< the clip that plays meanwhile
    bool isSceneLoading() const { return _cityLoading && _cityLoading->visible(); }

private:
    friend class kestor::Lifecycle;
    friend class kestor::Messages;
    friend class kestor::Pulse;
    friend class kestor::Session;

    const std::unique_ptr<kestor::NativeLayer> _natives;
    const std::unique_ptr<kestor::Lifecycle> _lifecycle;
    const std::unique_ptr<kestor::Session> _session;
    const std::unique_ptr<kestor::Updates> _updates;
    const std::unique_ptr<kestor::Pulse> _pulse;
    const std::unique_ptr<kestor::Messages> _messages;
    const std::unique_ptr<kestor::Progress> _progress;
    const std::unique_ptr<kestor::Scenes> _scenes;

    bool _isActivate = true, _isDamaged = false;
    std::string _timeRub; ///< the server's time mark in the last user info
};
