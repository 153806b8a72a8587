#include "Blocks.h"

#include <algorithm>
#include <array>
#include <astcenc.h>
#include <atomic>
#include <cstring>
#include <stdexcept>
#include <thread>

namespace
{

constexpr float kQuality = 10; // fast, and at 4 x 4 nobody sees a difference
constexpr int kAlike = 5;      // mean square of the differences that nobody sees in a detailed area
constexpr int kTries = 100;    // blocks of similar colours that are compared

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

// Gives transparent pixels beside a shape its colour: filtering mixes colours without regard to their alpha.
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

// How visible the colour of each pixel is: the highest alpha among it and its neighbours, since filtering mixes them.
std::vector<uint8_t> weights(const Pixels& pixels)
{
    int w = pixels.width, h = pixels.height;
    std::vector<uint8_t> across(size_t(w) * h), result(across.size());
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            const uint8_t* alpha = &pixels.bytes[(size_t(y) * w + x) * 4 + 3];
            across[size_t(y) * w + x] = std::max({*alpha, x > 0 ? alpha[-4] : *alpha, x + 1 < w ? alpha[4] : *alpha});
        }
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            const uint8_t* here = &across[size_t(y) * w + x];
            result[size_t(y) * w + x] = std::max({*here, y > 0 ? here[-w] : *here, y + 1 < h ? here[w] : *here});
        }
    return result;
}

// The different blocks of a picture, and which of them is at each place.
class Blocks
{
public:
    Blocks(const Pixels& pixels, int size) : _size(size), _length(size * size * 4)
    {
        _wanted.resize(_length), _weights.resize(_length);
        std::vector<uint8_t> weight = weights(pixels);
        for (int top = 0; top < pixels.height; top += size)
            for (int left = 0; left < pixels.width; left += size) {
                for (int i = 0; i < size * size; ++i) {
                    int x = std::min(left + i % size, pixels.width - 1),
                        y = std::min(top + i / size, pixels.height - 1);
                    size_t at = size_t(y) * pixels.width + x;
                    std::memcpy(&_wanted[i * 4], &pixels.bytes[at * 4], 4);
                    std::fill_n(&_weights[i * 4], 3, weight[at] + 1);
                    _weights[i * 4 + 3] = 256;
                }
                places.push_back(find());
            }
    }

    // All different blocks side by side.
    Pixels picture() const
    {
        constexpr int kColumns = 256;
        int count = int(_colours.size()) / _length, rows = (count + kColumns - 1) / kColumns;
        Pixels result{kColumns * _size, rows * _size, {}};
        result.bytes.resize(size_t(result.width) * result.height * 4);
        for (int i = 0; i < count * _size; ++i) {
            int block = i / _size, x = block % kColumns * _size, y = block / kColumns * _size + i % _size;
            std::memcpy(&result.bytes[(size_t(y) * result.width + x) * 4], &_colours[size_t(i) * _size * 4], _size * 4);
        }
        return result;
    }

    std::vector<int> places;

private:
    // The sum of the squared visible differences between a stored block and the current one.
    int difference(int block) const
    {
        const uint8_t* known = &_colours[size_t(block) * _length];
        int sum = 0;
        for (int i = 0; i < _length; ++i) {
            int d = (known[i] - _wanted[i]) * _weights[i] >> 8;
            sum += d * d;
        }
        return sum;
    }

    int find()
    {
        std::array<int, 4> mean{};
        int texels = _length / 4, lively = 0, kind = 0;
        for (int i = 0; i < _length; ++i) mean[i % 4] += _wanted[i] * _weights[i] >> 8;
        for (int& value : mean) value /= texels, kind = kind * 16 + value / 16;
        for (int i = 0; i < _length; ++i) {
            int d = (_wanted[i] * _weights[i] >> 8) - mean[i % 4];
            lively += d * d;
        }
        // In plain areas differences are easier to see.
        int limit = int(kAlike * _length * std::min(1.0, 0.2 + lively / (60.0 * _length)));
        // Often the block that followed the last one before also follows it here.
        int count = int(_colours.size()) / _length, next = places.empty() ? count : places.back() + 1;
        if (next < count && difference(next) <= limit / 2) return next;
        int best = count, least = limit + 1, tries = kTries;
        std::vector<int>& similar = _kinds[kind];
        for (auto block = similar.rbegin(); block != similar.rend() && tries > 0 && least > 0; ++block, --tries)
            if (int d = difference(*block); d < least) best = *block, least = d;
        if (best == count) {
            _colours.insert(_colours.end(), _wanted.begin(), _wanted.end());
            similar.push_back(count);
        }
        return best;
    }

    int _size, _length;
    std::vector<uint8_t> _wanted, _colours;
    std::vector<int> _weights;
    std::vector<std::vector<int>> _kinds = std::vector<std::vector<int>>(1 << 16); // by mean colour
};

std::string encode(Pixels pixels, int block)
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

} // namespace

std::string compressBlocks(const Canvas& canvas, int size)
{
    Pixels pixels = straight(canvas);
    spreadColours(pixels);
    Blocks blocks(pixels, size);
    std::string different = encode(blocks.picture(), size), all;
    for (int place : blocks.places) all.append(different, size_t(place) * 16, 16);
    return all;
}
