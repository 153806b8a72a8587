/*
 * Checks that following a link to a window that is already open brings that window to the top on
 * the same page as a fresh opening would show. Each link runs twice: first with its target closed,
 * to record the visible boxes, then with the target at the bottom of the stack. Window order and
 * boxes are compared afterwards. A second test checks that a running lesson keeps the order
 * unchanged.
 */
#include "city/TownTest.h"
#include "data/TaskSort.h"
#include "server/State.h"
#include "windows/adventure/Rank.h"
#include "windows/bonus/Force.h"
#include "windows/goals/BeComeStrong.h"
#include "windows/goals/Daily.h"
#include "windows/goals/Guide.h"
#include "windows/goals/Helper.h"
#include "windows/goods/Bag.h"
#include "windows/goods/MoneyTree.h"
#include "windows/heroes/role/Role.h"

#include <set>

/// The player follows links to windows that are open already, below others.
class Links : public TownTest
{
protected:
    void choose(const char* list, const Value& row)
    {
        // The list is cut down to this one row, so index 0 surely selects it, and selecting it
        // follows the link.
        static_cast<List*>(find(list))->setItems(Value::list({row}));
        static_cast<List*>(find(list))->setSelectedIndex(0);
    }
    /// The open windows, from bottom to top.
    static std::vector<std::string> windows()
    {
        std::vector<std::string> all;
        for (int i = 0; i < Common::gameMain->root()->count(); ++i)
            if (const WindowRow* row = windowRow(Common::gameMain->root()->childAt(i)->name()); row && row->closeOrder)
                all.push_back(row->layout);
        return all;
    }
    /// The names of all visible boxes of a window.
    static std::set<std::string> page(Container* window)
    {
        std::set<std::string> all;
        // A hidden box is skipped with everything inside it, so two pages of one window differ by
        // the boxes they show. Names that occur twice count once.
        for (int i = 0; i < window->count(); ++i)
            if (auto* box = dynamic_cast<Container*>(window->childAt(i)); box && box->visible())
                all.insert(box->name()), all.merge(page(box));
        return all;
    }
    // The layout must have a row, as the result of the lookup isn't checked here.
    static BaseUI* window(const std::string& layout) { return windowRow(layout)->slot->window(); }
};

TEST_F(Links, leadToTheSamePageWhetherItsWindowIsOpenOrNot)
{
    const struct {
        const char* target;
        std::function<void()> open, press;
        bool stays = true; ///< the window with the link
    } links[] = {
        {"Raid", [] { openGuideWindow(Guide::TIP_TYPE_GOLD); },
         [this] {
             choose("list_guideList", Value::record({{"Type", GuideType::TYPE_5_RAID_GOLD}, {"IsOpen", true}}));
         },
         false},
        {"Role", [] { openHelperWindow(2); },
         [this] {
             choose("helpLisht", Value::record({{"BackGroundId", 27}}));
         }},
        {"Role", openDailyWindow,
         [this] {
             choose("dailyList", Value::record({{"TaskId", 1}, {"TaskSortId", TaskSort::ID_4_Intensify}}));
         }},
        {"MoneyTree", [] { openBagWindow(); }, [this] { tap("addGameMoney"); }},
        {"MoneyTree", [] { openRoleWindow(); }, [this] { tap("btn_addGameMoney"); }},
        {"Skill", openbecomestrongWindow, [this] { tap("gotoSkillBt"); }},
        {"Arena", openForceWindow, [] { window("Force")->pressControl("gotoPvpShopBt"); }, false},
    };
    enterTown();
    for (const auto& link : links) {
        SCOPED_TRACE(link.target);
        open(link.open);
        open(link.press);
        // This has to stop the test, because the next line reads the target's window.
        ASSERT_EQ(windows().back(), link.target);
        auto shown = page(window(link.target));
        main->closeAllWinodws();

        open([&] { openWindow(link.target, {1}); });
        open(openRankWindow);
        Common::isLockUI = false; // as after any window that was open in between
        open(link.open);
        std::vector<std::string> expected = windows();
        // The target was opened first, so it is the first entry and has to move to the end:
        // target, Rank, source becomes Rank, source, target. If the source closes itself, it is
        // the last entry at this point and goes too, which leaves Rank, target.
        expected.erase(expected.begin());
        if (!link.stays) expected.pop_back();
        expected.emplace_back(link.target);
        open(link.press);
        EXPECT_EQ(windows(), expected);
        EXPECT_EQ(page(window(link.target)), shown);
        look(std::string("link-") + link.target);
        main->closeAllWinodws();
    }
}

TEST_F(Links, leaveALessonAlone)
{
    enterTown();
    open(openMoneyTreeWindow);
    open([] { openBagWindow(); });
    // With a lesson running, the tap must not raise the money tree from below the bag. Once both
    // values are 0 again, the same tap does.
    Common::newGuideSortId = Common::step = 1;
    tap("addGameMoney");
    EXPECT_EQ(windows().back(), "Bag");
    Common::newGuideSortId = Common::step = 0;
    tap("addGameMoney");
    EXPECT_EQ(windows().back(), "MoneyTree");
}
