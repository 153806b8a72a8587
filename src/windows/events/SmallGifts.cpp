/*
 * Handles three small gifts of the hub: one for a code, one of stamina and one for time online.
 * The first two send a request and pass the status to answered(). OnlineGift has a cycle of its
 * own: ask() fetches the goods, show() puts them in the rewards box, and take() claims them and
 * shows the box again after a refusal. Common::claimedOnline remembers a claim that hasn't been
 * answered yet.
 */
#include "windows/events/SmallGifts.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Numbers.h"

/// Shows the text `word` for the status. After a success, also closes the panel.
static void answered(Activities& hub, const std::string& word, const Value& status)
{
    if (refused(word, status)) return;
    hub.backToRoom();
    Common::gameMain->alertMessage(selectLanguage(word));
}

// Gift codes -------------------------------------------------------------------------------------------------

Activities::GiftCode::GiftCode(Activities& hub) : Panel(hub) { hub._theInputBox->setRestrict("A-Za-z0-9"); }

void Activities::GiftCode::fill(const Value&) { _hub._theInputBox->setText(""); }

void Activities::GiftCode::use()
{
    const std::string& code = _hub._theInputBox->text();
    if (code.empty()) return Common::gameMain->alertMessage(Inter::Activies_NoEmpty);
    askOnce(&_hub, _hub._enterNumBt, 12624, {_activityId, code},
            [this](const Value& status) { answered(_hub, "UseCode", status); });
}

// Stamina ----------------------------------------------------------------------------------------------------

void Activities::Fatigue::fill(const Value& period)
{
    constexpr int kLast = 2;
    int order = period["OrderNum"].toInt();
    Node* titles[] = {_hub._fatigueActTitle1, _hub._fatigueActTitle2, _hub._fatigueActTitle3};
    // `order` picks one of the three titles, from 0 to 2. For 2, the last, _fatigueTomorrowTime
    // takes the place of _fatigueText1.
    for (int i = 0; i <= kLast; ++i) titles[i]->setVisible(i == order);
    _hub._fatigueTomorrowTime->setVisible(order == kLast);
    _hub._fatigueText1->setVisible(order != kLast);
    NumberLook look{.prefix = "fatigueActNum", .window = &_hub, .style = {.gap = -2}};
    showNumber(_hub._fatigueTime1, period["NowMin"].toInt(), look);
    showNumber(_hub._fatigueTime2, period["MaxMin"].toInt(), look);
    _hub._fatigueTextTime1->setText(period["NextMin"]);
    _hub._fatigueTextTime2->setText(period["NextMax"]);
    _hub._fatigueNum->setText("X50");
}

void Activities::Fatigue::take()
{
    askOnce(&_hub, _hub._receiveFatigueBt, 12625, {_activityId},
            [this](const Value& status) { answered(_hub, "GetPH", status); });
}

// Minutes online ---------------------------------------------------------------------------------------------

void Activities::OnlineGift::ask()
{
    ::ask(&_hub, 12620, {Common::currentOnline}, [this](const Value& goods) { show(goods); });
}

void Activities::OnlineGift::show(const Value& goods)
{
    std::function<void()> whenDue;
    // Without the town, or with no gift due, this stays empty and the goods are only shown.
    if (Common::cityWin && Common::cityWin->jobs->gift.hasOnlineGift()) whenDue = [=, this] { take(goods); };
    _hub.initGoodsListInfoWindow(LIST_TITLE_FLAG_GET_REWARDS | LIST_TITLE_FLAG_ONLINE_REWARDS, goods, whenDue);
}

void Activities::OnlineGift::take(const Value& goods)
{
    double gift = Common::currentOnline;
    // Stores this claim and compares it with the one before. After a claim of 30 with no answer,
    // claimedOnline is still 30, so a second claim of 30 counts as repeated.
    bool isRepeated = std::exchange(Common::claimedOnline, gift) == gift; // he may have it already
    auto taken = [=, this](const Value& status) {
        Common::claimedOnline = 0;
        // For a repeated claim the status isn't checked: a refusal may mean that the first request
        // went through, so the town moves on to the next gift as after a success.
        if (!isRepeated && refused(12621, status)) return show(goods);
        if (Common::cityWin) Common::cityWin->jobs->gift.nextOnlineGift();
        _hub.closeWin();
    };
    askOnce(&_hub, nullptr, 12621, {gift}, taken, [this] { ask(); });
}
