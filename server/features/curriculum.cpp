// Which lesson of the new-player guide comes when, for those that no new function and no window begins.
#include "server/Tasks.h"

namespace
{

namespace Sort = NewGuideSort;

bool always(Peer&) { return true; }

template <int Task> bool hasTask(Peer& peer) { return mainTask(peer) == Task; }

/// Somebody stands by to take the place of a partner.
bool hasChoice(Peer& peer)
{
    int partners = 0, standby = 0;
    for (const Value& hero : peer.player["RoleList"]) ++(hero["Position"].toInt() ? partners : standby);
    return partners > 1 && standby > 0;
}

bool hasPartner(Peer& peer) { return peer.player["RoleList"].size() > 1; }
bool knowsPartner(Peer& peer) { return heroOfClass(peer, 2).isRecord(); }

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

/// The warrior leads, and all the buttons that a fight's lesson needs have their skills.
bool mayFight(Peer& peer)
{
    constexpr int kLast = 135;
    return captain(peer)["RoleId"].toInt() == 1 && find(captain(peer)["Skills"], "SkillId", kLast)["Lv"].toInt() > 0;
}

enum Where { InTown, Outside, InFight }; ///< the line-up is changed on the way

const struct {
    int sort, level;
    Where where;
    bool (*isDue)(Peer& peer);
} kLessons[] = {
    {Sort::Strengthen, 3, InTown, always},
    {Sort::StudySkill, 3, InTown, always},
    {Sort::StrengthenArmor, 1, InTown, hasTask<64>},
    {Sort::StrengthenRing, 1, InTown, hasTask<65>},
    {Sort::Achieve, 4, InTown, always},
    {Sort::MoneyTree, 5, InTown, always},
    {Sort::UpSkillRole2, 5, InTown, knowsPartner},
    {Sort::ChangeLeader, 5, Outside, hasPartner},
    {Sort::ChangeTeam, 5, Outside, hasChoice},
    {Sort::BreakUpSkill, 5, InTown, isSkillDone},
    {Sort::BreakUpEquip, 5, InTown, isWeaponDone},
    {Sort::ComboSkill, 5, InTown, hasTask<957>}, // for who missed it when combos opened
    {Sort::UpSkill, 7, InTown, always},
    {Sort::Tressure, 8, InTown, always},
    {Sort::TaskBtClick, 9, InTown, always},
    {Sort::EquipRaid, 10, InTown, always},
    {Sort::StrengthenFiveTime, 11, InTown, always},
    {Sort::UpSkillRole2Part2, 12, InTown, knowsPartner},
    {Sort::MoneyRaid, 13, InTown, always},
    {Sort::BattlePart4, 10, InFight, mayFight},
    {Sort::BattlePart2, 12, InFight, mayFight},
    {Sort::UpSkill2, 15, InTown, always},
    {Sort::BattlePart5, 17, InFight, mayFight},
    {Sort::BattlePart3, 18, InFight, mayFight},
};

/// The wheel's lesson ends at the gift of the first top-up.
void showGift(Peer& peer)
{
    constexpr const char* kGift = "16";
    std::string open = peer.player["NewControlsIdArr"].toText();
    if (("," + open + ",").find(std::string(",") + kGift + ",") != std::string::npos) return;
    peer.player.set("NewControlsIdArr", open.empty() ? kGift : open + "," + kGift);
    peer.push(20017, kGift);
}

/// The levels since the last street have opened something that has a lesson of its own.
bool isBusy(Peer& peer)
{
    Value taught = part(peer, "Lessons"), before = taught["Lv"], now = peer.player["UserLv"];
    taught.set("Lv", now);
    return peer
        .row("SELECT Id FROM newcontrols WHERE NewGuideStep > 0 AND LimitLv > :before AND LimitLv <= :now",
             {{"before", before}, {"now", now}})
        .isRecord();
}

} // namespace

bool isStillDue(Peer& peer, int sort)
{
    for (const auto& lesson : kLessons)
        if (lesson.sort == sort) return lesson.isDue(peer);
    return true;
}

/// One at a time, and none at the login: there is news to read.
void teach(Peer& peer, bool isOutside)
{
    Value taught = part(peer, "Lessons");
    bool isFirstGuide = peer.player["NewGuideSortId"].toInt() == Sort::Battle && peer.player["Step"].toInt() > 0;
    bool isLogin = !peer.memory["walks"].toBool();
    peer.memory.set("walks", true);
    if (taught["IsOver"].toBool() || isBusy(peer) || isFirstGuide || isLogin) return;
    for (const auto& lesson : kLessons) {
        std::string sort = std::to_string(lesson.sort);
        bool isNow = peer.player["UserLv"].toInt() >= lesson.level && (lesson.where == Outside) == isOutside;
        if (!isNow || taught.has(sort) || !lesson.isDue(peer)) continue;
        taught.set(sort, true);
        if (lesson.sort == Sort::MoneyTree) showGift(peer);
        return change(peer, {{"NewGuideSortId", lesson.sort}, {"Step", lesson.where == InFight ? 2 : 1}});
    }
}
