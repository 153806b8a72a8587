/*
 * Drives the pet window and the pet store against the test server, and checks both what is shown
 * and which requests are sent. A test enters the town, opens a window, and then presses buttons or
 * pushes messages as the server would. The strings from asked() are compared exactly, so earlier
 * requests are cleared first where they would mix in. The steps between presses give boxes time to
 * open, and touchBeside closes them again.
 */
#include "BonusTest.h"

#include "kit/Boxes.h"
#include "server/State.h"
#include "windows/bonus/Pet.h"
#include "windows/bonus/PetStore.h"

namespace
{

class Pets : public BonusTest
{
protected:
    List& heads() { return *static_cast<List*>(find("list_petHeadList")); }
    // A full touch near the corner of the stage, outside the boxes, which closes the one that is
    // open.
    void touchBeside()
    {
        touch(TouchPhase::Began, onStage({5, 5}));
        touch(TouchPhase::Ended, onStage({5, 5}));
    }
};

} // namespace

TEST_F(Pets, areUpgradedAndFollowTheLeader)
{
    enterTown();
    open([] { openPetWindow(); });
    look("pet");
    EXPECT_EQ(text("lbl_petName"), "小火");
    press("btn_petLvUp");
    step(0.4);
    look("pet-upgrade");
    server->clearRequests();
    int rises = 0;
    // Stops as soon as the label leaves Lv.4. The limit of five presses lets the next check fail
    // instead of looping forever if the level doesn't rise.
    for (; text("lbl_petLvBefor") == "Lv.4" && rises < 5; ++rises) press("btn_petLvUpBt");
    EXPECT_EQ(text("lbl_petLvAfter"), "Lv.6");
    step(0.8);
    look("pet-up");
    touchBeside();
    step(0.4);

    tap(heads().row(1));
    EXPECT_EQ(text("lbl_petName"), "玉兔");
    press("btn_petOrderGoods");
    step(0.4);
    look("pet-advance");
    server->clearRequests();
    press("btn_petAdvancedBt"); // one of the materials is missing
    EXPECT_EQ(asked(138), "13900 43|3; ");
    step(0.8);
    touchBeside();
    step(0.4);
    press("btn_petFightBt");
    EXPECT_EQ(asked(138), "13806 92; ");
    // Sending the pet to fight takes one request of the pet window and none of the 106 group.
    EXPECT_EQ(asked(106), "");

    tap(heads().row(2)); // not owned
    settle();
    answer("enterBt1");
    EXPECT_FALSE(Common::petWin);
    EXPECT_TRUE(Common::petStoreWin);
}

TEST_F(Pets, theFirstOneFollowsTheLeaderAtOnce)
{
    constexpr int kRabbit = 3002;
    server->player.set("Pets", Value::list());
    enterTown();
    EXPECT_FALSE(city()._myPet);
    gain(*server, Value::record({{"goods", kRabbit}}));
    settle();
    EXPECT_TRUE(city()._myPet);
}

/// Their ids may also be in the table, which has a row for each kind.
TEST_F(Pets, changeWhileTheWindowIsOpen)
{
    // Only kind 5 gets Status 1, the others 0.
    auto pet = [](int id, int kind, int lv) {
        return Value::record({{"Id", id}, {"PetSortId", kind}, {"Lv", lv}, {"Rank", 1}, {"Status", int(kind == 5)}});
    };
    enterTown();
    // Has to be in place before the window opens, which starts with this list.
    server->reply(13800, Value::list({pet(21, 5, 1)}));
    open([] { openPetWindow(); });
    push(13805, Value::list({pet(21, 5, 2), pet(31, 3, 1)})); // the second one is new
    EXPECT_EQ(text("lbl_petLvNum"), "2");
    std::string missing;
    for (const Value& row : heads().collection()->list())
        if (row["isNotActivated"].toBool()) missing += row["PetSortId"].toText();
    // Kinds 5 and 3 are owned by now, so 1, 2 and 4 are left, in the order of the list.
    EXPECT_EQ(missing, "124");

    Value resting = pet(21, 5, 2);
    // A record without Status has to count as resting, although the same pet had Status 1 before.
    // The button to fight then appears.
    resting.remove("Status"); // some servers leave out zeros
    EXPECT_FALSE(isShown("btn_petFightBt"));
    push(13805, Value::list({resting}));
    EXPECT_TRUE(isShown("btn_petFightBt"));
}

TEST_F(Pets, openNoBoxThatIsNoLongerWanted)
{
    enterTown();
    open([] { openPetWindow(); });
    auto isShown = [](const char* box) { return isOpen(Common::petWin->control<Container>(box)); };
    // Both buttons are pressed before the first answer is in, so the answer for the upgrade box
    // comes when the other box is wanted.
    server->delay(Ms(400));
    press("btn_petLvUp");
    press("btn_petOrderGoods");
    step(1);
    EXPECT_TRUE(isShown("container_petAdvancedBox"));
    EXPECT_FALSE(isShown("container_petLvUpBox")) << "the other one was pressed since";
    touchBeside();
    step(0.5);
    press("btn_petLvUp");
    step(1);
    press("btn_petLvUpBt");
    // With 400 ms for each answer, the new level is there after 0.4 s and the next costs after 0.8
    // s. Closing the box at 0.6 s falls between the two, and the late costs must not open it
    // again.
    step(0.6); // the level has risen, and the costs of the next one are requested
    touchBeside();
    step(1);
    EXPECT_FALSE(isShown("container_petLvUpBox")) << "it was closed since";
}

TEST_F(Pets, areRaisedOnlyAtThePriceThatIsShown)
{
    enterTown();
    Common::vipLv = 5; // may also pay with crystals
    open([] { openPetWindow(); });
    press("btn_petLvUp");
    step(0.4);
    server->clearRequests();
    server->delay(Ms(400));
    press("btn_petLvUpBt");
    press("btn_petLvUpMoney");
    step(0.5); // the level has risen, and the next price is on its way
    press("btn_petLvUpMoney");
    step(0.5);
    // Of the three presses only the first leads to an upgrade. The second comes while that one is
    // under way, the third while the request 13801 for the next price is unanswered.
    EXPECT_EQ(asked(138), "13802 91|0; 13801 91; ");
}

TEST_F(Pets, areFoundInTheCatalogue)
{
    enterTown();
    open([] { openPetStoreWindow(); });
    look("petstore");
    auto& list = *static_cast<List*>(find("list_petStoreShow"));
    auto part = [&](int row, const char* name) { return static_cast<Container*>(list.row(row))->child(name); };
    tap(part(0, "petInfo"));
    step(0.4);
    look("petstore-info");
    press("btn_closeBt");
    step(0.4);
    tap("rightBt");
    step(0.6);
    look("petstore-right");
    EXPECT_EQ(list.scrollX(), list.maxScrollX());
    tap(part(3, "getBt"));
    settle();
    answer("closeBt");
    // Rows count from 0, so pet 4 is in row 3.
    push(13701, 4);
    EXPECT_TRUE((*list.collection())[3]["IsBuy"].toBool());
    EXPECT_EQ(Common::petStoreWin->getUiButton("buttonItem"), find("enterBt1")) << "where the guide points";
    answer("enterBt1");
    EXPECT_TRUE(Common::petWin);
}

TEST_F(Pets, missingMaterialsLeadToWaysToGetThem)
{
    enterTown();
    open([] { openPetWindow(); });
    auto goods = [&](int id, int owned) {
        Value record = server->goods(id);
        record.set("NeedNum", 2);
        if (owned) record.set("NowNum", owned); // some servers leave out what is 0
        return record;
    };
    // A level needs 2 of goods 43 and 100 gold, and goods are checked first. With 1 and 0 both are
    // short, but only the goods are asked for; 2 and 99 lack one gold; 2 and 100 are just enough.
    const struct {
        int food, gold;
        const char* asked;
    } levels[] = {{1, 0, "13900 43|3; "}, {2, 99, "13901; "}, {2, 100, "13802 91|0; "}};
    // The last case does send the upgrade. It is answered with -1 instead of a new level.
    server->reply(13802, -1);
    for (const auto& [food, gold, expected] : levels) {
        server->reply(13801, Value::record({{"PetId", 91}, {"NeedGameMoney", 100}, {"GoodsInfo", goods(43, food)}}));
        press("btn_petLvUp");
        Common::gameMoney = gold;
        server->clearRequests();
        press("btn_petLvUpBt");
        EXPECT_EQ(asked(138), expected);
        step(0.8); // a box that comes stays under a tapping finger
        touchBeside();
        step(0.4);
    }
    // Each of the three needs 2. Goods 42 are complete, 41 and 43 are missing, and the request
    // names 43.
    server->reply(13803, Value::record({{"PetId", 91},
                                        {"NextRank", 2},
                                        {"GoodsList", Value::list({goods(41, 0), goods(42, 2), goods(43, 0)})}}));
    press("btn_petOrderGoods");
    server->clearRequests();
    press("btn_petAdvancedBt");
    EXPECT_EQ(asked(138), "13900 43|3; ") << "the last one that is missing";
}
