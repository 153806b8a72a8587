#include "data/Windows.h"

#include "kit/BaseUI.h"
#include "platform/base/Log.h"

#include <map>

using S = WindowSlots;

// layout, slot, codes, lock, place when all close, balances
static const std::vector<WindowRow> kWindows = {
    {"City", &S::cityWin, 10600, 10699, Lock::None, 0, true},
    {"Battle", &S::battleWin, 10200, 10299},
    {"Story", &S::storyWin, 10700, 10799},
    {"Role", &S::roleWin, 10100, 10199, Lock::Honour, 1, true},
    {"Bag", &S::bagWin, 10400, 10499, Lock::Honour, 2, true},
    {"EquipShop", &S::equipShopWin, 10800, 10899, Lock::Set, 3, true},
    {"BattleReport", &S::battleReportWin, 19000, 19099, Lock::None, 4},
    {"Alchemy", &S::alchemyWin, 11000, 11099, Lock::Honour, 5, true},
    {"Skill", &S::skillWin, 11100, 11199, Lock::Honour, 6, true},
    {"Rank", &S::rankWin, 11200, 11299, Lock::None, 7},
    {"Achieve", &S::achieveWin, 10900, 10999, Lock::None, 8, true},
    {"Daily", &S::dailyWin, 11300, 11399, Lock::None, 9, true},
    {"BigMap", &S::bigMapWin, 11500, 11599, Lock::None, 10},
    {"Card", &S::cardWin, 11800, 11899, Lock::Honour, 11, true},
    {"Team", &S::teamWin, 11600, 11699, Lock::None, 12},
    {"Raid", &S::raidWin, 11900, 11998, Lock::None, 13},
    {"Arena", &S::arenaWin, 12000, 12098, Lock::None, 14},
    {"Vip", &S::vipWin, 12200, 12298, Lock::None, 15, true},
    {"Force", &S::forceWin, 12300, 12398, Lock::None, 16, true},
    {"MoneyTree", &S::moneyTreeWin, 12700, 12798, Lock::None, 17},
    {"First", &S::firstWin, 13300, 13398, Lock::None, 18},
    {"Chat", &S::chatWin, 11700, 11799, Lock::Honour, 19},
    {"Fashionshop", &S::fashionshopWin, 12800, 12898, Lock::None, 20},
    {"Becomestrong", &S::becomestrongWin, 0, 0, Lock::None, 21},
    {"Guild", &S::guildWin, 13000, 13098, Lock::Honour, 22, true},
    {"Newssign", &S::newssignWin, 13100, 13198, Lock::None, 23},
    {"Employ", &S::employWin, 18000, 18098, Lock::None, 24},
    {"Maze", &S::mazeWin, 12900, 12998, Lock::None, 25, true},
    {"Activities", &S::activitiesWin, 12600, 12698, Lock::None, 26, true},
    {"Mail", &S::mailWin, 12500, 12598, Lock::Honour, 27, true},
    {"Tower", &S::towerWin, 13200, 13298, Lock::None, 28},
    {"TipBox", &S::tipBoxWin, 0, 0, Lock::None, 29},
    {"Setting", &S::settingWin, 0, 0, Lock::None, 30},
    {"Magic", &S::magicWin, 13400, 13498, Lock::None, 31, true},
    {"Physical", &S::physicalWin, 0, 0, Lock::None, 32},
    {"Pet", &S::petWin, 13800, 13898, Lock::None, 33, true},
    {"PetStore", &S::petStoreWin, 13700, 13798, Lock::None, 34, true},
    {"OfflineExp", &S::offlineExpWin, 13500, 13598, Lock::None, 35},
    {"Helper", &S::helperWin, 0, 0, Lock::None, 36, true},
    {"DoubleHit", &S::doubleHitWin, 20024, 20024, Lock::None, 37},
    {"Feed", &S::feedWin, 12100, 12198, Lock::None, 39, true},
    {"Treasure", &S::treasureWin, 14000, 14098, Lock::None, 40, true},
    {"TeamName", &S::teamNameWin, 11400, 11499},
    {"TeamBattleReport", &S::teamBattleReportWin, 19100, 19198},
    {"VipUpGrade", &S::vipUpGradeWin},
    {"Guild3", &S::guild3Win, 13600, 13698, Lock::None, 41},
    {"Guide", &S::guideWin, 13900, 13998, Lock::None, 38},
    {"NewGuide", &S::newGuideWin},
};

const std::vector<WindowRow>& windowRows() { return kWindows; }

const WindowRow* windowRow(std::string_view layout)
{
    for (const WindowRow& row : kWindows)
        if (row.layout == layout) return &row;
    return nullptr;
}

BaseUI* WindowSlot::window() const { return static_cast<BaseUI*>(_window.get()); }

void WindowSlot::set(BaseUI* window) { _window = window; }

bool WindowSlot::isReady() const { return window() && window()->isReady() && window()->visible(); }

void WindowSlot::refresh() const
{
    if (window() && window()->isReady()) window()->refreshData();
}

static std::map<std::string, std::function<Ref<Object>(const Value&)>>& makers()
{
    static auto* makers = new std::map<std::string, std::function<Ref<Object>(const Value&)>>;
    return *makers;
}

WindowMaker::WindowMaker(const char* layout, Make make) { makers()[layout] = std::move(make); }

Ref<BaseUI> WindowMaker::makeWindow(const std::string& layout, const Value& arguments)
{
    auto found = makers().find(layout);
    if (found == makers().end()) return logOnce("No window is made for the layout " + layout), nullptr;
    Ref<Object> window = found->second(arguments);
    return static_cast<BaseUI*>(window.get());
}

void Callback::run(const Value& argument, const Value& given)
{
    Ref<Callback> callback = argument.object<Callback>();
    if (callback && callback->_call) callback->_call(given);
}
