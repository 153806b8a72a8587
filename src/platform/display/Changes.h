#pragma once

#include <cstdint>
#include <utility>

/// Counts all that may change the picture on the screen: a frame without a change keeps the last one.
inline uint64_t pictureChanges = 1;

/// Writes a value that is drawn.
template <class T> void changePicture(T& field, T value)
{
    if (field == value) return;
    field = std::move(value);
    ++pictureChanges;
}
