/*
 * Shows the levels of four bonuses and raises them for items or crystals. The first answer fills
 * _levels and chooses tab 1; a change of tab then turns the flower and fetches the details, which
 * pass through told() to showInfo(). There _owned and _needed are stored, on which goToFeed()
 * decides. A rise is answered with the same details, and _raised remembers which tab they belong
 * to.
 */
#include "windows/bonus/Feed.h"

#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kestor/Places.h"
#include "kit/Ask.h"
#include "kit/assets/SoundAction.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Pictures.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/goods/Vip.h"

#include <fmt/format.h>
#include <numbers>

static WindowMaker maker({.layout = "Feed", .slot = &Common::feedWin, .codes = {12100, 12198}, .closeOrder = 39},
                         [](const Value&) { return make<Feed>(); });
void openFeedWindow() { openWindow("Feed"); }

constexpr int kHighest = 30;
constexpr const char* kNames[] = {"全体加攻击力", "全体加生命值", "增加队友攻击强度", "增加队友技能强度"};

void Feed::initialize()
{
    _tabs = {{1, _feedTypeBt1}, {2, _feedTypeBt2}, {3, _feedTypeBt3}, {4, _feedTypeBt4}};
    double radius = _stoneBg->width() / 2;
    // Pivot and position are both set to the middle of the stone, so turnTo() rotates the petals
    // around it.
    _stoneBg->setPivot(radius, radius);
    _stoneBg->move(_feedStone->x() + _feedStone->width() / 2, _feedStone->y() + _feedStone->height() / 2);
    showBalances(this,
                 {.gold = _gameMoney, .crystals = _money, .moreGold = _addGameMoney, .moreCrystals = _addMoneyBt});
    ask(this, 12100, {}, [this](const Value& reached) { showList(reached); });
}

// The four bonuses -----------------------------------------------------------------------------------------------

void Feed::showList(const Value& reached)
{
    // Each bonus in the table starts at level 0, so those that the server leaves out are shown
    // too. Ids that the table lacks are ignored.
    for (const Value& row : SQLite::query("SELECT Id FROM aigrow")) _levels[row["Id"].toInt()] = 0;
    for (const Value& bonus : reached)
        if (_levels.count(bonus["AiGrowId"].toInt())) _levels[bonus["AiGrowId"].toInt()] = bonus["Lv"].toInt();
    for (auto [id, lv] : _levels) setLevel(id, lv);
    changeFeedType(1);
}

void Feed::setLevel(int tab, int lv)
{
    _levels[tab] = lv;
    feedLv(tab)->setText(lv);
    if (tab == _tabs.chosen()) _feedLvNow->setText(lv);
}

void Feed::changeFeedType(int tab)
{
    // Until the list has arrived there are no levels to compare with or show.
    if (_levels.empty()) return;
    turnTo(tab);
    fetch();
}

void Feed::fetch()
{
    int tab = _tabs.chosen();
    askView(this, 12101, {tab}, [=, this](const Value& info) { told(tab, info); });
}

void Feed::dataReceive(int code, const Value& body)
{
    // These details don't name their tab. _raised is emptied on reading, so one rise accounts for
    // one answer.
    if (code == 12101 && _raised) told(std::exchange(_raised, 0), body);
}

/// `tab` is the one that was requested; the player may have changed to another one.
void Feed::told(int tab, const Value& info)
{
    int lv = info["Lv"].toInt();
    // Has to be compared before setLevel() stores the new level. A level of 0 in the answer leaves
    // the known one in place.
    bool hasRisen = lv > _levels[tab];
    if (lv) setLevel(tab, lv);
    if (tab == _tabs.chosen()) showInfo(info, hasRisen);
}

/// Turns the bonus's petal to the top and changes the stone.
void Feed::turnTo(int tab)
{
    // A fifth of a full turn, in radians: tab 3 turns the flower to -144 degrees.
    constexpr double kPetal = 72 * std::numbers::pi / 180;
    Tween::stopAll(_stoneBg);
    tween(_stoneBg.get(), 0.5)->to(Prop::rotation, -kPetal * (tab - 1));
    // Read before choose() changes it: at the first choice the stone is not faded.
    bool isFirst = _tabs.chosen() < 0;
    if (!_tabs.choose(tab) || isFirst) return;
    Tween::stopAll(_feedStone);
    tween(_feedStone.get(), 0.2)->to(Prop::alpha, 0.5)->onComplete([this] {
        // The tab is read when the fade ends, so after quick changes the stone of the latest one
        // appears.
        _feedStone->setTexture(selectResByName(fmt::format("feedStone{}", _tabs.chosen())));
        tween(_feedStone.get(), 0.2)->to(Prop::alpha, 1);
    });
}

void Feed::showInfo(const Value& info, bool hasRisen)
{
    if (hasRisen) {
        playOver(this, _feedStone, "feedEffect");
        SoundAction::playSound("uplevel");
    }
    int tab = _tabs.chosen();
    bool isHighest = _levels[tab] >= kHighest;
    _owned = info["NowNum"].toInt();
    _needed = info["NeedNum"].toInt();
    _feedName->setText(kNames[tab - 1]);
    _feedLvNow->setText(_levels[tab]);
    _nowAbility->setText("+ " + info["AddNum"].toText());
    _nextAbility->setText(isHighest ? "  已满级" : "+ " + info["NextAddNum"].toText());
    _myFeedNum->setText(_owned);
    showNumber(_feedCostNum, _needed, {.prefix = "feedCostnumber", .window = this, .align = Align::Right, .width = 58});
    _feedCostNum->setVisible(!isHighest);
    if (hasRisen && _owned < _needed) ignoreRepeatedTaps(); // or another tap would cover the result with a box
    goOnInGuide(NewGuideSort::Feed);
}

// Levels ---------------------------------------------------------------------------------------------------------

/// The answer is a price in crystals or a refusal.
void Feed::rise(int tab, bool paysCrystals)
{
    _raised = tab;
    auto answered = [=, this](const Value& price) {
        // If the player has changed tabs meanwhile, the price is dropped without a question.
        // Otherwise his consent repeats the request with 1 as the second field.
        if (refused(12102, price) || tab != _tabs.chosen()) return;
        confirm(this, strReplace(Inter::Feed_NeedChargeInfo, price), [=, this] { rise(tab, true); });
    };
    askPerTap(this, _feedBt, {12102, 12101}, {tab, int(paysCrystals)}, answered);
}

void Feed::goToFeed()
{
    if (_levels.empty() || awaitsAnswer(this, {12101})) return; // its value and price aren't shown yet
    if (_levels[_tabs.chosen()] >= kHighest) return Common::gameMain->alertMessage(Inter::Feed_MaxLv);
    // Having exactly the needed number is enough. With fewer, a box opens instead, and its VIP
    // sign depends on vipFeedNum.
    if (_needed <= _owned) return rise(_tabs.chosen(), false);
    _vipSignBox->setVisible(Common::vipFeedNum < 1);
    openBox(_feedMinBox);
}

void Feed::gotoPvpShop()
{
    constexpr int kHonourShop = 2;
    closeWin();
    follow([] { openArenaWindow(kHonourShop); });
}

void Feed::gotoshop() { goTo(Place::Shop); }

void Feed::gotoVipWin()
{
    follow([] { openVipWindow(); });
    _vipSignBox->setVisible(false);
}

void Feed::closeVipBox() { _vipSignBox->setVisible(false); }
