// The values of each attack and skill of an actor, by action name.

#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "kit/GuideRows.h"
#include "stage/actors/HeroClip.h"

#include <fmt/format.h>

/// Writes the values of a level into a skill's row. False if there is no such level.
static bool takeLevel(const Value& row, int level)
{
    // If the query finds no row, values is not a record; the row then stays unchanged and the
    // caller learns of it from the result. Otherwise the values of the level replace those of the
    // same name in the row, such as BaseAtk.
    Value values = SQLite::query(fmt::format("SELECT BaseAtk,AtkPer,MAtkPer,DefPer,MDefPer,DecMp,BaseNum,SkillNum,Mp "
                                             "FROM skillup WHERE SkillId={} AND Lv={}",
                                             row["Id"].toInt(), level))[0];
    if (values.isRecord()) row.merge(values);
    return values.isRecord();
}

// Marks a learned skill as shown and gives it the values of its level. The rows are changed in
// place, so the loop at the end of setSkillInfo() sees the result.
static void learn(const Value& rows, const Value& row, int level)
{
    if (!takeLevel(row, level)) return;
    row.set("isShow", true);
    int id = row["Id"].toInt();
    // Only a skill to be studied that names itself in ContSkillId starts a chain. If row 40 has
    // ContSkillId 40, rows 41 and 42 with ContSkillId 40 are shown with it; a link without this
    // level is left as it was.
    if (row["IsStudy"].toInt() != 1 || row["ContSkillId"].toInt() != id) return;
    for (const Value& link : rows) // the first skill of a chain brings the others along
        if (link["ContSkillId"].toInt() == id && takeLevel(link, level)) link.set("isShow", true);
}

// Gathers the learned skills marked IsHands and the roles that they name. The roles form a set
// keyed by number, so a role named by several skills is entered once, and parts that give no
// positive number are skipped.
static void loadCombos(HeroClip& leader, const Value& learned)
{
    leader._batterSkill = SQLite::query(fmt::format("SELECT * FROM skillBatter WHERE RoleId={}", leader._roleId));
    leader._batteSkillInfo = Value::list();
    leader._batterSkillRole = Value::record();
    for (const Value& skill : learned) {
        if (!skill["IsHands"].toBool()) continue;
        leader._batteSkillInfo.push(skill);
        for (const std::string& role : split(skill["OpenRoleIdArr"].toText(), ","))
            if (leadingInt(role) > 0) leader._batterSkillRole.set(std::to_string(leadingInt(role)), leadingInt(role));
    }
}

/// Monsters have one attack, whose strength depends on their level.
static Value monsterAttack(int level)
{
    Value attack;
    // Without a row for this level attack never becomes a record, which is what setSkillInfo()
    // tests before it enters the attack.
    for (const Value& row : SQLite::query(
             fmt::format("SELECT BaseAtk,AtkPer,MAtkPer,PreLv,BaseNum FROM resup WHERE ResId=0 AND Lv={}", level))) {
        attack = row;
        attack.merge(Value::record({{"Mp", 0},
                                    {"DecMp", 0},
                                    {"IsLockTarget", false},
                                    {"IsSync", false},
                                    {"IsBreakOnTargetDead", false},
                                    {"SkillTypeId", 0},
                                    {"SkillNum", 1},
                                    {"SkillLv", row["PreLv"]}}));
    }
    return attack;
}

// Builds the table in three passes over the role's rows: set the default visibility, apply what
// was learned, then enter the visible rows by action name. NPCs, actors with a _buildSortId above
// 0 and calls without a list get an empty table.
Value HeroClip::setSkillInfo(const Value& learned)
{
    Value table = Value::record();
    if (_isNpc || _buildSortId > 0 || !learned.isList()) return table;
    if (isHero()) loadCombos(*this, learned); // any of them may become the leader
    if (_armySortId != 0 && !isBigBoss()) {
        if (Value attack = monsterAttack(_lv); attack.isRecord()) table.set(actionName(3), attack);
        return table;
    }

    Value rows = SQLite::query(fmt::format(
        "SELECT Id,RoleId,Action,Name,IsStudy,ContSkillId,IsPassive,EffPic,ActionSort,IsEarth,IsLockTarget,IsSync,"
        "IsBreakOnTargetDead,SkillTypeId,CoolTime,BaseAtk,AtkPer,MAtkPer,BaseNum FROM skill WHERE RoleId={} AND "
        "Action>0",
        _roleId));
    for (const Value& row : rows) {
        // A big boss shows all its rows, with the values of the skill table itself, because the
        // next pass is given nothing learned for it. Others start with the rows that need no study
        // and belong to no chain.
        bool always = isBigBoss() || (row["IsStudy"].toInt() == 0 && row["ContSkillId"].toInt() < 1);
        row.set("isShow", always);
        if (_isLeader && !always && row["IsPassive"].toInt() == 1) _passiveSkillObj = row;
    }
    for (const Value& row : rows)
        for (const Value& skill : isBigBoss() ? Value() : learned)
            if (skill["SkillId"] == row["Id"]) learn(rows, row, skill["SkillLv"].toInt());
    // Where two visible rows have the same action, the later one replaces the earlier.
    for (const Value& row : rows)
        if (row["isShow"].toBool()) table.set(actionName(row["Action"].toInt()), row);
    return table;
}

void HeroClip::changeSkillInfo(int handsLv, int action)
{
    // In these lessons the level is 1 whatever was passed, even 0. Elsewhere a handsLv of 0 leaves
    // the row as it is.
    bool lesson = Common::newGuideSortId == NewGuideSort::BattlePart3 || isLesson("partners") || isLesson("combo");
    if (lesson) handsLv = 1;
    if (Value row = skillRow(action); handsLv != 0 && row.isRecord()) takeLevel(row, handsLv);
}
