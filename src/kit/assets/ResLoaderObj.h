#pragma once

#include "platform/base/Pool.h"

#include <any>
#include <string>

/// What to load, and what the caller wants to remember of it. Belongs to the pool again once its receivers have run.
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

    int resType = 0;     ///< the caller's tag
    std::string resUrl;  ///< path in the package; textures without their file extension
    std::string resName; ///< the caller's key for the result
    int mapIndex = 0;    ///< page of a background that has several
    std::any data;
    bool isAutoRecycle = true;
};
