/*
 * Runs the treasure hunt window, from the table of possible prizes to the prizes drawn. The
 * server's answer to 14000 is kept in _hunt and starts two countdowns, which write the waiting
 * times and the price of a repeated draw. A press goes through hunt(), which sends 14001; the
 * prizes arrive as 14002 and reveal() lays them out. reveal() also fetches the state again,
 * because the draw may have used up a ticket or a free turn. _drawn links these steps: it sets
 * what the repeat button draws and which free turn is in doubt.
 */
#include "windows/goods/Treasure.h"

#include "data/Game.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"
#include "windows/goods/TreasureGoodsItem.h"

static WindowMaker
    maker({.layout = "Treasure", .slot = &Common::treasureWin, .codes = {14000, 14098}, .closeOrder = 40},
          [](const Value&) { return make<Treasure>(); });
void openTreasureWindow() { openWindow("Treasure"); }

constexpr int kStars = 10;
constexpr unsigned kPlain = 0xFFFFE7, kTan = 0xD1B691, kPurple = 0xBF86FC;

/// Tells the guide that the window, or a prize, is shown.
static void helpGuide()
{
    if (tellGuide("shown")) setNewGuideWindowTop();
}

void Treasure::initialize()
{
    for (List* list : {_list_badItemList.get(), _list_goodItemList.get(), _list_getItemList.get()}) {
        ListLayout tiles = ListLayout::tiledColumns(0, 0);
        tiles.alignX = tiles.alignY = Align::Center;
        list->setRow<TreasureGoodsItem>();
        list->setLayout(tiles);
    }
    showBalances(this, {.gold = _lbl_gameMoneyNum,
                        .crystals = _lbl_moneyNum,
                        .moreGold = _btn_addGameMoneyBt,
                        .moreCrystals = _btn_addMoneyBt});
    useInfoBox(this, {_container_itemInfoBox, _img_itemIcon, _lbl_itemName, _txa_itemInfo, _lbl_saleGameMoneyNum});
    showPool();
    fetch();
}

void Treasure::fetch()
{
    askView(this, 14000, {}, [this](const Value& hunt) {
        bool isFirst = _hunt.isAbsent(); // until then the buttons do nothing
        showHunt(hunt);
        if (isFirst) helpGuide();
    });
}

/// Shows the possible prizes, in reverse order of the table.
void Treasure::showPool()
{
    Value common = Value::list(), good = Value::list(), pool = SQLite::query("SELECT * FROM prizePic");
    for (int i = pool.size(); i-- > 0;) {
        // Any Rank other than 0 puts the prize into the good list.
        bool isGood = pool[i]["Rank"].toInt();
        pool[i].set("Color", int(isGood ? kPurple : kPlain));
        (isGood ? good : common).push(pool[i]);
    }
    _list_badItemList->setItems(common);
    _list_goodItemList->setItems(good);
}

void Treasure::dataReceive(int code, const Value& body)
{
    if (code == 14000) showHunt(body);
    if (code == 14002) reveal(body);
}

void Treasure::showHunt(const Value& hunt)
{
    _hunt = hunt;
    _untilOne.start(this, hunt["Time1"].toReal(), [this](int left) {
        Value tickets = _hunt["ItemNum"].toInt();
        _lbl_oneTimeBackWards->setText(left > 0
                                           ? strReplace("{0}后免费(券:{1})", converSecondToDateString(left), tickets)
                                           : strReplace("本次免费(券:{0})", tickets));
        showPriceOfNext();
    });
    _untilTen.start(this, hunt["Time10"].toReal(), [this](int left) {
        _lbl_TenTimeBackWards->setText(left > 0 ? strReplace("({0}后免费)", converSecondToDateString(left))
                                                : "(本次免费)");
        showPriceOfNext();
    });
    for (int star = 1; star <= kStars; ++star) img_star(star)->setVisible(star <= hunt["PrizeNum"].toInt());
}

// Drawing ------------------------------------------------------------------------------------------------------

bool Treasure::isFree(int count) const
{
    // A ticket makes a single draw free even while its countdown runs; ten at once are free by
    // their countdown alone.
    return count == 1 ? !_untilOne.left() || _hunt["ItemNum"].toInt() > 0 : !_untilTen.left();
}

/// Whether the last draw may have used up what makes the next one free.
bool Treasure::mayCost(int count) const { return count == _drawn && awaitsAnswer(this, {14000}); }

void Treasure::showPriceOfNext()
{
    // While a new state is on its way, the old one may still promise a free draw, so the full
    // price stands until the answer.
    bool isSurelyFree = isFree(_drawn) && !mayCost(_drawn);
    if (_drawn == 1 || _drawn == 10) _lbl_moneyNum2->setText(isSurelyFree ? "0" : _drawn == 1 ? "88" : "780");
}

void Treasure::hunt(Node* pressed, int count)
{
    bool free = isFree(count);
    // A draw that is free by the old state has to wait for the new one, or the request could claim
    // a free turn that is gone.
    if (_hunt.isAbsent() || (free && mayCost(count))) return;
    auto allow = [this] { _btn_oneMoneBt->setEnabled(true); };
    auto answered = [=](const Value& status) {
        if (!refused(14001, status)) return;
        allow();
        if (free) fetch(); // it has been used before
    };
    // After a successful request the button stays off until reveal() turns it on again through
    // allowAgain().
    if (askOnce(this, pressed, {14001, 14002}, {count, int(free)}, answered, allow)) _btn_oneMoneBt->setEnabled(false);
}

void Treasure::oneMoneTime()
{
    if (_drawn == 1 || _drawn == 10) hunt(_btn_oneMoneBt, _drawn);
}

void Treasure::reveal(const Value& prizes)
{
    constexpr double kStep = 0.2;
    constexpr Ms kWait = 200ms;
    _drawn = prizes.size();
    // Comes before showPriceOfNext(), because mayCost() looks for this pending request.
    fetch();
    showPriceOfNext();
    Common::gpuStage->mainRender->playEffectByName("getrole2");
    for (int i = 0; i < _drawn; ++i) { // the upper row first, then the lower one
        bool isGood = prizes[i]["PrizeRank"].toInt() == 1;
        // Even indexes start first, odd ones after them. With ten prizes, 0, 2, ... 8 start at 0
        // to 0.8 s and 1, 3, ... 9 at 0.9 to 1.7 s.
        prizes[i].merge(Value::record({{"isShowInfo", true},
                                       {"isGoodReward", isGood},
                                       {"Color", int(isGood ? kPurple : kTan)},
                                       {"delay", (i % 2 ? _drawn / 2.0 + i / 2.0 - 1 : i / 2.0) * kStep}}));
    }
    _list_getItemList->setItems(prizes);
    openBox(_container_getItemListBg, {.closesOnOutsideTouch = false});
    // Ten prizes give 2 s, which is when the last one, started at 1.7 s, ends its fade of 0.3 s.
    allowAgain(kWait * _drawn);
    helpGuide();
}

void Treasure::allowAgain(Ms wait)
{
    // A timer left from an earlier draw would turn the button on too soon.
    cancel(_again);
    _again = after(this, wait, [this] { _btn_oneMoneBt->setEnabled(true); });
}

void Treasure::closeeGetItemWin() { closeBox(_container_getItemListBg); }
