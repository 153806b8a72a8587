/*
 * Shows the shop's shelves by tab, sells articles and lets the keeper speak. initialize() asks
 * which kinds there are, showShelves() reveals their tabs and chooses the first one, and
 * getGoodsBySortId() loads the chosen shelf through fetchShelf(). The same request reloads the
 * shelf after a purchase, a refresh or a message from the server. A touched article is kept in
 * `_article`, and the purchase box, its price and buyItem() work with it until another one is
 * opened.
 */
#include "windows/goods/Shop.h"

#include "data/GoodsSort.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/assets/SoundAction.h"
#include "kit/Boxes.h"
#include "kit/Money.h"
#include "platform/base/Numbers.h"
#include "windows/goods/GoodsListItem_Shop.h"
#include "wire/DataSendPack.h"

#include <algorithm>
#include <climits>

static WindowMaker maker(
    {.layout = "EquipShop", .slot = &Common::equipShopWin, .codes = {10800, 10899}, .lock = Lock::Set, .closeOrder = 3},
    [](const Value& arg) { return make<Shop>(arg[0].toInt()); });
void openEquipShopWindow(int chooseSort) { openWindow("EquipShop", {chooseSort}); }

/// The kinds of goods on the tabs, in the server's order.
constexpr int kSorts[] = {GoodsSort::Item, GoodsSort::Material, GoodsSort::MySteryShop, GoodsSort::BlackMarket};

void Shop::initialize()
{
    _tabs = {{kSorts[0], _itemBt}, {kSorts[1], _materialBt}, {kSorts[2], _specialShop}, {kSorts[3], _balckShopBt}};
    showOnly({}, {_itemBt, _materialBt, _specialShop, _balckShopBt, _shopTalkBox, _itemInfoBox});
    _shopList->setRow<GoodsListItem_Shop>();
    _shopList->setLayout(ListLayout::tiledRows(6, 6));
    onRow(_shopList, this, [this](const Value& article) { openItemBox(article); });
    _count.start(this, {.field = _buyNum, .isFree = true},
                 [this](int count) { ShopPrice(_article).show(_itemCostMoney, count); });
    _blackItemBox->setVisible(false); // openBox() shows its own backdrop over the whole screen
    showBalances(this,
                 {.gold = _gameMoney, .crystals = _money, .moreGold = _addGoldBt, .moreCrystals = _addGameMoneyBt});
    say(Welcome);
    askView(this, _shopList, 10805, {}, [this](const Value& kinds) { showShelves(kinds); });
}

// Shelves ------------------------------------------------------------------------------------------------------

void Shop::showShelves(const Value& kinds)
{
    // In the same order as kSorts, because the server's kinds are places in it, counted from 1:
    // kind 3 shows `_specialShop`. Numbers outside the range are skipped.
    Node* tabs[] = {_itemBt, _materialBt, _specialShop, _balckShopBt};
    _kinds = kinds;
    for (const Value& kind : kinds)
        if (int number = kind.toInt(); number >= 1 && number <= int(std::size(tabs)))
            tabs[number - 1]->setVisible(true);
    // Leaves a tab alone that was chosen before the answer came.
    if (_tabs.chosen() < 0) getGoodsBySortId(_firstSort > 0 ? _firstSort : int(GoodsSort::Item));
}

void Shop::getGoodsBySortId(int sort)
{
    if (!_tabs.choose(sort)) return;
    // Turns the sort into the server's number: Material is second in kSorts, so 2. If the server
    // didn't list that number, `_kind` becomes 0.
    int kind = int(std::find(std::begin(kSorts), std::end(kSorts), sort) - kSorts) + 1;
    _kind = _kinds.indexOf(kind) >= 0 ? kind : 0;
    // Emptied at once, so that goods of the previous tab can't be touched while the new shelf is
    // loading.
    _shopList->setItems(Value::list());
    fetchShelf();
}

void Shop::fetchShelf()
{
    askView(this, 10800, {_kind}, [this](const Value& shelf) { showGoods(shelf); });
}

void Shop::showGoods(const Value& shelf)
{
    // Restored after the reload, so that a purchase far down the shelf doesn't move the player
    // away from it.
    double place = _shopList->scrollY();
    _shopList->setItems(shelf["GoodsList"]);
    _shopList->setScrollY(place);
}

void Shop::dataReceive(int code, const Value& body)
{
    if (code == 10800) fetchShelf();                         // one shelf was restocked, maybe another one
    // The answer to buyItem() arrives here, since that sends its request without a callback.
    if (code == 10803 && !refused(code, body)) fetchShelf(); // tells whether the article can be bought again
}

void Shop::refreshShop()
{
    buyAtPrice(this, nullptr, 10806, {_kind}, Inter::Shop_NeedMoney, [this](const Value&) {
        say(Refresh);
        fetchShelf();
    });
}

// The purchase box ---------------------------------------------------------------------------------------------

void Shop::openItemBox(const Value& article)
{
    // Equipment opens no purchase box.
    if (article["GoodsSortId"].toInt() == GoodsSort::Equip) return;
    _article = article;
    _itemImg->setTexture(icon(article["Pic"].toText()));
    _itemName->setText(article["Name"]);
    std::vector<std::string> info = split(article["Info"].toText(), "<br />");
    // Shows the third line of the text, or the second if there are only two: "a<br />b<br />c"
    // gives "c", "a<br />b" gives "b", and a single line gives nothing.
    _itemInfo->setText(info.size() > 2 ? info[2] : info.size() > 1 ? info[1] : "");
    _moneyIcon->setTexture(selectResByName(ShopPrice(article).icon));
    // Has to follow the change of `_article`, from which the callback of `_count` works out the
    // price.
    _count.reset(INT_MAX);
    openBox(_itemInfoBox);
}

void Shop::hideItemBox() { closeBox(_itemInfoBox); }

/// Checks the balance for one piece only. The server checks the total.
void Shop::buyItem()
{
    ShopPrice price(_article);
    if (!canPay(price.isGold ? Cost{.gold = price.each} : Cost{.crystals = price.each})) return;
    SoundAction::playSound("changemoney");
    hideItemBox();
    // Not by askOnce(): the player may buy the same again before the answer.
    DataSendPack::SendData(10803, _article["Id"], _count.count());
    // Said when the request is sent, without waiting for the answer. Counting comes first, so the
    // first purchase makes `_buys` 1.
    say(++_buys == 1 ? FirstBuy : Buy);
}

// The keeper ---------------------------------------------------------------------------------------------------

void Shop::say(Talk talk)
{
    // Indexed by `talk`, so the order has to follow that of Talk.
    constexpr const char* kLines[] = {Inter::Shop_Open, Inter::Shop_FristBuy, Inter::Shop_SecondBuy,
                                      Inter::Shop_Refresh};
    std::vector<std::string> lines = split(kLines[talk], "|");
    // Picks one variant at random: with three lines, a chance of 0.5 gives int(1.5), index 1.
    // chance() must stay below 1, or the index would run past the end.
    _shopTalk->setText(lines[size_t(chance() * double(lines.size()))]);
    _shopTalkBox->setVisible(true);
    if (talk == Refresh) return; // the timer of the line before continues
    // Otherwise the timer of the previous line would hide this one before its five seconds are
    // over.
    cancel(_silence);
    _silence = after(this, 5s, [this] { _shopTalkBox->setVisible(false); });
}
