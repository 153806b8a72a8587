/*
 * Shares one atlas of the run's pictures and works out frame sizes from its table.
 */
#include "parkour/ParkourElementResource.h"

ParkourElementResource& ParkourElementResource::getInstance()
{
    static Ref<ParkourElementResource> instance = make<ParkourElementResource>();
    return *instance;
}

Rect ParkourElementResource::sizeOf(const std::string& name) const
{
    Xml info = row(name);
    // A strip 600 wide with 4 frames gives 150; a missing count acts as 1.
    return {0, 0, info.real("w") / std::max(info.integer("f"), 1), info.real("h")};
}
