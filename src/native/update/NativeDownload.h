#pragma once

#include "native/update/IUpdateView.h"

class DownloadingMessage;
class DownloadProgressBar;
class PhaseUpdateConfirm;
class PhaseUpdateRewards;

/// Offers a content package, then shows the progress of its download. Covers everything; created by UpdateManager.
class NativeDownload : public IUpdateView
{
public:
    static constexpr const char* RESOURCE_ID = "NativeDownload_ResourceID";

    /// `accepted` starts the download. With `notAlert` it is called without an offer, as soon as the screen is shown.
    NativeDownload(bool isSecondWindow, UpdateMode mode, Call accepted, bool notAlert);

    void setDonwloadInfo(const std::string& text) override;
    void updateProgress(double rate) override;
    void switchToDownloading() override;
    void setUpdateMode(UpdateMode mode) override;
    void closeView() override { removeFromParent(true); }

private:
    void build(Node* clip);
    void showParts();
    void accept();
    void askToClose();

    bool _isSecondWindow; ///< whether the offer is shown instead of the progress
    UpdateMode _updateMode;
    Call _accepted;
    bool _notAlert;
    std::string _pendingText;

    Ref<Container> _progress;
    Ref<PhaseUpdateConfirm> _offer;
    Ref<DownloadingMessage> _message;
    Ref<DownloadProgressBar> _bar;
    Ref<PhaseUpdateRewards> _rewards;
    Ref<TextNode> _versions;
};
