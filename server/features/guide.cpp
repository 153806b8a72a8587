// Tells where the player can get something, from the data of shops and stages.
#include "server/Features.h"

namespace
{

bool isSold(GameServer& server, int goodsId)
{
    // Searches just the shelves that are open now, so goods on a closed shelf count as not sold.
    for (const Value& shelf : openShelves(server))
        if (find(server.data("shop")[shelf.toText()], "goods", goodsId).isRecord()) return true;
    return false;
}

/// Whether the player's heroes have unlocked the function of this button.
bool isUnlocked(GameServer& server, const Value& button)
{
    // A button missing from the table gives no row and so counts as locked. Reaching the limit is
    // enough: LimitLv 20 is met at level 20.
    return server
        .row("SELECT Id FROM newcontrols WHERE Name = :button AND LimitLv <= :lv",
             {{"button", button}, {"lv", highestLevel(server)}})
        .isRecord();
}
constexpr const char *kRaids = "raidBt", *kElite = "tbtn_superMonsterBt";

/// The stages in a table of drops ("name,picture|…") that drop this picture's kind.
Value stagesWith(GameServer& server, const std::string& table, const std::string& pic, bool elite)
{
    Value list = Value::list();
    // Elite stages need their button as well as the stage itself. Closed stages are still listed,
    // with IsOpen false.
    bool isOpen = !elite || isUnlocked(server, kElite);
    // A table's name can't be bound like a value, so it is joined to the text and has to be a
    // fixed name from the code.
    for (const Value& row : server.tables.query("SELECT CityStreetId, GoodsArr_Down FROM " + table)) {
        int street = row["CityStreetId"].toInt();
        // The added bars close the last entry too. In "Sword,12|Ring,7" the search for ",7|"
        // succeeds thanks to them, while ",2|" doesn't match the 12, because the comma is part of
        // the search.
        if (("|" + row["GoodsArr_Down"].text() + "|").find("," + pic + "|") == std::string::npos) continue;
        list.push(Value::record({{"StreetId", street}, {"IsOpen", isOpen && isStageOpen(server, street, elite)}}));
    }
    return list;
}

void goods(GameServer& server, const Request& request)
{
    // Parts of cards are looked up as a card page, whatever their own id.
    int id = request.number(1) == GoodsSort::CardPart ? GoodsId::CardPage : request.number(0);
    std::string pic = server.goods(id)["Pic"].text();
    Value dungeons = Value::list();
    for (const Value& row : server.data("dungeonDrops"))
        if (row["Pics"].indexOf(pic) >= 0)
            dungeons.push(
                Value::record({{"ChapterId", row["ChapterId"]}, {"IsOpen", isUnlocked(server, row["Button"])}}));
    server.push(13900, Value::record({{"IsShop", isSold(server, id)},
                                      {"ChapterIdList", dungeons},
                                      {"StreetId__EliteList", stagesWith(server, "StreetGoods_As_Elite", pic, true)},
                                      {"StreedIdList", stagesWith(server, "streetgoods_as", pic, false)},
                                      {"MazeIdList", Value::list()}}));
}

void gold(GameServer& server, const Request&)
{
    server.push(13901, Value::record({{"IsOpenFB", isUnlocked(server, kRaids)}}));
}

/// The last chapter in which a stage was cleared; its elite stages pay crystals. 0 if they aren't unlocked.
void crystals(GameServer& server, const Request&)
{
    int chapter = 0;
    if (!isUnlocked(server, kElite)) return server.push(13902, Value::record({{"MaxChapterId", chapter}}));
    // The keys are stage ids as text. A stage whose NeedPH is 0 finds no row and so can't raise
    // the maximum.
    for (auto& street : featureState(server, "Stages").keys())
        chapter = std::max(chapter, server
                                        .row("SELECT ChapterId FROM citystreet WHERE Id = :id AND NeedPH > 0",
                                             {{"id", Value(street).toInt()}})["ChapterId"]
                                        .toInt());
    server.push(13902, Value::record({{"MaxChapterId", chapter}}));
}

const Answers guide{{13900, goods}, {13901, gold}, {13902, crystals}};

} // namespace
