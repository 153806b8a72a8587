/*
 * Shows a row of day cards, one of them enlarged over the row, and lets the player take the gifts.
 * The list's selection drives the display: goToClaimDay(), goToDay() and hide() set the selected
 * index, and the change event runs chosen(), which shades the cards, lists the rewards and calls
 * enlarge(). While a card is enlarged, a move to another day first runs hide(), which shrinks the
 * picture, clears the selection and then calls the step it was given. After a claim the window
 * moves on to another day, or closes once all gifts are taken.
 */
#include "windows/events/SevenPacks.h"

#include "kit/Goods.h"
#include "platform/time/Timer.h"
#include "windows/bonus/PetStore.h"
#include "windows/events/ActivityWeekItem.h"
#include "windows/events/Claim.h"

static WindowMaker maker("SevenPacks", [](const Value&) { return make<SevenPacks>(); });

constexpr double kGrowth = 0.3, kBar = 439;

void SevenPacks::initialize()
{
    constexpr double kOverlap = -20;
    _list_sevenPacksList->setRow<ActivityWeekItem>();
    _list_sevenPacksList->setLayout(ListLayout::horizontal(kOverlap));
    _list_sevenPacksList->horizontalPolicy = Scroller::Policy::Off;
    listen(_list_sevenPacksList.get(), "change", this, &SevenPacks::chosen);
    _big->setVisible(false);
    _container_sevenPacksBox->add(_big);
    _progress_progressBar->setVisible(false);
    listen(this, TouchEvent::kType, this, &SevenPacks::touched);
    askView(this, 12603, {activityID}, [this](const Value& days) {
        _days = days;
        _list_sevenPacksList->setItems(days);
        after(this, 100ms, [this] { goToClaimDay(); }); // by then the cards are in their places
    });
}

// The chosen day ---------------------------------------------------------------------------------------------

void SevenPacks::chosen()
{
    List& cards = *_list_sevenPacksList;
    bool isAny = cards.selectedIndex() >= 0;
    for (int i = 0; i < _days.size(); ++i) static_cast<ActivityWeekItem*>(cards.row(i))->shade(isAny);
    if (!isAny) return;
    // Keeps the last day even when the selection is cleared, because the return above comes first.
    // touched() and receiveReward() rely on this.
    _current = cards.selectedIndex();
    Value day = _days[_current];
    showGoods(_list_rewardList, day["GoodsList"], {.width = 420, .step = 70});
    _btn_receiveRewardBt->setVisible(!day["IsReceive"].toBool() && day["IsTime"].toBool());
    enlarge(day);
}

void SevenPacks::enlarge(const Value& day)
{
    // Asks for the card's bounds in the coordinates of the picture's parent, because move() below
    // places the picture there.
    Rect card = _list_sevenPacksList->row(_current)->bounds(_big->parent());
    _big->setTexture(selectResByName("res_pic" + day["DayNum"].toText()));
    _big->setPivot(_big->texture()->width() / 2, _big->texture()->height() / 2);
    _big->move(card.x + card.width / 2, card.y + card.height / 2);
    _big->setScale(ActivityWeekItem::kScale);
    _big->setVisible(true);
    // A hide() still under way would otherwise finish, hide the picture and clear the new
    // selection.
    Tween::stopAll(_big);
    tween(_big, kGrowth)->to(Prop::scaleX, 1)->to(Prop::scaleY, 1);
}

void SevenPacks::hide(std::function<void()> then)
{
    constexpr double kSmall = ActivityWeekItem::kScale;
    Tween::stopAll(_big);
    tween(_big, kGrowth)->to(Prop::scaleX, kSmall)->to(Prop::scaleY, kSmall)->onComplete([=, this] {
        // Both steps come before `then`: goToDay() would see a visible picture and hide it again,
        // and a selection made by `then` would be cleared.
        _big->setVisible(false);
        _list_sevenPacksList->setSelectedIndex(-1);
        if (then) then();
    });
}

/// Chooses the first day whose gift can be taken, or else the last one whose gift was taken.
void SevenPacks::goToClaimDay()
{
    if (_big->visible()) return hide([this] { goToClaimDay(); });
    int waiting = -1, open = -1;
    // Counts down so that both variables end at the lowest index that fits. With days 0 and 1
    // taken and day 2 due, `waiting` is 2 and is chosen. If neither day 2 nor a later one is due
    // yet, `waiting` stays -1, `open` is 2 and day 1 is chosen.
    for (int i = _days.size() - 1; i >= 0; --i) {
        if (_days[i]["IsReceive"].toBool()) continue;
        open = i;
        if (_days[i]["IsTime"].toBool()) waiting = i;
    }
    _list_sevenPacksList->setSelectedIndex(waiting >= 0 ? waiting : std::max(open - 1, 0));
    showProgress();
}

void SevenPacks::goToDay(int day)
{
    if (_big->visible()) return hide([=, this] { goToDay(day); });
    _list_sevenPacksList->setSelectedIndex(day);
}

void SevenPacks::showProgress()
{
    constexpr double kMarkShift = -10;
    int taken = 0;
    for (const Value& day : _days) taken += day["IsReceive"].toBool();
    MyProgressBar* bar = _progress_progressBar;
    // A hidden bar grows from 0, a visible one from its present width. With 2 of 7 gifts taken the
    // length is 439 * 2 / 7, about 125.
    double from = bar->visible() ? bar->width() : 0, length = kBar * taken / _days.size();
    bar->setVisible(taken > 0);
    bar->setWidth(from);
    Tween::stopAll(bar);
    tween(bar, kGrowth)->to([from] { return from; }, [bar](double width) { bar->setWidth(width); }, length);
    _img_bars->setX(bar->x() + length + kMarkShift);
}

// Touches ----------------------------------------------------------------------------------------------------

/// Compares positions, because the cards ignore touches while a day is chosen, and the list itself never gets any.
void SevenPacks::touched(TouchEvent& event)
{
    const Touch* touch = event.touch(this, TouchPhase::Ended);
    if (!touch || !_big->visible()) return;
    if (touch->belongsTo(_list_rewardList) || touch->belongsTo(_btn_receiveRewardBt)) return; // it began there
    if (touch->belongsTo(_big)) return hide();
    // A tap beside the row goes to the next day, and after the last one back to the first: (6 + 1)
    // % 7 is 0.
    if (!_list_sevenPacksList->bounds(this).contains(touch->in(this))) return goToDay((_current + 1) % _days.size());
    if (_big->scaleX() != 1) return;         // it is still moving
    for (int day = _days.size(); day-- > 0;) // from the last one, because each card overlaps the one before
        if (_list_sevenPacksList->row(day)->bounds(this).contains(touch->in(this))) return goToDay(day);
}

void SevenPacks::receiveReward()
{
    static const Claim kDay{.code = 12604, .key = "DayNum", .mark = "IsReceive", .isTold = true};
    if (_current < 0) return;
    _btn_receiveRewardBt->setVisible(false); // until a day is chosen again
    claim(this, _list_sevenPacksList, kDay, {activityID, _days[_current]["DayNum"]}, [this] {
        for (const Value& day : _days)
            if (!day["IsReceive"].toBool()) return goToClaimDay();
        closeSevenPacksBox();
    });
}

/// A gift may have contained a pet, so the catalogue below is updated.
void SevenPacks::closeSevenPacksBox()
{
    back();
    if (Common::petStoreWin.isReady()) Common::petStoreWin->refreshList();
}
