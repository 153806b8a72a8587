/*
 * Reports the building of the dialog and its countdown to notBuilt; removeMe takes the dialog off
 * its parent.
 */
#include "component/NativeConfirm.h"

#include "common/Windows.h"

// The default flag 3 asks for both buttons: ALERT_CONFIRM | ALERT_CANCEL = 1 | 2.
NativeConfirm::NativeConfirm(const std::string& title, const std::string& content, unsigned buttonFlag)
{
    notBuilt("NativeConfirm");
}

void NativeConfirm::appendCountDown(int second) { notBuilt("NativeConfirm::appendCountDown"); }
void NativeConfirm::removeMe() { removeFromParent(true); }
