/*
 * Runs a draw with cards that are turned face down. open() deals the prizes face up, later each
 * card turns over and reports its tap to pick(), which asks the server, and drawn() turns the
 * tapped card up with the prize from the answer. So the server decides what is won, not the choice
 * of card. _currentClickedItem links a request to its answer, and _hasClickedNum sets the price of
 * the next pick.
 */
#include "windows/adventure/maze/MazeLottery.h"

#include "data/Game.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Money.h"
#include "platform/time/Timer.h"
#include "windows/adventure/maze/Maze.h"
#include "windows/adventure/maze/MazeCards.h"

constexpr int kPriceStep = 50;

void MazeLottery::open(const Value& goods)
{
    for (const auto& card : std::exchange(_lotteryItems, {})) card->removeFromParent(true);
    _lotteryGoodsList = goods;
    _hasClickedNum = 0;
    _isLockClick = false;
    showOnly({_maze._freePickImg}, {_maze._freePickImg, _maze._costGiftImg, _maze._giftCostMoney, _maze._closeBt1});
    std::vector<Node*> cards;
    for (const Value& prize : goods) {
        auto card = make<MazeLotteryItem>(&_maze, prize);
        card->setName("prize" + prize["Id"].toText());
        _maze._secretBox->add(card);
        _lotteryItems.push_back(card);
        cards.push_back(card);
        after(card, 2s, [this, card = card.get()] {
            card->switchToSelect();
            listen(card, MazeLotteryItem::ON_SELECTED_ITEM, &_maze, [this, card] { pick(card); });
        });
    }
    dealCards(cards, MazeLotteryItem::kWidth, int(Common::screenHeight - MazeLotteryItem::kHeight) / 2);
    openBox(_maze._secretBox, {.darkness = 0.8, .closesOnOutsideTouch = false});
}

void MazeLottery::pick(MazeLotteryItem* card)
{
    constexpr int kPick = 12907;
    // A second tap before the answer would replace _currentClickedItem, and the first prize would
    // turn up on the wrong card.
    if (std::exchange(_isLockClick, true)) return;
    _currentClickedItem = card;
    // The count is that of the earlier picks: the first costs 50 * 0 = 0, the second 50, the third
    // 100.
    if (!canPay({.crystals = kPriceStep * _hasClickedNum}))
        return Common::gameMain->alertMessage("您的晶石不足，无法抽取此奖励。");
    askOnce(
        &_maze, nullptr, kPick, {}, [this](const Value& id) { drawn(id.toInt()); }, [this] { drawn(0); });
}

void MazeLottery::drawn(int id)
{
    constexpr int kPriced = 3;        ///< after this number of picks no price is shown
    if (!_currentClickedItem) return; // closed in the meantime
    _isLockClick = false;
    for (const Value& prize : _lotteryGoodsList)
        if (prize["Id"].toInt() == id) _currentClickedItem->switchToGet(prize);
    ++_hasClickedNum;
    bool isPriced = _hasClickedNum != kPriced;
    // The count has just gone up, so this is the price that pick() will check next.
    if (isPriced) _maze._giftCostMoney->setText(kPriceStep * _hasClickedNum);
    _maze._freePickImg->setVisible(false);
    _maze._closeBt1->setVisible(true);
    for (Node* part : std::initializer_list<Node*>{_maze._costGiftImg, _maze._giftCostMoney}) fade(part, isPriced);
}

void MazeLottery::close()
{
    closeBox(_maze._secretBox, [this] {
        for (const auto& card : std::exchange(_lotteryItems, {})) card->removeFromParent(true);
        // Without a current card, drawn() drops an answer that comes after the box was closed.
        _currentClickedItem = nullptr;
    });
}
