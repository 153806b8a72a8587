#pragma once

// Scrolling. An offset is the x of the layer with the fighters: 0 at the left end of the map, negative to the right of
// it.

/// The offset that centres a point of the map on the screen.
double scrollTo(double mapX);
/// Limits an offset to the map. On maps that are too narrow the left end counts.
double scrollInside(double offset, int minMapX, int maxMapX);
/// The offset after one frame of moving towards the goal.
double scrollStep(double offset, double goal, double seconds);
