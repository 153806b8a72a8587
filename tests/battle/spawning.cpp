/*
 * Checks how waves and fighters come into a fight. The first test calls plain functions for the
 * way to the next area and its limits; the second one sends 10200 records made by hand and reads
 * the result from the fighters on the stage. Its parts share one record and one list of armies,
 * which change as the test goes on, so their order matters.
 */
#include "battle/FightTest.h"
#include "battle/phases/Rounds.h"
#include "data/RoleObj.h"
#include "stage/actors/Atlases.h"

#include <fmt/format.h>

using namespace battle;

TEST(Rounds, theWayToTheNextArea)
{
    struct Case {
        int waves, wave, distance;
    } ways[] = {{1, 1, 0}, {2, 1, 1024}, {3, 1, 600}, {3, 2, 600}, {4, 3, 400}, {5, 1, 200}, {5, 4, 400}, {5, 5, 0}};
    for (const auto& c : ways) EXPECT_EQ(goDistance(c.waves, c.wave), c.distance) << c.waves << " " << c.wave;

    EXPECT_EQ(nextArea({0, 850}, 600, 500, 40), (Range{540, 1434}));
    EXPECT_EQ(nextArea({0, 850}, 600, 1100, 40), (Range{854, 2000}));
    // Both limits move by the distance but stay on the map: {850, 2000} - 600 gives {250, 1400},
    // while {250, 1400} - 600 would give {-350, 800} and becomes {0, 854}.
    EXPECT_EQ(nextArea({850, 2000}, -600, 900, 40), (Range{250, 1400}));
    EXPECT_EQ(nextArea({250, 1400}, -600, 300, 40), (Range{0, 854}));
}

TEST_F(FightTest, fightersAreMadeFromRecords)
{
    server->habits = {};
    enterTown();
    enterStage();
    int hp = Common::roleInfoList[1]->AllMaxHp();
    // This differs from the NowHp of 400 in the record below, so the hp / 2 in the expected text
    // proves which of the two the player's own fighter takes.
    Common::roleInfoList[1]->setNowHp(hp / 2);
    auto army = [](int id, int role, std::initializer_list<Value::Pair> more) {
        Value record = Value::record({{"Id", id},
                                      {"RoleId", role},
                                      {"FashionId", 1},
                                      {"Camps", 2},
                                      {"MaxHp", 500},
                                      {"NowHp", 400},
                                      {"MaxMp", 50},
                                      {"RoleSpeed", 10},
                                      {"Weight", 100},
                                      {"Area", 101},
                                      {"AtkArea", 99},
                                      {"SkillInfos", Value::list()}});
        record.merge(Value::record(more));
        return record;
    };
    int user = Common::userId;
    Value armies = Value::list({
        army(1, 1, {{"UserId", user}, {"HeroId", 9}, {"Camps", 1}, {"IsHead", true}, {"Position", 1}, {"MaxHp", hp}}),
        army(2, 4, {{"UserId", 77}, {"HeroId", 8}, {"Camps", 1}, {"Position", 2}, {"IsHead", true}}),
        army(3, 502, {{"ArmySortId", 502}, {"IsBoss", true}, {"IsHead", true}}), army(4, 101, {{"ArmySortId", 101}}),
        army(5, 999, {{"ArmySortId", 0}}), // has no pictures
    });
    Value record = Value::record({{"BattleId", 1},
                                  {"BattleType", BattleKind::Street},
                                  {"UserCamps", 1},
                                  {"NowRound", 0},
                                  {"MaxRound", 1},
                                  {"NowPic", "npc_2"},
                                  {"NowSkillPic", "npc_2"},
                                  {"Infos", armies}});
    Common::groupCityStreetId = 9; // nobody hides in the first stage
    push(10200, record);
    std::string all;
    for (HeroClip* a : battle()._allArmyArr)
        all += fmt::format("{}{}{} {}{} {}/{} reach{} | ", a->_id, battle()._myArmyArr.has(a) ? "own" : "foe",
                           a->_isLeader ? "*" : "",
                           a->_userId == 77 ? ""
                           : a->_scaleX > 0 ? ">"
                                            : "<",
                           a->visible() ? "" : " hidden", a->nowHp(), a->maxHp, a->_atkArea);
    // The other player's fighter keeps his 400 of 500, but the enemies start with full health and
    // reach 10 less than their AtkArea. Army 5 is missing, for it has no pictures.
    EXPECT_EQ(all, fmt::format("1own* > {}/{} reach99 | 2own*  400/500 reach99 | 3foe < 500/500 reach89 | "
                               "4foe > 500/500 reach89 | ",
                               hp / 2, hp));
    EXPECT_EQ(leader()._id, 1);
    EXPECT_NEAR(leader().x(), 100, 1);

    // Hidden enemies appear a few at a time.
    for (int id = 10; id < 18; ++id) armies.push(army(id, 101, {{"ArmySortId", 101}}));
    // The record still holds the same list, so the eight new enemies are sent too.
    push(10200, record);
    auto shown = [&] { return battle()._enemyArmyArr.count([](const HeroClip& foe) { return foe.visible(); }); };
    std::vector<int> counts;
    // The step runs after each count, so these are the numbers at 0, 0.5, 1 and 1.5 s: four at
    // first, later two more at a time.
    for (int i = 0; i < 4; ++i, step(0.5)) counts.push_back(shown());
    EXPECT_EQ(counts, (std::vector{4, 4, 6, 8}));
    record.set("Infos", Value::list({armies[0], army(20, 101, {{"ArmySortId", 101}, {"IsBoss", true}})}));
    push(10200, record);
    EXPECT_EQ(shown(), 1) << "a hidden boss appears, even if he is alone";
    record.set("Infos", armies);

    // If all appear at once, some would stand outside the area. They and the rings of their arrival are pushed inside.
    Common::groupCityStreetId = 7;
    push(10200, record);
    step(0.05);
    // Looks at each Clip in the layer and not only at the fighters, because the rings have to be
    // inside as well. The cast skips other children.
    for (int i = 0; i < actorLayer()->count(); ++i)
        if (auto* clip = dynamic_cast<Clip*>(actorLayer()->childAt(i))) EXPECT_GE(clip->x(), battle()._minRoleX);
}
