#pragma once

#include <string_view>

/// Compressed pixels on their way into a texture. Runs on any thread: each upload takes a context of its own that
/// shares its textures with the main one.
namespace Upload
{

/// The context that is current now is the main one.
void shareContext();
void closeContexts();

void here(unsigned texture, int width, int height, unsigned format, std::string_view pixels);
/// False when this thread gets no context: then it has to happen on the main thread.
bool aside(unsigned texture, int width, int height, unsigned format, std::string_view pixels);

} // namespace Upload
