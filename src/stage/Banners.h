#pragma once

#include "platform/display/Container.h"

/// Makes a tip, for example for the effect of a potion: green text on a dark band.
Ref<Container> tipBanner(const std::string& text);
