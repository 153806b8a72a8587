/*
 * Runs the card window on one list of rows, _album, which showCards() builds from the server's
 * cards and from which the grid is filled by filter or tab. A tap on a row goes to choose(), which
 * keeps it as _nowItem; the box, the upgrade and the equipping work on that row. Changes are sent
 * by change() and come back as 11808 to receive(), which updates the rows in place. The box for
 * asking other players has its own requests, and showBox() decides when it gives way to the chosen
 * card.
 */
#include "windows/bonus/Card.h"

#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Pictures.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/bonus/CardAlbum.h"
#include "windows/bonus/CardListItem_Card.h"
#include "windows/bonus/CardUserListItem_Card.h"
#include "windows/goals/Guide.h"
#include "windows/goals/NewGuide.h"

#include <fmt/format.h>

static WindowMaker
    maker({.layout = "Card", .slot = &Common::cardWin, .codes = {11800, 11899}, .lock = Lock::Honour, .closeOrder = 11},
          [](const Value& arg) { return make<Card>(arg[0].toInt()); });
void openCardWindow(int sort) { openWindow("Card", {sort}); }

constexpr double kFullBar = 301;
constexpr double kBarTime = 0.5;
constexpr int kColumns = 4;

void Card::initialize()
{
    _tabs = {{All, _allCardBt}, {Equipped, _equippedBt}};
    showBalances(
        this, {.gold = _gameMoneyNum, .crystals = _moneyNun, .moreGold = _addGameMonryBt, .moreCrystals = _addMoneyBt});
    _slots = cardSlots();
    _cardList->setRow<CardListItem_Card>();
    _cardList->setLayout(ListLayout::tiledRows(1, 4));
    onRow(_cardList, this, [this](const Value& card) { choose(card); });
    _cardRightList->setRow<CardUserListItem_Card>();
    _cardRightList->setLayout(ListLayout::horizontal(10));
    onRow(_cardRightList, this, [this](const Value& player) { askPlayer(player); });
    setGuide();
    allCard();
    // Has to follow allCard(), which puts away the box that this opens.
    if (_opensAsking) gotoPickCard();
}

void Card::setGuide()
{
    auto first = [](List* list) { return [=](int) { return list->row(0); }; };
    setGuideRows(this, {{"getitem",
                         [this] {
                             _cardRightList->setSelectedIndex(0);
                             closeBox(_cardRightBox3);
                         },
                         first(_cardRightList)},
                        {"item", [this] { choose((*_cardList->collection())[newCard()]); },
                         [this](int) { return rowOf(newCard()); }}});
}

/// The first card that the player has and doesn't wear; -1 until he gets one.
int Card::newCard() const
{
    const Collection* cards = _cardList->collection();
    // There may be no collection yet, hence the null check. Level 0 means that the card isn't
    // owned, position 0 that it isn't worn.
    for (int i = 0; cards && i < cards->size(); ++i)
        if ((*cards)[i]["Lv"].toInt() && !(*cards)[i]["Position"].toInt()) return i;
    return -1;
}

/// The row of a card, to which it scrolls.
Node* Card::rowOf(int index)
{
    if (index < 0) return nullptr;
    // Index of the last grid row. With 10 cards it is 9 / 4 = 2, so card 5, in row 1, scrolls to
    // half of the maximum. The lower limit of 1 avoids a division by zero when the cards fit into
    // one row.
    double last = std::max(1, (_cardList->collection()->size() - 1) / kColumns);
    _cardList->setScrollY(_cardList->maxScrollY() * (index / kColumns) / last);
    return _cardList->row(index);
}

void Card::dataReceive(int code, const Value& body)
{
    if (code == 11800) return showCards(body["CardList"]);
    if (code == 11802) return showPlayers(body);
    if (code == 11808) return receive(body);
    if (code == 11803) return; // it may be sent again after a reconnect, and is refused then
    if (refused(code, body)) return code == 11804 ? getCardBySortId() : void(); // the upgrade has been shown already
    // An answer to 11805 that isn't a refusal is a price. It is offered while the box is still
    // open, and accepting it sends 11805 again with {0, 0}.
    if (code == 11805 && isOpen(_cardRightBox3))
        confirmPrice(this, Inter::Card_ConfirmRefresh, body.toInt(), [this] {
            askOnce(this, nullptr, {11805, 11802}, {0, 0});
        });
}

// The grid -------------------------------------------------------------------------------------------------------

void Card::getCardBySortId()
{
    askView(this, 11800, {}, [this](const Value& album) { showCards(album["CardList"]); });
}

void Card::showCards(const Value& owned)
{
    _album = cardAlbum(owned);
    _replaces = _isUpgraded = false;
    showGrid();
    // cardAlbum() has made new rows, so the chosen card is looked up again by its CardId. With the
    // old row, later changes to _nowItem would miss the one in the album.
    if (Value card = cardOf(_album, _nowItem["CardId"]); card.isRecord()) _nowItem = card;
    if (isOpen(_cardRightBox2)) showInfo();
    freshLeaderData();
    goOnInGuide(NewGuideSort::Card);
}

void Card::showSum(int line, const std::string& name, const std::string& sum)
{
    cardEff(line)->setText(name);
    cardAdd(line)->setText(sum);
}

void Card::freshLeaderData()
{
    const std::pair<const char*, int> sums[] = {
        {"生命", Common::cardHp},   {"法力", Common::cardMp},   {"物攻", Common::cardAtk}, {"物防", Common::cardDef},
        {"魔防", Common::cardMDef}, {"暴击", Common::cardCrit}, {"魔攻", Common::cardMAtk}};
    int line = 0;
    for (auto [name, sum] : sums) showSum(++line, name, std::to_string(sum));
}

void Card::allCard()
{
    _replaces = false;
    showFilter(0);
    _tabs.choose(All);
    showOnly({}, {_cardRightBox2, _cardRightBox3});
    // The grid is filled when the answer reaches showCards(); until then it keeps its former
    // content.
    getCardBySortId();
}

// Works on the album at hand and asks the server for nothing, unlike allCard().
void Card::equipped()
{
    showFilter(0);
    _tabs.choose(Equipped);
    showGrid();
}

/// Fills the grid according to filter and tab.
void Card::showGrid()
{
    // A filter takes precedence over the tab and searches the whole album, not just the equipped
    // cards.
    if (_effId) return showEffect();
    _tabs.chosen() == Equipped ? showEquipped() : _cardList->setItems(_album.copy());
}

void Card::showEquipped()
{
    // Takes the first five in album order; further equipped cards are left out of this tab.
    constexpr int kMost = 5;
    Value cards = Value::list();
    for (const Value& card : _album)
        if (card["Position"].toInt() && cards.size() < kMost) cards.push(card);
    _cardList->setItems(cards);
}

// Stores the filter and changes the button's picture, but leaves the grid alone: the caller has to
// fill it afterwards.
void Card::showFilter(int effId)
{
    _effId = effId;
    _selectCard->setTexture(selectResByName(effId ? fmt::format("res_attribute{}", effId) : "res_selectbutten1"));
}

void Card::selectCard() { openBox(_selectBox); }

void Card::select(int effId)
{
    closeBox(_selectBox);
    showFilter(effId);
    showGrid();
}

void Card::showEffect()
{
    Value cards = Value::list();
    for (const Value& card : _album)
        if (card["EffId"].toInt() == _effId) cards.push(card);
    cards.sortByNumber("EffNum", true);
    _cardList->setItems(cards);
}

void Card::closeSelectBox()
{
    closeBox(_selectBox);
    // Both ways start with showFilter(0), so closing the box also removes the filter.
    _tabs.chosen() == Equipped ? equipped() : allCard();
}

// The chosen card ------------------------------------------------------------------------------------------------

void Card::choose(const Value& card)
{
    // While a replacement is pending, a tap on an equipped card doesn't choose it: the request
    // names the chosen card first and then the tapped one, which makes room. _nowItem has to stay
    // unchanged up to here.
    if (_replaces && _tabs.chosen() == Equipped && !_nowItem.isAbsent())
        return change(11807, {_nowItem["Id"], card["Id"]}, nullptr);
    _nowItem = card;
    // A card that isn't owned becomes _nowItem too, but leads to the guide instead of the box.
    if (!card["Lv"].toInt()) return openGuideWindow(Guide::TIP_TYPE_CARD, card);
    _isUpgraded = false;
    showInfo();
    // Set after showInfo(), so the showBox() in there doesn't count this choice yet. If the player
    // has asked somebody and now chooses his first card, the asking box stays until the next
    // showInfo().
    _hasChosen = true;
}

/// Opens the box of the chosen card. The box with the players to ask stays in front until the player has asked one of
/// them and has chosen a card.
void Card::showBox()
{
    if (isOpen(_cardRightBox3)) {
        if (!_hasAsked || !_hasChosen) return;
        // Both conditions start afresh, so the next time the asking box again waits for a request
        // and a choice.
        _hasAsked = _hasChosen = false;
        _cardRightBox3->setVisible(false);
    }
    openBox(_cardRightBox2);
}

static std::string bonusText(const Value& bonus)
{
    return bonus.isAbsent() ? "" : fmt::format("{} + {}", bonus["EffName"].toText(), bonus["EffNum"].toText());
}

void Card::showInfo()
{
    // The numbers are shown up to level 49 and hidden from 50 on.
    constexpr int kLastWithExp = 50;
    showBox();
    bool isEquipped = _nowItem["Position"].toInt();
    _removeBt->setVisible(isEquipped);
    _equipImage->setVisible(isEquipped);
    _equipBt->setVisible(!isEquipped);
    _cardEffect->setText(bonusText(_nowItem["NowPro"]));
    _nextEffect->setText(bonusText(_nowItem["NextPro"]));
    _cardName->setText(_nowItem["CardName"]);
    _cardImg->setTexture(selectResByName(_nowItem["Pic"].toText()));
    _levelImg->setTexture(selectResByName("res_rank" + _nowItem["CardRank"].toText()));
    _cardLv->setText("Lv." + _nowItem["Lv"].toText());
    // For 30 of 120 the text is "30(120": the digits get "(" as separator, as the time in
    // showPlayers() does.
    showDigits(_cardExpNum, fmt::format("{}({}", _nowItem["NowExp"].toInt(), _nowItem["NextExp"].toInt()),
               {.prefix = "res_20blackfont", .window = this, .align = Align::Center, .width = kFullBar});
    _cardExpNum->setVisible(_nowItem["Lv"].toInt() < kLastWithExp);
    // AddExp is what cardLvUp() may still spend. It is filled from UseExp here and set to 0 when
    // the upgrade is sent.
    _nowItem.set("AddExp", _nowItem["UseExp"]);
    _cardAddExp->setText(_nowItem["UseExp"].toInt());
    growBar(0, _nowItem["NowExp"].toInt());
}

void Card::growBar(double from, double to)
{
    // The current value is shared by the two functions given to the tween, which go on using it
    // after this method has returned.
    auto exp = std::make_shared<double>(from);
    // `next` is read now, so the scale of a running bar doesn't change when another card is
    // chosen.
    auto show = [=, this, next = _nowItem["NextExp"].toReal()](double now) {
        *exp = now;
        showBar(_cardExp, kFullBar, now, next);
    };
    // An earlier tween would otherwise go on writing to the same bar.
    Tween::stopAll(_cardExp);
    show(from);
    // The bar ends at the full mark: from 80 with 50 more and a limit of 100 it grows to 100, not
    // 130.
    tween(_cardExp.get(), kBarTime)->to([=] { return *exp; }, show, std::min(to, _nowItem["NextExp"].toReal()));
}

void Card::backToMain()
{
    for (const auto& box : {_cardRightBox2, _cardRightBox3})
        if (isOpen(box)) closeBox(box);
}

// Level-ups ------------------------------------------------------------------------------------------------------

void Card::cardLvUp()
{
    if (_nowItem["AddExp"].toInt() < 1) return openGuideWindow(Guide::TIP_TYPE_CARD, _nowItem);
    // _isUpgraded stops a second upgrade of the same choice. As choose() resets it, _upgrade is
    // checked too: it covers the half second in which the request of the card before is still
    // waiting.
    if (_isUpgraded || !_upgrade.expired()) return;
    _isUpgraded = true;
    _cardExpNum->setVisible(true);
    growBar(_nowItem["NowExp"].toReal(), _nowItem["NowExp"].toReal() + _nowItem["AddExp"].toReal());
    // The row is captured, so the request goes to the upgraded card even if the player chooses
    // another one while the bar grows. The label is cleared just if that row is still the chosen
    // one.
    _upgrade = after(this, Ms(kBarTime * 1000), [this, card = _nowItem] {
        card.set("AddExp", 0);
        if (card == _nowItem) _cardAddExp->setText(0);
        change(11804, {card["CardId"]}, nullptr);
    });
}

// Equipping ------------------------------------------------------------------------------------------------------

void Card::equipCard()
{
    switch (canEquip(_album, _nowItem, _slots)) {
    case Equip::Free:
        // 0 in the second field means that no card is replaced; choose() puts the Id of the old
        // card there.
        return change(11807, {_nowItem["Id"], 0}, _equipBt);
    case Equip::Full:
        return Common::gameMain->alertMessage(Inter::Card_MaxEquiped);
    case Equip::SameProperty:
        return replaceSame();
    }
}

void Card::replaceSame()
{
    closeBox(_cardRightBox2);
    Common::gameMain->alertMessage(Inter::Card_SameCard);
    // Has to come before the marking: the grid then holds equipped cards, so others with the same
    // effect aren't marked. equipped() also removes a filter that could hide the card to replace.
    equipped();
    for (const Value& card : _cardList->collection()->list())
        if (card["EffId"] == _nowItem["EffId"]) card.set("IsSame", true);
    _cardList->collection()->updateAll();
    _replaces = true;
}

void Card::removeCard() { change(11809, {_nowItem["Id"]}, _removeBt); }

/// Sends a change. The server answers with 11808.
void Card::change(int code, std::vector<Value> fields, Node* pressed)
{
    askOnce(this, pressed, {code, 11808}, std::move(fields));
}

// Changes from the server ----------------------------------------------------------------------------------------

void Card::receive(const Value& changes)
{
    constexpr int kLines = 7;
    // At most seven lines exist. If the server sends fewer sums, the remaining lines keep their
    // text.
    for (int i = 0; i < std::min(changes["EffList"].size(), kLines); ++i) {
        const Value& sum = changes["EffList"][i];
        showSum(i + 1, sum["EffName"].toText(), "+" + sum["EffNum"].toText());
    }
    for (const Value& record : changes["CardList"]) {
        // This is the album's own row, not a copy: showOwned() changes it for the grid and for
        // _nowItem alike. Cards that the album doesn't know are skipped.
        Value row = cardOf(_album, record["CardId"]);
        if (row.isAbsent()) continue;
        showOwned(row, record);
        row.set("IsSame", false);
        _cardList->collection()->update(_cardList->collection()->indexOf(row));
        // With several records the last known one becomes the chosen card.
        _nowItem = row;
        // During the guide the rows are updated, but boxes and grid stay as they are.
        if (isGuided()) continue;
        // Here the change may have added or removed a card, so the grid is filled anew; with the
        // other tab the redrawn row is enough.
        if (_tabs.chosen() == Equipped) {
            closeBox(_cardRightBox2);
            showGrid();
        } else {
            showInfo();
        }
    }
    playOver(this, _askImg, "getCardEffect");
}

// Asking other players -------------------------------------------------------------------------------------------

void Card::takeCard()
{
    // The box is opened right after the request, because showPlayers() ignores an answer while it
    // is closed.
    askView(this, _cardRightBox3, 11802, {}, [this](const Value& players) { showPlayers(players); });
    _cardRightBox2->setVisible(false);
    openBox(_cardRightBox3);
}

void Card::showPlayers(const Value& reply)
{
    if (!isOpen(_cardRightBox3)) return; // the player has closed it since
    _cardRightList->setItems(reply["UserList"]);
    _free.start(this, reply["TimeNum"].toReal(), [this](int left) {
        std::string time = replaceAll(converSecondToDateString(left), ":", "(");
        showDigits(_refreshTime, time, {.prefix = "res_timefont", .window = this});
    });
}

void Card::askPlayer(const Value& player)
{
    // Nothing is done with an answer to this. The row has turned off its own button, and _hasAsked
    // lets showBox() move on.
    tell(11803, {player["Id"]});
    _hasAsked = true;
}

void Card::refreshCallCard()
{
    bool isFree = _free.left() == 0;
    // Sends {0, 1} for a free refresh and {1, 0} otherwise. The second may be answered with a
    // price, see dataReceive().
    askOnce(this, _refreshBt, {11805, 11802}, {int(!isFree), int(isFree)});
}

// Where to get more cards ----------------------------------------------------------------------------------------

void Card::hideMinBox() { _cardMinBox->setVisible(false); }

void Card::gotoPickCard()
{
    hideMinBox();
    takeCard();
}

void Card::gotoMapCard()
{
    constexpr int kRaids = 9;
    // What is needed later is taken out before the window closes; the functions given to follow()
    // don't use `this`. A card with neither chapter 9 nor a street just closes the window.
    Value card = _nowItem;
    closeWin();
    if (card["ChapterId"].toInt() == kRaids)
        follow([] { openRaidWindow(1); });
    else if (int street = card["CityStreetId"].toInt())
        follow([=] { openBigMapWindow(false, street); });
}

void Card::gotoCardRaid()
{
    closeWin();
    follow([] { openRaidWindow(0); });
}
