#include "Atlas.h"
#include "Blocks.h"

#include <fstream>
#include <glib.h>
#include <unistd.h>
#include <zstd.h>

namespace fs = std::filesystem;

namespace
{

// Half the size, each pixel the mean of four.
Canvas halved(const Canvas& canvas)
{
    Canvas half(canvas.width() / 2, canvas.height() / 2);
    cairo_surface_flush(canvas);
    int stride = cairo_image_surface_get_stride(canvas);
    for (int y = 0; y < half.height(); ++y) {
        const uint8_t* from = cairo_image_surface_get_data(canvas) + 2 * y * stride;
        uint8_t* to = cairo_image_surface_get_data(half) + y * cairo_image_surface_get_stride(half);
        for (int x = 0; x < half.width(); ++x, from += 8)
            for (int i = 0; i < 4; ++i) {
                int below = i + stride;
                *to++ = uint8_t((from[i] + from[i + 4] + from[below] + from[below + 4] + 2) / 4);
            }
    }
    cairo_surface_mark_dirty(half);
    return half;
}

// Makes a KTX file and compresses it. The window covers the whole file, because repeated blocks are far apart.
std::string textureFile(const Canvas& canvas, int block, int density)
{
    const std::string blocks = compressBlocks(canvas, block);
    constexpr uint8_t kMark[12] = {0xAB, 'K', 'T', 'X', ' ', '1', '1', 0xBB, '\r', '\n', 0x1A, '\n'};
    constexpr uint32_t kRgba = 0x1908;
    uint32_t format = block == 4 ? 0x93B0 : block == 5 ? 0x93B2 : block == 6 ? 0x93B4 : 0x93B7;
    const uint32_t header[] = {0x04030201,
                               0,
                               1,
                               0,
                               format,
                               kRgba,
                               uint32_t(canvas.width()),
                               uint32_t(canvas.height()),
                               uint32_t(density),
                               0,
                               1,
                               1,
                               0,
                               uint32_t(blocks.size())};
    std::string file(reinterpret_cast<const char*>(kMark), sizeof kMark);
    file.append(reinterpret_cast<const char*>(header), sizeof header) += blocks;
    ZSTD_CCtx* packer = ZSTD_createCCtx();
    ZSTD_CCtx_setParameter(packer, ZSTD_c_compressionLevel, 9);
    ZSTD_CCtx_setParameter(packer, ZSTD_c_windowLog, 25);
    ZSTD_CCtx_setParameter(packer, ZSTD_c_checksumFlag, 1);
    std::string packed(ZSTD_compressBound(file.size()), 0);
    size_t size = ZSTD_compress2(packer, packed.data(), packed.size(), file.data(), file.size());
    ZSTD_freeCCtx(packer);
    if (ZSTD_isError(size)) throw std::runtime_error(ZSTD_getErrorName(size));
    packed.resize(size);
    return packed;
}

// Puts bytes into a Zstandard frame that decoders skip.
std::string skipped(const std::string& copy)
{
    const uint32_t head[] = {ZSTD_MAGIC_SKIPPABLE_START, uint32_t(copy.size())};
    return std::string(reinterpret_cast<const char*>(head), sizeof head) + copy;
}

fs::path cacheFile(const Canvas& canvas, int block, int density)
{
    cairo_surface_flush(canvas);
    GChecksum* sum = g_checksum_new(G_CHECKSUM_SHA256);
    std::string head = fmt::format("{} {} {} {} {}", canvas.width(), canvas.height(), block, density, kBlocksVersion);
    g_checksum_update(sum, reinterpret_cast<const guchar*>(head.data()), gssize(head.size()));
    g_checksum_update(sum, cairo_image_surface_get_data(canvas),
                      gssize(cairo_image_surface_get_stride(canvas)) * canvas.height());
    fs::path file = fs::path(g_get_user_cache_dir()) / "kestor-package" / g_checksum_get_string(sum);
    g_checksum_free(sum);
    return file;
}

// Several builds may use the cache at the same time. Each file is written aside and then renamed, so it is complete or
// missing. A file that is removed while it is read can still be read to its end.
std::string cachedTexture(const fs::path& file)
{
    std::ifstream in(file, std::ios::binary);
    std::error_code missing;
    fs::last_write_time(file, fs::file_time_type::clock::now(), missing); // marks its last use
    return {std::istreambuf_iterator<char>(in), {}};
}

void cacheTexture(const fs::path& file, const std::string& bytes)
{
    fs::path aside = fmt::format("{}.{}", file.string(), getpid());
    writeFile(aside, bytes);
    fs::rename(aside, file);
    auto monthAgo = fs::file_time_type::clock::now() - std::chrono::days(30);
    for (const fs::directory_entry& old : fs::directory_iterator(file.parent_path()))
        if (std::error_code gone; old.last_write_time(gone) < monthAgo) fs::remove(old, gone);
}

} // namespace

std::string encodeTexture(const Canvas& canvas, int block, int density)
{
    fs::path cached = cacheFile(canvas, block, density);
    if (std::string file = cachedTexture(cached); !file.empty()) return file;
    std::string file = textureFile(canvas, block, density);
    if (density == 2) file += skipped(textureFile(halved(canvas), block, 1)); // half the size, for small screens
    try {
        cacheTexture(cached, file);
    } catch (const std::exception&) { // the cache can't be written: the next build compresses it again
    }
    return file;
}
