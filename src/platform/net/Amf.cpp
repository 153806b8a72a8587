/*
 * Translates between AMF 3 bytes and Value trees. The decoder takes bytes from the front of a
 * shrinking view and recurses through value(), filling tables of texts, values and traits that
 * later references address by index. Bad input throws Damaged, which decodeAmf() turns into an
 * empty result. The encoder writes references only for repeated texts and for the one set of
 * traits its records share. Indexes count from the start of a message, so each message needs a
 * fresh Decoder or Encoder.
 */
#include "platform/net/Amf.h"

#include "platform/net/ByteStream.h"

#include <bit>
#include <unordered_map>

namespace
{

// The order gives the type bytes of the format, 0 to 12, and must stay as it is.
enum Marker {
    Undefined,
    Null,
    False,
    True,
    Integer,
    Double,
    String,
    XmlDocument,
    Date,
    Array,
    Object,
    XmlText,
    Binary
};

// Nesting is limited in both directions because both recurse.
constexpr int kDeepest = 64;
constexpr size_t kMostKeys = 10'000, kLongestKey = 128;
// A value that is referenced many times is visited each time when somebody walks through the tree, so it counts each
// time.
constexpr size_t kMostRepeated = 1'000'000;            // values
constexpr size_t kTextOfAValue = 64, kKeyOfAValue = 8; // bytes that count as one more value

// Leaves the nested readers at once, so they need no error results.
struct Damaged {
};

class Decoder
{
public:
    // The limit grows with the input: 1000 bytes may unfold to 2 * 1000 + 1,000,000 = 1,002,000
    // values.
    explicit Decoder(std::string_view bytes) : _rest(bytes), _most(2 * bytes.size() + kMostRepeated) {}

    Value value()
    {
        grow(1);
        switch (byte()) {
        case Undefined:
        case Null:
            return {};
        case False:
            return false;
        case True:
            return true;
        case Integer:
            // The left shift moves bit 28 to the sign and the right shift copies it down:
            // 0x1FFFFFFF becomes -1.
            return int(number() << 3) >> 3; // 29 bits with a sign
        case Double:
            return real();
        case String:
            return text();
        case Date:
            // A date becomes its plain number, but takes a place in the table of values so that
            // later indexes fit.
            return shared([&](uint32_t) { return Value(real()); });
        case XmlDocument:
        case XmlText:
        case Binary:
            return shared([&](uint32_t size) { return Value(take(size)); });
        case Array:
            return shared([&](uint32_t count) { return array(count); });
        case Object:
            return shared([&](uint32_t head) { return record(head); });
        default:
            throw Damaged();
        }
    }

private:
    struct Traits {
        std::vector<std::string> names;
        bool dynamic = false;
    };

    // Counts what the result would hold if each reference were a copy. Without this a few nested
    // references could stand for an enormous tree.
    void grow(size_t size)
    {
        _unfolded += size;
        if (_unfolded > _most) throw Damaged();
    }

    std::string_view take(size_t count)
    {
        // All reading passes through here, so this one check keeps the decoder inside its input.
        if (count > _rest.size()) throw Damaged();
        grow(count / kTextOfAValue);
        auto bytes = _rest.substr(0, count);
        _rest.remove_prefix(count);
        return bytes;
    }

    uint8_t byte() { return uint8_t(take(1)[0]); }

    /// Variable length: 7 bits per byte, 8 in the fourth.
    uint32_t number()
    {
        uint32_t number = 0;
        for (int i = 0; i < 3; ++i) {
            uint8_t part = byte();
            number = number << 7 | (part & 0x7F);
            // A byte below 0x80 ends the number: 0x81 0x00 gives 1 << 7 | 0 = 128.
            if (part < 0x80) return number;
        }
        return number << 8 | byte();
    }

    double real()
    {
        uint64_t bits = 0;
        for (char part : take(8)) bits = bits << 8 | uint8_t(part);
        return std::bit_cast<double>(bits);
    }

    /// The lowest bit is 1 for a new value and 0 for a reference to an earlier one.
    Value text()
    {
        uint32_t head = number();
        if (!(head & 1)) {
            const Value& text = earlier(_texts, head >> 1);
            grow(text.text().size() / kTextOfAValue);
            return text;
        }
        Value text(take(head >> 1));
        // The format gives the empty text no index; storing it would shift the later ones.
        if (!text.text().empty()) _texts.push_back(text);
        return text;
    }

    std::string key()
    {
        Value key = text();
        if (key.text().size() > kLongestKey) throw Damaged();
        return key.text();
    }

    // Reads a value that may be referenced later; `read` gets the head without its lowest bit. The
    // place in the table is taken before the contents are read, because an outer value is numbered
    // before those inside it. Until the contents are complete the place stays absent, which is how
    // a reference from inside is recognized.
    template <class Read> Value shared(Read read)
    {
        uint32_t head = number();
        if (!(head & 1)) {
            // A value that contains itself could never be freed.
            const auto& [value, size] = earlier(_values, head >> 1);
            if (value.isAbsent()) throw Damaged();
            // A list of 100 small integers counts 1 + 100 values when first read, and 101 again
            // for each reference to it.
            grow(size);
            return value;
        }
        if (++_depth > kDeepest) throw Damaged();
        size_t place = _values.size(), before = _unfolded;
        _values.emplace_back();
        Value value = read(head >> 1);
        // Goes by index, because nested values may have reallocated the table.
        _values[place] = {value, _unfolded - before};
        --_depth;
        return value;
    }

    template <class T> const T& earlier(const std::vector<T>& table, uint32_t index)
    {
        if (index >= table.size()) throw Damaged();
        return table[index];
    }

    // The members with names come first, up to an empty key, then `count` items. Without named
    // members the result is a list; otherwise it is a record, in which the items get the keys "0",
    // "1" and so on.
    Value array(uint32_t count)
    {
        Value named = Value::record();
        readDynamic(named);
        // Each item takes at least one byte, so a larger count can't be true. The reservation
        // below is capped as well, so that a count alone doesn't claim much memory.
        if (count > _rest.size()) throw Damaged();
        std::vector<Value> items;
        items.reserve(std::min(count, 1000u));
        for (uint32_t i = 0; i < count; ++i) items.push_back(value());
        if (named.empty()) return Value::list(std::move(items));
        if (count > kMostKeys) throw Damaged();
        for (uint32_t i = 0; i < count; ++i) named.set(std::to_string(i), items[i]);
        return named;
    }

    Value record(uint32_t head)
    {
        // A copy, because nested objects may reallocate the table.
        Traits traits = head & 1 ? newTraits(head >> 1) : earlier(_traits, head >> 1);
        Value record = Value::record();
        for (const std::string& name : traits.names) {
            // The names are stored once but set in each object, so long ones count each time: 40
            // bytes as 5 more values.
            grow(name.size() / kKeyOfAValue);
            record.set(name, value());
        }
        if (traits.dynamic) readDynamic(record);
        return record;
    }

    // For a head of 0b1011, shared() removes one bit and record() another, which leaves 0b10: no
    // format of its own, dynamic members, and no fixed names.
    Traits newTraits(uint32_t head)
    {
        if (head & 1) throw Damaged(); // the class has its own format
        Traits traits{.dynamic = bool(head & 2)};
        text(); // the name of the class
        // Each name takes at least one byte; checked before resize() allocates.
        if (head >> 2 > std::min(_rest.size(), kMostKeys)) throw Damaged();
        traits.names.resize(head >> 2);
        for (std::string& name : traits.names) name = key();
        _traits.push_back(traits);
        return traits;
    }

    void readDynamic(Value& record)
    {
        // An empty key ends the members.
        for (std::string name; !(name = key()).empty();) {
            record.set(name, value());
            if (size_t(record.size()) > kMostKeys) throw Damaged();
        }
    }

    std::string_view _rest;
    std::vector<Value> _texts;
    struct Known {
        Value value;
        size_t size = 0; ///< number of values, with references counted as copies
    };
    std::vector<Known> _values;
    size_t _unfolded = 0, _most; ///< values decoded so far, with references counted as copies; their limit
    std::vector<Traits> _traits;
    int _depth = 0;
};

// Writes lists and records in full each time, even if the same one occurs twice, so decoding the
// result gives separate copies. The depth limit also ends a value that contains itself.
class Encoder
{
public:
    void write(const Value& value, int depth = 0)
    {
        if (depth > kDeepest) return out.writeByte(Null);
        switch (value.kind()) {
        case Value::Kind::Boolean:
            return out.writeByte(value.toBool() ? True : False);
        case Value::Kind::Integer:
            // Integers have 29 bits, from -268435456 to 268435455; larger ones are written as
            // doubles, exact up to 2^53. The mask turns -1 into 0x1FFFFFFF.
            if (int64_t whole = value.toInt64(); whole >= -(1 << 28) && whole < 1 << 28) {
                out.writeByte(Integer);
                return number(uint32_t(whole) & 0x1FFFFFFF);
            }
            [[fallthrough]];
        case Value::Kind::Real:
            out.writeByte(Double);
            return out.writeDouble(value.toReal());
        case Value::Kind::Text:
            out.writeByte(String);
            return text(value.text());
        case Value::Kind::List:
            out.writeByte(Array);
            number(uint32_t(value.size()) << 1 | 1);
            // Ends the named members, of which a list has none.
            text("");
            for (const Value& item : value) write(item, depth + 1);
            return;
        case Value::Kind::Record:
            out.writeByte(Object);
            // All records use the same traits: no fixed members, only dynamic ones.
            number(_described ? 0b01 : 0b1011);
            // The empty class name belongs to the new traits and so follows only the first head.
            // Later records send 0b01, a new object with the traits at index 0.
            if (!std::exchange(_described, true)) text("");
            for (const std::string& key : value.keys()) {
                // An empty key would be read as the end of the record.
                if (key.empty()) continue;
                text(key);
                write(value[key], depth + 1);
            }
            return text("");
        default:
            return out.writeByte(Null);
        }
    }

    ByteStream out;

private:
    // Relies on writeByte() keeping only the low 8 bits. 300 becomes 0x82 0x2C: 300 >> 7 is 2,
    // with the mark for more, and the rest is 44. From 2097152 on there are four bytes, the last
    // with 8 bits of its own.
    void number(uint32_t value)
    {
        if (value >= 1 << 21) {
            out.writeByte(int(value >> 22 | 0x80));
            out.writeByte(int(value >> 15 | 0x80));
            out.writeByte(int(value >> 8 | 0x80));
            return out.writeByte(int(value));
        }
        if (value >= 1 << 14) out.writeByte(int(value >> 14 | 0x80));
        if (value >= 1 << 7) out.writeByte(int(value >> 7 | 0x80));
        out.writeByte(int(value & 0x7F));
    }

    void text(const std::string& text)
    {
        if (!text.empty()) {
            // The size before insertion is the index, in step with the decoder's table. The third
            // new text gets index 2 and is written as 4 when it comes again. Keys and values share
            // the table.
            auto [entry, fresh] = _texts.try_emplace(text, uint32_t(_texts.size()));
            if (!fresh) return number(entry->second << 1);
        }
        number(uint32_t(text.size()) << 1 | 1);
        out.writeBytes(text);
    }

    std::unordered_map<std::string, uint32_t> _texts;
    bool _described = false;
};

} // namespace

std::optional<Value> decodeAmf(std::string_view bytes)
{
    try {
        return Decoder(bytes).value();
    } catch (Damaged) {
        return {};
    }
}

std::string encodeAmf(const Value& value)
{
    Encoder encoder;
    encoder.write(value);
    return encoder.out.bytes();
}
