/*
 * Runs three kinds of reward lists with the same code, where _kind picks the key of the steps and
 * the claim from kKinds. The constructor prepares the list it is given, fill() shows the dates,
 * the player's own value and the steps, and a row's event goes to show(). That opens the hub's
 * rewards box and passes it a function that sends the claim.
 */
#include "windows/events/Steps.h"

#include "data/Common.h"
#include "kit/Numbers.h"
#include "kit/Rows.h"
#include "kit/Texts.h"
#include "windows/events/ActivityLevelFightCardItem.h"
#include "windows/events/Claim.h"

// For each kind: the key of the steps in the reply, and how to claim one.
static const struct {
    // The rows must stay in the order of Kind, which indexes them: Cards is 2 and finds
    // "Card_ChipList".
    const char* steps;
    Claim claim;
} kKinds[] = {
    {"UserLvList", {.code = 12606, .key = "UserLv", .mark = "IsReceive", .isTold = true}},
    {"PowerList", {.code = 12616, .key = "Power", .mark = "IsReceive", .isTold = true}},
    {"Card_ChipList", {.code = 12618, .key = "Num", .mark = "IsReceive", .isTold = true}},
};

Activities::Steps::Steps(Activities& hub, Kind kind, List* list, int dates, QuadBatch* own)
    : Panel(hub), _kind(kind), _list(list), _dates(dates), _own(own)
{
    list->setRow<ActivityLevelFightCardItem>();
    ListLayout tiles = ListLayout::tiledRows(50, 20);
    tiles.alignX = Align::Center;
    list->setLayout(tiles);
    onRow(list, &hub, [this](const Value& step) { show(step); });
}

void Activities::Steps::fill(const Value& reply)
{
    constexpr double kField = 140;
    showPeriod(reply, {_hub.monthStart(_dates), _hub.dayStart(_dates), _hub.timeStart(_dates)},
               {_hub.monthEnd(_dates), _hub.dayEnd(_dates), _hub.timeEnd(_dates)});
    // Stored before the number is drawn, because showNumber() below gets its value from
    // Common::cardNum.
    if (_kind == Cards) Common::cardNum = reply["Card_ChipNum"].toInt();
    if (_own)
        showNumber(
            _own, _kind == Cards ? Common::cardNum : Common::userPower,
            {.prefix = "atkPointNum", .window = &_hub, .align = Align::Center, .width = kField, .style = {.gap = -2}});
    _list->setItems(reply[kKinds[_kind].steps]);
}

/// Shows the rewards in the hub's box, with a button to take them if the step is reached.
void Activities::Steps::show(const Value& step)
{
    const Claim& reward = kKinds[_kind].claim;
    // Left empty unless the step is waiting. The closure holds its own `step`, because it runs
    // after show() has returned.
    std::function<void()> take;
    if (ActivityLevelFightCardItem::isWaiting(step))
        take = [=, this] { claim(&_hub, _list, reward, {_activityId, step[reward.key]}); };
    _hub.initGoodsListInfoWindow(LIST_TITLE_FLAG_GET_REWARDS, step["GoodsList"], take);
}
