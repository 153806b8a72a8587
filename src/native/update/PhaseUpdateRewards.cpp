/*
 * Draws four reward amounts, their sum and a chest that fills up. The filling is a second chest
 * picture, of which a growing strip is laid over the first. setRewardsData() rebuilds everything
 * and sets the rate back to 0, so a rate has to be set after it.
 */
#include "native/update/PhaseUpdateRewards.h"

#include "data/Game.h"
#include "native/update/NativeDownload.h"

struct Reward {
    const char* key;
    double x;
};
constexpr Reward kRewards[] = {{"Num1", 245}, {"Num2", 390}, {"Num3", 540}, {"Num4", 690}};

void PhaseUpdateRewards::setRewardsData(const Value& phase)
{
    // The old pictures go first, so repeated calls don't stack them. Without a record the view
    // stays empty.
    removeAll(true);
    if (!phase.isRecord()) return;
    for (const Reward& reward : kRewards) addReward(reward.x, phase[reward.key].toInt());

    auto chest = nativePicture(NativeDownload::RESOURCE_ID, "xiangzi1");
    _fullChest = nativePicture(NativeDownload::RESOURCE_ID, "xiangzi2");
    chest->move(middle(Common::screenWidth, chest->width()), 370);
    add(chest);
    add(_fullChest);
    setPorgressRate(0);

    auto sum = make<Image>();
    nativeNumber(sum, NativeDownload::RESOURCE_ID, "jingshifont", "+" + phase["Sum"].toText());
    sum->move(middle(Common::screenWidth, sum->width()), 420);
    add(sum);
}

void PhaseUpdateRewards::addReward(double x, int amount)
{
    auto icon = nativePicture(NativeDownload::RESOURCE_ID, "jingshi");
    icon->setScale(0.7);
    icon->move(x, 360);
    auto text = make<TextNode>("+" + std::to_string(amount), TextFormat{.size = 20, .color = 0xE037CC});
    text->setOutline(1);
    text->move(x + icon->width(), 360);
    add(icon);
    add(text);
}

/// Fills the chest from the bottom up.
void PhaseUpdateRewards::setPorgressRate(double rate)
{
    if (!_fullChest || !_fullChest->texture()) return;
    double width = _fullChest->texture()->width(), height = _fullChest->texture()->height();
    // Source strip and position shift by the same amount, so the strip covers the matching part of
    // the chest below. With height 100 and rate 0.25, the rows from 75 on are shown at y = 445.
    _fullChest->show({0, height * (1 - rate), width, height * rate});
    _fullChest->move(middle(Common::screenWidth, width), 370 + height * (1 - rate));
}
