/*
 * Owns one texture on the GPU, from its registration with the renderer to release(). An _id of 0
 * means that there is no storage, which is normal while no graphics context is ready. Uncompressed
 * formats get empty storage at once; for compressed ones upload() has a worker send the data, and
 * its finishing step puts the new id in place of the old.
 */
#include "platform/display/Changes.h"
#include "platform/display/Renderer.h"
#include "platform/display/Upload.h"
#include "platform/time/Loop.h"

#include <bit>
#include <GLES3/gl3.h>
#include <stdexcept>

/// Rounds a side up to whole blocks. For software drivers it also avoids powers of two: they compile their shader
/// again, which takes 0.1 s, for each new mix of textures with and without such sides.
static int storageSide(int side, int block, bool software)
{
    // With blocks of 4, a side of 130 becomes 132. On a software driver 128 becomes 132 too, and
    // with blocks of 1 a side of 1 becomes 3, since 2 is again a power of two.
    int size = (side + block - 1) / block * block;
    while (software && std::has_single_bit(unsigned(size))) size += block;
    return size;
}

// The arguments are in pixels, _width and _height in design units: 300 pixels at density 2 give
// 150. The storage is measured in pixels and may be larger than the picture.
GpuTexture::GpuTexture(int width, int height, unsigned format, int density)
    : _density(density), _width(width / density), _height(height / density), _format(format)
{
    BlockSize block(format);
    bool software = Renderer::instance()._software;
    _storageWidth = storageSide(width, block.width, software);
    _storageHeight = storageSide(height, block.height, software);
    Renderer::instance()._textures.push_back(this);
    makeStorage();
}

GpuTexture::~GpuTexture() { release(); }

Ref<Texture> GpuTexture::picture() { return make<Texture>(this, Rect{0, 0, double(_width), double(_height)}); }

void GpuTexture::makeStorage()
{
    // The old id is forgotten, not deleted. While it is still valid, deleteStorage() has to come
    // first.
    _id = 0;
    _ready = false;
    ++redrawRequests;
    _bitmapChanged = bool(_bitmap);
    bool compressed = BlockSize(_format).width > 1; // then the upload creates the storage
    if (compressed || !Renderer::instance().ready() || _width <= 0 || _height <= 0) return;
    _id = Upload::newTexture(_storageWidth, _storageHeight, _format);
}

void GpuTexture::deleteStorage()
{
    if (_id && Renderer::instance().ready()) glDeleteTextures(1, &_id);
    _id = 0;
}

void GpuTexture::release()
{
    // An explicit release is followed by another from the destructor, which must do nothing.
    if (_released) return;
    _released = true;
    _ready = _bitmapChanged = false;
    ++redrawRequests;
    _bitmap = nullptr;
    std::erase(Renderer::instance()._textures, this);
    deleteStorage();
    dispatch("release");
}

Ref<GpuTexture> GpuTexture::fromCompressed(Bytes file, std::function<void(bool)> done)
{
    CompressedPicture picture(file);
    if (!Renderer::instance().ready()) throw std::runtime_error("there is no graphics context");
    auto texture = make<GpuTexture>(picture.width, picture.height, picture.format, picture.density);
    texture->upload(std::move(file), std::move(done));
    return texture;
}

void GpuTexture::upload(Bytes file, std::function<void(bool)> done)
{
    CompressedPicture check(file);
    if (check.width / check.density != _width || check.height / check.density != _height || check.format != _format)
        throw std::runtime_error("a texture of another size or format");
    // The lambda is copied for the worker and for the finish, so the file's bytes are shared. The
    // sizes are copied, so the worker doesn't touch the texture object.
    auto send = [=, bytes = std::make_shared<const Bytes>(std::move(file)), width = _storageWidth,
                 height = _storageHeight](auto how) { return how(CompressedPicture(*bytes), width, height); };
    // The generation tells whether the context was replaced during the work. An id from an earlier
    // context may name a different texture in the new one, so it is then neither used nor deleted.
    auto finish = [=, keep = Ref<GpuTexture>(this), generation = Renderer::instance()._generation](unsigned id) {
        bool sameContext = generation == Renderer::instance()._generation && Renderer::instance().ready();
        if (sameContext && !keep->_released) {
            keep->deleteStorage();
            // An id of 0 means that the worker delivered no texture; the same bytes are then sent
            // from here.
            keep->_id = id ? id : send(Upload::onMainThread);
            keep->_ready = true;
            ++redrawRequests;
        } else if (sameContext) {
            // The texture was released during the work, so nobody else would delete the new id.
            glDeleteTextures(1, &id);
        }
        if (done) done(!keep->_released);
    };
    Loop::work(
        nullptr, [=] { return send(Upload::onWorker); }, finish);
}
