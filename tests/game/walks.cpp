// Any window, pressed at random on slow and broken connections. Afterwards nothing is paid without a press, the player
// has what the server has stored, everything can be closed, and the window shows the same when it is opened again.
// WALKS=500 visits that many.
#include "Chance.h"
#include "goods/GoodsTest.h"
#include "kit/BaseListItemRender.h"
#include "native/NativeConfirm.h"
#include "server/Features.h"
#include "windows/goods/VipUpGrade.h"

#include <map>

constexpr int kInARow = 10, kPresses = 50;
constexpr double kAnswers = 4; ///< seconds in which a slow server has answered what a window asks when it opens

/// Which checks a window passes.
struct Habit {
    int argument = 0;    ///< the argument with which it is opened
    bool isKept = true;  ///< the selection survives a lost connection
    bool isFound = true; ///< the same contents can be opened again by tabs and rows alone
};
static const std::map<std::string_view, Habit> kHabits = {
    {"Alchemy", {.isFound = false}},
    {"Card", {.isFound = false}},
    {"Chat", {.isKept = false, .isFound = false}}, // others talk, too
    {"Employ", {.isFound = false}},
    {"Force", {.isFound = false}},
    {"Magic", {.isFound = false}},
    {"Mail", {.isFound = false}},
    {"Maze", {.isFound = false}},
    {"Role", {.argument = 1, .isFound = false}},
    {"Skill", {.argument = 1, .isFound = false}},
    {"Team", {.isFound = false}},
    {"Tower", {.isFound = false}},
    {"Vip", {.isFound = false}},
};

/// One player visits several windows; the parameter is the random seed.
class AnyWindow : public GoodsTest, public testing::WithParamInterface<int>, protected Chance
{
protected:
    AnyWindow() : Chance(GetParam(), phone, habits) {}

    void enterRich()
    {
        server->player.set("VipLv", oneIn(2) ? 6 : 1);
        enterTown();
        if (oneIn(2)) joinGuild(*server, guilds(*server)[2], 2);
        for (int goods : {32, 41, 42, 43, 180, 181, 182, 183}) gain(*server, server->goods(goods, 60), Told::Silently);
        change(*server, {{"GameMoney", 9000000}, {"Money", 90000}, {"ArenaDot", 9000}, {"NowSp", 100}});
        for (int start : {10200, 10202, 10203, 10204, 10207, 10225}) server->reply(start, -2); // fights are refused
        settle();
    }
    BaseUI* window() { return windowRow(_layout)->slot->window(); }
    void open()
    {
        openWindow(_layout, {_habit.argument});
        pass(1);
    }

    // Finding controls ---------------------------------------------------------------------------------------------

    static std::vector<BaseUI*> windows()
    {
        std::vector<BaseUI*> all;
        for (const WindowRow& row : windowRows())
            if ((row.closeOrder || row.slot == &Common::vipUpGradeWin) && row.slot->isReady())
                all.push_back(row.slot->window());
        return all;
    }
    /// All visible nodes of this type, from bottom to top.
    template <class T> static std::vector<Ref<T>> shown(Node* node)
    {
        std::vector<Ref<T>> all;
        if (!node->visible()) return all;
        if (auto* one = dynamic_cast<T*>(node)) all.push_back(one);
        auto* box = dynamic_cast<Container*>(node);
        for (int i = 0; box && i < box->count(); ++i)
            std::ranges::copy(shown<T>(box->childAt(i)), std::back_inserter(all));
        return all;
    }
    static Point middleOf(Node* node)
    {
        Rect size = node->localBounds();
        return node->toScreen({size.x + size.width / 2, size.y + size.height / 2});
    }
    static bool isFree(Node* node)
    {
        Root* stage = Screen::instance().gameStage();
        Node* hit = stage->hitTest(stage->toScreen().inverted().apply(middleOf(node)));
        while (hit && hit != node) hit = hit->parent();
        return hit;
    }
    /// True for buttons, pictures, inputs and rows with content, and now and then for anything else.
    bool isWorthATouch(Node* node)
    {
        if (auto* row = dynamic_cast<BaseListItemRender*>(node))
            return row->owner() && (*row->owner()->collection())[row->index()].size();
        bool isControl = dynamic_cast<Button*>(node) || dynamic_cast<TextInput*>(node) ||
                         (dynamic_cast<Image*>(node) && !node->name().empty()) ||
                         node->name().starts_with("prize"); // a prize card of the maze
        return (isControl && (!closes(node) || oneIn(4))) || oneIn(40);
    }
    static bool closes(const Node* node)
    {
        for (const char* word : {"close", "Close", "clost", "cancel", "back", "Back", "know"})
            if (node->name().find(word) != std::string::npos) return true;
        return false;
    }

    // Random presses -----------------------------------------------------------------------------------------------

    void press(Node* node)
    {
        _log += (node->name().empty() ? "row" : node->name()) + " ";
        if (auto* input = dynamic_cast<TextInput*>(node)) return input->setText(std::to_string(pick(30)));
        oneIn(10) ? slideOff(middleOf(node)) : tapAt(middleOf(node));
    }
    /// A finger that slides off presses nothing, whatever it did when it went down.
    void slideOff(Point from)
    {
        Point beside = onStage({-500, -500});
        touch(TouchPhase::Began, from);
        touch(TouchPhase::Moved, beside);
        size_t sent = server->requests().size();
        touch(TouchPhase::Ended, beside);
        EXPECT_EQ(server->requests().size(), sent) << server->requests().back().text();
    }
    void pressOneOf(std::vector<Ref<Node>> all)
    {
        std::erase_if(all, [&](const auto& node) { return !isWorthATouch(node) || !isFree(node); });
        if (!all.empty()) press(one(all));
    }
    void walk()
    {
        server->delay(Ms(one(std::vector{0, 60, 400, 900})));
        for (int i = 0; i < kPresses; ++i) {
            if (!inStreet()) ASSERT_TRUE(wait([&] { return inStreet(); })) << "a refused fight leads back";
            if (!window()) openWindow(_layout, {_habit.argument});
            std::vector<Ref<Node>> all;
            for (BaseUI* one : windows()) std::ranges::copy(shown<Node>(one), std::back_inserter(all));
            pressOneOf(std::move(all));
            if (oneIn(4)) _log += "(" + happen(*server) + ") ";
            if (oneIn(4)) _log += "(fidgets) ", fidget();
            if (oneIn(50)) _log += "(takes a call) ", takeCall();
            if (oneIn(100)) _log += "(starts the game anew) ", lift(), startAnew();
            if (oneIn(3)) settle();
            if (!oneIn(3)) step(0.05 * pick(12));
            for (BaseUI* other : windows())
                if (other != window() && oneIn(4)) other->closeWin();
            if (!oneIn(100)) continue;
            server->drop();
            pass(6);
        }
        lift();
        pass(8);
        streetState(*server).remove("Called"); // the call to a fight that was refused
        server->delay(Ms(0));
        wait([&] { return inStreet(); });
        if (!window()) open();
    }

    // Checks afterwards --------------------------------------------------------------------------------------------

    std::string purses()
    {
        std::string all;
        for (const char* purse : {"Money", "GameMoney", "ArenaDot"}) all += server->player[purse].toText() + " ";
        return all;
    }
    /// A phone that has just hung takes no touches for about a second, and a refused fight leads back to a new town.
    void awaitTouches()
    {
        ASSERT_TRUE(wait([&] { return main->root()->touchable() && !main->_mask; }));
    }
    /// Closes the window's boxes by their buttons or by a touch outside, and with isAll the window itself.
    void close(bool isAll)
    {
        for (int i = 0; i < 40 && window(); ++i) {
            awaitTouches();
            for (BaseUI* other : windows()) // a press below may open one, too
                if (other != window()) other->closeWin();
            auto boxes = shown<Container>(window());
            std::erase_if(boxes, [](const auto& box) { return !box->child("_bg") || !box->child("_bg")->visible(); });
            auto ways = shown<Node>(boxes.empty() ? window() : boxes.back().get());
            std::erase_if(ways, [&](const auto& node) {
                bool isBack = isAll || !boxes.empty() || node->name().starts_with("backBt"); // leaves a page
                return !isBack || !closes(node) || !isFree(node);
            });
            if (!isAll && boxes.empty() && ways.empty()) return;
            if (ways.empty() && !boxes.empty() && i % 3) { // a prize has to be taken first
                auto all = shown<Node>(boxes.back());
                if (i % 3 == 1) std::erase_if(all, [](const auto& node) { return !dynamic_cast<Button*>(node.get()); });
                pressOneOf(std::move(all));
            } else {
                tapAt(ways.empty() ? onStage({850, 476}) : middleOf(ways.back()));
            }
            pass(0.6);
        }
        if (window()) look("walk"), ADD_FAILURE() << "it can't be closed";
    }
    Seen atRest()
    {
        for (const auto& list : shown<List>(window())) {
            list->scrollTo(0, 0);
            if (list->selectionKey && list->selectedIndex() < 0) list->setSelectedIndex(0); // it was sold
        }
        pass(6); // until all talk has ended
        for (const auto& button : shown<Button>(window())) EXPECT_EQ(button->alpha(), 1) << button->name();
        return seenIn(window());
    }
    /// Opens the window again with the same tabs and rows.
    void openAnew()
    {
        std::vector<std::string> tabs;
        std::vector<int> rows;
        for (const auto& tab : shown<ToggleButton>(window()))
            if (tab->isSelected()) tabs.push_back(tab->name());
        for (const auto& list : shown<List>(window())) rows.push_back(list->selectedIndex());
        close(true);
        open();
        pass(kAnswers); // some tabs come with them
        for (const std::string& name : tabs)
            for (const auto& tab : shown<ToggleButton>(window()))
                for (int taps = 0; taps < 3 && tab->name() == name && !tab->isSelected(); ++taps)
                    awaitTouches(), tapAt(middleOf(tab)), pass(0.5); // the first may come too soon
        pass(kAnswers);
        size_t next = 0;
        for (const auto& list : shown<List>(window()))
            if (int row = next < rows.size() ? rows[next++] : -1;
                list->collection() && row < list->collection()->size())
                list->setSelectedIndex(row);
    }
    void visit(const char* layout)
    {
        _layout = layout;
        _habit = kHabits.count(layout) ? kHabits.at(layout) : Habit{};
        _log.clear();
        open();
        walk();
        std::string had = purses();
        pass(5);
        EXPECT_EQ(purses(), had) << "nothing was pressed";
        expectPeace();
        EXPECT_EQ(Common::money, server->player["Money"].toInt());
        EXPECT_EQ(Common::gameMoney, server->player["GameMoney"].toInt());
        close(false);
        if (!window()) return;
        auto seen = atRest();
        if (_habit.isKept) {
            server->drop(); // so that everything is read again
            pass(4);
            expectSame(seen, atRest());
        }
        if (_habit.isFound) {
            openAnew();
            expectSame(seen, atRest());
        }
        close(true);
    }

    const char* _layout = "";
    Habit _habit;
    std::string _log;
};

TEST_P(AnyWindow, showsTheTrueState)
{
    static constexpr std::string_view kNotAlone[] = {"TipBox",  "Guide", "Helper",       "DoubleHit",
                                                     "Setting", "First", "Becomestrong", "BattleReport"};
    std::vector<std::string_view> layouts;
    for (const WindowRow& row : windowRows())
        if (row.closeOrder && !std::ranges::count(kNotAlone, row.layout)) layouts.push_back(row.layout);
    std::ranges::sort(layouts);
    if (const char* only = getenv("WINDOW")) layouts = {only};
    enterRich();
    for (int i = 0; i < kInARow && !HasFailure(); ++i) {
        const char* layout = layouts[size_t(GetParam() * kInARow + i) % layouts.size()].data();
        SCOPED_TRACE(layout);
        visit(layout);
        if (HasFailure()) ADD_FAILURE() << _log;
    }
}

INSTANTIATE_TEST_SUITE_P(, AnyWindow, testing::Range(0, players("WALKS", kInARow)));
