#pragma once

#include "kit/assets/ResLoaderObj.h"
#include "platform/event/Event.h"
#include "platform/io/Files.h"

/// Reads a whole file of the package; a file in the update folder comes first. Keeps itself alive while it reads.
/// Event: "complete", always; `data` is empty if the file couldn't be read.
class URLLoaderBase : public Dispatcher
{
public:
    static constexpr std::string_view RES_UPDATE = Files::kOverride;
    static std::filesystem::path resolvePath(std::string_view path, bool onlyDynamic = false)
    {
        return onlyDynamic ? Files::overridePath(path) : Files::resolvePath(path);
    }

    void load(const std::string& path)
    {
        Files::read(this, path, [self = Ref(this)](std::optional<Bytes> file) {
            self->_fileData = std::move(file);
            self->dispatch("complete");
        });
    }
    const std::optional<Bytes>& data() const { return _fileData; }
    std::optional<Bytes> takeData() { return std::exchange(_fileData, std::nullopt); }

private:
    std::optional<Bytes> _fileData;
};

/// The same, together with the request that it belongs to.
class URLLoaderEx : public URLLoaderBase
{
public:
    explicit URLLoaderEx(Ref<ResLoaderObj> request) : resObj(std::move(request)) {}
    Ref<ResLoaderObj> resObj;
};
