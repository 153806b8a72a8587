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

    /// Loads an atlas and cuts it into its pictures. `callBack` is called at once if that has happened before, else
    /// later, even if a file is missing: then has() stays false.
    void loadResource(Object* owner, const std::string& resId, const std::string& xmlPath, const std::string& pngPath,
                      Call callBack);
    bool has(const std::string& resId) const { return _atlases.contains(resId); }
    Ref<Image> getBitmapByName(const std::string& resId, const std::string& resName) const; ///< null if unknown
    Ref<Bitmap> getBitmapDataByName(const std::string& resId, const std::string& resName) const;
    /// Builds a text from pictures that are named base + character; null if one is missing.
    Ref<Bitmap> getNumberBitmap(const std::string& resId, const std::string& resBaseName,
                                const std::string& combinationString, double gap = 0) const;
    /// Loads an animation; null if its file is missing or damaged.
    static void loadModuleMovie(Object* owner, const std::string& path, std::function<void(Ref<Movie>)> callBack);
    void deleteResouceByID(const std::string& resId) { _atlases.erase(resId); }
    void clear() { _atlases.clear(); }

private:
    NativeResourceManager() = default;
    std::map<std::string, std::map<std::string, Ref<Bitmap>>> _atlases;
};
