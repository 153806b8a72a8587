/*
 * Fills a horizontal list with the cards from request 12640 and, on a row's event, sends claim
 * 12627 with the activity's id and the card's PayGameId.
 */
#include "windows/events/MonthCard.h"

#include "kit/Rows.h"
#include "windows/events/ActivityMonthCardItem.h"
#include "windows/events/Claim.h"

static WindowMaker maker("MonthCard", [](const Value&) { return make<MonthCard>(); });

void MonthCard::initialize()
{
    static const Claim kDay{.code = 12627,
                            .key = "PayGameId",
                            .mark = "Status",
                            .taken = ActivityMonthCardItem::Taken,
                            .word = "GetMonthGift"};
    _list_MonthCardList->setRow<ActivityMonthCardItem>();
    _list_MonthCardList->setLayout(ListLayout::horizontal(8));
    onRow(_list_MonthCardList, this, [this](const Value& card) {
        claim(this, _list_MonthCardList, kDay, {activityID, card["PayGameId"]});
    });
    askView(this, 12640, {activityID}, [this](const Value& cards) {
        // The result isn't assigned, so the sort changes `cards` itself and has to come before
        // setItems().
        cards.sortByText("NeedRMB");
        _list_MonthCardList->setItems(cards);
    });
}
