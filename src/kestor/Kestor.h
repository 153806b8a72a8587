#pragma once

#include "data/Windows.h"
#include "platform/display/Image.h"

class MainRender;
class NativeConfirm;

namespace kestor
{
struct Jobs;
} // namespace kestor

/// The controller: starts the game, takes the server's global messages, opens every window and scene. Its jobs stand in
/// kestor/, each with a reference to this object. Starts itself on the native root and lives there for the whole run;
/// Common::gameMain.
class Kestor : public Container
{
public:
    static constexpr const char* BALANCES = "balances";         ///< crystals or gold have changed
    static constexpr const char* LINE_IS_BACK = "line is back"; ///< whenLineIsBack() of kit/Ask listens to it
    /// Where the session store keeps the player's switches.
    static constexpr const char *ISHAVESOUND = "isHaveSound", *ISHAVEMUSIC = "isHaveMusic",
                                *ISHIDEOTHER = "isHideOtherHero";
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

    void connetSuccess();
    /// Messages 10000 to 10099 and 20000 to 20100.
    void dataReceive(int code, const Value& body);
    void makeItemMovie(); ///< unless it stands
    void showCarToon(const std::string& text);

    // Notices
    void alertMessage(const std::string& text);
    void openTipBox(const std::string& message, Call callback, Call cancelCallBack = {}, bool isAllowClose = true,
                    bool isShowCanel = true, int state = 1);

    void closeAllWinodws();

    Ref<Quad> _mask;             ///< over the game while scenes change
    Ref<Container> _cityLoading; ///< the clip that plays meanwhile
    bool isSceneLoading() const { return bool(_cityLoading); }

    const std::unique_ptr<kestor::Jobs> jobs;

private:
    bool _isActivate = true, _isDamaged = false;
};
