/*
 * Dims the screen and centres a picture on it, with one button near the picture's lower edge; a
 * tap on the button goes straight to SdkExtension::restart, so the box needs no state.
 */
#include "native/login/RebootBox.h"

#include "data/Game.h"
#include "native/login/NativeLogin.h"
#include "native/NativeButton.h"
#include "native/sdk/SdkExtension.h"

RebootBox::RebootBox()
{
    auto picture = nativePicture(NativeLogin::RESOURCE_ID, "downover");
    picture->move(middle(Common::screenWidth, picture->width()), middle(Common::screenHeight, picture->height()));
    auto confirm = nativeButton(NativeLogin::RESOURCE_ID, "confirmbutten", this, SdkExtension::restart);
    confirm->move(picture->x() + middle(picture->width(), confirm->width()),
                  picture->y() + picture->height() - confirm->height() - 25);
    add(nativeMask(0.7));
    add(picture);
    add(confirm);
}
