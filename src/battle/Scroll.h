#pragma once

// How the picture follows the fight. An offset is the x of the actor layer: 0 at the map's left end, negative beyond.

/// The offset that brings a point of the map to the middle of the screen.
double scrollTo(double mapX);
/// Keeps the screen between the map's ends; the left one wins where both don't fit.
double scrollInside(double offset, int minMapX, int maxMapX);
/// One frame's way towards the goal.
double scrollStep(double offset, double goal, double seconds);
