/*
 * Switches between the hall, the honour shop and the duels, and hands the work inside the boxes to
 * three helpers that share this window's controls. Opening the duel page first loads outfits, then
 * asks for a page of opponents. showOpponents() spreads that page over the controls, the line-up
 * and the rewards, and keeps its members in _memberList for openBattleBox(). A page can come as an
 * answer or be sent by the server; both ways end in showOpponents().
 */
#include "windows/adventure/arena/Arena.h"

#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Heroes.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Texts.h"
#include "windows/adventure/arena/HonourShop.h"
#include "windows/adventure/arena/Lineup.h"
#include "windows/adventure/arena/Rewards.h"
#include "windows/goods/MoneyTree.h"
#include "windows/goods/Vip.h"

static WindowMaker
    maker({.layout = "Arena", .slot = &Common::arenaWin, .codes = {12000, 12098}, .closeOrder = 14, .dim = 0.8},
          [](const Value& arg) { return make<Arena>(arg[0].toInt()); });
void openArenaWindow(int sort) { openWindow("Arena", {sort}); }

/// The pages. Common::showArenaUiId keeps the current one, also during a duel.
enum Page { Hall = 0, Shop = 2, Duels = 3 };
constexpr int kOpponents = 5;

// The helpers only store the reference here. They touch the window's controls later, from
// initialize() on.
Arena::Arena(int sort)
    : _sort(sort), _lineup(new arena::Lineup(*this)), _rewards(new arena::Rewards(*this)),
      _shop(new arena::HonourShop(*this))
{
}

// Defined here, where the helper classes are complete, as unique_ptr needs for deleting them.
Arena::~Arena() = default;

void Arena::initialize()
{
    for (int i = 1; i <= kOpponents; ++i) playerName(i)->setMarkup(false);
    for (Label* name : {_playerTeamName.get(), _ourTeamName.get()}) name->setMarkup(false);
    showBalances(this, {.gold = _gameMoneyNum, .crystals = _moneyNum});
    _rewards->start();
    _shop->start();
    refreshData();
    if (_sort == Shop) openPvpShopWin();
    if (_sort == Duels) changeRolePvp();
}

/// The server also sends the pages by itself. For purchases and rewards only refusals are shown.
void Arena::dataReceive(int code, const Value& body)
{
    // A page sent while the outfits are still loading is dropped, because changeRolePvp() asks for
    // a fresh one when they are ready.
    if (code == 12001 && _rolePvpBox->visible() && !_awaitsOutfits) showOpponents(body);
    if (code == 12009) _rewards->takeTable(body);
    if (code == 12050) _shop->show(body);
    if (code == 12008 || code == 12051) refused(code, body);
}

void Arena::refreshData()
{
    _honorPoint->setText(Common::arenaDot);
    _addPkTime->setVisible(Common::vipIsAllowBuyArenaNum);
}

// The pages --------------------------------------------------------------------------------------------------------

void Arena::showPage(int page, std::initializer_list<Node*> parts)
{
    Common::showArenaUiId = page;
    showOnly(parts, {_mainBox, _balanceBox, _rolePvpBox, _pkShopBox, _backBt});
}

void Arena::backToMain() { showPage(Hall, {_mainBox, _balanceBox}); }

void Arena::openTeamPvp() { Common::gameMain->alertMessage(Inter::Pvp_NoOpen); }

void Arena::openPvpShopWin()
{
    showPage(Shop, {_pkShopBox, _balanceBox, _backBt});
    _shop->enter();
}

void Arena::changeRolePvp()
{
    showPage(Duels, {_rolePvpBox, _backBt});
    // Hides the reward buttons until the new page sets them through take().
    _rewards->reset();
    // exchange() returns the old value, so entering the page again during the load doesn't start a
    // second one.
    if (std::exchange(_awaitsOutfits, true)) return;
    keepOutfitsLoaded(this, [this] {
        _awaitsOutfits = false;
        askOpponents();
    });
}

void Arena::addGameMoney()
{
    follow(openMoneyTreeWindow);
    closeWin();
}

void Arena::addMoney()
{
    follow([] { openVipWindow(false); });
    closeWin();
}

// The opponents ----------------------------------------------------------------------------------------------------

void Arena::askOpponents()
{
    askView(this, _rolePvpBox, 12001, {}, [this](const Value& page) { showOpponents(page); });
}

int64_t arena::powerOf(const Value& player)
{
    // Summed in 64 bits, since several hero powers together may exceed an int.
    int64_t power = 0;
    for (const Value& hero : player["DefMemberList"]) power += hero["Power"].toInt();
    return power;
}

void Arena::showOpponents(const Value& page)
{
    constexpr double kWidth = 150, kLarge = 1.5;
    constexpr Point kFeet{120, 220};
    _memberList = page["MemberList"];
    _pkTime->setText(std::max(0, page["ArenaRoleNum"].toInt()));
    showNumber(_rankTag, std::max(0, page["Rank"].toInt()), {"rankfont", this});
    int wait = page["TimeNum"].toInt();
    _cdTime->setText(wait > 0 ? converSecondToMinString(wait) : "");
    _cdTitle->setVisible(wait > 0);
    // A timer from an earlier page would fire at the wrong moment. A wait of 90 seconds starts one
    // of 90000 ms.
    cancel(_rested);
    if (wait > 0) _rested = after(this, Ms(wait * 1000.0), [this] { rested(); });
    for (int i = 1; i <= kOpponents; ++i) {
        Value opponent = _memberList[i - 1], leader = opponent["DefMemberList"][0];
        playerBox(i)->setVisible(opponent.isRecord());
        // With fewer than five opponents the boxes left over stay hidden.
        if (!opponent.isRecord()) continue;
        // Lineup::open() reads the same key for the box before the duel.
        opponent.set("Power", arena::powerOf(opponent));
        showName(playerName(i), opponent["StrName"]);
        battlePoint(i)->setText(opponent["Power"]);
        showNumber(playerRank(i), opponent["NowRank"].toInt(), {"rankfont", this, Align::Center, kWidth});
        showOutfit(playerBox(i), leader["RoleId"].toInt(), leader["FashionId"].toInt(), kFeet, kLarge);
    }
    if (!isOpen(_beganBattleBox)) { // or the player's choice in the open box would be lost
        _lineup->fill();
        showNumber(_battlePointTag, _lineup->power(), {"fightfont", this});
    }
    _rewards->take(page);
}

/// Reads the page again, since the time on it doesn't count down and no duel begins while it is shown.
void Arena::rested()
{
    // The timer keeps running when the player goes to another page, where the answer would be of
    // no use.
    if (_rolePvpBox->visible()) askOpponents();
}

// After a purchase this runs again if a next price other than 0 came back, so the player can buy
// several attempts in a row.
void Arena::addPkTime()
{
    auto bought = [this](const Value& nextPrice) { // the price of another attempt; 0 if none follows
        if (nextPrice.toInt()) addPkTime();
        askOpponents(); // shows the new number; asked last, or no button pays until it has been read once more
    };
    buyAtPrice(this, _addPkTime, 12007, {arena::kHeroArena}, Inter::Pvp_NeedChargeInfo, bought);
}

// Slots count from 1, the list from 0.
void Arena::openBattleBox(int slot) { _lineup->open(_memberList[slot - 1]); }
void Arena::openChangeBox(int head) { _lineup->openChoice(head); }
void Arena::changeMyTeam(int place) { _lineup->choose(place); }
void Arena::gotoRolePvp() { _lineup->challenge(); }
void Arena::pickReward1v1() { _rewards->openRanks(); }
void Arena::closeTeamRank() { closeBox(_teamRankBox); }
void Arena::openPvpGift() { _rewards->openGift(); }
void Arena::pickPvpGift() { _rewards->pickGift(); }
void Arena::lookReward1v1() { _rewards->look(); }
void Arena::openRoleInfoWin() { _rewards->openRules(); }
void Arena::bugPvpGoods() { _shop->buy(); }
