// The events hub: sign-ins, steps that pay when they are reached, cards, the fund, the cat and the rest.
#include "server/State.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

// Answers the requests of the events hub, where nearly everything is a reward that can be taken
// once. A claim tests its condition, then the mark that it was taken, sets the mark, answers, and
// only then pays. Lasting marks and counters live in the player's "Events" part, sign-ins in
// "Signs", and what may be repeated daily in today(). The reward tables come from peer.data().
// Once the user info has been sent, a check after each answer compares what now waits to be taken
// with what the client was last told, and pushes the differences.
enum { Done = 0, NotReached = -1, Already = -2, NoCrystals = -1 };

/// What was taken, by a name of its own; `day` forgets it at midnight.
bool isTaken(Peer& peer, const std::string& what) { return part(peer, "Events")[what].toBool(); }
// The marks share one record with the counters Paid, Day, Stones and Cat, so a new mark must not
// use one of those names.
void markTaken(Peer& peer, const std::string& what) { part(peer, "Events").set(what, true); }

Value goodsOf(Peer& peer, const Value& rows)
{
    Value list = Value::list();
    for (const Value& row : rows) list.push(peer.goods(row["goods"].toInt(), row["Num"].toInt()));
    return list;
}

int daysOf(const Date& date)
{
    // The first of the next month at noon, less one day, falls on the last day of this month:
    // April gives May 1, then April 30. December rolls over to month 1 of the next year. Noon
    // keeps an hour's clock change from moving the date.
    Date next = {date.month == 12 ? date.year + 1 : date.year, date.month % 12 + 1, 1, 12};
    return Clock::dateOf(Clock::unixSecondsOf(next) - 86400).day;
}

/// All of them run for the month.
Value period(std::initializer_list<Value::Pair> more)
{
    Date now = Clock::date();
    Value answer = Value::record({{"BeginTime", fmt::format("{}-{:02}-01 00:00:00", now.year, now.month)},
                                  {"EndTime", fmt::format("{}-{:02}-{} 23:59:59", now.year, now.month, daysOf(now))}});
    // Merged last, so a caller's fields win over the two times.
    answer.merge(Value::record(more));
    return answer;
}

// Steps: each pays once when its number is reached ------------------------------------------------

int level(Peer& peer) { return peer.player["UserLv"].toInt(); }
int power(Peer& peer) { return card(peer, peer.player["UserId"].toInt())["Power"].toInt(); }
int cards(Peer& peer) { return part(peer, "Cards").size(); }
int paid(Peer& peer) { return part(peer, "Events")["Paid"].toInt(); }

// One kind of stepped reward. The same show, claim and waiting code serves all of them and differs
// only by these values.
struct Steps {
    int kind, show, claim;
    // `data` names the reward table, `list` the field of the answer that holds the rows, `key` the
    // field of a row with the number needed. An empty `own` means that the player's number is not
    // sent.
    const char *data, *list, *key, *own; // own: the name under which the player's number is sent
    int (*has)(Peer&);
};
// The position counts: kActivities refers to these rows by index through stepWaits, so a row put
// in the middle would shift the marks of the later kinds.
constexpr Steps kSteps[] = {
    {5, 12605, 12606, "levelGifts", "UserLvList", "UserLv", "", level},
    {6, 12615, 12616, "powerGifts", "PowerList", "Power", "", power},
    {7, 12617, 12618, "cardGifts", "Card_ChipList", "Num", "Card_ChipNum", cards},
    {16, 12628, 12629, "payGifts", "PayList", "PayNum", "NowPayNum", paid},
};

// Both codes of a kind lead to its row. An unknown code would get the first row, but the handlers
// are registered only for codes listed above.
const Steps& stepsOf(int code)
{
    for (const Steps& steps : kSteps)
        if (steps.show == code || steps.claim == code) return steps;
    return kSteps[0];
}

// Gives names such as "levelGifts 10". The table's name keeps equal numbers of different kinds
// apart. Changing a threshold in the table makes a new name, so that step can be claimed again.
std::string mark(const Steps& steps, const Value& row)
{
    return std::string(steps.data) + " " + row[steps.key].toText();
}

void showSteps(Peer& peer, const Request& request)
{
    const Steps& steps = stepsOf(request.code);
    int has = steps.has(peer);
    Value list = Value::list(), answer = period({});
    for (const Value& row : peer.data(steps.data)) {
        bool taken = isTaken(peer, mark(steps, row)), isReached = has >= row[steps.key].toInt();
        // The row is copied first, so that the player's status is not written into the reward
        // table.
        list.push(row.copy());
        list.back().merge(Value::record({{"IsReceive", taken},
                                         {"Status", taken       ? 2
                                                    : isReached ? 1
                                                                : 0},
                                         {"GoodsList", goodsOf(peer, row["GoodsList"])}}));
    }
    answer.set(steps.list, list);
    if (*steps.own) answer.set(steps.own, has);
    peer.push(steps.show, answer);
}

void claimStep(Peer& peer, const Request& request)
{
    const Steps& steps = stepsOf(request.code);
    // The client names the step by its threshold, not by its position.
    Value row = find(peer.data(steps.data), steps.key, request.number(1));
    if (row.isAbsent() || steps.has(peer) < row[steps.key].toInt()) return peer.push(steps.claim, NotReached);
    if (isTaken(peer, mark(steps, row))) return peer.push(steps.claim, Already);
    // Marked before anything is paid, so the reward is already used up when gain() runs.
    markTaken(peer, mark(steps, row));
    // Success returns the threshold itself, and refusals are negative.
    peer.push(steps.claim, row[steps.key]);
    gain(peer, row["GoodsList"]);
}

// Uses the same two conditions as claimStep(), so the mark in the activity list goes out when the
// last reached step is taken.
bool hasStep(Peer& peer, const Steps& steps)
{
    int has = steps.has(peer);
    for (const Value& row : peer.data(steps.data))
        if (has >= row[steps.key].toInt() && !isTaken(peer, mark(steps, row))) return true;
    return false;
}

// Cleared stages ----------------------------------------------------------------------------------

std::string passMark(int street) { return "pass " + std::to_string(street); }

void showPasses(Peer& peer, const Request&)
{
    enum { Closed = 0, Cleared = 1, Claimed = 2, Open = 4 };
    Value list = Value::list();
    for (const Value& row : peer.data("passGifts")) {
        int street = row["CityStreetId"].toInt();
        // Tested from the furthest state back, since a claimed stage also has stars and a cleared
        // one may also be open.
        int status = isTaken(peer, passMark(street)) ? Claimed
                     : stars(peer, street)           ? Cleared
                     : isStageOpen(peer, street)     ? Open
                                                     : Closed;
        list.push(row.copy());
        list.back().merge(Value::record({{"Status", status}, {"GoodsList", goodsOf(peer, row["GoodsList"])}}));
    }
    peer.push(12611, period({{"StreetList", list}}));
}

void claimPass(Peer& peer, const Request& request)
{
    int street = request.number(1);
    Value row = find(peer.data("passGifts"), "CityStreetId", street);
    // One star is enough to count as cleared.
    if (row.isAbsent() || !stars(peer, street)) return peer.push(12612, NotReached);
    if (isTaken(peer, passMark(street))) return peer.push(12612, Already);
    markTaken(peer, passMark(street));
    peer.push(12612, street);
    gain(peer, row["GoodsList"]);
}

bool hasPass(Peer& peer)
{
    for (const Value& row : peer.data("passGifts"))
        if (stars(peer, row["CityStreetId"].toInt()) && !isTaken(peer, passMark(row["CityStreetId"].toInt())))
            return true;
    return false;
}

// Sign-ins: one tile for each day of the month; missed days cost 50 crystals ----------------------

Value signs(Peer& peer)
{
    Date now = Clock::date();
    std::string month = fmt::format("{}-{}", now.year, now.month);
    Value signs = part(peer, "Signs");
    // The first use in a new month starts the count again. The year is part of the name, so the
    // same month a year later is new as well.
    if (signs["Month"].text() != month) signs.merge(Value::record({{"Month", month}, {"Days", 0}}));
    return signs;
}

// Days before today less those signed. Today's own sign-in is in Days but is no past day, so it is
// added back: on the 10th with 6 sign-ins, one of them today, 10 - 1 - 6 + 1 = 4 are missed.
int missed(Peer& peer) { return Clock::date().day - 1 - signs(peer)["Days"].toInt() + today(peer)["Signed"].toInt(); }

Value signGoods(Peer& peer, int number)
{
    // Sign-ins count from 1, and a table shorter than the month starts over: with 10 rows the 11th
    // brings the first again. The table needs at least one row, as its size is the divisor.
    Value rows = peer.data("signGifts"), row = rows[(number - 1) % rows.size()];
    return peer.goods(row["goods"].toInt(), row["Num"].toInt());
}

void showSigns(Peer& peer, const Request&)
{
    Date now = Clock::date();
    Value tiles = Value::list();
    // The formula puts a VIP level on days 2, 7, 12, 17, 22 and 27: 1, 1, 2, 2, 3, 3. The other
    // tiles get 0.
    for (int day = 1; day <= daysOf(now); ++day)
        tiles.push(Value::record(
            {{"RecNum", day}, {"GoodsInfo", signGoods(peer, day)}, {"VipLv", day % 5 == 2 ? 1 + day / 10 : 0}}));
    peer.push(12601, Value::record({{"Month", now.month},
                                    {"DayNum", signs(peer)["Days"]},
                                    {"FillNum", std::max(0, missed(peer))},
                                    {"IsRec", today(peer)["Signed"].toBool()},
                                    {"GoodsList", goodsOf(peer, peer.data("monthGifts"))},
                                    {"RecList", tiles}}));
}

/// The client itself shows what a sign-in brings.
void sign(Peer& peer, const Request& request)
{
    constexpr int kMissedDay = 50;
    // Two requests share this handler: 12610 makes up a missed day for crystals, the other signs
    // for today.
    bool fills = request.code == 12610, may = fills ? missed(peer) > 0 : !today(peer)["Signed"].toBool();
    // spend() is reached only when a day is really missing, so a refused request costs nothing.
    if (!may || (fills && !spend(peer, "Money", kMissedDay)))
        return peer.push(request.code, Value::record({{"IsRec", false}, {"IsAll", false}}));
    // Rewards follow the number of sign-ins, not the date: the fourth brings tile 4, even on the
    // 20th.
    int days = signs(peer)["Days"].toInt() + 1;
    signs(peer).set("Days", days);
    // Stored as a number because missed() adds it up. A made-up day leaves it alone, so today can
    // still be signed.
    if (!fills) today(peer).set("Signed", 1);
    // The month's extra gift comes with the sign-in that makes the count equal to the days of the
    // month.
    bool all = days == daysOf(Clock::date());
    peer.push(request.code, Value::record({{"IsRec", true}, {"IsAll", all}}));
    gain(peer, signGoods(peer, days), Told::Silently);
    if (all) gain(peer, peer.data("monthGifts"), Told::Silently);
}

// Seven days --------------------------------------------------------------------------------------

int dayOfAccount(Peer& peer) { return part(peer, "Events")["Day"].toInt(); }

void showSeven(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& row : peer.data("sevenGifts")) {
        // The day is the position in the table, so the order of its rows matters.
        int day = list.size() + 1;
        list.push(Value::record({{"DayNum", day},
                                 {"IsReceive", isTaken(peer, "day " + std::to_string(day))},
                                 {"IsTime", day <= dayOfAccount(peer)},
                                 {"GoodsList", goodsOf(peer, row)}}));
    }
    peer.push(12603, list);
}

void claimDay(Peer& peer, const Request& request)
{
    int day = request.number(1);
    std::string mark = "day " + std::to_string(day);
    // Keeps the index below within the first seven rows, and refuses days the account has not come
    // to yet.
    if (day < 1 || day > std::min(7, dayOfAccount(peer))) return peer.push(12604, NotReached);
    if (isTaken(peer, mark)) return peer.push(12604, Already);
    markTaken(peer, mark);
    peer.push(12604, day);
    gain(peer, peer.data("sevenGifts")[day - 1]);
}

bool hasDay(Peer& peer)
{
    // The limit of seven matters here too: an older account has a higher day, but no more rewards.
    for (int day = 1; day <= std::min(7, dayOfAccount(peer)); ++day)
        if (!isTaken(peer, "day " + std::to_string(day))) return true;
    return false;
}

// The ranking -------------------------------------------------------------------------------------

constexpr int kLastRewarded = 100;

int powerRank(Peer& peer)
{
    int rank = 1, own = power(peer);
    // Only the strictly stronger count, so equals share a rank: with 900, 800 and 800, a player
    // with 800 is second. It makes no difference whether the player is among them.
    for (const Value& other : people(peer)) rank += other["Power"].toInt() > own;
    return rank;
}

void showRanking(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& row : peer.data("rankGifts")) {
        list.push(row.copy());
        list.back().set("GoodsList", goodsOf(peer, row["GoodsList"]));
    }
    int rank = powerRank(peer);
    peer.push(12613,
              period({{"NowRank", rank}, {"OldRank", rank}, {"IsRank", isTaken(peer, "rank")}, {"RankList", list}}));
}

void claimRank(Peer& peer, const Request&)
{
    int rank = powerRank(peer);
    if (isTaken(peer, "rank")) return say(peer, "该奖励已领取");
    // The first row whose MaxRank is not exceeded pays, so the rows must stand in rising order.
    // With limits 1, 3 and 10, rank 5 gets the third.
    for (const Value& row : peer.data("rankGifts"))
        if (rank <= row["MaxRank"].toInt()) return markTaken(peer, "rank"), gain(peer, row["GoodsList"]);
    say(peer, "尚未进入奖励名次");
}

// Minutes online, stamina by the clock, codes, light stones ---------------------------------------

void showOnline(Peer& peer, const Request&) { peer.push(12620, goodsOf(peer, peer.data("onlineGifts"))); }

void claimOnline(Peer& peer, const Request& request)
{
    // The number of gifts taken today is also the index of the next one.
    int next = peer.data("onlineMinutes")[today(peer)["OnlineGifts"].toInt()].toInt();
    // The client must name the step it means, so a repeated request does not take the following
    // gift. A claim may come up to 90 seconds early: a 10 minute step opens at 510 seconds.
    if (!next || request.number(0) != next || today(peer)["Online"].toReal() < next * 60 - 90)
        return peer.push(12621, NotReached);
    today(peer).set("OnlineGifts", today(peer)["OnlineGifts"].toInt() + 1);
    peer.push(12621, Done);
    // Each step of the day pays the same goods.
    gain(peer, peer.data("onlineGifts"));
}

// Part i of the day runs from entry i up to entry i + 1, which is why three parts need four
// entries.
constexpr int kPeriods[] = {0, 11, 17, 24}; // hours

int partOfDay()
{
    int hour = Clock::date().hour;
    return hour < kPeriods[1] ? 0 : hour < kPeriods[2] ? 1 : 2;
}
// Kept in today(), so each part of the day has its own mark and all three are free again tomorrow.
std::string periodMark() { return "Stamina " + std::to_string(partOfDay()); }

void showStamina(Peer& peer, const Request&)
{
    // After the last part comes the first: from 17 to 24 the next one shown is 0 to 11.
    int now = partOfDay(), next = (now + 1) % 3;
    peer.push(12639, Value::record({{"OrderNum", now},
                                    {"NowMin", kPeriods[now]},
                                    {"MaxMin", kPeriods[now + 1]},
                                    {"NextMin", std::to_string(kPeriods[next])},
                                    {"NextMax", std::to_string(kPeriods[next + 1])}}));
}

void claimStamina(Peer& peer, const Request&)
{
    constexpr int kGift = 50;
    // Only the part that is running can be claimed. A part that went by is lost.
    if (today(peer)[periodMark()].toBool()) return peer.push(12625, Already);
    today(peer).set(periodMark(), true);
    earn(peer, "NowPH", kGift);
    peer.push(12625, Done);
}

void useCode(Peer& peer, const Request& request)
{
    Value code = find(peer.data("giftCodes"), "Code", request.field(1));
    if (code.isAbsent()) return peer.push(12624, NotReached);
    // The mark belongs to the player, so a code works once for each player, not once for all.
    if (isTaken(peer, "code " + request.field(1))) return peer.push(12624, Already);
    markTaken(peer, "code " + request.field(1));
    peer.push(12624, Done);
    gain(peer, code["GoodsList"]);
}

constexpr int kLightStone = 56;

Value stones(Peer& peer)
{
    // HaveNum is what the player still owns, StonesNum the total spent here so far.
    return Value::record(
        {{"HaveNum", owned(peer, kLightStone)}, {"StonesNum", part(peer, "Events")["Stones"].toInt()}});
}

void showStones(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& row : peer.data("stoneShop")) {
        list.push(peer.goods(row["goods"].toInt()));
        // Merged over the goods, so where both have a field, the one from the shop's row is sent.
        list.back().merge(row);
    }
    Value answer = period(
        {{"GoodsList", list}, {"TwoGoodsInfo", Value::record({{"GoodsList", goodsOf(peer, peer.data("stoneShop"))}})}});
    answer.merge(stones(peer));
    peer.push(12622, answer);
}

void spendStones(Peer& peer, const Request& request)
{
    Value row = find(peer.data("stoneShop"), "Id", request.number(1));
    // The client asks for a number of goods, which is rounded down to whole bundles and kept from
    // 1 to 99. With 5 in a bundle, asking for 12 makes 2 bundles: at 3 stones each that costs 6
    // and brings 10. max() keeps a missing Num from dividing by zero.
    int bundles = std::clamp(request.number(2) / std::max(1, row["Num"].toInt()), 1, 99);
    int price = row["NeedStones"].toInt() * bundles;
    // The row is tested first, so an unknown offer takes no stones.
    if (row.isAbsent() || !take(peer, kLightStone, price)) return peer.push(12623, NotReached);
    // Adds to the running total that stones() reports in the answer, so it has to come before it.
    part(peer, "Events").set("Stones", part(peer, "Events")["Stones"].toInt() + price);
    peer.push(12623, stones(peer));
    gain(peer, peer.goods(row["goods"].toInt(), row["Num"].toInt() * bundles));
}

// Month cards, the fund, the sale, the cat --------------------------------------------------------

std::string cardMark(int card) { return "Card " + std::to_string(card); }

void showCards(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& row : peer.data("monthCards")) {
        bool taken = today(peer)[cardMark(row["PayGameId"].toInt())].toBool();
        list.push(row.copy());
        // 0 is a card without days, 2 one already used today, 1 one that can be claimed.
        list.back().set("Status", !row["DayNum"].toInt() ? 0 : taken ? 2 : 1);
    }
    peer.push(12640, list);
}

void claimCard(Peer& peer, const Request& request)
{
    int id = request.number(1);
    Value row = find(peer.data("monthCards"), "PayGameId", id);
    if (!row["DayNum"].toInt()) return peer.push(12627, NotReached);
    if (today(peer)[cardMark(id)].toBool()) return peer.push(12627, Already);
    // Marked in today(), unlike the lasting marks, because a card pays again each day.
    today(peer).set(cardMark(id), true);
    peer.push(12627, id);
    earn(peer, "Money", row["GiftMoney"].toInt());
}

constexpr int kFund = 1, kFundPrice = 500, kFundVip = 2;

std::string fundMark(int lv) { return "fund " + std::to_string(lv); }

void showFund(Peer& peer, const Request&)
{
    Value list = Value::list();
    int back = 0;
    for (const Value& row : peer.data("fundSteps")) {
        // The sum runs over all steps, taken or not, as it tells what the whole fund gives back.
        back += row["Money"].toInt();
        list.push(row.copy());
        list.back().merge(Value::record({{"Info", fmt::format("返还{}晶石", row["Money"].toInt())},
                                         {"IsRec", isTaken(peer, fundMark(row["NeedUserLv"].toInt()))}}));
    }
    peer.push(12632, Value::record({{"BankId", kFund},
                                    {"NeedMoney", kFundPrice},
                                    {"BackMoney", back},
                                    {"IsBuy", isTaken(peer, "fund")},
                                    {"UserLvList", list}}));
}

void buyFund(Peer& peer, const Request&)
{
    enum { VipTooLow = -3 };
    // The price comes last, so neither a second purchase nor a VIP level that is too low costs
    // crystals.
    if (isTaken(peer, "fund")) return peer.push(12634, Already);
    if (peer.player["VipLv"].toInt() < kFundVip) return peer.push(12634, VipTooLow);
    if (!spend(peer, "Money", kFundPrice)) return peer.push(12634, NoCrystals);
    markTaken(peer, "fund");
    peer.push(12634, Done);
}

void claimFund(Peer& peer, const Request& request)
{
    enum { NoFund = -3 };
    Value row = find(peer.data("fundSteps"), "NeedUserLv", request.number(2));
    // Asked before the level, so a player without the fund learns that first, whatever step was
    // requested.
    if (!isTaken(peer, "fund")) return peer.push(12633, NoFund);
    // Request field 2 holds the level of the step, which also names its mark.
    if (row.isAbsent() || level(peer) < request.number(2)) return peer.push(12633, NotReached);
    if (isTaken(peer, fundMark(request.number(2)))) return peer.push(12633, Already);
    markTaken(peer, fundMark(request.number(2)));
    peer.push(12633, request.number(2));
    earn(peer, "Money", row["Money"].toInt());
}

std::string saleMark(int offer) { return "sale " + std::to_string(offer); }

void showSale(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& row : peer.data("sale")) {
        list.push(peer.goods(row["goods"].toInt()));
        list.back().merge(row);
        list.back().set("IsBuy", isTaken(peer, saleMark(row["ShopId"].toInt())));
    }
    peer.push(12630, list);
}

void buyOffer(Peer& peer, const Request& request)
{
    enum { Over = -3 };
    Value row = find(peer.data("sale"), "ShopId", request.number(0));
    // An offer has one currency: gold when NowGameMoney is above 0, otherwise crystals. A lack of
    // either is answered with NoCrystals.
    bool isGold = row["NowGameMoney"].toInt() > 0;
    bool may = level(peer) >= row["NeedUserLv"].toInt() && peer.player["VipLv"].toInt() >= row["NeedVipLv"].toInt();
    if (row.isAbsent() || !may) return peer.push(12631, Over);
    if (isTaken(peer, saleMark(request.number(0)))) return peer.push(12631, Already);
    if (!spend(peer, isGold ? "GameMoney" : "Money", row[isGold ? "NowGameMoney" : "NowMoney"].toInt()))
        return peer.push(12631, NoCrystals);
    markTaken(peer, saleMark(request.number(0)));
    peer.push(12631, request.number(0));
    // The row itself serves as the description of the goods.
    gain(peer, row);
}

constexpr int kCatHours = 1;

// 100 crystals without VIP, 400 at VIP level 3.
int catMost(Peer& peer) { return 100 * (1 + peer.player["VipLv"].toInt()); }
// Seconds until the cat can be fed again, 0 once the stored time has passed.
int catWait(Peer& peer) { return std::max(0, int(part(peer, "Events")["Cat"].toReal() - Clock::unixSeconds())); }

void showCat(Peer& peer, const Request&)
{
    Value list = Value::list(), all = people(peer);
    // The list is worked out, not recorded: the people at 11, 22 and so on to 66, with 57, 94,
    // 131, 168, 25 and 62 crystals. people() has to reach that far.
    for (int i = 1; i <= 6; ++i)
        list.push(Value::record({{"Name", all[i * 11]["Name"]}, {"Money", i * 37 % 180 + 20}}));
    peer.push(12635, Value::record({{"MaxMoney", catMost(peer)}, {"TimeNum", catWait(peer)}, {"InfoList", list}}));
}

/// Gives back between half and twice the stake.
void feedCat(Peer& peer, const Request& request)
{
    enum { WrongStake = -2, TooEarly = -3 };
    int stake = request.number(1);
    if (stake < 1 || stake > catMost(peer)) return peer.push(12636, WrongStake);
    // The wait is tested before the stake is paid, so feeding too early costs nothing.
    if (catWait(peer)) return peer.push(12636, TooEarly);
    if (!spend(peer, "Money", stake)) return peer.push(12636, NoCrystals);
    // A stake of 100 returns 50 to 200. Whole-number division would turn a stake of 1 into 0 at a
    // low draw, so at least 1 comes back.
    int back = std::max(1, stake * (50 + pick(151)) / 100);
    part(peer, "Events").set("Cat", Clock::unixSeconds() + kCatHours * 3600);
    peer.push(12636, Value::record({{"TimeNum", kCatHours * 3600}, {"GetMoney", back}}));
    earn(peer, "Money", back);
}

void claimPhoneGift(Peer& peer, const Request&)
{
    if (!peer.player["IsBindRole"].toBool()) return peer.push(12619, NotReached);
    if (isTaken(peer, "phone")) return peer.push(12619, Already);
    markTaken(peer, "phone");
    peer.push(12619, Done);
    // Pays the same goods as the gifts for time online.
    gain(peer, peer.data("onlineGifts"));
}

// What there is, and what waits ---------------------------------------------------------------------

bool phoneWaits(Peer& peer) { return peer.player["IsBindRole"].toBool() && !isTaken(peer, "phone"); }
bool signWaits(Peer& peer) { return !today(peer)["Signed"].toBool(); }
// kLastRewarded stands in for the table here, so it has to agree with the last MaxRank of
// rankGifts. Otherwise the mark shows where claimRank() refuses, or stays dark where it pays.
bool rankWaits(Peer& peer) { return !isTaken(peer, "rank") && powerRank(peer) <= kLastRewarded; }
bool staminaWaits(Peer& peer) { return !today(peer)[periodMark()].toBool(); }
// Makes a plain function for each row of kSteps, since kActivities can hold only a pointer that
// takes the player and nothing more.
template <int steps> bool stepWaits(Peer& peer) { return hasStep(peer, kSteps[steps]); }

bool cardWaits(Peer& peer)
{
    for (const Value& card : peer.data("monthCards"))
        if (card["DayNum"].toInt() && !today(peer)[cardMark(card["PayGameId"].toInt())].toBool()) return true;
    return false;
}

bool fundWaits(Peer& peer)
{
    for (const Value& step : peer.data("fundSteps")) {
        int lv = step["NeedUserLv"].toInt();
        // Without the purchase no step waits, whatever the level.
        if (isTaken(peer, "fund") && lv <= level(peer) && !isTaken(peer, fundMark(lv))) return true;
    }
    return false;
}

// For kinds that have no mark to show, as kActivities calls `waits` without testing for null.
bool nothing(Peer&) { return false; }

// The kinds of activities in the order of the list, and whether something of theirs can be taken.
constexpr struct {
    int kind;
    bool (*waits)(Peer&);
} kActivities[] = {
    {1, signWaits},     {2, hasDay},   {3, hasPass},     {4, rankWaits}, {5, stepWaits<0>},  {6, stepWaits<1>},
    {7, stepWaits<2>},  {8, nothing},  {11, phoneWaits}, {13, nothing},  {14, staminaWaits}, {15, cardWaits},
    {16, stepWaits<3>}, {18, nothing}, {19, fundWaits},  {20, nothing},
};

Value activities(Peer& peer)
{
    Value list = Value::list();
    // The list keeps the order of the table, and the comparison after each answer relies on it by
    // going through two lists by position.
    for (auto [kind, waits] : kActivities)
        list.push(Value::record({{"Id", kind}, {"ActivityId", kind}, {"IsGrild", waits(peer)}}));
    return list;
}

/// A new day counts from the first answer on.
void countDay(Peer& peer)
{
    // Runs after each answer, so this test is what keeps a day from being counted more than once.
    if (today(peer)["SeenToday"].toBool()) return;
    // Counts the days on which the player was here. Days of absence do not move the seven-day
    // rewards on.
    part(peer, "Events").set("Day", dayOfAccount(peer) + 1);
    today(peer).set("SeenToday", true);
}

const AfterAnswer marks{[](Peer& peer) {
    // This list is first stored when the user info is built. Until then there is nothing to
    // compare with.
    Value known = peer.memory["activities"], news = Value::list();
    if (!known.isList()) return; // nobody has signed in
    countDay(peer);
    Value now = activities(peer);
    // Only kinds whose mark has changed are sent. A claim that takes the last reward of its kind
    // turns the mark off this way, without code of its own.
    for (int i = 0; i < now.size(); ++i)
        if (!(now[i]["IsGrild"] == known[i]["IsGrild"])) news.push(now[i]);
    // Stored even when nothing differs, so the next comparison starts from the present state.
    peer.memory.set("activities", now);
    if (!news.empty()) peer.push(20022, news);
}};

const UserInfoPart info{[](Peer& peer, const Value& info) {
    // Must come before activities(), as the new day may open a reward of the seven.
    countDay(peer);
    peer.memory.set("activities", activities(peer));
    // A deep copy, so the answer shares nothing with the list kept for comparison.
    info.set("ActivityList", deepCopy(peer.memory["activities"]));
    Value minutes = deepCopy(peer.data("onlineMinutes"));
    // Drops the steps already taken today from the front of a copy. With 5, 10 and 20 minutes and
    // one taken, 10 and 20 are left, and the first is the one claimOnline() expects next.
    for (int taken = today(peer)["OnlineGifts"].toInt(); taken > 0 && !minutes.empty(); --taken) minutes.removeAt(0);
    info.set("OnlineList", minutes);
    info.set("OnlineNum", int(today(peer)["Online"].toReal() / 60));
}};

// Some handlers stand here under several codes: sign() twice, showSteps() and claimStep() four
// times each. They tell the cases apart by request.code, so a new code needs a matching branch or
// row there.
const Answers events{
    {12601, showSigns},      {12602, sign},         {12603, showSeven},   {12604, claimDay},   {12605, showSteps},
    {12606, claimStep},      {12610, sign},         {12611, showPasses},  {12612, claimPass},  {12613, showRanking},
    {12614, claimRank},      {12615, showSteps},    {12616, claimStep},   {12617, showSteps},  {12618, claimStep},
    {12619, claimPhoneGift}, {12620, showOnline},   {12621, claimOnline}, {12622, showStones}, {12623, spendStones},
    {12624, useCode},        {12625, claimStamina}, {12627, claimCard},   {12628, showSteps},  {12629, claimStep},
    {12630, showSale},       {12631, buyOffer},     {12632, showFund},    {12633, claimFund},  {12634, buyFund},
    {12635, showCat},        {12636, feedCat},      {12639, showStamina}, {12640, showCards},
};

} // namespace
