/*
 * Builds the small world in which the actor tests run: a held clock, a database that is either the
 * package's or an empty one with the real schema, and a stage on which one picture serves as every
 * atlas. Tests add rows with frames and sql, put actors on the stage with actor, and install a
 * recording battle with fight. TearDown empties the shared caches, because they are global and
 * would carry clips into the next test.
 */
#include "actors/ActorTest.h"

#include "battle/attacks/TimerUtil.h"
#include "battle/Battle.h"
#include "data/Common.h"
#include "data/SQLite.h"
#include "Places.h"
#include "stage/actors/HeroClipCache.h"
#include "stage/actors/SkillCache.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"

#include <fmt/format.h>
#include <fstream>
#include <sqlite3.h>
#include <sstream>

constexpr int kPlayer = 7;

void ActorTest::SetUp()
{
    Clock::hold();
    Common::userId = kPlayer;
    Common::isHaveSound = false; // loaded sounds are never freed
    if (usesPackage()) {
        Files::setRoots(kPackage, folder.path / "storage");
    } else {
        std::filesystem::create_directories(folder.path / "package");
        std::ostringstream schema;
        schema << std::ifstream(kTables + "/00-schema.sql").rdbuf();
        sql(schema.str());
    }
    ASSERT_TRUE(SQLite::setLocalSQLServer("sqlite.db"));

    Common::gpuStage = make<GpuStage>();
    settle();
    TimerUtil::instance();
    ScreenTest::SetUp(); // counts the objects again: the render tree and the ticker are never freed
    auto picture = make<Bitmap>(64, 128, 0x8080FF, 1);
    Common::gpuStage->roleRender->_resTextureContainer["look"] = picture->texture();
    for (const char* name : {"role_1", "role_2", "role_4", "monsters"})
        Common::gpuStage->mainRender->skillEffectArr[name] = picture->texture();
}

void ActorTest::TearDown()
{
    Common::gpuStage->roleRender->_roleSprite->removeAll(true);
    Common::gpuStage->roleRender->_resTextureContainer.clear();
    Common::gpuStage->mainRender->skillEffectArr.clear();
    SkillCache::clearAllSkill();
    HeroClipCache::idle.clear();
    battle = nullptr;
    Common::battleWin.clear();
    Common::gpuStage = nullptr;
    ScreenTest::TearDown();
}

void ActorTest::sql(const std::string& statement)
{
    sqlite3* database = nullptr;
    sqlite3_open((folder.path / "package/sqlite.db").c_str(), &database);
    char* error = nullptr;
    // One transaction holds all statements. If one fails, sqlite3_exec stops before the COMMIT,
    // and closing the connection rolls everything back.
    std::string quick = "PRAGMA synchronous = OFF; BEGIN; " + statement + "; COMMIT";
    sqlite3_exec(database, quick.c_str(), nullptr, nullptr, &error);
    EXPECT_EQ(error, nullptr) << error << "\n" << statement.substr(0, 200);
    sqlite3_close(database);
}

void ActorTest::frames(const std::string& name, std::initializer_list<Frame> frames, bool isEffect)
{
    const char* table = isEffect ? "actionskillinfo" : "actioninfo";
    std::string all;
    int number = 0;
    for (const Frame& frame : frames) {
        // The counter starts at 1 and is raised first, so the first picture of a test has the id
        // 2. Ids stay unique over all calls, which lets the UPDATE below find exactly the row just
        // inserted.
        all += fmt::format("INSERT INTO actionparts VALUES ({},0,0,{},{},{},{});", ++_pictures, frame.w, frame.h,
                           frame.px, frame.py);
        all += fmt::format("INSERT INTO {}(name,roundNum,PicId,Time) VALUES ('{}',{},{},{});", table, name, ++number,
                           _pictures, frame.time);
        if (*frame.columns) all += fmt::format("UPDATE {} SET {} WHERE PicId={};", table, frame.columns, _pictures);
    }
    sql(all);
}

Ref<HeroClip> ActorTest::actor(int roleId, double x)
{
    std::string stand = std::to_string(roleId) + "_1";
    // Gives the actor two default frames to stand in, unless the test has already added its own
    // "_1" action.
    if (SQLite::getActionListByName(stand).isAbsent()) frames(stand, {{}, {}});
    auto clip = Common::gpuStage->roleRender->addHero("look", stand);
    clip->_resName = "look";
    clip->_roleId = roleId;
    clip->_id = roleId;
    // Role ids below 6 are the player's; others, such as 102, get user 0 and their own id as army
    // sort.
    clip->_userId = roleId < 6 ? kPlayer : 0;
    clip->_armySortId = roleId < 6 ? 0 : roleId;
    clip->_weight = 100;
    clip->move(x, clip->groundY());
    clip->setNowHp(100);
    return clip;
}

void ActorTest::fight()
{
    battle = make<FakeBattle>();
    Common::battleWin.set(battle);
}
