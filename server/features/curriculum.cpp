// Decides when the lessons of the new-player guide begin.
#include "data/GuideSteps.h"
#include "data/HeroClass.h"
#include "server/Features.h"

#include <algorithm>

namespace
{

namespace Sort = NewGuideSort;

bool always(GameServer&) { return true; }

struct Team {
    int fighters = 0, standby = 0;
};
Team teamOf(GameServer& server)
{
    Team team;
    for (const Value& hero : server.player["RoleList"]) ++(hero["Position"].toInt() ? team.fighters : team.standby);
    return team;
}

/// Whether a place in the line-up is free and a hero is on standby for it.
bool hasRoom(GameServer& server) { return teamOf(server).fighters < 3 && teamOf(server).standby > 0; }

/// For the lesson that replaces the first partner with the first hero on standby: whether that one is at least as
/// strong.
bool hasBetter(GameServer& server)
{
    const Value team = server.player["RoleList"], partner = find(team, "Position", 2), next = find(team, "Position", 0);
    return partner.isRecord() && next.isRecord() && powerOf(next) >= powerOf(partner);
}

bool isWarriorFirst(GameServer& server) { return captain(server)["RoleId"].toInt() == HeroClass::Warrior; }

/// For the lesson about choosing another captain: whether the player has a partner and hasn't chosen one yet.
bool hasFirstCaptain(GameServer& server) { return isWarriorFirst(server) && server.player["RoleList"].size() > 1; }

constexpr int kWarriorsLast = 135; ///< the last skill that the warrior's lessons in fights need
bool knows(const Value& hero, int skill) { return find(hero["Skills"], "SkillId", skill)["Lv"].toInt() > 0; }

/// Whether all these skills can be raised by so many levels now, without a breakthrough.
template <int Times, int... Skills> bool mayUpgradeSkills(GameServer& server)
{
    constexpr int kBreakthrough = 5;
    int gold = 0, points = 0;
    auto rises = [&](int id) {
        for (const Value& hero : server.player["RoleList"]) {
            Value skill = find(hero["Skills"], "SkillId", id);
            int lv = skill["Lv"].toInt();
            if (skill.isAbsent() || skill["IsUp"].toBool() || lv % kBreakthrough + Times > kBreakthrough) continue;
            Value need = server.row("SELECT max(NeedLv) AS Lv, sum(NeedGameMoney) AS Gold, sum(NeedSp) AS Points "
                                    "FROM skillup WHERE SkillId = :skill AND Lv > :lv AND Lv <= :lv + :times AND "
                                    "IsUp = (Lv % 5 = 0)",
                                    {{"skill", id}, {"lv", lv}, {"times", Times}});
            gold += need["Gold"].toInt(), points += need["Points"].toInt();
            return need.has("Lv") && hero["Lv"].toInt() >= need["Lv"].toInt();
        }
        return false;
    };
    return (rises(Skills) && ...) && server.player["GameMoney"].toInt() >= gold &&
           server.player["NowSp"].toInt() >= points;
}

/// The skill window shows the warrior first, whoever leads.
Value warriorsSkill(GameServer& server, int id)
{
    return find(heroOfClass(server, HeroClass::Warrior)["Skills"], "SkillId", id);
}

/// Whether this skill of the warrior is still at level 1 and can be raised.
template <int Skill> bool isUntried(GameServer& server)
{
    return warriorsSkill(server, Skill)["Lv"].toInt() == 1 && mayUpgradeSkills<1, Skill>(server);
}

bool hasAchieved(GameServer& server) { return server.player["AchieveNum"].toInt() > 0; }

enum Equipment { Weapon = 1, Ring = 3, Necklace = 4 };
template <int Item, int Times> bool isWeak(GameServer& server) { return mayStrengthen(server, Item, Times); }
bool isWeaponDone(GameServer& server) { return mayAdvance(server, Weapon); }

bool isSkillDone(GameServer& server)
{
    constexpr int kFirstSkill = 8;
    return mayBreakThrough(server, warriorsSkill(server, kFirstSkill));
}

/// Whether the first magic array isn't active yet.
bool hasNoArray(GameServer& server) { return find(featureState(server, "Magic"), "MagicId", 1).isAbsent(); }

/// Whether the captain is the warrior and has all skills whose buttons the lessons in fights need.
bool mayFight(GameServer& server) { return isWarriorFirst(server) && knows(captain(server), kWarriorsLast); }

/// Whether the main task is done or is a talk. Lessons with a fight don't begin then.
bool isAwaited(GameServer& server)
{
    Value task = taskList(server)[0];
    return mainTask(server) && (task["IsFinish"].toBool() || task["NeedNum"].toInt() == 0);
}

/// Whether the player has time for elite stages: the main task isn't done, and is neither a talk nor a stage.
bool hasTimeForElite(GameServer& server)
{
    return !isAwaited(server) && taskList(server)[0]["TaskSortId"].toInt() != TaskSort::ID_20_MoveToNext;
}

/// Fights on the player's way end the pause between lessons. Other kinds don't count: lessons lead into them.
const OnDeed fought{[](GameServer& server, const Deed& deed) {
    int kind = fight(server)["Kind"].toInt();
    bool isOnHisWay = kind == BattleKind::Street || kind == BattleKind::Story;
    if (deed.what == TaskSort::ID_1_KillArmy && isOnHisWay) endLessonPause(server);
}};

/// Where a lesson begins. ForTask: in the town, but only while its task is the main task. InFight: in a fight of its
/// own, which is opened in the town.
enum Where { InTown, ForTask, Outside, InFight };

constexpr int kWithControl = 0; ///< the level that unlocks the control which names the lesson in `newcontrols`
constexpr int kOften = 10;

struct Lesson {
    int sort, level;
    Where where = InTown;
    bool (*isDue)(GameServer&) = always;
    Deed deed = {}; ///< players who have done this by themselves, once or `count` times, don't get the lesson
    int task = 0;   ///< when this becomes the main task, the lesson begins at once
};

/// All lessons that the server begins, the latest first. If several are due, the first of them begins.
constexpr Lesson kLessons[] = {
    {Sort::ChangeLeader, 19, Outside, hasFirstCaptain}, // after all lessons for the warrior
    {Sort::BattlePart3, 18, InFight, mayFight},
    {Sort::BattlePart5, 17, InFight, mayFight},
    {Sort::PetStore, kWithControl},
    {Sort::BattlePart2, 16, InFight, mayFight},
    {Sort::OpenMasterMap, 15, InTown, hasTimeForElite, {TaskSort::ID_44_Elite}, 66},
    {Sort::InsertStone, kWithControl, InTown, always, {Deed::GemsSet}},
    {Sort::Magic, kWithControl, InTown, hasNoArray},
    {Sort::MoneyRaid, 13, InTown, always, {TaskSort::ID_18_OpenRaid, Raids::GoldRun}},
    {Sort::Recast, kWithControl, InTown, always, {TaskSort::ID_23_Recast}},
    {Sort::Force, kWithControl, InTown, always, {TaskSort::ID_33_UpgradeGuard}},
    {Sort::Pvp, kWithControl, InTown, always, {TaskSort::ID_27_1v1}, 68},
    {Sort::EquipRaid, 10, InTown, always, {TaskSort::ID_18_OpenRaid, Raids::MaterialRaid}},
    {Sort::BattlePart4, 10, InFight, isWarriorFirst},
    {Sort::Feed, kWithControl, InTown, always, {TaskSort::ID_34_Cultivate}},
    {Sort::Card, kWithControl, InTown, always, {TaskSort::ID_29_GetDebris}},
    {Sort::Tressure, 7, InTown, always, {Deed::TreasuresFound}},
    {Sort::TaskBtClick, 7},
    {Sort::OpenTower, 7, ForTask, always, {TaskSort::ID_46_Trial}, 67},
    {Sort::ExpRaid, kWithControl, InTown, always, {TaskSort::ID_18_OpenRaid, Raids::ExpRaid}},
    {Sort::ComboSkill, kWithControl, InTown, always, {Deed::CombosRaised}, guide::kComboTask},
    {Sort::UpSkillRole2, 5, InTown, mayUpgradeSkills<2, 209>}, // not right after StudySkill
    {Sort::ClickTeam, 5, Outside, hasRoom},
    {Sort::ChangeTeam, 5, Outside, hasBetter},
    {Sort::BreakUpSkill, 5, InTown, isSkillDone},
    {Sort::BreakUpEquip, 5, InTown, isWeaponDone},
    {Sort::Achieve, 4, InTown, hasAchieved, {TaskSort::ID_22_Achieve}},
    {Sort::MoneyTree, 4, InTown, always, {TaskSort::ID_32_UseMoneyTree}},
    {Sort::Strengthen, 3, InTown, isWeak<Weapon, 3>, {}, 53},
    {Sort::StudySkill, 3, InTown, mayUpgradeSkills<2, 8>, {}, 17},
    {Sort::UpSkill, 3, InTown, isUntried<125>},
    {Sort::UpSkillRole2Part2, 3, InTown, mayUpgradeSkills<1, 209, 221, 222>},
    {Sort::UpSkill2, 3, InTown, isUntried<127>},
    {Sort::StrengthenArmor, 1, ForTask, isWeak<Ring, 3>, {TaskSort::ID_4_Intensify, 0, kOften}, 64},
    {Sort::StrengthenRing, 1, ForTask, isWeak<Necklace, 3>, {TaskSort::ID_4_Intensify, 0, kOften}, 65},
    {Sort::StrengthenFiveTime, 1, ForTask, isWeak<Weapon, 5>, {}, 75},
};

bool isForTask(GameServer& server, const Lesson& lesson) { return lesson.task && lesson.task == mainTask(server); }

bool isDue(GameServer& server, const Lesson& lesson)
{
    const Deed& deed = lesson.deed;
    bool isKnown = timesDone(server, deed.what, deed.target) >= std::max(1, deed.count);
    return !isKnown && (lesson.where != ForTask || isForTask(server, lesson)) && lesson.isDue(server);
}

/// The step at which a lesson begins; 0 if the player's level is too low for it.
int firstStep(GameServer& server, const Lesson& lesson)
{
    constexpr const char* kByControl = "SELECT min(Step) AS Step FROM newcontrols c JOIN newguide g ON "
                                       "g.NewGuideSortId = c.NewGuideSortId AND ControlName <> '' WHERE "
                                       "c.NewGuideSortId = :sort AND LimitLv <= :lv";
    int lv = highestLevel(server);
    if (lesson.level == kWithControl)
        return server.row(kByControl, {{"sort", lesson.sort}, {"lv", lv}})["Step"].toInt();
    return lv < lesson.level ? 0 : lesson.where == InFight ? guide::kFight : 1;
}

/// The ids of the controls with this property that were unlocked since the player was last in the town, joined by
/// commas; absent if there are none.
Value unlocked(GameServer& server, const std::string& property)
{
    return server.row("SELECT group_concat(Id) AS Ids FROM newcontrols WHERE LimitLv > :seen AND LimitLv <= :now AND " +
                          property,
                      {{"seen", featureState(server, "Lessons")["Lv"].toInt()}, {"now", highestLevel(server)}})["Ids"];
}

/// After a login, the town shows the icons that the player has missed.
const UserInfoPart missed{[](GameServer& server, const Value&) {
    bool hasSeenTown = featureState(server, "Lessons").has("Lv");
    if (hasSeenTown) server.memory.set("missed", unlocked(server, "MovePic <> ''"));
}};

/// Players in the town see at once what a new level unlocks.
const AfterAnswer seen{[](GameServer& server) {
    if (isAtHome(server) && !isFighting(server)) featureState(server, "Lessons").set("Lv", highestLevel(server));
}};

/// Whether the icons of new functions fly to their places now. Sends those that were missed; those of a new level are
/// shown by the client itself.
bool showsFunctions(GameServer& server)
{
    Value missed = server.memory["missed"];
    server.memory.remove("missed");
    if (!missed.isAbsent()) server.push(20017, missed);
    return !missed.isAbsent() || !unlocked(server, "NewGuideSortId > 0").isAbsent();
}

void begin(GameServer& server, int sort, int step)
{
    Value taught = featureState(server, "Lessons");
    std::string name = std::to_string(sort);
    taught.set(name, taught[name].toInt() + 1);
    beginLessonPause(server);
    change(server, {{"Step", step}, {"NewGuideSortId", sort}});
}

/// Whether the pause after the last lesson isn't over: two minutes, unless endLessonPause() has ended it.
bool isResting(GameServer& server)
{
    constexpr double kWhile = 120000;
    return server.memory.has("learned") && Clock::now() - server.memory["learned"].toReal() < kWhile;
}

/// Whether a lesson has begun more than `times` times or is finished. The part "Lessons" has the number of times, and
/// `true` when it is finished.
bool hasBegun(GameServer& server, int sort, int times)
{
    Value begun = featureState(server, "Lessons")[std::to_string(sort)];
    return begun.kind() == Value::Kind::Boolean || begun.toInt() > times;
}

/// Begins the next due lesson among those that haven't begun more than `times` times. False if there is none.
/// `onlyForTask`: only lessons that the main task needs.
bool beginNext(GameServer& server, bool isOutside, int times, bool onlyForTask = false)
{
    for (const Lesson& lesson : kLessons) {
        bool isHere = (lesson.where == Outside) == isOutside && !(lesson.where == InFight && isAwaited(server));
        if (!isHere || (onlyForTask && !isForTask(server, lesson)) || hasBegun(server, lesson.sort, times)) continue;
        int step = firstStep(server, lesson);
        if (step && isDue(server, lesson)) return begin(server, lesson.sort, step), true;
    }
    return false;
}

} // namespace

bool isDue(GameServer& server, int sort) { return isDue(server, *std::ranges::find(kLessons, sort, &Lesson::sort)); }

void beginLessonPause(GameServer& server) { server.memory.set("learned", Clock::now()); }
void endLessonPause(GameServer& server)
{
    constexpr double kLeast = 20000;
    if (Clock::now() - server.memory["learned"].toReal() >= kLeast) server.memory.remove("learned");
}

/// Begins one lesson at most. In the town other windows open after a login or a fight: then only lessons for the main
/// task begin.
void startNextLesson(GameServer& server, bool isOutside, bool isBack)
{
    constexpr int kFirstStage = 2; // it has a guide of its own, which closes all others
    bool isBusy = !isOutside && showsFunctions(server);
    Value lessons = featureState(server, "Lessons");
    bool isFirstGuide = server.player["NewGuideSortId"].toInt() == Sort::Battle && server.player["Step"].toInt() > 0 &&
                        !lessons[std::to_string(Sort::Battle)].toBool();
    if (lessons["IsOver"].toBool() || isBusy || isFirstGuide || mainTask(server) == kFirstStage) return;
    if (!isOutside && taskList(server)[0]["IsFinish"].toBool()) return;                 // the task is handed in first
    if (isOutside && isEliteRun(server, server.player["CityStreetId"].toInt())) return; // there the time is limited
    if (!isOutside && beginNext(server, false, 0, true)) return;
    if ((!isOutside && isBack) || isResting(server)) return;
    constexpr int kMost = 2; // a lesson that was interrupted begins once more
    for (int times = 0; times < kMost && !beginNext(server, isOutside, times);) ++times;
}
