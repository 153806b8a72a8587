// Gifts for top-ups, rewards for the time offline, and buying stamina.
#include "server/Features.h"

namespace
{

// Top-ups happen outside the client. The first press sends the player there; at the second one he has paid, and gets
// the crystals, as much VIP experience and a month card with his gift.
enum PayStatus { Never = 0, Daily = 2, Taken = 3 };
// Counts three times in takeGift: as crystals, as the amount added to the total under Paid, and as
// the number passed to gainVip.
constexpr int kTopUp = 60;

void listGift(GameServer& server, const Request&) { server.push(13300, goodsOf(server, server.data("dailyGift"))); }

// PayStatus and HasPaid decide the answer: Taken gives -2, an unset HasPaid gives 1 and sets it,
// and the next press pays out with 0.
void takeGift(GameServer& server, const Request&)
{
    enum { Given = 0, ToTheShop = 1, Already = -2 };
    int status = server.player["PayStatus"].toInt();
    if (status == Taken) return server.push(13301, Already);
    if (!server.player["HasPaid"].toBool()) return server.player.set("HasPaid", true), server.push(13301, ToTheShop);
    // Cleared so that the next gift takes two presses again.
    server.player.set("HasPaid", false);
    server.player.set("PayStatus", Taken);
    // Without this mark ofToday would turn Taken back into Daily on the same day, and the gift
    // could be claimed again.
    today(server).set("Gift", true);
    featureState(server, "Events").set("Paid", featureState(server, "Events")["Paid"].toInt() + kTopUp);
    server.push(13301, Given);
    // The status was read before it became Taken, so 0 still selects firstGift and 2 dailyGift.
    // The crystals are added to a copy, which keeps them out of the gift table.
    Value gains = server.data(status == Daily ? "dailyGift" : "firstGift").copy();
    gains.push(server.goods(GoodsId::Crystals, kTopUp));
    gain(server, gains);
    giveWeekCard(server);
    gainVip(server, kTopUp, 1);
}

// Offline rewards ---------------------------------------------------------------------------------

constexpr int kExpAMinute = 4, kGoldAMinute = 12, kPrice = 20;

// The reward is computed from the stored time at each call: a time of 90 gives 360 experience or
// 1080 gold.
int waiting(GameServer& server, const char* time, int aMinute) { return server.player[time].toInt() * aMinute; }

void showOffline(GameServer& server, const Request&)
{
    int exp = waiting(server, "OfflineTime_Exp", kExpAMinute),
        gold = waiting(server, "OfflineTime_GameMoney", kGoldAMinute);
    server.push(13500, Value::record({{"GetExp", exp},
                                      {"GetExp_Money", exp * 2},
                                      {"NeedMoney_Exp", kPrice},
                                      {"GetGameMoney", gold},
                                      {"GetGameMoney_Money", gold * 2},
                                      {"NeedMoney_GameMoney", kPrice}}));
}

/// Claims a reward for the time offline; for crystals it is doubled. Returns the amount, or 0 if it was refused.
int takeOffline(GameServer& server, const Request& request, const char* time, int aMinute)
{
    enum { Given = 0, Nothing = -1, NoCrystals = -2 };
    int amount = waiting(server, time, aMinute);
    // Comes before the payment, so that an empty reward costs no crystals.
    if (!amount) return server.push(request.code, Nothing), 0;
    if (request.number(0) && !spend(server, "Money", kPrice)) return server.push(request.code, NoCrystals), 0;
    // Reset only after a successful payment, so a refusal keeps the reward. Experience and gold
    // have separate times, and claiming one leaves the other.
    server.player.set(time, 0);
    server.push(request.code, Given);
    return request.number(0) ? amount * 2 : amount;
}

void takeExp(GameServer& server, const Request& request)
{
    if (int exp = takeOffline(server, request, "OfflineTime_Exp", kExpAMinute)) gainExp(server, exp);
}

void takeGold(GameServer& server, const Request& request)
{
    // After a refusal the amount is 0.
    earn(server, "GameMoney", takeOffline(server, request, "OfflineTime_GameMoney", kGoldAMinute));
}

// Stamina -----------------------------------------------------------------------------------------

void buyStamina(GameServer& server, const Request&)
{
    enum { Bought = 0, NoCrystals = -1, OverLimit = -2 };
    int bought = today(server)["Stamina"].toInt();
    if (bought >= server.player["MaxBuyPHNum"].toInt()) return server.push(20021, OverLimit);
    if (!spend(server, "Money", server.player["BuyPHNeedMoney"].toInt())) return server.push(20021, NoCrystals);
    // The limit is checked against this count, and ofToday restores BuyPHNum from it, so both have
    // to rise together.
    today(server).set("Stamina", bought + 1);
    change(server,
           {{"BuyPHNum", bought + 1}, {"NowPH", server.player["NowPH"].toInt() + server.player["BuyPH"].toInt()}});
    server.push(20021, Bought);
}

/// The values that start again every day.
Value ofToday(GameServer& server)
{
    // A claimed gift becomes Daily once today's record has no Gift mark. Never stays as it is, so
    // the first gift waits until it is claimed. A second call changes nothing more, since Daily is
    // no longer Taken.
    bool isNewGift = server.player["PayStatus"].toInt() == Taken && !today(server)["Gift"].toBool();
    return Value::record({{"PayStatus", isNewGift ? Value(Daily) : server.player["PayStatus"]},
                          {"BuyPHNum", today(server)["Stamina"].toInt()}});
}

void tellToday(GameServer& server) { changeAll(server, ofToday(server)); }
const NewDay anew{tellToday};
const OnReturn again{tellToday};

const UserInfoPart info{[](GameServer& server, const Value&) {
    constexpr const char* kOffline = "39";
    addButton(server, kOffline);
    server.player.merge(ofToday(server));
}};

// Each handler answers under the code of its request; takeOffline reads it from the request
// because 13501 and 13502 share it.
const Answers gifts{{13300, listGift}, {13301, takeGift}, {13500, showOffline},
                    {13501, takeExp},  {13502, takeGold}, {20021, buyStamina}};

} // namespace
