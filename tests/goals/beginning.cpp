// The first minutes of a new account, on the real client, town and fights.
#include "data/GuideSteps.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "GuideTest.h"
#include "kestor/Jobs.h"
#include "server/Features.h"
#include "windows/goals/First.h"
#include "windows/goals/NewGuide.h"
#include "windows/heroes/skill/Skill.h"
#include "wire/ClientSocket.h"

#include <fmt/format.h>
#include <sqlite3.h>

// Plays a new account through the film, the first guide and the tasks behind it. A test enters the
// game, then names a goal to playUntil(), which lets play() act in ticks of 0.1 seconds until the
// goal holds. An empty answer means success; otherwise the text names the task, guide and row
// where the player got stuck. _isHasty and _waits set how long he hesitates at each row and must
// be set before the call. Derived fixtures replace the tables, watch for functions without a
// lesson, or start at a later task.
class Beginnings : public GuideTest
{
protected:
    static std::string place()
    {
        // Serves as the mark of progress and as the name of a picture. Task 2 in row 5 of guide 36
        // gives "task02_guide36_05".
        return fmt::format("task{:02}_guide{:02}_{:02}", Common::nowTaskId, Common::newGuideSortId, Common::step);
    }
    /// Plays until the condition holds. Returns an empty text, or the place where nothing has happened for a minute.
    template <class F> std::string playUntil(F holds)
    {
        constexpr double kStuck = 60;
        // Without _isHasty, _waits has no effect. A hasty player with _waits at 0 acts in every
        // tick.
        const double reads = _isHasty ? _waits : 1.5; // time to read, long enough for a guide that waits for the street
        std::string last;
        for (double since = 0; !holds(); since += 0.1) {
            step(0.1);
            settle();
            // Any change of task, guide or row restarts the clock. A long fight within one row
            // doesn't, so it must end within the minute.
            if (std::string now = place(); now != last) last = now, since = 0;
            if (since > kStuck) return look("stuck"), last;
            if (since < reads) continue;
            // The window is one tick wide, so each place is checked once, after its windows have
            // had time to settle and before play() can leave the row. Hasty players skip these
            // checks.
            if (!_isHasty && since < reads + 0.1) look("first_" + last), checkRow();
            play();
        }
        return "";
    }

    double _waits = 0; ///< seconds before a hasty player does something, in each row of the guide
};

/// Tables made by somebody else, with only those columns of the guide that its overlay reads.
class ForeignTables : public Beginnings
{
protected:
    void SetUp() override
    {
        // Copies the wanted columns into a new table that then takes the old one's name. "On",
        // "Left" and "Right" are quoted because they are SQL keywords.
        constexpr const char* kLean =
            "CREATE TABLE lean AS SELECT NewGuideSortId, Step, NextStep, ControlArea, ControlName, IsShowTip, TipName, "
            "IsCenter, \"On\", Down, \"Left\", \"Right\", X, Y, IsShowTipk, TipkInfo, TipOn, TipDown, TipLeft, "
            "TipRight, "
            "Sound, IsLockUI, IsShowStory, StoryInfo, Pic, IsAtk, Info, Explain, IsBattle FROM newguide;"
            "DROP TABLE newguide; ALTER TABLE lean RENAME TO newguide; ALTER TABLE card DROP COLUMN EffId;";
        // The changed copy goes into the override folder, and the package keeps its own tables.
        std::filesystem::path tables = folder.storage() / Files::kOverride / "sqlite.db";
        create_directories(tables.parent_path());
        copy_file(std::filesystem::path(kPackage) / "sqlite.db", tables);
        sqlite3* database = nullptr;
        // A fatal failure in SetUp() makes GoogleTest skip the test's body, so nothing is played
        // with half-made tables.
        ASSERT_EQ(sqlite3_open(tables.c_str(), &database), SQLITE_OK);
        EXPECT_EQ(sqlite3_exec(database, kLean, nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(database);
        sqlite3_close(database);
        // Comes last, so that the changed tables are closed and in place before the base fixture
        // sets up.
        Beginnings::SetUp();
    }
};

TEST_F(ForeignTables, leadFromTheFilmIntoTheFirstStage)
{
    enterAnew();
    // Proves that the changed tables are in use: Name is not among the columns that kLean keeps.
    ASSERT_FALSE(SQLite::query("SELECT * FROM newguide")[0].has("Name"));
    EXPECT_EQ(playUntil([] { return Common::newGuideSortId == NewGuideSort::Battle && Common::step >= 27; }), "");
    EXPECT_FALSE(battle()._enemyArmyArr.any([](const HeroClip& army) { return !army._isDead; })) << "all have fallen";
    // The guide may vanish for a moment during the first fight, so a finished login is required as
    // well.
    EXPECT_EQ(playUntil([] { return Common::isLoginFinish && !Common::newGuideWin; }), "");
    EXPECT_TRUE(isLearned(NewGuideSort::Battle)) << "it is over for good";
    EXPECT_NE(Common::userName, "初心少侠") << "it has a name";
    EXPECT_EQ(playUntil([&] { return inFight() && Common::streetId == 7; }), "");
    EXPECT_FALSE(Common::newGuideWin);
}

TEST_F(Beginnings, takeTheirTimeWhileOthersComeAndGo)
{
    constexpr int kNewFunctions = 45;
    enterAnew();
    _isHasty = true;
    ASSERT_EQ(playUntil([] { return Common::cityWin && Common::step == kNewFunctions; }), "");
    // Nothing steps between the arrival at this row and the message, so the message meets the row
    // in its first moment. It must not push the guide on.
    push(10600, Value::list({Value::record({{"UserId", 7001}, {"HeroId", 7001}, {"RoleId", 1}})}));
    EXPECT_EQ(Common::step, kNewFunctions) << "they are still flying to their places";
}

TEST_F(Beginnings, takeTheirTimeWithWhoeverReadsSlowly)
{
    enterAnew();
    _isHasty = true;
    // Must stay below the 60 seconds after which playUntil() gives up, or the player would be
    // called stuck before his first touch.
    _waits = 20;
    // Compares with >= because a row can pass between two looks at it.
    auto isThere = [](int row) { return Common::newGuideSortId == NewGuideSort::Battle && Common::step >= row; };
    ASSERT_EQ(playUntil([&] { return isThere(27); }), "");
    EXPECT_FALSE(battle()._enemyArmyArr.any([](const HeroClip& army) { return !army._isDead; })) << "all have fallen";
    ASSERT_EQ(playUntil([&] { return isThere(guide::kNamed); }), "");
    EXPECT_NE(Common::userName, "初心少侠") << "it has a name";
}

TEST_F(Beginnings, requestTheFirstFightAgainIfItIsRefused)
{
    // Set before the game is entered, so that the very first request is refused.
    server->reply(10200, -1);
    enterAnew();
    // Clears the old requests before each round. The second round can therefore end only if the
    // client asks again by itself.
    auto isRequested = [&] { return server->clearRequests(), playUntil([&] { return !asked().empty(); }); };
    for (int i = 0; i < 2; ++i) EXPECT_EQ(isRequested(), "");
}

/// The stick stays under the finger, even if the player taps elsewhere first.
TEST_F(Beginnings, keepTheStickVisible)
{
    enterAnew();
    _isHasty = true;
    ASSERT_EQ(playUntil([] { return Common::newGuideSortId == NewGuideSort::Battle && Common::step == 5; }), "");
    step(1);
    Node& stick = *Common::mainUIWin->_joystick.get();
    // Taken once, before the taps, so that a stick that creeps a little with each tap is noticed
    // too.
    Point place{stick.x(), stick.y()};
    for (Point beside : {Point{600, 300}, Point{60, 300}, Point{800, 440}}) {
        tapAt(onStage(beside));
        step(0.2);
        EXPECT_EQ(stick.alpha(), 1) << beside.x;
        EXPECT_TRUE(stick.x() == place.x && stick.y() == place.y) << beside.x;
    }
    ASSERT_EQ(playUntil([] { return Common::newGuideSortId == NewGuideSort::Battle && Common::step == 11; }), "");
    tapAt(onStage({400, 300}));
    step(0.2);
    EXPECT_EQ(stick.alpha(), 1) << "his foes may be behind him";
    EXPECT_TRUE(stick.x() == place.x && stick.y() == place.y) << "it doesn't stay where he has tapped";
}

/// Another finger rests on the screen, as when the other hand holds the device.
TEST_F(Beginnings, followTheThumbOnTheStick)
{
    enterAnew();
    _isHasty = true;
    ASSERT_EQ(playUntil([] { return Common::newGuideSortId == NewGuideSort::Battle && Common::step == 5; }), "");
    step(1);
    // This finger goes down first and stays down. The thumb is thus the second touch, and the
    // stick must follow it by its number, not by its order.
    touch(TouchPhase::Began, onStage({830, 300}), 2);
    touch(TouchPhase::Began, onStage({100, 380}), 1);
    touch(TouchPhase::Moved, onStage({180, 380}), 1);
    // play() isn't called here, so only the thumb's movement can lead to the next row.
    EXPECT_TRUE(wait([] { return Common::step > 5; }));
}

/// The first and the last of the three taught attacks must hit, even if the leader faces away from his enemies.
TEST_F(Beginnings, teachAttacksThatHit)
{
    enterAnew();
    _isHasty = true;
    auto health = [&] {
        int sum = 0;
        // Counts a foe below zero as zero. With -20 and 50 the sum is 50, so a blow beyond the
        // last point of health doesn't distort the comparison.
        for (HeroClip* foe : battle()._enemyArmyArr) sum += std::max(foe->nowHp(), 0);
        return sum;
    };
    for (int taught : {22, 24}) {
        ASSERT_EQ(playUntil([&] { return Common::newGuideSortId == NewGuideSort::Battle && Common::step == taught; }),
                  "");
        // Turns the leader's back to the nearest foe, so that a hit shows that the guide's attack
        // turns him around.
        leader().face(nearestFoe()->_centerX() < leader()._centerX() ? 1 : -1);
        int before = health();
        ASSERT_EQ(playUntil([&] { return Common::step > taught; }), "");
        // The row ends with the press, but the blow lands a little later.
        step(0.6);
        EXPECT_LT(health(), before) << "row " << taught;
    }
}

/// The guide ignores touches on the other skills, so they are hidden until the player may use them.
TEST_F(Beginnings, offerOnlyTheSkillThatTheyTeach)
{
    enterAnew();
    _isHasty = true;
    // Lists the visible buttons by number: "24" means the second and the fourth. The first isn't
    // looked at.
    auto offered = [&] {
        std::string buttons;
        for (int number = 2; number <= 5; ++number)
            if (battle().skillBt(number)->visible()) buttons += std::to_string(number);
        return buttons;
    };
    for (int taught : {22, 23, 24}) {
        ASSERT_EQ(playUntil([&] { return Common::newGuideSortId == NewGuideSort::Battle && Common::step == taught; }),
                  "");
        step(0.5);
        EXPECT_EQ(offered(), "4") << "row " << taught;
    }
    // The reconnect must not bring back the hidden buttons while the guide still teaches.
    server->drop();
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    tap("confirm");
    step(1), settle();
    EXPECT_EQ(offered(), "4") << "after a reconnect";
    ASSERT_EQ(playUntil([&] { return isLesson("free"); }), "");
    EXPECT_TRUE(wait([&] { return leader()._actionType == ActionType::Wait; }));
    EXPECT_EQ(offered(), "24") << "all that he has";
}

class Chapters : public Beginnings
{
protected:
    /// A function that has been open for more than a level without its lesson: the lesson's id, or 0. Treasures,
    /// outfits and the other dungeons don't count, since no new button shows them and their lessons come later.
    int unexplained()
    {
        // With 2, a function that opens at level 4 is reported from level 6 on, because the query
        // gets the player's level minus 2. This leaves time for a lesson that can't start at once.
        constexpr int kLate = 2;
        // Adds two lessons to those of the table: 24 from level 4 and 45 from level 15. column1
        // and column2 are SQLite's names for the columns of VALUES.
        constexpr const char* kOpen =
            "SELECT NewGuideSortId AS Sort FROM newcontrols WHERE NewGuideSortId > 0 AND LimitLv <= :lv UNION "
            "SELECT column1 FROM (VALUES (24, 4), (45, 15)) WHERE column2 <= :lv";
        for (const Value& open :
             SQLite::query(kOpen, SqlParameter::record({{"lv", server->player["UserLv"].toInt() - kLate}})))
            if (!featureState(*server, "Lessons").has(open["Sort"].toText())) return open["Sort"].toInt();
        return 0;
    }
};

TEST_F(Chapters, keepANewPlayerFighting)
{
    constexpr double kPatience = 180, kSeen = 20;
    constexpr int kAfterBoth = 66;
    enterAnew();
    std::string last;
    // Two clocks run here: since counts the time at one place, quiet the time without a fight.
    // Progress resets only the first, so a long chain of windows and walks still counts as boring.
    for (double since = 0, quiet = 0; Common::nowTaskId != kAfterBoth; since += 0.1, quiet += 0.1) {
        step(0.1);
        settle();
        if (std::string now = place(); now != last) {
            last = now, since = 0;
            EXPECT_EQ(unexplained(), 0) << last;
        }
        if (inFight()) quiet = 0;
        if (quiet > kPatience) look("bored");
        ASSERT_LT(quiet, kPatience) << last;
        // Outside a fight, choose() goes first, and play() acts only if there was nothing to
        // choose.
        if (since < 1.5 || (!inFight() && choose())) continue;
        // Closes windows that lead nowhere. Going back to 2 instead of 0 skips the reading time
        // but allows 18 more seconds before the next attempt.
        if (since > kSeen && inStreet() && !finger()) main->closeAllWinodws(), since = 2;
        play();
    }
}

/// A new account some tasks later, without lessons.
class MainLine : public Beginnings
{
protected:
    void enterAt(int task)
    {
        // The same name must be given to the server below, so that the client logs in to the
        // account prepared there.
        Settings::set("channelUserId", "somebody new");
        server->play("somebody new");
        // Without a row and a sort the account doesn't begin with the first guide; IsOver below
        // ends the other lessons.
        for (const char* guide : {"Step", "NewGuideSortId"}) server->player.set(guide, 0);
        reachTask(*server, task);
        featureState(*server, "Lessons").set("IsOver", true);
        for (int hero : {4002, 4003}) gain(*server, Value::record({{"goods", hero}}), Told::Silently);
        // Runs after the partners have joined, so that they reach level 5 along with the captain.
        for (const Value& hero : server->player["RoleList"]) setLevel(*server, hero, 5);
        enterGame();
    }
    bool isAt(int task) { return Common::nowTaskId == task && inStreet(); }
};

TEST_F(MainLine, leadsThroughTheStreetsOfAStage)
{
    enterAt(2);
    EXPECT_EQ(playUntil([] { return Common::streetId == 8; }), "");
}

TEST_F(MainLine, leadsIntoAFightThatTheMageOpens)
{
    enterAt(11);
    // Both must hold in the same tick: the fighter has role 2 and is in the middle of this attack.
    // The attack must be seen while the fight is on.
    auto isMage = [](const HeroClip& army) { return army._roleId == 2 && army._actionType == ActionType::Attack_22; };
    EXPECT_EQ(playUntil([&] { return inFight() && battle()._myArmyArr.any(isMage); }), "");
    EXPECT_EQ(playUntil([&] { return isAt(17); }), "");
}

TEST_F(MainLine, opensWindowsButDoesntAskForMoney)
{
    enterAt(17);
    EXPECT_EQ(playUntil([&] { return Common::skillWin.isReady(); }), "");
    step(1);
    look("task_skill");
    // The upgrade is pressed here because play() looks for no such button by itself.
    tap("upSkillBt");
    settle(), step(1);
    Common::skillWin.window()->closeWin();
    // Stops at whichever comes first, the offer or task 57; the next line tells which it was.
    EXPECT_EQ(playUntil([&] { return Common::firstWin || isAt(57); }), "");
    EXPECT_FALSE(Common::firstWin) << "no offer to pay in the first hour";
}

TEST_F(MainLine, teachesTheMapAlsoAfterALostConnection)
{
    enterAt(2);
    auto isTaught = [] { return Common::newGuideSortId == NewGuideSort::OpenBigMap && Common::newGuideWin; };
    ASSERT_EQ(playUntil(isTaught), "");
    server->drop();
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    tap("confirm");
    step(2), settle();
    EXPECT_TRUE(isTaught());
}

/// The connection breaks at each row. Whatever the row brings, such as a wave or a level, comes after the reconnect.
TEST_F(Beginnings, surviveALostConnectionAtEachRow)
{
    enterAnew();
    _isHasty = true;
    std::string last;
    // playUntil() asks this in every tick, so it also does the test's work: it confirms the alert
    // after a break and prepares the next one.
    auto isOver = [&] {
        if (Common::socketConn->isAlertTip()) tap("confirm");
        // last starts empty, so the first row gets its break too. Each new place prepares one cut,
        // so the same row isn't broken again and again.
        if (std::exchange(last, place()) != place()) server->cut(20013, GameServer::Cut::After);
        return Common::newGuideSortId != NewGuideSort::Battle && inStreet();
    };
    EXPECT_EQ(playUntil(isOver), "");
}

/// Two levels at once are celebrated once.
TEST_F(Beginnings, continueAfterALevelUpInTheFight)
{
    enterAnew();
    _isHasty = true;
    auto isAt = [](int row) { return Common::newGuideSortId == NewGuideSort::Battle && Common::step >= row; };
    ASSERT_EQ(playUntil([&] { return isAt(11); }), "");
    setLevel(*server, captain(*server), 3);
    // Reaching row 46 shows that the celebration doesn't hold up the guide for good.
    EXPECT_EQ(playUntil([&] { return isAt(46); }), "");
}

/// A player who leaves in the middle of a row continues where he can follow the guide.
class Returns : public Beginnings, public testing::WithParamInterface<std::pair<int, int>>
{
};

TEST_P(Returns, continueWhereTheGuideCanBeFollowed)
{
    _isHasty = true;
    for (int row = GetParam().first; row <= GetParam().second; ++row) {
        // Uses the same account in each round, so the player returns to what the previous round
        // has saved.
        enterAnew();
        bool hasRisen = row > guide::kRoad && Common::newGuideSortId == NewGuideSort::Battle;
        if (hasRisen) EXPECT_GE(Common::step, guide::kRoad) << "no level is gained twice";
        auto isThere = [&] { return Common::newGuideWin && Common::step >= row; };
        // Ends as well when no guide is left, since its later rows can't come any more.
        ASSERT_EQ(playUntil([&] { return isThere() || !Common::newGuideSortId; }), "") << "on the way to " << row;
        // Skips rows that were passed on the way. If row 23 was wanted and the player stands at
        // 25, the next round aims at 26.
        row = std::max(row, Common::step);
        main->jobs->session.backLogin();
        step(1);
    }
}

// Together the ranges cover rows 1 to 53 without a gap. Each range is a test with its own fixture,
// so they can run independently.
INSTANTIATE_TEST_SUITE_P(AtAnyRow, Returns,
                         testing::Values(std::pair(1, 9), std::pair(10, 22), std::pair(23, 27), std::pair(28, 32),
                                         std::pair(33, 37), std::pair(38, 44), std::pair(45, 53)));
