/*
 * Holds a record in memory and writes all of it as JSON on each flush, at once or through a single
 * writer task shared by the background stores. These leave their newest text in a map by path, so
 * several changes made before a file's turn cost one write.
 */
#include "platform/io/Store.h"

#include "platform/io/Files.h"
#include "platform/io/Json.h"

#include <future>
#include <map>
#include <mutex>

static std::mutex mutex;
static std::map<std::filesystem::path, std::string> waiting; ///< the newest contents of files that must be written
static bool isWriting = false;
// Declared last and so destroyed first, while the mutex and the map that the task uses still
// exist.
static std::future<void> writer; ///< the program's end waits for it

static void writeAll()
{
    for (std::unique_lock lock(mutex);; lock.lock()) {
        // Changed under the lock that guards the map, so flush() either leaves its text to this
        // task or starts a new one.
        isWriting = !waiting.empty();
        if (!isWriting) return;
        auto next = waiting.extract(waiting.begin());
        lock.unlock();
        Files::save(next.key(), next.mapped());
    }
}

Store::Store(std::filesystem::path file, bool inBackground) : _file(std::move(file)), _inBackground(inBackground)
{
    // Otherwise a write still under way could leave older contents to be loaded here.
    waitForWrites();
    if (auto bytes = Files::load(_file)) _data = parseJson(*bytes);
    if (!_data.isRecord()) _data = Value::record();
}

void Store::waitForWrites()
{
    if (writer.valid()) writer.wait();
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

void Store::flush()
{
    std::string text = toJson(_data, true);
    if (!_inBackground) return void(Files::save(_file, text));
    std::lock_guard lock(mutex);
    waiting[_file] = std::move(text);
    if (isWriting) return;
    // The caller holds the lock, so the new task can't look at the flag before it is set below.
    writer = std::async(std::launch::async, writeAll);
    isWriting = true;
}
