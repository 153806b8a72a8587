#pragma once

#include "platform/display/Bitmap.h"
#include "platform/display/Movie.h"

#include <map>

/// The pictures of the native screens, by atlas and name.
class NativeResourceManager
{
public:
    using Call = std::function<void()>;
    static NativeResourceManager& instance();

    /// Cuts the pictures out of their file. Calls back at once when they are there already, later in any other case:
    /// when a file cannot be had, the atlas stays unknown.
    void loadResource(Object* owner, const std::string& resId, const std::string& xmlPath, const std::string& pngPath,
                      Call callBack);
    bool has(const std::string& resId) const { return _atlases.contains(resId); }
    Ref<Image> getBitmapByName(const std::string& resId, const std::string& resName) const; ///< none if unknown
    Ref<Bitmap> getBitmapDataByName(const std::string& resId, const std::string& resName) const;
    /// A text out of pictures named base + character.
    Ref<Bitmap> getNumberBitmap(const std::string& resId, const std::string& resBaseName,
                                const std::string& combinationString, double gap = 0) const;
    /// The animation that a clip file holds, none when it cannot be had.
    static void loadModuleMovie(Object* owner, const std::string& path, std::function<void(Ref<Movie>)> callBack);
    void deleteResouceByID(const std::string& resId) { _atlases.erase(resId); }
    void clear() { _atlases.clear(); }

private:
    NativeResourceManager() = default;
    std::map<std::string, std::map<std::string, Ref<Bitmap>>> _atlases;
};
