// Collection cards: levels, slots, and asking others for them.
#include "server/State.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

constexpr int kAskMinutes = 30, kAskAnew = 20, kAsked = 5, kGift = 30;
constexpr int kPage = 301, kPagesOfCard = 10;
constexpr int kPerLevel[] = {0, 6, 6, 10, 40, 4, 4, 2}; // by effect id

Value kindOf(Peer& peer, int card) { return peer.row("SELECT * FROM card WHERE Id = :id", {{"id", card}}); }
int effect(Peer& peer, const Value& card) { return kindOf(peer, card["CardId"].toInt())["EffId"].toInt(); }
int nextExp(const Value& card) { return 20 + 20 * card["Lv"].toInt(); }

Value bonus(int eff, int lv)
{
    return Value::record({{"EffId", eff}, {"EffName", nameOf(eff)}, {"EffNum", kPerLevel[eff] * lv}});
}

Value shownCard(Peer& peer, const Value& card)
{
    int eff = effect(peer, card), lv = card["Lv"].toInt();
    Value record = card.copy();
    record.merge(
        Value::record({{"NextExp", nextExp(card)}, {"NowPro", bonus(eff, lv)}, {"NextPro", bonus(eff, lv + 1)}}));
    return record;
}

void changed(Peer& peer, std::initializer_list<Value> cards)
{
    Value list = Value::list();
    for (const Value& card : cards)
        if (card.isRecord()) list.push(shownCard(peer, card));
    peer.push(11808, Value::record({{"CardList", list}}));
    refresh(peer);
}

void list(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& card : part(peer, "Cards")) list.push(shownCard(peer, card));
    peer.push(11800, Value::record({{"CardList", list}}));
}

/// Uses the experience that others have sent, up to the next level.
void raise(Peer& peer, const Request& request)
{
    Value card = find(part(peer, "Cards"), "CardId", request.number(0));
    int stored = card["UseExp"].toInt(), used = std::min(stored, nextExp(card) - card["NowExp"].toInt());
    if (used < 1) return peer.push(11804, -1);
    card.merge(Value::record({{"UseExp", stored - used}, {"NowExp", card["NowExp"].toInt() + used}}));
    if (card["NowExp"].toInt() >= nextExp(card))
        card.merge(Value::record({{"Lv", card["Lv"].toInt() + 1}, {"NowExp", 0}}));
    did(peer, TaskSort::ID_30_UseDebris, card["CardId"].toInt());
    changed(peer, {card});
}

// Slots -------------------------------------------------------------------------------------------

int slots(Peer& peer)
{
    Value row = peer.row("SELECT CardNum FROM herosup WHERE Lv = :lv", {{"lv", peer.player["UserLv"]}});
    return row["CardNum"].toInt() + vip(peer, Privilege::Cards);
}

void equip(Peer& peer, const Request& request)
{
    enum { NoSuchCard = -1, SameProperty = -2, Full = -3 };
    Value cards = part(peer, "Cards"), card = find(cards, "Id", request.number(0));
    Value old = find(cards, "Id", request.number(1));
    if (card.isAbsent() || card["Position"].toInt()) return peer.push(11807, NoSuchCard);
    int place = old["Position"].toInt();
    for (const Value& other : cards)
        if (other["Position"].toInt() && !(other == old) && effect(peer, other) == effect(peer, card))
            return peer.push(11807, SameProperty);
    for (int free = 1; !place && free <= slots(peer); ++free)
        if (find(cards, "Position", free).isAbsent()) place = free;
    if (!place) return peer.push(11807, Full);
    if (old.isRecord()) old.set("Position", 0);
    card.set("Position", place);
    changed(peer, {card, old});
}

void remove(Peer& peer, const Request& request)
{
    Value card = find(part(peer, "Cards"), "Id", request.number(0));
    if (!card["Position"].toInt()) return peer.push(11809, -1);
    card.set("Position", 0);
    changed(peer, {card});
}

// Asking other players for cards ------------------------------------------------------------------

/// Chooses five online players whom the player may ask. The list is valid for half an hour.
void callOthers(Peer& peer)
{
    Value asking = part(peer, "CardAsking"), list = Value::list(), all = people(peer);
    while (list.size() < kAsked) {
        Value other = all[pick(all.size())];
        if (!other["Online"].toBool() || find(list, "Id", other["UserId"]).isRecord()) continue;
        list.push(Value::record({{"Id", other["UserId"]},
                                 {"RoleId", other["Heroes"][0]["RoleId"]},
                                 {"Name", other["Name"]},
                                 {"IsUse", false}}));
    }
    asking.merge(Value::record({{"End", Clock::unixSeconds() + kAskMinutes * 60}, {"UserList", list}}));
}

void showOthers(Peer& peer, const Request&)
{
    Value asking = part(peer, "CardAsking");
    if (asking["UserList"].empty()) callOthers(peer);
    int left = std::max(0, int(asking["End"].toReal() - Clock::unixSeconds()));
    peer.push(11802, Value::record({{"TimeNum", left}, {"UserList", asking["UserList"]}}));
}

/// Adds a random card, or experience if the player has that card. The first card is the first one of the album. Returns
/// its kind.
int receiveCard(Peer& peer, int exp)
{
    Value cards = part(peer, "Cards"), kinds = peer.tables.query("SELECT Id FROM card");
    int kind = kinds[cards.empty() ? 0 : pick(kinds.size())]["Id"].toInt();
    Value card = find(cards, "CardId", kind);
    if (card.isAbsent()) {
        card = Value::record(
            {{"Id", 800 + kind}, {"CardId", kind}, {"Lv", 1}, {"CardRank", 1}, {"Position", 0}, {"NowExp", 0}});
        cards.push(card);
    } else {
        card.set("UseExp", card["UseExp"].toInt() + exp);
    }
    changed(peer, {card});
    did(peer, TaskSort::ID_29_GetDebris, kind);
    reached(peer, Deed::CardsOwned, 0, cards.size());
    return kind;
}

void askFor(Peer& peer, const Request& request)
{
    Value asked = find(part(peer, "CardAsking")["UserList"], "Id", request.number(0));
    if (asked.isAbsent() || asked["IsUse"].toBool()) return peer.push(11803, -1);
    asked.set("IsUse", true);
    bool isFirst = part(peer, "Cards").empty(); // the guide shows it at once
    later(peer, isFirst ? 0 : 3 + pick(5), [&peer, name = asked["Name"].text()] {
        int kind = receiveCard(peer, kGift);
        say(peer, fmt::format("【{}】送来了图鉴【{}】", name, kindOf(peer, kind)["CardName"].text()));
    });
}

void callAnew(Peer& peer, const Request& request)
{
    constexpr int kNoCrystals = -1, kTooEarly = -2;
    bool over = part(peer, "CardAsking")["End"].toReal() <= Clock::unixSeconds() + 2;
    if (request.number(0)) return peer.push(11805, kAskAnew);
    if (request.number(1) && !over) return peer.push(11805, kTooEarly);
    if (!request.number(1) && !spend(peer, "Money", kAskAnew)) return peer.push(11805, kNoCrystals);
    callOthers(peer);
    showOthers(peer, request);
}

Value sums(Peer& peer)
{
    Value sums = Value::record();
    for (const Value& card : part(peer, "Cards"))
        if (card["Position"].toInt()) {
            int eff = effect(peer, card);
            sums.set(statOf(eff), sums[statOf(eff)].toInt() + kPerLevel[eff] * card["Lv"].toInt());
        }
    return sums;
}

/// Turns the pages in the bag into a card as soon as there are enough.
void bindPages(Peer& peer)
{
    while (take(peer, kPage, kPagesOfCard)) {
        int kind = receiveCard(peer, kPagesOfCard * kGift);
        say(peer, "残页凑齐了，得到图鉴【" + kindOf(peer, kind)["CardName"].text() + "】");
    }
}

const Bonuses bonuses{"Card", sums};
const AfterAnswer pages{bindPages};
const Answers cards{{11800, list},     {11802, showOthers}, {11803, askFor}, {11804, raise},
                    {11805, callAnew}, {11807, equip},      {11809, remove}};

} // namespace
