// Two lessons use the map: one leads to the first stage, the other to its elite version.
#include "data/Common.h"
#include "data/GuideSteps.h"
#include "kit/GuideRows.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/bigmap/ChapterStages.h"
#include "windows/adventure/bigmap/EliteBox.h"
#include "windows/goals/NewGuide.h"

using namespace NewGuideSort;

// The rows are installed on every call, whether or not a lesson starts here. A lesson that is
// already running needs them too.
void BigMap::startGuide()
{
    constexpr int kShownAtOnce = 101;
    auto goButton = [this](int) {
        return Common::newGuideSortId == OpenBigMap ? _btn_flyMapBt.get() : _flyMapBt.get();
    };
    setGuideRows(this, {
                           {"box_", [this](int stage) { openStage(stage); },
                            [this](int stage) -> Node* {
                                // A stage is pointed at only on the tab that the lesson is about:
                                // the elite tab for OpenMasterMap, the normal tab otherwise. On
                                // the other tab the row gets no target.
                                bool isRightTab = isElite() == (Common::newGuideSortId == OpenMasterMap);
                                return isRightTab ? _stages->point(stage) : nullptr;
                            }},
                           {"flyMapBt", {}, goButton},
                           {"anotherRole", {}, [this](int) { return _eliteStage->nextFree(); }}, // besides the captain
                       });
    if (Common::newGuideWin && Common::newGuideSortId != OpenMasterMap) Common::newGuideWin->closeWin();
    if (Common::nowTaskId != guide::kWayOutTask || Common::isCityOut) return;
    Common::step = 1;
    Common::newGuideSortId = OpenBigMap;
    setNewGuideWindowTop(nullptr, nullptr, kShownAtOnce);
}

void BigMap::pointGuide()
{
    if (Common::newGuideSortId == OpenMasterMap) setNewGuideWindowTop();
    report("ready");
    if (Common::newGuideSortId == OpenMasterMap && _chapterId == 1) report("firstChapter"); // it is shown already
}

void BigMap::report(std::string_view event)
{
    // The list of normal stages counts for the lesson only in chapter 1. Other events pass in any
    // chapter.
    bool isSeen = event != "normalList" || Common::chapterId == 1;
    if (!isSeen || !tellGuide(event)) return;
    if (Common::newGuideWin) setNewGuideWindowTop();
    bool isChoosing = event == "teamBox" || event == "picked";
    // This calls report() again for as long as nextFree() finds nobody. The chain ends when
    // tellGuide() doesn't accept "picked".
    if (isChoosing && !_eliteStage->nextFree()) report("picked"); // nobody is left for a row that asks for another hero
}

void BigMap::endGuide()
{
    // Only the lesson of the normal map ends with this window; a running elite lesson stays open.
    if (Common::newGuideWin && Common::newGuideSortId == OpenBigMap) Common::newGuideWin->closeWin();
}
