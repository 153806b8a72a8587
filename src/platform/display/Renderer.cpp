/*
 * Draws the painter's quads with OpenGL ES, on the screen or into a texture. begin() needs a
 * current context and builds the program, the index buffer and the white texture; until it
 * succeeds, drawing does nothing. For each picture flush() runs the scene first to collect
 * vertices, then uploads the waiting small pictures, and only then sends the draw calls. keep()
 * packs such pictures into shared pages, and a page pushed out by newer ones is released after the
 * next screen frame. After a lost context, lose(), begin() and restoreTextures() bring the
 * textures back, in this order.
 */
#include "platform/display/Renderer.h"

#include "platform/base/Log.h"
#include "platform/display/Bitmap.h"
#include "platform/display/Upload.h"
#include "platform/time/Loop.h"

#include <cstring>
#include <GLES3/gl3.h>

namespace
{

// Turns device pixels into clip coordinates. The four whole numbers hold the horizontal limits,
// the vertical limits, the colour, and the slot with the flag for straight alpha; they are flat
// because interpolation would destroy the packed bits.
constexpr const char* kVertexShader = R"(
precision highp float;
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texel;
layout(location = 2) in uvec4 quad;
uniform vec4 screen;
out vec2 at;
flat out uvec4 same;
void main()
{
    at = texel;
    same = quad;
    gl_Position = vec4(place * screen.xy + screen.zw, 0, 1);
}
)";

// Limits, colour and slot are the same for a whole quad and are packed, since each value costs time in software
// drivers. Most GPUs process pixels of several quads together and need a branch for each slot; in software an index is
// much faster, but only newer drivers allow it.
constexpr const char* kFragmentShader = R"(
precision highp float;
precision highp int;
uniform mediump sampler2D pictures[16];
uniform vec2 texelSize[16];
in vec2 at;
flat in uvec4 same;
out vec4 result;
vec4 pixel(int slot, vec2 uv)
{
#if __VERSION__ == 320
    return textureLod(pictures[slot], uv, 0.0);
#else
#define TRY(i) case i: return textureLod(pictures[i], uv, 0.0);
    switch (slot) {
    TRY(1) TRY(2) TRY(3) TRY(4) TRY(5) TRY(6) TRY(7) TRY(8) TRY(9) TRY(10) TRY(11) TRY(12) TRY(13) TRY(14) TRY(15)
    default: return textureLod(pictures[0], uv, 0.0);
    }
#endif
}
void main()
{
    vec2 low = vec2(same.xy & 0xFFFFu) / 16.0, high = vec2(same.xy >> 16) / 16.0;
    int slot = int(same.w & 0xFFu);
    vec4 color = pixel(slot, clamp(at, low, high) * texelSize[slot]);
    if (same.w > 0xFFu) color.rgb *= color.a;
    result = color * vec4(uvec4(same.z) >> uvec4(0, 8, 16, 24) & 0xFFu) / 255.0;
}
)";

constexpr int kQuadsPerCall = 16384; // the limit of 16-bit indexes
constexpr int kPageWidth = 2048, kPageHeight = 512, kPages = 16;

// Returns the shader even if it failed to compile; linking fails then, and begin() reports the
// text left in `problem`.
unsigned compile(unsigned kind, std::initializer_list<const char*> source, std::string& problem)
{
    unsigned shader = glCreateShader(kind);
    glShaderSource(shader, int(source.size()), source.begin(), nullptr);
    glCompileShader(shader);
    int good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char text[1000] = "";
        glGetShaderInfoLog(shader, sizeof text, nullptr, text);
        problem = std::string("The graphics driver refuses a shader: ") + text;
    }
    return shader;
}

} // namespace

Renderer& Renderer::instance()
{
    static auto* renderer = new Renderer;
    return *renderer;
}

bool Renderer::begin(std::string& problem)
{
    auto has = [](unsigned text, const char* word) {
        return std::strstr(reinterpret_cast<const char*>(glGetString(text)), word) != nullptr;
    };
    _software = has(GL_RENDERER, "llvmpipe");
    bool canIndex = _software && has(GL_SHADING_LANGUAGE_VERSION, "3.20");
    // The version must be the very first line, so it is passed as a string of its own before the
    // source. Both shaders need the same one to be linked.
    const char* version = canIndex ? "#version 320 es\n" : "#version 300 es\n";
    unsigned vertex = compile(GL_VERTEX_SHADER, {version, kVertexShader}, problem);
    unsigned fragment = compile(GL_FRAGMENT_SHADER, {version, kFragmentShader}, problem);
    _program = glCreateProgram();
    glAttachShader(_program, vertex);
    glAttachShader(_program, fragment);
    glLinkProgram(_program);
    // The program still holds the shaders, so they are only marked here and go away with it.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    int linked = 0;
    glGetProgramiv(_program, GL_LINK_STATUS, &linked);
    if (!linked) {
        // A message from the compiler says more than this one, so it is kept.
        if (problem.empty()) problem = "The graphics driver cannot link the shaders. Please update the driver.";
        return false;
    }
    glUseProgram(_program);
    int units[Painter::kSlots];
    // Slot i reads from texture unit i. This is stored in the program, so it is set just once.
    for (int i = 0; i < Painter::kSlots; ++i) units[i] = i;
    glUniform1iv(glGetUniformLocation(_program, "pictures"), Painter::kSlots, units);
    _screen = glGetUniformLocation(_program, "screen");
    _texel = glGetUniformLocation(_program, "texelSize");

    std::vector<uint16_t> indexes;
    // Quad 1 gets the indexes 4, 5, 6, 4, 6, 7. The last of the 16384 quads ends at corner 65535,
    // the highest that fits in 16 bits.
    for (int quad = 0; quad < kQuadsPerCall; ++quad)
        for (int corner : {0, 1, 2, 0, 2, 3}) indexes.push_back(uint16_t(quad * 4 + corner));
    glGenVertexArrays(1, &_layout);
    // The layout must be bound before the index buffer, because it remembers that buffer; flush()
    // then binds only the layout. The buffer of corners isn't remembered in this way and is bound
    // again for each picture.
    glBindVertexArray(_layout);
    glGenBuffers(1, &_indexes);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indexes);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, long(indexes.size() * 2), indexes.data(), GL_STATIC_DRAW);
    glGenBuffers(1, &_corners);
    glBindBuffer(GL_ARRAY_BUFFER, _corners);
    for (int i = 0; i < 3; ++i) glEnableVertexAttribArray(i);

    const std::vector<uint8_t> white(3 * 3 * 4, 255);
    _white = Upload::newTexture(3, 3, GL_RGBA8);
    // Relies on newTexture() leaving the new texture bound.
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 3, 3, GL_RGBA, GL_UNSIGNED_BYTE, white.data());
    glGenFramebuffers(1, &_frame);
    glEnable(GL_BLEND);
    // Fits premultiplied colours: the source is added as it is, and the background is weighted
    // with 1 - alpha.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    Upload::shareContext(_software || !has(GL_EXTENSIONS, "GL_KHR_texture_compression_astc_ldr"));
    ++_generation;
    _ready = true;
    _lost = false;
    return true;
}

void Renderer::end()
{
    // Makes a second call harmless, such as end() after lose().
    if (!std::exchange(_ready, false)) return;
    Loop::waitForWork();
    Upload::closeContexts();
    for (Page& page : _pages) page.texture->release();
    _pages.clear();
    _oldPages.clear();
    _kept.clear();
    for (GpuTexture* texture : _textures) {
        texture->_ready = false;
        // An id of 0 is how restoreTextures() recognizes the textures that need new storage.
        texture->_id = 0;
    }
}

void Renderer::lose()
{
    end();
    _lost = true;
}

void Renderer::restoreTextures()
{
    // Holds references, so that no texture disappears while the callbacks below run.
    std::vector<Ref<GpuTexture>> live;
    for (GpuTexture* texture : _textures)
        if (!texture->_id) live.emplace_back(texture); // the others were created in the new context
    // All textures get their storage before the first callback runs, because a callback may draw
    // with another texture of the list.
    for (const auto& texture : live) texture->makeStorage();
    // The release is checked again for each one, since an earlier callback may have caused it. The
    // callback is copied, so it survives being replaced during its own run.
    for (const auto& texture : live)
        if (texture->_restore && !texture->released()) guarded(std::function(texture->_restore));
}

void Renderer::draw(int width, int height, const Scene& scene)
{
    if (!_ready) return;
    flush(nullptr, width, height, scene);
    glFlush();
    // Only now, because quads of this frame may still have used a page that keep() pushed out
    // while the scene ran.
    for (const auto& page : std::exchange(_oldPages, {})) page->release();
}

Ref<GpuTexture> Renderer::drawTexture(int width, int height, const Scene& scene)
{
    auto texture = make<GpuTexture>(width, height, GL_RGBA8);
    // Blending leaves colours multiplied by alpha in the target, so the shader mustn't multiply
    // them once more.
    texture->_multiplied = true;
    if (!_ready) return texture;
    flush(texture, width, height, scene);
    texture->_ready = true;
    return texture;
}

/// Draws into a texture, whose first row is the top one, or on the screen, whose first row is the bottom one.
void Renderer::flush(GpuTexture* target, int width, int height, const Scene& scene)
{
    // With the painter taken out of the member, a scene can call drawTexture() itself: the inner
    // flush() works with an empty painter of its own.
    Painter painter = std::exchange(_painter, {}); // its memory is reused for the next frame
    painter._vertices.clear();
    painter._calls.clear();
    painter._state = {{}, 1, {0, 0, double(width), double(height)}};
    // Runs before the OpenGL state for this picture is set, since the scene may create textures or
    // draw into one and so change the bindings.
    scene(painter);

    // Software drivers keep the data of each picture until it is finished. Waiting here limits that to one picture.
    if (_software) glFinish();
    // Must follow the scene, which may have added pictures with keep(), and precede the draw calls
    // that read them.
    sendKept();
    glBindFramebuffer(GL_FRAMEBUFFER, target ? _frame : 0);
    if (target) glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target->_id, 0);
    // `place` moves and stretches the picture on the screen only; vertices are still counted in
    // width and height.
    const Rect at = target || place.empty() ? Rect{0, 0, double(width), double(height)} : place;
    glViewport(int(at.x), int(at.y), int(at.width), int(at.height));
    // The screen starts opaque black, a texture fully transparent. Clearing isn't limited by the
    // viewport, so the area around `place` turns black too.
    glClearColor(0, 0, 0, target ? 0 : 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glUseProgram(_program);
    glBindVertexArray(_layout);
    glBindBuffer(GL_ARRAY_BUFFER, _corners);
    glBufferData(GL_ARRAY_BUFFER, long(painter._vertices.size() * sizeof(Painter::Vertex)), painter._vertices.data(),
                 GL_STREAM_DRAW);
    float up = target ? 1 : -1;
    // Maps x from 0 to width onto -1 to 1, and flips y for the screen: at a height of 600, y = 150
    // becomes 0.5 there, but -0.5 in a texture.
    glUniform4f(_screen, 2 / float(width), up * 2 / float(height), -1, -up);
    sendCalls(painter);
    _painter = std::move(painter);
}

/// Draws the painter's quads, which are in the buffer of corners already.
void Renderer::sendCalls(const Painter& painter)
{
    for (size_t i = 0; i < painter._calls.size(); ++i) {
        const Painter::Call& call = painter._calls[i];
        // Slot 0 keeps a factor of 1, so that the point 0.5, 0.5 of a fill hits the middle of the
        // white texture.
        float texel[Painter::kSlots][2] = {{1, 1}};
        for (int slot = 0; slot < Painter::kSlots; ++slot) {
            const GpuTexture* texture = call.textures[slot];
            glActiveTexture(GL_TEXTURE0 + slot);
            // Unused units get the white texture, so none stays bound to a texture of an earlier
            // call.
            glBindTexture(GL_TEXTURE_2D, texture ? texture->_id : _white);
            if (!texture) continue;
            // Converts units of the texture to the range 0 to 1 of its storage: with density 2 and
            // a storage width of 512, unit 128 becomes 0.5.
            texel[slot][0] = texture->_density / float(texture->_storageWidth);
            texel[slot][1] = texture->_density / float(texture->_storageHeight);
        }
        glUniform2fv(_texel, call.slots, texel[0]);
        call.solid ? glDisable(GL_BLEND) : glEnable(GL_BLEND);
        // A call ends where the next one begins. If all its quads were cut away, the range is
        // empty and nothing is drawn.
        size_t end = i + 1 < painter._calls.size() ? painter._calls[i + 1].first : painter._vertices.size();
        // Longer calls are split: 20000 quads are drawn as 16384 and 3616.
        for (size_t from = call.first; from < end; from += kQuadsPerCall * 4) {
            int quads = int(std::min<size_t>(end - from, kQuadsPerCall * 4) / 4);
            using Vertex = Painter::Vertex;
            // The indexes start at 0 for each part, so the attributes are moved to its first
            // vertex instead.
            auto at = [&](size_t offset) { return reinterpret_cast<void*>(from * sizeof(Vertex) + offset); };
            glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), at(offsetof(Vertex, x)));
            glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Vertex), at(offsetof(Vertex, u)));
            glVertexAttribIPointer(2, 4, GL_UNSIGNED_INT, sizeof(Vertex), at(offsetof(Vertex, limits)));
            glDrawElements(GL_TRIANGLES, quads * 6, GL_UNSIGNED_SHORT, nullptr);
        }
    }
    // Other code here binds textures without choosing a unit and expects the first.
    glActiveTexture(GL_TEXTURE0);
}

// Without a context or storage the bitmap comes back with its size but without pixels read into
// it. Rows need no flipping, as the first one in a texture is the top one.
Ref<Bitmap> Renderer::read(const GpuTexture& texture)
{
    Renderer& self = instance();
    auto bitmap = make<Bitmap>(texture.width(), texture.height());
    if (!self._ready || !texture._id) return bitmap;
    std::vector<uint32_t> pixels(size_t(texture.width()) * texture.height());
    glBindFramebuffer(GL_FRAMEBUFFER, self._frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture._id, 0);
    glReadPixels(0, 0, texture.width(), texture.height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    swapRedAndBlue(pixels);
    bitmap->setPixels(pixels.data());
    return bitmap;
}

/// Uploads the waiting pictures before a frame is drawn: during a frame software drivers would wait for its end each
/// time.
void Renderer::sendKept()
{
    for (const Kept& kept : std::exchange(_kept, {})) {
        glBindTexture(GL_TEXTURE_2D, kept.page->_id);
        glTexSubImage2D(GL_TEXTURE_2D, 0, kept.x, kept.y, kept.width, kept.height, GL_RGBA, GL_UNSIGNED_BYTE,
                        kept.pixels.data());
    }
}

Ref<Texture> Renderer::keep(int width, int height, const uint8_t* coverage)
{
    constexpr int kGap = 1;
    if (!_ready || width <= 0 || height <= 0 || width > kPageWidth || height > kPageHeight) return {};
    // Fills a page in rows and starts a new row where the width runs out: at x = 2040 a picture of
    // 20 doesn't fit in 2048, so y grows by the tallest height of the row.
    auto fits = [&](Page& page) {
        if (page.x + width > kPageWidth) {
            page.y += page.row;
            page.x = page.row = 0;
        }
        return page.y + height <= kPageHeight;
    };
    if (_pages.empty() || !fits(_pages.back())) {
        // The oldest page makes room, even if its pictures are still in use, so those taken from
        // it can't be kept for good.
        if (_pages.size() == kPages) {
            _oldPages.push_back(_pages.front().texture);
            _pages.erase(_pages.begin());
        }
        auto texture = make<GpuTexture>(kPageWidth, kPageHeight, GL_RGBA8);
        texture->_multiplied = texture->_ready = true;
        _pages.push_back({texture});
    }
    Page& page = _pages.back();
    std::vector<uint32_t> pixels(size_t(width) * height);
    // Repeats the coverage in all four bytes, which is white premultiplied with that alpha: 0x80
    // becomes 0x80808080. The text colour is multiplied in by the shader.
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = coverage[i] * 0x01010101u;
    // The pixels wait for the next flush(), but the returned picture can be drawn at once, since
    // the upload precedes the draw calls.
    _kept.push_back({page.texture, page.x, page.y, width, height, std::move(pixels)});
    Rect place{double(page.x), double(page.y), double(width), double(height)};
    page.x += width + kGap;
    page.row = std::max(page.row, height + kGap);
    return page.texture->picture()->region(place);
}
