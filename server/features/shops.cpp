// The town shop, the outfit shop and the cauldron.
#include "server/State.h"

#include "platform/time/Clock.h"

namespace
{

enum Shelf { Items = 1, Materials, Mystery, BlackMarket };
constexpr int kRefreshPrice = 20, kMostAtOnce = 99;

// The town shop -----------------------------------------------------------------------------------

/// The articles that were sold from a shelf. Except for items, each one can be bought once until the shelf is empty.
Value sold(Peer& peer, int shelf)
{
    Value shelves = part(peer, "Sold");
    std::string key = std::to_string(shelf);
    if (!shelves.has(key)) shelves.set(key, Value::list());
    return shelves[key];
}

void listShelves(Peer& peer, const Request&)
{
    Value shelves = Value::list({Items, Materials});
    if (vip(peer, Privilege::MysteryShop)) shelves.push(Mystery);
    if (vip(peer, Privilege::BlackMarket)) shelves.push(BlackMarket);
    peer.push(10805, shelves);
}

void showShelf(Peer& peer, int shelf)
{
    Value list = Value::list(), gone = sold(peer, shelf);
    for (const Value& article : peer.data("shop")[std::to_string(shelf)]) {
        Value record = onSale(peer, article);
        if (shelf != Items) record.set("Info", record["Info"].text() + "每次上架限购一份。");
        if (gone.indexOf(article["Id"]) >= 0) record.set("Num", 0);
        list.push(record);
    }
    Date now = Clock::date();
    int seconds = 86400 - now.hour * 3600 - now.minute * 60 - now.second;
    peer.push(10800, Value::record({{"NextTime", seconds}, {"GoodsList", list}}));
}

void openShelf(Peer& peer, const Request& request) { showShelf(peer, std::clamp(request.number(0), 1, 4)); }

void buy(Peer& peer, const Request& request)
{
    enum { Gone = -1, TooPoor = -2, TooMany = -3, None = -4 };
    int id = request.number(0), count = request.number(1), shelf = 1 + id / 10;
    Value shelves = peer.data("shop")[std::to_string(shelf)], article = find(shelves, "Id", id),
          gone = sold(peer, shelf);
    bool isGold = article["GameMoney"].toInt() > 0;
    int price = article[isGold ? "GameMoney" : "Money"].toInt();
    if (article.isAbsent() || gone.indexOf(id) >= 0) return peer.push(10803, Gone);
    if (count < 1) return peer.push(10803, None);
    if (count > (shelf == Items ? kMostAtOnce : 1)) return peer.push(10803, TooMany);
    if (!spend(peer, isGold ? "GameMoney" : "Money", price * count)) return peer.push(10803, TooPoor);
    if (shelf != Items) gone.push(id);
    peer.push(10803, id);
    gain(peer, peer.goods(article["goods"].toInt(), count * std::max(1, article["Num"].toInt())));
    did(peer, TaskSort::ID_31_BuyGoods, article["goods"].toInt(), count);
    if (gone.size() == shelves.size()) gone.clear();
    if (gone.empty()) showShelf(peer, shelf);
}

void refreshShelf(Peer& peer, const Request& request)
{
    enum { NoCrystals = -1, NotAllowed = -2 };
    int shelf = std::clamp(request.number(0), 1, 4);
    if (!vip(peer, Privilege::RefreshShop)) return peer.push(10806, NotAllowed);
    if (request.number(1)) return peer.push(10806, kRefreshPrice);
    if (!spend(peer, "Money", kRefreshPrice)) return peer.push(10806, NoCrystals);
    sold(peer, shelf).clear();
    peer.push(10806, 0);
}

// Outfits -----------------------------------------------------------------------------------------

void listOutfits(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& offer : peer.data("outfitShop")) {
        list.push(offer.copy());
        list.back().set("IsBuy", find(part(peer, "Outfits"), "EquipFashionId", offer["GoodsId"]).isRecord());
    }
    peer.push(12800, list);
}

/// Buys an outfit and puts it on.
void buyOutfit(Peer& peer, const Request& request)
{
    enum { Bought = 0, NoCrystals = -1, Gone = -2, Owned = -3, NoHero = -4 };
    constexpr int kForCrystals = 1;
    Value offer = find(peer.data("outfitShop"), "CityShopId", request.number(0));
    Value outfit = peer.row("SELECT * FROM equipfashion WHERE Id = :id", {{"id", offer["GoodsId"]}});
    Value wearer = heroOfClass(peer, outfit["RoleId"].toInt());
    int status = offer["From"].toInt() != kForCrystals                                        ? int(Gone)
                 : find(part(peer, "Outfits"), "EquipFashionId", offer["GoodsId"]).isRecord() ? int(Owned)
                 : wearer.isAbsent()                                                          ? int(NoHero)
                 : !spend(peer, "Money", offer["Money"].toInt())                              ? int(NoCrystals)
                                                                                              : int(Bought);
    peer.push(12801, status);
    if (status != Bought) return;
    addOutfit(peer, outfit["Id"].toInt());
    wearFashion(peer, wearer, outfit["FashionId"].toInt());
}

// The cauldron ------------------------------------------------------------------------------------

int craftedToday(Peer& peer, int recipe) { return today(peer)["Recipe " + std::to_string(recipe)].toInt(); }

void listRecipes(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& recipe : peer.data("recipes")) {
        Value record = peer.goods(recipe["goods"].toInt());
        record.merge(recipe);
        record.remove("Materials");
        record.set("Num", recipe["Num"].toInt() - craftedToday(peer, recipe["Id"].toInt()));
        list.push(record);
    }
    peer.push(11000, list);
}

void listMaterials(Peer& peer, const Request& request)
{
    Value list = Value::list();
    for (const Value& material : find(peer.data("recipes"), "Id", request.number(0))["Materials"]) {
        list.push(peer.goods(material["goods"].toInt()));
        list.back().merge(material);
        list.back().set("NowNum", owned(peer, material["goods"].toInt()));
    }
    peer.push(11001, list);
}

/// Makes something. If crystals pay for missing materials, those that are there are used up as well.
void craft(Peer& peer, const Request& request)
{
    enum { Made = 0, Gone = -1, NoMaterials = -2, NoCrystals = -3, OverLimit = -4 };
    int id = request.number(0);
    bool pays = request.number(1) == 1 && vip(peer, Privilege::BuyMaterials);
    Value recipe = find(peer.data("recipes"), "Id", id);
    bool complete = true;
    for (const Value& material : recipe["Materials"])
        complete &= owned(peer, material["goods"].toInt()) >= material["NeedNum"].toInt();
    int status = recipe.isAbsent()                                                 ? int(Gone)
                 : craftedToday(peer, id) >= recipe["Num"].toInt()                 ? int(OverLimit)
                 : !complete && !pays                                              ? int(NoMaterials)
                 : !complete && !spend(peer, "Money", recipe["NeedMoney"].toInt()) ? int(NoCrystals)
                                                                                   : int(Made);
    peer.push(11002, status);
    if (status != Made) return;
    for (const Value& material : recipe["Materials"])
        take(peer, material["goods"].toInt(),
             std::min(owned(peer, material["goods"].toInt()), material["NeedNum"].toInt()));
    today(peer).set("Recipe " + std::to_string(id), craftedToday(peer, id) + 1);
    gain(peer, peer.goods(recipe["goods"].toInt()));
    did(peer, TaskSort::ID_10_Alchemy, recipe["goods"].toInt());
}

const Answers shops{
    {10800, openShelf},     {10803, buy},   {10805, listShelves}, {10806, refreshShelf}, {11000, listRecipes},
    {11001, listMaterials}, {11002, craft}, {12800, listOutfits}, {12801, buyOutfit},
};

} // namespace
