/*
 * Turns a sheet picture and its XML description into named bitmaps and keeps them by atlas id.
 * Loading is a chain of callbacks: read the description, read the picture, decode it, cut it,
 * store the result. The lookups see only what a finished load has stored, so they return null for
 * an atlas that is still loading, has failed or was deleted. Number texts are put together from
 * those same pictures. Animations take a similar path but aren't kept here.
 */
#include "native/NativeResourceManager.h"

#include "platform/io/Xml.h"

NativeResourceManager& NativeResourceManager::instance()
{
    static NativeResourceManager manager;
    return manager;
}

// Copies each described rectangle into a bitmap of its own, at the density of the sheet. If a name
// occurs twice, the later entry wins.
static std::map<std::string, Ref<Bitmap>> cut(const Bitmap& sheet, const Xml& description)
{
    std::map<std::string, Ref<Bitmap>> pictures;
    for (const Xml& info : description.children()) {
        int width = info.integer("w"), height = info.integer("h");
        // Sizes from 1 to 4096 pass. A skipped entry simply has no picture, so looking up its name
        // gives null.
        if (width <= 0 || height <= 0 || width > 4096 || height > 4096) continue;
        auto picture = make<Bitmap>(width, height, 0xFFFFFF, 1, sheet.density());
        picture->copy(sheet, {info.real("x"), info.real("y"), double(width), double(height)}, 0, 0);
        pictures[info.attribute("name")] = picture;
    }
    return pictures;
}

void NativeResourceManager::loadResource(Object* owner, const std::string& resId, const std::string& xmlPath,
                                         const std::string& pngPath, Call callBack)
{
    if (has(resId)) return callBack();
    Files::read(owner, xmlPath, [=, this](std::optional<Bytes> file) {
        auto description = file ? Xml::parse(*file) : std::nullopt;
        auto refused = [=, this] { // refuses both files, which belong together
            // Both reports are made before either result is tested. Joined directly by ||, a true
            // first result would keep the second file from being reported.
            bool isTextUpdated = Files::reportDamaged(xmlPath), isPictureUpdated = Files::reportDamaged(pngPath);
            isTextUpdated || isPictureUpdated ? loadResource(owner, resId, xmlPath, pngPath, callBack) : callBack();
        };
        if (!description) return refused();
        Files::read(owner, pngPath, [=, this](std::optional<Bytes> png) {
            Bitmap::decode(owner, png.value_or(""), [=, this](Ref<Bitmap> sheet) {
                if (!sheet) return refused();
                // Stored before the callback, which can therefore look up pictures at once.
                _atlases[resId] = cut(*sheet, *description);
                callBack();
            });
        });
    });
}

Ref<Bitmap> NativeResourceManager::getBitmapDataByName(const std::string& resId, const std::string& resName) const
{
    auto atlas = _atlases.find(resId);
    if (atlas == _atlases.end()) return nullptr;
    auto picture = atlas->second.find(resName);
    return picture == atlas->second.end() ? nullptr : picture->second;
}

Ref<Image> NativeResourceManager::getBitmapByName(const std::string& resId, const std::string& resName) const
{
    auto bitmap = getBitmapDataByName(resId, resName);
    return bitmap ? make<Image>(bitmap->texture()) : nullptr;
}

Ref<Bitmap> NativeResourceManager::getNumberBitmap(const std::string& resId, const std::string& resBaseName,
                                                   const std::string& combinationString, double gap) const
{
    std::vector<Ref<Bitmap>> glyphs;
    int width = 0, height = 0;
    // Goes byte by byte, so a character of several bytes would be looked up in pieces.
    for (char character : combinationString) {
        auto glyph = getBitmapDataByName(resId, resBaseName + character);
        if (!glyph) return nullptr;
        width += glyph->width();
        height = std::max(height, glyph->height());
        glyphs.push_back(glyph);
    }
    // An empty text gives null too; glyphs[0] below needs at least one glyph.
    if (glyphs.empty()) return nullptr;
    auto text = make<Bitmap>(width, height, 0, 0, glyphs[0]->density());
    double x = 0;
    for (const auto& glyph : glyphs) {
        text->copy(*glyph, {0, 0, double(glyph->width()), double(glyph->height())}, x, 0);
        // Widths 10 and 12 with a gap of -2 make a bitmap 22 wide, with the glyphs at 0 and 8; the
        // last 2 columns stay unused.
        x += glyph->width() + gap;
    }
    return text;
}

void NativeResourceManager::loadModuleMovie(Object* owner, const std::string& path,
                                            std::function<void(Ref<Movie>)> callBack)
{
    Files::read(owner, path, [=](std::optional<Bytes> file) {
        Movie::open(owner, file.value_or(""), [=](Ref<Movie> movie) {
            // The file is reported only if no movie came out of it. A true answer starts the whole
            // load again, otherwise the caller gets the null.
            bool isWorthIt = !movie && Files::reportDamaged(path);
            isWorthIt ? loadModuleMovie(owner, path, callBack) : callBack(movie);
        });
    });
}
