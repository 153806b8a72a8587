/*
 * Shows achievements on two tabs and claims their rewards. getAchieveListBySortId() switches the
 * tab and requests its list. The open ones become rows placed by hand in _container_achieveBox,
 * where they can fade out and slide up, while the claimed ones go into _list_achieveList. A press
 * on an open row reaches act(), which calls take() for a reached achievement and otherwise looks
 * for a window in kRoutes. dataReceive() adds rows or rebuilds the box when the server sends news.
 * The IsReceive mark in a row's data keeps its reward from being claimed twice.
 */
#include "windows/goals/Achieve.h"

#include "data/Common.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kestor/Places.h"
#include "kit/Ask.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SoundAction.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "platform/time/Timer.h"
#include "windows/goals/AchieveListItem_Achieve.h"

static WindowMaker maker({.layout = "Achieve", .slot = &Common::achieveWin, .codes = {10900, 10999}, .closeOrder = 8},
                         [](const Value&) { return make<Achieve>(); });
void openAchieveWindow() { openWindow("Achieve"); }

constexpr double kRowStep = 120;
constexpr int kPlaces = 3; // the box doesn't scroll

void Achieve::initialize()
{
    showBalances(this, {.gold = _lbl_gameMoney, .crystals = _lbl_money});
    _list_achieveList->setRow<AchieveListItem_Achieve>();
    _list_achieveList->setLayout(ListLayout::vertical(-7, 4));
    _container_achieveBox->setClip(Rect{0, 0, 800, kPlaces * kRowStep}); // or the next row would cover the frame
    listen(_container_achieveBox.get(), AchieveListItem_Achieve::PRESSED, this,
           [this](Event& event) { act(dynamic_cast<Node*>(event.target.get()), event.data); });
    setGuideRows(this, {{"achieveItem",
                         [this] {
                             if (Container* row = reachedRow()) take(row, row->data);
                         },
                         [this](int) {
                             Container* row = reachedRow();
                             return row ? row->child("takeBt") : nullptr;
                         }},
                        {"closeBt", {}, [this](int) { return _btn_closeBt.get(); }}});
    getAchieveListBySortId(Open);
}

void Achieve::addMoney() { goTo(Place::Vip); }
void Achieve::addGameMoney() { goTo(Place::GoldWheel); }

// The two tabs -------------------------------------------------------------------------------------------------

/// Changes the tab and requests its list. A late answer for the other tab is ignored.
void Achieve::getAchieveListBySortId(int sortId)
{
    if (_tab == sortId) return;
    _tab = sortId;
    _tbtn_achieveBt1->setSelected(sortId == Open);
    _tbtn_achieveBt2->setSelected(sortId == Claimed);
    if (sortId == Open)
        askView(this, 10900, {int(Open)}, [this](const Value& entries) { showOpen(entries); });
    else
        askView(this, 10903, {}, [this](const Value& ids) { showClaimed(ids); });
}

static Value achievementOf(const Value& entry)
{
    // The LEFT JOIN keeps an achievement without a matching successsort row, and BackGroundId is
    // then null. An unknown SuccessId gives no record, which addRow() leaves out.
    Value achievement = SQLite::rowById("SELECT s.*, t.BackGroundId FROM success s LEFT JOIN successsort t "
                                        "ON t.id = s.SuccessSortId WHERE s.id = :id",
                                        entry["SuccessId"]);
    if (achievement.isRecord()) achievement.merge(entry);
    return achievement;
}

void Achieve::showOpen(const Value& entries)
{
    _container_achieveBox->removeAll(true);
    _container_achieveBox->setVisible(true);
    _list_achieveList->setVisible(false);
    Value open = Value::list();
    for (const Value& entry : entries) open.push(achievementOf(entry));
    auto isReached = &AchieveListItem_Achieve::isReached;
    // The box ends at 3 * 120 = 360, where a fourth row would begin. If only that one is reached,
    // the sort moves it to y 0.
    if (open.size() > kPlaces) // or the player couldn't touch those that he can claim
        open.sort([=](auto& a, auto& b) { return isReached(a) && !isReached(b); });
    for (const Value& achievement : open) addRow(achievement);
    after(this, 500ms, [] { tellGuide("achievements"); });
}

void Achieve::showClaimed(const Value& ids)
{
    if (ids.empty()) {
        Common::gameMain->alertMessage(Inter::Achieve_NoHaveReceive);
        // _tab is Claimed here, so this call passes the test for the same tab and requests the
        // open ones.
        return getAchieveListBySortId(Open);
    }
    Value rows = Value::list();
    for (const Value& id : ids) {
        Value achievement = SQLite::rowById("SELECT * FROM success WHERE id = :id", id);
        // An id that the database doesn't know is left out.
        if (!achievement.isRecord()) continue;
        // The reply holds only ids, so the mark is set here.
        achievement.set("IsReceive", true);
        rows.push(achievement);
    }
    _list_achieveList->setItems(rows);
    _list_achieveList->setVisible(true);
    _container_achieveBox->setVisible(false);
}

// Gives a row the name by which dataReceive() finds it again: SuccessId 57 becomes
// "achieveItem57".
static std::string rowName(const Value& entry) { return "achieveItem" + entry["SuccessId"].toText(); }

Node* Achieve::addRow(const Value& achievement)
{
    if (!achievement.isRecord()) return nullptr;
    auto row = make<AchieveListItem_Achieve>();
    row->setName(rowName(achievement));
    // Uses the count before the row is added, so the third one gets 2 * 120 = 240. A claimed row
    // that is still fading counts too, and take() closes the gap when it is gone.
    row->setY(_container_achieveBox->count() * kRowStep);
    row->setRowData(achievement);
    return _container_achieveBox->add(row);
}

/// Adds new achievements, while the claimed one may still be fading out.
void Achieve::dataReceive(int code, const Value& body)
{
    if (code == 10900 && _tab == Open) showOpen(body); // the order has changed
    if (code != 10902) return;
    if (awaitsAnswer(this, {10900})) readViewsAgain(); // that list may not have them yet
    for (const Value& entry : body) {
        if (_container_achieveBox->child(rowName(entry))) continue; // sent twice
        Value achievement = achievementOf(entry);
        Node* row = addRow(achievement);
        if (!row) continue;
        row->setAlpha(0);
        tween(row, 0.5)->delay(0.5)->to(Prop::alpha, 1);
        // The count includes the new row: at 4 or more, that row lies outside the clipped area.
        bool isBelow = _container_achieveBox->count() > kPlaces;
        if (isBelow && AchieveListItem_Achieve::isReached(achievement)) after(this, 1s, readViewsAgain); // moves it up
    }
}

// Buttons -------------------------------------------------------------------------------------------------------

/// The first achievement whose reward can be taken, or null. It may be below others, because new ones are added at the
/// end.
Container* Achieve::reachedRow() const
{
    for (int i = 0; i < _container_achieveBox->count(); ++i) {
        auto* row = dynamic_cast<AchieveListItem_Achieve*>(_container_achieveBox->childAt(i));
        // The IsReceive test skips a row that take() has marked but that is still fading out.
        if (row && AchieveListItem_Achieve::isReached(row->data) && !row->data["IsReceive"].toBool()) return row;
    }
    return nullptr;
}

void Achieve::take(Node* row, const Value& achievement)
{
    if (achievement["IsReceive"].toBool()) return;
    // Set before the request and without waiting for an answer, so that reachedRow() and a second
    // press find the achievement taken.
    achievement.set("IsReceive", true);
    tell(this, 10901, {achievement["Id"]});
    row->setTouchable(false);
    tween(row, 0.5)->to(Prop::alpha, 0)->onComplete([=, this] {
        // The index has to be read while the row is still in the box. act() later asks _claimed
        // about the place of a press.
        _claimed.free(_container_achieveBox->indexOf(row));
        row->removeFromParent(true);
        // Closes the gap. After the first row has gone, the one at 240 has index 1 and slides to
        // 120.
        for (int i = 0; i < _container_achieveBox->count(); ++i)
            tween(_container_achieveBox->childAt(i), 0.3)->to(Prop::y, i * kRowStep);
    });
    playClip(this, selectResArrByName("goldEffect"), {Common::screenWidth * 2 / 3.0, 160}, {.fps = 0});
    playClip(this, selectResArrByName("moneyEffect"), {Common::screenWidth / 2.0 + 20, 160}, {.fps = 0});
    SoundAction::playSound("pickmoney");
}

/// Opens the map at the street of the achievement, or where its monster lives. For all others just opens the map.
static void showStage(const Value& achievement)
{
    constexpr int kStages = 10, kMonsters = 23;
    int series = achievement["SuccessSortId"].toInt();
    Value street = achievement["ToolId"];
    // For series 23 the street is looked up by comparing ToolId with ResId; for series 10 ToolId
    // is already the street. Other series leave through the last branch.
    if (series == kMonsters)
        street =
            SQLite::rowById("SELECT CityStreetId FROM citystreet_member WHERE ResId = :id", street)["CityStreetId"];
    else if (series != kStages)
        return goTo(Place::ChapterMap);
    Value stage = streetRow(street);
    goTo(Place::ChapterMap, stage["GroupCityStreetId"].toInt(), stage["ChapterId"].toInt());
}

static void showArena(int page)
{
    // Set before goTo(), which is given only the place and not the page.
    Common::showArenaUiId = page;
    goTo(Place::Arena);
}

static const struct {
    // act() runs the entry with the equal number. No number may occur twice, or both entries would
    // run.
    int route; ///< `BackGroundId`
    // A plain function pointer, so the lambdas below can't capture anything; what they need comes
    // in `achievement`.
    void (*go)(const Value& achievement);
} kRoutes[] = {
    {4, [](const Value&) { goTo(Place::Strengthen); }},
    {14, [](const Value&) { goTo(Place::Skills); }},
    {16, [](const Value&) { goTo(Place::DailyTasks); }},
    {17, showStage},
    {21, [](const Value&) { goTo(Place::Cards); }},
    {22, [](const Value&) { goTo(Place::Raids, -1); }},
    {23, [](const Value&) { showArena(3); }},
    {24, [](const Value&) { goTo(Place::Growth); }},
    {26, [](const Value&) { goTo(Place::Vip); }},
    {27, [](const Value& achievement) { goTo(Place::Recast, achievement["ToolId"].toInt()); }},
    {28, [](const Value&) { goTo(Place::Guardians); }},
    {30, [](const Value&) { goTo(Place::GoldWheel); }},
    {38, [](const Value&) { goTo(Place::Maze); }},
    {44, [](const Value&) { goTo(Place::Tower); }},
    {100, [](const Value&) { goTo(Place::EliteMap); }},
    {101, [](const Value&) { goTo(Place::Gems); }},
    {230, [](const Value&) { showArena(4); }},
};

void Achieve::act(Node* row, const Value& achievement)
{
    if (_tab != Open) return; // the list of claimed ones has been requested and wouldn't contain it
    if (AchieveListItem_Achieve::isReached(achievement)) return take(row, achievement);
    // After a claim the rows below slide up, so a press may land on another row than the one
    // meant. Such a press opens nothing.
    if (_claimed.isTapOn(_container_achieveBox->indexOf(row))) return;
    for (const auto& [route, go] : kRoutes)
        if (achievement["BackGroundId"].toInt() == route) go(achievement);
    // Also reached when no route matches, and then the window just closes.
    closeWin();
}
