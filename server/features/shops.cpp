// The town shop, the outfit shop and the cauldron.
#include "server/Features.h"

#include "platform/time/Clock.h"

namespace
{

// Sells goods from the town shop's shelves and outfits, and makes goods in the cauldron, each from
// its own data table. What a player has bought from a shelf or made from a recipe is kept in the
// record of the day, so these limits end with it, whereas owned outfits stay in the feature state.
// The handlers test every refusal before or while they take the payment, send the status, and only
// then hand over the goods. Each handler replies under the number of the request it answers.
enum Shelf { Items = 1, Materials, Mystery, BlackMarket };
constexpr int kRefreshPrice = 20, kMostAtOnce = 99;

// The town shop -----------------------------------------------------------------------------------

/// The articles that were sold from a shelf. Except for items, each one can be bought once until the shelf is empty or
/// a new day begins.
Value sold(GameServer& server, int shelf)
{
    // The list returned is the stored one, not a copy: buy() pushes into it and refreshShelf()
    // clears it without writing anything back. Missing levels are created here, so callers can
    // rely on getting a list.
    Value day = today(server);
    if (!day.has("Sold")) day.set("Sold", Value::record());
    Value shelves = day["Sold"];
    std::string key = std::to_string(shelf);
    if (!shelves.has(key)) shelves.set(key, Value::list());
    return shelves[key];
}

void listShelves(GameServer& server, const Request&) { server.push(10805, openShelves(server)); }

// Articles already bought stay in the list with a count of 0 instead of being left out.
void showShelf(GameServer& server, int shelf)
{
    Value list = Value::list(), gone = sold(server, shelf);
    for (const Value& article : server.data("shop")[std::to_string(shelf)]) {
        Value record = onSale(server, article);
        // Tells the player about the limit of one purchase, which buy() enforces for the same
        // shelves.
        if (shelf != Items) record.set("Info", record["Info"].text() + "每次上架限购一份。");
        if (gone.indexOf(article["Id"]) >= 0) record.set("Num", 0);
        list.push(record);
    }
    Date now = Clock::date();
    // The seconds until midnight, when the list of sold articles starts anew. At 23:59:30 that is
    // 86400 - 82800 - 3540 - 30 = 30.
    int seconds = 86400 - now.hour * 3600 - now.minute * 60 - now.second;
    server.push(10800, Value::record({{"NextTime", seconds}, {"GoodsList", list}}));
}

void openShelf(GameServer& server, const Request& request) { showShelf(server, std::clamp(request.number(0), 1, 4)); }

// Buys `count` units of one article and answers with its id, or with a negative status that leaves
// the player's purse and the shelf as they were.
void buy(GameServer& server, const Request& request)
{
    enum { Gone = -1, TooPoor = -2, TooMany = -3, None = -4 };
    // The shelf follows from the tens of the id: 7 is on shelf 1, 12 on shelf 2 and 27 on shelf 3.
    // New articles must keep to this numbering, or they won't be found.
    int id = request.number(0), count = request.number(1), shelf = 1 + id / 10;
    Value shelves = server.data("shop")[std::to_string(shelf)], article = find(shelves, "Id", id),
          gone = sold(server, shelf);
    // A gold price takes precedence; an article without one is paid for in crystals.
    bool isGold = article["GameMoney"].toInt() > 0;
    int price = article[isGold ? "GameMoney" : "Money"].toInt();
    if (article.isAbsent() || gone.indexOf(id) >= 0) return server.push(10803, Gone);
    if (count < 1) return server.push(10803, None);
    if (count > (shelf == Items ? kMostAtOnce : 1)) return server.push(10803, TooMany);
    // This comes after all other checks because it takes the payment. The count is at most 99 by
    // now.
    if (!spend(server, isGold ? "GameMoney" : "Money", price * count)) return server.push(10803, TooPoor);
    if (shelf != Items) gone.push(id);
    server.push(10803, id);
    // An article may hold several pieces. Three units of 10 pieces give 30; without a number of
    // pieces, a unit counts as one.
    gain(server, server.goods(article["goods"].toInt(), count * std::max(1, article["Num"].toInt())));
    recordDeed(server, TaskSort::ID_31_BuyGoods, article["goods"].toInt(), count);
    // The last article sold fills the shelf again. Comparing sizes is enough since an id in the
    // list can't be bought a second time. Items are never noted in it.
    if (gone.size() == shelves.size()) gone.clear();
}

void refreshShelf(GameServer& server, const Request& request)
{
    enum { NoCrystals = -1, NotAllowed = -2 };
    int shelf = std::clamp(request.number(0), 1, 4);
    if (!vip(server, Privilege::RefreshShop)) return server.push(10806, NotAllowed);
    // A second number other than 0 only asks for the price, so nothing is paid or refreshed.
    if (request.number(1)) return server.push(10806, kRefreshPrice);
    if (!spend(server, "Money", kRefreshPrice)) return server.push(10806, NoCrystals);
    sold(server, shelf).clear();
    server.push(10806, 0);
}

// Outfits -----------------------------------------------------------------------------------------

void listOutfits(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& offer : server.data("outfitShop")) {
        // The copy keeps the player's IsBuy out of the shared shop data.
        list.push(offer.copy());
        list.back().set("IsBuy", find(featureState(server, "Outfits"), "EquipFashionId", offer["GoodsId"]).isRecord());
    }
    server.push(12800, list);
}

/// Buys an outfit and puts it on.
void buyOutfit(GameServer& server, const Request& request)
{
    enum { Bought = 0, NoCrystals = -1, Gone = -2, Owned = -3, NoHero = -4 };
    constexpr int kForCrystals = 1;
    Value offer = find(server.data("outfitShop"), "CityShopId", request.number(0));
    Value outfit = server.row("SELECT * FROM equipfashion WHERE Id = :id", {{"id", offer["GoodsId"]}});
    Value wearer = heroOfClass(server, outfit["RoleId"].toInt());
    // The conditions are tried from top to bottom, so crystals are spent only for an offer that is
    // sold for them, isn't owned yet and has a hero of the right class to wear it. An unknown
    // offer ends up as Gone.
    int status = offer["From"].toInt() != kForCrystals                                                  ? int(Gone)
                 : find(featureState(server, "Outfits"), "EquipFashionId", offer["GoodsId"]).isRecord() ? int(Owned)
                 : wearer.isAbsent()                                                                    ? int(NoHero)
                 : !spend(server, "Money", offer["Money"].toInt()) ? int(NoCrystals)
                                                                   : int(Bought);
    server.push(12801, status);
    if (status != Bought) return;
    addOutfit(server, outfit["Id"].toInt());
    wearFashion(server, wearer, outfit["FashionId"].toInt());
}

// The cauldron ------------------------------------------------------------------------------------

int craftedToday(GameServer& server, int recipe) { return today(server)["Recipe " + std::to_string(recipe)].toInt(); }

void listRecipes(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& recipe : server.data("recipes")) {
        Value record = server.goods(recipe["goods"].toInt());
        record.merge(recipe);
        record.remove("Materials");
        // Shows what is left for today: with a limit of 5 and 2 already made, 3.
        record.set("Num", recipe["Num"].toInt() - craftedToday(server, recipe["Id"].toInt()));
        list.push(record);
    }
    server.push(11000, list);
}

void listMaterials(GameServer& server, const Request& request)
{
    Value list = Value::list();
    for (const Value& material : find(server.data("recipes"), "Id", request.number(0))["Materials"]) {
        list.push(server.goods(material["goods"].toInt()));
        list.back().merge(material);
        list.back().set("NowNum", owned(server, material["goods"].toInt()));
    }
    server.push(11001, list);
}

/// Makes something. If crystals pay for missing materials, those that are there are used up as well.
void craft(GameServer& server, const Request& request)
{
    enum { Made = 0, Gone = -1, NoMaterials = -2, NoCrystals = -3, OverLimit = -4 };
    int id = request.number(0);
    // Without the privilege the wish to pay is ignored, and missing materials lead to a refusal.
    bool pays = request.number(1) == 1 && vip(server, Privilege::BuyMaterials);
    Value recipe = find(server.data("recipes"), "Id", id);
    bool complete = true;
    for (const Value& material : recipe["Materials"])
        complete &= owned(server, material["goods"].toInt()) >= material["NeedNum"].toInt();
    // Crystals are touched only if something is missing, even when the client offered to pay. The
    // price is the recipe's full one, however few pieces are missing. An unknown recipe has no
    // materials to check and is refused here first.
    int status = recipe.isAbsent()                                                   ? int(Gone)
                 : craftedToday(server, id) >= recipe["Num"].toInt()                 ? int(OverLimit)
                 : !complete && !pays                                                ? int(NoMaterials)
                 : !complete && !spend(server, "Money", recipe["NeedMoney"].toInt()) ? int(NoCrystals)
                                                                                     : int(Made);
    server.push(11002, status);
    if (status != Made) return;
    // With 3 pieces there and 5 needed, 3 are taken, and the crystals stand for the other 2.
    for (const Value& material : recipe["Materials"])
        take(server, material["goods"].toInt(),
             std::min(owned(server, material["goods"].toInt()), material["NeedNum"].toInt()));
    today(server).set("Recipe " + std::to_string(id), craftedToday(server, id) + 1);
    gain(server, server.goods(recipe["goods"].toInt()));
    recordDeed(server, TaskSort::ID_10_Alchemy, recipe["goods"].toInt());
}

const Answers shops{
    {10800, openShelf},     {10803, buy},   {10805, listShelves}, {10806, refreshShelf}, {11000, listRecipes},
    {11001, listMaterials}, {11002, craft}, {12800, listOutfits}, {12801, buyOutfit},
};

} // namespace

// The first two shelves are open to everyone, the others depend on privileges.
Value openShelves(GameServer& server)
{
    Value shelves = Value::list({Items, Materials});
    if (vip(server, Privilege::MysteryShop)) shelves.push(Mystery);
    if (vip(server, Privilege::BlackMarket)) shelves.push(BlackMarket);
    return shelves;
}
