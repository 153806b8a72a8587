/*
 * Fills a list of the hub with stages from the reply, after adding the chapter's Order and the
 * street's TitleName to those it shows. A row's event then goes to act(), which claims the reward
 * of a cleared stage or takes the player to the stage on the map. The constructor sets up the list
 * once, and fill() only replaces its items.
 */
#include "windows/events/SectionPass.h"

#include "data/SQLite.h"
#include "kestor/Places.h"
#include "kit/Rows.h"
#include "kit/Texts.h"
#include "windows/events/ActivitySectionPassItem.h"
#include "windows/events/Claim.h"

Activities::SectionPass::SectionPass(Activities& hub) : Panel(hub)
{
    hub._fightMapList->setRow<ActivitySectionPassItem>();
    hub._fightMapList->setLayout(ListLayout::vertical(10));
    onRow(hub._fightMapList, &hub, [this](const Value& stage) { act(stage); });
}

void Activities::SectionPass::fill(const Value& reply)
{
    constexpr int kLastChapter = 10;
    showPeriod(reply, {_hub._monthStart3, _hub._dayStart3, _hub._timeStart3},
               {_hub._monthEnd3, _hub._dayEnd3, _hub._timeEnd3});
    Value stages = Value::list();
    for (const Value& stage : reply["StreetList"]) {
        Value chapter = chapterRow(stage["ChapterId"]);
        Value street = streetRow(stage["CityStreetId"]);
        // The limit looks at the chapter's Order and not at its id: Order 10 is kept and 11 is
        // left out.
        if (chapter["Order"].toInt() > kLastChapter) continue;
        stage.merge(Value::record({{"Order", chapter["Order"]}, {"TitleName", street["TitleName"]}}));
        stages.push(stage);
    }
    _hub._fightMapList->setItems(stages);
}

void Activities::SectionPass::act(const Value& stage)
{
    using Item = ActivitySectionPassItem;
    static const Claim kPass{
        .code = 12612, .key = "CityStreetId", .mark = "Status", .taken = Item::Taken, .isTold = true};
    int street = stage["CityStreetId"].toInt();
    // A cleared stage ends here, before the hub is closed. Any other status goes on to the map.
    if (stage["Status"].toInt() == Item::Cleared) return claim(&_hub, _hub._fightMapList, kPass, {_activityId, street});
    goTo(Place::ChapterMap, street, stage["ChapterId"].toInt());
    _hub.closeWin();
}
