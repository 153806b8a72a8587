/*
 * Builds the stages of a chapter from the citystreet table and unlocks them from the server's
 * records. build() replaces the whole set and leaves every stage grey; open() then brightens the
 * listed ones, stores their records and, on the elite tab, adds stars. Both depend on the map's
 * current chapter and tab, so build() has to run again whenever either changes. A touch on a stage
 * or its reward goes back to BigMap::openStage().
 */
#include "windows/adventure/bigmap/ChapterStages.h"

#include "city/City.h"
#include "data/Game.h"
#include "data/SQLite.h"
#include "data/TaskSort.h"
#include "kit/assets/SharedAtlases.h"
#include "windows/adventure/bigmap/BigMap.h"

#include <algorithm>

namespace bigmap
{

int costOf(int stage, bool isElite)
{
    // The group's "chapterid" is compared with the stage's id. A stage without a group counts as
    // one street; with a cost of 5 and three "info" entries the result is 15.
    auto group = std::find_if(Common::xmlMiniMap.begin(), Common::xmlMiniMap.end(),
                              [=](const Xml& group) { return group.integer("chapterid") == stage; });
    int streets = group == Common::xmlMiniMap.end() ? 1 : int(group->children("info").size());
    return streetRow(stage)[isElite ? "NeedPH_Elite" : "NeedPH"].toInt() * streets;
}

Ref<Container> taskMarker(const BaseUI& window, Point light, Point icon)
{
    auto marker = make<Container>();
    auto glow = make<Image>(window.selectResByName("taskLight")),
         call = make<Image>(window.selectResByName("taskIcon"));
    glow->move(light.x, light.y);
    call->move(icon.x, icon.y);
    marker->add(glow);
    marker->add(call);
    // Lets touches pass to the stage beneath the marker.
    marker->setTouchable(false);
    tween(glow, 1)->to(Prop::alpha, 0)->repeat(0);
    return marker;
}

// Building ---------------------------------------------------------------------------------------------------------

void ChapterStages::build()
{
    // Takes the old stages off the map first, or they would remain visible under the new chapter.
    // The reward may be null.
    for (auto& [id, stage] : std::exchange(_stages, {}))
        for (const auto& part : {stage.point, stage.reward})
            if (part) part->removeFromParent(true);
    for (const Value& row :
         SQLite::queryById("SELECT * FROM citystreet WHERE IsMain = 1 AND ChapterId = :id", _map._chapterId))
        add(row);
    // Runs after all stages are added, because isMarked() looks the requested stage up in _stages.
    // The search stops at the first match, so at most one stage gets the marker.
    auto marked = std::find_if(_stages.begin(), _stages.end(), [this](auto& stage) { return isMarked(stage.first); });
    if (marked != _stages.end()) marked->second.point->add(taskMarker(_map, {47, 17}, {70, 40}));
}

/// Closed stages are grey and ignore touches.
static void setOpen(Container* part, bool isOpen)
{
    constexpr unsigned kOpen = 0xFFFFFF, kClosed = 0x959595;
    // Only direct Image children change colour; nested containers such as the stars or the task
    // marker keep theirs.
    for (int i = 0; i < part->count(); ++i)
        if (auto* picture = dynamic_cast<Image*>(part->childAt(i))) picture->setColor(isOpen ? kOpen : kClosed);
    part->setTouchable(isOpen);
}

void ChapterStages::add(const Value& row)
{
    int id = row["Id"].toInt();
    Stage stage{make<Container>(), rewardOf(row)};
    stage.point->setName("box_" + row["Id"].toText());
    stage.point->move(row["MapX"].toReal(), row["MapY"].toReal());
    stage.point->add(make<Image>(_map.selectResByName(row["IconPic"].toText())));
    // Counts child positions anew for each stage: the point goes to 1 and its reward, if there is
    // one, to 2, directly in front of it. Stages added earlier move further forward.
    int above = 1; // in front of the picture behind the chapter's name
    for (const auto& part : {stage.point, stage.reward}) {
        if (!part) continue;
        setOpen(part, false);
        _map._container_bigMapBox->addAt(part, above++);
        listen(part.get(), TouchEvent::kType, &_map, [this, id, part = part.get()](TouchEvent& event) {
            if (event.touch(part, TouchPhase::Began)) _map.openStage(id);
        });
    }
    _stages[id] = stage;
}

/// The reward for the first victory, shown above the stage. Null if there is none.
Ref<Container> ChapterStages::rewardOf(const Value& row) const
{
    constexpr int kShown = 3, kBeside = 25, kAbove = 80, kRim = 6;
    // Rewards appear only on the normal tab, for rows whose Target is 3 and that name a picture.
    // With MapX 100 and MapY 200 the reward is placed at 125, 120.
    if (_map.isElite() || row["Target"].toInt() != kShown || row["TargetPic"].text().empty()) return nullptr;
    auto reward = make<Container>();
    reward->setName("reward_" + row["Id"].toText());
    reward->move(row["MapX"].toReal() + kBeside, row["MapY"].toReal() - kAbove);
    reward->add(make<Image>(_map.selectResByName("roleBg")));
    auto icon = make<Image>(::icon(row["TargetPic"].toText()));
    icon->move(kRim, kRim);
    reward->add(icon);
    return reward;
}

// Tasks name a single street, while the map shows one point per group, so the street is translated
// to the stage it belongs to.
static int stageOf(const Value& street) { return streetRow(street.toInt())["GroupCityStreetId"].toInt(); }

/// Whether a stage gets the task marker: the one set when the map was opened, or that of a task.
bool ChapterStages::isMarked(int stage) const
{
    // A requested stage in this chapter takes precedence over the tasks. If it is not in this
    // chapter, the player's tasks decide, and only on the normal tab with the city window present.
    if (_stages.count(_map._taskCityId)) return stage == _map._taskCityId;
    if (_map.isElite() || !Common::cityWin) return false;
    for (const Value& task : Common::cityWin->_taskInfoArr)
        if ((task["IsAutoMove"].toBool() && stageOf(task["StreetId"]) == stage) ||
            (task["TaskSortId"].toInt() == TaskSort::ID_20_MoveToNext && !task["IsFinish"].toBool() &&
             stageOf(task["TargetId"]) == stage))
            return true;
    return false;
}

// The server's records ---------------------------------------------------------------------------------------------

constexpr const char* kStars = "starBox";

void ChapterStages::open(const Value& records)
{
    bool isElite = _map.isElite();
    for (const Value& record : records) {
        auto found = _stages.find(record["CityStreetId"].toInt());
        if (found == _stages.end()) continue;
        Stage& stage = found->second;
        if (stage.reward) {
            setOpen(stage.reward, true);
            stage.reward->setVisible(!record["IsReward"].toBool());
        }
        // An elite stage that can't be attacked yet stays grey and gets no record.
        if (isElite && !record["IsAtk_Elite"].toBool()) continue;
        stage.record = record;
        // A repeated list would otherwise lay a second row of stars over the first.
        if (Node* earlier = stage.point->child(kStars)) earlier->removeFromParent(true);
        setOpen(stage.point, true);
        if (isElite) showStars(stage.point, record["Star_Elite"].toInt());
    }
}

void ChapterStages::showStars(Container* point, int stars) const
{
    constexpr Point kPlaces[] = {{30, 16}, {59, 6}, {87, 16}};
    auto row = make<Container>();
    row->setName(kStars);
    for (const Point& place : kPlaces) {
        // The count drops with each place: 2 stars give "star1", "star1", "star2". The places are
        // centres, hence the half sizes subtracted below.
        auto star = make<Image>(_map.selectResByName(stars-- > 0 ? "star1" : "star2"));
        star->move(place.x - star->width() / 2, place.y - star->height() / 2);
        row->add(star);
    }
    row->setTouchable(false);
    point->add(row);
}

Value ChapterStages::record(int stage) const
{
    auto found = _stages.find(stage);
    return found == _stages.end() ? Value() : found->second.record;
}

// The pointer is borrowed and should not be kept, since the next build() removes the stage.
Container* ChapterStages::point(int stage) const
{
    auto found = _stages.find(stage);
    return found == _stages.end() ? nullptr : found->second.point.get();
}

} // namespace bigmap
