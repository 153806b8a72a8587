#pragma once

#include "platform/io/Files.h"

/// Zstandard or zlib data, as textures come; none when it is damaged or longer than the limit.
std::optional<Bytes> unpack(std::string_view bytes, size_t limit = 512 << 20);
/// A smaller copy may follow in a frame that unpack() skips: that copy, else all of it.
std::string_view smallerCopy(std::string_view bytes);
