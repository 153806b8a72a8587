#pragma once

#include "platform/base/Pool.h"

#include <any>
#include <string>

/// A request to load a file, with the caller's own data. Returned to the pool after the receivers have run.
class ResLoaderObj : public Object
{
public:
    static Ref<ResLoaderObj> getResLoaderObject() { return Pool<ResLoaderObj>::take(); }
    static Ref<ResLoaderObj> getResLoaderObject(int resType, std::string resUrl, std::string resName = {})
    {
        Ref<ResLoaderObj> request = getResLoaderObject();
        request->resType = resType;
        request->resUrl = std::move(resUrl);
        request->resName = std::move(resName);
        return request;
    }
    void recycle() { Pool<ResLoaderObj>::give(this); }
    void reset()
    {
        resType = mapIndex = 0;
        resUrl.clear();
        resName.clear();
        data.reset();
        isAutoRecycle = true;
    }

    int resType = 0;     ///< any number, for the caller
    std::string resUrl;  ///< path in the package; textures without their file extension
    std::string resName; ///< the caller's key for the result
    int mapIndex = 0;    ///< page number of a background with several pages
    std::any data;
    bool isAutoRecycle = true;
};
