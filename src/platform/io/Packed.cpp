#include "platform/io/Packed.h"

#include <zstd.h>

std::optional<Bytes> unpack(std::string_view bytes, size_t limit)
{
    constexpr std::string_view kZstandard("\x28\xB5\x2F\xFD");
    if (!bytes.starts_with(kZstandard)) return inflate(bytes, limit);
    auto size = ZSTD_getFrameContentSize(bytes.data(), bytes.size());
    if (size > limit) return {}; // also an unknown size, which is a huge number
    Bytes out(size, 0);
    if (ZSTD_decompress(out.data(), out.size(), bytes.data(), bytes.size()) != size) return {};
    return out;
}

std::string_view smallerCopy(std::string_view bytes)
{
    constexpr size_t kHead = 8; // bytes before the contents of a skippable frame
    size_t first = ZSTD_findFrameCompressedSize(bytes.data(), bytes.size());
    bool follows = !ZSTD_isError(first) && first + kHead < bytes.size();
    return follows ? bytes.substr(first + kHead) : bytes;
}
