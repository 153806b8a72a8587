/*
 * Draws one step of the level, power or card rewards. The key found in the step decides which of
 * the player's numbers it is measured against and which unit is shown; the button works only while
 * isWaiting() holds.
 */
#include "windows/events/ActivityLevelFightCardItem.h"

#include "data/Common.h"

// What a step requires, depending on the key that it contains.
static const struct Counted {
    const char *key, *unit;
    // A function, so that each check reads the current number.
    int (*own)();
} kCounted[] = {
    {"UserLv", "级", [] { return Value(Common::userLv).toInt(); }},
    {"Power", "", [] { return Common::userPower; }},
    {"Num", "张", [] { return Common::cardNum; }},
};

static const Counted& countedBy(const Value& step)
{
    for (const Counted& counted : kCounted)
        if (step.has(counted.key)) return counted;
    // A step with none of the keys is treated as a level.
    return kCounted[0];
}

static bool isReached(const Value& step)
{
    const Counted& counted = countedBy(step);
    int needed = step[counted.key].toInt();
    // A missing or zero requirement never counts as reached. With Power 500, a player at 500 has
    // reached it.
    return needed != 0 && needed <= counted.own();
}

bool ActivityLevelFightCardItem::isWaiting(const Value& step) { return isReached(step) && !step["IsReceive"].toBool(); }

ActivityLevelFightCardItem::ActivityLevelFightCardItem()
{
    _button->setName("pickGiftBt");
    selectOnTap();
}

void ActivityLevelFightCardItem::reDrawWithDataChanged()
{
    const Counted& counted = countedBy(_data);
    bool isTaken = _data["IsReceive"].toBool(), isPower = _data.has("Power");
    lay(_ground, "levelUpListBg");
    _power->setTexture(picture("atkPointIcon"));
    _power->setVisible(isPower);
    _name->setText(_data[counted.key].toText() + counted.unit);
    // A reached step keeps its usual picture when disabled, so only an unreached one looks closed.
    setButtonPictures(_button, "pickGiftBt1", "pickGiftBt2", isTaken || isReached(_data) ? "pickGiftBt2" : "notOpenBt");
    _button->setEnabled(isWaiting(_data));
}
