#pragma once

#include "platform/base/Value.h"

#include <filesystem>
#include <optional>

/// Bytes of a file or a message.
using Bytes = std::string;

/// The two places a name can lie in: the override folder of the writable storage first, then the package.
namespace Files
{

/// Where this run keeps things; set once at start.
void setRoots(std::filesystem::path package, std::filesystem::path storage);
const std::filesystem::path& package();
const std::filesystem::path& storage();

constexpr std::string_view kOverride = "RES_UPDATE/";
/// Nothing is read from the override folder while it is closed.
void closeOverride(bool closed);

/// Whether a name stays inside its root: no absolute path, no "..", no backslash, no drive letter.
bool isInside(std::string_view path);
/// The file behind a package name: the override copy when there is one, else the packaged one; empty when the name
/// leaves its root or no such file exists. `onlyDynamic` names the override copy even when it is missing, "" its
/// folder.
std::filesystem::path resolvePath(std::string_view path, bool onlyDynamic = false);
/// The same for a name inside the storage, for readers and writers; empty when the name leaves it.
std::filesystem::path storagePath(std::string_view path);
/// For whoever cannot make anything of a file. True when it came from the override folder: from now on the packaged
/// copy serves, and is worth another try.
bool refuse(std::string_view path);

/// Reads a whole package file beside the frames: exactly one call, never inside this one; none when it failed.
void read(Object* owner, std::string path, std::function<void(std::optional<Bytes>)> done);
/// At once, for what belongs to the program itself: descriptions, settings, the start picture.
std::optional<Bytes> readNow(std::string_view path);
std::optional<Bytes> readPackagedNow(std::string_view path);

// On real paths, as resolvePath and storagePath give them; all report failure.
std::optional<Bytes> load(const std::filesystem::path& file);
/// Written aside, then moved over the file: never half a file under its final name.
bool save(const std::filesystem::path& file, std::string_view bytes);
bool append(const std::filesystem::path& file, std::string_view bytes);
bool move(const std::filesystem::path& from, const std::filesystem::path& to);
int64_t size(const std::filesystem::path& file); ///< -1 when there is none
void remove(Object* owner, std::filesystem::path fileOrFolder, std::function<void(bool)> done);

/// Unpacks beside the frames: members written aside and moved when whole; one that leaves the folder, or a link, fails
/// all.
void unzip(Object* owner, std::filesystem::path archive, std::filesystem::path folder, std::function<void(bool)> done);

} // namespace Files

/// zlib data, or none when it is damaged or longer than the limit.
std::optional<Bytes> inflate(std::string_view bytes, size_t limit = 512 << 20);
Bytes deflate(std::string_view bytes);
