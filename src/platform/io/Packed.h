#pragma once

#include "platform/io/Files.h"

/// Decompresses Zstandard or zlib data, as used for textures; empty if it is damaged or longer than the limit.
std::optional<Bytes> unpack(std::string_view bytes, size_t limit = 512 << 20);
/// Returns the smaller copy of a texture, which may follow it in a frame that unpack() skips; all bytes if there is
/// none.
std::string_view smallerCopy(std::string_view bytes);
