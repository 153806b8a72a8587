// The gold run's rules without a screen: each layout alone, and whole runs.
#include "RunPlayer.h"
#include "server/Caller.h"

#include "data/SQLite.h"
#include "stage/actors/ActionRows.h"

#include <fmt/format.h>

namespace
{

// Plays the gold run at 60 frames a second without drawing it, with a RunPlayer that decides when
// to jump. GoldRun joins the model, the road and this player, and counts the blows that the hero
// takes. The fixture gets a run record from the server, opens the game's database for the layouts
// and holds the clock, so that time moves just when a test passes it. One test tries the layouts
// singly, the other judges whole runs by statistics.
struct GoldRun {
    /// `seconds` of the run have already passed when the road begins.
    GoldRun(const Value& record, RunPlayer player, int seconds = 0) : player(std::move(player))
    {
        model->takeRecord(record.copy());
        model->requestStarting();
        // Without a road nothing can hit the hero yet; just the model's timers advance, so the
        // road begins at the speed of that second.
        for (; seconds > 0; --seconds) pass(1);
        road = make<ParkourRoad>(*model);
        listen(model.get(), ParkourDataModel::THE_HERO_HP_CHANGED, model, [this] { ++blows; });
    }
    Rect picture(const std::string& action) const
    {
        // The first picture of the action stands for all of it. Its offsets are negated to give
        // the corner relative to the hero's own position.
        const ActionRow& row = actionRows(model->myHeroData["RoleId"].toText() + "_" + action)[0];
        return {double(-row.px), double(-row.py), double(row.w), double(row.h)};
    }
    void pass(double seconds)
    {
        Clock::step(seconds * 1000);
        runTimers();
    }
    void frame()
    {
        constexpr double kFrame = 1 / 60.0;
        road->heroPicture = picture(road->isJumping() ? "100" : "2");
        if (player.leaps(*model, *road, kFrame)) road->jump();
        pass(kFrame);
        bool wasHeld = model->is(HERO_OBSTRUCT);
        road->advance(kFrame);
        // Being held by a wall is a state that lasts for several frames, so just its beginning
        // counts.
        if (model->is(HERO_OBSTRUCT) && !wasHeld) ++blows;
    }

    RunPlayer player;
    Ref<ParkourDataModel> model = make<ParkourDataModel>();
    Ref<ParkourRoad> road;
    int blows = 0; ///< hits by bombs, missiles and walls
};

struct Road : Caller {
    void SetUp() override
    {
        Caller::SetUp();
        signIn();
        record = ask(10225, "8", 10200);
        // Layouts are read from the database, which can be opened once the package folder is
        // known.
        Files::setRoots(kPackage, folder.storage());
        ASSERT_TRUE(SQLite::setLocalSQLServer("sqlite.db"));
        Clock::hold();
    }
    Folder folder;
    Value record;
};

} // namespace

TEST_F(Road, everyLayoutCanBePassedAtTheLowestAndTheHighestSpeed)
{
    int layouts = SQLite::query("SELECT MAX(Type) AS Most FROM build_member")[0]["Most"].toInt();
    ASSERT_GE(layouts, 20);
    for (int layout = 1; layout <= layouts; ++layout)
        for (int seconds : {0, 175}) {
            SCOPED_TRACE(fmt::format("layout {} after {} s", layout, seconds));
            GoldRun run(record, {.late = 0.2}, seconds);
            Value rows = ParkourDataModel::layout(layout, 1);
            run.road->appendElements(rows);
            // The distance runs into the negative. One screen width beyond the last element, the
            // hero has left it behind.
            double end = rows[rows.size() - 1]["X"].toReal() + Common::screenWidth;
            while (run.road->distance() > -end && run.model->is(HERO_RUN)) run.frame();
            EXPECT_TRUE(run.model->is(HERO_RUN));
            EXPECT_EQ(run.blows, 0);
        }
}

TEST_F(Road, runsGetHarderAndNobodyEarnsTheMaximum)
{
    // A minute of 60 frames a second, so 3600 frames.
    constexpr int kRuns = 20, kMinute = 60 * 60;
    int blows[3] = {}, ended = 0;
    for (int i = 0; i < kRuns; ++i) {
        // Fixed seeds make the twenty runs the same every time, which the limits below rely on.
        seedChance(i + 1);
        GoldRun run(record, {.late = 0.3, .errs = 0.08, .overlooks = 2});
        for (int frame = 0; run.model->is(HERO_RUN); ++frame) {
            int before = run.blows;
            run.frame();
            // Frame 3600 opens the second minute; from frame 7200 on everything falls into the
            // last group.
            blows[std::min(frame / kMinute, 2)] += run.blows - before;
            // True for one frame at most, so a run counts once if it reaches three minutes.
            ended += frame == 3 * kMinute;
        }
        EXPECT_LT(run.model->eatMoney(), record["MaxGameMoney"].toInt());
        EXPECT_GT(run.model->eatMoney(), record["MaxGameMoney"].toInt() / 3);
    }
    EXPECT_GT(blows[2], blows[1] * 3 / 2) << "the first minute doesn't count: at low speed a jump must be exact";
    EXPECT_GT(ended, kRuns / 2) << "hard, but fair";
}
