#pragma once

#include <cstdint>
#include <utility>

/// Counts the changes that may affect the picture on the screen. Without a change the next frame isn't drawn.
inline uint64_t redrawRequests = 1;

/// Sets a value that affects the picture.
template <class T> void setAndRedraw(T& field, T value)
{
    if (field == value) return;
    field = std::move(value);
    ++redrawRequests;
}
