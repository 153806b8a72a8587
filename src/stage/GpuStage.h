#pragma once

#include "platform/display/Container.h"

class BlockRender;
class MainRender;
class MapRender;
class RoleRender;

/// The game's layer on the device: its view port, and the way to its render tree. Made once, for the whole run.
/// Event: "ready", when the pictures that everybody draws from are there.
class GpuStage : public Container
{
public:
    GpuStage();
    /// Announces the GPU context again, as after a loss.
    void restart();
    /// Where the design's 854 x 480 stand on a device: whole, centred, as large as they can be.
    static Rect viewPort(double fullWidth, double fullHeight);
    static Rect viewPort(); ///< on this one
    static Rect screen();   ///< all that this one shows, in their units: more beside them, or above and below

    Kept<MainRender> mainRender; ///< none until its first frame
    Kept<MapRender> mapRender;
    Kept<RoleRender> roleRender;
    Kept<BlockRender> blockRender;
};
