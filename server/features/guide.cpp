// Tells where the player can get something, from the data of shops and stages.
#include "data/GoodsSort.h"
#include "server/State.h"

namespace
{

bool isSold(GameServer& server, int goodsId)
{
    Value shelves = server.data("shop");
    for (auto& shelf : shelves.keys())
        if (find(shelves[shelf], "goods", goodsId).isRecord()) return true;
    return false;
}

/// The stages in a table of drops ("name,picture|…") that drop this picture's kind.
Value stagesWith(GameServer& server, const std::string& table, const std::string& pic, bool elite)
{
    Value list = Value::list();
    for (const Value& row : server.tables.query("SELECT CityStreetId, GoodsArr_Down FROM " + table)) {
        int street = row["CityStreetId"].toInt();
        if (("|" + row["GoodsArr_Down"].text() + "|").find("," + pic + "|") == std::string::npos) continue;
        list.push(Value::record({{"StreetId", street}, {"IsOpen", isStageOpen(server, street, elite)}}));
    }
    return list;
}

void goods(GameServer& server, const Request& request)
{
    bool isCard = request.number(1) == GoodsSort::CardPart;
    std::string pic = isCard ? "cardPart" : server.goods(request.number(0))["Pic"].text();
    Value dungeons = Value::list();
    for (const Value& row : server.data("dungeonDrops"))
        if (row["Pics"].indexOf(pic) >= 0) dungeons.push(Value::record({{"ChapterId", row["ChapterId"]}}));
    server.push(13900, Value::record({{"IsShop", !isCard && isSold(server, request.number(0))},
                                      {"ChapterIdList", dungeons},
                                      {"StreetId__EliteList", stagesWith(server, "StreetGoods_As_Elite", pic, true)},
                                      {"StreedIdList", stagesWith(server, "streetgoods_as", pic, false)},
                                      {"MazeIdList", Value::list()}}));
}

void gold(GameServer& server, const Request&)
{
    server.push(13901, Value::record({{"IsOpenFB", highestLevel(server) >= 6}}));
}

/// The last chapter in which a stage was cleared; its elite stages pay crystals.
void crystals(GameServer& server, const Request&)
{
    int chapter = 0;
    for (auto& street : featureState(server, "Stages").keys())
        chapter = std::max(chapter, server
                                        .row("SELECT ChapterId FROM citystreet WHERE Id = :id AND NeedPH > 0",
                                             {{"id", Value(street).toInt()}})["ChapterId"]
                                        .toInt());
    server.push(13902, Value::record({{"MaxChapterId", chapter}}));
}

const Answers guide{{13900, goods}, {13901, gold}, {13902, crystals}};

} // namespace
