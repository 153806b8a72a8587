#include "windows/bonus/Feed.h"

#include "data/Common.h"
#include "data/Format.h"
#include "data/Identifiers.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SoundAction.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Pictures.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/goods/Shop.h"
#include "windows/goods/Vip.h"
#include "wire/DataSendPack.h"

#include <fmt/format.h>
#include <numbers>

static WindowMaker maker(
    {.layout = "Feed", .slot = &Common::feedWin, .codes = {12100, 12198}, .closeOrder = 39, .showsBalances = true},
    [](const Value&) { return make<Feed>(); });
void openFeedWindow() { openWindow("Feed"); }

constexpr int kHighest = 30;
constexpr const char* kNames[] = {"全体加攻击力", "全体加生命值", "增加队友攻击强度", "增加队友技能强度"};

void Feed::initialize()
{
    _tabs = {{1, _feedTypeBt1}, {2, _feedTypeBt2}, {3, _feedTypeBt3}, {4, _feedTypeBt4}};
    double radius = _stoneBg->width() / 2;
    _stoneBg->setPivot(radius, radius);
    _stoneBg->move(_feedStone->x() + _feedStone->width() / 2, _feedStone->y() + _feedStone->height() / 2);
    showBalances(this,
                 {.gold = _gameMoney, .crystals = _money, .moreGold = _addGameMoney, .moreCrystals = _addMoneyBt});
    setGuideRows(this, {{"feedBt", [this] { goToFeed(); }}});
    DataSendPack::SendData(12100);
}

void Feed::dataReceive(int code, const Value& body)
{
    if (code == 12100) return showList(body);
    if (_levels.empty()) return; // asked by the window before
    Asked::Request request = _asked.answered();
    int tab = request.id ? request.id : _tabs.chosen();
    if (code == 12101) {
        if (int lv = body["Lv"].toInt()) setLevel(tab, lv);
        if (tab == _tabs.chosen()) showInfo(body, request.rises);
    }
    if (code == 12102 && !refused(12102, body))
        confirm(this, strReplace("是否花费<font color='#F600FF'>{0}晶石</font>购买本源之力?", body),
                [=, this] { rise(tab, true); });
}

// The four bonuses -----------------------------------------------------------------------------------------------

void Feed::showList(const Value& reached)
{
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
    if (_levels.empty()) return;
    turnTo(tab);
    _asked.forgetRises();
    _asked.ask(tab);
    DataSendPack::SendData(12101, tab);
}

/// The petal of the bonus comes to the top, and the stone changes.
void Feed::turnTo(int tab)
{
    constexpr double kPetal = 72 * std::numbers::pi / 180;
    Tween::stopAll(_stoneBg);
    tween(_stoneBg.get(), 0.5)->to(Prop::rotation, -kPetal * (tab - 1));
    bool isFirst = _tabs.chosen() < 0;
    if (!_tabs.choose(tab) || isFirst) return;
    Tween::stopAll(_feedStone);
    tween(_feedStone.get(), 0.2)->to(Prop::alpha, 0.5)->onComplete([this] {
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
    goOnInGuide(NewGuideSort::Feed);
}

// Levels ---------------------------------------------------------------------------------------------------------

void Feed::rise(int tab, bool paysCrystals)
{
    _asked.ask(tab, true);
    DataSendPack::SendData(12102, tab, int(paysCrystals));
}

void Feed::goToFeed()
{
    if (_levels.empty()) return;
    if (_levels[_tabs.chosen()] >= kHighest) return Common::gameMain->alertMessage("当前属性已满级");
    if (_needed <= _owned) return rise(_tabs.chosen(), false);
    _vipSignBox->setVisible(Common::vipFeedNum < 1);
    openBox(_feedMinBox);
}

void Feed::gotoPvpShop()
{
    constexpr int kHonourShop = 2;
    closeWin();
    openArenaWindow(kHonourShop);
}

void Feed::gotoshop() { openEquipShopWindow(); }

void Feed::gotoVipWin()
{
    openVipWindow();
    _vipSignBox->setVisible(false);
}

void Feed::closeVipBox() { _vipSignBox->setVisible(false); }
