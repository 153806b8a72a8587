#include "kestor/Progress.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Identifiers.h"
#include "data/RoleObj.h"
#include "data/Rules.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/GuideRows.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"
#include "windows/heroes/role/Role.h"
#include "wire/DataSendPack.h"

#include <algorithm>

using namespace kestor;

void Progress::lvUp(int roleId)
{
    if (Common::mainUIWin) Common::mainUIWin->fullHpMp(roleId);
    Common::isShowLvUp = Common::battleWin || !Common::cityWin || Common::cityWin->_isLoading;
    if (Common::isShowLvUp) return;
    _main.root()->roleLevelUp([] {
        if (Common::newGuideWin) Common::newGuideWin->playNewMovie();
    });
    Common::isShowRedDot = true;
    Common::cityWin->jobs->hud.changeRedDot();
}

/// Once there is something to be seen.
void Progress::welcome(int roleId)
{
    if (!_main.root()) return;
    if (!_main.isSceneLoading()) return _main.root()->playNewHeroMovie(roleId);
    after(&_main, 500ms, [=, this] { welcome(roleId); });
}

void Progress::refreshRoleInfo(const Value& heroes)
{
    bool hasOwnTeam = !Common::mainUIWin || !Common::mainUIWin->jobs->lineup.isSwapped();
    for (const Value& told : heroes) {
        Value record = told.copy();
        if (!hasOwnTeam) // a fight has chosen who stands where
            for (const char* place : {"Position", "IsHead"}) record.remove(place);
        int roleId = record["RoleId"].toInt();
        if (!HeroClass::isHero(roleId)) continue;
        auto& hero = ownHeroes()[size_t(roleId)];
        if (!hero) {
            hero = make<RoleObj>();
            hero->RoleId = roleId;
            welcome(roleId);
        }
        if (hero->Lv < record["Lv"].toInt()) { // judged by the levels as they were
            openFunctionByLv(record);
            openSkillByLv(record);
        }
        hero->store(record);
    }
    int oldPower = Common::userPower;
    refreshPower(oldPower);
    if (Common::userPower > oldPower) DataSendPack::SendData(10153, Common::userPower);
    Common::cityWin.refresh();
    if (Common::cityWin) Common::cityWin->jobs->hud.changeOpenLvBtn();
    Common::roleWin.refresh();
    if (Common::mainUIWin) Common::mainUIWin->changeRoleInfo();
}

void Progress::refreshPower(int oldPower)
{
    double all = 0;
    for (const auto& hero : ownHeroes())
        if (hero) all += hero->AllPower();
    int power = Common::userPower = Value(all).toInt();
    bool isShown = Common::series == Series::None && Common::fight->showsRise;
    if (oldPower != 0 && power > oldPower && !isLesson("walk") && isShown && _main.root())
        _main.root()->playCombatPowerEffect(Value(double(power) - oldPower).toInt(), "up");
}

// Functions --------------------------------------------------------------------------------------------------

enum ControlId { FirstGift = 16, NextFunction = 32, OfflineReward = 39 };

// Where the buttons of a window wait, by `newcontrols`.BackgroundId, and the ways that lead there.
struct Shelf {
    int background;
    Value* list;
    int ways;
};
constexpr int kAnyWay = 15, kFromServer = int(Unlock::ByInfo) | int(Unlock::ByPush);
static const Shelf kShelves[] = {
    {9, &Common::buttonList, kAnyWay},
    {14, &Common::otherbuttonList, kAnyWay},
    {4, &Common::otherbuttonList, kAnyWay},
    {17, &Common::otherbuttonList, kFromServer},
    {2, &Common::battlebuttonList, kAnyWay},
    {100, &Common::otherbuttonList, int(Unlock::AtLogin) | int(Unlock::ByLevel)},
};

static Value* shelfOf(int background, Unlock way)
{
    for (const Shelf& shelf : kShelves)
        if (shelf.background == background && shelf.ways & int(way)) return shelf.list;
    return nullptr;
}

static void shelve(const Value& row, Value* list)
{
    if (!list) return;
    if (list == &Common::battlebuttonList) return list->set(row["Name"].text(), row);
    int id = row["Id"].toInt();
    if (!(list == &Common::buttonList ? isHaveButton(id) : isHaveOtherButton(id))) list->push(row);
}

static bool isWithheld(int id, Unlock way)
{
    return (id == FirstGift && Common::firstStatus == 3) ||
           (id == OfflineReward && Common::isGetOffline() && int(way) & kFromServer);
}

static bool fliesIn(const Value& row, Unlock way)
{
    if (way == Unlock::ByPush) return !row["MovePic"].toText().empty();
    bool isQuiet = row["Id"].toInt() == NextFunction ||
                   (row["BackgroundId"].toInt() == 4 && row["Name"].text() == "btn_goStrengthenBt");
    return way == Unlock::ByLevel && !isQuiet;
}

void Progress::mark(const Value& row, bool isFun)
{
    auto place = split(row["MoveXY"].toText(), ",");
    row.set("pos", Value::record({{"x", Value(place.front()).toInt()}, {"y", Value(place.back()).toInt()}}));
    if (isFun) row.set("IsFun", true);
}

void Progress::unlock(const Value& rows, Unlock way)
{
    City* city = way == Unlock::ByLevel || way == Unlock::ByPush ? Common::cityWin.get() : nullptr;
    bool isByLevel = !(int(way) & kFromServer), hasNewButton = false;
    for (const Value& row : rows) {
        int id = row["Id"].toInt(), background = row["BackgroundId"].toInt();
        if (background < 1 || (background == 9 && isWithheld(id, way))) continue;
        if (isByLevel && (isHaveButton(id) || isHaveOtherButton(id))) continue;
        bool isNews = fliesIn(row, way);
        mark(row, isNews);
        shelve(row, shelfOf(background, way));
        if (isNews) Common::getNewFunctionArr.push(row);
        hasNewButton |= background == 9;
        if (city && way == Unlock::ByPush) city->jobs->bar.refreshButtonBox();
    }
    if (!city) return;
    if (way == Unlock::ByLevel) {
        if (!city->_isLoading) city->jobs->guide.getNew();
        if (hasNewButton) city->jobs->bar.refreshButtonBox();
    } else if (!city->_isLoading && !Common::getNewFunctionArr.empty()) {
        city->jobs->guide.getNewNoGuide();
    }
}

Value Progress::rowsUpTo(int level)
{
    return SQLite::queryById("SELECT * FROM newcontrols WHERE LimitLv > 0 AND LimitLv <= :id", level);
}

static Value rowsOf(const std::string& ids)
{
    Value rows = Value::list();
    for (const std::string& id : split(ids, ",")) {
        if (Value(id).toInt() == 0) continue;
        Value row = SQLite::rowById("SELECT * FROM newcontrols WHERE Id = :id", id);
        if (row.isRecord()) rows.push(row);
    }
    return rows;
}

/// The level that a record brings; 0 unless its hero is the highest one.
static int newLevel(const Value& hero)
{
    Value highest = getHighestLv();
    if (hero["RoleId"].toInt() != highest["RoleId"].toInt()) return 0;
    int level = hero["Lv"].toInt();
    return level ? level : highest["Lv"].toInt();
}

void Progress::openFunctionByLv(const Value& hero)
{
    bool isFirstFight = isLesson("boss") || isLesson("partners");
    if (int level = newLevel(hero); level && !isFirstFight) unlock(rowsUpTo(level), Unlock::ByLevel);
}

void Progress::refreshContorl(const std::string& ids) { unlock(rowsOf(ids), Unlock::ByPush); }

void Progress::startButtons(const std::string& ids)
{
    Value highest = getHighestLv();
    openSkillByLv(highest);
    Common::buttonList = Value::list();
    for (const Value& row : SQLite::query("SELECT * FROM newcontrols WHERE IsTask = 0 AND BackgroundId = 9")) {
        mark(row, false);
        Common::buttonList.push(row);
    }
    unlock(rowsUpTo(highest["Lv"].toInt()), Unlock::AtLogin);
    unlock(rowsOf(ids), Unlock::ByInfo);
}

void Progress::openSkillByLv(const Value& hero)
{
    int level = Common::newGuideSortId == NewGuideSort::Battle ? 0 : newLevel(hero);
    int before = std::min(getHighestLv()["Lv"].toInt(), level - 1); // several may come at once
    Value rows = SQLite::query("SELECT SkillIdArr, NewGuideStep, NewGuideSortId FROM herosup WHERE RoleId = 1 AND "
                               "NewGuideStep >= 1 AND Lv > :before AND Lv <= :now ORDER BY Lv DESC LIMIT 1",
                               SqlParameter::record({{"before", before}, {"now", level}}));
    for (const Value& row : rows)
        for (const std::string& id : split(row["SkillIdArr"].toText(), ",")) {
            Value skill = SQLite::rowById("SELECT UpPic, ButtonNum FROM skill WHERE Id = :id", id);
            if (!skill.isRecord()) continue;
            Common::getNewGuideSkillArr.push(Value::record({{"NewGuideStep", row["NewGuideStep"]},
                                                            {"NewGuideSortId", row["NewGuideSortId"]},
                                                            {"SkillId", Value(id).toInt()},
                                                            {"Pic", skill["UpPic"]},
                                                            {"buttonNum", skill["ButtonNum"]}}));
        }
}
