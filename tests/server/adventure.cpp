/*
 * Plays the adventure part of the game against a real server: stages, dungeons, trials, the tower,
 * mazes and the arena. Each test starts with a signed-in player, sends requests as the client
 * would and checks the answers, often along with the server's own state, which it also changes
 * directly to get to a situation quickly. A fight takes several requests in a fixed order: one
 * chooses it, one begins it and 19002 reports its end. Since ask skips other messages until the
 * awaited code arrives, a message that matters has to be awaited in the order in which it is sent.
 * Tests about days and waiting times hold the clock and release it at the end.
 */
#include "Caller.h"

#include "server/Features.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

struct Adventure : Caller {
    void SetUp() override
    {
        Caller::SetUp();
        signIn();
    }
};

} // namespace

TEST_F(Adventure, opensStageAfterStageAndSweepsThem)
{
    EXPECT_EQ(ask(11500, "1", 11500)["StreetList"].size(), 1);
    // The stage has two streets, 7 and 8. After the first one the map names 8 as the place to go
    // on; only after both does the next stage appear.
    streetCleared(*server, 7);
    EXPECT_EQ(ask(11500, "1", 11500)["StreetList"][0]["RecordCityStreetId"].toInt(), 8) << "half way";
    streetCleared(*server, 8);
    Value map = ask(11500, "1", 11500);
    EXPECT_EQ(map["StreetList"].size(), 2);
    EXPECT_FALSE(map["IsNextChapter"].toBool());

    int stamina = server->player["NowPH"].toInt(), gold = server->player["GameMoney"].toInt();
    // The fields are the stage, whether it is the elite one, and the number of sweeps.
    EXPECT_EQ(ask(11505, "9|0|1", 11505).toInt(), -1) << "never cleared";
    // This value refers to the server's own record: the zero set here reaches the server, and what
    // the sweeps add can be read from it afterwards.
    const Value array = featureState(*server, "Magic")[0];
    array.set("NowExp", 0);
    EXPECT_EQ(ask(11505, "7|0|3", 11506).size(), 3);
    EXPECT_EQ(array["NowExp"].toInt(), 3 * 25) << "magic arrays learn from each";
    EXPECT_EQ(server->player["NowPH"].toInt(), stamina - 3 * 6);
    EXPECT_GT(server->player["GameMoney"].toInt(), gold);

    stamina = server->player["NowPH"].toInt();
    // Choosing the stage only gives its number back. The stamina is taken when the fight begins,
    // by the request after it.
    EXPECT_EQ(ask(11502, "8|1", 10655).toInt(), 8);
    ask(10207, "8", 10200);
    EXPECT_EQ(server->player["NowPH"].toInt(), stamina - 6) << "as the map says";

    // An elite stage needs a victory in the normal one: 9 is still refused, 7 is open.
    EXPECT_EQ(ask(11503, "9|1,2,", 11503).toInt(), -1);
    EXPECT_EQ(ask(11503, "7|1,2,", 11503).toInt(), 0);
    EXPECT_EQ(ask(10207, "7", 20023)["NeedNum"].toInt(), 30);
    Value fighters = ask(10207, "8", 10200)["Infos"];
    EXPECT_EQ(find(fighters, "RoleId", 1)["IsHead"], Value(true));
    EXPECT_TRUE(find(fighters, "RoleId", 3).isAbsent());
    // The second field is the combo. With 29 the goal is missed by one, so there are no goods for
    // the first time, but the run counts and brings two stars.
    EXPECT_TRUE(ask(19002, "1|29|0|0|0||0||2", 19000)["GoodsListFirst"].empty()) << "the goal is a combo of 30";
    Value elite = ask(11507, "1", 11507);
    EXPECT_EQ(elite["NowStar_Elite"].toInt(), 2);
    EXPECT_TRUE(find(elite["StreetList"][0]["limitList"], "TaskSortId", 104).isRecord()) << "no potions";
    EXPECT_EQ(ask(11504, "1|4|1", 11504).toInt(), -1);
    // Two stars were too few for the request above. Three more from stage 9 are enough; after that
    // it answers -2, since it can be granted only once.
    stageWon(*server, 9, 3, true);
    EXPECT_EQ(ask(11504, "1|4|1", 11504).toInt(), 0);
    EXPECT_EQ(ask(11504, "1|4|1", 11504).toInt(), -2);
    stageWon(*server, 9, 3);
    server->player.set("NowPH", 200);
    EXPECT_EQ(ask(11505, "9|1|5", 11506).size(), 5);
    EXPECT_EQ(ask(11503, "9|3,1,", 11503).toInt(), 0) << "no fight is used up by sweeps";
}

TEST_F(Adventure, letsOnlyTheTeamsIntoEliteStagesThatTheirTextsAllow)
{
    for (int stage : {7, 9, 11, 13, 23}) stageWon(*server, stage, 3, false);
    // The first of a team leads it, so the order matters: 1,2 may enter stage 7 and 2,1 may not.
    // Other stages look at who is there at all: 13 takes 2,3 but neither 1 alone nor 2,5. An empty
    // team is refused as well.
    constexpr std::pair<const char*, int> kCases[] = {
        {"7|1,2,", 0}, {"7|2,1,", -4},  {"9|3,1,", 0},  {"9|1,3,", -4},  {"11|3,1,", 0}, {"13|2,3,", 0},
        {"13|1,", -4}, {"13|2,5,", -4}, {"23|1,5,", 0}, {"23|1,2,", -4}, {"23|,", -4},
    };
    for (auto [team, status] : kCases) {
        // Filled up for each row, so that a lack of stamina can't be the reason for a refusal.
        server->player.set("NowPH", 100);
        EXPECT_EQ(ask(11503, team, 11503).toInt(), status) << team;
    }
}

TEST_F(Adventure, anEliteStageThatBeganBeforeMidnightIsNoAttemptOfTheNewDay)
{
    stageWon(*server, 7, 3);
    Clock::hold(Clock::unixSecondsOf({2026, 3, 4, 23, 59}));
    // The first run begins at 23:59 and ends at 00:04, so the new day has no win. The second one
    // begins at 00:04 and ends at 00:09, which makes one.
    for (int wins : {0, 1}) {
        ask(11503, "7|1,2,", 11503);
        ask(10207, "7", 10200);
        Clock::step(5 * 60e3);
        for (int street : {7, 8}) streetCleared(*server, street);
        EXPECT_EQ(eliteWinsToday(*server, 7), wins);
    }
    Clock::release();
}

TEST_F(Adventure, whoHasHeldOutUntilTheCountdownEndsGetsTheExtraReward)
{
    stageWon(*server, 13, 3, false);
    ask(11503, "13|2,", 11503);
    ask(10207, "13", 10200);
    Value goal = outing(*server)["Goal"];
    double now = Clock::unixSeconds();
    for (auto [seconds, isReached] : {std::pair{118.9, false}, {119.1, true}}) { // it may end a second early
        // Moves the beginning back instead of waiting. The clock isn't held here, so the 0.1
        // seconds on either side of the limit of 119 leave room for the time the check itself
        // takes.
        goal.set("Since", now - seconds);
        EXPECT_EQ(isGoalReached(*server, 0), isReached) << seconds;
    }
}

TEST_F(Adventure, needsNoMoreThanADaysStaminaForTheStory)
{
    // The price of a whole stage: that of its dearest street times the number of its streets.
    auto cost = [&](const char* column, int stage) {
        return server
            ->row("SELECT max(NeedPH) * count(*) AS Normal, max(NeedPH_Elite) * count(*) AS Elite "
                  "FROM citystreet WHERE GroupCityStreetId = :id",
                  {{"id", stage}})[column]
            .toInt();
    };
    int needed = 0;
    for (const Value& task : server->data("tasks")) {
        int sort = task["TaskSortId"].toInt(), stage = task["TargetId"].toInt();
        if (sort == TaskSort::ID_20_MoveToNext) needed += cost("Normal", stage);
        if (sort == TaskSort::ID_44_Elite) needed += cost("Elite", stage);
    }
    // Without this the test would also pass if no task matched and the sum stayed 0.
    EXPECT_GT(needed, 0);
    EXPECT_LE(needed, server->player["NowPH"].toInt()) << "no waiting is needed";
}

TEST_F(Adventure, countsAttemptsAtDungeons)
{
    EXPECT_EQ(ask(11911, "21|2|,,,|1,", 11911).toInt(), -1) << "after the first";
    EXPECT_EQ(ask(11911, "21|1|,,,|1,", 11911).toInt(), 1001);
    // Both requests have to count as one attempt. There are two a day: if the repetition counted,
    // the choice of 1002 below would already be refused with -2.
    for (int i = 0; i < 2; ++i) ask(10200, "1001", 10200); // twice, as if the first answer was lost
    ask(19002, "1|0|0|0|0||0||0", 19000);
    EXPECT_EQ(ask(11911, "21|2|,,,|1,", 11911).toInt(), 1002);
    ask(10200, "1002", 10200);
    EXPECT_EQ(ask(11911, "21|1|,,,|1,", 11911).toInt(), -2);
    // With 1 the request only asks for the price, with 0 it buys. The two attempts a day become
    // three.
    EXPECT_GT(ask(11920, "21|1", 11920).toInt(), 0) << "the price";
    EXPECT_EQ(ask(11920, "21|0", 11924)["MaxHitNum"].toInt(), 3);
    constexpr int kTicket = 53;
    gain(*server, server->goods(kTicket, 3), Told::Silently);
    std::string ticket = find(server->player["Bag"], "GoodsId", kTicket)["UserBagId"].toText() + "|0";
    // Three tickets work and the fourth try fails. Together with the three attempts from before
    // that makes the six below.
    for (int status : {0, 0, 0, -3}) EXPECT_EQ(ask(10404, ticket, 10404).toInt(), status) << "besides the bought one";
    EXPECT_EQ(ask(11910, "21", 11910)["MaxHitNum"].toInt(), 6);

    Value trial = ask(11926, "1", 11926);
    std::string street = trial["AtkList"][0].toText();
    EXPECT_EQ(street, "41");
    EXPECT_EQ(ask(11925, "1|" + street, 11925).toInt(), 4101);
    EXPECT_TRUE(find(ask(10609, "4101", 10600), "RoleId", 2).isAbsent()) << "its hero goes there alone";
    ask(10207, "41", 10200);
    Value report = ask(19002, "1|0|0|0|0||0||0", 19000);
    for (int pay : {GoodsId::Gold, GoodsId::Exp})
        EXPECT_TRUE(find(report["GoodsList"], "GoodsId", pay).isRecord()) << "the report only shows goods";
    EXPECT_EQ(ask(11926, "1", 11926)["Hard"].toInt(), 1);
    // These are dungeon 1001 and the trial, which were both reported as over. 1002 was only begun.
    EXPECT_EQ(timesDone(*server, TaskSort::ID_18_OpenRaid), 2) << "trials are dungeons, too";
    EXPECT_EQ(ask(11925, "1|45", 11925).toInt(), -3) << "no such hero";
    EXPECT_TRUE(ask(11927, "1|0", 11927)["Obj"].isRecord());
    EXPECT_EQ(ask(11928, "405", 11928).toInt(), 405);
    EXPECT_EQ(ask(11902, "8", 11902)["ItemList"][1]["NowNum"].toInt(), 2);
}

/// The phone may end the game at any moment.
TEST_F(Adventure, aFightThatWasInterruptedIsNoAttempt)
{
    // Each row has the code and id that begin a fight, then the code, its parameter and the field
    // that show the count of attempts.
    const struct {
        int begin;
        const char* fight;
        int show;
        const char *of, *shown;
    } kFights[] = {{10200, "1001", 11910, "21", "NowHitNum"},
                   {10200, "1101", 11912, "22", "NowHitNum"},
                   {10207, "41", 11926, "1", "NowHitNum"},
                   {10225, "8", 11902, "8", "NowHitNum"},
                   {10200, "1701", 13600, "", "HitNum"}};
    for (const auto& [begin, fight, show, of, shown] : kFights) {
        SCOPED_TRACE(fight);
        int before = ask(show, of, show)[shown].toInt();
        // The interrupted round comes first, as it has to bring the count back to what it was
        // before. The finished round then starts from the same number and has to change it for
        // good, although the fight is lost.
        for (bool isOver : {false, true}) {
            ask(begin, fight, 10200);
            EXPECT_NE(ask(show, of, show)[shown].toInt(), before);
            if (isOver) ask(19002, "0|0|0|0|0||0||0", 19000);
            // The second login would show an attempt that is given back twice.
            for (int logins = 0; logins < 2; ++logins) signIn();
            EXPECT_EQ(ask(show, of, show)[shown].toInt() == before, !isOver);
        }
    }
    joinGuild(*server, guilds(*server)[0]);
    ask(10200, "1701", 10200);
    int left = ask(13600, "", 13600)["HitNum"].toInt();
    // Taking something out of the raid makes the attempt count, so the login below may not return
    // it, unlike in the table above.
    EXPECT_EQ(ask(19102, "0", 19102).toInt(), 0);
    signIn();
    EXPECT_EQ(ask(13600, "", 13600)["HitNum"].toInt(), left) << "a chest was opened";
}

TEST_F(Adventure, whatAnInterruptedFightHasCostComesBackOnce)
{
    double now = Clock::unixSecondsOf({2026, 12, 24, 23, 59});
    Clock::hold(now);
    joinGuild(*server, guilds(*server)[0]);
    stageWon(*server, 7, 3);
    change(*server, {{"GameMoney", 9000000}, {"NowPH", server->player["MaxPH"]}});
    ask(13021, "2|15|醉花堂", 13021);
    std::string hired = ask(18000, "", 18000)[0]["Id"].toText();
    constexpr int kTown = 1;
    struct Fight {
        const char* purse;
        int code, answer;
        std::string plan;
        int begin;
        const char* fight;
        double returned; ///< the part that comes back
        int street;      ///< where the player is then
    };
    // Elite stages and dungeons give all back and leave the player in town. The hired helper is
    // not refunded because he stays, and the normal stage isn't because the player still stands in
    // it.
    const Fight elite{"NowPH", 11503, 11503, "7|1,", 10207, "7", 1, kTown},
        dungeon{"GameMoney", 11911, 11911, "21|1|," + hired + ",|11", 10200, "1001", 1, kTown},
        checkpoint{"GameMoney", 18003, 18003, hired + "|1|1", 10200, "1501", 0, kTown}, // he stays hired
        stage{"NowPH", 11502, 10655, "7|0", 10207, "7", 0, 7};                          // it goes on
    for (const Fight& test : {elite, dungeon, checkpoint, stage}) {
        SCOPED_TRACE(test.plan);
        auto has = [&] { return server->player[test.purse].toInt(); };
        int before = has();
        ask(test.code, test.plan, test.answer);
        ask(test.begin, test.fight, 10200);
        int price = before - has();
        EXPECT_GT(price, 0);
        // This is a reconnect, not a login, so nothing may be paid back yet.
        ask(10099, "1001|1|,,,,|1|" + server->player["TimeRub"].toText(), 10099);
        EXPECT_EQ(has(), before - price) << "after a reconnect the fight goes on";
        Clock::hold(now + 120); // a new day
        // The second login has to find the same purse. For the dungeon, where the whole price
        // returns, it holds the old sum after both.
        for (int logins = 0; logins < 2; ++logins) {
            Value info = signIn();
            EXPECT_EQ(info[test.purse].toInt(), before - price + int(test.returned * price));
            EXPECT_EQ(info["CityStreetId"].toInt(), test.street);
        }
        // The attempt belongs to the day before. Taking it off the new day's count would make that
        // -1.
        EXPECT_EQ(ask(11910, "21", 11910)["NowHitNum"].toInt(), 0) << "yesterday's attempt";
        // Each kind of fight starts a day later, again at 23:59, so that two minutes lead over
        // midnight every time.
        Clock::hold(now += 24 * 3600);
    }

    send(10601, "0"); // home again
    int full = server->player["MaxPH"].toInt(), price = 0;
    change(*server, {{"NowPH", full}});
    auto winStreet = [&](const char* street) {
        ask(10207, street, 10200);
        ask(19002, "1|0|0|0|0||0||3", 19000);
    };
    // Stage 7 has two streets and is paid at the start. With a price of 12, leaving after the
    // first street returns 6, so the player has full - 6. The second round starts from there,
    // finishes both streets and gets nothing back: full - 18.
    for (bool isOver : {false, true}) {
        ask(11503, "7|1,", 11503);
        winStreet("7");
        // Measured once, in the first round, when the stamina was full before the payment.
        if (!price) price = full - server->player["NowPH"].toInt();
        if (isOver) winStreet("8");
        EXPECT_EQ(signIn()["NowPH"].toInt(), full - price / 2 - isOver * price) << "half of the stage was left";
    }

    change(*server, {{"NowPH", full}});
    ask(11503, "7|1,", 11503);
    ask(10207, "7", 10200);
    // In five hours the stamina grows again by itself. The price that comes back on top of that
    // may not lift it over the maximum.
    Clock::hold(now + 5 * 3600);
    EXPECT_EQ(signIn()["NowPH"].toInt(), full) << "it doesn't grow beyond the limit meanwhile";
    Clock::release();
}

/// On a slow line the player may choose twice, and the client begins the fight whose answer comes first.
TEST_F(Adventure, theFightThatBeginsIsPaidOnce)
{
    joinGuild(*server, guilds(*server)[0]);
    for (int stage : {7, 9}) stageWon(*server, stage, 3);
    change(*server, {{"GameMoney", 9000000}});
    ask(13021, "2|15|醉花堂", 13021);
    Value hires = ask(18000, "", 18000);
    std::string one = hires[0]["Id"].toText(), other = hires[1]["Id"].toText();
    // Each row makes two choices of the same kind and then begins the fight of the first one. Only
    // the beginning may cost something.
    const struct {
        const char* purse;
        int code, answer;
        std::string first, second;
        int begin;
        const char* fight;
    } cases[] = {{"NowPH", 11502, 10655, "7|0", "9|0", 10207, "7"},
                 {"NowPH", 11503, 11503, "7|1,", "9|2,", 10207, "7"},
                 {"GameMoney", 11911, 11911, "21|1|," + one + ",|11", "21|1|," + other + ",|11", 10200, "1001"},
                 {"GameMoney", 18003, 18003, one + "|1|1", other + "|1|1", 10200, "1501"}};
    for (const auto& test : cases) {
        auto has = [&] { return server->player[test.purse].toInt(); };
        int before = has();
        for (const std::string& choice : {test.first, test.second}) ask(test.code, choice, test.answer);
        EXPECT_EQ(has(), before) << "an answer may be lost " << test.code;
        ask(test.begin, test.fight, 10200);
        int left = has();
        EXPECT_LT(left, before) << test.code;
        // The later choice of stage 9 may not replace the earlier one: what counts is the stage
        // that really begins.
        if (test.code == 11503) EXPECT_TRUE(isEliteRun(*server, 7));
        ask(test.begin, test.fight, 10200);
        EXPECT_EQ(has(), left) << "its record was lost " << test.code;
    }
}

/// The player may leave the window before it begins.
TEST_F(Adventure, aTeamThatWasPickedForAnotherFightStaysAtHome)
{
    // Both requests pick a part of the heroes for a fight that doesn't follow. The fights below
    // are others, so all three heroes have to be there.
    ask(13204, "13,", 13204);
    ask(11925, "1|41", 11925);
    for (auto [code, id] : {std::pair{10200, "1401"}, {10203, "1|2"}}) {
        Value fighters = ask(code, id, 10200)["Infos"];
        for (int role : {1, 2, 3}) EXPECT_TRUE(find(fighters, "RoleId", role).isRecord()) << code << " " << role;
    }
    send(10601, "0"); // home again
    // Here 12 would lead the picked team. The player then makes 13 his captain, whose RoleId is 3,
    // and that choice has to win.
    ask(13204, "12,13,", 13204);
    ask(11601, "13", 11601);
    EXPECT_EQ(captain(*server)["RoleId"].toInt(), 3);
}

/// The answer to the elite stage was lost or came too late.
TEST_F(Adventure, aPlayerWhoWalksIntoAStagePlaysTheNormalOneForFree)
{
    stageWon(*server, 7, 3);
    int stamina = server->player["NowPH"].toInt();
    ask(11503, "7|1,", 11503);
    // He walks in from the town instead of beginning the elite fight. The elite team had only hero
    // 1, so finding hero 2 in the fight shows that the choice was dropped, and the stamina stays
    // as it was.
    EXPECT_EQ(ask(10601, "102", 10655).toInt(), 7);
    for (int i = 0; i < 2; ++i) // twice, as if the first record was lost
        EXPECT_TRUE(find(ask(10207, "7", 10200)["Infos"], "RoleId", 2).isRecord());
    EXPECT_FALSE(isEliteRun(*server, 7));
    EXPECT_EQ(server->player["NowPH"].toInt(), stamina);
}

TEST_F(Adventure, aFightElsewhereDoesNotEndAStage)
{
    ask(10202, "702", 10200);
    ask(19002, "1|0|0|0|0||0||0", 19000);
    server->player.set("CityStreetId", 7);
    ask(13204, "13,", 13204);
    // One monster was beaten above. Picking a team for the tower may not clear that list, nor may
    // the fight that follows.
    EXPECT_EQ(beatenHere(*server).size(), 1);
    ask(10200, "1601", 10200);
    ask(19002, "1|0|0|0|0||0||0", 19000);
    EXPECT_GE(ask(10601, "0", 10600).size(), 3) << "the line-up";
    // Comes after the line-up in answer to the same step, so it is read without a new request.
    // Awaiting it first would skip the line-up.
    EXPECT_EQ(next(10602).size(), 1);
}

TEST_F(Adventure, leadsFromStreetToStreetThroughAStage)
{
    server->player.set("CityStreetId", 7);
    EXPECT_EQ(ask(10601, "709", 10655).toInt(), 8) << "its fight comes by itself";
    ask(10207, "8", 10200);
    Value report = ask(19002, "1|0|0|0|0||0||0", 19000);
    EXPECT_FALSE(report["GoodsListFirst"].empty());
    // Street 8 is the last of stage 7, and the stars are booked under the number of the stage.
    EXPECT_EQ(stars(*server, 7), 3);

    Value demon = ask(10601, "0", 10612)[0];
    EXPECT_EQ(demon["ResSortId"].toInt(), 13);
    ask(10204, demon["Id"].toText(), 10200);
    ask(19002, "1|0|0|0|0||0||0", 19000);
    send(10601, "0");
    // Its answer marks the end: once it is here, all that the step before has caused has been
    // read, and no demon may be among it. A code of 0 means that nothing more came.
    send(12900, "");
    for (Reply r = next(); r.code && r.code != 12900; r = next()) EXPECT_NE(r.code, 10612) << "one a day";
}

TEST_F(Adventure, aStageGoesOnWhereThePlayerHasLeftIt)
{
    // Each run has the street, the result and the street where the stage goes on afterwards.
    // Winning 7 leads to 8, and losing 8 keeps that. Beginning again at 7 and losing clears it,
    // and so does winning 8, which completes the stage.
    const std::tuple<const char*, const char*, int> runs[] = {
        {"7", "1", 8}, {"8", "0", 8}, {"7", "0", 0}, {"8", "1", 0}, {"7", "1", 8}};
    auto left = [&] { return find(ask(11500, "1", 11500)["StreetList"], "CityStreetId", 7)["RecordCityStreetId"]; };
    auto fightIn = [&](const char* street, const char* won) {
        ask(10207, street, 10200);
        ask(19002, won + std::string("|0|0|0|0||0||0"), 19000);
    };
    for (auto [street, won, next] : runs) {
        ask(11502, street, 10655);
        fightIn(street, won);
        EXPECT_EQ(left().toInt(), next) << street << won;
    }
    ask(11502, "7", 10655);
    // Choosing the stage doesn't touch the record. Only a fight in its first street starts it
    // anew.
    EXPECT_EQ(left().toInt(), 8) << "the new run hasn't begun";
    ask(11503, "7|1,2,", 11503);
    for (const char* street : {"7", "8"}) fightIn(street, "1");
    EXPECT_EQ(left().toInt(), 8) << "an elite run is another one";
}

TEST_F(Adventure, theLastBossOfTheStoryTeachesAsMuchAsANewStage)
{
    auto win = [&] {
        ask(10207, "397", 10200);
        return ask(19002, "1|0|0|0|0||0||0", 19000)["Exp"].toInt();
    };
    // The first victory is stored before the second one is fought, as the repetition has to bring
    // less than a tenth of it.
    int first = win();
    EXPECT_GT(first, 10 * win());
}

/// A fight against a single monster has no report in the last street either.
TEST_F(Adventure, tellsInTheLastStreetWhatAMonsterHasBrought)
{
    server->player.set("CityStreetId", 8);
    ask(10202, "802", 10200);
    // The pay arrives by itself as 20095 here, not within a report of code 19000.
    EXPECT_GT(ask(19002, "1|0|0|0|0||0||0", 20095)["Exp"].toInt(), 0);
    // Marks the street's monsters of this kind as beaten, each under its id with the street as
    // value, so that the next victory completes the stage.
    for (const Value& other :
         server->tables.query("SELECT Id FROM citylayout WHERE CityStreetId = 8 AND ResSortId = 10"))
        outing(*server)["Beaten"].set(other["Id"].toText(), 8);
    ask(10202, "802", 10200);
    EXPECT_GE(ask(19002, "1|0|0|0|0||0||0", 20002).size(), 3) << "the stage is won, too";
}

/// The fight shows at once that the player gets it. An interrupted fight can be repeated.
TEST_F(Adventure, whatAMonsterDropsIsKeptOnceHoweverTheFightEnds)
{
    constexpr int kPill = 43;
    for (std::string won : {"interrupted", "0", "1"}) {
        int had = owned(*server, kPill);
        ask(10207, "7", 10200);
        // Gives one army a known drop, so the result doesn't depend on chance. The request after
        // it tells the server that this army has fallen.
        fight(*server)["Armies"]["1001"].set("GoodsList", Value::list({server->goods(kPill)}));
        send(10253, "1|1001|0");
        if (won == "interrupted") {
            signIn();
            EXPECT_EQ(owned(*server, kPill), had);
            // The login has dropped the fight and its pill, so the next round starts with the same
            // number.
            continue;
        }
        EXPECT_EQ(ask(19002, won + "|0|0|0|0||0||0", 19000)["GoodsList"].size(), 1);
        ask(11500, "1", 11500); // by now all is booked
        EXPECT_EQ(owned(*server, kPill), had + 1);
    }
}

/// For elite stages the map announces pages of cards.
TEST_F(Adventure, aStageBringsWhatTheMapAnnounces)
{
    constexpr int kPage = 301, kRuns = 20;
    int won = 0, swept = 0;
    // A sweep of the elite stage is only allowed after a victory in it.
    stageWon(*server, 7, 3, true);
    change(*server, {{"NowPH", 9000}});
    for (int i = 0; i < kRuns; ++i) {
        startOuting(*server);
        // Makes this an elite run without playing street 7, so that each round needs only the
        // fight in the last street.
        outing(*server).set("Elite", 7);
        ask(10207, "8", 10200);
        won += find(ask(19002, "1|0|0|0|0||0||3", 19000)["GoodsList"], "GoodsId", kPage).isRecord();
        swept += find(ask(11505, "7|1|1", 11506)[0]["Goodslist"], "GoodsId", kPage).isRecord();
    }
    // Chance decides each time. It is seeded in SetUp, so the twenty runs bring the same pages
    // whenever the test runs.
    EXPECT_GT(won, 0);
    EXPECT_GT(swept, 0);
}

TEST_F(Adventure, aSweepPaysWhatTheFightsOfTheStagePay)
{
    change(*server, {{"NowPH", 9000}});
    for (int stage : {7, 27})
        for (bool elite : {false, true}) {
            stageWon(*server, stage, 3, elite);
            // A fresh outing for each case, so that neither the streets nor the elite mark of the
            // case before it count.
            startOuting(*server);
            outing(*server).set("Elite", elite ? stage : 0);
            Value swept = ask(11505, fmt::format("{}|{:d}|1", stage, elite), 11506)[0];
            int exp = 0, gold = 0;
            // The stage number is that of its first street. One sweep has to pay exactly what the
            // two reports add up to.
            for (int street : {stage, stage + 1}) {
                ask(10207, std::to_string(street), 10200);
                Value report = ask(19002, "1|0|0|0|0||0||3", 19000);
                exp += report["Exp"].toInt(), gold += report["GameMoney"].toInt();
            }
            EXPECT_EQ(swept["Exp"].toInt(), exp) << stage << elite;
            EXPECT_EQ(swept["GameMoney"].toInt(), gold) << stage << elite;
        }
}

TEST_F(Adventure, theGoodsOfTheGuildsRaidAreOnlyInItsChests)
{
    constexpr int kIron = 41;
    ask(10200, "1001", 10200);
    EXPECT_EQ(ask(19102, "0", 19102).toInt(), -2) << "no raid";
    ask(10200, "1701", 10200);
    // Counted once the raid has begun. The chest then brings five pieces of iron, and the victory
    // may add none.
    int had = owned(*server, kIron);
    ask(19102, "0", 20002);
    EXPECT_EQ(ask(19002, "1|0|0|0|0||0|", 20002)[0]["GoodsId"].toInt(), GoodsId::GuildPoints) << "for the victory";
    // This message follows the goods of the victory, so it is looked for from here on without a
    // new request.
    Reply pay = next();
    while (pay.code && pay.code != 20095) pay = next();
    EXPECT_GT(pay.body["GameMoney"].toInt(), 0) << "no report shows it";
    ask(11500, "1", 11500);
    EXPECT_EQ(owned(*server, kIron), had + 5);
}

TEST_F(Adventure, theGuildsRaidPaysForWonStagesAlsoIfTheNextOneIsLost)
{
    ask(10200, "1701", 10200);
    // The pay of a raid in which only the first stage was won serves as the measure for the second
    // raid.
    int pay = ask(19002, "1|0|0|0|0||0|", 19000)["Exp"].toInt();
    EXPECT_GT(pay, 0);
    ask(10200, "1701", 10200);
    int level = ask(10257, "1|0|2", 10257)["Infos"][0]["Lv"].toInt();
    // The same step is asked for twice and has to give the same opponents, not those of a stage
    // further on.
    EXPECT_EQ(ask(10257, "1|0|2", 10257)["Infos"][0]["Lv"].toInt(), level) << "repeated after a reconnect";
    EXPECT_EQ(ask(19002, "0|0|0|0|0||0||0", 19000)["Exp"].toInt(), pay);
}

TEST_F(Adventure, leadsHomeToTheTownOfItsChapter)
{
    for (auto [wild, town, place] : {std::tuple{7, 1, 103}, {23, 21, 2103}}) {
        // With the remembered town gone, the server has to find it from the stage: 7 leads to town
        // 1, 23 to town 21.
        server->memory.remove("home"); // as after a login outside of a town
        server->player.set("CityStreetId", wild);
        EXPECT_EQ(ask(19001, "", 19001)["StreetId"].toInt(), town);
        EXPECT_EQ(ask(10652, "", 10609).toInt(), place);
    }
}

TEST_F(Adventure, fightsInTheMiddleOfATalk)
{
    reachTask(*server, 60);
    Value talk = ask(10700, "60|4", 10700);
    EXPECT_EQ(talk["NowStep"].toInt(), 0);
    // Steps count from 1 while the list counts from 0, so this is the number of the step with the
    // fight. A defeat leaves the talk at 0, a victory lets it go on from here.
    int next = talk["StoryInfos"].indexOf(find(talk["StoryInfos"], "IsAtk", true)) + 1;
    for (bool won : {false, true}) {
        ask(10203, "60|" + std::to_string(next), 10200);
        ask(19002, won ? "1|0|0|0|0||0||0" : "0|0|0|0|0||0||0", 19000);
        EXPECT_EQ(ask(10700, "60|4", 10700)["NowStep"].toInt(), won ? next : 0);
    }
}

TEST_F(Adventure, climbsTheTower)
{
    EXPECT_EQ(ask(13204, "", 13204).toInt(), -1);
    EXPECT_EQ(ask(13204, "11,12,", 13204).toInt(), 1601);
    // Ends the fight directly on the server. Floor 1 is fight 1601, so the next choice leads to
    // 1602.
    fightEnded(*server, BattleKind::Tower, 1, true);
    EXPECT_EQ(ask(19005, "11,12,", 19005).toInt(), 1602) << "the next floor";
    EXPECT_EQ(ask(10200, "1602", 10200)["Infos"][0]["Lv"].toInt(), 8);
    // The defeat puts both heroes of the team out of action: the list below has two entries, and
    // choosing 11 again gives -2.
    fightEnded(*server, BattleKind::Tower, 2, false);
    EXPECT_EQ(ask(13204, "11,", 13204).toInt(), -2);
    EXPECT_EQ(ask(13200, "", 13200)["DelList"].size(), 2);
    EXPECT_EQ(ask(13203, "", 13203).toInt(), 0);
    EXPECT_EQ(ask(13203, "", 13203).toInt(), -1);
    EXPECT_EQ(ask(13202, "", 13202)[0]["GoodsList"].size(), 3);
}

/// Whoever climbs on from the result of a floor is still at the same attempt.
TEST_F(Adventure, theTowersWindowCountsTheAttemptsThatAreLeft)
{
    auto left = [&] { return ask(13200, "", 13200)["HitNum"].toInt(); };
    for (int attempts = 10; attempts > 0; --attempts) {
        EXPECT_EQ(left(), attempts);
        // 13204 starts an attempt and 19005 climbs on within it. Two fights per round therefore
        // lower the number by one, and ten rounds use up all.
        for (int code : {13204, 19005}) {
            ask(10200, ask(code, "11,", code).toText(), 10200);
            ask(19002, "1|0|0|0|0||0||0", 19000);
        }
    }
    EXPECT_EQ(left(), 0);
    EXPECT_EQ(ask(13204, "11,", 13204).toInt(), -4);
}

TEST_F(Adventure, walksAMaze)
{
    Value board = ask(12901, "1", 12901);
    EXPECT_EQ(board["PosiList"].size(), 13);
    // Replaces the random board by three known events: a fight on 2, cards on 3 and the gifts on
    // 45, the last cell.
    server->player["Maze"].set("PosiList", Value::list({Value::record({{"Position", 2}, {"EventType", 1}}),
                                                        Value::record({{"Position", 3}, {"EventType", 2}}),
                                                        Value::record({{"Position", 45}, {"EventType", 3}})}));
    EXPECT_EQ(ask(12902, "2", 12903).toInt(), 1401);
    EXPECT_EQ(ask(12901, "1", 12901)["NowPosi"].toInt(), 2) << "resumed";
    // Cell 40 isn't next to 2, so the answer is the place where the player still stands.
    EXPECT_EQ(ask(12902, "40", 12902).toInt(), 2) << "no step";
    ask(12907, "", 20001); // and no lottery
    ask(12902, "3", 12904);
    server->memory = Value::record(); // a new login
    ask(12901, "1", 12901);
    Value prizes = ask(12902, "3", 12904); // the first card is still free
    // Two cards follow, with the maze entered again between them. The first costs nothing and the
    // second 50, so the free card has to be remembered as used across the new entry.
    int money = server->player["Money"].toInt();
    ask(12907, "", 12907);
    ask(12901, "1", 12901); // as after a reconnect
    ask(12907, "", 12907);
    EXPECT_EQ(server->player["Money"].toInt(), money - 50) << "only the first card is free";
    // Puts the player beside the last cell, so one step reaches the gifts.
    server->player["Maze"].set("NowPosi", 44);
    ask(12902, "45", 12906);
    ask(12901, "1", 12901);
    Value gifts = ask(12902, "45", 12906); // a player who left without a gift finds them again
    EXPECT_EQ(ask(12908, gifts[0]["Id"].toText(), 12908), gifts[0]["Id"]);
    Value mazes = ask(12900, "", 12900);
    EXPECT_EQ(mazes["MaxOrderNum"].toInt(), 1);
    // The cards and the gifts together have to contain everything that the window promises as
    // prizes.
    for (const Value& gift : gifts) prizes.push(gift);
    for (const Value& shown : mazes["GoodsList"])
        EXPECT_TRUE(find(prizes, "GoodsId", shown["GoodsId"]).isRecord()) << shown["Name"].text() << " can't be won";
    EXPECT_EQ(ask(12901, "1", 12901).toInt(), -3) << "tomorrow again";
}

/// An open window then asks for its board again.
TEST_F(Adventure, midnightIsNoNewVisitToAMaze)
{
    Clock::hold(Clock::unixSecondsOf({2026, 12, 24, 23, 59}));
    ask(12901, "1", 12901);
    server->player["Maze"].set("StepNum", 3);
    // Two minutes lead from 23:59 to 00:01. The three steps that were left are still there, where
    // a new visit would show 20.
    Clock::step(120e3);
    EXPECT_EQ(ask(12901, "1", 12901)["StepNum"].toInt(), 3);
    server->player["Maze"].set("Id", 0); // as after the last gift
    // The finished maze stays closed although a new day has begun. Only asking for the list of
    // mazes, as the window does, opens it again.
    EXPECT_EQ(ask(12901, "1", 12901).toInt(), -3);
    ask(12900, "", 12900);
    EXPECT_EQ(ask(12901, "1", 12901)["StepNum"].toInt(), 20) << "he has chosen it again";
    Clock::release();
}

TEST_F(Adventure, aTunnelInAMazeEndsBesideTheEvents)
{
    ask(12901, "1", 12901);
    Value events = Value::list({Value::record({{"Position", 2}, {"EventType", 5}})});
    // With the tunnel on 2, all cells from 2 to 43 hold events. An end picked without looking at
    // them would hit one almost surely.
    for (int cell = 3; cell < 44; ++cell) events.push(Value::record({{"Position", cell}, {"EventType", 1}}));
    server->player["Maze"].set("PosiList", events);
    ask(12902, "2", 12910);
    EXPECT_TRUE(find(events, "Position", server->player["Maze"]["NowPosi"]).isAbsent());

    server->player["Maze"].set("PosiList", Value::list({Value::record({{"Position", 3}, {"EventType", 5}})}));
    ask(12902, "3", 12910);
    // The cell where the tunnel ends has to be among the visited ones, or the player would stand
    // in the fog.
    EXPECT_GE(server->player["Maze"]["PastList"].indexOf(server->player["Maze"]["NowPosi"]), 0) << "without fog";
}

TEST_F(Adventure, ranksThePlayerByTheLevelOfHisCaptain)
{
    auto place = [&] { return ask(11200, "1", 11200)["MyLvRank"].toInt(); };
    Value partner = heroOfClass(*server, 2);
    setLevel(*server, partner, 40);
    // The partner has level 40, but the board goes by the captain. He counts once the next request
    // puts him in that place.
    EXPECT_EQ(place(), 0) << "not on the board";
    ask(11601, partner["Id"].toText(), 11601);
    EXPECT_GT(place(), 0);
}

TEST_F(Adventure, letsThePlayerOutgrowHisRivals)
{
    Value rival = ask(12001, "", 12001)["MemberList"][4];
    // Raised after the rival was offered and before the challenge, so the levels in the fight
    // would show it if rivals grew along with the player.
    for (const Value& hero : server->player["RoleList"]) setLevel(*server, hero, 40);
    ask(12053, "11,12,13|" + rival["UserId"].toText() + "|" + rival["NowRank"].toText(), 12053);
    const Value armies = ask(10200, "301", 10200)["Infos"];
    // The list holds both sides, so the player's own heroes of level 40 have to be left out.
    for (const Value& army : armies)
        if (army["UserId"] != server->player["UserId"]) EXPECT_LT(army["Lv"].toInt(), 30);
}

TEST_F(Adventure, rivalsWearOtherOutfitsThanThePlayersHeroes)
{
    for (int outfit : {1, 2, 3}) {
        for (const Value& hero : server->player["RoleList"]) hero.set("FashionId", outfit);
        // The list is asked for anew in each round, after the outfits have changed, since what the
        // rivals wear depends on them.
        Value rival = ask(12001, "", 12001)["MemberList"][4], shown = rival["DefMemberList"];
        ask(12053, "11,12,13|" + rival["UserId"].toText() + "|" + rival["NowRank"].toText(), 12053);
        const Value armies = ask(10200, "301", 10200)["Infos"];
        for (const Value& army : armies) {
            if (army["UserId"] == server->player["UserId"]) continue;
            if (heroOfClass(*server, army["RoleId"].toInt()).isRecord()) EXPECT_NE(army["FashionId"].toInt(), outfit);
            EXPECT_EQ(army["FashionId"], find(shown, "RoleId", army["RoleId"])["FashionId"]) << "as in the list";
        }
    }
}

TEST_F(Adventure, theBestPlayersFindOpponentsToo)
{
    ask(12001, "", 12001);
    Value ranks = server->player["Arena"]["Ranks"], own = server->player["UserId"];
    // With rank 1 nobody is above the player, with 3 and 6 only two and five are. The list still
    // has to offer five, and the last of them has to accept a challenge.
    for (int rank : {1, 3, 6}) {
        ranks.removeAt(ranks.indexOf(own));
        // The list is ordered by rank and starts at index 0, so rank 3 is index 2.
        ranks.insert(rank - 1, own);
        Value offered = ask(12001, "", 12001)["MemberList"], last = offered.back();
        EXPECT_EQ(offered.size(), 5) << rank;
        std::string call = "11,12,13|" + last["UserId"].toText() + "|" + last["NowRank"].toText();
        EXPECT_EQ(ask(12053, call, 12053).toInt(), 301) << rank;
    }
}

/// As the rules in the window say.
TEST_F(Adventure, theArenaPaysForTheRankAtNineAndForEachNewBestRank)
{
    Clock::hold(Clock::unixSecondsOf({2026, 12, 24, 20}));
    auto win = [&] {
        Value rival = ask(12001, "", 12001)["MemberList"][4];
        ask(12053, "11,12,13|" + rival["UserId"].toText() + "|" + rival["NowRank"].toText(), 12053);
        ask(10200, "301", 10200);
        ask(19002, "1|9|0|0|0||0||0", 19000);
        ask(12001, "", 12001);
        // Longer than the minute that has to pass between two fights.
        Clock::step(61e3);
    };
    int rank = ask(12001, "", 12001)["Rank"].toInt();
    EXPECT_EQ(ask(12008, "2", 12008).toInt(), 0) << "yesterday's";
    ask(12001, "", 12001);
    int crystals = server->player["Money"].toInt();
    // The last rival offered stands one rank above the player, so each victory brings one rank
    // and, as it is a new best, one crystal.
    win();
    win();
    EXPECT_EQ(server->player["Money"].toInt(), crystals + 2);
    server->player["Arena"].set("Best", 1);
    win();
    EXPECT_EQ(server->player["Money"].toInt(), crystals + 2) << "he was better before";

    EXPECT_EQ(ask(12008, "2", 12008).toInt(), -2);
    // Three victories have taken the clock from 20:00:00 to 20:03:03. Now it is past 21:00, and
    // the rank for the reward was fixed before the next victory.
    Clock::step(3600e3);
    win();
    Value page = ask(12001, "", 12001);
    EXPECT_FALSE(page["IsArenaGift"].toBool());
    // Three victories came before nine and one after it. This reward is for rank - 3; once it is
    // taken, the page shows the present one, rank - 4.
    EXPECT_EQ(page["NowGiftRank"].toInt(), rank - 3) << "as at nine";
    ask(12008, "2", 12008);
    EXPECT_EQ(ask(12001, "", 12001)["NowGiftRank"].toInt(), rank - 4) << "the next reward";
    // It is about three in the morning now. The reward taken last evening still counts as the
    // latest one until nine.
    Clock::step(6 * 3600e3);
    EXPECT_TRUE(ask(12001, "", 12001)["IsArenaGift"].toBool()) << "a new day, but not yet nine";
    Clock::release();
}

TEST_F(Adventure, winsRanksInTheArena)
{
    Clock::hold();
    Value page = ask(12001, "", 12001), rival = page["MemberList"][4];
    ASSERT_EQ(page["MemberList"].size(), 5);
    EXPECT_EQ(rival["NowRank"].toInt(), page["Rank"].toInt() - 1);
    std::string call = "11,12,13|" + rival["UserId"].toText() + "|" + rival["NowRank"].toText();
    EXPECT_EQ(ask(12053, call, 12053).toInt(), 301);
    int left = ask(12001, "", 12001)["ArenaRoleNum"].toInt();
    int honour = server->player["ArenaDot"].toInt();
    ask(10200, "301", 10200);
    // The attempt is used up when the fight begins, not when it is chosen or reported.
    EXPECT_EQ(ask(12001, "", 12001)["ArenaRoleNum"].toInt(), left - 1);
    EXPECT_EQ(ask(12053, call, 12053).toInt(), -2) << "too early";
    EXPECT_EQ(ask(19002, "1|9|0|0|0||0||0", 19000)["UpRank"].toInt(), 1);
    ask(12001, "", 12001);
    EXPECT_GT(server->player["ArenaDot"].toInt(), honour);
    EXPECT_EQ(ask(12001, "", 12001)["Rank"], rival["NowRank"]);
    Clock::step(61e3);
    EXPECT_EQ(ask(12053, call, 12053).toInt(), -3) << "he is below the player now";
    int place = rival["NowRank"].toInt() - 1;
    // The board has pages of ten, counted from 1, and place counts from 0. Rank 37 gives place 36,
    // which is row 6 of page 4, and the player's own name has to stand there.
    Value board = ask(12052, "0|" + std::to_string(place / 10 + 1) + "|2", 12052);
    EXPECT_EQ(board[place % 10]["StrName"].text(), "云游少侠");

    EXPECT_EQ(ask(12008, "2", 12008).toInt(), 0);
    EXPECT_EQ(ask(12008, "2", 12008).toInt(), -2);
    EXPECT_EQ(ask(12051, "8", 12051).toInt(), 0);
    EXPECT_EQ(ask(12051, "8", 12051).toInt(), -2);
    Value boards = ask(11200, "1", 11200);
    EXPECT_EQ(boards["RankList"].size(), 30);
    EXPECT_EQ(boards["MyPowerRank"].toInt(), 0) << "not among them";
    Clock::release();
}
