/*
 * Builds one window out of the shared interface helpers and drives it with touches, pushed
 * messages and passing time. The callbacks of Trial append words to `log`, and take() returns and
 * empties it, so a check sees just what happened since the one before. The first test walks
 * through the controls and the guide in one long session, where later steps rely on the window
 * that earlier ones left. The second buys something whose price has to be asked from the server
 * first.
 */
#include "childclass/GalleryClass.h"
#include "data/NewGuideSort.h"
#include "game/ControllerTest.h"
#include "game/CountingGuide.h"
#include "kit/Boxes.h"
#include "kit/CountPicker.h"
#include "kit/Extras.h"
#include "kit/Goods.h"
#include "kit/GuideRows.h"
#include "kit/Heroes.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Pictures.h"
#include "kit/Rows.h"
#include "kit/Texts.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"
#include "windows/goals/Guide.h"
#include "windows/goals/NewGuide.h"
#include "windows/TipBox.h"

#include <fmt/format.h>

/// A window that uses most of the kit, with the layout that has one control of each type.
struct Trial : GalleryClass {
    void initialize() override
    {
        _tabs = {{1, _tabBt1}, {2, _tabBt2}};
        _tabs.choose(1);
        Value cells = Value::list();
        // The level runs through 10, 20, 30 and 0, because i % 4 * 10 is evaluated from left to
        // right.
        for (int i = 1; i <= 30; ++i)
            cells.push(Value::record({{"Pic", "material_1"}, {"Num", i}, {"Rank", 1}, {"StrengthenLv", i % 4 * 10}}));
        _list->setRow<GoodsListItem_Bag>();
        _list->setLayout(ListLayout::tiledRows(12, 12, 8));
        _list->setItems(cells);
        onRow(_list, this, [this](const Value& row) { log += fmt::format("row{} ", row["Num"].toInt()); });
        showBalances(this, {.gold = _titleLab, .moreGold = _sparkMc});
        _count.start(this, {_inputTxt, _gemImg, nullptr}, [this](int count) {
            showNumber(_digits, count * 1500, {"num", this, Align::Right, 120});
        });
        _count.reset(20);
        showBar(_bar, 256, 30, 40);
        showLongText(_scroll, "一段很长的文字，要滚动才能看完。<br />第二段也很长，还要继续滚动。", {.size = 14});
        _time.start(_textLab, 65, [this] { log += "over "; });
        // A row is found by its full name or, as with "cell_", by a prefix. The number behind the
        // prefix is passed to both functions: "cell_4" points at row 4 and logs "guided4".
        setGuideRows(this, {{"okBt", [this] { press(0); }},
                            {"cell_", [this](int id) { log += fmt::format("guided{} ", id); },
                             [this](int id) { return _list->row(id); }}});
        keepOutfitsLoaded(this, [this] { showOutfit(_group, 3, 2, {40, 60}); });
    }
    void press(int) override { log += "press "; }
    void choose(int tab) override
    {
        // Tabs::choose returns false for the tab that is already open, so a repeated tap logs
        // nothing.
        if (_tabs.choose(tab)) log += fmt::format("tab{} ", tab);
    }
    std::string take() { return std::exchange(log, ""); }

    std::string log;
    Tabs _tabs;
    CountPicker _count;
    Countdown _time;
};

TEST_F(ControllerTest, aWindowCanUseTheWholeKit)
{
    enterGame();
    auto window = make<Trial>();
    main->root()->add(window);
    settle();
    step(0.1);
    look("kit");

    tap("tabBt2");
    tap("tabBt2");
    EXPECT_EQ(window->take(), "tab2 ") << "the open tab does nothing";

    tap(window->_list->row(2));
    tap(window->_list->row(2));
    // Rows are counted from 0 but Num starts at 1, so row 2 logs "row3". Unlike a tab, a row
    // reports a second tap as well.
    EXPECT_EQ(window->take(), "row3 row3 ");

    push(20000, Value::record({{"gameMoney", 123456}}));
    // 123456 / 10000 is 12.3456, and the label drops the fraction.
    EXPECT_EQ(window->_titleLab->text(), "12万");

    touch(TouchPhase::Began, find("gemImg")->toScreen({10, 10}));
    step(0.3);
    touch(TouchPhase::Ended, find("gemImg")->toScreen({10, 10}));
    // The count at the moment of release is kept, because a repeat that went on after it would
    // show in the comparison 0.3 seconds later.
    int held = window->_count.count();
    EXPECT_GE(held, 4) << "a held button repeats";
    step(0.3);
    EXPECT_EQ(window->_count.count(), held);

    // The countdown began at 65 seconds, which is 00:01:05. The last digit depends on how much
    // time the steps above took, so it is left out.
    EXPECT_EQ(window->_textLab->text().substr(0, 7), "00:01:0");
    step(65);
    EXPECT_EQ(window->take(), "over ");

    auto* gem = static_cast<MyImage*>(find("gemImg"));
    Rect place = gem->bounds(window);
    showPicture(gem, window->selectResArrByName("spark")[0]);
    // The new picture may have another width, so the middle is compared and not the left edge.
    EXPECT_NEAR(gem->bounds(window).x + gem->width() / 2, place.x + place.width / 2, 1);

    RoleRender& actors = *Common::gpuStage->roleRender;
    int actorsBefore = actors._roleSprite->count(), looks = getTextureNum();
    showEffectInRole("spark", 50, 50, window);
    EXPECT_EQ(actors._roleSprite->count(), actorsBefore + 1);
    step(1.2);
    EXPECT_EQ(actors._roleSprite->count(), actorsBefore);
    // Of these four names only "3_9" and "5_9" may raise the number; "1_9" and "101" are put in as
    // well to show that they don't count.
    for (const char* look : {"3_9", "5_9", "1_9", "101"}) actors._resTextureContainer[look] = gem->texture();
    EXPECT_EQ(getTextureNum(), looks + 2) << "of the classes 2 to 5";

    // A box deep in the window closes only at a touch outside of it.
    Container* box = window->_group;
    openBox(box);
    step(1);
    look("kit-box");
    tap(find("gemImg"));
    EXPECT_EQ(box->alpha(), 1);
    touch(TouchPhase::Began, {5, 5});
    touch(TouchPhase::Ended, {5, 5});
    // Closing takes a moment, so visibility is checked after 0.4 seconds, while the alpha above is
    // checked right after the tap inside.
    step(0.4);
    EXPECT_FALSE(box->visible());

    auto guide = make<CountingGuide>();
    main->root()->add(guide);
    Common::newGuideWin.set(guide);
    Common::newGuideSortId = NewGuideSort::Card;
    Common::step = 3;
    // Returns what the window logged, followed by the guide's step count. "press 1" therefore
    // means that the action ran and the guide advanced, and a bare "1" that neither happened.
    auto press = [&](Point at) {
        Touch touch{.point = at};
        window->guideProcess(&touch);
        return window->take() + std::to_string(guide->steps);
    };
    ASSERT_TRUE(window->getUiButton("_okBt"));
    EXPECT_EQ(press(guide->finger), "press 1");
    EXPECT_EQ(press({1, 1}), "1") << "beside it";
    // Asking for the button also moves the guide's finger to it, and the next press uses that
    // place.
    window->getUiButton("cell_4");
    EXPECT_EQ(press(guide->finger), "guided4 2");
    find("box")->setVisible(false);
    EXPECT_FALSE(window->getUiButton("okBt")) << "hidden";
    // These values are global and would outlast the window.
    Common::newGuideSortId = Common::step = 0;
    guide->closeWin();
    window->closeWin();
}

TEST_F(ControllerTest, aPriceFromTheServerIsConfirmedAndPaidOnce)
{
    enterGame();
    // The limit for the cases below: 20 can be paid, and 51 is too much by one.
    Common::money = 50;
    auto window = make<Trial>();
    main->root()->add(window);
    settle();
    auto buy = [&](int price, int answer) {
        server->clearRequests();
        // The code is answered twice in a purchase, first with the price and then with the result.
        // The second reply must be set before the question is confirmed, since confirming sends
        // the payment.
        server->reply(10806, price);
        buyAtPrice(window, nullptr, 10806, {2}, "是否花费{0}晶石？",
                   [=](const Value& status) { window->log += "bought" + status.toText() + " "; });
        settle();
        server->reply(10806, answer);
        // Without a valid price, or without enough money, there is no question to confirm.
        if (Common::tipBoxWin) tap("enterBt1");
        settle();
        std::string sent;
        for (const Request& request : server->requests())
            if (request.code == 10806) sent += request.text() + "; ";
        return sent + window->take();
    };
    // In the request, 1 asks for the price and 0 pays.
    EXPECT_EQ(buy(20, 0), "10806 2|1; 10806 2|0; bought0 ");
    EXPECT_EQ(buy(20, -1), "10806 2|1; 10806 2|0; ") << "refused";
    EXPECT_EQ(buy(-1, 0), "10806 2|1; ") << "no price";
    EXPECT_EQ(buy(51, 0), "10806 2|1; ") << "too expensive";
    EXPECT_TRUE(Common::guideWin);

    // The question closes together with its window.
    Common::guideWin.window()->closeWin();
    // The callback fails the test if closing the window is taken for a yes.
    confirm(window, "?", [&] { ADD_FAILURE(); });
    settle();
    window->closeWin();
    settle();
    EXPECT_FALSE(Common::tipBoxWin);
}
