/*
 * Offers outfits by hero class and shows those of the chosen class on two stands. The offers come
 * by request or as a message, each is merged with its row of the outfit table, and showClass()
 * places those of the chosen tab left and right. Each stand keeps its outfit, on which act() bases
 * what its button does: wear it, buy it, or lead to another window. A purchase marks the outfit as
 * owned and draws the class again.
 */
#include "windows/goods/Fashionshop.h"

#include "data/Game.h"
#include "data/HeroClass.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Heroes.h"
#include "kit/Money.h"
#include "windows/goals/First.h"
#include "windows/goods/Treasure.h"

static WindowMaker maker({.layout = "Fashionshop",
                          .slot = &Common::fashionshopWin,
                          .codes = {12800, 12898},
                          .closeOrder = 20,
                          .staysInGuide = NewGuideSort::EquipRaid},
                         [](const Value&) { return make<Fashionshop>(); });
void openFashionShopWindow() { openWindow("Fashionshop"); }

enum From { Shop = 1, FirstTopUp, TreasureHunt }; ///< how an outfit is obtained

void Fashionshop::initialize()
{
    _tabs = {{1, _role1Bt}, {2, _role2Bt}, {3, _role3Bt}, {4, _role4Bt}, {5, _role5Bt}};
    _box->setAlpha(0);
    // Otherwise the captions would take the taps meant for what lies beneath them.
    for (Node* caption : std::initializer_list<Node*>{_noBuy1, _noBuy2, _noBuy3, _buy1, _buy2, _9purchase})
        caption->setTouchable(false);
    for (Side side : {Left, Right}) add(_stands[side].figure);
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (event.touch(__quad, TouchPhase::Ended)) closeWin();
    });
    keepOutfitsLoaded(this, [this] { askView(this, 12800, {}, [this](const Value& offers) { showOffers(offers); }); });
}

void Fashionshop::dataReceive(int code, const Value& body)
{
    if (code != 12800) return;
    _tabs.choose(1);
    showOffers(body);
}

void Fashionshop::showOffers(const Value& offers)
{
    _offers = offers;
    for (const Value& offer : _offers)
        offer.merge(SQLite::rowById("SELECT * FROM equipfashion WHERE Id = :id LIMIT 1", offer["GoodsId"]));
    // Below 0 no tab has been chosen yet, as on the first answer; a later one keeps the tab.
    if (_tabs.chosen() < 0) _tabs.choose(1);
    showClass();
}

// The outfits --------------------------------------------------------------------------------------------------

void Fashionshop::changeFashion(int role)
{
    if (_tabs.choose(role)) showClass();
}

void Fashionshop::showClass()
{
    for (const Value& outfit : _offers) {
        if (outfit["RoleId"].toInt() != _tabs.chosen()) continue;
        // The flag is kept per class between calls. Two outfits flip it twice, so the next call
        // starts on the left again and both keep their stands.
        bool& isLeftTaken = _isLeftTaken[size_t(_tabs.chosen())];
        place(outfit, isLeftTaken ? Right : Left);
        isLeftTaken = !isLeftTaken;
    }
}

void Fashionshop::place(const Value& outfit, Side side)
{
    constexpr Point kFeet[] = {{}, {325, 310}, {585, 310}};
    constexpr double kScale = 1.5, kTenthOff = 0.1;
    int role = outfit["RoleId"].toInt(), from = outfit["From"].toInt();
    bool isOwned = outfit["IsBuy"].toBool(), isForSale = from == Shop, isGift = from == FirstTopUp;
    _stands[side].outfit = outfit;
    showOutfit(_stands[side].figure, role, outfit["FashionId"].toInt(), kFeet[side], kScale);
    clothesName(side)->setText(outfit["Name"]);
    addHp(side)->setText(outfit["HP"]);
    addAtk(side)->setText(outfit[HeroClass::isCaster(role) ? "MAtk" : "Atk"]);
    addDef(side)->setText(outfit["Def"]);
    addCrit(side)->setText(outfit["Crit"]);
    // An owned outfit shows buy. One for crystals or from the treasure hunt shows noBuy with its
    // own picture, the former with a price too; a gift shows the shared _noBuy3 instead.
    buy(side)->setVisible(isOwned);
    noBuy(side)->setTexture(selectResByName(isForSale ? "forCrystals" : "fromTreasure"));
    noBuy(side)->setVisible(!isOwned && !isGift);
    Label* price = side == Left ? _costGameMoney : _costGameMoney2;
    price->setText(outfit["Money"]);
    price->setVisible(!isOwned && isForSale);
    if (isGift) _noBuy3->move(noBuy(side)->x(), noBuy(side)->y()); // both sides share it
    // Only the stand at which _noBuy3 is placed may switch it. With a gift on the left and a shop
    // outfit on the right, placing the right one leaves it visible.
    if (_noBuy3->x() == noBuy(side)->x()) _noBuy3->setVisible(!isOwned && isGift);
    if (side == Left) _9purchase->setVisible(outfit["Rebate"].toReal() == kTenthOff);
}

// The buttons --------------------------------------------------------------------------------------------------

void Fashionshop::act(Side side)
{
    const Value& outfit = _stands[side].outfit;
    // Checked first: an owned outfit is worn, however it was obtained.
    if (outfit["IsBuy"].toBool()) return wear(outfit);
    switch (outfit["From"].toInt()) {
    case Shop:
        return purchase(outfit);
    case FirstTopUp:
        follow(openFirstWindow);
        return closeWin();
    case TreasureHunt:
        return confirm(this, Inter::FashionShop_IsGotoTreasureHunt, [this] {
            follow(openTreasureWindow);
            closeWin();
        });
    }
}

/// Puts the outfit on the hero of its class, which may differ from that of the chosen tab.
void Fashionshop::wear(const Value& outfit)
{
    const RoleObj* hero = heroOf(outfit["RoleId"].toInt());
    if (!hero) return Common::gameMain->alertMessage(Inter::City_IsHaveHero);
    tell(10152, {hero->Id, outfit["GoodsId"]});
}

void Fashionshop::purchase(const Value& outfit)
{
    if (!canPay({.crystals = outfit["Money"].toInt()})) return;
    // The first tap gets false and sets the flag; a second one before the answer gets true and
    // only shows the message.
    if (std::exchange(_isBuying, true)) return Common::gameMain->alertMessage(Inter::FashionShop_WaitServerBack);
    auto answered = [=, this](const Value& status) {
        _isBuying = false;
        if (refused(12801, status, Refuses::AllBut0)) return;
        Common::gameMain->alertMessage(Inter::FashionShop_BuySuccess);
        outfit.set("IsBuy", true);
        showClass();
    };
    // Both callbacks clear the flag, or no further purchase would be possible in this window.
    askOnce(this, nullptr, 12801, {outfit["CityShopId"]}, answered, [this] { _isBuying = false; });
}
