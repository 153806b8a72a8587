/*
 * Checks KTX files with ASTC blocks and uploads them to new textures, strip by strip. The upload
 * runs in the caller's current context or, on a worker, in a context that shares its textures with
 * the main one; shareContext() must have run before that, while the main context was current. If
 * the GPU is not to get the blocks themselves, they are unpacked to RGBA first. Contexts and
 * unpackers are kept in pools between uploads, and a mutex guards taking them and giving them
 * back.
 */
#include "platform/display/Upload.h"

#include <algorithm>
#include <astcenc.h>
#include <cstdint>
#include <cstring>
#include <EGL/egl.h>
#include <GLES3/gl3.h>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <thread>
#include <vector>

using namespace std::chrono_literals;

static EGLDisplay display;
// Null means that workers can't upload: onWorker() then returns 0.
static EGLContext mainContext;
static EGLConfig config;
static std::mutex mutex;
// Contexts that no worker is using now. None of them may be current on a thread.
static std::vector<EGLContext> idle;
static bool unpacks = false;

BlockSize::BlockSize(unsigned format)
{
    constexpr uint8_t sizes[][2] = {{4, 4}, {5, 4},  {5, 5},  {6, 5},  {6, 6},   {8, 5},   {8, 6},
                                    {8, 8}, {10, 5}, {10, 6}, {10, 8}, {10, 10}, {12, 10}, {12, 12}};
    constexpr unsigned kFirst = 0x93B0; // GL_COMPRESSED_RGBA_ASTC_4x4_KHR
    // A format below the first one wraps round to a huge number, so one comparison rejects both
    // sides. For example, 0x93B4 gives 4, which is 6 x 6; an unknown format leaves the size at its
    // default.
    unsigned kind = format - kFirst;
    if (kind >= std::size(sizes)) return;
    width = sizes[kind][0];
    height = sizes[kind][1];
}

static uint32_t number(std::string_view file, size_t at)
{
    uint32_t value;
    // Copied because the offset in the file needn't be aligned. The caller makes sure that four
    // bytes are there.
    std::memcpy(&value, file.data() + at, 4);
    return value;
}

CompressedPicture::CompressedPicture(std::string_view file)
{
    constexpr std::string_view kMark("\xABKTX 11\xBB\r\n\x1A\n", 12);
    constexpr int kLargest = 4096;
    // The number at 12 reads as 0x04030201 only if the file has the byte order of this machine, so
    // all other numbers can be read as they are. 68 bytes are the header and the size of the first
    // image.
    if (file.size() < 68 || file.substr(0, 12) != kMark || number(file, 12) != 0x04030201)
        throw std::runtime_error("no compressed texture");
    format = number(file, 28);
    BlockSize block(format);
    if (block.width == 1) throw std::runtime_error("a texture format that is not ASTC");
    width = int(number(file, 36));
    height = int(number(file, 40));
    // The header's field for the depth holds the density here; the 0 of an ordinary flat texture
    // becomes 1.
    density = int(std::clamp(number(file, 44), 1u, 4u));
    // Numbers too large for an int have become negative and fail here too. The limit also keeps
    // the products below small.
    if (width < 1 || height < 1 || width > kLargest || height > kLargest)
        throw std::runtime_error("a texture without a usable size");
    // The header is followed by extra data, whose length is at 60, then by the image's size in 4
    // bytes, then by the blocks.
    size_t start = 68 + size_t(number(file, 60));
    // A block takes 16 bytes whatever its size in pixels, and blocks cut by the edge count as
    // whole ones: 100 x 50 px in blocks of 6 x 6 are 17 x 9 blocks, or 2448 bytes.
    size_t size = size_t(16) * ((width + block.width - 1) / block.width) * ((height + block.height - 1) / block.height);
    // The order matters: the first test keeps the subtraction from wrapping round, and also makes
    // sure that the size before the blocks lies within the file.
    if (start > file.size() || file.size() - start < size || number(file, start - 4) != size)
        throw std::runtime_error("a texture file that ends too early");
    pixels = file.substr(start, size);
}

void Upload::shareContext(bool unpack)
{
    unpacks = unpack;
    display = eglGetCurrentDisplay();
    mainContext = eglGetCurrentContext();
    EGLint id = 0, count = 0;
    if (!mainContext || !eglQueryContext(display, mainContext, EGL_CONFIG_ID, &id)) return;
    // New contexts get the very config of the main one, so that they can share its textures.
    EGLint same[] = {EGL_CONFIG_ID, id, EGL_NONE};
    if (!eglChooseConfig(display, same, &config, 1, &count) || count == 0) mainContext = nullptr;
}

void Upload::closeContexts()
{
    for (EGLContext context : idle) eglDestroyContext(display, context);
    idle.clear();
    mainContext = nullptr;
}

unsigned Upload::newTexture(int width, int height, unsigned format)
{
    unsigned id = 0;
    glGenTextures(1, &id);
    // The texture stays bound on return; send() relies on that for its uploads.
    glBindTexture(GL_TEXTURE_2D, id);
    glTexStorage2D(GL_TEXTURE_2D, 1, format, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return id;
}

struct FreeUnpacker {
    void operator()(astcenc_context* context) const { astcenc_context_free(context); }
};
using Unpacker = std::unique_ptr<astcenc_context, FreeUnpacker>;

/// Unused unpackers, one for each block size. Creating one takes as long as unpacking a small atlas.
static std::map<std::pair<int, int>, Unpacker> idleUnpackers;

// Takes the idle unpacker for this block size or creates one; null if the library refuses.
static Unpacker takeUnpacker(const BlockSize& block)
{
    {
        std::lock_guard lock(mutex);
        // Moving it out leaves null in the map, so a second thread that comes meanwhile creates
        // its own. That happens after the lock is released, since it is slow.
        if (Unpacker& idle = idleUnpackers[{block.width, block.height}]) return std::move(idle);
    }
    astcenc_config config;
    astcenc_context* context = nullptr;
    unsigned wide = unsigned(block.width), high = unsigned(block.height);
    if (!astcenc_config_init(ASTCENC_PRF_LDR, wide, high, 1, 0, ASTCENC_FLG_DECOMPRESS_ONLY, &config))
        astcenc_context_alloc(&config, 1, &context);
    return Unpacker(context);
}

static void giveBack(Unpacker unpacker, const BlockSize& block)
{
    std::lock_guard lock(mutex);
    // Keeps one for each size: if another thread has already given one back, that one is freed.
    idleUnpackers[{block.width, block.height}] = std::move(unpacker);
}

static void decode(astcenc_context* context, std::string_view blocks, int width, int height, std::vector<uint8_t>& to)
{
    constexpr astcenc_swizzle kOrder{ASTCENC_SWZ_R, ASTCENC_SWZ_G, ASTCENC_SWZ_B, ASTCENC_SWZ_A};
    to.resize(size_t(width) * height * 4);
    void* slice = to.data();
    astcenc_image image{unsigned(width), unsigned(height), 1, ASTCENC_TYPE_U8, &slice};
    auto* bytes = reinterpret_cast<const uint8_t*>(blocks.data());
    astcenc_decompress_image(context, bytes, blocks.size(), &image, &kOrder, 0);
    astcenc_decompress_reset(context);
}

/// Much of an atlas is empty, and there each block is the same as the one before it: such a series is unpacked only
/// once.
class StripUnpacker
{
public:
    StripUnpacker(astcenc_context* context, const BlockSize& block) : _context(context), _block(block) {}

    /// Unpacks some rows of blocks into pixels.
    const uint8_t* unpack(std::string_view blocks, int columns)
    {
        constexpr size_t kBlock = 16;
        _fresh.clear();
        _places.clear();
        for (size_t at = 0; at < blocks.size(); at += kBlock) {
            std::string_view block = blocks.substr(at, kBlock);
            // The comparison runs on across the ends of rows. Blocks A A A B leave A B in _fresh
            // and 0 0 0 1 in _places.
            if (!at || block != blocks.substr(at - kBlock, kBlock)) _fresh += block;
            _places.push_back(_fresh.size() / kBlock - 1);
        }
        // The fresh blocks are unpacked as a picture that is one block high, side by side.
        int wide = int(_fresh.size() / kBlock) * _block.width;
        decode(_context, _fresh, wide, _block.height, _once);

        size_t line = size_t(_block.width) * 4;
        _pixels.resize(_places.size() * _block.height * line);
        uint8_t* to = _pixels.data();
        for (size_t row = 0; row < _places.size(); row += size_t(columns))
            for (int y = 0; y < _block.height; ++y)
                for (int x = 0; x < columns; ++x, to += line)
                    std::memcpy(to, &_once[size_t(y) * wide * 4 + _places[row + size_t(x)] * line], line);
        return _pixels.data();
    }

private:
    astcenc_context* _context;
    BlockSize _block;
    std::string _fresh;          ///< the blocks that differ from the one before
    std::vector<size_t> _places; ///< for each block its index in _fresh
    std::vector<uint8_t> _once, _pixels;
};

/// Uploads a picture in strips, with pauses: while a software driver copies pixels, nobody can draw.
static unsigned send(const CompressedPicture& picture, int width, int height, std::chrono::microseconds pause)
{
    constexpr int kStrip = 8; // rows of blocks
    BlockSize block(picture.format);
    int columns = (picture.width + block.width - 1) / block.width;
    int rows = (picture.height + block.height - 1) / block.height;
    Unpacker unpacker = unpacks ? takeUnpacker(block) : nullptr;
    StripUnpacker strip(unpacker.get(), block);
    // Without an unpacker, even if creating one has failed, the driver gets the compressed blocks.
    unsigned texture = Upload::newTexture(width, height, unpacker ? GL_RGBA8 : picture.format);
    for (int row = 0; row < rows; row += kStrip) {
        // A strip starts at a whole block, as compressed uploads require. 20 rows of 6 px give
        // strips of 8, 8 and 4 rows at 0, 48 and 96 px.
        int count = std::min(kStrip, rows - row), top = row * block.height;
        int wide = columns * block.width, high = count * block.height;
        std::string_view blocks = picture.pixels.substr(size_t(row) * columns * 16, size_t(count) * columns * 16);
        if (unpacker) {
            const uint8_t* pixels = strip.unpack(blocks, columns);
            glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, wide, high, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
        } else {
            glCompressedTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, wide, high, picture.format, int(blocks.size()),
                                      blocks.data());
        }
        std::this_thread::sleep_for(pause);
    }
    if (unpacker) giveBack(std::move(unpacker), block);
    return texture;
}

unsigned Upload::onMainThread(const CompressedPicture& picture, int width, int height)
{
    return send(picture, width, height, 0us);
}

static EGLContext takeContext()
{
    std::lock_guard lock(mutex);
    if (!mainContext) return nullptr;
    if (idle.empty()) {
        EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
        // Sharing with the main context makes the worker's textures visible there. The pool grows
        // when no context is idle.
        return eglCreateContext(display, config, mainContext, version);
    }
    EGLContext context = idle.back();
    idle.pop_back();
    return context;
}

unsigned Upload::onWorker(const CompressedPicture& picture, int width, int height)
{
    // The bound API is a setting of each thread, so the main thread's choice doesn't count here.
    eglBindAPI(EGL_OPENGL_ES_API);
    EGLContext context = takeContext();
    if (!context) return 0;
    unsigned texture = 0;
    // No surface is needed, since nothing is drawn. If this fails, the result stays 0, but the
    // context still returns to the pool.
    if (eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context)) {
        texture = send(picture, width, height, 100us);
        glBindTexture(GL_TEXTURE_2D, 0); // else the texture's memory wouldn't be freed with it
        // Waits until the GPU has finished the upload, so that another context can use the texture
        // as soon as its id is known.
        glFinish();
        // A context can be current on one thread at a time: it must be let go before another
        // worker can take it from the pool.
        eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    }
    std::lock_guard lock(mutex);
    idle.push_back(context);
    return texture;
}
