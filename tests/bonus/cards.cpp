/*
 * Checks the card album and its window against a test server. canEquip is tried alone; the other
 * tests open the window in the town, tap, and compare the requests sent or what is shown. asked()
 * also clears the requests, so the next comparison starts afresh. Delayed and refused replies show
 * that the window neither sends twice nor lets a late answer disturb what the player has opened
 * since.
 */
#include "BonusTest.h"

#include "platform/ui/Button.h"
#include "server/State.h"
#include "windows/bonus/Card.h"
#include "windows/bonus/CardAlbum.h"
#include "windows/goals/Guide.h"
#include "windows/TipBox.h"

namespace
{

class Cards : public BonusTest
{
protected:
    List& grid() { return *static_cast<List*>(find("cardList")); }
    void choose(const std::string& name)
    {
        // The grid scrolls to the row first, so that the tap finds it in view, and the steps let
        // the panel finish before the caller goes on. The first card with the name wins.
        for (int i = 0; i < grid().collection()->size(); ++i)
            if ((*grid().collection())[i]["CardName"].toText() == name) {
                grid().setScrollY(grid().row(i)->y());
                step(0.1);
                tap(grid().row(i));
                settle();
                step(0.4);
                return;
            }
        ADD_FAILURE() << "no card " << name;
    }
};

} // namespace

TEST(CardAlbum, tellsWhetherACardCanBeEquipped)
{
    auto card = [](int effect, int position) { return Value::record({{"EffId", effect}, {"Position", position}}); };
    // The same property outweighs a full album: effect 4 gives SameProperty even with 2 slots,
    // both taken. Effect 7 is free, since its equal lies in the fifth place.
    const struct {
        int effect, position, slots;
        Equip answer;
    } cases[] = {{3, 0, 3, Equip::Free},         {3, 0, 2, Equip::Full},         {4, 0, 2, Equip::SameProperty},
                 {4, 0, 9, Equip::SameProperty}, {3, 1, 9, Equip::SameProperty}, {7, 0, 3, Equip::Free}};
    Value album = Value::list({card(4, 1), card(1, 4), card(7, 5)}); // cards after the fourth place don't count
    for (const auto& [effect, position, slots, answer] : cases)
        EXPECT_EQ(canEquip(album, card(effect, position), slots), answer) << effect << " of " << slots;
}

TEST_F(Cards, areUpgradedAndEquipped)
{
    enterTown();
    open([] { openCardWindow(); });
    look("cards");
    EXPECT_EQ(grid().collection()->size(), 12);
    choose("青泥怪");
    look("card");
    server->clearRequests();
    tap("cardLvUpBt");
    tap("cardLvUpBt"); // only one upgrade for each selection
    step(0.3);
    look("card-exp");
    step(0.3);
    settle();
    for (int i = 0; i < 4; ++i) {
        step(0.15);
        look("card-up" + std::to_string(i));
    }
    EXPECT_EQ(asked(118), "11804 1; ");
    press("backBt2");
    step(0.4);

    // The equipped card with the same property is replaced.
    choose("云伯");
    press("equipBt");
    step(0.4);
    look("card-same");
    // Nothing has been sent yet. The grid now offers 2 cards, and choosing one of them makes the
    // swap: 808 goes in for 801.
    EXPECT_EQ(asked(118), "");
    EXPECT_EQ(grid().collection()->size(), 2);
    choose("青泥怪");
    EXPECT_EQ(asked(118), "11807 808|801; ");
    EXPECT_EQ((*grid().collection())[1]["CardName"].toText(), "云伯");

    // Holds back the reply to 11800, so that the card is chosen before the list of all cards has
    // come. The choice must not send an 11807.
    server->delay(400ms);
    tap("allCardBt");
    tap("equippedBt");
    choose("云伯");
    server->delay(0ms);
    EXPECT_EQ(asked(118), "11800; ") << "the tab for all cards has ended the replacement";
    press("backBt2");
    step(0.4);

    press("allCardBt");
    choose("山猪");
    press("equipBt");
    EXPECT_EQ(asked(118), "11800; ") << "no place is left";
    press("backBt2");
    step(0.4);
    choose("柳三"); // the player doesn't have it
    EXPECT_TRUE(Common::guideWin);
    step(0.3);
    look("card-missing");
}

TEST_F(Cards, keepTheirExperienceIfAnUpgradeIsRefused)
{
    enterTown();
    open([] { openCardWindow(); });
    choose("青泥怪");
    std::string stored = text("cardAddExp");
    EXPECT_NE(stored, "0");
    server->reply(11804, -2);
    server->clearRequests();
    for (int tries = 1; tries <= 2; ++tries) {
        tap("cardLvUpBt");
        step(0.6);
        settle();
        EXPECT_EQ(text("cardAddExp"), stored);
        // The second request shows that a refusal frees the button again; otherwise the guard
        // against double taps would keep the count at 1.
        EXPECT_EQ(timesAsked(11804), tries);
    }
}

TEST_F(Cards, areEquippedOnce)
{
    featureState(*server, "Cards")[0].set("Position", 0);
    enterTown();
    open([] { openCardWindow(); });
    choose("青泥怪");
    server->clearRequests();
    Common::cardWin->equipCard();
    Common::cardWin->equipCard(); // before the answer has arrived
    settle();
    EXPECT_EQ(asked(118), "11807 801|0; ");
    press("removeBt");
    EXPECT_EQ(asked(118), "11809 801; ");
    press("equipBt");
    tapAgain();
    EXPECT_EQ(asked(118), "11807 801|0; ") << "quick taps don't count";
    push(11808, Value::record({{"EffList", Value::list({Value::record({{"EffName", "物攻"}, {"EffNum", 30}})})}}));
    EXPECT_EQ(text("cardEff1") + text("cardAdd1"), "物攻+30");

    // A copy, so that the server's own card keeps its Position.
    Value removed = featureState(*server, "Cards")[0].copy();
    removed.remove("Position"); // some servers leave out zeros
    EXPECT_TRUE(isShown("removeBt"));
    push(11808, Value::record({{"CardList", Value::list({removed})}}));
    EXPECT_TRUE(isShown("equipBt"));
}

TEST_F(Cards, dontOpenAClosedPanelAgain)
{
    enterTown();
    open([] { openCardWindow(); });
    server->delay(2s);
    tap("takeCardBt");
    step(0.4);
    tap("backBt3");
    step(0.4);
    choose("青泥怪");
    EXPECT_TRUE(isShown("cardRightBox2"));
    // At least 0.4 + 0.4 + 0.5 + 1.5 = 2.8 s have now passed since the tap, more than the delay of
    // 2 s, so the answer meets a closed panel.
    step(1.5);
    settle();
    EXPECT_TRUE(isShown("cardRightBox2")) << "the players to ask have arrived";
    EXPECT_FALSE(isShown("cardRightBox3"));
}

TEST_F(Cards, areRequestedFromOtherPlayers)
{
    server->habits = {};
    enterTown();
    open([] { openCardWindow(1); });
    step(0.5);
    look("card-ask");
    auto& players = *static_cast<List*>(find("cardRightList"));
    ASSERT_EQ(players.collection()->size(), 5);
    server->clearRequests();
    auto* row = static_cast<Container*>(players.row(0));
    tap(row->child("askBt"));
    tap(row->child("askBt"));
    settle();
    EXPECT_EQ(asked(118), "11803 " + (*players.collection())[0]["Id"].toText() + "; ");
    press("refreshBt"); // too early, so it costs crystals
    answer("enterBt1");
    EXPECT_EQ(asked(118), "11805 1|0; 11805 0|0; ");
    row = static_cast<Container*>(players.row(0));
    EXPECT_TRUE(static_cast<Button*>(row->child("askBt"))->isEnabled());
    step(10);
    settle();
    look("card-came");
    for (int status : {-1, 0}) {
        server->reply(11805, status);
        press("refreshBt");
        // Only the refusal, -1, forbids the question. With 0 the condition is false anyway, as a
        // question may then be open.
        EXPECT_FALSE(Common::tipBoxWin && status < 0) << "a refusal isn't a price";
    }
}

TEST_F(Cards, areAskedForFreeIfTheQuestionIsAnsweredLate)
{
    enterTown();
    open([] { openCardWindow(1); });
    int crystals = Common::money;
    press("refreshBt");
    // Half an hour passes while the question is open. By the time of the answer the refresh is
    // free, so the crystals must stay as they were.
    Clock::step(30 * 60e3);
    step(2);
    answer("enterBt1");
    EXPECT_EQ(Common::money, crystals);
}
