// Each hero class has its own trial: a carousel of the five, and three difficulties.
#include "city/City.h"
#include "city/Jobs.h"
#include "data/HeroClass.h"
#include "data/Inter.h"
#include "data/Rules.h"
#include "data/SQLite.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/GuideRows.h"
#include "windows/adventure/raid/Dungeons.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/raid/RoleListItem_Arena.h"

using namespace raid;

constexpr int kTrials = 3;

void Raid::startTrials()
{
    // Heroes go in by ascending `RoleId` from 1, so page 0 holds role 1. `scrolled` and `turnTo`
    // convert between page and role by this order and break if it changes.
    Value heroes = Value::list();
    for (int role = 1; role <= HeroClass::kCount; ++role)
        heroes.push(Value::record({{"RoleId", role}, {"IsHave", Common::mainUIWin->isHaveRole(role)}}));
    _roleRaidList->setRow<RoleListItem_Arena>();
    _roleRaidList->setLayout(ListLayout::horizontal(0));
    _roleRaidList->snapToPages = true;
    _roleRaidList->setItems(heroes);
    listen(_roleRaidList.get(), "scroll", this, [this] { scrolled(); });
    // The finger flag lets `scrolled` tell a drag by the player from movement caused by code.
    // Lifting the finger brings back the title that the drag has hidden.
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (event.touch(this, TouchPhase::Began)) _isFingerDown = true;
        if (!event.touch(this, TouchPhase::Ended)) return;
        _isFingerDown = false;
        showTitle(true);
    });
}

// The carousel -----------------------------------------------------------------------------------------------------

void Raid::scrolled()
{
    if (!_raidInfoBox2->visible()) return;
    // Pages count from 0 and roles from 1, so page 2 is role 3.
    int role = _roleRaidList->pageX() + 1;
    if (role != _role) {
        _role = role;
        // Stays set until `showTrial` runs. Meanwhile, further scroll events on the same page
        // don't hide the title.
        _isTurning = true;
        askTrial();
    } else if (!_isTurning && _isFingerDown) {
        showTitle(false);
    }
}

void Raid::raidFrontRole() { turnTo(_role - 1); }
void Raid::raidNextRole() { turnTo(_role + 1); }

void Raid::turnTo(int role)
{
    // Without this, the scroll caused below could pass for a drag and hide the title.
    _isFingerDown = false;
    if (role < 1) return Common::gameMain->alertMessage(Inter::Raid_MinRole);
    if (role > HeroClass::kCount) return Common::gameMain->alertMessage(Inter::Raid_MaxRole);
    // Set before the list scrolls: a scroll event for the new page then finds the role unchanged,
    // and the trial is asked for once, not twice.
    _role = role;
    _roleRaidList->scrollToPage(role - 1, 0);
    askTrial();
}

void Raid::askTrial()
{
    askView(this, _raidInfoBox2, kDungeons[Trial].info, {_role}, [this](const Value& trial) { told(Trial, trial); });
}

void Raid::showTrial()
{
    // One difficulty beyond the recorded one is open: with `Hard` at 1, the buttons 1 and 2 are
    // enabled and 3 is not.
    int open = _raids[Trial]["Hard"].toInt() + 1;
    for (int hard = 1; hard <= kTrials; ++hard) enterRaidBt(hard)->setDefFlag(hard <= open);
    _raidInfo2->setText(SQLite::rowById("SELECT DesInfo FROM chapter WHERE RoleId = :id", _role)["DesInfo"]);
    _roleBookBg->setTexture(selectResByName("roleBook" + std::to_string(_role)));
    _isTurning = false;
    showTitle(true);
}

void Raid::showTitle(bool isShown)
{
    // Goes through all titles, so the one of the previous role disappears without anyone having to
    // remember which it was.
    for (int role = 1; role <= HeroClass::kCount; ++role) roleTitle(role)->setVisible(isShown && role == _role);
}

// The start --------------------------------------------------------------------------------------------------------

void Raid::gotoRaid2(int hard)
{
    // This hero's trials aren't shown yet, or one is being started, and the server would prepare this one instead.
    if (awaitsAnswer(this, {kDungeons[Trial].info, kDungeons[Trial].start})) return;
    if (Common::newGuideSortId == NewGuideSort::SkillRaid) tellGuide("touch");
    // Attempts, difficulty and hero are checked in this order, and the player hears only the first
    // reason.
    if (!hasAttempts(Trial)) return;
    if (isLocked(Trial, hard)) return Common::gameMain->alertMessage(Inter::Raid_NoPlay);
    if (!Common::mainUIWin->isHaveRole(_role)) return Common::gameMain->alertMessage(Inter::Raid_NoHaveRole);
    // Difficulties count from 1 and `AtkList` from 0, so difficulty 2 reads entry 1. A value below
    // 1 ends the start without a message.
    int street = _raids[Trial]["AtkList"][hard - 1].toInt();
    if (street < 1 || isHavePackByStreetId(street)) return;
    askOnce(this, enterRaidBt(hard), kDungeons[Trial].start, {hard, street}, [this](const Value& place) {
        if (!refused(kDungeons[Trial].start, place)) trialStarted(place.toInt());
    });
}

/// The hero goes to his trial alone.
void Raid::trialStarted(int place)
{
    // The server answers with a place. Its `citylayout` row leads to the chapter, and that to the
    // hero class; if no row matches, nothing has been changed yet.
    Value chapter = SQLite::rowById(
        "SELECT c.RoleId FROM citylayout l JOIN chapter c ON c.Id = l.ChapterId WHERE l.Id = :id", place);
    if (chapter.isAbsent()) return;
    // The role, series and line-up are set before `worldJump`, which ends the life of this window.
    Common::currRaidRoleId = chapter["RoleId"].toInt();
    Common::series = Series::Trial;
    Common::journey.reset(); // the walk to a task ends here
    Common::mainUIWin->jobs->lineup.changeIsBattle(chapter["RoleId"].toInt());
    if (Common::cityWin) Common::cityWin->jobs->streets.worldJump(place); // closes this window
}
