#include "platform/display/Changes.h"
#include "platform/display/Renderer.h"
#include "platform/display/Upload.h"
#include "platform/time/Loop.h"

#include <cstring>
#include <GLES3/gl32.h>
#include <stdexcept>

namespace
{

/// A KTX file with one level of ASTC blocks.
struct CompressedPicture {
    explicit CompressedPicture(std::string_view file)
    {
        constexpr std::string_view kMark("\xABKTX 11\xBB\r\n\x1A\n", 12);
        if (file.size() < 68 || file.substr(0, 12) != kMark || number(file, 12) != 0x04030201)
            throw std::runtime_error("no compressed texture");
        constexpr uint8_t blocks[][2] = {{4, 4}, {5, 4},  {5, 5},  {6, 5},  {6, 6},   {8, 5},   {8, 6},
                                         {8, 8}, {10, 5}, {10, 6}, {10, 8}, {10, 10}, {12, 10}, {12, 12}};
        format = number(file, 28);
        unsigned kind = format - GL_COMPRESSED_RGBA_ASTC_4x4;
        if (kind >= std::size(blocks)) throw std::runtime_error("a texture format that is not ASTC");
        width = int(number(file, 36));
        height = int(number(file, 40));
        if (width < 1 || height < 1 || width > kLargest || height > kLargest)
            throw std::runtime_error("a texture without a usable size");
        size_t size = size_t(16) * ((width + blocks[kind][0] - 1) / blocks[kind][0]) *
                      ((height + blocks[kind][1] - 1) / blocks[kind][1]);
        size_t start = 68 + size_t(number(file, 60));
        if (start > file.size() || file.size() - start < size || number(file, start - 4) != size)
            throw std::runtime_error("a texture file that ends too early");
        pixels = file.substr(start, size);
    }
    static uint32_t number(std::string_view file, size_t at)
    {
        uint32_t value;
        std::memcpy(&value, file.data() + at, 4);
        return value;
    }

    static constexpr int kLargest = 4096;
    unsigned format;
    int width, height;
    std::string_view pixels;
};

} // namespace

GpuTexture::GpuTexture(int width, int height, unsigned format) : _width(width), _height(height), _format(format)
{
    Renderer::instance()._textures.push_back(this);
    makeStorage();
}

GpuTexture::~GpuTexture() { release(); }

Ref<Texture> GpuTexture::picture() { return make<Texture>(this, Rect{0, 0, double(_width), double(_height)}); }

void GpuTexture::makeStorage()
{
    _id = 0;
    _ready = false;
    ++pictureChanges;
    _bitmapChanged = bool(_bitmap);
    if (!Renderer::instance().ready() || _width <= 0 || _height <= 0) return;
    glGenTextures(1, &_id);
    glBindTexture(GL_TEXTURE_2D, _id);
    glTexStorage2D(GL_TEXTURE_2D, 1, _format, _width, _height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

void GpuTexture::deleteStorage()
{
    if (_id && Renderer::instance().ready()) glDeleteTextures(1, &_id);
    _id = 0;
}

void GpuTexture::release()
{
    if (_released) return;
    _released = true;
    _ready = _bitmapChanged = false;
    ++pictureChanges;
    _bitmap = nullptr;
    std::erase(Renderer::instance()._textures, this);
    if (_uploads == 0) deleteStorage();
    dispatch("release");
}

Ref<GpuTexture> GpuTexture::fromCompressed(Bytes file, std::function<void(bool)> done)
{
    CompressedPicture picture(file);
    if (!Renderer::instance().ready()) throw std::runtime_error("there is no graphics context");
    auto texture = make<GpuTexture>(picture.width, picture.height, picture.format);
    texture->upload(std::move(file), std::move(done));
    return texture;
}

void GpuTexture::upload(Bytes file, std::function<void(bool)> done)
{
    CompressedPicture check(file);
    if (check.width != _width || check.height != _height || check.format != _format)
        throw std::runtime_error("a texture of another size or format");
    auto bytes = std::make_shared<const Bytes>(std::move(file));
    auto send = [bytes, id = _id](auto how) {
        CompressedPicture picture(*bytes);
        return how(id, picture.width, picture.height, picture.format, picture.pixels);
    };
    // The storage must stand before another context writes into it: the driver answers when it has done all before.
    glFlush();
    glGetError();
    ++_uploads;
    auto finish = [=, keep = Ref<GpuTexture>(this), generation = Renderer::instance()._generation](bool sent) {
        --keep->_uploads;
        if (keep->_released) {
            if (keep->_uploads == 0) keep->deleteStorage();
        } else if (generation == Renderer::instance()._generation && Renderer::instance().ready()) {
            if (!sent) send(Upload::here);
            keep->_ready = true;
            ++pictureChanges;
        }
        if (done) done(!keep->_released);
    };
    Loop::work(
        nullptr, [=] { return send(Upload::aside); }, finish);
}
