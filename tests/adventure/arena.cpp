// The arena: from the town's button to a higher rank, and the ranking lists.
#include "windows/adventure/arena/Arena.h"
#include "adventure/AdventureTest.h"
#include "battle/report/BattleReport.h"
#include "kit/GoodsItem.h"
#include "platform/ui/Label.h"
#include "platform/ui/List.h"
#include "server/State.h"
#include "windows/adventure/arena/Lineup.h"
#include "windows/adventure/Rank.h"

// Walks through the arena with its own press(), which hides the one of AdventureTest and waits
// through load() instead.
class ArenaRoad : public AdventureTest
{
protected:
    /// Waits for the answers and for controls that fade in.
    void load()
    {
        settle();
        step(0.4);
        // Answers may lead to further requests during the step, so a second round waits for those
        // too.
        settle();
        step(0.1);
    }
    void press(const std::string& control)
    {
        tap(control);
        load();
    }
    // Rank 1 is the first entry of the server's list, so a smaller number is better.
    int rank() { return server->player["Arena"]["Ranks"].indexOf(server->player["UserId"]) + 1; }
};

TEST_F(ArenaRoad, leadsBackToTheTownIfTheDuelIsRefused)
{
    enterTown();
    // The server answers the request for the duel with -1, and the client has to find its way back
    // by itself.
    server->reply(10200, -1);
    openArenaWindow();
    load();
    for (const char* control : {"rolePvpBt", "playerStand5", "gotoRolePvpBt"}) press(control);
    // Being in the street isn't enough: a later request must have followed the refused one, and
    // the mask over the screen must be gone.
    EXPECT_TRUE(wait([&] { return server->requests().back().code != 10200 && inStreet() && !main->_mask; }));
    look("arena_refused");
    EXPECT_TRUE(canWalk());
    EXPECT_EQ(city().alpha(), 1);
}

TEST_F(ArenaRoad, leadsThroughADuelToAHigherRank)
{
    enterTown();
    openArenaWindow();
    load();
    look("arena_hall");
    press("rolePvpBt");
    look("arena_duels");
    int before = rank();

    press("playerStand5");
    look("arena_before");
    // The rival is the one directly above the player: at rank 5 he has rank 4, which is index 3.
    // This needs a player who is at least second.
    Value ranks = server->player["Arena"]["Ranks"], rival = ranks[before - 2];
    // The two swap ranks on the server while the client still shows the old list, so the next
    // press has to bring the new name.
    ranks.set(before - 2, ranks[0]); // somebody has just taken his rank
    ranks.set(0, rival);
    press("gotoRolePvpBt");
    EXPECT_EQ(text("playerName5"), card(*server, ranks[before - 2].toInt())["Name"].text());
    touch(TouchPhase::Began, {5, 470});
    touch(TouchPhase::Ended, {5, 470});
    load();
    press("playerStand5");
    press("battleTeamHead1");
    look("arena_change");
    tap("tou2"); // he was the third of the team
    load();
    // Forgets the earlier requests, so the line-up found below comes from the start of this duel.
    server->clearRequests();
    tap("gotoRolePvpBt");
    ASSERT_TRUE(wait([&] { return inFight(); }));
    std::string call;
    for (const Request& request : server->requests())
        if (request.code == 12053) call = request.text();
    // Choosing the third hero for the first place swaps the two: 11,12,13 becomes 13,12,11. The 14
    // characters are the code, a space and the three ids.
    EXPECT_EQ(call.substr(0, 14), "12053 13,12,11");

    step(4);
    look("arena_duel");
    // One hit is now enough for each foe, so playing by hand ends soon with a victory.
    for (HeroClip* foe : battle()._enemyArmyArr) foe->setNowHp(1);
    playByHand();
    ASSERT_TRUE(Common::battleReportWin);
    load();
    look("arena_won");
    EXPECT_EQ(text("lbl_pvpRankUp"), std::to_string(rank()));
    touch(TouchPhase::Began, {20, 20});
    touch(TouchPhase::Ended, {20, 20});
    ASSERT_TRUE(wait([&] { return inStreet() && Common::arenaWin.isReady(); }));
    load();
    look("arena_again");
    EXPECT_LT(rank(), before);
    // The next duel is allowed in five seconds. The views are read again so that the open page
    // learns of it and starts its countdown.
    server->player["Arena"].set("Ready", Clock::unixSeconds() + 5);
    readViewsAgain();
    load();
    EXPECT_NE(text("cdTime"), "");
    step(5);
    load();
    EXPECT_EQ(text("cdTime"), "") << "the next duel is allowed";

    press("openPvpGiftBt");
    look("arena_gift");
    press("pickPvpGiftBt");
    press("lookReward1v1");
    look("arena_rewards");
    touch(TouchPhase::Began, {5, 470});
    touch(TouchPhase::Ended, {5, 470});
    load();
    press("roleInfoBt");
    look("arena_rules");
    touch(TouchPhase::Began, {5, 470});
    touch(TouchPhase::Ended, {5, 470});
    load();
    press("rankListBt");
    look("arena_ranks");
    auto* rows = static_cast<List*>(find("teamPvpList"));
    EXPECT_GT(rows->maxScrollY(), 100) << "more than the server's first page, which can't be scrolled";
    // The answer takes a second, long enough to close the list before the next page arrives.
    server->delay(1s);
    rows->setScrollY(250); // requests the next page
    press("closeRankBt");
    step(1);
    EXPECT_FALSE(Common::arenaWin->_teamRankBox->visible()) << "the answer came too late";
    // Plain taps, because press() would wait between the two and could let the ranks arrive.
    tap("rankListBt");
    tap("backBt"); // before the ranks have arrived
    step(2);
    EXPECT_FALSE(Common::arenaWin->_teamRankBox->visible()) << "the ranks aren't shown in the hall";
    server->delay(0ms);

    press("enterPvpShop");
    look("arena_shop");
    auto* articles = static_cast<List*>(find("pkShopList"));
    // Both are read before the purchase: the honour changes with it, and the price belongs to the
    // fourth article, the row tapped below.
    int honour = Common::arenaDot, price = (*articles->collection())[3]["NeedArenaDot"].toInt();
    tap(articles->row(3));
    load();
    look("arena_article");
    press("pvpBuyBt");
    EXPECT_EQ(Common::arenaDot, honour - price);
    EXPECT_EQ(text("honorPoint"), std::to_string(Common::arenaDot));
    press("closeBt");

    openRankWindow();
    load();
    look("board_power");
    EXPECT_EQ(text("rankSelf"), "未上榜") << "others are stronger";
    press("lvRankBt");
    look("board_level");
    EXPECT_EQ(text("rankNum"), Common::userLv);
    // The level changes on the server while the board is open. It must show the new level and the
    // first place without being opened again.
    setLevel(*server, captain(*server), 60);
    load();
    EXPECT_EQ(text("rankNum") + " " + text("rankSelf"), "60 1") << "the open board at a new level";
}

TEST_F(ArenaRoad, anOpenPageShowsTheRewardAtNine)
{
    // The clock is held five minutes before nine, so that the step at the end reaches the hour
    // exactly.
    Clock::hold(Clock::unixSecondsOf({2026, 3, 4, 20, 55}));
    enterTown();
    openArenaWindow();
    load();
    press("rolePvpBt");
    press("backBt");
    server->delay(2s);
    press("rolePvpBt");
    EXPECT_FALSE(isShown("openPvpGiftBt")) << "the reward isn't known yet";
    server->delay(0ms);
    ASSERT_TRUE(wait([&] { return isShown("openPvpGiftBt"); }));
    press("openPvpGiftBt");
    press("pickPvpGiftBt");
    EXPECT_FALSE(isShown("openPvpGiftBt"));
    // The clock counts milliseconds: 5 * 60e3 is five minutes. The page stays open, so the button
    // has to return by itself.
    Clock::step(5 * 60e3);
    EXPECT_TRUE(wait([&] { return isShown("openPvpGiftBt"); }));
}

TEST_F(ArenaRoad, aNewVipLevelAddsTheButtonForMoreDuels)
{
    server->player.set("VipLv", 0);
    enterTown();
    openArenaWindow();
    load();
    press("rolePvpBt");
    EXPECT_FALSE(isShown("addPkTime"));
    // The new level reaches the client while the page is open, and the button must appear without
    // another visit.
    change(*server, {{"VipLv", 1}});
    load();
    EXPECT_TRUE(isShown("addPkTime"));
}

TEST_F(ArenaRoad, attemptsThatComeAtMidnightAreNotPaidFor)
{
    gainVip(*server, 0, 9);
    // All attempts of the day are used up, so further ones have to be bought.
    countToday(*server, "ArenaFights", 5);
    enterTown();
    openArenaWindow();
    load();
    press("rolePvpBt");
    // Read once for both rounds. This works because the first round costs nothing; if it did, its
    // check would fail.
    int crystals = Common::money;
    for (bool isLate : {true, false}) {
        press("addPkTime");
        // A day passes between the offer and the consent. The fresh five attempts must show and
        // nothing may be paid; the second round then buys a sixth.
        if (isLate) Clock::step(24 * 3600e3);
        step(2); // after a stall touches are ignored for a moment
        press("enterBt1");
        EXPECT_EQ(text("pkTime"), isLate ? "5" : "6");
        EXPECT_EQ(Common::money < crystals, !isLate);
    }
}

TEST_F(ArenaRoad, anotherAttemptShowsAlthoughTheNextOneHasAPrice)
{
    gainVip(*server, 0, 9);
    enterTown();
    server->reply(12007, 20);
    server->reply(12001, Value::record({{"ArenaRoleNum", 0}}));
    openArenaWindow(3);
    load();
    press("addPkTime");
    // Set before the consent, so that the count the client reads after the purchase is 1 and no
    // longer 0.
    server->reply(12001, Value::record({{"ArenaRoleNum", 1}}));
    press("enterBt1");
    EXPECT_EQ(text("pkTime"), "1");
    EXPECT_TRUE(isShown("enterBt1")) << "the next one is offered";
}

TEST_F(ArenaRoad, buysOneAttemptAfterTheOtherAlsoOnASlowConnection)
{
    gainVip(*server, 0, 9);
    enterTown();
    server->reply(12007, 20);
    openArenaWindow(3);
    load();
    press("addPkTime");
    server->delay(2s);
    for (int attempt : {1, 2}) {
        SCOPED_TRACE(attempt);
        ASSERT_TRUE(wait([&] { return isShown("enterBt1"); }));
        step(0.4);
        // Cleared in each round, or the request of the first purchase would also satisfy the check
        // of the second.
        server->clearRequests();
        tap("enterBt1");
        // Shorter than the server's delay of 2 s, so the request has to go out without waiting for
        // slow answers to others.
        step(1.5);
        EXPECT_NE(asked(120).find("12007 2|0"), std::string::npos);
    }
}

TEST_F(ArenaRoad, nobodyIsListedTwiceIfTheServerRepeatsItsLastPage)
{
    enterTown();
    openArenaWindow(3);
    load();
    Value page = Value::list();
    for (int rank = 1; rank <= 8; ++rank) page.push(Value::record({{"Rank", rank}}));
    // Every request for a page gets the same eight ranks, so a client that simply appends pages
    // would list them again.
    server->reply(12052, page);
    press("rankListBt");
    step(1);
    settle();
    EXPECT_EQ(static_cast<List*>(find("teamPvpList"))->collection()->size(), 8);
}

TEST_F(ArenaRoad, theTableNamesTheRanksOfTheServer)
{
    enterTown();
    // The ranks 5 and 6 don't start at 1, so a table that numbers its own rows would fail.
    Value table = Value::list(), goods = Value::list({server->goods(41)});
    for (int rank : {5, 6}) table.push(Value::record({{"Rank", rank}, {"GoodsList", goods}}));
    server->reply(12009, table);
    openArenaWindow(3);
    load();
    press("openPvpGiftBt");
    press("pickPvpGiftBt");
    press("lookReward1v1");
    look("arena_ranks_of_another_server");
    std::string ranks;
    for (int i = 0; i < table.size(); ++i) {
        auto* row = static_cast<Container*>(static_cast<List*>(find("giftList2"))->row(i));
        // A row also holds children that aren't labels; the cast skips them and the texts are
        // joined in order.
        for (int part = 0; part < row->count(); ++part)
            if (auto* label = dynamic_cast<Label*>(row->childAt(part))) ranks += label->text() + " ";
    }
    EXPECT_EQ(ranks, "第5名 第6名 ");
}

TEST(ArenaTeam, neverContainsAHeroTwice)
{
    // A hero who is already in the team swaps places: 3 put first turns 1,2,3 into 3,2,1. A new
    // one replaces: 5 put first gives 5,2,3. One put where he already stands changes nothing.
    const struct {
        int place, roleId;
        arena::Team team;
    } cases[] = {{0, 3, {3, 2, 1}}, {0, 5, {5, 2, 3}}, {1, 2, {1, 2, 3}}};
    for (const auto& c : cases) {
        // put() changes the team in place, so each case starts from a new one.
        arena::Team team{1, 2, 3};
        arena::put(team, c.place, c.roleId);
        EXPECT_EQ(team, c.team);
    }
}
