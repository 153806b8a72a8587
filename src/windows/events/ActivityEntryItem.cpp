/*
 * Shows an activity as a picture button that sinks by 5 while pressed, with a light that follows
 * IsGrild.
 */
#include "windows/events/ActivityEntryItem.h"

#include "kit/assets/SoundAction.h"
#include "kit/BaseUI.h"

ActivityEntryItem::ActivityEntryItem()
{
    constexpr double kPressed = 5;
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (event.touch(this, TouchPhase::Began)) _picture->setY(kPressed);
        if (event.touch(this, TouchPhase::Ended)) _picture->setY(0);
        if (isTapped(event)) SoundAction::playSound("button");
    });
    selectOnTap();
}

void ActivityEntryItem::reDrawWithDataChanged()
{
    lay(_picture, "actBt" + _data["ActivityId"].toText());
    // Created with the first data, when the row can reach its window's pictures, and reused
    // afterwards. It ignores touches, so that they reach the row below.
    if (!_light) {
        _light = put(make<Clip>(window()->selectResArrByName("actLight")), -2, -10);
        _light->setTouchable(false);
        gameClock().add(_light);
    }
    _light->setVisible(_data["IsGrild"].toBool());
}
