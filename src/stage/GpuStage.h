#pragma once

#include "platform/display/Container.h"

class BlockRender;
class MainRender;
class MapRender;
class RoleRender;

/// The game's area on the device's screen, and the way to its render tree. Made once, for the whole run.
/// Event: "ready" when the shared pictures are loaded.
class GpuStage : public Container
{
public:
    GpuStage();
    /// Sends "contextCreated" again, as after a lost GPU context.
    void restart();
    /// The area for the design's 854 x 480 on a screen of this size: as large as possible, and centred.
    static Rect viewPort(double fullWidth, double fullHeight);
    static Rect viewPort(); ///< on this device
    /// The whole screen in the design's units; on most devices it is wider or higher than 854 x 480.
    static Rect screen();

    ForwardRef<MainRender> mainRender; ///< null until the first frame
    ForwardRef<MapRender> mapRender;
    ForwardRef<RoleRender> roleRender;
    ForwardRef<BlockRender> blockRender;
};
