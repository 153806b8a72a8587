#pragma once

#include "platform/display/Container.h"

/// A modal question on the native layer. Events: "complete", "cancel", "resize" when it is built.
/// Kestor::createNativeConfirm() makes and shows it.
class NativeConfirm : public Container
{
public:
    static constexpr unsigned ALERT_CONFIRM = 1, ALERT_CANCEL = 2;

    NativeConfirm(const std::string& title, const std::string& content, unsigned buttonFlag = 3);

    /// Shows "{0}" in the content as the seconds left and confirms itself at the end.
    void appendCountDown(int second);
    void removeMe();
};
