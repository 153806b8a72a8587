#pragma once

#include "native/update/IUpdateView.h"
#include "native/update/Update.h"

class NativeConfirm;

/// Brings the device up to date, on the screen that fits.
/// Events, one for each update: "complete", "cancel". After a version update that replaced files the game starts anew.
class UpdateManager : public Dispatcher
{
public:
    static UpdateManager& updateManager();

    void checkUpdateVersion();
    bool bringsVersion() const { return _now == Now::Asks || _now == Now::Version; } ///< or asks whether it may
    /// Offers the next content package, or begins at once: without an offer, or when the last one still shows.
    void updatePackageWithDynamic(bool notAlert = false);
    /// The game takes touches again. A transfer goes on, and a new version stays on the screen: a restart may end it.
    void closeUpdateWindow();
    void stopNowCloseWindow(); ///< as if the player had given up

private:
    template <class T, class... Args> friend Ref<T> make(Args&&...);
    enum class Now { Nothing, Asks, Version, Offers, Package }; ///< asks for a version, offers a package

    UpdateManager();
    void closeView();
    void giveBack();
    void askForVersion(const std::string& text); ///< begins when the player agrees
    void startVersion();
    void startPackage();
    void finished();
    void failed();
    void showIn(IUpdateView* view);

    Ref<Update> _update = make<Update>();
    Ref<IUpdateView> _view;
    Weak<NativeConfirm> _question;
    Now _now = Now::Nothing;
};
