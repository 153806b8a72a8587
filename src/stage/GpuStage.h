#pragma once

#include "platform/display/Container.h"

class BlockRender;
class MainRender;
class MapRender;
class RoleRender;

/// The game's layer on the device: its view port, and the way to its render tree. Made once, for the whole run.
class GpuStage : public Container
{
public:
    GpuStage();
    /// Announces the GPU context again, as after a loss.
    void restart();
    /// The design's 854 x 480 over the full width of a device, centred; parts may lie outside.
    static Rect viewPort(double fullWidth, double fullHeight);

    Kept<MainRender> mainRender; ///< none until its first frame
    Kept<MapRender> mapRender;
    Kept<RoleRender> roleRender;
    Kept<BlockRender> blockRender;
};
