#pragma once

#include "data/Windows.h"
#include "platform/display/Image.h"

class MainRender;
class NativeConfirm;

namespace kestor
{
struct Jobs;
} // namespace kestor

/// The controller: starts the game, handles the server's messages to the whole program, and opens windows and scenes.
/// Its jobs are in kestor/. It starts when it is added to the native root, and stays there until the program ends, as
/// Common::gameMain.
class Kestor : public Container
{
public:
    static constexpr const char* BALANCES = "balances"; ///< event: crystals or gold have changed
    /// Event: connected again; see onReconnect() in kit/Ask.
    static constexpr const char* LINE_IS_BACK = "line is back";
    /// Keys of the player's settings in the session store.
    static constexpr const char *ISHAVESOUND = "isHaveSound", *ISHAVEMUSIC = "isHaveMusic",
                                *ISHIDEOTHER = "isHideOtherHero";
    using Call = std::function<void()>;

    Kestor();
    ~Kestor() override;

    /// The root of the game's render tree; null until its pictures are loaded.
    MainRender* root() const;

    /// Whether the game takes touches: false in the background and while a native dialog is open.
    bool isActivate() const;
    void setIsActivate(bool active);
    void refreshTouches();

    // The native layer
    void changeSize(Node* component); ///< fits it to the screen, then dispatches "change" on it
    NativeConfirm* createNativeConfirm(const std::string& title, const std::string& content, unsigned buttonFlag = 3);
    void askForReinstall(); ///< call it when files of the package are damaged
    void addNativeComonent(Container* component);

    void connetSuccess();
    /// Handles messages 10000 to 10099 and 20000 to 20100.
    void dataReceive(int code, const Value& body);
    void makeItemMovie(); ///< does nothing if there is one
    void showCarToon(const std::string& text);

    // Notices
    void alertMessage(const std::string& text);
    void openTipBox(const std::string& message, Call callback, Call cancelCallBack = {}, bool isAllowClose = true,
                    bool isShowCanel = true, int state = 1);

    void closeAllWinodws();

    Ref<Quad> _mask;             ///< black; covers the game while scenes change
    Ref<Container> _cityLoading; ///< shows the loading clip meanwhile
    bool isSceneLoading() const { return bool(_cityLoading); }

    const std::unique_ptr<kestor::Jobs> jobs;

private:
    bool _isActivate = true, _isDamaged = false;
};
