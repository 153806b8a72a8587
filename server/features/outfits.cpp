// Outfits: the list for each hero, buying them and putting them on.
#include "server/State.h"

#include "platform/time/Clock.h"

namespace
{

Value row(Peer& peer, int id) { return peer.row("SELECT * FROM equipfashion WHERE Id = :id", {{"id", id}}); }

/// Removes lent outfits when their time is up. A hero who wears one changes to his first outfit.
void endLent(Peer& peer)
{
    Value all = part(peer, "Outfits");
    std::string now = timeText(Clock::unixSeconds());
    for (int i = all.size(); i-- > 0;)
        if (std::string end = all[i]["EndTimer"].text(); !end.empty() && end < now) {
            Value gone = row(peer, all[i]["EquipFashionId"].toInt()), hero = heroOfClass(peer, gone["RoleId"].toInt());
            all.removeAt(i);
            if (hero["FashionId"] == gone["FashionId"]) wearFashion(peer, hero, 1);
        }
}

/// The player's outfits. The time of lent ones ("Minutes") begins when they are first looked up.
Value outfits(Peer& peer)
{
    endLent(peer);
    Value all = part(peer, "Outfits");
    for (const Value& outfit : all)
        if (int minutes = outfit["Minutes"].toInt()) {
            outfit.set("EndTimer", timeText(Clock::unixSeconds() + minutes * 60));
            outfit.remove("Minutes");
        }
    return all;
}

void list(Peer& peer, const Request& request)
{
    Value list = Value::list();
    for (const Value& outfit : outfits(peer))
        if (row(peer, outfit["EquipFashionId"].toInt())["RoleId"].toInt() == request.number(0)) list.push(outfit);
    peer.push(10150, list);
}

void buy(Peer& peer, const Request& request)
{
    constexpr int kNoCrystals = -1, kGone = -2, kOwned = -3;
    Value outfit = row(peer, request.number(0)), own = find(outfits(peer), "EquipFashionId", outfit["Id"]);
    if (outfit.isAbsent()) return peer.push(10151, kGone);
    if (own.isRecord() && !own.has("EndTimer")) return peer.push(10151, kOwned);
    if (!spend(peer, "Money", outfit["NeedMoney"].toInt())) return peer.push(10151, kNoCrystals);
    addOutfit(peer, outfit["Id"].toInt());
    peer.push(10151, Value::list({find(outfits(peer), "EquipFashionId", outfit["Id"])}));
}

void putOn(Peer& peer, const Request& request)
{
    Value wearer = hero(peer, request.number(0)), outfit = row(peer, request.number(1));
    if (wearer.isAbsent() || wearer["RoleId"] != outfit["RoleId"] ||
        find(outfits(peer), "EquipFashionId", outfit["Id"]).isAbsent())
        return say(peer, "您还没有这套时装");
    wearFashion(peer, wearer, outfit["FashionId"].toInt());
    say(peer, "已换上" + outfit["Name"].text());
}

const AfterAnswer lent{endLent};
const Answers answers{{10150, list}, {10151, buy}, {10152, putOn}};

} // namespace
