/*
 * Shows the towns of all chapters and lets the player travel to the open ones. show() first makes
 * every town look closed and hides the roads, then asks the server which chapters are open.
 * openTowns() lights those up, makes them react to a tap and marks the one with the player's task.
 * A tap leads to travel(), which asks for confirmation before the jump.
 */
#include "windows/adventure/bigmap/WorldMap.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "kit/Ask.h"
#include "kit/Money.h"
#include "kit/Visual.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/bigmap/ChapterStages.h"

namespace bigmap
{

constexpr unsigned kOpen = 0xFFFFFF, kClosed = 0x666666;
constexpr std::string_view kTown = "img_city", kDot = "img_mapPoint";

/// The number after a prefix in a control's name; 0 if the name doesn't begin with the prefix.
static int numberIn(const Node* control, std::string_view prefix)
{
    // "img_mapPoint3_2" with the prefix "img_mapPoint" gives 3, so all points of one road share a
    // number. Without a second "_" the rest of the name is taken.
    std::string_view name = control->name();
    return name.starts_with(prefix)
               ? Value(name.substr(prefix.size(), name.find('_', prefix.size()) - prefix.size())).toInt()
               : 0;
}

void WorldMap::show()
{
    _map.showMap("worldmap");
    Container& world = *_map._container_worldMapBox;
    for (int i = 0; i < world.count(); ++i) {
        Node* control = world.childAt(i);
        // Resets what an earlier visit has left, so that nothing looks open before the answer
        // comes. The cast below relies on the names: controls that begin with the town prefix must
        // be images.
        if (numberIn(control, kDot)) control->setVisible(false);
        if (numberIn(control, kTown)) static_cast<Image*>(control)->setColor(kClosed);
    }
    ask(&_map, 11551, {}, [this](const Value& chapters) { openTowns(chapters); });
}

void WorldMap::openTowns(const Value& chapters)
{
    int goal = Common::cityWin ? Common::cityWin->_taskInfoArr[0]["StreetId"].toInt() : 0;
    // 0 stands for no task with a street; then no town gets the marker.
    int taskChapter = goal > 0 ? streetRow(goal)["ChapterId"].toInt() : 0;
    Container& world = *_map._container_worldMapBox;
    for (int i = 0; i < world.count(); ++i) // shows the road between the open towns
        if (int segment = numberIn(world.childAt(i), kDot)) world.childAt(i)->setVisible(segment < chapters.size());
    for (const Value& chapter : chapters) {
        int id = chapter.toInt();
        MyImage* town = _map.img_city(id);
        // A chapter may have no town on this map; it is skipped.
        if (!town) continue;
        town->setColor(kOpen);
        listen(town, TouchEvent::kType, &_map, [this, town, id](TouchEvent& event) {
            if (isTap(event, town)) travel(id);
        });
        if (id == taskChapter)
            world.add(taskMarker(_map, {town->x() - 16, town->y() - 16}, {town->x() + 4, town->y() + 4}));
    }
}

void WorldMap::travel(int chapter)
{
    // Leads from the chapter to its town and from there to the street that gives the town its
    // name.
    Value town = SQLite::rowById("SELECT c.CityLayoutId, s.StreetName FROM chapter c JOIN citylayout l ON l.Id = "
                                 "c.CityLayoutId JOIN citystreet s ON s.Id = l.CityStreetId WHERE c.Id = :id",
                                 chapter);
    // The row is captured by value, because the answer comes after this method has returned. The
    // town window is looked up again then, as it may be gone.
    confirm(&_map, strReplace(Inter::Common_BiMapJump, town["StreetName"]), [town] {
        if (Common::cityWin) Common::cityWin->jobs->streets.worldJump(town["CityLayoutId"].toInt());
    });
}

} // namespace bigmap
