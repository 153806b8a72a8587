/*
 * Builds the package download screen from two parts, an offer and a progress view, of which one is
 * visible at a time. The parts exist only once the resource and the movie have loaded, so mode,
 * text and visible part are kept in fields until build() applies them. Accepting runs the
 * constructor's callback. Cancelling the offer, or confirming the question of the close button,
 * only sends "cancel" and leaves closing the screen to the listener.
 */
#include "native/update/NativeDownload.h"

#include "city/AutoWalk.h"
#include "data/Common.h"
#include "data/Format.h"
#include "kestor/Kestor.h"
#include "native/NativeButton.h"
#include "native/NativeConfirm.h"
#include "native/update/DownloadingMessage.h"
#include "native/update/DownloadProgressBar.h"
#include "native/update/PhaseUpdateConfirm.h"
#include "native/update/PhaseUpdateRewards.h"
#include "native/update/UpdateInfo.h"

NativeDownload::NativeDownload(bool isSecondWindow, UpdateMode mode, Call accepted, bool notAlert)
    : _isSecondWindow(isSecondWindow), _updateMode(mode), _accepted(std::move(accepted)), _notAlert(notAlert)
{
    setName("NativeDownload");
    // The movie is requested after the resource has loaded, because build() needs both: its
    // pictures come from the resource, the progress bar from the clip.
    load({{RESOURCE_ID, "download"}}, [this] {
        NativeResourceManager::instance().loadModuleMovie(this, "movie/downloading",
                                                          [this](const Ref<Movie>& clip) { build(clip); });
    });
}

void NativeDownload::build(Node* clip)
{
    _progress = make<Container>();
    add(_progress);
    _offer = make<PhaseUpdateConfirm>();
    listen(_offer.get(), "complete", this, &NativeDownload::accept);
    listen(_offer.get(), "cancel", this, [this] { dispatch("cancel"); });
    add(_offer);

    _progress->add(make<Backdrop>(nativePicture(RESOURCE_ID, "downBg")->texture()));
    _message = make<DownloadingMessage>();
    _message->setX(middle(Common::screenWidth, _message->width()));
    _progress->add(_message);
    _bar = make<DownloadProgressBar>(clip);
    _bar->move(middle(Common::screenWidth, _bar->width()), 307);
    _progress->add(_bar);
    _rewards = make<PhaseUpdateRewards>();
    _progress->add(_rewards);
    auto close = nativeButton(RESOURCE_ID, "dlCloseBt", this, [this] { askToClose(); });
    close->setX(Common::screenWidth - close->width());
    _progress->add(close);
    _versions = make<TextNode>("", TextFormat{.size = 18, .color = 0xFFFFFF});
    _versions->setFixedWidth(500);
    _versions->setWrap(true);
    _versions->setOutline(1);
    _versions->setY(430);
    _progress->add(_versions);

    showParts();
    setUpdateMode(_updateMode);
    if (!_pendingText.empty()) setDonwloadInfo(std::exchange(_pendingText, {}));
    // With _notAlert nobody taps the offer, so it is accepted here. All parts exist by now, and
    // the callback can switch the screen to the progress.
    present([this] {
        if (_notAlert) accept();
    });
}

void NativeDownload::showParts()
{
    _offer->setVisible(_isSecondWindow);
    _progress->setVisible(!_isSecondWindow);
}

void NativeDownload::setUpdateMode(UpdateMode mode)
{
    _updateMode = mode;
    // Before build() only the mode is stored; build() calls this method again with it. _versions
    // is the last part made there, so once it is set, the others used below exist too.
    if (!_versions) return;
    const UpdateInfo& info = *Common::updateInfo;
    bool isPackage = mode == UpdateMode::Package;
    _rewards->setVisible(isPackage);
    if (!isPackage)
        return _versions->setText(
            strReplace("当前客户端版本：V{0}\n最新客户端版本：V{1}", info.clientVersion(), info.serverVersion));
    _versions->setText(
        strReplace("当前资源阶段：pkg-{0}\n账号资源阶段：pkg-{1}", info.clientPhase(), info.accountPhase));
    Value phase = info.nextPhaseRewards();
    _rewards->setRewardsData(phase);
    _message->setPhaseRewardsMoney(phase["Sum"].toInt());
    _offer->setMoneySum(phase["Sum"].toInt());
}

void NativeDownload::accept()
{
    city::AutoWalk::stop();
    _accepted();
}

void NativeDownload::askToClose()
{
    NativeConfirm* question =
        Common::gameMain->createNativeConfirm("温馨提示", "是否确认中断下载？下次下载时可按当前进度继续下载。");
    // If the screen goes while the question is open, the question goes with it, so that it can't
    // be answered for a closed screen.
    once(this, "removedFromStage", question, [question] { question->removeMe(); });
    listen(question, "complete", this, [this] { dispatch("cancel"); });
}

void NativeDownload::switchToDownloading()
{
    _isSecondWindow = false;
    // Before build() the flag is enough, since build() calls showParts() itself.
    if (_offer) showParts();
}

void NativeDownload::setDonwloadInfo(const std::string& text)
{
    if (!_message) {
        // Only the latest text is kept.
        _pendingText = text;
        return;
    }
    _message->setMessageText(text);
}

void NativeDownload::updateProgress(double rate)
{
    // Unlike the text, a rate that arrives before build() is dropped.
    if (!_message) return;
    _message->setProgressNumber(rate);
    _bar->setProgressRate(rate);
    if (_updateMode != UpdateMode::Package) return;
    _rewards->setPorgressRate(rate);
    // At 1 the archive is loaded and unpacking follows, which reports no progress of its own.
    if (rate == 1) _message->showUnPackageTip();
}
