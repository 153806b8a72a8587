/*
 * Checks the rewards of timed events: what can be claimed, what is refused, and what a repeated
 * claim gives. The clock is held at a fixed moment before signing in, so days and months depend on
 * the test alone and pass only when it steps or holds the clock again. Tests claim by numbered
 * requests, then compare the status, the crystals or the goods owned with earlier readings. Some
 * write the player's records directly to reach a state quickly.
 */
#include "Caller.h"

#include "platform/time/Clock.h"

namespace
{

struct Events : Caller {
    void SetUp() override
    {
        Caller::SetUp();
        // Held before signIn, so that the sign-in itself falls on the 14th of November. The counts
        // of days expected below rest on this date.
        Clock::hold(Clock::unixSecondsOf({2023, 11, 14, 22, 13, 20}));
        info = signIn();
    }
    // Runs after a failed test too, so no held clock is left for the next one.
    void TearDown() override { Clock::release(); }
    Value info;
};

} // namespace

TEST_F(Events, countSignInsByMonth)
{
    EXPECT_EQ(info["ActivityList"].size(), 16);
    EXPECT_TRUE(info["ActivityList"][0]["IsGrild"].toBool());
    int had = owned(*server, 41);
    Value month = ask(12601, "", 12601);
    EXPECT_EQ(month["RecList"].size(), 30);
    // On the 14th, 13 earlier days of the month can still be filled in. Filling one leaves 12 and
    // brings DayNum to 2.
    EXPECT_EQ(month["FillNum"].toInt(), 13);
    EXPECT_FALSE(ask(12602, "1", 20022)[0]["IsGrild"].toBool()) << "nothing more to take";
    EXPECT_FALSE(ask(12602, "1", 12602)["IsRec"].toBool()) << "once a day";
    EXPECT_TRUE(ask(12610, "", 12610)["IsRec"].toBool());
    month = ask(12601, "", 12601);
    EXPECT_EQ(month["DayNum"].toInt(), 2);
    int gift = month["RecList"][1]["GoodsInfo"]["Num"].toInt();
    // Both claims lie between the two readings, so the whole change must be the doubled second
    // gift: with a gift of 5, exactly 10 more.
    EXPECT_EQ(owned(*server, 41), had + 2 * gift) << "the second day pays a VIP twice";
    EXPECT_EQ(month["FillNum"].toInt(), 12);
}

TEST_F(Events, payReachedRewardsOnce)
{
    setLevel(*server, heroOfClass(*server, 2), 40); // only the leader's level counts
    // Holds the status expected from a claim and from its repetition: -1 stays -1 while the goal
    // is not reached, and a paid claim turns into -2. The rows share one player, so their order
    // counts: "19|1|10" gives -3 until the fund row has run, and then pays 10.
    struct {
        const char* what;
        int code;
        const char* fields;
        int first, second;
    } cases[] = {
        {"level", 12606, "5|10", 10, -2},
        {"level to come", 12606, "5|20", -1, -1},
        {"cards", 12618, "7|3", 3, -2},
        {"top-ups", 12629, "16|60", 60, -2},
        {"more of them", 12629, "16|300", -1, -1},
        {"a day", 12604, "2|2", 2, -2},
        {"days to come", 12604, "2|3", -1, -1},
        {"stage", 12612, "3|7", -1, -1},
        {"stamina", 12625, "14", 0, -2},
        {"code", 12624, "13|QINGSHI", 0, -2},
        {"month card", 12627, "15|1", 1, -2},
        {"no card", 12627, "15|3", -1, -1},
        {"fund first", 12633, "19|1|10", -3, -3},
        {"fund", 12634, "19|1", 0, -2},
        {"its return", 12633, "19|1|10", 10, -2},
        {"sale", 12631, "1", 1, -2},
        {"phone", 12619, "11", -1, -1},
    };
    for (auto [what, code, fields, first, second] : cases) {
        EXPECT_EQ(ask(code, fields, code).toInt(), first) << what;
        EXPECT_EQ(ask(code, fields, code).toInt(), second) << what << " again";
    }
    // The table has already had this claim refused twice. That it pays now shows that a refusal
    // does not use it up.
    stageWon(*server, 7, 3);
    EXPECT_EQ(ask(12612, "3|7", 12612).toInt(), 7);
    int crystals = server->player["Money"].toInt();
    int won = ask(12636, "20|100", 12636)["GetMoney"].toInt();
    // The stake and the prize are booked together: 1000 crystals with a prize of 130 must end at
    // 1030.
    EXPECT_EQ(server->player["Money"].toInt(), crystals - 100 + won);
    EXPECT_EQ(ask(12636, "20|100", 12636).toInt(), -3);
    EXPECT_EQ(ask(12623, "8|1|1", 12623)["StonesNum"].toInt(), 5);
}

TEST_F(Events, whoHasDevelopedEverythingHasReachedAllPowerGifts)
{
    constexpr int kGems = 500, kBestGem = 10, kBestRank = 5;
    for (int role = 1; role <= 5; ++role) {
        if (heroOfClass(*server, role).isAbsent()) addHero(*server, role, 1);
        const Value hero = heroOfClass(*server, role);
        hero.set("Lv", 100);
        for (const Value& item : hero["Equips"]) {
            // Integer division drops the last digit of the id and the best rank replaces it, so
            // 1512 becomes 1515. The merge writes into the hero's own item and comes before
            // shown() below, so the gems are chosen by the effects of the new rank.
            item.merge(
                Value::record({{"GoodsId", item["GoodsId"].toInt() / 10 * 10 + kBestRank}, {"StrengthenLv", 60}}));
            for (int i : {0, 1}) {
                int effect = shown(*server, item)["EffList"][i]["EffId"].toInt();
                // The gem's id follows from the effect of its place: effect 3 gives 500 + 30 + 10
                // = 540.
                item.set(kGemSlots[i], Value::record({{"GoodsId", kGems + effect * 10 + kBestGem}}));
            }
        }
        refresh(*server); // teaches what comes with the level
        // Must follow the refresh, or skills gained with level 100 would be missing from this loop
        // and keep their first level.
        for (const Value& skill : hero["Skills"]) skill.set("Lv", 20);
        addPet(*server, role);
    }
    for (const Value& pet : featureState(*server, "Pets")) pet.merge(Value::record({{"Lv", 30}, {"Rank", 3}}));
    server->player.set("Magic", Value::list());
    for (int id = 1; id <= 5; ++id) server->player["Magic"].push(Value::record({{"MagicId", id}, {"Lv", 30}}));
    // Pets and Magic were written straight into the records after the last refresh in the loop, so
    // it has to run once more before the gifts are asked for.
    refresh(*server);
    const Value gifts = ask(12615, "6", 12615)["PowerList"];
    for (const Value& gift : gifts) EXPECT_EQ(gift["Status"].toInt(), 1) << gift["Power"].toInt();
}

TEST_F(Events, theRankingPaysOnceAMonth)
{
    // Claims and tells whether the crystals rose. IsRank must be true after a refused second claim
    // as well, so only the money tells the two apart.
    auto pays = [&] {
        int crystals = server->player["Money"].toInt();
        send(12614, "4");
        EXPECT_TRUE(ask(12613, "4", 12613)["IsRank"].toBool());
        return server->player["Money"].toInt() > crystals;
    };
    for (int month : {11, 12}) {
        // Moves the held clock to the 14th of each month in turn. In December IsRank must be false
        // again although November was claimed.
        Clock::hold(Clock::unixSecondsOf({2023, month, 14}));
        EXPECT_FALSE(ask(12613, "4", 12613)["IsRank"].toBool()) << month;
        EXPECT_TRUE(pays()) << month;
        EXPECT_FALSE(pays()) << month;
    }
}

TEST_F(Events, monthCardsRunOut)
{
    auto days = [&](int card) { return find(ask(12640, "15", 12640), "PayGameId", card)["DayNum"].toInt(); };
    Clock::hold(Clock::unixSecondsOf({2023, 11, 15, 18}));
    server->player.remove("MonthCards");
    for (int left = 21; left > 0; --left) {
        EXPECT_EQ(days(1), left);
        EXPECT_EQ(ask(12627, "15|1", 12627).toInt(), 1);
        // The first step leads from 18:00 to 9:00 on the next day, the others from morning to
        // morning. The count must drop after those 15 hours too, so it goes by calendar days and
        // not by full spans of 24 hours.
        Clock::step((left == 21 ? 15 : 24) * 3600e3); // from the second day on he comes in the morning
    }
    EXPECT_EQ(days(1), 0);
    // Since lies five days back in seconds, so 21 - 5 = 16 days remain.
    server->player.set("MonthCards", Value::record({{"1", 21}, {"Since", Clock::unixSeconds() - 5 * 86400}}));
    EXPECT_EQ(days(1), 16) << "an older account stores the time";
    server->player.remove("MonthCards");
    // POSIX zone signs run backwards: "UTC-8" is eight hours ahead of UTC and "UTC+8" eight
    // behind. The second round therefore sets local time back by 16 hours, which must neither use
    // up a day nor add one.
    for (const char* zone : {"UTC-8", "UTC+8"}) { // he flies east, and it is the same day again
        setenv("TZ", zone, 1);
        EXPECT_EQ(days(1), 21) << zone;
    }
    EXPECT_EQ(days(2), 9999999) << "for life";
    signIn("beginner");
    EXPECT_EQ(days(2), 0) << "who has bought none";
}

TEST_F(Events, countMinutesOnline)
{
    EXPECT_EQ(ask(12621, "5", 12621).toInt(), -1);
    // Five single minutes, each followed by a request, as a player who stays online would send
    // them.
    auto wait = [&] {
        for (int i = 0; i < 5; ++i) {
            Clock::step(60e3);
            ask(12620, "5", 12620);
        }
    };
    wait();
    int stones = owned(*server, 41);
    // The first claim succeeds and the second is refused. The stones were counted after the wait
    // and before both, so a rise of 3 proves a single payment.
    for (int status : {0, -2}) EXPECT_EQ(ask(12621, "5", 12621).toInt(), status);
    EXPECT_EQ(owned(*server, 41), stones + 3) << "but the gift is given once";
    Value info = signIn();
    EXPECT_EQ(info["OnlineList"][0].toInt(), 15);
    EXPECT_EQ(info["OnlineNum"].toInt(), 0) << "the next one has minutes of its own";
    wait();
    Clock::step(86400e3);
    EXPECT_EQ(ask(12621, "5", 12621).toInt(), 0) << "and midnight resets none of them";
}
