#pragma once

#include "Canvas.h"

/// Compresses a picture to ASTC blocks of `size` x `size` pixels. Blocks that look the same become identical, so that
/// the file can be compressed further.
std::string compressBlocks(const Canvas& canvas, int size);

/// To be increased whenever the same picture gives different blocks or a different file; otherwise the cache returns
/// old ones.
constexpr int kBlocksVersion = 12;
