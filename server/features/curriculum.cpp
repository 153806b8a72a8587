// Which lesson of the new-player guide comes when, for those that no new function and no window begins.
#include "server/Tasks.h"

namespace
{

namespace Sort = NewGuideSort;

bool always(Peer&) { return true; }

template <int Task> bool hasTask(Peer& peer) { return mainTask(peer) == Task; }

struct Team {
    int fighters = 0, standby = 0;
};
Team teamOf(Peer& peer)
{
    Team team;
    for (const Value& hero : peer.player["RoleList"]) ++(hero["Position"].toInt() ? team.fighters : team.standby);
    return team;
}

/// Somebody stands by to take a free place, or that of a partner.
bool hasRoom(Peer& peer) { return teamOf(peer).fighters < 3 && teamOf(peer).standby > 0; }
bool hasChoice(Peer& peer) { return teamOf(peer).fighters > 1 && teamOf(peer).standby > 0; }

bool hasPartner(Peer& peer) { return peer.player["RoleList"].size() > 1; }

constexpr int kWarriorsLast = 135, kMagesLast = 222; ///< skills that a lesson is about
bool knows(const Value& hero, int skill) { return find(hero["Skills"], "SkillId", skill)["Lv"].toInt() > 0; }

/// So many levels more need neither a higher hero nor a breakthrough.
template <int Skill, int Times> bool mayRise(Peer& peer)
{
    constexpr int kBreakthrough = 5;
    for (const Value& hero : peer.player["RoleList"]) {
        Value skill = find(hero["Skills"], "SkillId", Skill);
        int lv = skill["Lv"].toInt();
        if (skill.isAbsent() || skill["IsUp"].toBool() || lv % kBreakthrough + Times > kBreakthrough) continue;
        Value row = peer.row("SELECT NeedLv FROM skillup WHERE SkillId = :skill AND Lv = :lv",
                             {{"skill", Skill}, {"lv", lv + Times}});
        return row.isRecord() && hero["Lv"].toInt() >= row["NeedLv"].toInt();
    }
    return false;
}
bool isPartnerSkilled(Peer& peer)
{
    return mayRise<209, 1>(peer) && mayRise<221, 1>(peer) && mayRise<kMagesLast, 1>(peer);
}

bool hasAchieved(Peer& peer) { return peer.player["AchieveNum"].toInt() > 0; }

bool isWeaponDone(Peer& peer)
{
    constexpr int kWeapon = 1;
    for (const Value& worn : captain(peer)["Equips"])
        if (Value item = shown(peer, worn); item["EquipSortId"].toInt() == kWeapon)
            return item["StrengthenLv"].toInt() >= item["MaxLv"].toInt();
    return false;
}

bool isSkillDone(Peer& peer)
{
    constexpr int kFirstSkill = 8;
    return find(captain(peer)["Skills"], "SkillId", kFirstSkill)["IsUp"].toBool();
}

bool isWarriorFirst(Peer& peer) { return captain(peer)["RoleId"].toInt() == 1; }

/// All the buttons that a fight's lesson needs have their skills.
bool mayFight(Peer& peer) { return isWarriorFirst(peer) && knows(captain(peer), kWarriorsLast); }

/// Between two lessons in quiet places lies a fight.
const OnDeed refreshed{[](Peer& peer, const Deed& deed) {
    if (deed.what == TaskSort::ID_1_KillArmy) part(peer, "Lessons").remove("IsTired");
}};

enum Where { InTown, Outside, InFight, AtTask }; ///< the line-up is changed on the way

const struct {
    int sort, level;
    Where where;
    bool (*isDue)(Peer& peer);
} kLessons[] = {
    {Sort::StrengthenArmor, 1, AtTask, hasTask<64>},
    {Sort::StrengthenRing, 1, AtTask, hasTask<65>},
    {Sort::ComboSkill, 5, AtTask, hasTask<957>}, // for who missed it when combos opened
    {Sort::Strengthen, 3, AtTask, always},       // before he sets out again
    {Sort::StudySkill, 3, InTown, mayRise<8, 2>},
    {Sort::Achieve, 4, InTown, hasAchieved},
    {Sort::MoneyTree, 5, InTown, always},
    {Sort::UpSkillRole2, 5, InTown, mayRise<209, 2>},
    {Sort::ClickTeam, 5, Outside, hasRoom},
    {Sort::ChangeTeam, 5, Outside, hasChoice},
    {Sort::BreakUpSkill, 5, InTown, isSkillDone},
    {Sort::BreakUpEquip, 5, InTown, isWeaponDone},
    {Sort::UpSkill, 7, InTown, mayRise<125, 1>},
    {Sort::Tressure, 8, InTown, always},
    {Sort::TaskBtClick, 9, InTown, always},
    {Sort::EquipRaid, 10, InTown, always},
    {Sort::BattlePart4, 10, InFight, isWarriorFirst},
    {Sort::StrengthenFiveTime, 11, InTown, always},
    {Sort::UpSkillRole2Part2, 12, InTown, isPartnerSkilled},
    {Sort::MoneyRaid, 13, InTown, always},
    {Sort::UpSkill2, 15, InTown, mayRise<127, 1>},
    {Sort::BattlePart2, 16, InFight, mayFight},
    {Sort::BattlePart5, 17, InFight, mayFight},
    {Sort::BattlePart3, 18, InFight, mayFight},
    {Sort::ChangeLeader, 19, Outside, hasPartner}, // all that teaches the warrior comes before
};

/// The wheel's lesson ends at the gift of the first top-up.
void showGift(Peer& peer)
{
    constexpr const char* kGift = "16";
    if (addButton(peer, kGift)) peer.push(20017, kGift);
}

/// New functions have lessons of their own, which begin when they are shown. More than one at once, and the others wait
/// until somebody has time for them.
Value newFunctions(Peer& peer, int before)
{
    constexpr const char* kNew = "SELECT c.NewGuideSortId AS Sort, min(Step) AS Step FROM newcontrols c "
                                 "JOIN newguide g ON g.NewGuideSortId = c.NewGuideSortId AND ControlName <> '' "
                                 "WHERE NewGuideStep > 0 AND LimitLv > :before AND LimitLv <= :now "
                                 "GROUP BY 1 ORDER BY LimitLv";
    return peer.tables.query(kNew, Value::record({{"before", before}, {"now", peer.player["UserLv"]}}));
}

/// The levels since the last street have opened something.
bool isBusy(Peer& peer)
{
    Value taught = part(peer, "Lessons");
    int before = taught["Lv"].toInt();
    taught.set("Lv", peer.player["UserLv"]);
    return !newFunctions(peer, before).empty();
}

void begin(Peer& peer, int sort, int step)
{
    Value taught = part(peer, "Lessons");
    std::string name = std::to_string(sort);
    taught.set(name, taught[name].toInt() + 1);
    if (sort == Sort::MoneyTree) showGift(peer);
    change(peer, {{"NewGuideSortId", sort}, {"Step", step}});
}

/// More often than that, or it is learned. The part "Lessons" holds how often each has begun, and in the end `true`.
bool hasBegun(Peer& peer, int sort, int times)
{
    Value begun = part(peer, "Lessons")[std::to_string(sort)];
    return begun.kind() == Value::Kind::Boolean || begun.toInt() > times;
}

/// False when there is none that has begun only so often.
bool beginNext(Peer& peer, bool isOutside, int times)
{
    int lv = peer.player["UserLv"].toInt();
    for (const auto& [sort, level, where, isDue] : kLessons) {
        if (lv < level || (where == Outside) != isOutside || hasBegun(peer, sort, times) || !isDue(peer)) continue;
        return begin(peer, sort, where == InFight ? 2 : 1), true;
    }
    for (const Value& function : isOutside ? Value() : newFunctions(peer, 0)) {
        int sort = function["Sort"].toInt();
        if (!hasBegun(peer, sort, times)) return begin(peer, sort, function["Step"].toInt()), true;
    }
    return false;
}

} // namespace

bool isStillDue(Peer& peer, int sort)
{
    for (const auto& lesson : kLessons)
        if (lesson.sort == sort) return lesson.isDue(peer);
    return true;
}

/// One at a time. After a login there is news to read in the town, after a fight the window that began it opens again.
void teach(Peer& peer, bool isOutside, bool isBack)
{
    constexpr int kFirstStage = 2; // whose own guide closes all others
    bool isFirstGuide = peer.player["NewGuideSortId"].toInt() == Sort::Battle && peer.player["Step"].toInt() > 0;
    Value lessons = part(peer, "Lessons");
    if (lessons["IsOver"].toBool() || lessons["IsTired"].toBool() || isFirstGuide || mainTask(peer) == kFirstStage)
        return;
    if (!isOutside && (isBusy(peer) || isBack)) return;
    constexpr int kMost = 2; // one that was disturbed comes again
    for (int times = 0; times < kMost && !beginNext(peer, isOutside, times);) ++times;
}

void teachTask(Peer& peer)
{
    if (part(peer, "Lessons")["IsOver"].toBool()) return;
    int lv = peer.player["UserLv"].toInt();
    for (const auto& [sort, level, where, isDue] : kLessons)
        if (where == AtTask && lv >= level && !hasBegun(peer, sort, 0) && isDue(peer)) return begin(peer, sort, 1);
}
