#pragma once

#include "platform/base/Value.h"

#include <filesystem>
#include <optional>

/// Bytes of a file or a message.
using Bytes = std::string;

/// Files of the game. A name is looked up first in the override folder of the writable storage, then in the package.
namespace Files
{

/// Sets the folders of package and storage; called once at the start.
void setRoots(std::filesystem::path package, std::filesystem::path storage);
const std::filesystem::path& package();
const std::filesystem::path& storage();

constexpr std::string_view kOverride = "RES_UPDATE/";
/// While the override folder is closed, nothing is read from it.
void closeOverride(bool closed);

/// Whether a name stays inside its root: no absolute path, no "..", no backslash, no drive letter.
bool isInside(std::string_view path);
/// Returns the path of a file: the copy in the override folder if there is one, else the one in the package. Empty if
/// the name leaves its root or there is no such file.
std::filesystem::path resolvePath(std::string_view path);
/// In front of a name: the file in the package, even if there is a copy in the override folder.
constexpr std::string_view kPackaged = "package:";
/// Returns the path in the override folder, even if no file is there; "" gives the folder itself. Empty if the name
/// leaves it.
std::filesystem::path overridePath(std::string_view path);
/// Returns the path of a file in the storage, for reading or writing; empty if the name leaves the storage.
std::filesystem::path storagePath(std::string_view path);
/// Reports a damaged file. True if it came from the override folder: from now on the packaged copy is used, and the
/// caller should load it.
bool reportDamaged(std::string_view path);
bool isRefused(std::string_view path); ///< that has returned true for this name

/// Reads a whole file on a worker thread. `done` is called once, never before read() returns, and without bytes if
/// reading failed.
void read(Object* owner, std::string path, std::function<void(std::optional<Bytes>)> done);
/// Reads a file at once; for small files of the program itself, such as settings and embedded pictures.
std::optional<Bytes> readNow(std::string_view path);
std::optional<Bytes> readPackagedNow(std::string_view path);

// These take real paths, as returned by the functions above, and report failure.
std::optional<Bytes> load(const std::filesystem::path& file);
/// Writes a temporary file and moves it, so that there is never an incomplete file under the final name.
bool save(const std::filesystem::path& file, std::string_view bytes);
bool append(const std::filesystem::path& file, std::string_view bytes);
/// First waits until the data is on the disk, which can take 100 ms on a phone.
bool move(const std::filesystem::path& from, const std::filesystem::path& to);
int64_t size(const std::filesystem::path& file); ///< -1 if there is no such file
void remove(Object* owner, std::filesystem::path fileOrFolder, std::function<void(bool)> done);

/// Unpacks an archive on a worker thread. Each file is written under a temporary name and renamed when it is complete.
/// Fails if an entry is a link or would leave the folder.
void unzip(Object* owner, std::filesystem::path archive, std::filesystem::path folder, std::function<void(bool)> done);

} // namespace Files

/// Decompresses zlib data; empty if it is damaged or longer than the limit.
std::optional<Bytes> inflate(std::string_view bytes, size_t limit = 512 << 20);
Bytes deflate(std::string_view bytes);
