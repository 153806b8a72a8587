#pragma once

#include "Canvas.h"

/// The picture in ASTC blocks of `size` x `size` pixels. What looks the same is the same block: files that repeat
/// themselves pack small.
std::string compressBlocks(const Canvas& canvas, int size);

/// Another one whenever the same picture gives other blocks or another file.
constexpr int kBlocksVersion = 12;
