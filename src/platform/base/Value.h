#pragma once

#include "platform/base/Object.h"

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

/// What servers, databases, stores and layouts speak: absent, boolean, integer, real, text, list, record, or an object.
/// Lists and records are shared: a copy of the value is the same list, and writing into it leaves the value as it is.
class Value
{
public:
    enum class Kind : uint8_t { Absent, Boolean, Integer, Real, Text, List, Record, Object };
    using Pair = std::pair<std::string_view, Value>;

    Value() = default;
    Value(bool flag) : _kind(Kind::Boolean) { _data.flag = flag; }
    Value(int number) : Value(int64_t(number)) {}
    Value(unsigned number) : Value(int64_t(number)) {}
    Value(int64_t number) : _kind(Kind::Integer) { _data.integer = number; }
    Value(double number) : _kind(Kind::Real) { _data.real = number; }
    Value(std::string text);
    Value(std::string_view text) : Value(std::string(text)) {}
    Value(const char* text) : Value(std::string(text)) {}
    Value(::Object* object);
    template <class T> Value(const Ref<T>& object) : Value(static_cast<::Object*>(object.get())) {}
    Value(const Value& other) : _data(other._data), _kind(other._kind) { keep(); }
    Value(Value&& other) noexcept : _data(other._data), _kind(std::exchange(other._kind, Kind::Absent)) {}
    ~Value() { drop(); }
    Value& operator=(Value other) noexcept
    {
        std::swap(_data, other._data);
        std::swap(_kind, other._kind);
        return *this;
    }

    static Value list(std::initializer_list<Value> items = {});
    static Value list(std::vector<Value> items);
    static Value record(std::initializer_list<Pair> pairs = {});
    /// A record that finds its keys regardless of case, as database rows do.
    static Value row();

    Kind kind() const { return _kind; }
    bool isAbsent() const { return _kind == Kind::Absent; }
    bool isNumber() const { return _kind == Kind::Integer || _kind == Kind::Real; }
    bool isText() const { return _kind == Kind::Text; }
    bool isList() const { return _kind == Kind::List; }
    bool isRecord() const { return _kind == Kind::Record; }

    /// 32 bits, toward zero; 0 for what is no number.
    int toInt() const;
    int64_t toInt64() const;
    double toReal() const;
    bool toBool() const;
    std::string toText() const;
    /// The text itself without a copy; empty for everything but texts.
    const std::string& text() const;
    /// Whether it is a number or a text that is a number as a whole.
    bool asNumber(double& number) const;
    template <class T = ::Object> T* object() const
    {
        return _kind == Kind::Object ? dynamic_cast<T*>(objectPointer()) : nullptr;
    }

    /// The same list, record or object; equal scalars. A text that is a number equals that number.
    bool operator==(const Value& other) const;
    /// Equal all the way down, for tests.
    bool equals(const Value& other) const;

    // Records
    const Value& operator[](std::string_view key) const;
    const Value& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    bool has(std::string_view key) const;
    void set(std::string_view key, Value value) const;
    void remove(std::string_view key) const;
    std::vector<std::string> keys() const;
    /// A new record with the same entries.
    Value copy() const;
    /// Writes all entries of another record into this one.
    void merge(const Value& other) const;

    // Lists (size also counts the entries of a record)
    int size() const;
    bool empty() const { return size() == 0; }
    const Value& operator[](int index) const;
    const Value& back() const { return (*this)[size() - 1]; }
    void set(int index, Value value) const;
    void push(Value value) const;
    void insert(int index, Value value) const;
    void removeAt(int index) const;
    int indexOf(const Value& value) const;
    void clear() const;
    void reverse() const;
    /// Stable; the comparison may be inconsistent.
    void sort(const std::function<bool(const Value&, const Value&)>& less) const;
    void sortByNumber(std::string_view key, bool descending = false) const;
    void sortByText(std::string_view key, bool descending = false) const;
    std::string join(std::string_view separator) const;

    /// Walks a list that may change meanwhile.
    class Iterator
    {
    public:
        Iterator(const Value* list, int index) : _list(list), _index(index) {}
        Value operator*() const { return (*_list)[_index]; }
        Iterator& operator++() { return ++_index, *this; }
        bool operator!=(const Iterator&) const { return _index < _list->size(); }

    private:
        const Value* _list;
        int _index;
    };
    Iterator begin() const { return {this, _kind == Kind::List ? 0 : size()}; }
    Iterator end() const { return {this, 0}; }

private:
    struct Shared;
    struct Text;
    struct List;
    struct Record;
    union Data {
        bool flag;
        int64_t integer;
        double real;
        Shared* shared;
        ::Object* object;
    };

    void keep() const;
    void drop();
    ::Object* objectPointer() const { return _data.object; }

    Data _data{.integer = 0};
    Kind _kind = Kind::Absent;
};

/// The number that a text is as a whole, blanks around it allowed; also "0x" and hexadecimal digits.
bool parseNumber(std::string_view text, double& number);
/// The leading whole number of a text such as "12%"; 0 when there is none.
int leadingInt(std::string_view text);
std::vector<std::string> split(std::string_view text, std::string_view separator);
std::string replaceAll(std::string text, std::string_view what, std::string_view with);
