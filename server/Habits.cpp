#include "Habits.h"

#include "GameServer.h"

#include <algorithm>
#include <fmt/format.h>
#include <random>
#include <set>

namespace
{

enum Habit {
    Late,      // confirms a request after its effects
    Silent,    // doesn't confirm a request if an effect shows that it was carried out
    Talkative, // confirms requests that need no answer
    Twice,     // sends what has changed twice
    Reversed,  // lists rows in another order
    Rich,      // gives twice as many goods
    Lean,      // leaves out what is zero, false or empty
    Real,      // sends whole numbers as real numbers
    Foreign,   // has ids with gaps, and in another order
    Apart,     // takes its time, so that answers to different requests overtake each other
    Strict,    // refuses many a request: with a status, with a text, or without an answer
    Mute,      // after a reconnect, doesn't tell what has changed meanwhile
    Count
};
constexpr const char* kNames[Count] = {"late", "silent", "talkative", "twice", "reversed", "rich",
                                       "lean", "real",   "foreign",   "apart", "strict",   "mute"};

constexpr int kReconnect = 10099;
/// Messages that must come first, and before anything else is sent.
const std::set<int> kFirst{10000, 10050, kReconnect};
/// Requests whose effect is a message of its own, which is enough.
const std::set<int> kEvident{10113, 10116, 10118, 10123, 11101, 11301, 11302, 11502,
                             11505, 13401, 13402, 13802, 13804, 13806, 14001, 19004};
/// Requests whose code has another meaning in a message to the client: a push, a price.
const std::set<int> kNoStatus{10609, 10699, 11805, 12102, 12301};
/// What is sent once: it would happen again, or answers a request that has another code.
const std::set<int> kOnce{10001, 10200, 10257, 10290, 10609, 10655, 12101, 12300, 13019, 19000, 20002};
/// Answers that only tell what has changed, so that zeros count.
const std::set<int> kUpdates{11927};
/// Messages of whole rows, in which zeros don't count, although nobody has asked for them.
const std::set<int> kWholeRows{11808, 13400, 13805, 20022, 20025};
/// Lists whose order has a meaning, by key, and messages that are such a list.
const std::set<std::string_view> kOrdered{"AbilityList",    "ActiveList", "DefMemberList", "EffList",
                                          "GuildVs100List", "MatList",    "MemberList",    "NextAbilityList"};
const std::set<int> kOrderedRows{10111, 10600, 10604, 10606, 10900, 12701, 12800};

/// Requests that may be refused, although the client has no text for that, or one whose name isn't the code.
const std::set<int> kRefusable{10403, 10607, 10901, 11502, 12602, 12610, 12624, 12625, 12627,
                               12907, 12908, 13000, 13003, 13016, 13201, 13203, 13603, 13604};

/// Rows without an id, such as the gifts of a month, are known by their place.
bool haveIds(const Value& rows)
{
    return std::ranges::any_of(rows[0].keys(), [](const std::string& key) { return key.ends_with("Id"); });
}

void reverseRows(const Value& value, bool isOrdered)
{
    if (!isOrdered && haveIds(value)) value.reverse();
    for (const Value& row : value) reverseRows(row, true);
    for (const std::string& key : value.keys()) reverseRows(value[key], kOrdered.contains(key));
}

bool isNumber(const Value& body) { return body.isNumber() || body.kind() == Value::Kind::Boolean; }

// Ids are replaced by others that are recognized in any field of a request.
constexpr int kForeign = 9000000, kStep = 3, kMostIds = 1000000;
int foreign(int id) { return id > 0 && id < kMostIds ? kForeign - id * kStep : id; }
bool isForeign(int id) { return id > kForeign - kMostIds * kStep && id < kForeign && (kForeign - id) % kStep == 0; }
/// The answer 10256 names a potion and who drinks it: "28,11".
std::string withForeignDrinker(const std::string& text)
{
    size_t drinker = text.find(',') + 1;
    return drinker ? text.substr(0, drinker) + std::to_string(foreign(Value(text.substr(drinker)).toInt())) : text;
}

} // namespace

Habits::Habits(const std::string& choice)
{
    for (const std::string& word : split(choice, " ")) {
        double number = 0;
        if (parseNumber(word, number) && number) _chosen |= std::mt19937(unsigned(number))() % (1u << Apart);
        for (int habit = 0; habit < Count; ++habit)
            if (word == kNames[habit]) _chosen |= 1u << habit;
    }
}

bool Habits::isMute() const { return has(Mute); }

std::string Habits::names() const
{
    std::string all;
    for (int habit = 0; habit < Count; ++habit)
        if (has(habit)) all += (all.empty() ? "" : " ") + std::string(kNames[habit]);
    return all;
}

Value Habits::written(int code, const Value& body, int asked) const
{
    if (has(Foreign) && code == 10256 && body.isText()) return withForeignDrinker(body.text());
    return copied(body, kWholeRows.contains(code) || (code == asked && !kUpdates.contains(code)));
}

Value Habits::copied(const Value& value, bool isWhole) const
{
    constexpr double kMostExact = 1 << 24; // of a real number in a message
    if (value.kind() == Value::Kind::Integer && has(Real) && std::abs(value.toReal()) < kMostExact)
        return value.toReal();
    if (value.isList()) {
        Value rows = Value::list();
        for (const Value& row : value) rows.push(copied(row, isWhole));
        return rows;
    }
    if (!value.isRecord()) return value;
    Value record = Value::record();
    bool isFighter = value.has("RoleId");
    for (const std::string& key : value.keys()) {
        Value entry = value[key];
        bool isZero = entry.isNumber() ? entry.toReal() == 0
                      : entry.isText() ? entry.text().empty()
                                       : entry.equals(false) || entry.isAbsent();
        if (has(Lean) && isWhole && isZero) continue;
        if (has(Foreign) && (key == "UserBagId" || key == "HeroId" || (key == "Id" && isFighter)))
            entry = foreign(entry.toInt());
        Value copy = copied(entry, isWhole);
        if (has(Rich) && (key == "GoodsList" || key == "Goodslist") && !entry[0].has("Id"))
            for (const Value& goods : entry) copy.push(copied(goods, isWhole));
        record.set(key, copy);
    }
    return record;
}

void Habits::arrange(std::vector<Message>& messages, int asked) const
{
    auto confirms = [=](const Message& message) { return message.code == asked && isNumber(message.body); };
    if (has(Mute) && asked == kReconnect) std::erase_if(messages, std::not_fn(confirms));
    bool hasEffect = std::ranges::any_of(messages, [=](const Message& message) { return message.code != asked; });
    if (has(Silent) && kEvident.contains(asked) && hasEffect)
        std::erase_if(messages, [=](const Message& message) { return confirms(message) && message.body.toInt() >= 0; });
    if (has(Late) && !kFirst.contains(asked))
        std::stable_partition(messages.begin(), messages.end(), std::not_fn(confirms));
    bool isAnswered = std::ranges::any_of(messages, [=](const Message& message) { return message.code == asked; });
    if (has(Talkative) && !isAnswered && !kNoStatus.contains(asked)) messages.push_back({asked, 0, {}});

    std::vector<Message> sent;
    for (Message& message : messages) {
        if (has(Reversed)) reverseRows(message.body, kOrderedRows.contains(message.code));
        bool isState =
            message.code != asked && !kOnce.contains(message.code) && !isNumber(message.body) && !message.body.isText();
        if (has(Twice) && isState) sent.push_back({message.code, message.body, {}});
        sent.push_back(std::move(message));
    }
    messages = std::move(sent);
}

double Habits::pause(int code, bool isFirst) const
{
    constexpr unsigned kLongest = 1500, kBetween = 300;
    static std::mt19937 random;
    return has(Apart) && !kFirst.contains(code) ? random() % (isFirst ? kLongest : kBetween) : 0;
}

std::optional<std::vector<Message>> Habits::refusal(int code, bool hasText) const
{
    constexpr int kOneIn = 3, kStatuses = 4;
    static std::mt19937 random;
    if (!has(Strict) || !(hasText || kRefusable.contains(code)) || random() % kOneIn) return std::nullopt;
    switch (random() % 3) {
    case 0:
        return {{{code, -1 - int(random() % kStatuses), {}}}};
    case 1:
        return {{{20001, "现在不行", {}}}};
    default:
        return std::vector<Message>();
    }
}

int Habits::subject(int code)
{
    constexpr int kCome = 10600, kLeave = 10603; // whoever changes his outfit leaves the street and comes back
    return code == kLeave ? kCome : code;
}

void Habits::understand(Request& request) const
{
    if (!has(Foreign)) return;
    for (std::string& field : request.fields) {
        std::vector<std::string> ids = split(field, ",");
        for (std::string& id : ids)
            if (int number = Value(id).toInt(); isForeign(number)) id = std::to_string((kForeign - number) / kStep);
        field = fmt::format("{}", fmt::join(ids, ","));
    }
}
