/*
 * Answers what the player may use: buttons by their id in the lists of Common, stages by the
 * download package that they need. Both package checks only supply a query for isLocked, which
 * compares its result with the installed phase and opens the prompt. Asking can therefore open a
 * tip box.
 */
#include "data/Rules.h"

#include "data/Common.h"
#include "data/SQLite.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "native/update/UpdateInfo.h"
#include "platform/app/App.h"

static bool hasId(const Value& controls, int id)
{
    for (const Value& control : controls)
        if (control["Id"].toInt() == id) return true;
    return false;
}

bool isHaveButton(int id) { return hasId(Common::buttonList, id); }
bool isHaveOtherButton(int id) { return hasId(Common::otherbuttonList, id); }

/// True if the download package that the query returns isn't installed; then the player is asked to download it. False
/// if the query fails.
static bool isLocked(const std::string& sql, const SqlParameter& parameters)
{
    Value pack;
    try {
        pack = SQLite::query(sql, parameters)[0]["pack"];
    } catch (const std::exception&) {
    }
    // With client phase 2, package 2 is unlocked and package 3 is locked. Without a package or
    // update info, nothing counts as locked.
    if (pack.isAbsent() || !Common::updateInfo || Common::updateInfo->clientPhase() >= pack.toInt()) return false;
    if (Kestor* main = Common::gameMain.get())
        main->openTipBox("下载更新包可解锁关卡，更可获得<font color='#F600FF'>“288”晶石大礼包</font>，还等什么？",
                         [phase = pack.toInt()] { Common::gameMain->jobs->updates.updatePhase(phase, true, true); });
    // The stage stays locked even if there is no main object to show the prompt.
    return true;
}

bool isHavePack(int hard, int chapterId)
{
    // MAX reduces the stage to its highest package: actions from packages 1 and 3 require 3.
    return isLocked("SELECT MAX(a.DownPack) AS pack FROM chapter_member m JOIN actionsort a ON a.Id = m.ActionSortId "
                    "WHERE m.ChapterId = :chapterId AND m.Hard = :hard AND m.IsPic = 1",
                    SqlParameter::record({{"chapterId", chapterId}, {"hard", hard}}));
}

bool isHavePackByStreetId(int groupCityStreetId)
{
    return isLocked(
        "SELECT MAX(a.DownPack) AS pack FROM citystreet s JOIN citystreet_member m ON m.CityStreetId = s.Id "
        "JOIN res r ON r.Id = m.ResId JOIN actionsort a ON a.Id = r.ActionSortId "
        "WHERE s.GroupCityStreetId = :groupId",
        SqlParameter::record({{"groupId", groupCityStreetId}}));
}

// Only the offset is rounded down: from 2 to 5, a chance of 0.5 gives 2 + floor(1.5) = 3.
double randomNumber(double low, double high) { return low + std::floor(chance() * (high - low)); }

bool isPc() { return App::instance().systemName().find("Windows") != std::string::npos; }
