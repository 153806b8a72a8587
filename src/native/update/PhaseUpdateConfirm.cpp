/*
 * Shows a dialog with the reward sum and two buttons, and reports the choice as an event. Over
 * Wi-Fi, accepting sends "complete" at once; otherwise the player must first confirm a question.
 * The dialog doesn't hide itself, which is left to the listener.
 */
#include "native/update/PhaseUpdateConfirm.h"

#include "data/Game.h"
#include "kestor/Kestor.h"
#include "native/NativeButton.h"
#include "native/NativeConfirm.h"
#include "native/sdk/SdkExtension.h"
#include "native/update/NativeDownload.h"

PhaseUpdateConfirm::PhaseUpdateConfirm() : _sum(make<Image>())
{
    add(nativeMask(0.7));
    auto box = make<Container>();
    auto panel = nativePicture(NativeDownload::RESOURCE_ID, "dlGiftBg");
    box->move(middle(Common::screenWidth, panel->width()), middle(Common::screenHeight, panel->height()));
    box->add(panel);
    _sum->move(348, 114);
    box->add(_sum);
    add(box);
    struct {
        const char* picture;
        double x;
        std::function<void()> tapped;
    } buttons[] = {{"quxiaoBt", 168, [this] { dispatch("cancel"); }}, {"dlDownBt", 318, [this] { accept(); }}};
    for (auto& [picture, x, tapped] : buttons) {
        auto button = nativeButton(NativeDownload::RESOURCE_ID, picture, this, tapped);
        // The buttons end 25 above the panel's lower edge: a panel of 400 and a button of 60 give
        // y = 315.
        button->move(x, panel->height() - button->height() - 25);
        box->add(button);
    }
}

void PhaseUpdateConfirm::setMoneySum(int money)
{
    nativeNumber(_sum, NativeDownload::RESOURCE_ID, "jingshifont", std::to_string(money));
}

void PhaseUpdateConfirm::accept()
{
    if (SdkExtension::isWifiConnected()) return dispatch("complete");
    NativeConfirm* question =
        Common::gameMain->createNativeConfirm("温馨提示", "您现在不是处于WIFI状态，下载需要消耗流量，是否确定下载？");
    once(this, "removedFromStage", question, [question] { question->removeMe(); });
    // Only agreement has a listener. After a refusal the offer stays open for another choice.
    listen(question, "complete", this, [this] { dispatch("complete"); });
}
