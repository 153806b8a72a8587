// The new-player guide on the real town, the real windows and the first fight.
#include "windows/goals/NewGuide.h"
#include "data/NewGuideSort.h"
#include "GuideTest.h"
#include "kit/MyControls.h"
#include "windows/goals/Achieve.h"
#include "windows/goals/newguide/Areas.h"
#include "windows/social/TeamName.h"

// Starts a lesson by setting the Common fields that hold its sort and step, without the server
// naming it. Progress is then read from two sides: the guide's own state, and the steps it has
// reported to the server.
class NewGuides : public GuideTest
{
protected:
    // The window is opened without arguments, so the sort and the step have to be in Common before
    // that call.
    void begin(int sort)
    {
        Common::newGuideSortId = sort;
        Common::step = 1;
        setNewGuideWindowTop();
        settle();
        step(0.2);
    }
    // Returns the steps reported since the last call: the first field of each 20013 request, with
    // "!" if its third field is "true". Step 1 with the flag and then step 2 give "1! 2 ". It
    // empties the server's whole record, requests with other codes included, so a second call
    // straight after returns "".
    std::string saved()
    {
        std::string all;
        for (const Request& request : server->requests())
            if (request.code == 20013) all += request.field(0) + (request.field(2) == "true" ? "! " : " ");
        server->clearRequests();
        return all;
    }
};

TEST_F(NewGuides, passTouchesOnToTheirTarget)
{
    // Sets the name while the concrete type is still known, then returns the plain Node reference
    // that lets buttons, lists and quads share one column of the table.
    auto named = [](auto node, const char* name) {
        node->setName(name);
        return Ref<Node>(node.get());
    };
    // Name, type, area and sort decide together. The same "taskList" takes the touch in area 1 but
    // nobody does in area 3, and "closeBt" goes to its owner as a button at sort 7 but is the
    // target itself as a quad at sort 26. A missing target or an empty name ends at Nobody.
    const struct {
        Ref<Node> target;
        int area, sort;
        TouchTaker taker;
    } kCases[] = {
        {named(make<Container>(), "joystick"), 0, 1, TouchTaker::Stick},
        {named(make<MyButton>(), "skillBt4"), 2, 1, TouchTaker::Target},
        {named(make<MyButton>(), "achieveBt"), 1, 22, TouchTaker::Target},
        {named(make<MyButton>(), "upSkillBt"), 4, 2, TouchTaker::Skills},
        {named(make<MyButton>(), "closeBt"), 6, 7, TouchTaker::Owner},
        {named(make<MyButton>(), "raidBg1"), 8, 19, TouchTaker::Nobody},
        {named(make<Quad>(1, 1), "jumpBox"), 2, 1, TouchTaker::JumpArea},
        {named(make<List>(), "taskList"), 1, 36, TouchTaker::TaskList},
        {named(make<List>(), "taskList"), 3, 36, TouchTaker::Nobody},
        {named(make<Quad>(1, 1), "closeBt"), 6, 26, TouchTaker::Target},
        {named(make<Quad>(1, 1), ""), 6, 7, TouchTaker::Nobody},
        {nullptr, 6, 7, TouchTaker::Nobody},
    };
    for (const auto& c : kCases)
        EXPECT_EQ(takerOf(c.target, c.area, c.sort), c.taker) << (c.target ? c.target->name() : "none") << c.area;
}

TEST_F(NewGuides, leadThroughAWindowWithTheFinger)
{
    enterTown();
    // Drops what entering the town has reported, so that the next text holds the lesson's steps
    // alone.
    saved();
    begin(NewGuideSort::Achieve);
    EXPECT_EQ(saved(), "1! 2 ");
    EXPECT_TRUE(guide().isLocked());
    // This tap reports step 2 a second time, and the guide still stands at 2 afterwards.
    step(0.5);
    tapAt(fingerTip());
    EXPECT_EQ(saved(), "2 ");
    step(1);
    look("guide_town"), checkRow();
    // The resting height serves both checks: the finger is more than 10 away while the touch
    // lasts, and back within 1 half a second after it.
    double y = finger()->y();
    touch(TouchPhase::Began, {300, 200});
    EXPECT_GT(std::abs(finger()->y() - y), 10) << "it shows itself to whoever touches something else";
    touch(TouchPhase::Ended, {300, 200});
    step(0.5);
    EXPECT_NEAR(finger()->y(), y, 1);
    EXPECT_FALSE(Common::achieveWin) << "beside the finger";
    EXPECT_EQ(guide()._currStep, 2);
    Rect button = find("achieveBt")->bounds(nullptr);
    EXPECT_NEAR(find("guideFinger")->x(), button.x + button.width / 2, 2);

    tapAt(fingerTip());
    ASSERT_TRUE(Common::achieveWin);
    EXPECT_EQ(saved(), "3 ");
    // The tap reports 3 at once, but step 4 needs the window it has opened, hence the second of
    // waiting.
    step(1);
    EXPECT_EQ(Common::step, 4) << "the list has come";
    look("guide_window"), checkRow();
    Common::achieveWin.window()->closeWin();
    step(0.1);
    EXPECT_FALSE(guide().isLocked()) << "its target has gone";
    // Common::step isn't touched here, so the guide picks the lesson up at the row it had reached,
    // and the next tap leads to 5 instead of starting over.
    openAchieveWindow();
    setNewGuideWindowTop();
    settle();
    step(1);
    EXPECT_TRUE(guide().isLocked());
    tapAt(fingerTip());
    EXPECT_EQ(guide()._currStep, 5);
    step(1);
    look("guide_close"), checkRow();
    tapAt(fingerTip());
    EXPECT_FALSE(Common::achieveWin);
    EXPECT_FALSE(Common::newGuideWin) << "the last row closes it";
    // One check for two fields: with sort and step both reset the sum is 0.
    EXPECT_EQ(Common::newGuideSortId + Common::step, 0);
}

TEST_F(NewGuides, continueWhenTheirEventHappens)
{
    using G = NewGuide;
    // Captureless lambdas fit the table's plain function pointer. Only the first event passes on a
    // result; the others return false after the comma, which matches the default of isTaken.
    constexpr auto won = [](G& guide) { return guide.checkBattleOverNew(); };
    constexpr auto closed = [](G& guide) { return guide.report(), false; };
    constexpr auto street = [](G& guide) { return guide.getNpc(), false; };
    constexpr auto talk = [](G& guide) { return guide.showTalk(), false; };
    constexpr auto named = [](G& guide) { return guide.createTeamName(), false; };
    // The result and the step are independent. A fight won at step 11 of sort 1 is taken over and
    // leads to 13, at 38 it is taken over but the step stays, and at 40 neither happens. An event
    // that the row doesn't wait for leaves the step alone, such as the talk at 41.
    const struct {
        bool (*happens)(G&);
        int sort, step, then;
        bool isTaken = false; ///< the guide ends the fight
    } kCases[] = {
        {won, 1, 11, 13, true}, {won, 1, 25, 27, true}, {won, 1, 38, 38, true}, {won, 1, 40, 40},
        {won, 15, 6, 8, true},  {won, 15, 7, 7},        {won, 15, 8, 8, true},  {won, 22, 11, 11},
        {closed, 1, 38, 38},    {closed, 1, 40, 41},    {street, 1, 41, 42},    {street, 1, 45, 47},
        {talk, 1, 41, 41},      {talk, 1, 42, 43},      {named, 1, 46, 46},     {named, 1, 47, 48},
    };
    enterTown();
    begin(NewGuideSort::Achieve);
    for (const auto& c : kCases) {
        Common::newGuideSortId = c.sort;
        Common::step = c.step;
        // Has to follow each change of the two fields, so that the guide works with the row of
        // this case and not with that of the case before.
        guide().initData2();
        EXPECT_EQ(c.happens(guide()), c.isTaken) << c.sort << " at " << c.step;
        EXPECT_EQ(Common::step, c.then) << c.sort << " at " << c.step;
    }

    // Naming the team while the window is open moves the guide one row, from 47 to 48, and no
    // further.
    openTeamNameWindow();
    settle();
    Common::newGuideSortId = NewGuideSort::Battle;
    Common::step = 47;
    guide().initData2();
    guide().createTeamName();
    EXPECT_EQ(Common::step, 48) << "waits until the window closes";

    // With the window closed before the row is loaded, nothing holds the guide at 48, and a tenth
    // of a second takes it to 50 without another event.
    Common::teamNameWin->closeWin();
    Common::step = 48; // stored when a team is named outside the guide
    guide().initData2();
    step(0.1);
    EXPECT_EQ(Common::step, 50);
}

/// The player couldn't leave a lesson that the server no longer names.
TEST_F(NewGuides, endWhenTheServerNamesNone)
{
    enterTown();
    // Each push names only one of the two fields, so a zero in either of them has to be enough to
    // end the lesson.
    for (const char* none : {"step", "newGuideSortId"}) {
        begin(NewGuideSort::Achieve);
        ASSERT_TRUE(guide().isLocked());
        push(20000, Value::record({{none, 0}}));
        step(0.1);
        EXPECT_FALSE(Common::newGuideWin) << none;
    }
    push(20000, Value::record({{"step", 0}})); // says it again
    EXPECT_FALSE(Common::newGuideWin);
}

/// Some servers tell everything that has changed, also the step that they have just been told.
TEST_F(NewGuides, goOnIfTheServerSendsTheirStepsBack)
{
    enterTown();
    saved();
    begin(NewGuideSort::Achieve);
    std::string all;
    // Plays the whole lesson in rounds of 0.3 s. The limit of 50 keeps a lesson that doesn't end
    // from hanging the test; the comparison below then fails.
    for (int i = 0; i < 50 && Common::newGuideWin; ++i) {
        // Copied before saved() empties the record, or there would be nothing left to send back.
        std::vector<Request> sent = server->requests();
        all += saved();
        if (finger()) tapAt(fingerTip()); // meanwhile the lesson goes on
        for (const Request& request : sent)
            if (request.code == 20013) push(20000, Value::record({{"step", request.number(0)}}));
        step(0.3);
    }
    // The last saved() adds what was reported after the final round. A returned step that threw
    // the guide back would show up here as a repeated number; only 2 comes twice, as it also does
    // without the echo.
    EXPECT_EQ(all + saved(), "1! 2 2 3 4 5 6 ");
    // The echo of the last step may arrive after the end and mustn't open the guide again.
    push(20000, Value::record({{"step", 6}}));
    EXPECT_FALSE(Common::newGuideWin);
}

/// The lesson starts while the town is already open and the bar with the button is still folded.
TEST_F(NewGuides, waitForAHiddenButton)
{
    enterTown();
    step(5);
    if (!Common::isNavigationOpen) tap("navBt"), step(1);
    // begin() would start at step 1, but this lesson is entered at its second row.
    Common::newGuideSortId = NewGuideSort::Card;
    Common::step = 2;
    setNewGuideWindowTop();
    step(1);
    EXPECT_TRUE(Common::newGuideWin);
}
