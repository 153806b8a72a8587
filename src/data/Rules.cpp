#include "data/Common.h"
#include "data/EliteLimitType.h"
#include "data/Identifiers.h"
#include "data/IncClass.h"
#include "data/RoleObj.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "native/update/UpdateInfo.h"
#include "platform/app/App.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"

#include <array>

std::string IncClass::selectLanguage(const std::string& name)
{
    try {
        return SQLite::query("SELECT Info FROM language WHERE Name = :name",
                             SqlParameter::record({{"name", name}}))[0]["Info"]
            .toText();
    } catch (const std::exception&) {
        return {}; // the log has it
    }
}

std::string IncClass::getRoleName(int roleId)
{
    constexpr std::array names{"巡风客", "魔女", "随从骑士", "学者", "夜锋卒"};
    return roleId >= 1 && roleId <= 5 ? names[size_t(roleId - 1)] : "";
}

template <class Test> static RoleObj* findRole(Test test)
{
    for (const auto& role : Common::roleInfoList)
        if (role && test(*role.get())) return role.get();
    return nullptr;
}

Value IncClass::getHighestLv()
{
    Value best = Value::record({{"RoleId", 0}, {"Lv", 0}});
    for (const auto& role : Common::roleInfoList)
        if (role && role->Lv > best["Lv"].toInt()) best = Value::record({{"RoleId", role->RoleId}, {"Lv", role->Lv}});
    return best;
}

RoleObj* IncClass::getLeaderRole()
{
    return findRole([](const RoleObj& role) { return role.IsHead; });
}

int IncClass::getRoleHeroId(int roleId)
{
    RoleObj* role = findRole([&](const RoleObj& role) { return role.RoleId == roleId; });
    return role ? role->Id : 0;
}

bool IncClass::isMyTeamById(int id)
{
    return id && findRole([&](const RoleObj& role) { return role.Id == id; });
}

std::string IncClass::strByRoleList()
{
    std::array<std::string, 3> places;
    for (const auto& role : Common::roleInfoList) {
        if (!role) continue;
        size_t place = role->IsHead ? 1 : size_t(std::max(role->Position, 0));
        if (place >= 1 && place <= 3) places[place - 1] = Value(role->Id).toText();
    }
    std::string text = places[0];
    for (size_t i = 1; i < 3 && !places[i].empty(); ++i) text += "," + places[i];
    return text;
}

static bool hasId(const Value& controls, int id)
{
    for (const Value& control : controls)
        if (control["Id"].toInt() == id) return true;
    return false;
}

bool IncClass::isHaveButton(int id) { return hasId(Common::buttonList, id); }
bool IncClass::isHaveOtherButton(int id) { return hasId(Common::otherbuttonList, id); }

/// Whether the statement's `pack` is still to be downloaded; asks the player then. A failing statement lets him in.
static bool isLocked(const std::string& sql, const SqlParameter& parameters)
{
    Value pack;
    try {
        pack = SQLite::query(sql, parameters)[0]["pack"];
    } catch (const std::exception&) {
    }
    if (pack.isAbsent() || !Common::updateInfo || Common::updateInfo->clientPhase() >= pack.toInt()) return false;
    if (Kestor* main = Common::gameMain.get())
        main->openTipBox("下载更新包可解锁关卡，更可获得<font color='#F600FF'>“288”晶石大礼包</font>，还等什么？",
                         [phase = pack.toInt()] { Common::gameMain->updatePhase(phase, true, true); });
    return true;
}

bool IncClass::isHavePack(int hard, int chapterId)
{
    return isLocked("SELECT MAX(a.DownPack) AS pack FROM chapter_member m JOIN actionsort a ON a.Id = m.ActionSortId "
                    "WHERE m.ChapterId = :chapterId AND m.Hard = :hard AND m.IsPic = 1",
                    SqlParameter::record({{"chapterId", chapterId}, {"hard", hard}}));
}

bool IncClass::isHavePackByStreetId(int groupCityStreetId)
{
    return isLocked(
        "SELECT MAX(a.DownPack) AS pack FROM citystreet s JOIN citystreet_member m ON m.CityStreetId = s.Id "
        "JOIN res r ON r.Id = m.ResId JOIN actionsort a ON a.Id = r.ActionSortId "
        "WHERE s.GroupCityStreetId = :groupId",
        SqlParameter::record({{"groupId", groupCityStreetId}}));
}

void IncClass::setLimitType(const Value& limits)
{
    using Limit = EliteLimitType;
    for (const Value& limit : limits) {
        const Value& value = limit["ToolArr"];
        switch (limit["TaskSortId"].toInt()) {
        case 100:
            Limit::limitLeader = value.toInt();
            break;
        case 104:
            for (const std::string& id : split(value.toText(), ",")) {
                if (Value(id).toInt() == 28) Limit::canUseHp = false;
                if (Value(id).toInt() == 29) Limit::canUseMp = false;
            }
            break;
        case 105:
            Limit::perHp = value.toReal();
            break;
        case 107:
            Limit::canUseMan = false;
            break;
        case 108:
            Limit::canUseWoMan = false;
            break;
        }
    }
}

void IncClass::clearType()
{
    EliteLimitType::canUseHp = EliteLimitType::canUseMp = true;
    EliteLimitType::perHp = EliteLimitType::limitLeader = 0;
}

int IncClass::getTextureNum()
{
    if (!Common::gpuStage || !Common::gpuStage->roleRender) return 0;
    int count = 0;
    for (const auto& [look, atlas] : Common::gpuStage->roleRender->_resTextureContainer) {
        int roleId = Value(split(look, "_")[0]).toInt();
        count += atlas && roleId >= 2 && roleId <= 5;
    }
    return count;
}

bool IncClass::isPc() { return App::instance().systemName().find("Windows") != std::string::npos; }
