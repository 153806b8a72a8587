/*
 * Passes fixed login values to the login window, if there is one.
 */
#include "sdk/ChannelSdk.h"

#include "common/Common.h"
#include "component/natives/NativeLogin.h"

void ChannelSdk::login()
{
    if (NativeLogin* login = Common::loginWin) login->startLoadZandri("local", "player", "token");
}
