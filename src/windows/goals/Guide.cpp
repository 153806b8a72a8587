/*
 * Shows where the player can get something that is lacking, and leads there. The type of the lack
 * picks an entry of kKinds, which gives the title, the request and the function that turns the
 * reply into ways. showWays fills one of two layouts with them; a press on a row reaches go, which
 * closes the window, opens the matching place from kPlaces and reports the type to the opener's
 * callback.
 */
#include "windows/goals/Guide.h"

#include "data/GoodsSort.h"
#include "kestor/Places.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Rows.h"
#include "windows/bonus/Card.h"
#include "windows/goals/GuideItem.h"
#include "windows/goals/Ways.h"

static WindowMaker maker({.layout = "Guide", .slot = &Common::guideWin, .codes = {13900, 13998}, .closeOrder = 38},
                         [](const Value& arg) { return make<Guide>(arg[0].toText(), arg[1], arg[2]); });

void openGuideWindow(const std::string& tipType, const Value& guideData, std::function<void(int way)> callBack)
{
    Value call;
    // Window arguments travel as Values, so the function is wrapped in one; without a callback,
    // the third argument stays empty.
    if (callBack) call = make<Callback>([callBack](const Value& way) { callBack(way.toInt()); });
    openWindow("Guide", {tipType, guideData, call});
}

Guide::Guide(std::string tipType, Value guideData, Value callBack)
    : _tipType(std::move(tipType)), _guideData(std::move(guideData)), _callBack(std::move(callBack))
{
}

// What the player may lack, and the request that tells where to get it.
static const struct {
    const char *tipType, *title;
    // With 0 the ways are built at once from an empty reply. Where fields is null, the request
    // goes out without arguments and needs no guideData.
    int request;
    std::vector<Value> (*fields)(const Value& goods);
    Value (*ways)(const Value& reply);
} kKinds[] = {
    {Guide::TIP_TYPE_MATERIAL, "res_titlefont1", 13900,
     [](const Value& goods) {
         return std::vector{goods["GoodsId"], goods["GoodsSortId"]};
     },
     waysToGoods},
    {Guide::TIP_TYPE_MONEY, "res_titlefont2", 13902, nullptr, waysToCrystals},
    {Guide::TIP_TYPE_GOLD, "res_titlefont3", 13901, nullptr, waysToGold},
    {Guide::TIP_TYPE_CARD, "res_titlefont4", 13900,
     [](const Value& card) {
         return std::vector<Value>{card["CardId"], GoodsSort::CardPart};
     },
     waysToGoods},
    {Guide::TIP_TYPE_GEM, "res_titlefont5", 0, nullptr, waysToGems},
};

void Guide::initialize()
{
    for (List* list : {_list_guideList.get(), _list_guideList2.get()}) {
        list->setRow<GuideItem>();
        list->setLayout(ListLayout::vertical(8));
        list->showBars = true;
        onRow(list, this, [this](const Value& way) { go(way); });
    }
    for (const auto& kind : kKinds) {
        // A kind that reads fields from guideData is passed over when there is none, so the loop
        // runs out and the window closes as for an unknown type.
        if (_tipType != kind.tipType || (kind.fields && _guideData.isAbsent())) continue;
        // Both layouts get the title, because the number of ways, which decides between them,
        // isn't known yet.
        for (MyImage* title : {_img_GuideTitle.get(), _img_GuideTitle2.get()})
            title->setTexture(selectResByName(kind.title));
        if (!kind.request) return showWays(kind.ways({}));
        // The reference to kind is still valid when the reply comes, since kKinds is static.
        return ask(
            this, kind.request, kind.fields ? kind.fields(_guideData) : std::vector<Value>{},
            [this, &kind](const Value& reply) { showWays(kind.ways(reply)); }, [this] { closeWin(); });
    }
    closeWin(); // unknown type
}

void Guide::showWays(const Value& ways)
{
    // Two or more ways use the first layout; one or none uses the second.
    bool isLong = ways.size() > 1;
    (isLong ? _list_guideList : _list_guideList2)->setItems(ways);
    showOnly({isLong ? _container_guideBox : _container_guideBox2}, {_container_guideBox, _container_guideBox2});
}

// The place to open for each `Type` of way.
static const struct {
    int type;
    Place place;
    int argument = 0;
} kPlaces[] = {
    {GuideType::TYPE_1_NORMAL_MAP, Place::ChapterMap},
    {GuideType::TYPE_2_ELITE_MAP, Place::EliteMap},
    {GuideType::TYPE_3_RAID_SKILL, Place::Raids, 1},
    {GuideType::TYPE_4_RAID_MATERIAL, Place::Raids, 2},
    {GuideType::TYPE_5_RAID_GOLD, Place::Raids, 3},
    {GuideType::TYPE_6_BABLE, Place::Tower},
    {GuideType::TYPE_7_RAID_TEAM, Place::TeamRaid},
    {GuideType::TYPE_8_ARENA, Place::Arena},
    {GuideType::TYPE_9_MAZE, Place::Maze},
    {GuideType::TYPE_10_GOLD_TREE, Place::GoldWheel},
    {GuideType::TYPE_11_GUILD_DARE, Place::GuildChallenge},
    {GuideType::TYPE_12_TASK, Place::DailyTasks},
    {GuideType::TYPE_13_ACHIEVEMENT, Place::Achievements},
    {GuideType::TYPE_14_ACTIVITY, Place::Events},
    {GuideType::TYPE_15_STORE, Place::Vip},
    {GuideType::TYPE_16_GAME_SHOP, Place::Shop},
};

void Guide::go(const Value& way)
{
    int type = way["Type"].toInt();
    closeWin(); // first, because it unlocks the interface, and the guild window doesn't open while that is locked
    for (const auto& row : kPlaces) {
        if (row.type != type) continue;
        // A StreetId in the way takes precedence over the table. TYPE_3_RAID_SKILL opens the raids
        // with 1, but with 7 if the way carries StreetId 7.
        int argument = way.has("StreetId") ? way["StreetId"].toInt() : row.argument;
        bool isForCards = _tipType == TIP_TYPE_CARD && Common::cardWin;
        // Replaces even a StreetId: a player who lacks a card and has the card window open is led
        // to the black market.
        if (row.place == Place::Shop && isForCards) argument = GoodsSort::BlackMarket;
        goTo(row.place, argument, way["ChapterId"].toInt());
    }
    // Runs for a type without a place too, so the opener learns of the choice either way.
    Callback::run(_callBack, type);
}
