#include "platform/io/Store.h"

#include "platform/io/Files.h"
#include "platform/io/Xml.h"

Store::Store(std::filesystem::path file) : _file(std::move(file))
{
    if (auto bytes = Files::load(_file)) _data = parseJson(*bytes);
    if (!_data.isRecord()) _data = Value::record();
}

std::filesystem::path Store::fileOf(std::string_view name)
{
    return Files::storagePath("stores/" + std::string(name) + ".json");
}

Value Store::get(std::string_view key) const { return _data[key]; }

void Store::set(std::string_view key, Value value)
{
    _data.set(key, std::move(value));
    flush();
}

void Store::remove(std::string_view key)
{
    _data.remove(key);
    flush();
}

void Store::clear()
{
    _data.clear();
    flush();
}

bool Store::flush() { return Files::save(_file, toJson(_data, true)); }
