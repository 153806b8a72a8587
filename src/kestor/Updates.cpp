#include "kestor/Updates.h"

#include "common/Common.h"
#include "common/DataSendPack.h"
#include "common/update/UpdateInfo.h"
#include "common/update/UpdateManager.h"
#include "component/natives/NativeLogin.h"
#include "Kestor.h"
#include "module/City.h"

using namespace kestor;

void Updates::Watch::start(Kestor& main, std::function<void()> complete)
{
    end();
    UpdateManager& updater = UpdateManager::updateManager();
    _complete = listen(&updater, "complete", &main, [this, complete = std::move(complete)] {
        auto done = complete;
        end();
        done();
    });
    _cancel = listen(&updater, "cancel", &main, [this] { end(); });
}

void Updates::Watch::end()
{
    for (auto* listener : {&_complete, &_cancel})
        if (*listener) std::exchange(*listener, nullptr)->remove();
}

static void tellPhase() { DataSendPack::SendData(20020, Common::updateInfo->clientPhase()); }

void Updates::checkUpdateAndStartGame()
{
    UpdateManager& updater = UpdateManager::updateManager();
    UpdateInfo* info = Common::updateInfo;
    _login.end();
    if (info && info->isUpdateZIP()) {
        _login.start(_main, [this] { packageDone(); });
        return updater.updatePackageWithDynamic();
    }
    if (info && info->isUpdateVersion()) {
        _login.start(_main, [this] { checkUpdateAndStartGame(); });
        return updater.checkUpdateVersion();
    }
    updater.closeUpdateWindow();
    if (Common::cityWin) Common::cityWin->checkDownloadButton();
    _main.openCity();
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
    if (!isDue && info->isLastPhase()) return;
    _phase.start(_main, [this] { phaseDone(); });
    UpdateManager::updateManager().updatePackageWithDynamic(notAlert);
}

void Updates::phaseDone()
{
    UpdateManager::updateManager().closeUpdateWindow();
    tellPhase();
    if (Common::cityWin) Common::cityWin->checkDownloadButton();
}
