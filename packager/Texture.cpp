#include "Atlas.h"

#include <algorithm>
#include <astcenc.h>
#include <atomic>
#include <fstream>
#include <glib.h>
#include <thread>
#include <unistd.h>
#include <zlib.h>

namespace fs = std::filesystem;

namespace
{

constexpr float kQuality = 10; // fast, and no worse to the eye at 4 x 4

struct Pixels {
    int width, height;
    std::vector<uint8_t> bytes; // red, green, blue, alpha; not multiplied
};

Pixels straight(const Canvas& canvas)
{
    cairo_surface_flush(canvas);
    Pixels result{canvas.width(), canvas.height(), {}};
    result.bytes.resize(size_t(result.width) * result.height * 4);
    uint8_t* out = result.bytes.data();
    for (int y = 0; y < result.height; ++y) {
        const uint8_t* in = cairo_image_surface_get_data(canvas) + y * cairo_image_surface_get_stride(canvas);
        for (int x = 0; x < result.width; ++x, in += 4, out += 4) {
            int a = in[3];
            out[3] = uint8_t(a);
            for (int i = 0; a && i < 3; ++i) out[i] = uint8_t(std::min(255, (in[2 - i] * 255 + a / 2) / a));
        }
    }
    return result;
}

// Clear pixels beside a shape take its colour: filtering mixes colours before it looks at the alpha.
void spreadColours(Pixels& pixels)
{
    int w = pixels.width, h = pixels.height;
    std::vector<uint8_t> known(size_t(w) * h);
    for (size_t i = 0; i < known.size(); ++i) known[i] = pixels.bytes[i * 4 + 3] > 0;
    for (int pass = 1; pass <= 4; ++pass)
        for (int y = 0; y < h; ++y)
            for (int x = 0; x < w; ++x) {
                size_t at = size_t(y) * w + x;
                if (known[at]) continue;
                int sum[3] = {}, count = 0;
                auto take = [&](bool inside, size_t from) {
                    if (!inside || !known[from] || known[from] > pass) return;
                    for (int i = 0; i < 3; ++i) sum[i] += pixels.bytes[from * 4 + i];
                    ++count;
                };
                take(x > 0, at - 1), take(x + 1 < w, at + 1), take(y > 0, at - w), take(y + 1 < h, at + w);
                if (!count) continue;
                for (int i = 0; i < 3; ++i) pixels.bytes[at * 4 + i] = uint8_t(sum[i] / count);
                known[at] = uint8_t(pass + 1);
            }
}

std::string compress(Pixels& pixels, int block)
{
    astcenc_config config;
    unsigned size = unsigned(block);
    if (astcenc_config_init(ASTCENC_PRF_LDR, size, size, 1, kQuality, ASTCENC_FLG_USE_ALPHA_WEIGHT, &config))
        throw std::runtime_error("no such texture format");
    unsigned threads = std::clamp(std::thread::hardware_concurrency(), 1u, 8u);
    astcenc_context* context;
    if (astcenc_context_alloc(&config, threads, &context)) throw std::runtime_error("cannot compress textures");
    void* slice = pixels.bytes.data();
    astcenc_image image{unsigned(pixels.width), unsigned(pixels.height), 1, ASTCENC_TYPE_U8, &slice};
    astcenc_swizzle order{ASTCENC_SWZ_R, ASTCENC_SWZ_G, ASTCENC_SWZ_B, ASTCENC_SWZ_A};
    std::string data(size_t((image.dim_x + size - 1) / size) * ((image.dim_y + size - 1) / size) * 16, 0);
    std::atomic_bool failed = false;
    std::vector<std::thread> workers;
    for (unsigned i = 0; i < threads; ++i)
        workers.emplace_back([&, i] {
            auto* out = reinterpret_cast<uint8_t*>(data.data());
            if (astcenc_compress_image(context, &image, &order, out, data.size(), i)) failed = true;
        });
    for (std::thread& worker : workers) worker.join();
    astcenc_context_free(context);
    if (failed) throw std::runtime_error("a texture cannot be compressed");
    return data;
}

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

std::string compress(const Canvas& canvas, int block)
{
    Pixels pixels = straight(canvas);
    spreadColours(pixels);
    return compress(pixels, block);
}

// A KTX file, zlib-compressed as a whole.
std::string textureFile(int width, int height, int block, int density, const std::vector<std::string>& levels)
{
    constexpr uint8_t kMark[12] = {0xAB, 'K', 'T', 'X', ' ', '1', '1', 0xBB, '\r', '\n', 0x1A, '\n'};
    constexpr uint32_t kRgba = 0x1908;
    uint32_t format = block == 4 ? 0x93B0 : block == 5 ? 0x93B2 : block == 6 ? 0x93B4 : 0x93B7;
    const uint32_t header[] = {0x04030201,
                               0,
                               1,
                               0,
                               format,
                               kRgba,
                               uint32_t(width),
                               uint32_t(height),
                               uint32_t(density),
                               0,
                               1,
                               uint32_t(levels.size()),
                               0};
    std::string file(reinterpret_cast<const char*>(kMark), sizeof kMark);
    file.append(reinterpret_cast<const char*>(header), sizeof header);
    for (const std::string& level : levels) {
        uint32_t size = uint32_t(level.size());
        file.append(reinterpret_cast<const char*>(&size), sizeof size) += level;
    }
    uLongf size = compressBound(file.size());
    std::string packed(size, 0);
    compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(file.data()), file.size(),
              6);
    packed.resize(size);
    return packed;
}

fs::path cacheFile(const Canvas& canvas, int block, int density)
{
    cairo_surface_flush(canvas);
    GChecksum* sum = g_checksum_new(G_CHECKSUM_SHA256);
    std::string head = fmt::format("{} {} {} {} {}", canvas.width(), canvas.height(), block, density, kQuality);
    g_checksum_update(sum, reinterpret_cast<const guchar*>(head.data()), gssize(head.size()));
    g_checksum_update(sum, cairo_image_surface_get_data(canvas),
                      gssize(cairo_image_surface_get_stride(canvas)) * canvas.height());
    fs::path file = fs::path(g_get_user_cache_dir()) / "kestor-package" / g_checksum_get_string(sum);
    g_checksum_free(sum);
    return file;
}

// Several build trees fill and empty the cache at once: a file stands there whole or not at all, and one that goes
// while it is read can still be read to its end.
std::string cachedTexture(const fs::path& file)
{
    std::ifstream in(file, std::ios::binary);
    std::error_code missing;
    fs::last_write_time(file, fs::file_time_type::clock::now(), missing); // its last use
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
    std::vector<std::string> levels = {compress(canvas, block)};
    if (density == 2) levels.push_back(compress(halved(canvas), block)); // for screens that show no more
    std::string file = textureFile(canvas.width(), canvas.height(), block, density, levels);
    try {
        cacheTexture(cached, file);
    } catch (const std::exception&) { // nowhere to keep it: the next build compresses it again
    }
    return file;
}
