/*
 * Cuts pictures out of a GPU texture without copying pixels: each is a reference to the shared
 * base plus a rectangle. An atlas finds its rectangles by binary search, so its list must stay
 * sorted.
 */
#include "platform/display/Texture.h"

#include "platform/io/Xml.h"

Ref<Texture> Texture::region(const Rect& rect) const
{
    // The offsets add up, so a part of a part refers to the base directly.
    return make<Texture>(_base, Rect{_rect.x + rect.x, _rect.y + rect.y, rect.width, rect.height});
}

void Texture::releaseBase()
{
    if (_base) _base->release();
}

TextureAtlas::TextureAtlas(Texture* texture, const Xml& description) : _texture(texture)
{
    for (const Xml& info : description.children("info"))
        _regions.emplace_back(info.attribute("name"),
                              Rect{info.real("x"), info.real("y"), info.real("w"), info.real("h")});
    // Stable, so of two equal names the lookup finds the one that comes first in the description.
    std::stable_sort(_regions.begin(), _regions.end(), [](auto& a, auto& b) { return a.first < b.first; });
}

static auto place(const std::vector<std::pair<std::string, Rect>>& regions, std::string_view name)
{
    return std::lower_bound(regions.begin(), regions.end(), name,
                            [](auto& region, auto& n) { return region.first < n; });
}

void TextureAtlas::addRegion(std::string name, const Rect& rect)
{
    // Searches before the name is moved away. An equal name goes in front of the older one and so
    // hides it.
    auto at = place(_regions, name);
    _regions.insert(at, {std::move(name), rect});
}

Ref<Texture> TextureAtlas::getTexture(std::string_view name) const
{
    auto found = place(_regions, name);
    return found != _regions.end() && found->first == name ? _texture->region(found->second) : nullptr;
}

static std::vector<Ref<Texture>> cut(const Texture* strip, int count, double width)
{
    std::vector<Ref<Texture>> frames;
    for (int i = 0; i < count; ++i) frames.push_back(strip->region({i * width, 0, width, strip->height()}));
    return frames;
}

std::vector<Ref<Texture>> cutWhole(const Texture* strip, int count)
{
    // A strip of 100 px with 3 frames gives 33 px each and leaves out the last pixel.
    return cut(strip, count, std::trunc(strip->width() / count));
}

std::vector<Ref<Texture>> cutExact(const Texture* strip, int count)
{
    return cut(strip, count, strip->width() / count);
}
