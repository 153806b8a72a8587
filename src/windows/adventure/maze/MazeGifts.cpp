/*
 * Deals gifts as a row of cards and carries out the player's choice. open() builds the cards, a
 * card's "triggered" event leads to take(), and take() ends in getReward(), whose answer either
 * announces a gift or deals the row again through open(). _rewardItems holds the cards on the
 * table, and _tollgateRewardList keeps the gifts for a new deal.
 */
#include "windows/adventure/maze/MazeGifts.h"

#include "data/Game.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Money.h"
#include "platform/time/Timer.h"
#include "windows/adventure/maze/Maze.h"
#include "windows/adventure/maze/MazeCards.h"

constexpr double kFade = 0.3;

void MazeGifts::open(const Value& gifts)
{
    // After a refusal the chosen card is still on the table and has to go before the new deal.
    for (const auto& card : std::exchange(_rewardItems, {})) card->removeFromParent(true);
    _tollgateRewardList = gifts;
    std::vector<Node*> cards;
    for (const Value& gift : gifts) {
        auto card = make<MazeRewardItem>(&_maze, gift);
        card->setName("gift" + gift["Id"].toText());
        listen(card.get(), "triggered", &_maze, [this, card = card.get()] { take(card); });
        _maze._roomGiftBox->add(card);
        _rewardItems.push_back(card);
        cards.push_back(card);
    }
    dealCards(cards, MazeRewardItem::kWidth, int(Common::screenHeight - MazeRewardItem::kHeight) / 2 + 20);
    openBox(_maze._roomGiftBox, {.darkness = 0.8, .closesOnOutsideTouch = false});
}

/// Hides the other cards, moves this one to the middle and requests its gift.
void MazeGifts::take(MazeRewardItem* card)
{
    if (!canPay({.crystals = card->rewardData()["NeedMoney"].toInt()}))
        return Common::gameMain->alertMessage("您的晶石不足，无法抽取此奖励。");
    Ref<MazeRewardItem> chosen = card;
    bool isOnly = _rewardItems.size() == 1;
    // The chosen card stays as the only entry, so that a later open() can remove it. The others
    // remove themselves once they have faded.
    for (const auto& other : std::exchange(_rewardItems, {chosen})) {
        other->disableButton();
        if (other == chosen) continue;
        tween(other, kFade)->to(Prop::alpha, 0)->onComplete([other = other.get()] { other->removeFromParent(true); });
    }
    // dealCards() has already put a single card in the middle, so there is no slide to wait for.
    if (isOnly) return getReward(card);
    tween(card, kFade)->delay(kFade)->to(Prop::x, int(Common::screenWidth - MazeRewardItem::kWidth) / 2);
    after(card, Ms(kFade * 1000), [this, card] { getReward(card); });
}

void MazeGifts::getReward(MazeRewardItem* card)
{
    Ref<MazeRewardItem> chosen = card;
    auto given = [=, this](const Value& id) {
        if (id == chosen->rewardData()["Id"]) {
            chosen->showEffect();
            return Common::gameMain->alertMessage(Inter::Mail_Close);
        }
        // An id other than the chosen one can still be a gift from the list, which is then
        // announced by its name.
        for (const Value& gift : _tollgateRewardList)
            if (gift["Id"] == id) return Common::gameMain->alertMessage("您获得了" + gift["Name"].toText());
        open(_tollgateRewardList); // refused, so he may choose again
    };
    askOnce(&_maze, nullptr, 12908, {card->rewardData()["Id"]}, given, [this] { open(_tollgateRewardList); });
}
