// Rules for the rows of the package. Each query below finds the rows that break a rule, and must find none.
#include "data/GuideSteps.h"

#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sstream>

namespace
{

// Many queries use LEFT JOIN and compare with IS NOT, which counts null as a value of its own. A
// street with IsOut = 1 whose city is missing joins a null, and 1 IS NOT NULL is true, so the row
// is reported. With <> the comparison would itself be null and the row would slip through. Keep
// this in mind when a rule is added or simplified.
struct Rule {
    // Printed on failure, so it is worded as what should hold.
    const char* rule;
    // Its columns are free to choose: they appear in the failure message and should let one find
    // the row. In a chain of UNION and EXCEPT, SQLite works from left to right, so a last EXCEPT
    // takes away from all that was gathered before it.
    const char* breaks;
};

// Counting rules compare aggregates of a group. Four streets of one group need the orders 0 to 3:
// the least is 0, the greatest is 4 - 1, and four values are distinct, which together exclude gaps
// and duplicates. The rule about the guide's lessons also reads the temporary table known, which
// the test has to create on the same connection before it runs the rules.
constexpr Rule kRules[] = {
    {"a street is outside exactly when its city is",
     R"(SELECT s.Id FROM citystreet s LEFT JOIN city c ON c.Id = s.CityId WHERE s.IsOut IS NOT c.IsOut)"},
    {"a street has a picture, a chapter and a main street of its own chapter",
     R"(SELECT s.Id FROM citystreet s LEFT JOIN res r ON r.Id = s.ResId LEFT JOIN chapter h ON h.Id = s.ChapterId
        LEFT JOIN citystreet g ON g.Id = s.GroupCityStreetId WHERE ifnull(r.Width, 0) <= 854 OR h.Id IS NULL OR
        g.ChapterId IS NOT s.ChapterId OR g.GroupCityStreetId IS NOT g.Id)"},
    {"the streets of a group count from 0 without gaps, and the last one of a stage ends it",
     R"(SELECT GroupCityStreetId FROM citystreet GROUP BY 1 HAVING min("Order") <> 0 OR max("Order") <> count(*) -
        1 OR count(DISTINCT "Order") <> count(*) OR sum(IsLast) <> max(IsOut) OR max("Order" * IsLast) <>
        max(IsOut) * (count(*) - 1))"},
    {"what stands in a street names its city and chapter and a known model",
     R"(SELECT l.Id FROM citylayout l LEFT JOIN citystreet s ON s.Id = l.CityStreetId LEFT JOIN res r ON r.Id =
        l.ResId WHERE l.CityId IS NOT s.CityId OR l.ChapterId IS NOT s.ChapterId OR ifnull(r.Pic, '') = '' OR
        r.CityId NOT IN (0, l.CityId))"},
    {"an exit leads to a place in the street it names, and some exit there leads back",
     R"(SELECT a.Id FROM citylayout a LEFT JOIN citylayout b ON b.Id = a.SendCityLayoutId WHERE a.ResSortId = 3
        AND (b.CityStreetId IS NOT a.SendCityStreetId OR (a.ResId NOT IN (2, 4) AND b.ResId <> 2 AND
        b.SendCityStreetId IS NOT a.CityStreetId)))"},
    {"every street outside has one place where fights begin",
     R"(SELECT s.Id FROM citystreet s LEFT JOIN citylayout l ON l.CityStreetId = s.Id AND l.IsBegin = 1 WHERE
        s.IsOut = 1 GROUP BY s.Id HAVING count(l.Id) <> 1)"},
    {"monsters patrol, or they never attack",
     R"(SELECT Id FROM citylayout WHERE ResSortId = 10 AND NOT PatrolArea > 0)"},
    {"a chapter is reached at a place in a town, its own where it has one",
     R"(SELECT h.Id FROM chapter h LEFT JOIN citylayout l ON l.Id = h.CityLayoutId LEFT JOIN citystreet s ON s.Id
        = l.CityStreetId WHERE s.IsOut IS NOT 0 OR (h.IsFB IS NULL AND s.ChapterId IS NOT h.Id))"},
    {"story chapters are numbered without gaps, dungeons far above them",
     R"(SELECT Id FROM (SELECT Id, IsFB, "Order" n, row_number() OVER (PARTITION BY IsFB ORDER BY "Order") i FROM
        chapter) WHERE CASE WHEN IsFB IS NULL THEN n <> i ELSE n < 100 END)"},
    {"cities differ in their atlas",
     R"(SELECT PicInfo FROM city c JOIN actionsort a ON a.Id = c.ActionSortId GROUP BY 1 HAVING count(*) > 1)"},
    {"a studied skill has its 20 levels and 4 breakthroughs, alike in strength",
     R"(SELECT Id FROM skill LEFT JOIN skillup u ON u.SkillId = Id WHERE IsStudy = 1 GROUP BY Id HAVING total(IsUp
        = 0) <> 20 OR total(IsUp) <> 4 OR count(DISTINCT Lv + u.BaseAtk * 100 + Mp * 1e6) <> 20)"},
    {"what may follow an action is a skill, one for each button",
     R"(SELECT a.RoleId, FrontAction, ButtonNum FROM skillaction a LEFT JOIN skill k ON k.RoleId = a.RoleId AND
        k.Action = a.Action GROUP BY 1, 2, ifnull(ButtonNum, 0) HAVING count(*) <> 1 OR ButtonNum IS NULL)"},
    {"from rest every class has its five buttons",
     R"(SELECT r.roleid FROM rolebutton r LEFT JOIN skill k ON k.RoleId = r.roleid AND k.ButtonNum = r.ButtonNum
        LEFT JOIN skillaction a ON a.RoleId = k.RoleId AND a.Action = k.Action AND a.FrontAction = 1 GROUP BY
        r.roleid HAVING count(a.Action) <> 5)"},
    {"who can stand can play all its skills",
     R"(SELECT RoleId, Action FROM skill WHERE RoleId || '_1' IN (SELECT name FROM actioninfo)
        AND RoleId || '_' || Action NOT IN (SELECT name FROM actioninfo))"},
    {"frames name pictures and effects that exist",
     R"(SELECT PicId FROM actioninfo UNION SELECT PicId FROM actionskillinfo EXCEPT SELECT id FROM actionparts
        UNION ALL SELECT * FROM (SELECT Ef FROM actioninfo WHERE Ef <> '' EXCEPT SELECT name FROM actionskillinfo))"},
    {"the buttons of the fight and the stages of the map have their pictures",
     R"(SELECT UpPic FROM skill WHERE UpPic <> '' UNION SELECT DownPic FROM skillaction UNION SELECT IconPic FROM
        citystreet WHERE IconPic <> '' EXCEPT SELECT Name FROM background_res)"},
    {"a combo names skills of its class",
     R"(SELECT c.RoleId, j.value FROM skillcombo_as c, json_each('[' || SkillIdArr || ']') j LEFT JOIN skill k ON
        k.Id = j.value WHERE k.RoleId IS NOT c.RoleId)"},
    {"each skill of a listed chain can follow the one before",
     R"(SELECT a.RoleId, a.Name, b.Name FROM skillcombo_as c, json_each('[' || SkillIdArr || ']') x,
        json_each('[' || SkillIdArr || ']') y ON y.key = x.key + 1 JOIN skill a ON a.Id = x.value JOIN skill b ON
        b.Id = y.value WHERE NOT EXISTS (SELECT * FROM skillaction n WHERE n.RoleId = a.RoleId AND n.FrontAction =
        a.Action AND b.Action IN (n.Action, UpAction)))"},
    {"a guide that starts by itself has its step",
     R"(SELECT NewGuideSortId, NewGuideStep FROM (SELECT NewGuideSortId, NewGuideStep FROM newcontrols UNION
        SELECT NewGuideSortId, NewGuideStep FROM herosup) WHERE NewGuideSortId > 0 EXCEPT SELECT NewGuideSortId,
        Step FROM newguide)"},
    {"the guide leads from where a lesson begins to each of its rows, and to all that the code knows",
     R"(WITH RECURSIVE way(sort, step) AS (SELECT NewGuideSortId, min(Step) FROM newguide GROUP BY 1 UNION SELECT
        NewGuideSortId, NewGuideStep FROM newcontrols UNION SELECT NewGuideSortId, NewGuideStep FROM herosup UNION
        SELECT sort, NextStep FROM way JOIN newguide n ON n.NewGuideSortId = sort AND n.Step = way.step)
        SELECT * FROM (SELECT * FROM way UNION SELECT * FROM known UNION SELECT NewGuideSortId, Step FROM newguide)
        WHERE sort > 0 AND step > 0 AND ((sort, step) NOT IN way OR (sort, step) NOT IN (SELECT NewGuideSortId, Step
        FROM newguide)))"},
    {"runner elements carry the sort of their kind, and no layout is empty",
     R"(SELECT m.rowid FROM build_member m LEFT JOIN build b ON b.Id = m.BuildId WHERE m.BuildSortId IS NOT
        b.BuildSortId UNION ALL SELECT top FROM (SELECT max(Type) top, count(DISTINCT Type) n FROM build_member)
        WHERE n <> top + 1)"},
    {"an array belongs to its class, a way to obtain something is its own kind",
     R"(SELECT Id FROM magic WHERE Id <> RoleId UNION ALL SELECT ID FROM gameguide WHERE Type <> ID)"},
    {"every achievement has a series and a goal",
     R"(SELECT a.id FROM success a LEFT JOIN successsort s ON s.id = a.SuccessSortId WHERE s.id IS NULL OR NOT
        a.NeedNum > 0)"},
    {"every VIP level sets every privilege",
     R"(SELECT VipLv FROM vipfunctioneff GROUP BY 1 HAVING count(*) <> (SELECT count(DISTINCT VipEffId) FROM
        vipfunctioneff))"},
    {"frames of one size stand on one foot point, so that no actor jumps between them",
     R"(SELECT substr(name, 1, instr(name, '_')) model, Width, Height FROM actioninfo JOIN actionparts ON id = PicId
        GROUP BY 1, 2, 3 HAVING count(DISTINCT Px * 10000 + Py) > 1)"},
    {"nothing happens in the first frame of an action",
     R"(SELECT name FROM actioninfo WHERE roundNum = 0 AND (IsAtk OR IsSkill))"},
    {"no text is empty", R"(SELECT Name FROM language WHERE ifnull(Info, '') = '')"},
};

// Called by sqlite3_exec() for each row of a result; rows is the std::string that the caller
// passed along. Each row begins with a space and its columns are parted by a bar, so the row (7,
// null) adds " 7|NULL". A query without rows leaves the string empty, which is what the rules are
// tested for.
int addRow(void* rows, int count, char** values, char**)
{
    // SQLite hands over SQL's null as a null pointer, from which no std::string may be built.
    for (int i = 0; i < count; i++)
        *static_cast<std::string*>(rows) += (i ? "|" : " ") + std::string(values[i] ? values[i] : "NULL");
    // Any other value would make SQLite abort the query.
    return 0;
}

} // namespace

// Runs every rule even when earlier ones fail, so that one run shows all that is wrong with the
// package.
TEST(Tables, haveConsistentRows)
{
    sqlite3* db = nullptr;
    // Opened for reading, a missing file is an error and isn't created as an empty database. The
    // test ends here in that case, since nothing below could work.
    ASSERT_EQ(sqlite3_open_v2(PACKAGE "/sqlite.db", &db, SQLITE_OPEN_READONLY, nullptr), SQLITE_OK);
    // A temporary table lies outside the file, so it can be created although the database is
    // read-only. The first row names the columns and keeps the statement valid if there are no
    // steps; the rule skips it because it asks for sort > 0 and step > 0.
    std::string known = "CREATE TEMP TABLE known AS SELECT 0 sort, 0 step";
    // A step with sort 3 and number 2 adds " UNION SELECT 3, 2". UNION drops duplicates.
    for (const guide::Step& row : guide::kSteps) known += fmt::format(" UNION SELECT {}, {}", row.sort, row.number);
    EXPECT_EQ(sqlite3_exec(db, known.c_str(), nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(db);
    for (auto& [rule, breaks] : kRules) {
        // Made anew for each rule, so that the rows of one aren't blamed on the next.
        std::string rows;
        // A query that no longer compiles, say after a column was renamed, yields no rows and
        // would look like a rule that holds. Its result code is therefore checked apart from its
        // rows.
        EXPECT_EQ(sqlite3_exec(db, breaks, addRow, &rows, nullptr), SQLITE_OK) << rule << ": " << sqlite3_errmsg(db);
        EXPECT_EQ(rows, "") << rule;
    }
    sqlite3_close(db);
}

// Collects the names that the tables mention and looks for each one in the descriptions of the
// atlases or among the sound files.
TEST(Tables, nameOnlyExistingPicturesAndSounds)
{
    sqlite3* db = nullptr;
    ASSERT_EQ(sqlite3_open_v2(PACKAGE "/sqlite.db", &db, SQLITE_OPEN_READONLY, nullptr), SQLITE_OK);
    std::string names;
    // Runs a query and returns its values as a stream of words. This suits queries of one column,
    // whose rows addRow() separates by a space.
    auto list = [&](const char* sql) {
        names.clear();
        EXPECT_EQ(sqlite3_exec(db, sql, addRow, &names, nullptr), SQLITE_OK) << sqlite3_errmsg(db);
        // The stream takes its own copy of the text, so a later call may clear names while an
        // earlier stream is still being read.
        return std::istringstream(names);
    };
    // The description of an atlas as plain text. If the file is missing the text is empty, and
    // each name looked for in it is reported.
    auto described = [](const char* atlas) {
        std::ifstream in(std::string(PACKAGE "/xml/embedded/") + atlas + ".xml");
        return std::string(std::istreambuf_iterator<char>(in), {});
    };
    // Pairs the text to search with the query for the names that must be in it. An effect may lie
    // in either of two atlases, so their descriptions are joined into one text.
    const std::pair<std::string, const char*> kPictures[] = {
        {described("effect") + described("effect2"),
         R"(SELECT Kf FROM actioninfo UNION SELECT Kf FROM actionskillinfo UNION SELECT Bf FROM actionskillinfo WHERE
            Bf <> '')"},
        {described("icon"),
         R"(SELECT Pic FROM skill WHERE Pic <> '' UNION SELECT Pic FROM equipfashion UNION SELECT Pic FROM prizePic
            UNION SELECT Pic FROM success UNION SELECT Pic FROM gamefunction UNION SELECT Pic FROM guildicon UNION
            SELECT IconPic FROM gameaide UNION SELECT IconPic FROM gameguide UNION SELECT MovePic FROM newcontrols
            UNION SELECT TargetPic FROM citystreet WHERE TargetPic <> '')"}};
    for (const auto& [pictures, sql] : kPictures) {
        std::istringstream asked = list(sql);
        // The quotes make sure that a whole value matches: "fire" isn't found in "fire2". An empty
        // name leaves nothing but the space before it, which >> skips, while a null arrives as the
        // word NULL and is looked up like a name.
        for (std::string name; asked >> name;) EXPECT_NE(pictures.find("\"" + name + "\""), std::string::npos) << name;
    }
    // The WHERE belongs to the last SELECT alone; the others pass on empty names too, which the
    // stream then skips.
    std::istringstream sounds =
        list("SELECT HitSound FROM actioninfo UNION SELECT BearSound FROM actioninfo UNION SELECT "
             "HitSound FROM actionskillinfo UNION SELECT BombSound FROM actionskillinfo WHERE BombSound <> ''");
    for (std::string name; sounds >> name;)
        EXPECT_TRUE(std::filesystem::exists(PACKAGE "/sound/sound/" + name + ".mp3")) << name;
    sqlite3_close(db);
}
