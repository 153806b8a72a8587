#pragma once

#include "platform/base/Object.h"

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

/// A value of any type, as it comes from servers, databases, stores and layouts: absent, boolean, integer, real, text,
/// list, record or object. Lists and records are shared: a copy of the Value refers to the same list, and even a const
/// Value can change the list's contents.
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
    /// A record whose keys ignore case, as in database rows.
    static Value row();

    Kind kind() const { return _kind; }
    bool isAbsent() const { return _kind == Kind::Absent; }
    bool isNumber() const { return _kind == Kind::Integer || _kind == Kind::Real; }
    bool isText() const { return _kind == Kind::Text; }
    bool isList() const { return _kind == Kind::List; }
    bool isRecord() const { return _kind == Kind::Record; }

    /// Rounded toward zero and limited to 32 bits; 0 if the value isn't a number.
    int toInt() const;
    int64_t toInt64() const;
    double toReal() const;
    bool toBool() const;
    std::string toText() const;
    /// The text without a copy; empty if the value isn't a text.
    const std::string& text() const;
    /// True if the value is a number, or a text that contains nothing but a number.
    bool asNumber(double& number) const;
    template <class T = ::Object> T* object() const
    {
        return _kind == Kind::Object ? dynamic_cast<T*>(objectPointer()) : nullptr;
    }

    /// Compares lists, records and objects by identity, all else by value. A text that contains a number equals that
    /// number.
    bool operator==(const Value& other) const;
    /// Compares the contents of lists and records, too; for tests.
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
    /// Stable, and safe even if `less` is inconsistent.
    void sort(const std::function<bool(const Value&, const Value&)>& less) const;
    void sortByNumber(std::string_view key, bool descending = false) const;
    void sortByText(std::string_view key, bool descending = false) const;
    std::string join(std::string_view separator) const;

    /// Iterates over a list, which may change during the loop.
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

/// Reads a text that contains nothing but a number, decimal or "0x" and hexadecimal digits. Spaces around it are
/// allowed. False if it isn't a number.
bool parseNumber(std::string_view text, double& number);
/// The leading whole number of a text such as "12%"; 0 when there is none.
int leadingInt(std::string_view text);
std::vector<std::string> split(std::string_view text, std::string_view separator);
std::string replaceAll(std::string text, std::string_view what, std::string_view with);
