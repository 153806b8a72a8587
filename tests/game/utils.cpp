/*
 * Checks the helpers beneath the windows and fights without a game server: texts, the line-up,
 * stage limits, roads, countdowns, stored records, table queries, effect ticks and small drawings.
 * Many of them read and write the static fields of Common, so a test fills in what its helper
 * needs and the order of its steps matters. Where time counts, the test holds the Clock, steps it
 * by hand and calls runTimers() after the step, which makes the number of calls exact. Several
 * tests put inputs and wanted results into a table and run through it in one loop.
 */
#include "battle/attacks/TimerUtil.h"
#include "core/Folder.h"
#include "data/Common.h"
#include "data/EliteLimitType.h"
#include "data/Format.h"
#include "data/LocalStorageSession.h"
#include "data/RoleObj.h"
#include "data/Rules.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "kestor/Countdowns.h"
#include "kestor/Kestor.h"
#include "kit/Extras.h"
#include "kit/Visual.h"
#include "native/update/UpdateInfo.h"
#include "Places.h"
#include "platform/base/Numbers.h"
#include "platform/display/Bitmap.h"
#include "platform/time/Timer.h"
#include "stage/actors/HeroClip.h"

#include <gtest/gtest.h>

TEST(Format, formatsTextsAndTimes)
{
    // Placeholders are replaced one after another, so a "{1}" that was put in for {0} is itself
    // replaced afterwards, and one without an argument stays as it is. Amounts are cut and not
    // rounded: 19999 becomes 1万, and negative ones stay written out. stringCut counts a Chinese
    // sign as two: in a width of 7, three signs take 6 and one letter fits. A sign that would fit
    // only by half is left out.
    const std::pair<std::string, std::string> cases[] = {
        {strReplace("{0}/{1}", 3, 5), "3/5"},
        {strReplace("{0}{0}", 7), "77"},
        {strReplace("{1}", 7), "{1}"},
        {strReplace("{0} {1}", "{1}", 0.5), "0.5 0.5"},
        {convertNumToText(9999), "9999"},
        {convertNumToText(19999), "1万"},
        {convertNumToText(100000000), "10000万"},
        {convertNumToText(-20000), "-20000"},
        {converSecondToDateString(3725.9), "01:02:05"},
        {converSecondToDateString(360000), "100:00:00"},
        {converSecondToMinString(3725), "02:05"},
        {converSecondToHourString(59), "00:00"},
        {numColor(5, 5), "#FFFFFF"},
        {numColor(6, 5), "#FF0000"},
        {formatDate(formatDateTime("2014-03-05 09:07:02"), "YYYY-MM-DD hh:mm:ss"), "2014-03-05 09:07:02"},
        {formatDate(formatDateTime("2014-03-05 09:07:02"), "YY/M/D"), "14/3/5"},
        {stringCut("巡风客abc", 7), "巡风客a"},
        {stringCut("é张", 1), "é"},
        {stringCut("张", 1), ""},
        {replaceKey("<a>'b'/#\\\"c"), "abc"},
        {loadRank(5), "★★☆"},
        {convertRankToABC(5) + convertRankToABC(6), "S"},
        {HeroRankColorText(2), "#00FF96"},
        {getRoleName(4) + getRoleName(6), "学者"},
    };
    for (const auto& [is, wanted] : cases) EXPECT_EQ(is, wanted);
    // Here true means too long: six Chinese signs still pass, one more letter doesn't.
    EXPECT_FALSE(stringLength("巡风客巡风客"));
    EXPECT_TRUE(stringLength("巡风客巡风客a"));
    EXPECT_TRUE(hasChineseChar("a张"));
    EXPECT_FALSE(hasChineseChar("é"));
    // The first time is subtracted from the second, so an earlier second time gives a negative
    // number.
    EXPECT_EQ(TimeDifferenceByString("2014-03-05 09:00:10", "2014-03-05 09:00:00"), -10);
    for (int i = 0; i < 100; ++i) {
        double steps = randomNumber(300, 400);
        EXPECT_TRUE(steps >= 300 && steps < 400 && steps == int(steps));
        // Only whole steps are added to the lower end. A range of 0.2 has no room for one, so the
        // result is always 0.9.
        EXPECT_EQ(randomNumber(0.9, 1.1), 0.9);
    }
}

// Files the hero under his roleId, so a second hero with the same roleId would replace him. The
// list keeps the hero alive; the returned pointer is only borrowed.
static RoleObj* addHero(int roleId, int id, int lv, int position, bool leader = false)
{
    auto role = make<RoleObj>();
    role->store(
        Value::record({{"RoleId", roleId}, {"Id", id}, {"Lv", lv}, {"Position", position}, {"IsHead", leader}}));
    Common::roleInfoList[size_t(roleId)] = role;
    return role.get();
}

TEST(Team, knowsTheLineUp)
{
    // Has to come before the first addHero(): without heroes there is no leader, and the highest
    // level is an empty record whose RoleId reads as 0.
    EXPECT_EQ(getLeaderRole(), nullptr);
    EXPECT_EQ(getHighestLv()["RoleId"].toInt(), 0);
    addHero(2, 12, 30, 2);
    RoleObj* third = addHero(4, 13, 30, 3);
    RoleObj* leader = addHero(5, 11, 29, 1, true);
    EXPECT_EQ(getLeaderRole(), leader);
    // Heroes 2 and 4 are both at level 30; the tie goes to 2.
    EXPECT_EQ(getHighestLv()["RoleId"].toInt(), 2);
    EXPECT_EQ(strByRoleList(), "11,12,13");
    Common::roleInfoList[2]->Position = 0;
    EXPECT_EQ(strByRoleList(), "11") << "a third place behind an empty second is not written";
    EXPECT_EQ(getRoleHeroId(4), 13);
    // An Id of 0 stands for nobody, so it isn't found even when a hero carries it.
    third->Id = 0;
    EXPECT_FALSE(isMyTeamById(0));
    EXPECT_TRUE(isMyTeamById(11));
}

TEST(EliteLimits, applyToTheStage)
{
    auto limit = [](int sort, const Value& value) { return Value::record({{"TaskSortId", sort}, {"ToolArr", value}}); };
    // In sort 104, "29" forbids mana only, and the second call's "28,29" forbids health as well.
    // The unknown sort 999 must not disturb the others.
    setLimitType(Value::list({limit(104, "29"), limit(100, 3), limit(105, 0.5), limit(107, 1), limit(999, 1)}));
    EXPECT_TRUE(Common::eliteLimits.canUseHp);
    EXPECT_FALSE(Common::eliteLimits.canUseMp);
    EXPECT_EQ(Common::eliteLimits.limitLeader, 3);
    setLimitType(Value::list({limit(104, "28,29")}));
    EXPECT_FALSE(Common::eliteLimits.canUseHp);
    clearType();
    EXPECT_TRUE(Common::eliteLimits.canUseHp && Common::eliteLimits.canUseMp);
    EXPECT_EQ(Common::eliteLimits.perHp, 0);
    EXPECT_FALSE(Common::eliteLimits.canUseMan) << "only the map gives it back";
}

TEST(Roads, leadFromStreetToStreet)
{
    // Two chapters that touch between 568 and 569. nodestr names the neighbours of a street, with
    // 0 where the road ends, and x is the value that a step of the road carries.
    Common::xmlMiniMap = {
        *Xml::parse("<chapxml chapterid='566'><info id='566' x='1' nodestr='565|567'/><info id='567' x='2' "
                    "nodestr='566|568'/><info id='568' x='3' nodestr='567|569'/></chapxml>"),
        *Xml::parse("<chapxml chapterid='569'><info id='569' x='4' nodestr='568|570'/><info id='570' x='5' "
                    "nodestr='569|0'/></chapxml>")};
    Common::groupCityStreetId = 566;
    struct Case {
        int from, to;
        const char *group, *all;
    };
    // A road leaves out its start and includes its end. Within the group of 566 it may go one
    // street beyond, whose x is then 0 (569:0); a farther goal such as 570 gives no road. From a
    // street to itself it leads to a neighbour and back, and an unknown start gives an empty road.
    const Case cases[] = {
        {566, 568, "567:2 568:3", "567:2 568:3"},  {567, 567, "566:1 567:2", "566:1 567:2"},
        {567, 569, "568:3 569:0", "568:3 569:4"},  {566, 570, "", "567:2 568:3 569:4 570:5"},
        {570, 566, "", "569:4 568:3 567:2 566:1"}, {1, 566, "", ""},
    };
    auto text = [](const Value& road) {
        std::string text;
        for (const Value& step : road) text += strReplace(text.empty() ? "{0}:{1}" : " {0}:{1}", step["id"], step["x"]);
        return text;
    };
    for (const Case& c : cases) {
        EXPECT_EQ(text(findRoad(c.from, c.to)), c.group) << c.from << " " << c.to;
        EXPECT_EQ(text(findRoad_All(c.from, c.to)), c.all) << c.from << " " << c.to;
    }
}

TEST(Countdowns, restoreStaminaWithoutServerMessages)
{
    Clock::hold(Clock::unixSecondsOf({2024, 3, 5, 12, 0, 0}));
    // Four steps of 250 ms a second with the timers run after each, as in a running game. A single
    // long step is something else: it stands for a sleeping app.
    auto pass = [](int seconds) {
        for (int i = 0; i < seconds * 4; ++i) {
            Clock::step(250);
            runTimers();
        }
    };
    auto main = make<Kestor>();
    Common::gameMain = main;
    // One point is missing and a reply brings 5 points every 360 seconds. The next one is due at
    // strPHTime, 10 seconds after the held clock.
    Common::nowPH = 99, Common::maxPH = 100, Common::replyPoint = 5, Common::replyMin = 360;
    Common::strPHTime = "2024-03-05 12:00:10";
    Common::strengthenTimer = 3;
    startReplyTimer();
    startSkillTime();
    // Started twice on purpose: a second countdown beside the first would add its own points, and
    // nowSp has to be 1 at the end.
    startSkillTime();
    startStrengthenTime();
    EXPECT_EQ(Common::nextReplyTime, 10);
    EXPECT_EQ(Common::allReplyTime, 360);
    // After 10 seconds the countdown has only just run out; the points come with the next second.
    pass(10);
    EXPECT_EQ(Common::nowPH, 99);
    pass(1);
    EXPECT_EQ(Common::nowPH, 104) << "the whole step, past the maximum";
    EXPECT_EQ(Common::strengthenTimer, 0);
    Common::nowPH = 90, Common::nextReplyTime = 10, Common::strengthenTimer = 60;
    // No timer runs during these 50 seconds, yet the countdowns have to make up for them.
    // strengthenTimer falls from 60 to 9 and not to 58, and the overdue reply lifts nowPH from 90
    // to 95.
    Clock::step(50'000); // the app sleeps
    pass(2);
    EXPECT_EQ(Common::nowPH, 95);
    EXPECT_EQ(Common::strengthenTimer, 9);
    // Above the maximum of 100 nothing is added in ten minutes, and both reply times go to 0.
    Common::nowPH = 104;
    pass(600);
    EXPECT_EQ(Common::nowPH, 104);
    EXPECT_EQ(Common::nextReplyTime, 0);
    EXPECT_EQ(Common::allReplyTime, 0);
    EXPECT_EQ(Common::nowSp, 1);
    startReplyTimer();
    EXPECT_EQ(Common::allReplyTime, 0) << "more than full";
    // Eight hours ahead of the clock is far more than one interval of 360 seconds, so the time
    // can't be right and a full interval is taken instead.
    Common::strPHTime = "2024-03-05 20:00:10";
    startReplyTimer();
    EXPECT_EQ(Common::nextReplyTime, 360) << "the server is in another time zone";
}

TEST(LocalStorageSession, keepsFlagsAndRecords)
{
    Folder folder;
    auto& session = LocalStorageSession::localStorageSession();
    session.setFlag("image/a");
    // Setting a flag twice is the same as once: a single deleteFlag() below has to clear it.
    session.setFlag("image/a");
    EXPECT_TRUE(session.getFlag("image/a"));
    session.deleteFlag("image/a");
    EXPECT_FALSE(session.getFlag("image/a"));
    EXPECT_TRUE(session.getLocalObject("isHaveSound").isAbsent());

    auto info = make<UpdateInfo>();
    EXPECT_EQ(info->clientPhase(), 1);
    info->setClientPhase(2);
    // Versions have to be compared part by part. As plain text "0.1.9" would come after "0.1.10",
    // and the older client would look up to date.
    info->serverVersion = "0.1.10";
    info->setClientVersion("0.1.9");
    EXPECT_FALSE(info->isUpdateVersion());
    // The client is in phase 2, so pack 3 is next. Its rewards add up to 10 + 20 + 5 = 35: the
    // missing Num3 counts as nothing and the text "5" as a number.
    info->allPackageList = Value::list({Value::record({{"DownPack", 3}, {"Num1", 10}, {"Num2", 20}, {"Num4", "5"}})});
    EXPECT_EQ(info->nextPhaseRewards()["Sum"].toInt(), 35);
    EXPECT_FALSE(info->isLastPhase());
    // A second store reads the file itself, which shows that the record was written and not just
    // kept in memory.
    Store onDisk(Store::fileOf(LocalStorageSession::kName));
    EXPECT_EQ(onDisk.get("updateRecordObject")["clientVersion"].text(), "0.1.9");
}

TEST(SQLite, answersFromTheShippedTables)
{
    // Must run while no database is open. A plain query throws then, but selectLanguage() gives an
    // empty text.
    EXPECT_THROW(SQLite::query("SELECT 1"), std::runtime_error);
    EXPECT_EQ(selectLanguage("LoginInfo"), "");
    Files::setRoots(kPackage, "none");
    ASSERT_TRUE(SQLite::setLocalSQLServer("sqlite.db"));
    ASSERT_TRUE(SQLite::setLocalSQLServer("elsewhere.db")) << "open already";
    EXPECT_NE(selectLanguage("LoginInfo"), "");
    // The apostrophe would end a text in SQL; the search has to treat it as an ordinary sign.
    EXPECT_EQ(selectLanguage("no such ' text"), "");
    EXPECT_TRUE(SQLite::getActionListByName("nobody_0").isAbsent());
    EXPECT_FALSE(SQLite::exists("SELECT * FROM chapter WHERE Id = :id", SqlParameter::record({{"id", -5}})));
    int most = SQLite::getMaxID("Id", "citystreet");
    EXPECT_GT(most, 7);
    // The rows below the highest Id plus that one row are the whole table, which checks the
    // condition and its parameter together.
    EXPECT_EQ(SQLite::getRecordNum("citystreet", "Id", SqlParameter::record({{"id", most}}), "WHERE Id < :id") + 1,
              SQLite::getRecordNum("citystreet", "Id"));
    // Pages count from 1, so page 2 with two rows each begins at the third row, all[2].
    Value second = SQLite::pageList("SELECT Id FROM citystreet ORDER BY Id", {}, 2, 2);
    Value all = SQLite::query("SELECT Id FROM citystreet ORDER BY Id");
    EXPECT_EQ(second.size(), 2);
    EXPECT_EQ(second[0]["Id"], all[2]["Id"]);
    // No result is expected; the query just has to run without throwing.
    SQLite::getItemFromNpcByRank(1, 1);

    Common::updateInfo = make<UpdateInfo>();
    EXPECT_FALSE(isHavePackByStreetId(-5));
    EXPECT_FALSE(isHavePack(1, -5));
}

TEST(TimerUtil, callsEachEffectUntilItsTimeIsOver)
{
    Clock::hold();
    auto actor = make<HeroClip>(std::vector{Ref<Texture>(make<Bitmap>(1, 1)->texture())});
    struct Case {
        int duration, period, calls, lastTick;
    };
    // The first call comes at registration, tick 0, so a duration of 8 ends at tick 7. With 50 and
    // a period of 2 there is that call, 24 at the ticks 2 to 48 and a last one at 49, 26 in all. A
    // period of 0 calls once and never reports the end.
    const Case cases[] = {{8, 1, 8, 7}, {50, 2, 26, 49}, {1, 1, 1, 0}, {5, 0, 1, -1}};
    auto& ticker = TimerUtil::instance().initDeply(100ms);
    for (const Case& c : cases) {
        ticker.start();
        int calls = 0, tick = 0, over = -1;
        auto call = [&](HeroClip*, int, const TimerUtil::Actors&, bool isEffOver) {
            ++calls;
            if (isEffOver) over = tick;
        };
        // The same effect on the same actor, registered twice, must not double the calls.
        for (int twice = 0; twice < 2; ++twice) ticker.registerTimerTar(c.duration, c.period, actor, 35, {}, call);
        for (tick = 1; tick <= 60; ++tick) {
            Clock::step(100);
            runTimers();
        }
        EXPECT_EQ(calls, c.calls) << c.duration;
        EXPECT_EQ(over, c.lastTick) << c.duration;
    }
    int late = 0;
    ticker.registerTimerTar(9, 1, actor, 35, {}, [&](auto&&...) { ++late; });
    ticker.clear();
    Clock::step(100);
    runTimers();
    EXPECT_EQ(late, 1) << "the fight has gone";

    auto pass = [&](int ticks) {
        late = 0;
        // Removes the effect of the previous run, which would otherwise still be registered for
        // this actor.
        ticker.clear();
        ticker.registerTimerTar(9, 1, actor, 35, {}, [&](auto&&...) { ++late; });
        for (int i = 0; i < ticks; ++i) {
            Clock::step(100);
            runTimers();
        }
        return late;
    };
    // Each sum is the call at registration plus the ticks: 3 when repeats are limited to 3, all 6
    // without a limit. After destroy() even start() brings no more ticks.
    ticker.initRepeat(3).start();
    EXPECT_EQ(pass(6), 1 + 3);
    ticker.initRepeat().start();
    EXPECT_EQ(pass(6), 1 + 6);
    ticker.destroy();
    ticker.start();
    EXPECT_EQ(pass(6), 1);
}

TEST(Extras, drawAndDelay)
{
    std::vector<double> radii{3, 10};
    // Four radii make four corners, and 45 degrees turn the diamond into an upright square
    // reaching about 7 from the centre at (10, 10). So (4, 4) is inside and (10, 1) outside;
    // unturned it would be the other way round.
    Ref<Bitmap> halo = drawRound(radii, 0x00C0FF, 0.5), shape = hexagon({10, 10, 10, 10}, 0, 10, 45);
    Ref<Bitmap> text = converTextToBitmap("<b>中</b>");
    auto opacity = [](Bitmap& picture, int x, int y) { return picture.pixel(x, y) >> 24; };
    int inked = 0;
    for (int i = 0; i < 400; ++i) inked += opacity(*text, i % 20, i / 20) > 0;
    const struct {
        const char* what;
        // Ranges, as edges and fonts may differ slightly. Two halos of 0.5 cover 1 - 0.5 * 0.5 =
        // 0.75, about 191 of 255, and one alone about 128.
        double is, least, most;
    } cases[] = {
        {"the largest radius first", radii[0], 10, 10},
        {"halos add up", double(opacity(*halo, 10, 10)), 185, 197},
        {"outside the inner one", double(opacity(*halo, 10, 3)), 125, 130},
        {"a square stands on its side", double(opacity(*shape, 4, 4)), 255, 255},
        {"and ends there", double(opacity(*shape, 10, 1)), 0, 0},
        {"a sign is written", double(inked), 20, 200},
        {"rectangles that touch", double(crossRect({0, 0, 10, 10}, {10, 0, 10, 10})), 0, 0},
        {"that overlap", double(crossRect({0, 0, 10, 10}, {9, 0, 10, 10})), 1, 1},
        {"the child of that name",
         double(selectXmlVo(*Xml::parse("<a><b name='x' n='1'/><b name='y' n='2'/></a>"), "y").integer("n")), 2, 2},
    };
    for (const auto& c : cases) {
        EXPECT_GE(c.is, c.least) << c.what;
        EXPECT_LE(c.is, c.most) << c.what;
    }

    Clock::hold();
    auto owner = make<Object>();
    int calls = 0;
    delay(
        owner, [&] { ++calls; }, 100ms, 3);
    // The fourth step has to add nothing, as the delay was asked for three calls.
    for (int wanted : {1, 2, 3, 3}) {
        Clock::step(100);
        runTimers();
        EXPECT_EQ(calls, wanted);
    }
}
