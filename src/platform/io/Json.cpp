/*
 * Converts between JSON text and Value trees. Parsing lets the SAX reader of nlohmann call a
 * builder, which keeps a stack of the open containers and needs no library tree. Writing goes the
 * other way through an ordered library tree, which keeps the members in the order of keys(), and
 * then dumps it.
 */
#include "platform/io/Json.h"

#include <nlohmann/json.hpp>

using Json = nlohmann::ordered_json;

// Bounds the stack of open containers when reading and the recursion of toTree() when writing.
static constexpr size_t kDeepest = 200;

namespace
{

/// Builds values while the text is read.
struct Builder {
    bool null() { return add({}); }
    bool boolean(bool flag) { return add(flag); }
    bool number_integer(int64_t number) { return add(number); }
    // Integers of a Value are signed, so a number above 9223372036854775807 becomes a double and
    // may lose its last digits.
    bool number_unsigned(uint64_t number) { return number > INT64_MAX ? add(double(number)) : add(int64_t(number)); }
    bool number_float(double number, const std::string&) { return add(number); }
    bool string(std::string& text) { return add(std::move(text)); }
    bool binary(Json::binary_t&) { return false; }
    bool start_object(size_t) { return open(Value::record()); }
    bool start_array(size_t) { return open(Value::list()); }
    bool key(std::string& name) { return _open.back().key = std::move(name), true; }
    bool end_object() { return _open.pop_back(), true; }
    bool end_array() { return _open.pop_back(), true; }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception&) { return false; }

    Value root;

private:
    struct Level {
        Value value;
        std::string key;
    };

    // Puts the still empty container into its parent and keeps a second handle on the stack.
    // Members added later show up in the tree only because copies of a list or record share their
    // contents. Returning false at the 200th open level stops the reader.
    bool open(Value value)
    {
        add(value);
        _open.push_back({std::move(value), {}});
        return _open.size() < kDeepest;
    }
    bool add(Value value)
    {
        if (_open.empty())
            root = std::move(value);
        else if (Level& level = _open.back(); level.value.isList())
            level.value.push(std::move(value));
        else
            level.value.set(level.key, std::move(value));
        return true;
    }

    std::vector<Level> _open;
};

Json toTree(const Value& value, size_t depth)
{
    Json tree;
    // Still null here, so whatever lies at depth 200 or below is written as null.
    if (depth == kDeepest) return tree;
    switch (value.kind()) {
    case Value::Kind::Boolean:
        return value.toBool();
    case Value::Kind::Integer:
        return value.toInt64();
    case Value::Kind::Real:
        return value.toReal();
    case Value::Kind::Text:
        return value.text();
    case Value::Kind::List:
        tree = Json::array();
        for (const Value& item : value) tree.push_back(toTree(item, depth + 1));
        return tree;
    case Value::Kind::Record:
        tree = Json::object();
        for (const std::string& key : value.keys()) tree[key] = toTree(value[key], depth + 1);
        return tree;
    default:
        return tree;
    }
}

} // namespace

Value parseJson(std::string_view text)
{
    Builder builder;
    return Json::sax_parse(text, &builder) ? builder.root : Value();
}

std::string toJson(const Value& value, bool readable)
{
    // Invalid UTF-8 is replaced, since dump() would otherwise throw; an indent of -1 puts
    // everything on one line.
    return toTree(value, 0).dump(readable ? 2 : -1, ' ', false, Json::error_handler_t::replace);
}
