#pragma once

#include <string_view>

/// A KTX file of ASTC blocks; throws std::runtime_error for anything else.
struct CompressedPicture {
    explicit CompressedPicture(std::string_view file);

    unsigned format;
    int width, height;
    int density; ///< pixels for each unit of the design
    std::string_view pixels;
};

/// Width and height of a format's blocks, 1 for plain pixels.
struct BlockSize {
    explicit BlockSize(unsigned format);
    int width = 1, height = 1;
};

/// Compressed pixels on their way into a texture. Runs on any thread: each upload takes a context of its own that
/// shares its textures with the main one.
namespace Upload
{

/// The context that is current now is the main one. Drivers that draw in software would unpack every picture slowly and
/// keep the file beside it: for them it is unpacked here.
void shareContext(bool software);
void closeContexts();

/// Empty storage on the GPU.
unsigned newTexture(int width, int height, unsigned format);
/// A new texture that holds the picture in its corner; the sides are whole blocks.
unsigned here(const CompressedPicture& picture, int width, int height);
/// 0 when this thread gets no context: then it has to happen on the main thread.
unsigned aside(const CompressedPicture& picture, int width, int height);

} // namespace Upload
