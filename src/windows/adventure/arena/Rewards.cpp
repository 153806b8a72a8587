/*
 * Keeps two answers for the duel page: _state, the player's own rank and rewards, and _table, the
 * reward table. reset() hides the buttons; take() stores a new page, shows the right button and
 * asks for the table. The rank list works apart from them: openRanks() starts an empty collection,
 * and scrolling, or a list that is too short, requests further pages. start() must run before,
 * since it connects the scrolling.
 */
#include "windows/adventure/arena/Rewards.h"

#include "data/Format.h"
#include "data/Inter.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/arena/GiftListItem_Arena.h"
#include "windows/adventure/arena/RankListItem_Arena.h"

namespace arena
{

constexpr int kRanks = 12052, kMostRanks = 100;
constexpr double kPagePx = 100; ///< after each such distance the next page of ranks is requested

Rewards::Rewards(Arena& window) : _window(window), _ranks(make<Collection>(Value::list())) {}
Rewards::~Rewards() = default;

void Rewards::start()
{
    List& list = *_window._teamPvpList;
    list.setRow<RankListItem_Arena>();
    ListLayout layout = ListLayout::vertical(3);
    layout.virtualRows = true;
    list.setLayout(layout);
    listen(&list, "scroll", &_window, [this, &list] {
        // Asks for one page at a time. With two pages received, the third is requested beyond a
        // scroll position of 200.
        if (!awaitsAnswer(&_window, {kRanks}) && list.scrollY() > kPagePx * _page) askRanks();
    });
}

/// Until the page of opponents has come, there is no reward to show.
void Rewards::reset()
{
    // -1 makes rankText() say that there is no rank; true stands for a reward already taken.
    _state = Value::record({{"NowGiftRank", -1}, {"IsArenaGift", true}});
    setShown({_window._openPvpGiftBt, _window._lookReward1v1}, false);
}

void Rewards::take(const Value& page)
{
    _state = page;
    showButtons();
    ask(&_window, 12009, {kHeroArena}, [this](const Value& table) { takeTable(table); });
}

void Rewards::takeTable(const Value& table)
{
    _table = table;
    // Before the rules are first opened there is nothing to replace; buildRules() adds the rows
    // itself then.
    if (_hasRules) addRuleRows();
}

void Rewards::showButtons()
{
    bool isTaken = _state["IsArenaGift"].toBool();
    _window._openPvpGiftBt->setVisible(!isTaken);
    _window._lookReward1v1->setVisible(isTaken);
}

// The ranks --------------------------------------------------------------------------------------------------------

void Rewards::openRanks()
{
    dropAnswers(&_window, kRanks); // pages requested for the old list
    _ranks = make<Collection>(Value::list());
    _window._teamPvpList->setCollection(_ranks);
    _window._teamPvpList->setScrollY(0);
    _page = 0;
    askRanks();
}

void Rewards::askRanks()
{
    // _page counts the pages received, so the next one is a number higher.
    ask(&_window, kRanks, {0, _page + 1, kHeroArena}, [this](const Value& page) { showRanks(page); });
}

void Rewards::showRanks(const Value& page)
{
    // Compared below with the new size: a page that adds nothing is the sign that the list has
    // ended.
    int before = _ranks->size();
    for (const Value& entry : page) {
        if (_ranks->size() >= kMostRanks) break;
        if (findRow(_ranks->list(), "Rank", entry["Rank"]) >= 0) continue; // some servers repeat their last page
        _ranks->add(Value::record({{"Rank", entry["Rank"]}, {"Name", entry["StrName"]}, {"Power", powerOf(entry)}}));
    }
    bool isFirst = ++_page == 1; // later pages may arrive while the player reads, or after he has closed the box
    if (isFirst && _window._rolePvpBox->visible()) openBox(_window._teamRankBox);
    bool isFull = _ranks->size() == before || _ranks->size() >= kMostRanks;
    // If the list scrolls by just 80 after one page, the player could never pass 100 and trigger
    // the next request, so it is sent at once.
    if (!isFull && _window._teamPvpList->maxScrollY() <= kPagePx * _page) askRanks(); // these pages are too short
}

// Rewards ----------------------------------------------------------------------------------------------------------

std::string Rewards::rankText() const
{
    int rank = _state["NowGiftRank"].toInt();
    return rank > 0 ? std::to_string(rank) : "无";
}

static void showFirst(Container* box, const Value& goods)
{
    constexpr int kMost = 3;
    Value first = Value::list();
    for (int i = 0; i < std::min(goods.size(), kMost); ++i) first.push(goods[i]);
    showGoods(box, first, {.width = 300, .step = 94});
}

void Rewards::openGift()
{
    // GoodsList is preferred; NowGoodsList takes its place if there is none.
    showFirst(_window._giftBox5, _state[_state["GoodsList"].isList() ? "GoodsList" : "NowGoodsList"]);
    _window._nowRank5->setText(strReplace(Inter::Pvp_Rank, rankText()));
    openBox(_window._firstGiftBox);
}

void Rewards::pickGift()
{
    tell(&_window, 12008, {kHeroArena});
    // Set without waiting for the answer, so the button to take the reward disappears at once and
    // can't be pressed again meanwhile.
    _state.set("IsArenaGift", true);
    showButtons();
    closeBox(_window._firstGiftBox);
    readViewsAgain(); // shows the next reward, or the same one if the server has refused it
}

/// Shows the current and the next reward, or just the one that exists.
void Rewards::look()
{
    const Value &now = _state["NowGoodsList"], &next = _state["NextGoodsList"];
    // Without a next reward the gift box is enough for the current one; with neither, nothing
    // opens.
    if (!next.isList()) {
        if (now.isList()) openGift();
        return;
    }
    if (!now.isList()) {
        _window._rankLow1->setText(_state["NextMinRank"]);
        _window._rankHigh1->setText(_state["NextMaxRank"]);
        _window._norankfont->setScale(0.75);
        showFirst(_window._giftBox1, next);
        showTable(_window._giftList1);
        return openBox(_window._lookGiftBox1);
    }
    _window._nowRank1->setText(rankText());
    _window._rankLow2->setText(_state["NextMinRank"]);
    _window._rankHigh2->setText(_state["NextMaxRank"]);
    showFirst(_window._nowGiftBox, now);
    showFirst(_window._giftBox2, next);
    showTable(_window._giftList2);
    openBox(_window._lookGiftBox2);
}

void Rewards::showTable(List* list)
{
    list->setRow<GiftListItem_Arena>();
    ListLayout layout = ListLayout::vertical(2);
    layout.virtualRows = true;
    list->setLayout(layout);
    // Filled anew at each opening, so the list shows the table received last.
    list->setItems(_table);
}

// The rules --------------------------------------------------------------------------------------------------------

void Rewards::openRules()
{
    // The texts are built at the first opening only; later the rows change through takeTable().
    if (!_hasRules) {
        _hasRules = true;
        buildRules();
    }
    openBox(_window._roleInfoBox);
}

void Rewards::buildRules()
{
    constexpr double kText = 27, kRewards = 200;
    auto title = make<Image>(_window.selectResByName("infoImg1")),
         rewards = make<Image>(_window.selectResByName("infoImg2"));
    auto text = make<Label>(std::string(), TextFormat{.size = 15, .color = 0x000000});
    text->setMarkup(true);
    text->setWrap(true);
    text->setWidth(450);
    text->setText(Inter::Pvp_RoleInfo);
    text->move(5, kText);
    rewards->setY(kRewards);
    for (Node* part : std::initializer_list<Node*>{title, text, rewards}) _window._rulesList->addContent(part);
    _window._rulesList->horizontalPolicy = Scroller::Policy::Off;
    addRuleRows();
}

/// Called again if the table arrives after the box was opened.
void Rewards::addRuleRows()
{
    constexpr double kFirst = 225, kStep = 60;
    auto rows = make<Container>();
    rows->setName("rows");
    rows->setY(kFirst);
    for (const Value& row : _table) {
        auto rank = make<Label>(strReplace("第{0}名:", row["Rank"]), TextFormat{.size = 15, .color = 0x000000});
        auto goods = make<Container>();
        // Each row adds two children, so count() / 2 is the row's index: the third row finds 4 and
        // gets y = 120.
        double y = rows->count() / 2 * kStep;
        rank->move(10, y + 18);
        goods->move(100, y);
        showGoods(goods, row["GoodsList"], {.width = 350, .align = Align::Left, .step = 74});
        rows->add(rank);
        rows->add(goods);
    }
    // The new rows aren't in the box yet, so the name finds the old ones. Leaving them would draw
    // both on top of each other.
    if (Node* before = _window._rulesList->contentBox()->child("rows")) before->removeFromParent(true);
    _window._rulesList->addContent(rows);
}

} // namespace arena
