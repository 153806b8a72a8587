// Each row of each lesson, when its event comes at another time than usual.
#include "city/Jobs.h"
#include "data/SQLite.h"
#include "kestor/Jobs.h"
#include "Learner.h"
#include "server/Features.h"
#include "windows/goods/Fashionshop.h"

#include <set>

/// The parameter is the sort of the lesson.
class EachRow : public Learner, public testing::WithParamInterface<int>
{
protected:
    // The one lesson that a new player gets by entering the game. It has no entry to look up:
    // begin() enters anew for it, and all() adds it by hand.
    static constexpr int kFirst = NewGuideSort::Battle;

    // A sort that allLessons() doesn't contain keeps the default lesson, which is made of kFirst.
    void SetUp() override
    {
        Learner::SetUp();
        _isHasty = true;
        phone.draw(15);
        auto found = std::ranges::find(allLessons(), GetParam(), &Lesson::sort);
        if (found != allLessons().end()) _lesson = *found;
    }
    void begin() { GetParam() == kFirst ? enterAnew() : start(_lesson); }
    /// Plays until the condition holds, or the player has been free for a while. Returns an empty text, or where
    /// nothing has happened for a minute.
    template <class F> std::string playUntil(F holds)
    {
        constexpr double kStuck = 60, kFree = 15;
        int last = 0;
        // Each round is 0.1 s of game time. "since" counts from the last change of the row, and
        // "free" counts how long the player has been free without a break, so one busy moment sets
        // it back to 0. 15 s of freedom end the play as a success, 60 s at one row as a failure.
        for (double since = 0, free = 0; free < kFree && !holds(); since += 0.1) {
            if (std::exchange(last, row()) != row()) since = 0;
            if (since > kStuck) return look(fmt::format("stuck_{}", row())), fmt::format("stands at {}", row());
            free = isFree() ? free + 0.1 : 0;
            // Only ever set here and never cleared, so that a test can ask afterwards whether the
            // guide showed itself at any time. The caller resets it.
            if (finger() || (isGuided() && (shown("tipWinBox") || shown("talkDownBox")))) _isSeen = true;
            if (Common::fashionshopWin) Common::fashionshopWin->closeWin();
            if (!free) play();
            step(0.1), settle();
            if (NativeConfirm::isAnyOpen()) steer(0), answer();
        }
        return "";
    }
    /// Whether the lesson is over, or only waits until he opens its window.
    bool isFree()
    {
        bool isQuiet = !isGuided() || (!guide().isLocked() && !finger() && !shown("tipWinBox"));
        return inStreet() && isQuiet && !Common::storyWin && !Common::teamNameWin && !shown("skip");
    }

    Lesson _lesson{kFirst, ""};
    bool _isSeen = false;
};

TEST_P(EachRow, canBeFollowedAfterALogin)
{
    int sort = GetParam();
    bool isFirst = sort == kFirst;
    // The setting and the server have to name the same user, or the server would play another
    // player than the one who logs in.
    if (isFirst) Settings::set("channelUserId", "somebody new"), server->play("somebody new");
    for (const Value& hero : server->player["RoleList"])
        if (_lesson.level) hero.set("Lv", _lesson.level);
    if (_lesson.prepare) _lesson.prepare(*server);
    featureState(*server, "Lessons").set("IsOver", true);
    // These are shown in the next fight with a new skill, in their own window, or after another lesson.
    constexpr int kElsewhere[] = {NewGuideSort::Battle_1,       NewGuideSort::Battle_2, NewGuideSort::Battle_3,
                                  NewGuideSort::StrengthenRing, NewGuideSort::Pet,      NewGuideSort::ChangeLeader1};
    bool isElsewhere = std::ranges::find(kElsewhere, sort) != std::end(kElsewhere);
    constexpr const char* kRows = "SELECT Step, ControlName FROM newguide WHERE NewGuideSortId = :id";
    // Takes each row in turn as the place where the player left the game, and logs in there.
    for (const Value& row : SQLite::queryById(kRows, sort)) {
        int at = row["Step"].toInt();
        SCOPED_TRACE(at);
        // The server's player has to stand at the row before the login, which is when the guide
        // learns its place. The first round enters the game; later ones already have a connection
        // and start anew.
        server->player.merge(Value::record({{"NewGuideSortId", sort}, {"Step", at}}));
        Common::socketConn ? startAnew() : enterGame();
        closeGreetings();
        _isSeen = false;
        std::set<int> rows;
        // Stops at the fourth different value of row(), which shows that the lesson moves on, so
        // the rest needn't be played for each start.
        EXPECT_EQ(playUntil([&] { return rows.insert(this->row()), rows.size() > 3; }), "");
        if (inStreet() && !isGuided()) EXPECT_TRUE(canWalk());
        if (row["ControlName"] == "closeBt") EXPECT_FALSE(_isSeen) << "he has learned it, and only had to leave";
        // The later rows that still point at something, apart from closing a window. If there are
        // none, the guide may rightly stay away.
        Value left = SQLite::query("SELECT Step FROM newguide WHERE NewGuideSortId = :sort AND Step > :step AND "
                                   "ControlName NOT IN ('', 'closeBt', 'moneyBigBlackBox')",
                                   SqlParameter::record({{"sort", sort}, {"step", at}}));
        if (_isSeen || left.empty()) continue;
        // Nothing was shown although something is left to learn. That is allowed only for the
        // lessons above, and their step has to stay stored so that they can come later.
        EXPECT_TRUE(isElsewhere) << "it begins again if he can't follow it there";
        EXPECT_GT(server->player["Step"].toInt(), 0) << "it isn't saved as over";
    }
}

TEST_P(EachRow, goesOnIfTheLineBreaks)
{
    begin();
    // Drops the connection once at each new row. While row() is 0 the last row is kept, so coming
    // back to the same one doesn't drop it again. The condition never holds, so the lesson is
    // played to its end.
    EXPECT_EQ(playUntil([&, last = 0]() mutable {
                  if (row() && std::exchange(last, row()) != row()) server->drop();
                  return false;
              }),
              "");
}

/// Each row that waits without showing a control begins once more after its event.
TEST_P(EachRow, goesOnIfItsEventHasJustHappened)
{
    begin();
    std::set<int> repeated;
    EXPECT_EQ(playUntil([&, last = 0]() mutable {
                  // row() holds the sort and the step in one number: 1011 is step 11 of sort 1.
                  int before = std::exchange(last, row()), sort = before / 1000;
                  // Acts only when a row has just been left within the same lesson. The set lets
                  // each row be repeated once; without it the guide would be thrown back for ever.
                  if (before == row() || sort != row() / 1000 || !repeated.insert(before).second) return false;
                  Value waited =
                      SQLite::query("SELECT Step FROM newguide WHERE NewGuideSortId = :sort AND Step = :step "
                                    "AND ControlName = ''",
                                    SqlParameter::record({{"sort", sort}, {"step", before % 1000}}));
                  if (waited.empty()) return false;
                  // Puts the guide back on the row whose event is already over. It has to find its
                  // way on without that event coming again.
                  Common::step = before % 1000;
                  guide().initData2();
                  // Otherwise the jump back would look like another row being left.
                  last = row();
                  return false;
              }),
              "");
}

// The first lesson comes from no list, so it is added here. The suite takes its parameters from
// this before a fixture exists, hence a free function.
static std::vector<int> all()
{
    std::vector<int> sorts{NewGuideSort::Battle};
    for (const Lesson& lesson : allLessons()) sorts.push_back(lesson.sort);
    return sorts;
}
INSTANTIATE_TEST_SUITE_P(OfLesson, EachRow, testing::ValuesIn(all()));
