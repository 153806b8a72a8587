// Gifts for top-ups, rewards for the time offline, and buying stamina.
#include "server/State.h"

namespace
{

// Top-ups happen outside the client. The first press leads there; at the second one they count as made.
enum PayStatus { Never = 0, Daily = 2, Taken = 3 };
constexpr int kTopUp = 60;

void listGift(Peer& peer, const Request&) { peer.push(13300, goodsOf(peer, peer.data("dailyGift"))); }

void takeGift(Peer& peer, const Request&)
{
    enum { Given = 0, ToTheShop = 1, Already = -2 };
    int status = peer.player["PayStatus"].toInt();
    if (status == Taken) return peer.push(13301, Already);
    if (!peer.player["HasPaid"].toBool()) return peer.player.set("HasPaid", true), peer.push(13301, ToTheShop);
    peer.player.merge(Value::record({{"HasPaid", false}, {"PayStatus", Taken}}));
    if (status == Daily) today(peer).set("Gift", true);
    part(peer, "Events").set("Paid", part(peer, "Events")["Paid"].toInt() + kTopUp);
    peer.push(13301, Given);
    gain(peer, peer.data(status == Daily ? "dailyGift" : "firstGift"));
    if (peer.player["VipLv"].toInt() < 1) change(peer, {{"VipLv", 1}});
}

// Offline rewards ---------------------------------------------------------------------------------

constexpr int kExpAMinute = 4, kGoldAMinute = 12, kPrice = 20;

int waiting(Peer& peer, const char* time, int aMinute) { return peer.player[time].toInt() * aMinute; }

void showOffline(Peer& peer, const Request&)
{
    int exp = waiting(peer, "OfflineTime_Exp", kExpAMinute),
        gold = waiting(peer, "OfflineTime_GameMoney", kGoldAMinute);
    peer.push(13500, Value::record({{"GetExp", exp},
                                    {"GetExp_Money", exp * 2},
                                    {"NeedMoney_Exp", kPrice},
                                    {"GetGameMoney", gold},
                                    {"GetGameMoney_Money", gold * 2},
                                    {"NeedMoney_GameMoney", kPrice}}));
}

/// Claims a reward for the time offline; for crystals it is doubled. Returns the amount, or 0 if it was refused.
int takeOffline(Peer& peer, const Request& request, const char* time, int aMinute)
{
    enum { Given = 0, Nothing = -1, NoCrystals = -2 };
    int amount = waiting(peer, time, aMinute);
    if (!amount) return peer.push(request.code, Nothing), 0;
    if (request.number(0) && !spend(peer, "Money", kPrice)) return peer.push(request.code, NoCrystals), 0;
    peer.player.set(time, 0);
    peer.push(request.code, Given);
    return request.number(0) ? amount * 2 : amount;
}

void takeExp(Peer& peer, const Request& request)
{
    if (int exp = takeOffline(peer, request, "OfflineTime_Exp", kExpAMinute)) gainExp(peer, exp);
}

void takeGold(Peer& peer, const Request& request)
{
    earn(peer, "GameMoney", takeOffline(peer, request, "OfflineTime_GameMoney", kGoldAMinute));
}

// Stamina -----------------------------------------------------------------------------------------

void buyStamina(Peer& peer, const Request&)
{
    enum { Bought = 0, NoCrystals = -1, OverLimit = -2 };
    int bought = today(peer)["Stamina"].toInt();
    if (bought >= peer.player["MaxBuyPHNum"].toInt()) return peer.push(20021, OverLimit);
    if (!spend(peer, "Money", peer.player["BuyPHNeedMoney"].toInt())) return peer.push(20021, NoCrystals);
    today(peer).set("Stamina", bought + 1);
    change(peer, {{"BuyPHNum", bought + 1}, {"NowPH", peer.player["NowPH"].toInt() + peer.player["BuyPH"].toInt()}});
    peer.push(20021, Bought);
}

/// The values that start again every day.
Value ofToday(Peer& peer)
{
    bool isNewGift = peer.player["PayStatus"].toInt() == Taken && !today(peer)["Gift"].toBool();
    return Value::record({{"PayStatus", isNewGift ? Value(Daily) : peer.player["PayStatus"]},
                          {"BuyPHNum", today(peer)["Stamina"].toInt()}});
}

void tellToday(Peer& peer) { changeAll(peer, ofToday(peer)); }
const NewDay anew{tellToday};
const OnReturn again{tellToday};

const UserInfoPart info{[](Peer& peer, const Value& info) {
    constexpr const char* kOffline = "39";
    addButton(peer, kOffline);
    peer.player.merge(ofToday(peer));
    info.merge(ofToday(peer));
    info.set("NewControlsIdArr", peer.player["NewControlsIdArr"]);
}};

const Answers gifts{{13300, listGift}, {13301, takeGift}, {13500, showOffline},
                    {13501, takeExp},  {13502, takeGold}, {20021, buyStamina}};

} // namespace
