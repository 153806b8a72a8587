/*
 * Shows advice from the table gameaide, where each tab is one GameAideSortId. Choosing a tab
 * replaces the items of the list, and a row's button hands its record to go(), which turns the
 * record's BackGroundId into a jump to another place. Two routes need the town's task list and are
 * handled in go() itself; the others are looked up in a table of functions.
 */
#include "windows/goals/Helper.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Game.h"
#include "data/SQLite.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kestor/Places.h"
#include "kit/Money.h"
#include "kit/Pictures.h"
#include "kit/Rows.h"
#include "native/update/UpdateInfo.h"

static WindowMaker maker({.layout = "Helper", .slot = &Common::helperWin, .codes = {0, 0}, .closeOrder = 36},
                         [](const Value& arg) { return make<Helper>(arg[0].toInt()); });
void openHelperWindow(int sortId) { openWindow("Helper", {sortId}); }

constexpr int kHeroTab = 5; ///< describes the heroes; its rows have no button

/// A row with advice.
class HelperListItem_Helper : public BaseListItemRender
{
public:
    HelperListItem_Helper()
    {
        _goBt->setName("goBt");
        selectOnButton(_goBt);
    }

private:
    void reDrawWithDataChanged() override
    {
        constexpr double kIcon = 46, kMiddle = 42; // of the row
        bool isHero = _data["GameAideSortId"].toInt() == kHeroTab;
        _ground->setTexture(picture("helperListBg"));
        showIconAt(_icon, _data["IconPic"], {kMiddle, kMiddle}, kIcon);
        _name->setText(_data["Name"]);
        // Format, wrap and width have to be set before the text is measured below. The hero rows
        // have no button, so their text may run wider and wrap in smaller letters.
        _info->setFormat({.size = isHero ? 16.0 : 19.0, .color = 0x000000, .bold = true});
        _info->setWrap(isHero);
        _info->setWidth(isHero ? 560 : 440);
        _info->setText(_data["Info"]);
        // Centres the text on the line through the icon's middle: a text 20 high gets y = 42 - 10
        // = 32.
        _info->setY(kMiddle - _info->height() / 2);
        setButtonPictures(_goBt, "gotoBt1", "gotoBt2");
        _goBt->setVisible(!isHero);
    }

    Ref<Image> _ground = put(make<Image>()), _icon = put(make<Image>());
    Ref<Label> _name = addLabel(78, 30, 130, {.size = 20, .color = 0x7A3E12, .bold = true, .align = Align::Center}),
               _info = addLabel(222, 31, 0, {});
    Ref<MyButton> _goBt = put(make<MyButton>("button"), 672, 18);
};

void Helper::initialize()
{
    showBalances(this, {.gold = _gameMoney, .crystals = _money});
    _helpLisht->setLayout(ListLayout::vertical(15));
    _helpLisht->setRow<HelperListItem_Helper>();
    onRow(_helpLisht, this, [this](const Value& advice) { go(advice); });
    // Comes last because it fills the list, which needs its row type and layout by then. A missing
    // or negative tab becomes 1.
    changeHelp(_wanted > 0 ? _wanted : 1);
}

void Helper::changeHelp(int tab)
{
    // _tab starts at 0, which is no tab, so the first call always gets past this check; later it
    // spares a query when the open tab is pressed again.
    if (tab == _tab) return;
    _tab = tab;
    // The hero tab is also the last one, so kHeroTab serves as the number of tab buttons here.
    for (int i = 1; i <= kHeroTab; ++i) butten(i)->setSelected(i == tab);
    _helpLisht->setItems(SQLite::queryById("SELECT * FROM gameaide WHERE GameAideSortId = :id", tab));
}

static void download()
{
    constexpr int kPackage = 2;
    UpdateInfo* info = Common::updateInfo;
    // Without update info the package counts as not installed, and the download is requested.
    bool isInstalled = info && (info->isLastPhase() || info->clientPhase() == kPackage);
    if (isInstalled) return Common::gameMain->alertMessage("已经下载");
    Common::gameMain->jobs->updates.updatePhase(kPackage, true, true);
}

static const struct {
    int route; ///< `BackGroundId`
    void (*go)(const Value& advice);
} kRoutes[] = {
    {4, [](const Value&) { goTo(Place::Strengthen); }},
    {12, [](const Value&) { goTo(Place::Achievements); }},
    {14, [](const Value&) { goTo(Place::Skills); }},
    {16, [](const Value&) { goTo(Place::DailyTasks); }},
    {17, [](const Value& advice) { goTo(Place::ChapterMap, 0, advice["ChapterId"].toInt()); }},
    {21, [](const Value&) { goTo(Place::Cards); }},
    {22, [](const Value& advice) { goTo(Place::Raids, advice["RoleId"].toInt()); }},
    {24, [](const Value&) { goTo(Place::Growth); }},
    {26, [](const Value&) { goTo(Place::Vip); }},
    {27, [](const Value&) { goTo(Place::Recast); }},
    {28, [](const Value&) { goTo(Place::Guardians); }},
    {30, [](const Value&) { goTo(Place::GoldWheel); }},
    {36, [](const Value&) { goTo(Place::Events, 1); }},
    {39, [](const Value&) { goTo(Place::GuildChallenge); }},
    {43, [](const Value&) { download(); }},
    {44, [](const Value&) { goTo(Place::Tower); }},
    {54, [](const Value&) { goTo(Place::MagicArrays); }},
    {56, [](const Value&) { goTo(Place::Pets); }},
    {100, [](const Value&) { goTo(Place::Outfits); }},
    {101, [](const Value&) { goTo(Place::Gems); }},
    {102, [](const Value& advice) { goTo(Place::EliteMap, 0, advice["ChapterId"].toInt()); }},
};

// Routes that the town handles itself.
constexpr int kOtherTask = 55, kPointAtTask = 103;

void Helper::go(const Value& advice)
{
    int route = advice["BackGroundId"].toInt();
    city::TaskList* tasks = Common::cityWin ? &Common::cityWin->jobs->tasks : nullptr;
    // chooseTaskByOther() does the work inside the condition, and the message appears only if it
    // returns false. The route isn't in kRoutes, so after a success the loop below finds nothing.
    if (route == kOtherTask && tasks && !tasks->chooseTaskByOther())
        return Common::gameMain->alertMessage("支线任务都做完了");
    // The window closes once the story task is pointed at, but stays open if there is none left.
    // Without a town it just closes.
    if (route == kPointAtTask) {
        if (tasks && tasks->storyRow() < 0) return Common::gameMain->alertMessage("主线任务都做完了");
        if (tasks) tasks->pointAtStory();
        return closeWin();
    }
    // A route that isn't in the table does nothing. The loop doesn't stop at a match, so each
    // route may stand in the table only once.
    for (const auto& row : kRoutes)
        if (row.route == route) row.go(advice);
}
