/*
 * Holds a tagged value: small kinds sit directly in a union, while texts, lists, records and
 * objects are reached through a counted pointer. Copies and destruction go through keep() and
 * drop(), which rely on the order of Kind: Text and the kinds after it are counted. A conversion
 * that doesn't apply gives 0 or an empty text, and a failed lookup returns the shared kAbsent, so
 * lookups can be chained without checks. The free functions at the end parse, split and replace
 * text; parseNumber() also decides which texts equal a number.
 */
#include "platform/base/Value.h"

#include "platform/base/Numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fmt/format.h>
#include <map>
#include <memory>
#include <strings.h>

struct Value::Shared {
    int refs = 1;
};

struct Value::Text : Shared {
    std::string text;
};

struct Value::List : Shared {
    std::vector<Value> items;
};

struct Value::Record : Shared {
    struct Entry {
        std::string key;
        Value value;
    };

    // Small records are searched one by one. Above kFew entries, the first search builds an index
    // of positions, which add() extends and remove() and clear() throw away. Records that ignore
    // case never use it, because it compares keys exactly. The returned pointer is valid only
    // until the entries change.
    Entry* find(std::string_view key)
    {
        if (entries.size() > kFew && !anyCase) {
            if (!places) {
                places = std::make_unique<Places>();
                for (size_t i = 0; i < entries.size(); ++i) places->emplace(entries[i].key, i);
            }
            auto place = places->find(key);
            return place == places->end() ? nullptr : &entries[place->second];
        }
        for (Entry& entry : entries) {
            // strncasecmp() looks at no more than key.size() characters, so without this check
            // "id" would match "identity".
            if (entry.key.size() != key.size()) continue;
            if (anyCase ? strncasecmp(entry.key.data(), key.data(), key.size()) == 0 : entry.key == key) return &entry;
        }
        return nullptr;
    }

    void add(std::string_view key, Value value)
    {
        // Comes before push_back(), while the size is still the position that the new entry will
        // get.
        if (places) places->emplace(key, entries.size());
        entries.push_back({std::string(key), std::move(value)});
    }

    static constexpr size_t kFew = 100;
    using Places = std::map<std::string, size_t, std::less<>>;
    std::vector<Entry> entries;
    std::unique_ptr<Places> places; ///< index by key, only for large records
    bool anyCase = false;
};

static const Value kAbsent;

Value::Value(std::string text) : _kind(Kind::Text)
{
    auto* shared = new Text;
    shared->text = std::move(text);
    _data.shared = shared;
}

Value::Value(::Object* object) : _kind(object ? Kind::Object : Kind::Absent)
{
    _data.object = object;
    keep();
}

Value Value::list(std::initializer_list<Value> items) { return list(std::vector<Value>(items)); }

Value Value::list(std::vector<Value> items)
{
    auto* shared = new List;
    shared->items = std::move(items);
    Value value;
    value._kind = Kind::List;
    value._data.shared = shared;
    return value;
}

// The kind is set before the pairs are written, because set() ignores anything but a record. Of
// duplicate keys, the last value wins but keeps the first one's position.
Value Value::record(std::initializer_list<Pair> pairs)
{
    Value value;
    value._data.shared = new Record;
    value._kind = Kind::Record;
    for (const Pair& pair : pairs) value.set(pair.first, pair.second);
    return value;
}

Value Value::row()
{
    Value value = record();
    static_cast<Record*>(value._data.shared)->anyCase = true;
    return value;
}

void Value::keep() const
{
    if (_kind == Kind::Object) {
        _data.object->addRef();
    } else if (_kind >= Kind::Text) {
        ++_data.shared->refs;
    }
}

// Gives up one reference and deletes the contents with the last. Shared has no virtual destructor,
// so each case must cast to the type that was created; a new counted kind without its own case
// would be deleted as a Record.
void Value::drop()
{
    if (_kind < Kind::Text) return;
    if (_kind == Kind::Object) return _data.object->dropRef();
    if (--_data.shared->refs > 0) return;
    switch (_kind) {
    case Kind::Text:
        delete static_cast<Text*>(_data.shared);
        break;
    case Kind::List:
        delete static_cast<List*>(_data.shared);
        break;
    default:
        delete static_cast<Record*>(_data.shared);
    }
}

// Booleans are refused, which is why true doesn't equal 1 although toReal() gives 1 for it. When a
// text is refused, `number` may still have been changed.
bool Value::asNumber(double& number) const
{
    switch (_kind) {
    case Kind::Integer:
        number = double(_data.integer);
        return true;
    case Kind::Real:
        number = _data.real;
        return true;
    case Kind::Text:
        return parseNumber(text(), number);
    default:
        return false;
    }
}

int64_t Value::toInt64() const
{
    if (_kind == Kind::Integer) return _data.integer;
    double number = toReal();
    if (!std::isfinite(number)) return 0;
    // The limits lie a little inside the range of int64_t, about 9.22e18, because converting a
    // double outside it is undefined. A real 9.21e18 therefore already gives INT64_MAX.
    if (number >= 9.2e18) return INT64_MAX;
    if (number <= -9.2e18) return INT64_MIN;
    return int64_t(number);
}

int Value::toInt() const { return int(std::clamp<int64_t>(toInt64(), INT32_MIN, INT32_MAX)); }

double Value::toReal() const
{
    if (_kind == Kind::Boolean) return _data.flag;
    double number = 0;
    // The result must be checked: for "12px", asNumber() leaves 12 in `number` but returns false,
    // and the answer is 0.
    return asNumber(number) ? number : 0;
}

bool Value::toBool() const
{
    switch (_kind) {
    case Kind::Absent:
        return false;
    case Kind::Boolean:
        return _data.flag;
    case Kind::Integer:
        return _data.integer != 0;
    case Kind::Real:
        return _data.real != 0 && !std::isnan(_data.real);
    case Kind::Text:
        return !text().empty() && text() != "0" && text() != "false";
    default:
        return true;
    }
}

std::string Value::toText() const
{
    switch (_kind) {
    case Kind::Boolean:
        return _data.flag ? "true" : "false";
    case Kind::Integer:
        return fmt::format("{}", _data.integer);
    case Kind::Real:
        return _data.real == 0 ? "0" : fmt::format("{}", _data.real);
    case Kind::Text:
        return text();
    case Kind::List:
        return join(",");
    default:
        return {};
    }
}

const std::string& Value::text() const
{
    static const std::string empty;
    return _kind == Kind::Text ? static_cast<Text*>(_data.shared)->text : empty;
}

// Two texts are compared as they are written, so "1" and "1.0" differ although both equal the
// number 1. Don't rely on equality being transitive.
bool Value::operator==(const Value& other) const
{
    if (_kind >= Kind::List || other._kind >= Kind::List)
        return _kind == other._kind && _data.shared == other._data.shared;
    if (_kind == Kind::Text && other._kind == Kind::Text) return text() == other.text();
    double mine = 0, theirs = 0;
    if (asNumber(mine) && other.asNumber(theirs)) return mine == theirs;
    return _kind == other._kind &&
           (_kind == Kind::Absent || (_kind == Kind::Boolean && _data.flag == other._data.flag));
}

bool Value::equals(const Value& other) const
{
    if (_kind != other._kind || _kind < Kind::List || _kind == Kind::Object) return *this == other;
    if (size() != other.size()) return false;
    if (_kind == Kind::List) {
        for (int i = 0; i < size(); ++i)
            if (!(*this)[i].equals(other[i])) return false;
        return true;
    }
    for (const std::string& key : keys())
        if (!other.has(key) || !(*this)[key].equals(other[key])) return false;
    return true;
}

const Value& Value::operator[](std::string_view key) const
{
    if (_kind != Kind::Record) return kAbsent;
    auto* entry = static_cast<Record*>(_data.shared)->find(key);
    return entry ? entry->value : kAbsent;
}

// An entry that holds an absent value counts as missing here, but keys() and size() still include
// it.
bool Value::has(std::string_view key) const { return !(*this)[key].isAbsent(); }

void Value::set(std::string_view key, Value value) const
{
    if (_kind != Kind::Record) return;
    auto* record = static_cast<Record*>(_data.shared);
    if (auto* entry = record->find(key))
        entry->value = std::move(value);
    else
        record->add(key, std::move(value));
}

void Value::remove(std::string_view key) const
{
    if (_kind != Kind::Record) return;
    auto* record = static_cast<Record*>(_data.shared);
    auto* entry = record->find(key);
    if (!entry) return;
    // Erasing moves the later entries forward, so the stored positions would no longer fit. A
    // later search rebuilds them if needed.
    record->places = nullptr;
    record->entries.erase(record->entries.begin() + (entry - record->entries.data()));
}

std::vector<std::string> Value::keys() const
{
    std::vector<std::string> keys;
    if (_kind == Kind::Record)
        for (const auto& entry : static_cast<Record*>(_data.shared)->entries) keys.push_back(entry.key);
    return keys;
}

// Copies one level only: nested lists and records stay shared with the original. A row keeps
// ignoring case, and the index is left to be built on demand.
Value Value::copy() const
{
    if (_kind == Kind::List) return list(std::vector<Value>(static_cast<List*>(_data.shared)->items));
    if (_kind != Kind::Record) return *this;
    auto* mine = static_cast<Record*>(_data.shared);
    Value fresh = mine->anyCase ? row() : record();
    static_cast<Record*>(fresh._data.shared)->entries = mine->entries;
    return fresh;
}

void Value::merge(const Value& other) const
{
    for (const std::string& key : other.keys()) set(key, other[key]);
}

int Value::size() const
{
    if (_kind == Kind::List) return int(static_cast<List*>(_data.shared)->items.size());
    if (_kind == Kind::Record) return int(static_cast<Record*>(_data.shared)->entries.size());
    return 0;
}

const Value& Value::operator[](int index) const
{
    if (_kind != Kind::List || index < 0 || index >= size()) return kAbsent;
    return static_cast<List*>(_data.shared)->items[index];
}

void Value::set(int index, Value value) const
{
    if (_kind != Kind::List || index < 0) return;
    auto& items = static_cast<List*>(_data.shared)->items;
    // Fills the gap with absent values: writing to index 5 of a list of 2 makes its size 6.
    if (index >= int(items.size())) items.resize(index + 1);
    items[index] = std::move(value);
}

void Value::push(Value value) const { insert(size(), std::move(value)); }

void Value::insert(int index, Value value) const
{
    if (_kind != Kind::List) return;
    auto& items = static_cast<List*>(_data.shared)->items;
    items.insert(items.begin() + std::clamp(index, 0, int(items.size())), std::move(value));
}

void Value::removeAt(int index) const
{
    if (_kind != Kind::List || index < 0 || index >= size()) return;
    auto& items = static_cast<List*>(_data.shared)->items;
    Value gone = std::move(items[index]); // may hold the last reference to this list's owner, so it is released last
    items.erase(items.begin() + index);
}

int Value::indexOf(const Value& value) const
{
    for (int i = 0; _kind == Kind::List && i < size(); ++i)
        if ((*this)[i] == value) return i;
    return -1;
}

void Value::clear() const
{
    // The items are moved out before they are released, so whatever their destructors run already
    // finds the list empty.
    if (_kind == Kind::List) auto gone = std::exchange(static_cast<List*>(_data.shared)->items, {});
    if (_kind != Kind::Record) return;
    static_cast<Record*>(_data.shared)->places = nullptr;
    auto gone = std::exchange(static_cast<Record*>(_data.shared)->entries, {});
}

void Value::reverse() const
{
    if (_kind != Kind::List) return;
    auto& items = static_cast<List*>(_data.shared)->items;
    std::reverse(items.begin(), items.end());
}

void Value::sort(const std::function<bool(const Value&, const Value&)>& less) const
{
    if (_kind != Kind::List) return;
    // Sorting a copy keeps the items valid even if `less` changes this list. Such changes are lost
    // when the result replaces it.
    auto items = static_cast<List*>(_data.shared)->items;
    stableSort(items, less);
    static_cast<List*>(_data.shared)->items = std::move(items);
}

void Value::sortByNumber(std::string_view key, bool descending) const
{
    sort([&](const Value& a, const Value& b) {
        // Descending order swaps the operands instead of negating the result, so equal items keep
        // their order. Items without the key count as 0.
        return descending ? b[key].toReal() < a[key].toReal() : a[key].toReal() < b[key].toReal();
    });
}

void Value::sortByText(std::string_view key, bool descending) const
{
    sort([&](const Value& a, const Value& b) {
        return descending ? b[key].toText() < a[key].toText() : a[key].toText() < b[key].toText();
    });
}

std::string Value::join(std::string_view separator) const
{
    std::string text;
    for (int i = 0; i < size(); ++i) {
        if (i) text += separator;
        text += (*this)[i].toText();
    }
    return text;
}

bool parseNumber(std::string_view text, double& number)
{
    auto blank = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
    while (!text.empty() && blank(text.front())) text.remove_prefix(1);
    while (!text.empty() && blank(text.back())) text.remove_suffix(1);
    // The sign is removed by hand because from_chars() takes no plus, and a minus must work for
    // hexadecimal, too: "-0x10" gives -16. Requiring a digit or point next refuses a second sign
    // as well as "inf" and "nan".
    bool negative = !text.empty() && text.front() == '-';
    if (!text.empty() && (negative || text.front() == '+')) text.remove_prefix(1);
    if (text.empty() || !(std::isdigit(uint8_t(text.front())) || text.front() == '.')) return false;

    const char* end = text.data() + text.size();
    std::from_chars_result result{};
    if (text.size() > 2 && text[0] == '0' && (text[1] | 32) == 'x') {
        uint64_t whole = 0;
        result = std::from_chars(text.data() + 2, end, whole, 16);
        number = double(whole);
    } else {
        result = std::from_chars(text.data(), end, number);
    }
    // The text must be used up and the number must fit, so "12px" and "1e999" both return false.
    if (result.ptr != end || result.ec != std::errc()) return false;
    if (negative) number = -number;
    return true;
}

// The number stays 0 if the text starts with a space or a plus sign, or if its value doesn't fit
// an int.
int leadingInt(std::string_view text)
{
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// Neighboring separators give empty parts: "a,,b" has three. An empty text gives one empty part,
// and an empty separator leaves the text whole.
std::vector<std::string> split(std::string_view text, std::string_view separator)
{
    std::vector<std::string> parts;
    for (size_t from = 0;;) {
        size_t at = separator.empty() ? text.npos : text.find(separator, from);
        parts.emplace_back(text.substr(from, at == text.npos ? at : at - from));
        if (at == text.npos) return parts;
        from = at + separator.size();
    }
}

std::string replaceAll(std::string text, std::string_view what, std::string_view with)
{
    if (what.empty()) return text;
    // Continues behind the inserted text; otherwise replacing "a" with "aa" would never end.
    for (size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size()) text.replace(at, what.size(), with);
    return text;
}
