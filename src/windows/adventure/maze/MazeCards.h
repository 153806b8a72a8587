#pragma once

#include "platform/display/Container.h"

/// Moves cards into a row in the middle of the screen, one after the other from the right.
void dealCards(const std::vector<Node*>& cards, double width, double y);
