#pragma once

#include <string_view>

/// A KTX file with ASTC blocks; throws std::runtime_error for all other files.
struct CompressedPicture {
    explicit CompressedPicture(std::string_view file);

    unsigned format;
    int width, height;
    int density; ///< pixels per design unit
    std::string_view pixels;
};

/// Width and height of a format's blocks; 1 for uncompressed formats.
struct BlockSize {
    explicit BlockSize(unsigned format);
    int width = 1, height = 1;
};

/// Uploads compressed pixels to textures. Works on any thread: each upload uses a context of its own that shares its
/// textures with the main one.
namespace Upload
{

/// Makes the current context the main one. With `unpack` pictures are unpacked here, for drivers that can't do it and
/// for software drivers, which would do it slowly and also keep the compressed data.
void shareContext(bool unpack);
void closeContexts();

/// Creates a texture with empty storage.
unsigned newTexture(int width, int height, unsigned format);
/// Uploads a picture into the corner of a new texture. Width and height are those of the texture, in whole blocks.
unsigned onMainThread(const CompressedPicture& picture, int width, int height);
/// The same on a worker thread; 0 if it gets no context: then the main thread must call onMainThread().
unsigned onWorker(const CompressedPicture& picture, int width, int height);

} // namespace Upload
