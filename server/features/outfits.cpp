// Outfits: the list for each hero, buying them and putting them on.
#include "server/Features.h"

#include "platform/time/Clock.h"

namespace
{

Value row(GameServer& server, int id) { return server.row("SELECT * FROM equipfashion WHERE Id = :id", {{"id", id}}); }

/// Removes lent outfits when their time is up. A hero who wears one changes to his first outfit.
void endLent(GameServer& server)
{
    Value all = featureState(server, "Outfits");
    std::string now = timeText(Clock::unixSeconds());
    for (int i = all.size(); i-- > 0;)
        if (std::string end = all[i]["EndTimer"].text(); !end.empty() && end < now) {
            Value gone = row(server, all[i]["EquipFashionId"].toInt()),
                  hero = heroOfClass(server, gone["RoleId"].toInt());
            all.removeAt(i);
            showMessage(server, "试穿的【" + gone["Name"].text() + "】已到期");
            if (hero["FashionId"] == gone["FashionId"]) wearFashion(server, hero, 1);
        }
}

/// The player's outfits. The time of lent ones ("Minutes") begins when they are first looked up.
Value outfits(GameServer& server)
{
    endLent(server);
    Value all = featureState(server, "Outfits");
    for (const Value& outfit : all)
        if (int minutes = outfit["Minutes"].toInt()) {
            outfit.set("EndTimer", timeText(Clock::unixSeconds() + minutes * 60));
            outfit.remove("Minutes");
        }
    return all;
}

void list(GameServer& server, const Request& request)
{
    Value list = Value::list();
    for (const Value& outfit : outfits(server))
        if (row(server, outfit["EquipFashionId"].toInt())["RoleId"].toInt() == request.number(0)) list.push(outfit);
    server.push(10150, list);
}

void buy(GameServer& server, const Request& request)
{
    constexpr int kNoCrystals = -1, kGone = -2, kOwned = -3;
    Value outfit = row(server, request.number(0)), own = find(outfits(server), "EquipFashionId", outfit["Id"]);
    if (outfit.isAbsent()) return server.push(10151, kGone);
    if (own.isRecord() && !own.has("EndTimer")) return server.push(10151, kOwned);
    if (!spend(server, "Money", outfit["NeedMoney"].toInt())) return server.push(10151, kNoCrystals);
    addOutfit(server, outfit["Id"].toInt());
    server.push(10151, Value::list({find(outfits(server), "EquipFashionId", outfit["Id"])}));
}

void putOn(GameServer& server, const Request& request)
{
    Value wearer = hero(server, request.number(0)), outfit = row(server, request.number(1));
    if (wearer.isAbsent() || wearer["RoleId"] != outfit["RoleId"] ||
        find(outfits(server), "EquipFashionId", outfit["Id"]).isAbsent())
        return showMessage(server, "您还没有这套时装");
    wearFashion(server, wearer, outfit["FashionId"].toInt());
}

/// In the town, where the player sees the message.
const AfterAnswer lent{[](GameServer& server) {
    if (isAtHome(server) && !isFighting(server)) endLent(server);
}};
const Answers answers{{10150, list}, {10151, buy}, {10152, putOn}};

} // namespace
