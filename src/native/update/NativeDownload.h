#pragma once

#include "native/update/IUpdateView.h"

class DownloadingMessage;
class DownloadProgressBar;
class PhaseUpdateConfirm;
class PhaseUpdateRewards;

/// Offers a content package, then shows how it arrives. Lies over everything; UpdateManager makes it.
class NativeDownload : public IUpdateView
{
public:
    static constexpr const char* RESOURCE_ID = "NativeDownload_ResourceID";

    /// `accepted` starts the transfer; without an alert that happens as soon as the screen stands.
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

    bool _isSecondWindow; ///< the offer shows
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
