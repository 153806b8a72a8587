// Answers that are late, refuse, or belong to another hero or item.
#include "data/Team.h"
#include "heroes/HeroesTest.h"
#include "server/State.h"
#include "windows/goals/Guide.h"
#include "windows/heroes/DoubleHit.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/TipBox.h"

// Taps through the hero, gem, skill and combo windows while a scripted server answers late,
// refuses, or speaks of another hero or item, then checks what is shown and which requests went
// out. A test sets the coming answer with reply, where an empty Value() leaves the request
// unanswered, and can deliver the message itself later with push. Where two actions must overlap,
// the server gets a delay and the controls are tapped without settling between them. Reading the
// sent requests also clears them, so a check sees only what came after the last clearing. Points,
// crystals and open boxes are read from the shared Common state.
class HeroAnswers : public HeroesTest
{
protected:
    // Drops the requests that opening the window caused, so a later check of sent requests counts
    // only what the test itself triggers.
    void openRole()
    {
        enterTown();
        openRoleWindow();
        settle();
        server->clearRequests();
    }
    List& gems() { return *static_cast<List*>(find("list_allStoneList")); }
    void putGem(const char* slot) ///< the first one that is offered
    {
        press(slot);
        // The gem is tapped without settling, unlike the slot. With a server delay, the request
        // for the gem can therefore still be unanswered when this returns.
        tap(gems().row(0));
        step(0.4);
    }
    // The body of a skill message with a single skill in its list. RefreshTimer 75 is the
    // countdown that the window shows as 01:15. Tests that care only about the points pass 0 for
    // id and level.
    static Value skills(int points, int id, int lv)
    {
        return Value::record({{"NowSp", points},
                              {"RefreshTimer", 75},
                              {"SkillList", Value::list({Value::record({{"SkillId", id}, {"Lv", lv}})})}});
    }
};

TEST_F(HeroAnswers, aClosedBoxStaysClosed)
{
    openRole();
    // Naming std::tuple in the first element is enough: it fixes the element type, and the second
    // braced row converts to it.
    for (auto [button, code, box] :
         {std::tuple{"btn_goStrengthenBt", 10112, "container_strengthenBox"}, {"btn_recastBt", 10122, "recastBox"}}) {
        // With no answer, the press returns while the box still waits for its data. If the box
        // opened at once, it is closed before the answer is pushed, and that answer must not bring
        // it back.
        server->reply(code, Value());
        press(button);
        if (isShown(box)) press("strengthen_bg");
        push(code, Value::record({{"NeedGameMoney", 5}}));
        EXPECT_EQ(isShown(box), code == 10122) << "only the recasting box opens with its first answer";
        if (!isShown(box)) continue;
        // Reached only by the recasting box, which its first answer has opened. The item is pushed
        // again and the box closed, so the second answer finds a request that no longer counts.
        push(10111, Value::list({static_cast<Container*>(find("weaponImg_1"))->data}));
        press("recast_bg");
        push(code, Value::record({{"NeedGameMoney", 5}}));
        EXPECT_FALSE(isShown(box));
    }
}

TEST_F(HeroAnswers, tappingTheSelectedHeroReloadsHisData)
{
    openRole();
    // The first round selects the second hero, the second one taps him while he is already
    // selected. Both must ask for his data with 10101.
    for (int i = 0; i < 2; ++i) {
        server->clearRequests();
        press("heroHead_2");
        EXPECT_NE(sent(10101, 10101), "");
    }
}

TEST_F(HeroAnswers, theLastHerosItemsCantBeChangedWhileTheNextHeroLoads)
{
    openRole();
    // Both taps below fall within these 400 ms, so the gem button is tapped while the window still
    // holds the first hero's items. The same button must work once the second hero has loaded.
    server->delay(400ms);
    tap("heroHead_2");
    tap("btn_goInsertStone");
    step(1);
    settle();
    EXPECT_FALSE(isShown("container_insertStoneBox")) << "it would show one weapon and set gems in another";
    press("btn_goInsertStone");
    EXPECT_TRUE(isShown("container_insertStoneBox"));
}

/// The last hero's weapon was strengthened, and some servers tell that late.
TEST_F(HeroAnswers, anItemIsShownOnlyForTheHeroWhoWearsIt)
{
    openRole();
    // Taken before the hero changes, since the control of this name holds the next hero's weapon
    // afterwards.
    Value weapon = static_cast<Container*>(find("weaponImg_1"))->data.copy();
    press("heroHead_2");
    std::string his = text("lbl_equipName0");
    push(10111, Value::list({weapon}));
    EXPECT_EQ(text("lbl_equipName0"), his);
    press("btn_goStrengthenBt");
    // 121 is the second hero's weapon. The first hero's weapon is 111 in the other tests, so 111
    // here would mean that the pushed item had replaced his.
    EXPECT_EQ(sent(10112, 10112), "10112 121; ");
}

/// The test's player has borrowed one.
TEST_F(HeroAnswers, anOutfitIsSoldOnlyOnceTheHerosOutfitsAreKnown)
{
    enterTown();
    for (int late : {1500, 8000}) { // ms
        SCOPED_TRACE(late);
        openRoleWindow();
        settle();
        press("heroHead_2");
        server->delay(Ms(late));
        tap("heroHead_1");
        // Leaves 1.2 s before the answer, and the three taps below use 0.9 s of it. With 1500 the
        // wait is 0.3 s, with 8000 it is 6.8 s, so in both rounds the taps come before the hero's
        // outfits are known.
        step(late / 1000.0 - 1.2);
        for (const char* control : {"btn_newClothesBt", "img_clothesImg2", "btn_buyClothesBt"}) {
            tap(control);
            step(0.3);
        }
        step(8);
        settle();
        EXPECT_TRUE(isShown("btn_putOnClothes"));
        // None of the early taps may have led to a purchase, and once the answer is in, the outfit
        // is offered for wearing.
        EXPECT_EQ(timesAsked(10151), 0);
        server->delay(0ms);
        main->closeAllWinodws();
    }
}

TEST_F(HeroAnswers, aHeroWithoutAWeaponHasNothingToRecast)
{
    // The empty EquipList is the point: the window is told to start with recasting, but there is
    // no item whose price could be requested. Only the two requests that load the hero may go out,
    // without a 10122.
    server->reply(10101, Value::record({{"RoleId", 1}, {"BigPic", "rolePic1_1"}, {"EquipList", Value::list()}}));
    enterTown();
    openRoleWindow(1, 0, Role::RECAST);
    settle();
    EXPECT_EQ(sent(10101, 10149), "10101 11; 10102 1|11; ");
}

TEST_F(HeroAnswers, anItemAtItsHighestLevelShowsItInTheOpenBox)
{
    server->reply(10112, Value::record({{"NeedGameMoney", 5}}));
    openRole();
    press("btn_goStrengthenBt");
    Value item = static_cast<Container*>(find("weaponImg_1"))->data;
    for (auto [key, value] : {std::pair{"StrengthenLv", 100}, {"MaxLv", 100}, {"AutoEquipId", 0}}) item.set(key, value);
    push(10111, Value::list({item}));
    // The level 100 has three digits, hence three pictures. The box was opened before the item
    // reached this level, so the count shows that the open box follows the pushed item.
    EXPECT_EQ(static_cast<QuadBatch*>(find("qb_strengthenLv"))->pictureCount(), 3);
}

TEST_F(HeroAnswers, onlyTheItemThatIsShownWithItsPriceIsStrengthened)
{
    openRole();
    Common::vipIsOpenStrengthenTen = true;
    Value weapon = static_cast<Container*>(find("weaponImg_1"))->data;
    press("ringImg_1");
    std::string ring = text("lbl_equipName0");
    push(10111, Value::list({weapon})); // strengthened before the player chose the ring
    EXPECT_EQ(text("lbl_equipName0"), ring);
    press("weaponImg_1");
    // The two taps below follow each other without a step, so the second one meets a box whose
    // data is still 900 ms away.
    server->delay(900ms);
    tap("btn_goStrengthenBt");
    tap("btn_strengthenBt");
    step(2);
    settle();
    EXPECT_EQ(sent(10113, 10113), "") << "the box was still empty";
    // Two taps in a row while the first answer is pending, then a third one in the break box
    // before its data has come. Together they may send one request, 111|0, which the last check
    // counts.
    tap("btn_strengthenBt");
    tap("btn_strengthenBt10");
    step(1.3);
    settle();
    EXPECT_TRUE(isShown("container_equipBreakBox")) << "the weapon has reached its highest level";
    tap("btn_jinjie2");
    step(1.3);
    EXPECT_EQ(sent(10113, 10113), "10113 111|0; ") << "the box didn't show yet what the weapon becomes";
}

TEST_F(HeroAnswers, strengtheningDuringTheWaitCostsCrystals)
{
    // 300 seconds of waiting are shown as 05:00, and the 30 that answers 10116 is the price in
    // crystals. The question must contain both.
    server->reply(10112, Value::record({{"NeedGameMoney", 5}, {"IsStopStrengthen", true}, {"TimeNum", 300}}));
    server->reply(10116, 30);
    openRole();
    press("btn_goStrengthenBt");
    press("btn_strengthenBt");
    for (const char* part : {"30晶石", "剩余 05:00"})
        EXPECT_NE(text("tipsInfo").find(part), std::string::npos) << text("tipsInfo");
    look("strengthen_cool");
    server->reply(10116, -1); // the player can't pay after all; -1 isn't a price
    press("enterBt1");
    EXPECT_FALSE(Common::tipBoxWin);
    // 10116 1 asks for the price and 10116 0 pays it. The range begins at 10113 to prove that the
    // refused payment was not followed by strengthening.
    EXPECT_EQ(sent(10113, 10116), "10116 1; 10116 0; ");
}

TEST_F(HeroAnswers, aNewPreviewEndsThePaidWait)
{
    server->reply(10112, Value::record({{"NeedGameMoney", 5}, {"IsStopStrengthen", true}, {"TimeNum", 300}}));
    server->reply(10116, 30);
    openRole();
    press("btn_goStrengthenBt");
    press("btn_strengthenBt");
    // The payment stays unanswered. The preview pushed next has no IsStopStrengthen, which must be
    // enough to end the wait, so the following press strengthens instead of asking for a price
    // again.
    server->reply(10116, Value());
    press("enterBt1");
    push(10112, Value::record({{"NeedGameMoney", 5}}));
    press("btn_strengthenBt");
    // The expected text is 30 characters long: 9 for each of the two 10116 requests with their
    // separators and 12 for the last one. Whatever is sent after it doesn't matter here.
    EXPECT_EQ(sent(10113, 10116).substr(0, 30), "10116 1; 10116 0; 10113 111|0;");
}

TEST_F(HeroAnswers, theFirstPressAfterTheWaitStrengthens)
{
    featureState(*server, "Cooling").set("End", Clock::unixSeconds() + 400);
    openRole();
    press("btn_goStrengthenBt");
    ASSERT_TRUE(Common::isStopStrengthen);
    // Ends the wait on the server while the client has already noted that strengthening is
    // stopped. The test pushes no message about it, yet the next press must send 10113.
    featureState(*server, "Cooling").set("End", 0);
    press("btn_strengthenBt");
    EXPECT_NE(sent(10113, 10113), "");
}

TEST_F(HeroAnswers, pricesAreRedOnlyWhileThePlayerIsTooPoor)
{
    enterTown();
    const struct {
        const char *window, *way, *price;
    } cases[] = {{"Role", "btn_goStrengthenBt", "lbl_strengthenMoney"},
                 {"Role", "btn_recastBt", "recostNeedGameMoney"},
                 {"Skill", "skill_8", "skillUpGameMoney"}};
    for (const auto& [window, way, price] : cases) {
        change(*server, {{"GameMoney", 1}});
        openWindow(window, {1});
        settle();
        press(way);
        // The colour while the player owns 1 gold is taken as the red one. The box stays open when
        // the gold rises to 900000, so the price must be coloured anew without being reopened.
        unsigned red = static_cast<Label*>(find(price))->format().color;
        change(*server, {{"GameMoney", 900000}});
        settle();
        EXPECT_NE(static_cast<Label*>(find(price))->format().color, red) << price;
        main->closeAllWinodws();
    }
}

TEST_F(HeroAnswers, aRefusedGemLeavesItsSlot)
{
    server->reply(10118, -1);
    openRole();
    press("btn_goInsertStone");
    press("img_addInsertStone1");
    server->clearRequests();
    // A plain tap and settle, since the refusal is what ends this step: the name must leave the
    // slot, and the gem list must be asked for with 10120.
    tap(static_cast<List*>(find("list_allStoneList"))->row(0));
    settle();
    EXPECT_EQ(text("lbl_stoneName1"), "");
    EXPECT_NE(sent(10120, 10120), "") << "the list is requested again";
}

TEST_F(HeroAnswers, aGemIsSetAlsoIfOnlyTheChangedItemComes)
{
    server->reply(10118, Value());
    openRole();
    press("btn_goInsertStone");
    putGem("img_addInsertStone1");
    Value item = static_cast<Container*>(find("weaponImg_1"))->data.copy();
    // The changed item names the same gem that the slot shows. It has to serve as the
    // confirmation, because 10118 itself is never answered in this test.
    item.set("JewelInfo1", Value::record({{"Name", text("lbl_stoneName1")}}));
    push(10111, Value::list({item}));
    step(1);
    EXPECT_FALSE(main->child("busy") && main->child("busy")->visible()) << "nothing else is awaited";
}

TEST_F(HeroAnswers, aGemThatWasTakenOutAddsNothingMore)
{
    openRole();
    press("btn_goInsertStone");
    // The item without the gem, copied before one is set. Pushed later, it plays the item as it is
    // after the gem was taken out.
    Value before = static_cast<Container*>(find("weaponImg_1"))->data.copy();
    putGem("img_addInsertStone1");
    // Makes sure that there is an effect to lose; otherwise the last check would pass even if the
    // gem had never been set.
    ASSERT_NE(text("lbl_stoneEffectNum1"), "");
    server->reply(10119, Value());
    press("img_addInsertStone1");
    push(10111, Value::list({before}));
    push(10119, 1);
    EXPECT_EQ(text("lbl_stoneEffectNum1"), "");
}

TEST_F(HeroAnswers, aSlotThatDoesntExistCantBeEmptied)
{
    // The answer to 10119 is the number of the emptied slot, as the 1 in the test above. There is
    // no slot 9, so the gem in slot 1 has to stay.
    server->reply(10119, 9);
    openRole();
    press("btn_goInsertStone");
    putGem("img_addInsertStone1");
    press("img_addInsertStone1");
    EXPECT_NE(text("lbl_stoneName1"), "");
}

TEST_F(HeroAnswers, aGemThatIsBeingSetStaysWhileTheItemChanges)
{
    server->reply(10118, Value()); // no answer yet
    openRole();
    press("btn_goInsertStone");
    press("img_addInsertStone1");
    tap(static_cast<List*>(find("list_allStoneList"))->row(0));
    settle();
    push(10111, Value::list({static_cast<Container*>(find("weaponImg_1"))->data.copy()})); // for an older request
    EXPECT_NE(text("lbl_stoneName1"), "");
}

TEST_F(HeroAnswers, gemsCanBeSetWhileTheirListIsReloaded)
{
    server->reply(10120, Value::list({Value::record({{"UserBagId", 5}, {"EffId", 1}, {"Rank", 1}})}));
    openRole();
    press("btn_goMakeStone");
    // Moves the only gem from the list into the merging box. That box is then closed and the
    // reloaded list never arrives, so the gem must count as owned again without help from the
    // server.
    press("img_addStone5");
    tap(static_cast<List*>(find("list_allStoneList"))->row(0)); // the only gem
    press("makeStone_bg");
    server->reply(10120, Value());
    press("btn_goInsertStone");
    press("img_addInsertStone1");
    EXPECT_FALSE(Common::guideWin) << "the player has a gem";
}

TEST_F(HeroAnswers, selectedGemsStayAfterAReconnect)
{
    openRole();
    press("btn_goMakeStone");
    press("img_addStone5");
    tap(static_cast<List*>(find("list_allStoneList"))->row(0));
    press("btn_easyToAddBt");
    auto shown = [&] { return text("lbl_stoneName") + " " + text("lbl_stoneCostMoney"); };
    // Waits for the question about the lost connection, confirms it, and checks that the gem list
    // is requested again after reconnecting.
    auto takeUpTheLine = [&] {
        settle();
        step(0.1);
        tap("confirm");
        settle();
        step(1);
        EXPECT_NE(sent(10120, 10120), "");
    };
    std::string chosen = shown();
    // The cost must not be 0 here, or the comparison after the reconnect would also hold with no
    // gems selected.
    EXPECT_FALSE(chosen.ends_with(" 0"));
    server->drop();
    takeUpTheLine();
    EXPECT_EQ(shown(), chosen);
    // This time the connection breaks after the server has handled the merge. The selected gems
    // are used up, so they must be dropped instead of being restored as after the first break.
    server->cut(10117, GameServer::Cut::After);
    press("btn_goToMakeStone");
    takeUpTheLine();
    EXPECT_EQ(text("lbl_stoneCostMoney"), "0") << "merged, though the answer was lost";
}

TEST_F(HeroAnswers, gemsThatAreAddedDuringAMergeAreKept)
{
    server->habits = {};
    openRole();
    press("btn_goMakeStone");
    putGem("img_addStone5");
    int others = 5;
    for (const char* habit : {"", "late"}) {
        server->habits = Habits(habit);
        putGem("img_addStone1");
        server->delay(900ms);
        tap("btn_goToMakeStone");
        // More gems are added while the merge is still 900 ms from its answer. They must not be
        // counted as used up with the one that was sent: the list has to shrink from 5 to 4, then
        // to 3 in the second round.
        tap("btn_easyToAddBt");
        step(2);
        server->delay(0ms);
        press("img_addStone5");
        EXPECT_EQ(gems().collection()->size(), --others) << "one was used up " << habit;
        press("makeStone_bg");
    }
}

/// Some servers keep gems of a kind in one stack, and tell what is left of it before the status or after it.
TEST_F(HeroAnswers, theRestOfAStackCanBeMergedNext)
{
    constexpr int kMain = 4, kStack = 5;
    // Lists one main gem and a stack with the given number left, in either order. Exp equals the
    // id, which tells the two apart.
    auto gems = [](int left, bool isMainFirst) {
        Value list = Value::list();
        for (int id : {isMainFirst ? kMain : kStack, isMainFirst ? kStack : kMain})
            list.push(Value::record({{"UserBagId", id},
                                     {"Num", id == kMain ? 1 : left},
                                     {"EffId", 1},
                                     {"Rank", 1},
                                     {"Exp", id},
                                     {"MaxExp", 90}}));
        return list;
    };
    openRole();
    // Four cases: the status comes before or after the new list, and the main gem stands before or
    // after the stack in it. The selection must not depend on either order.
    for (bool isStatusFirst : {true, false})
        for (bool isMainFirst : {true, false}) {
            server->reply(10120, gems(3, false));
            // Value(0) answers the merge at once. Value() holds the status back, and it is pushed
            // below after the list.
            server->reply(10117, isStatusFirst ? Value(0) : Value());
            press("btn_goMakeStone");
            tap("img_addStone5");
            // The local function hides the member of the same name, hence this->. The list was
            // sent with the stack first, so row 1 is the main gem, and the stack is the first one
            // offered for the next slot.
            tap(this->gems().row(1));
            step(0.4);
            putGem("img_addStone1");
            press("btn_goToMakeStone");
            // Set before the push, so that a list requested from now on also tells of 2 left and
            // not of the 3 before the merge.
            server->reply(10120, gems(2, false));
            push(10121, gems(2, isMainFirst));
            if (!isStatusFirst) push(10117, 0);
            settle();
            press("btn_easyToAddBt");
            EXPECT_EQ(text("lbl_stoneCostMoney"), "5") << isStatusFirst << isMainFirst;
            press("makeStone_bg");
        }
}

TEST_F(HeroAnswers, aMergedGemIsShownAsItIsIfAnotherOneWasChosenMeanwhile)
{
    openRole();
    press("btn_goMakeStone");
    for (const char* slot : {"img_addStone5", "img_addStone1"}) putGem(slot);
    server->delay(900ms);
    tap("btn_goToMakeStone");
    // Replaces the main gem while its merge is under way. The merged gem then belongs in the list,
    // and its gathered JewelExp must be found there.
    putGem("img_addStone5");
    step(3);
    server->delay(0ms);
    settle();
    press("img_addStone5");
    int gathered = 0;
    for (const Value& gem : gems().collection()->list()) gathered += gem["JewelExp"].toInt();
    EXPECT_GT(gathered, 0);
}

TEST_F(HeroAnswers, skillsAreShownOnlyForTheirHero)
{
    enterTown();
    server->reply(11100, Value());
    openSkillWindow();
    settle();
    press("heroHead_2");
    push(11100, skills(3, 8, 4)); // the skills of the first hero
    EXPECT_FALSE(isShown("skill_8"));
    EXPECT_FALSE(isShown("upSkillBt")) << "nothing is chosen yet";
    push(11100, skills(3, 209, 2));
    EXPECT_TRUE(isShown("skill_209"));
    EXPECT_TRUE(isShown("upSkillBt"));
    EXPECT_EQ(text("teamSkillGetLeble"), "(01:15恢复1点)");
    // Arrives while the second hero is shown, but skill 8 belongs to the first. The new level must
    // be kept for him, so returning shows level 5 without another 11100.
    push(11102, skills(3, 8, 5)); // an upgrade that was requested before the player changed the hero
    server->clearRequests();
    press("heroHead_1");
    EXPECT_TRUE(isShown("skill_8"));
    EXPECT_EQ(static_cast<SkillItem_Skill*>(find("skill_8"))->_data["Lv"].toInt(), 5);
    EXPECT_EQ(sent(11100, 11100), "") << "known already";
    // One second more than the countdown of 75, after which a single 11106 asks for the new point.
    step(76);
    EXPECT_EQ(sent(11106, 11106), "11106; ");
}

TEST_F(HeroAnswers, combosAreUpgradedOnlyForTheShownHero)
{
    enterTown();
    openSkillWindow();
    settle();
    press("frendSkillBt");
    server->delay(400ms);
    tap("heroHead_2");
    EXPECT_FALSE(isShown("frendSkillUpBt")) << "his own combos are on their way";
    step(1);
    settle();
    EXPECT_TRUE(isShown("frendSkillUpBt"));
}

/// The question doesn't name him.
TEST_F(HeroAnswers, thePartnerWhoWasPressedLastIsPaid)
{
    enterTown();
    openSkillWindow(4);
    settle();
    press("frendSkillBt");
    server->delay(400ms);
    // Both partners are tapped before the first question arrives. The payment must end in 3, for
    // the second tap.
    for (const char* lock : {"lockimg2", "lockimg3"}) tap(lock);
    step(1);
    // Called only to clear the log of requests; the returned text is ignored.
    sent(0, 0);
    tap("enterBt1");
    step(1);
    EXPECT_EQ(sent(11133, 11133), "11133 420|14|0|3; ");
}

TEST_F(HeroAnswers, missingSkillPointsCanBeBought)
{
    server->player.set("NowSp", 0);
    enterTown();
    Common::vipIsAllowBuySkillPoint = true;
    openSkillWindow();
    settle();
    press("skill_8");
    int crystals = Common::money;
    // The upgrade needs 2 points at 5 crystals each. With 0 points the offer is 2 for 10; with 1
    // it must be made anew as 1 for 5. The second offer stays open for the picture.
    for (int points : {0, 1}) { // one comes back while the player thinks
        server->player.set("NowSp", points);
        push(11102, skills(points, 0, 0));
        press("upSkillBt");
        press("closeBt"); // closes the offer of ten points
        ASSERT_TRUE(isShown("costMoneyMiniBox"));
        EXPECT_EQ(text("buySp") + " for " + text("costMoneyNum"), points ? "1 for 5" : "2 for 10");
        if (!points) press("cost_bg");
    }
    look("skill-points");
    press("cost_bg");
    // Goes to another hero and back before asking again. A single confirmation must then pay, even
    // though the listing of the other hero's skills came in between.
    for (const char* next : {"heroHead_2", "heroHead_1", "skill_8", "upSkillBt", "closeBt"}) press(next);
    press("confirm"); // pays at once, although the server forgets the price when it lists another hero's skills
    EXPECT_LT(Common::money, crystals);
    EXPECT_FALSE(isShown("costMoneyMiniBox"));
}

TEST_F(HeroAnswers, tenPointsThatAreBoughtEndTheOfferOfTheMissingOnes)
{
    server->player.set("NowSp", 0);
    enterTown();
    Common::vipIsAllowBuySkillPoint = true;
    openSkillWindow();
    settle();
    press("upSkillBt");
    ASSERT_TRUE(isShown("costMoneyMiniBox"));
    press("enterBt1");
    EXPECT_EQ(Common::nowSp, 10);
    EXPECT_FALSE(isShown("costMoneyMiniBox"));
}

TEST_F(HeroAnswers, whatIsPushedBeforeTheAnswerCountsOnce)
{
    server->player.set("NowSp", 3);
    enterTown();
    Common::vipIsAllowBuySkillPoint = true;
    openSkillWindow();
    settle();
    press("skillPointAdd");
    // Neither purchase is answered, so the pushes below bring the new values before the status
    // does.
    for (int code : {11107, 11131}) server->reply(code, Value());
    press("enterBt1");
    // 13 already contains the ten bought points. The status 0 that follows must not add them
    // again, which would make 23. The combo level below follows the same rule: 2 becomes 3, not 4.
    push(11102, skills(13, 0, 0));
    push(11107, 0);
    EXPECT_EQ(Common::nowSp, 13);
    press("frendSkillBt");
    ASSERT_EQ(text("frendSkillLv"), "2");
    press("frendSkillUpBt");
    push(11132, Value::list({Value::record({{"SkillId", 8}, {"HandsLv", 3}})}));
    push(11131, 0);
    EXPECT_EQ(text("frendSkillLv"), "3");
}

TEST_F(HeroAnswers, tenPointsAreBoughtOnceAfterAQuestionForTheirPriceGotNoAnswer)
{
    server->player.set("NowSp", 3);
    enterTown();
    Common::vipIsAllowBuySkillPoint = true;
    openSkillWindow();
    settle();
    // The first question for the price is left open. The second one gets the price 20, and only
    // then does 0 mean that the points were bought, giving 3 + 10 = 13.
    server->reply(11107, Value()); // refused with a text only
    press("skillPointAdd");
    server->reply(11107, 20);
    press("skillPointAdd");
    server->reply(11107, 0);
    press("enterBt1");
    EXPECT_EQ(Common::nowSp, 13);
    EXPECT_FALSE(Common::tipBoxWin) << "he would buy ten more";
}

TEST_F(HeroAnswers, pointsThatAreSpentWhileTenMoreAreBoughtAreGone)
{
    server->player.set("NowSp", 5);
    enterTown();
    Common::vipIsAllowBuySkillPoint = true;
    openSkillWindow();
    settle();
    press("skillPointAdd");
    server->reply(11107, Value());
    press("enterBt1");
    // Two of the 5 points were spent, so this count is without the ten bought ones. The status
    // must still add them: 3 + 10 = 13, and not 15 from the count before.
    push(11102, skills(3, 0, 0));
    push(11107, 0);
    EXPECT_EQ(Common::nowSp, 13);
}

/// The same request again would pay for the missing ones.
TEST_F(HeroAnswers, aPointThatComesBackDoesntEndTheQuestionForThePriceOfTheOthers)
{
    server->player.set("NowSp", 0);
    enterTown();
    Common::vipIsAllowBuySkillPoint = true;
    openSkillWindow();
    settle();
    for (int code : {11101, 11107}) server->reply(code, Value());
    press("upSkillBt");
    push(11102, skills(1, 0, 0));
    press("upSkillBt");
    // Two presses, but one request: the returned point must leave the open question as it is. The
    // price 5 that comes next is for the one point still missing.
    EXPECT_EQ(sent(11101, 11101), "11101 8|11; ");
    push(11101, 5);
    EXPECT_EQ(text("buySp"), "1");
}

TEST_F(HeroAnswers, aDeclinedPriceIsntPaidOnceThePointIsShownThatItHasCounted)
{
    server->player.set("NowSp", 0);
    enterTown();
    Common::vipIsAllowBuySkillPoint = true;
    openSkillWindow();
    settle();
    int crystals = Common::money;
    // The server counts a point that the client doesn't show yet, so the first price is already
    // for one missing point. Once the point is pushed, the next press must ask again instead of
    // taking the request as an acceptance.
    server->player.set("NowSp", 1); // the countdown in the window ends a little later
    for (int points : {0, 1}) {
        if (points) push(11102, skills(points, 0, 0));
        press("upSkillBt");
        ASSERT_EQ(Common::money, crystals);
        press("closeBt"); // the offer of ten points
        press("cost_bg");
    }
    server->clearRequests();
    push(11102, skills(0, 0, 0));
    EXPECT_EQ(sent(11100, 11100), "") << "new icons would end the effect of the new level";
}

TEST_F(HeroAnswers, aPushedLevelAlsoCountsForTheComboThatIsntChosen)
{
    auto combo = [](int skill, int lv) { return Value::record({{"SkillId", skill}, {"HandsLv", lv}}); };
    server->reply(11130, Value::list({combo(8, 2), combo(125, 5)}));
    enterTown();
    openSkillWindow();
    settle();
    press("frendSkillBt");
    press("firstSkill2");
    // Carries both combos while the second is chosen. The shown level stays 5, and the first one
    // must have its 3 stored for when it is chosen.
    push(11132, Value::list({combo(8, 3), combo(125, 5)}));
    EXPECT_EQ(text("frendSkillLv"), "5");
    press("firstSkill1");
    EXPECT_EQ(text("frendSkillLv"), "3");
}

TEST_F(HeroAnswers, aDeclinedPriceIsntPaidByTheNextPress)
{
    server->player.set("NowSp", 0);
    enterTown();
    Common::vipIsAllowBuySkillPoint = true;
    int crystals = Common::money;
    // Two presses in each of two visits. Declining must be remembered within a window and also
    // across closing and reopening it, or one of the later presses would spend crystals.
    for (int visits = 0; visits < 2; ++visits) {
        openSkillWindow();
        settle();
        for (int presses = 0; presses < 2; ++presses) {
            press("upSkillBt");
            // The offer of ten points doesn't have to appear with each press, so it is closed only
            // if it is there.
            if (Common::tipBoxWin) press("closeBt"); // the offer of ten points
            ASSERT_TRUE(isShown("costMoneyMiniBox"));
            press("cost_bg");
        }
        Common::skillWin.window()->closeWin();
    }
    EXPECT_EQ(Common::money, crystals);
}

TEST_F(HeroAnswers, aPriceIsOnlyShownWhileThePlayerLooksAtWhatItIsFor)
{
    server->player.set("NowSp", 0);
    enterTown();
    Common::vipIsAllowBuySkillPoint = true;
    openSkillWindow();
    settle();
    // Taps a second control while the answer to the first is 900 ms away, then lets it arrive. The
    // delay is removed again so that later presses are answered at once.
    auto pressAndGoOn = [&](const char* pressed, const char* next) {
        server->delay(900ms);
        tap(pressed);
        tap(next);
        step(2);
        settle();
        server->delay(0ms);
    };
    press("skill_8");
    pressAndGoOn("upSkillBt", "skill_115");
    press("closeBt"); // the offer of ten points
    EXPECT_FALSE(isShown("costMoneyMiniBox")) << "accepting it would raise the other skill";
    press("skill_8");
    press("upSkillBt");
    EXPECT_TRUE(isShown("costMoneyMiniBox")) << "not paid yet";
    press("cost_bg");
    press("frendSkillBt");
    // The question for the partner's price arrives after the hero has changed, so it must not be
    // shown.
    pressAndGoOn("lockimg3", "heroHead_2");
    EXPECT_FALSE(Common::tipBoxWin);
}

TEST_F(HeroAnswers, aTimerAtZeroSendsItsRequestASecondLater)
{
    enterTown();
    openSkillWindow();
    settle();
    server->clearRequests();
    push(11102, Value::record({{"NowSp", 3}, {"RefreshTimer", 0}}));
    EXPECT_EQ(sent(11106, 11106), "");
    // Zero must not send the request at once. The check before this line sees none, and after 1.1
    // s there is exactly one.
    step(1.1);
    EXPECT_EQ(sent(11106, 11106), "11106; ");
}

TEST_F(HeroAnswers, withoutACaptainThereAreNoCombos)
{
    enterTown();
    // The only hero isn't the head of the team, so no leader is found, which the combo window
    // needs to open.
    push(20011, Value::list({Value::record({{"RoleId", 1}, {"IsHead", false}})}));
    ASSERT_FALSE(getLeaderRole());
    openDoubleHitWindow();
    settle();
    EXPECT_FALSE(Common::doubleHitWin);
}

TEST_F(HeroAnswers, recastingIgnoresAnswersForAnotherItem)
{
    openRole();
    server->reply(10122, Value());
    press("btn_recastBt");
    press("clothesImg_1");
    push(10122, Value::record({{"NeedNum", 5}})); // the price for the weapon
    EXPECT_FALSE(isShown("recastBox"));
}

TEST_F(HeroAnswers, recastingDoesntOpenOverAnotherBox)
{
    openRole();
    server->delay(400ms);
    tap("btn_recastBt");
    // Opens the gem box while the recasting price is still on its way. When that answer comes, the
    // box the player opened last must stay alone.
    tap("btn_goInsertStone");
    step(1);
    settle();
    EXPECT_TRUE(isShown("container_insertStoneBox"));
    EXPECT_FALSE(isShown("recastBox"));
}

TEST_F(HeroAnswers, quickTapsDontCloseANewBox)
{
    openRole();
    server->reply(10122, Value::record({{"NeedNum", 999}}));
    press("btn_recastBt");
    Node* button = find("recastBt");
    // The point is computed once in screen coordinates. The second touch therefore lands on the
    // same spot, even if the new box covers the button by then, and must not close that box.
    Point finger = button->toScreen({button->width() / 2, button->height() / 2});
    for (int i = 0; i < 2; ++i) { // not enough stones, as a new box tells
        touch(TouchPhase::Began, finger);
        touch(TouchPhase::Ended, finger);
        step(0.15);
    }
    EXPECT_TRUE(isShown("recastBox") && isShown("container_roleMinBox1"));
}

TEST_F(HeroAnswers, aFingerThatTapsOnPressesNothingElse)
{
    enterTown();
    const struct {
        const char* window;
        std::vector<const char*> way; ///< the last one is tapped twice
        const char* stays;
    } cases[] = {
        {"Team", {"roleInfoBg2"}, "outTeamBt2"}, // appears under the finger
        {"Skill", {"heroHead_4", "skill_422", "skillLvBreak"}, "upSkillBt"},
        {"Role", {"btn_goInsertStone", "img_addInsertStone1", "allStone_bg"}, "container_insertStoneBox"},
        {"Role", {"btn_recastBt", "recast_bg"}, "btn_recastBt"}, // the button for more gold is there
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.way.back());
        openWindow(row.window, {1});
        settle();
        for (const char* control : row.way) {
            // Keeps the taps along the way apart, so that they count as separate ones. Only the
            // repeated tap after 0.15 s is meant to be part of the same quick tapping.
            step(0.4);
            tap(control);
            settle();
        }
        step(0.15);
        server->clearRequests();
        tapAgain();
        settle();
        // The range covers the codes of all hero requests used here, so a control that appeared
        // under the finger and reacted would show up.
        EXPECT_EQ(sent(10000, 19999), "");
        EXPECT_TRUE(isShown(row.stays));
        main->closeAllWinodws();
    }
}

TEST_F(HeroAnswers, aFingerMaySlipOffAButton)
{
    enterTown();
    openSkillWindow();
    settle();
    press("frendSkillBt");
    BaseUI* window = Common::skillWin.window();
    Rect combo = window->getUiButton("firstSkill1")->bounds(nullptr);
    Touch guided{.point = {combo.x + 10, combo.y + 10}};
    window->guideProcess(&guided); // opens a box with the combo's requirements
    step(0.4);
    Node* button = find("firstSkillLvUp");
    touch(TouchPhase::Began, button->toScreen({20, 20}));
    // The touch begins inside the button and ends 20 units left of its edge. That isn't a press,
    // so the box with the button must stay open.
    touch(TouchPhase::Ended, button->toScreen({-20, 20}));
    EXPECT_TRUE(isShown("firstSkillLvUp"));
}

TEST_F(HeroAnswers, newSkillsAreMarkedUntilTheyAreSeen)
{
    enterTown();
    // The news is filed under the hero's number, 3. No hero is tapped in this test, so the window
    // itself must choose him and his skill 318, and then remove the entry.
    Common::getNewSkillObj = Value::record({{"3", Value::list({Value::record({{"SkillId", 318}, {"RoleId", 3}})})}});
    openSkillWindow();
    settle();
    EXPECT_TRUE(isShown("skill_318")) << "the hero with news comes first";
    EXPECT_TRUE(Common::getNewSkillObj.empty()) << "its skill is selected, so it has been seen";
}

TEST_F(HeroAnswers, unlockedControlsThatALayoutLacksAreSkipped)
{
    enterTown();
    // Registers a control that neither window can find in its layout, under two backgrounds. Both
    // windows must still open with their usual controls.
    for (int background : {4, 14})
        Common::otherbuttonList.push(Value::record({{"Id", 900}, {"Name", "newBt"}, {"BackgroundId", background}}));
    openRoleWindow();
    settle();
    EXPECT_TRUE(isShown("weaponImg_1"));
    Common::roleWin.window()->closeWin();
    openSkillWindow();
    settle();
    EXPECT_TRUE(isShown("skill_8"));
}
