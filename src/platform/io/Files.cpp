/*
 * Finds, reads and writes files below two roots, the package and the storage folder, and packs and
 * unpacks data. A relative name is checked by isInside() and resolved to the copy in the override
 * folder or to the packaged one; an empty path means that there is none. Whole files are written
 * under a temporary name and then renamed by move(). The roots, the closed flag and the refused
 * names are shared without a lock, so the work started here gets finished paths.
 */
#include "platform/io/Files.h"

#include "platform/base/Log.h"
#include "platform/time/Loop.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <fstream>
#include <set>
#include <sys/stat.h>
#include <unistd.h>
#include <zip.h>
#include <zlib.h>

namespace fs = std::filesystem;

namespace
{

fs::path packageRoot = "package", storageRoot = "storage";
bool overrideClosed = false;
std::set<std::string, std::less<>> refused; ///< names whose copy in the override folder is damaged

bool isFile(const fs::path& path)
{
    std::error_code error;
    return fs::is_regular_file(path, error);
}

fs::path packagedPath(std::string_view path)
{
    fs::path file = packageRoot / path;
    return Files::isInside(path) && isFile(file) ? file : fs::path();
}

/// The temporary name of a file while it is being written; different in each process.
fs::path aside(fs::path file) { return file += fmt::format(".part{}", getpid()); }

struct Archive {
    explicit Archive(const fs::path& file) : zip(zip_open(file.c_str(), ZIP_RDONLY, nullptr)) {}
    ~Archive()
    {
        if (zip) zip_discard(zip);
    }
    zip_t* zip;
};

bool isLink(zip_t* zip, zip_uint64_t index)
{
    zip_uint8_t system = 0;
    zip_uint32_t attributes = 0;
    zip_file_get_external_attributes(zip, index, 0, &system, &attributes);
    // The upper 16 bits hold the Unix mode: 0xA1FF0000 gives 0xA1FF, octal 120777, which is a
    // link.
    return system == ZIP_OPSYS_UNIX && S_ISLNK(attributes >> 16);
}

/// Checks the declared sizes of an archive's files: together they must fit on the device, and must not be more than 100
/// times as large as the archive, which our files never are.
bool isUsual(zip_t* zip, uint64_t packed, const fs::path& folder)
{
    constexpr uint64_t kSlack = 16 << 20, kMostGrowth = 100;
    std::error_code error;
    fs::create_directories(folder, error);
    uint64_t room = fs::space(folder, error).available, most = packed * kMostGrowth + kSlack;
    // Keeps 16 MiB free without wrapping below zero: with 50 MiB available at most 34 MiB may be
    // unpacked, with 10 MiB nothing. For an archive of 1 MiB the other bound is 116 MiB.
    if (!error) most = std::min(most, room - std::min(room, kSlack));
    uint64_t sum = 0;
    for (zip_int64_t i = 0; i < zip_get_num_entries(zip, 0); ++i) {
        zip_stat_t member;
        if (zip_stat_index(zip, zip_uint64_t(i), 0, &member) != 0 || !(member.valid & ZIP_STAT_SIZE)) return false;
        // sum never exceeds most, so this subtraction can't wrap, while sum + member.size could
        // overflow for a huge declared size.
        if (member.size > most - sum) return false;
        sum += member.size;
    }
    return true;
}

bool extract(zip_t* zip, zip_uint64_t index, const fs::path& target)
{
    zip_stat_t said;
    if (zip_stat_index(zip, index, 0, &said) != 0) return false;
    std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> member(zip_fopen_index(zip, index, 0), zip_fclose);
    std::error_code error;
    fs::create_directories(target.parent_path(), error);
    std::ofstream out(aside(target), std::ios::binary);
    if (!member || !out) return false;
    std::vector<char> block(1 << 18);
    zip_int64_t count;
    uint64_t size = 0;
    // isUsual() judged only the declared size, so the loop stops as soon as the data grows past
    // it. count is then still positive, which makes the extraction fail below.
    while ((count = zip_fread(member.get(), block.data(), block.size())) > 0 && (size += uint64_t(count)) <= said.size)
        out.write(block.data(), count);
    out.close();
    if (count == 0 && out && Files::move(aside(target), target)) return true;
    fs::remove(aside(target), error);
    return false;
}

bool unpack(const fs::path& file, const fs::path& folder)
{
    Archive archive(file);
    if (!archive.zip) return false;
    zip_int64_t count = zip_get_num_entries(archive.zip, 0);
    // All names are checked before the first file is written, so one bad name refuses the whole
    // archive. If a member fails later, those already extracted stay.
    for (zip_int64_t i = 0; i < count; ++i) {
        const char* name = zip_get_name(archive.zip, i, 0);
        if (!name || !*name || !Files::isInside(name) || isLink(archive.zip, i)) return false;
    }
    if (!isUsual(archive.zip, uint64_t(std::max<int64_t>(Files::size(file), 0)), folder)) return false;
    std::error_code error;
    for (zip_int64_t i = 0; i < count; ++i) {
        std::string_view name = zip_get_name(archive.zip, i, 0);
        if (name.ends_with('/'))
            fs::create_directories(folder / name, error);
        else if (!extract(archive.zip, i, folder / name))
            return false;
    }
    return !error;
}

} // namespace

void Files::setRoots(fs::path package, fs::path storage)
{
    packageRoot = std::move(package);
    storageRoot = std::move(storage);
    // The refused names belonged to the former storage folder.
    refused.clear();
}

const fs::path& Files::package() { return packageRoot; }
const fs::path& Files::storage() { return storageRoot; }
void Files::closeOverride(bool closed) { overrideClosed = closed; }

bool Files::isInside(std::string_view path)
{
    // The length 3 includes the zero character; without it the set would end before that.
    if (path.starts_with('/') || path.find_first_of(std::string_view("\\:\0", 3)) != path.npos) return false;
    // Only a whole part ".." is refused, so "a..b/c" passes. An empty path passes as well, which
    // is why unpack() tests for it itself.
    for (const std::string& part : split(path, "/"))
        if (part == "..") return false;
    return true;
}

// The override copy wins unless overrides are closed or the name is refused. For a path that isn't
// inside, both candidates are empty.
fs::path Files::resolvePath(std::string_view path)
{
    if (path.starts_with(kPackaged)) return packagedPath(path.substr(kPackaged.size()));
    fs::path updated = overridePath(path);
    return !overrideClosed && isFile(updated) && !refused.contains(path) ? updated : packagedPath(path);
}

fs::path Files::overridePath(std::string_view path)
{
    return isInside(path) ? storageRoot / kOverride / path : fs::path();
}

// True means that the override copy was in use and is now passed over, so the caller can resolve
// the name again and get the packaged copy, if there is one. After false a second try would change
// nothing.
bool Files::reportDamaged(std::string_view path)
{
    fs::path used = resolvePath(path);
    if (used.empty() || used != overridePath(path)) return false;
    refused.emplace(path);
    logLine("damaged, the packaged copy serves: " + used.string());
    return true;
}

bool Files::isRefused(std::string_view path) { return refused.contains(path); }

fs::path Files::storagePath(std::string_view path) { return isInside(path) ? storageRoot / path : fs::path(); }

void Files::read(Object* owner, std::string path, std::function<void(std::optional<Bytes>)> done)
{
    // Resolved before the work starts, since `refused` has no lock. For a missing file load() gets
    // the empty path and returns no value.
    fs::path file = resolvePath(path);
    if (file.empty()) logOnce("missing file: " + path);
    Loop::work(
        owner, [file = std::move(file)] { return load(file); }, std::move(done));
}

std::optional<Bytes> Files::readNow(std::string_view path) { return load(resolvePath(path)); }
std::optional<Bytes> Files::readPackagedNow(std::string_view path) { return load(packagedPath(path)); }

std::optional<Bytes> Files::load(const fs::path& file)
{
    if (!isFile(file)) return {}; // opening a pipe would block
    std::ifstream in(file, std::ios::binary | std::ios::ate);
    if (!in) return {};
    // The stream was opened at its end, so tellg() is the size. An empty file gives empty bytes,
    // which differs from no value.
    Bytes bytes(size_t(in.tellg()), 0);
    in.seekg(0);
    if (!in.read(bytes.data(), std::streamsize(bytes.size()))) return {};
    return bytes;
}

static bool write(const fs::path& file, std::string_view bytes, std::ios::openmode mode)
{
    if (file.empty()) return false;
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    std::ofstream out(file, std::ios::binary | mode);
    // If the file couldn't be opened, this does nothing and the stream stays failed, so one test
    // after close() covers every step.
    out.write(bytes.data(), std::streamsize(bytes.size()));
    out.close();
    return bool(out);
}

bool Files::save(const fs::path& file, std::string_view bytes)
{
    // The target is replaced only once the new content is complete; after a failure the old file
    // is still there.
    if (!file.empty() && write(aside(file), bytes, std::ios::trunc) && move(aside(file), file)) return true;
    std::error_code error;
    fs::remove(aside(file), error);
    logLine("cannot write " + file.string());
    return false;
}

bool Files::append(const fs::path& file, std::string_view bytes) { return write(file, bytes, std::ios::app); }

bool Files::move(const fs::path& from, const fs::path& to)
{
    if (from.empty() || to.empty()) return false;
    // Without this, a loss of power leaves an empty file under the new name on some file systems. Others only report
    // here that the disk is full.
    if (int file = open(from.c_str(), O_RDONLY | O_CLOEXEC); file >= 0) {
        bool isStored = fsync(file) == 0 || errno == EINVAL; // EINVAL: this file system has no fsync
        close(file);
        if (!isStored) return false;
    }
    std::error_code error;
    fs::create_directories(to.parent_path(), error);
    fs::rename(from, to, error);
    return !error;
}

int64_t Files::size(const fs::path& file)
{
    std::error_code error;
    auto size = fs::file_size(file, error);
    return error ? -1 : int64_t(size);
}

void Files::remove(Object* owner, fs::path fileOrFolder, std::function<void(bool)> done)
{
    Loop::workUnordered(
        owner,
        [path = std::move(fileOrFolder)] {
            std::error_code error;
            fs::remove_all(path, error);
            // A path that doesn't exist counts as removed; an empty one is a failure.
            return !path.empty() && !error;
        },
        std::move(done));
}

void Files::unzip(Object* owner, fs::path archive, fs::path folder, std::function<void(bool)> done)
{
    Loop::workUnordered(
        owner, [=] { return !folder.empty() && unpack(archive, folder); }, std::move(done));
}

std::optional<Bytes> inflate(std::string_view bytes, size_t limit)
{
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) return {};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    Bytes out;
    int result = Z_OK;
    while (result == Z_OK && out.size() < limit) {
        size_t had = out.size();
        // The buffer at least doubles each round: 100 bytes of input start with 464 and go on with
        // 928 and 1856, cut to `limit`.
        out.resize(std::min(limit, std::max<size_t>(had * 2, bytes.size() * 4 + 64)));
        stream.next_out = reinterpret_cast<Bytef*>(out.data() + had);
        stream.avail_out = uInt(out.size() - had);
        result = inflate(&stream, Z_NO_FLUSH);
        out.resize(out.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    // Also covers input that breaks off and output that reaches `limit` before the stream has
    // ended.
    if (result != Z_STREAM_END) return {};
    return out;
}

Bytes deflate(std::string_view bytes)
{
    uLongf size = compressBound(uLong(bytes.size()));
    Bytes out(size, 0);
    // compressBound() gives the worst case, so the output fits; compress() then sets `size` to the
    // length really used.
    compress(reinterpret_cast<Bytef*>(out.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()),
             uLong(bytes.size()));
    out.resize(size);
    return out;
}
