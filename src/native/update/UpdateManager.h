#pragma once

#include "native/update/IUpdateView.h"
#include "native/update/Update.h"

class NativeConfirm;

/// Runs updates and shows their progress on the right screen.
/// Each update ends with one event, "complete" or "cancel". If a version update has replaced files, the game restarts.
class UpdateManager : public Dispatcher
{
public:
    static UpdateManager& updateManager();

    void checkUpdateVersion();
    /// Offers the next content package. Starts its download at once if `notAlert` is set, or if the last package is
    /// still shown.
    void updatePackageWithDynamic(bool notAlert = false);
    /// Closes the screen, and the game gets touches again; the download goes on. Has no effect on a version update,
    /// which may end with a restart.
    void closeUpdateWindow();
    void stopNowCloseWindow(); ///< cancels the update, as if by the player

private:
    template <class T, class... Args> friend Ref<T> make(Args&&...);
    enum class Now { Nothing, Asks, Version, Offers, Package }; ///< Asks = about a version, Offers = a package

    UpdateManager();
    bool isVersionUpdate() const { return _now == Now::Asks || _now == Now::Version; } ///< or asks the player about one
    void closeView();
    void giveBack();
    void askForVersion(const std::string& text); ///< starts the update if the player agrees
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
