/*
 * Keeps the heroes, their power and the opened functions in step with new hero records.
 * refreshRoleInfo() goes over the records twice: first it compares levels and opens functions and
 * skills, then it stores the records, recounts the power and refreshes the windows. The rows of
 * `newcontrols` decide which buttons come; they go to the button lists in Common, and rows to be
 * announced also wait in getNewFunctionArr for the town. startButtons() fills the same lists at
 * sign-in without announcing anything.
 */
#include "kestor/Progress.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/HeroClass.h"
#include "data/LocalStorageSession.h"
#include "data/NewGuideSort.h"
#include "data/RoleObj.h"
#include "data/Rules.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/GuideRows.h"
#include "stage/MainRender.h"
#include "windows/goals/First.h"
#include "windows/goals/NewGuide.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/Team.h"
#include "wire/DataSendPack.h"

#include <algorithm>
#include <fmt/format.h>

using namespace kestor;

void Progress::lvUp(int roleId)
{
    if (Common::mainUIWin) Common::mainUIWin->fullHpMp(roleId);
    // The banner has to wait during a fight, without a town or while the town loads; the flag
    // stays set for that. Because a missing town sets it too, the code after the return can use
    // cityWin without a test.
    Common::isShowLvUp = Common::battleWin || !Common::cityWin || Common::cityWin->_isLoading;
    if (Common::isShowLvUp) return;
    celebrate();
    Common::isShowRedDot = true;
    Common::cityWin->jobs->hud.changeRedDot();
}

/// Shows the "level up" banner, if it isn't shown already. The guide goes on after it.
void Progress::celebrate()
{
    _main.root()->roleLevelUp([] {
        if (Common::newGuideWin) Common::newGuideWin->playNewMovie();
    });
}

/// Shows a new hero, after the scene has loaded.
void Progress::welcome(int roleId)
{
    // Tries again every half second while the scene loads, and gives up once there is no root.
    if (!_main.root()) return;
    if (!_main.isSceneLoading()) return _main.root()->playNewHeroMovie(roleId);
    after(&_main, 500ms, [=, this] { welcome(roleId); });
}

void Progress::refreshRoleInfo(const Value& heroes)
{
    for (const Value& told : heroes) { // needs the old levels of all heroes, so it comes before store()
        int roleId = told["RoleId"].toInt();
        const RoleObj* hero = HeroClass::isHero(roleId) ? ownHeroes()[size_t(roleId)].get() : nullptr;
        // A hero not owned yet counts as level 0, so his first record passes with any level from 1
        // up. An unchanged or lower level opens nothing.
        if (told["Lv"].toInt() <= (hero ? hero->Lv : 0)) continue;
        openFunctionByLv(told);
        openSkillByLv(told);
        readViewsAgain(); // for example, the ranking by power
    }
    bool hasOwnTeam = !Common::mainUIWin || !Common::mainUIWin->jobs->lineup.isSwapped();
    for (const Value& told : heroes) {
        // A Value shares its content, as mark() shows by writing through a const reference. So the
        // fields are removed from a copy, and the caller's record keeps them.
        Value record = told.copy();
        int roleId = record["RoleId"].toInt();
        if (!HeroClass::isHero(roleId)) continue;
        auto& hero = ownHeroes()[size_t(roleId)];
        // The team of a fight stays as it is; the server may not know its new leader yet.
        if (!hasOwnTeam || (Common::battleWin && hero))
            for (const char* place : {"Position", "IsHead"}) record.remove(place);
        if (!hero) {
            hero = make<RoleObj>();
            hero->RoleId = roleId;
            welcome(roleId);
        }
        // Has to be read before store() takes over the record. If a hero had no maximum yet and
        // the record lacks NowHp, his HP and MP are filled up.
        bool isKnown = hero->MaxHp > 0;
        hero->store(record);
        bool isFull = !isKnown && !record.has("NowHp"); // or he would begin his next fight dead
        if (isFull && Common::mainUIWin) Common::mainUIWin->fullHpMp(roleId);
    }
    // refreshPower() overwrites Common::userPower, so the old value is kept for the comparison.
    // Only a rise is sent.
    int oldPower = Common::userPower;
    refreshPower(oldPower);
    if (Common::userPower > oldPower) DataSendPack::SendData(10153, Common::userPower);
    Common::cityWin.refresh();
    if (Common::cityWin) Common::cityWin->jobs->hud.changeOpenLvBtn();
    Common::roleWin.refresh();
    Common::teamWin.refresh();
    if (Common::mainUIWin) Common::mainUIWin->changeRoleInfo();
}

void Progress::refreshPower(int oldPower)
{
    double all = 0;
    for (const auto& hero : ownHeroes())
        if (hero) all += hero->AllPower();
    int power = Common::userPower = Value(all).toInt();
    bool isShown = Common::series == Series::None && Common::fight->showsPowerGain;
    // With an old power of 0 there is nothing to compare with, so no effect is shown. Going from
    // 1200 to 1500 shows 300; the subtraction runs in double, so it can't overflow an int.
    if (oldPower != 0 && power > oldPower && !isLesson("walk") && isShown && _main.root())
        _main.root()->playCombatPowerEffect(Value(double(power) - oldPower).toInt());
}

// Functions --------------------------------------------------------------------------------------------------

enum WindowId { BattleButtons = 2, Heroes = 4, TownBar = 9, Skills = 14, OnlyNamed = 17, OnlyByLevel = 100 };
enum ControlId { FirstGift = 16, NextFunction = 32, OfflineReward = 39 };

/// The list for the buttons of a window, by `newcontrols`.BackgroundId. Null if none.
static Value* shelfOf(int window)
{
    switch (window) {
    case TownBar:
        return &Common::buttonList;
    case BattleButtons:
        return &Common::battlebuttonList;
    case Heroes:
    case Skills:
    case OnlyNamed:
    case OnlyByLevel:
        return &Common::otherbuttonList;
    default:
        return nullptr;
    }
}

static bool isOpen(int id) { return isHaveButton(id) || isHaveOtherButton(id); }

// The battle list is a record keyed by name, so setting a button twice just replaces its row. The
// other lists would grow, hence the test by id. A row whose window has no shelf is dropped.
static void shelve(const Value& row)
{
    Value* shelf = shelfOf(row["BackgroundId"].toInt());
    if (shelf == &Common::battlebuttonList)
        shelf->set(row["Name"].text(), row);
    else if (shelf && !isOpen(row["Id"].toInt()))
        shelf->push(row);
}

// Changes the row itself, so whoever shares it sees `pos`. MoveXY "120,45" becomes x 120 and y 45;
// a single number without a comma is used for both.
void Progress::mark(const Value& row, bool isFun)
{
    auto place = split(row["MoveXY"].toText(), ",");
    row.set("pos", Value::record({{"x", Value(place.front()).toInt()}, {"y", Value(place.back()).toInt()}}));
    if (isFun) row.set("IsFun", true);
}

/// Lets its icon fly to its place when the town shows new functions next time.
static void announce(const Value& row)
{
    Progress::mark(row, true);
    Common::getNewFunctionArr.push(row);
}

static bool isGiftTaken(int id)
{
    return id == FirstGift ? Common::firstStatus == FirstStatus::Given : id == OfflineReward && Common::isGetOffline();
}

/// Opens the functions of all levels up to this one. Returns the rows that were still closed.
static Value openLevels(int level)
{
    Value opened = Value::list();
    for (const Value& row : Progress::rowsUpTo(level)) {
        int id = row["Id"].toInt(), window = row["BackgroundId"].toInt();
        if (window < 1 || isGiftTaken(id) || isOpen(id)) continue;
        Progress::mark(row, false);
        // Rows of OnlyNamed are returned, and so can be announced, but they get on a shelf only
        // through openNamed().
        if (window != OnlyNamed) shelve(row);
        opened.push(row);
    }
    return opened;
}

/// Opens the functions with these ids. Returns their rows, without rewards that the player already has.
static Value openNamed(const std::string& ids)
{
    Value opened = Value::list();
    for (const std::string& name : split(ids, ",")) {
        Value row = Value(name).toInt() ? SQLite::rowById("SELECT * FROM newcontrols WHERE Id = :id", name) : Value();
        int id = row["Id"].toInt(), window = row["BackgroundId"].toInt();
        // Unlike openLevels(), this lets rows through that are already open. They are returned
        // again, but shelve() adds no second button.
        if (window < 1 || isGiftTaken(id)) continue;
        Progress::mark(row, false);
        if (window != OnlyByLevel) shelve(row);
        opened.push(row);
    }
    return opened;
}

Value Progress::rowsUpTo(int level)
{
    return SQLite::queryById("SELECT * FROM newcontrols WHERE LimitLv > 0 AND LimitLv <= :id", level);
}

/// The level in a hero's record; 0 if he isn't the hero with the highest level.
static int newLevel(const Value& hero)
{
    Value highest = getHighestLv();
    if (hero["RoleId"].toInt() != highest["RoleId"].toInt()) return 0;
    int level = hero["Lv"].toInt();
    return level ? level : highest["Lv"].toInt();
}

void Progress::openFunctionByLv(const Value& hero)
{
    int level = newLevel(hero);
    // Nothing is lost during these two lessons: openLevels() looks at all levels up to the current
    // one, so the next call after them opens what was skipped.
    if (!level || isLesson("boss") || isLesson("partners")) return;
    bool isBarLonger = false;
    for (const Value& row : openLevels(level)) {
        int window = row["BackgroundId"].toInt();
        bool isQuiet =
            row["Id"].toInt() == NextFunction || (window == Heroes && row["Name"].text() == "btn_goStrengthenBt");
        if (!isQuiet) announce(row);
        isBarLonger |= window == TownBar;
    }
    City* city = Common::cityWin.get();
    if (city && !city->_isLoading) city->jobs->guide.getNew();
    if (city && isBarLonger) city->jobs->bar.refreshButtonBox();
}

void Progress::refreshContorl(const std::string& ids)
{
    Value opened = openNamed(ids);
    for (const Value& row : opened)
        if (!row["MovePic"].toText().empty()) announce(row);
    City* city = Common::cityWin.get();
    if (city && !opened.empty()) city->jobs->bar.refreshButtonBox();
    if (city && !city->_isLoading && !Common::getNewFunctionArr.empty()) city->jobs->guide.getNewNoGuide();
}

// Works in two directions: a gift that is due but has no button goes through refreshContorl() like
// any named function; then the buttons of gifts already taken are removed, if the town is ready.
void Progress::refreshGifts()
{
    for (int id : {FirstGift, OfflineReward}) {
        // The button for the very first gift comes with a level.
        bool isNew = id == OfflineReward || Common::firstStatus == FirstStatus::Daily;
        if (!isGiftTaken(id) && isNew && !isHaveButton(id)) refreshContorl(std::to_string(id));
    }
    if (!Common::cityWin.isReady()) return;
    city::ButtonBar& bar = Common::cityWin->jobs->bar;
    if (isGiftTaken(FirstGift)) bar.removeFirstButton();
    if (isGiftTaken(OfflineReward)) bar.removeOffLineButton();
    Common::cityWin->jobs->hud.refreshOffline();
}

void Progress::startButtons(const std::string& ids)
{
    Value highest = getHighestLv();
    openSkillByLv(highest);
    // Emptied before anything is shelved for the town's bar, or the rows from openLevels() and
    // openNamed() would be lost.
    Common::buttonList = Value::list();
    for (const Value& row : SQLite::query("SELECT * FROM newcontrols WHERE IsTask = 0 AND BackgroundId = 9")) {
        mark(row, false);
        Common::buttonList.push(row);
    }
    openLevels(highest["Lv"].toInt());
    openNamed(ids);
}

/// Several players may share the device.
static std::string skillLesson() { return fmt::format("skillLesson_{}_{}", Common::serverId, Common::userId); }

void Progress::noteSkillLesson(int sort)
{
    LocalStorageSession::localStorageSession().setLocalObject(skillLesson(), sort);
}

void Progress::openSkillByLv(const Value& hero)
{
    int level = Common::newGuideSortId == NewGuideSort::Battle ? 0 : newLevel(hero);
    // Relies on the stored levels still being the old ones. If the highest is 10 and the record
    // says 13, `before` is 10 and levels 11 to 13 are searched. At sign-in both are 13, so min(13,
    // 12) leaves just level 13.
    int before = std::min(getHighestLv()["Lv"].toInt(), level - 1); // a hero may rise by several levels at once
    // The highest level with a lesson in that range wins; lower ones are passed over. Only rows
    // for hero class 1 count, whichever hero has risen.
    Value rows = SQLite::query("SELECT SkillIdArr, NewGuideStep, NewGuideSortId FROM herosup WHERE RoleId = 1 AND "
                               "NewGuideStep >= 1 AND Lv > :before AND Lv <= :now ORDER BY Lv DESC LIMIT 1",
                               SqlParameter::record({{"before", before}, {"now", level}}));
    if (rows[0]["NewGuideSortId"] == LocalStorageSession::localStorageSession().getLocalObject(skillLesson())) return;
    for (const Value& row : rows)
        for (const std::string& id : split(row["SkillIdArr"].toText(), ",")) {
            // SkillIdArr "3,7" gives two entries with the same lesson; an id without a row in
            // `skill` is skipped.
            Value skill = SQLite::rowById("SELECT UpPic, ButtonNum FROM skill WHERE Id = :id", id);
            if (!skill.isRecord()) continue;
            Common::getNewGuideSkillArr.push(Value::record({{"NewGuideStep", row["NewGuideStep"]},
                                                            {"NewGuideSortId", row["NewGuideSortId"]},
                                                            {"SkillId", Value(id).toInt()},
                                                            {"Pic", skill["UpPic"]},
                                                            {"buttonNum", skill["ButtonNum"]}}));
        }
}
