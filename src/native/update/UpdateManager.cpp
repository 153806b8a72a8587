/*
 * Connects the single Update with the screen that shows it, while _now tracks the stage. Version
 * updates use the login screen, packages go from an offer to a download on their own screen.
 * Progress is passed on only while there is a view, so an update can run without one. A failed
 * version update leads back to a question instead of an event.
 */
#include "native/update/UpdateManager.h"

#include "data/Game.h"
#include "kestor/Kestor.h"
#include "native/login/NativeLogin.h"
#include "native/NativeConfirm.h"
#include "native/sdk/SdkExtension.h"
#include "native/update/NativeDownload.h"
#include "native/update/UpdateInfo.h"
#include "platform/io/StartMark.h"

UpdateManager& UpdateManager::updateManager()
{
    static Ref<UpdateManager> manager = make<UpdateManager>();
    return *manager;
}

UpdateManager::UpdateManager()
{
    listen(_update.get(), "updateProgress", this, [this](Event& event) {
        if (_view) _view->updateProgress(event.data.toReal());
    });
    listen(_update.get(), "updateMessage", this, [this](Event& event) {
        if (_view) _view->setDonwloadInfo(event.data.text());
    });
    listen(_update.get(), "updateComplete", this, &UpdateManager::finished);
    listen(_update.get(), "updateCancel", this, &UpdateManager::stopNowCloseWindow);
    listen(_update.get(), "updateFail", this, &UpdateManager::failed);
}

void UpdateManager::showIn(IUpdateView* view)
{
    _view = view;
    listen(view, "cancel", this, &UpdateManager::stopNowCloseWindow);
}

void UpdateManager::closeView()
{
    _now = Now::Nothing;
    // _view is empty before the view closes, and the local reference keeps the view alive until
    // then.
    Ref<IUpdateView> view = std::exchange(_view, nullptr);
    if (!view) return;
    // showIn() adds this listener each time, and the login screen can be passed to it again after
    // a failure.
    unlisten(view.get(), "cancel", this);
    view->closeView();
}

void UpdateManager::giveBack()
{
    closeView();
    Common::gameMain->setIsActivate(true);
}

void UpdateManager::closeUpdateWindow()
{
    if (!isVersionUpdate()) giveBack();
}

void UpdateManager::stopNowCloseWindow()
{
    if (_question) _question->removeMe();
    giveBack();
    // No event follows from this call, so the method isn't entered again and "cancel" goes out
    // once.
    _update->stopNowDownload();
    dispatch("cancel");
}

void UpdateManager::checkUpdateVersion()
{
    StartMark::pause();
    closeView();
    SdkExtension::isWifiConnected() ? startVersion()
                                    : askForVersion("您现在不是处于WIFI状态，更新需要消耗流量，是否确定更新？");
}

void UpdateManager::askForVersion(const std::string& text)
{
    NativeConfirm* question = Common::gameMain->createNativeConfirm("温馨提示", text);
    _question = question;
    _now = Now::Asks;
    listen(question, "complete", this, &UpdateManager::startVersion);
    listen(question, "cancel", this, [this] {
        _now = Now::Nothing;
        dispatch("cancel");
    });
}

void UpdateManager::startVersion()
{
    _now = Now::Version;
    // Without a login window the update runs unseen.
    if (NativeLogin* login = Common::loginWin) {
        showIn(login);
        login->switchToDownloading();
    }
    _update->downloadUpdateVersion(Common::updateInfo->nextVersionXmlURL());
}

void UpdateManager::updatePackageWithDynamic(bool notAlert)
{
    StartMark::pause();
    // An offer that is already open is only refreshed, whatever notAlert says.
    if (_now == Now::Offers) return _view->setUpdateMode(UpdateMode::Package);
    // finished() leaves the package screen open and _now unchanged, so the next package continues
    // on it without an offer.
    if (_now == Now::Package) return startPackage();
    auto screen = make<NativeDownload>(
        true, UpdateMode::Package, [this] { startPackage(); }, notAlert);
    showIn(screen);
    // Set before the screen is added: with notAlert, showing it leads to startPackage(), whose
    // Package must not be overwritten.
    _now = Now::Offers;
    Common::gameMain->addNativeComonent(screen);
}

void UpdateManager::startPackage()
{
    _now = Now::Package;
    _view->switchToDownloading();
    // The installed phase may have risen since the last package, so texts and rewards are set
    // anew.
    _view->setUpdateMode(UpdateMode::Package);
    // giveBack() reverses this.
    Common::gameMain->setIsActivate(false);
    _update->downloadUpdatePack(Common::updateInfo->nextPhaseDownloadURL());
}

void UpdateManager::finished()
{
    if (_now == Now::Version) {
        // Here the update ends in a restart, so the view stays and no "complete" is sent.
        if (_update->numUpdateFiles() > 0 && _view) return _view->showRestartWindow();
        closeView();
    }
    dispatch("complete");
}

/// Called for version updates only. Downloads of packages ask the player themselves.
void UpdateManager::failed()
{
    // This comes first because it sets _now to Nothing, and the question then sets it to Asks.
    giveBack();
    askForVersion("更新没有完成，是否重新尝试？");
}
