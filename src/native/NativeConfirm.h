#pragma once

#include "native/NativeScreen.h"
#include "platform/time/Timer.h"

/// A modal dialog on the native layer. While one is open, the game gets no touches.
/// Events: "complete", "cancel", "resize" when it is built. Kestor::createNativeConfirm() creates and shows it.
class NativeConfirm : public NativeScreen
{
public:
    static constexpr const char* RESOURCE_ID = "NativeConfirm_ResourceID";
    static constexpr unsigned ALERT_CONFIRM = 1, ALERT_CANCEL = 2;

    /// The content is markup.
    NativeConfirm(std::string title, std::string content, unsigned buttonFlag = 3);

    /// Replaces "{0}" in the content by the seconds that are left, and confirms by itself at the end.
    void appendCountDown(int second);
    void removeMe() { removeFromParent(true); }

    static bool isAnyOpen() { return _open > 0; }

private:
    ~NativeConfirm() override;
    void onDispose() override;
    void build();
    Ref<Node> button(const char* name, const char* text, unsigned color, const char* answer);
    void answer(const char* type);
    void startCountDown();
    void tick();

    std::string _title, _content;
    unsigned _buttonFlag;
    bool _isInit = false;
    int _countDownSecond = 0;
    double _startTimestamp = 0;
    Ref<TextNode> _contentText;
    Delayed _timer;
    static int _open;
};
