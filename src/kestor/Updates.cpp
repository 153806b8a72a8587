/*
 * Puts updates in front of the town: at login a due package comes first, then a due version, and
 * each finished step checks again until nothing is left and the town opens. A new phase of the
 * account takes a second path, which doesn't open the town. Both wait through await(), whose owner
 * object holds the listeners, so disposing _login or _phase calls the wait off.
 */
#include "kestor/Updates.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Game.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "native/login/NativeLogin.h"
#include "native/update/UpdateInfo.h"
#include "native/update/UpdateManager.h"
#include "wire/DataSendPack.h"

using namespace kestor;

/// Calls `complete` when the running update has finished. Disposing `owner` cancels that.
static void await(Ref<Object>& owner, std::function<void()> complete)
{
    if (owner) owner->dispose();
    owner = make<Object>();
    UpdateManager& updater = UpdateManager::updateManager();
    auto end = [owner = owner.get()] { owner->dispose(); };
    listen(&updater, "cancel", owner, end);
    // end() goes first: the callback may start the next wait with the same owner, and
    // updatePhase() takes an undisposed _login for a running update.
    listen(&updater, "complete", owner, [end, complete = std::move(complete)] {
        end();
        complete();
    });
}

static void tellPhase() { DataSendPack::SendData(20020, Common::updateInfo->clientPhase()); }

void Updates::checkUpdateAndStartGame()
{
    UpdateManager& updater = UpdateManager::updateManager();
    UpdateInfo* info = Common::updateInfo;
    if (_login) _login->dispose();
    if (info && info->isUpdateZIP()) {
        await(_login, [this] { packageDone(); });
        return updater.updatePackageWithDynamic();
    }
    if (info && info->isUpdateVersion()) {
        await(_login, [this] { checkUpdateAndStartGame(); });
        return updater.checkUpdateVersion();
    }
    updater.closeUpdateWindow();
    if (Common::cityWin) Common::cityWin->jobs->hud.checkDownloadButton();
    _main.jobs->scenes.openCity();
    if (Common::loginWin) Common::loginWin->startLoading();
}

void Updates::packageDone()
{
    tellPhase();
    checkUpdateAndStartGame();
}

void Updates::updatePhase(int newPhase, bool openAlways, bool notAlert)
{
    UpdateInfo* info = Common::updateInfo;
    if (!info) return;
    info->accountPhase = newPhase;
    bool isDue = info->isUpdateZIP();
    if (!isDue && !openAlways) return tellPhase();
    // With openAlways the updater runs even if nothing is due, except in the last phase, where not
    // even tellPhase() is called.
    if (!isDue && info->isLastPhase()) return;
    if (_login && !_login->disposed()) return; // the package is offered before the town opens, or after a restart
    await(_phase, [this] { phaseDone(); });
    UpdateManager::updateManager().updatePackageWithDynamic(notAlert);
}

void Updates::phaseDone()
{
    UpdateManager::updateManager().closeUpdateWindow();
    tellPhase();
    if (Common::cityWin) Common::cityWin->jobs->hud.checkDownloadButton();
}
