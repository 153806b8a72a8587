// Tells where the player can get something, from the data of shops and stages.
#include "data/GoodsSort.h"
#include "server/State.h"

namespace
{

bool isSold(Peer& peer, int goodsId)
{
    Value shelves = peer.data("shop");
    for (auto& shelf : shelves.keys())
        if (find(shelves[shelf], "goods", goodsId).isRecord()) return true;
    return false;
}

/// The stages in a table of drops ("name,picture|…") that drop this picture's kind.
Value stagesWith(Peer& peer, const std::string& table, const std::string& pic, bool elite)
{
    Value list = Value::list();
    for (const Value& row : peer.tables.query("SELECT CityStreetId, GoodsArr_Down FROM " + table)) {
        int street = row["CityStreetId"].toInt();
        if (("|" + row["GoodsArr_Down"].text() + "|").find("," + pic + "|") == std::string::npos) continue;
        list.push(Value::record({{"StreetId", street}, {"IsOpen", isStageOpen(peer, street, elite)}}));
    }
    return list;
}

void goods(Peer& peer, const Request& request)
{
    bool isCard = request.number(1) == GoodsSort::CardPart;
    std::string pic = isCard ? "cardPart" : peer.goods(request.number(0))["Pic"].text();
    Value dungeons = Value::list();
    for (const Value& row : peer.data("dungeonDrops"))
        if (row["Pics"].indexOf(pic) >= 0) dungeons.push(Value::record({{"ChapterId", row["ChapterId"]}}));
    peer.push(13900, Value::record({{"IsShop", !isCard && isSold(peer, request.number(0))},
                                    {"ChapterIdList", dungeons},
                                    {"StreetId__EliteList", stagesWith(peer, "StreetGoods_As_Elite", pic, true)},
                                    {"StreedIdList", stagesWith(peer, "streetgoods_as", pic, false)},
                                    {"MazeIdList", Value::list()}}));
}

void gold(Peer& peer, const Request&)
{
    peer.push(13901, Value::record({{"IsOpenFB", peer.player["UserLv"].toInt() >= 6}}));
}

/// The last chapter in which a stage was cleared; its elite stages pay crystals.
void crystals(Peer& peer, const Request&)
{
    int chapter = 0;
    for (auto& street : part(peer, "Stages").keys())
        chapter = std::max(chapter, peer.row("SELECT ChapterId FROM citystreet WHERE Id = :id AND NeedPH > 0",
                                             {{"id", Value(street).toInt()}})["ChapterId"]
                                        .toInt());
    peer.push(13902, Value::record({{"MaxChapterId", chapter}}));
}

const Answers guide{{13900, goods}, {13901, gold}, {13902, crystals}};

} // namespace
