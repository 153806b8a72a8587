// Collection cards: levels, slots, and asking others for them.
#include "server/State.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

// kAskAnew is the price of a new list before the half hour is over, kAsked the number of players
// on it, kGift the experience that a card brings if it is already owned.
constexpr int kAskMinutes = 30, kAskAnew = 20, kAsked = 5, kGift = 30;
constexpr int kPagesOfCard = 10;
// The EffId of a card is used as the index without a check, so the `card` table may hold only 0 to
// 7.
constexpr int kPerLevel[] = {0, 6, 6, 10, 40, 4, 4, 2}; // by effect id

Value kindOf(GameServer& server, int card) { return server.row("SELECT * FROM card WHERE Id = :id", {{"id", card}}); }
int effect(GameServer& server, const Value& card) { return kindOf(server, card["CardId"].toInt())["EffId"].toInt(); }
// Level 1 needs 40, level 4 needs 100.
int nextExp(const Value& card) { return 20 + 20 * card["Lv"].toInt(); }

Value bonus(int eff, int lv)
{
    // Grows evenly with the level: effect 3 at level 4 gives 40.
    return Value::record({{"EffId", eff}, {"EffName", nameOf(eff)}, {"EffNum", kPerLevel[eff] * lv}});
}

Value shownCard(GameServer& server, const Value& card)
{
    int eff = effect(server, card), lv = card["Lv"].toInt();
    // A copy, so that the derived fields don't end up in the stored card.
    Value record = card.copy();
    record.merge(
        Value::record({{"NextExp", nextExp(card)}, {"NowPro", bonus(eff, lv)}, {"NextPro", bonus(eff, lv + 1)}}));
    return record;
}

void changed(GameServer& server, std::initializer_list<Value> cards)
{
    Value list = Value::list();
    // equip() passes the replaced card even when there is none; an absent one is left out.
    for (const Value& card : cards)
        if (card.isRecord()) list.push(shownCard(server, card));
    server.push(11808, Value::record({{"CardList", list}}));
    refresh(server);
}

void list(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& card : featureState(server, "Cards")) list.push(shownCard(server, card));
    server.push(11800, Value::record({{"CardList", list}}));
}

/// Uses the experience that others have sent, up to the next level.
void raise(GameServer& server, const Request& request)
{
    Value card = find(featureState(server, "Cards"), "CardId", request.number(0));
    // Never takes more than the level still needs. At level 2, with 50 of 60 and 30 stored, 10 are
    // used and 20 stay. An unknown card has nothing stored and is refused below.
    int stored = card["UseExp"].toInt(), used = std::min(stored, nextExp(card) - card["NowExp"].toInt());
    if (used < 1) return server.push(11804, -1);
    card.merge(Value::record({{"UseExp", stored - used}, {"NowExp", card["NowExp"].toInt() + used}}));
    // The amount used ends exactly at the limit, so setting NowExp to 0 loses nothing. A further
    // level takes another request.
    if (card["NowExp"].toInt() >= nextExp(card))
        card.merge(Value::record({{"Lv", card["Lv"].toInt() + 1}, {"NowExp", 0}}));
    recordDeed(server, TaskSort::ID_30_UseDebris, card["CardId"].toInt());
    changed(server, {card});
}

// Slots -------------------------------------------------------------------------------------------

int slots(GameServer& server)
{
    Value row = server.row("SELECT CardNum FROM herosup WHERE Lv = :lv", {{"lv", highestLevel(server)}});
    return row["CardNum"].toInt() + vip(server, Privilege::Cards);
}

void equip(GameServer& server, const Request& request)
{
    enum { NoSuchCard = -1, SameProperty = -2, Full = -3 };
    Value cards = featureState(server, "Cards"), card = find(cards, "Id", request.number(0));
    // The card to be replaced, absent if the new one is to go into a free slot.
    Value old = find(cards, "Id", request.number(1));
    if (card.isAbsent() || card["Position"].toInt()) return server.push(11807, NoSuchCard);
    int place = old["Position"].toInt();
    // No two equipped cards may have the same effect. The one being replaced doesn't count, since
    // it leaves its slot.
    for (const Value& other : cards)
        if (other["Position"].toInt() && !(other == old) && effect(server, other) == effect(server, card))
            return server.push(11807, SameProperty);
    // Takes the lowest free slot: with 1 and 3 occupied it is 2. A replacement has its place
    // already and skips the search.
    for (int free = 1; !place && free <= slots(server); ++free)
        if (find(cards, "Position", free).isAbsent()) place = free;
    if (!place) return server.push(11807, Full);
    if (old.isRecord()) old.set("Position", 0);
    card.set("Position", place);
    changed(server, {card, old});
}

void remove(GameServer& server, const Request& request)
{
    Value card = find(featureState(server, "Cards"), "Id", request.number(0));
    if (!card["Position"].toInt()) return server.push(11809, -1);
    card.set("Position", 0);
    changed(server, {card});
}

// Asking other players for cards ------------------------------------------------------------------

/// Chooses five online players whom the player may ask. The list is valid for half an hour.
void callOthers(GameServer& server)
{
    Value asking = featureState(server, "CardAsking"), list = Value::list(), all = people(server);
    // Ends only when five different players are found, so at least five of people() have to be
    // online.
    while (list.size() < kAsked) {
        Value other = all[pick(all.size())];
        if (!other["Online"].toBool() || find(list, "Id", other["UserId"]).isRecord()) continue;
        list.push(Value::record({{"Id", other["UserId"]},
                                 {"RoleId", other["Heroes"][0]["RoleId"]},
                                 {"Name", other["Name"]},
                                 {"IsUse", false}}));
    }
    // The merge leaves Coming alone, so cards already on their way still arrive after a new list.
    asking.merge(Value::record({{"End", Clock::unixSeconds() + kAskMinutes * 60}, {"UserList", list}}));
}

/// Seconds until the player may ask others without paying.
int untilAnew(GameServer& server)
{
    return int(secondsUntil(featureState(server, "CardAsking")["End"].toReal(), kAskMinutes * 60));
}

void showOthers(GameServer& server, const Request&)
{
    Value asking = featureState(server, "CardAsking");
    // True before the first list was made. `asking` is the stored state, so the message below
    // contains the new names.
    if (asking["UserList"].empty()) callOthers(server);
    server.push(11802, Value::record({{"TimeNum", untilAnew(server)}, {"UserList", asking["UserList"]}}));
}

/// Adds a random card, or experience if the player has that card. Returns its kind.
int receiveCard(GameServer& server, int exp)
{
    // Every kind in the table is equally likely, owned or not.
    Value cards = featureState(server, "Cards"), kinds = server.tables.query("SELECT Id FROM card");
    int kind = kinds[pick(kinds.size())]["Id"].toInt();
    Value card = find(cards, "CardId", kind);
    if (card.isAbsent()) {
        // There is one card of each kind at most, so an Id made from the kind stays unique. A new
        // card gets none of `exp`.
        card = Value::record(
            {{"Id", 800 + kind}, {"CardId", kind}, {"Lv", 1}, {"CardRank", 1}, {"Position", 0}, {"NowExp", 0}});
        cards.push(card);
    } else {
        // Goes into the store that raise() draws on; the level doesn't change by itself.
        card.set("UseExp", card["UseExp"].toInt() + exp);
    }
    changed(server, {card});
    recordDeed(server, TaskSort::ID_29_GetDebris, kind);
    reached(server, Deed::CardsOwned, 0, cards.size());
    return kind;
}

/// Delivers the cards that are due, also those that the player asked for before he left the game.
void deliver(GameServer& server)
{
    constexpr double kEarly = 0.4, kLongestWay = 10; // on a slow device a timer may be this early
    Value coming = featureState(server, "CardAsking")["Coming"];
    // Runs backwards, because removing an entry moves those behind it.
    for (int i = coming.size(); i-- > 0;) {
        // Without the tolerance a timer that fires a little early would find nothing due, and the
        // card would wait for a later call.
        if (secondsUntil(coming[i]["At"].toReal(), kLongestWay) > kEarly) continue;
        std::string name = coming[i]["Name"].text();
        coming.removeAt(i);
        int kind = receiveCard(server, kGift);
        showMessage(server, fmt::format("【{}】送来了图鉴【{}】", name, kindOf(server, kind)["CardName"].text()));
    }
}

void askFor(GameServer& server, const Request& request)
{
    Value asking = featureState(server, "CardAsking"), asked = find(asking["UserList"], "Id", request.number(0));
    // Each player on the list can be asked once; a new list allows it again.
    if (asked.isAbsent() || asked["IsUse"].toBool()) return server.push(11803, -1);
    asked.set("IsUse", true);
    // Between 3 and 7 seconds.
    int wait = 3 + pick(5);
    if (!asking.has("Coming")) asking.set("Coming", Value::list());
    // The arrival time is stored too, because the timer is gone when the player leaves; `sent`
    // then delivers after a later answer.
    asking["Coming"].push(Value::record({{"Name", asked["Name"]}, {"At", Clock::unixSeconds() + wait}}));
    later(server, wait, [&server] { deliver(server); });
}

void callAnew(GameServer& server, const Request& request)
{
    constexpr int kNoCrystals = -1, kTooEarly = -2;
    // The last two seconds count as over, so a client whose clock runs slightly ahead isn't
    // refused.
    bool over = untilAnew(server) <= 2;
    // A nonzero first number only asks for the price; nothing is spent and the list stays.
    if (request.number(0)) return server.push(11805, kAskAnew);
    // The second number stands for a request that expects to pay nothing, so it is refused rather
    // than charged.
    if (request.number(1) && !over) return server.push(11805, kTooEarly);
    if (!over && !spend(server, "Money", kAskAnew)) return server.push(11805, kNoCrystals);
    callOthers(server);
    showOthers(server, request);
}

Value sums(GameServer& server)
{
    Value sums = Value::record();
    for (const Value& card : featureState(server, "Cards"))
        if (card["Position"].toInt()) {
            int eff = effect(server, card);
            // Added up, as different effects may belong to the same stat. Effect 4 at level 3
            // contributes 120.
            sums.set(statOf(eff), sums[statOf(eff)].toInt() + kPerLevel[eff] * card["Lv"].toInt());
        }
    return sums;
}

/// Turns the pages in the bag into a card as soon as there are enough.
void bindPages(GameServer& server)
{
    // With 23 pages this makes two cards and leaves 3 pages.
    while (take(server, GoodsId::CardPage, kPagesOfCard)) {
        // If the kind is already owned, the ten pages count as 300 experience, ten times a gift.
        int kind = receiveCard(server, kPagesOfCard * kGift);
        showMessage(server, "残页凑齐了，得到图鉴【" + kindOf(server, kind)["CardName"].text() + "】");
    }
}

const Bonuses bonuses{"Card", sums};
const AfterAnswer pages{bindPages}, sent{deliver};
const Answers cards{{11800, list},     {11802, showOthers}, {11803, askFor}, {11804, raise},
                    {11805, callAnew}, {11807, equip},      {11809, remove}};

} // namespace
