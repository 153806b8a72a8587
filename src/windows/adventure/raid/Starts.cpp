// Starting a fight in a dungeon: difficulty, attempts, required power.
#include "battle/phases/Start.h"
#include "data/Inter.h"
#include "data/Rules.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "windows/adventure/raid/Dungeons.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/goals/Helper.h"
#include "windows/social/employ/Employ.h"

using namespace raid;

// Returns false so that a check can end in `|| refuse(...)`: the message appears only when the
// condition before it fails, and the caller gets the result in the same expression.
static bool refuse(const char* why)
{
    Common::gameMain->alertMessage(why);
    return false;
}

bool Raid::hasAttempts(int dungeon) const { return left(dungeon) > 0 || refuse(Inter::Raid_NoHaveAtkNum); }
bool Raid::isUsedUp(int dungeon) const { return !left(dungeon) || refuse(Inter::Raid_HaveAtkNum); }

/// Whether the fight can start. If not, tells the player the first reason.
bool Raid::mayEnter(int dungeon, int hard)
{
    constexpr int kPowerHelp = 2;
    // Runs before the refusals so that the box matches this tap: a locked difficulty shows its
    // power, and 0 clears what an earlier tap left there.
    showRequirement(dungeon, isLocked(dungeon, hard) ? hard : 0);
    if (isLocked(dungeon, hard)) return refuse(Inter::Raid_NoPlay);
    if (!hasAttempts(dungeon)) return false;
    if (!isTooWeak(dungeon, hard)) return true;
    showRequirement(dungeon, hard);
    confirm(this, Inter::Raid_PowerTip, [] { follow([] { openHelperWindow(kPowerHelp); }); });
    return false;
}

// `Hard` acts as the highest difficulty done, and one more is open: with 2 on record, 3 can be
// played and 4 is locked.
bool Raid::isLocked(int dungeon, int hard) const { return hard > _raids[dungeon]["Hard"].toInt() + 1; }
bool Raid::isTooWeak(int dungeon, int hard) const { return needPower(dungeon, hard) > Common::userPower; }

int Raid::needPower(int dungeon, int hard) const
{
    Value chapter = _raids[dungeon]["ChapterId"];
    return SQLite::query(
               "SELECT NeedPower FROM chapter_member WHERE ChapterId = :chapter AND Hard = :hard AND IsMain = 1",
               Value::record({{"chapter", chapter}, {"hard", hard}}))[0]["NeedPower"]
        .toInt();
}

// The rooms --------------------------------------------------------------------------------------------------------

constexpr int kRooms = 6;

MyButton* Raid::room(int dungeon, int hard) const { return dungeon == Exp ? raidRoom3_(hard) : raidRoom4_(hard); }

void Raid::showRooms(int dungeon)
{
    int next = _raids[dungeon]["Hard"].toInt() + 1;
    for (int hard = 1; hard <= kRooms; ++hard) room(dungeon, hard)->setDefFlag(hard <= next);
    Image* tip = _tips[dungeon == Material];
    // With `Hard` at 6, `next` is 7: the first test fails, the tip is hidden, and no seventh room
    // is looked up below.
    tip->setVisible(next <= kRooms && isTooWeak(dungeon, next));
    if (tip->visible()) {
        MyButton* first = room(dungeon, next);
        // Centres the tip under the button and lets it overlap the lower edge by 16.
        tip->move(first->x() + (first->width() - tip->width()) / 2, first->y() + first->height() - 16);
    }
    // An open box keeps what it shows, so a refresh doesn't take away a requirement that
    // `mayEnter` has just put there.
    if (!isOpen(_panels[size_t(dungeon)].box)) showRequirement(dungeon, 0);
}

void Raid::showRequirement(int dungeon, int hard)
{
    bool isExp = dungeon == Exp;
    (isExp ? _openRequirementJYBox : _openRequirementZBBox)->setVisible(hard);
    (isExp ? _buyExpBox : _buyBox)->setVisible(!hard);
    showNumber(isExp ? _ExppowerConditionsImg : _equippowerConditionsImg, needPower(dungeon, hard),
               {.prefix = "FightNum", .window = this});
}

void Raid::gotoRaid3(int hard) { begin(Exp, hard); }
void Raid::gotoRaid4(int hard) { begin(Material, hard); }

void Raid::begin(int dungeon, int hard)
{
    if (Common::newGuideSortId == kDungeons[dungeon].guide) tellGuide("touch");
    if (!mayEnter(dungeon, hard)) return;
    // Stored before the employ window opens, because `employGoToRaid` takes no difficulty and
    // reads it from here.
    _hard = hard;
    if (isHavePack(hard, _raids[dungeon]["ChapterId"].toInt())) return;
    if (Common::userGuildId > 0) return openEmployWindow();
    employGoToRaid(",,,", strByRoleList());
}

void Raid::employGoToRaid(const std::string& roleStr, const std::string& myRoleStr, std::vector<int> classes)
{
    // Only these two dungeons start this way. A second call while the start is still unanswered is
    // dropped, so one choice can't start two fights.
    if ((_now != Exp && _now != Material) || awaitsAnswer(this, {kDungeons[_now].start})) return;
    // The dungeon is captured by value, since `_now` may name another one by the time the answer
    // arrives.
    askOnce(this, room(_now, _hard), kDungeons[_now].start, {_raids[_now]["ChapterId"], _hard, roleStr, myRoleStr},
            [=, this, dungeon = _now](const Value& battleId) { started(dungeon, battleId, classes); });
}

void Raid::started(int dungeon, const Value& battleId, const std::vector<int>& classes)
{
    // Comes before the check for a refusal, so the employ window closes whether or not the fight
    // starts.
    if (Common::employWin) Common::employWin.window()->closeWin();
    if (refused(kDungeons[dungeon].start, battleId)) return;
    Common::isNeedBackUpMyTeam = classes.empty(); // true: the heroes have the values from the battle record
    if (!classes.empty()) Common::mainUIWin->jobs->lineup.changeTeamInfo(classes);
    // Reached only after the server accepts. A refusal returns earlier and leaves the chosen
    // difficulty as it was.
    _hard = 0;
    battle::startFight(kDungeons[dungeon].fight, battleId.toInt());
}
