#pragma once

#include "platform/base/Log.h"

/// For operations of objects that are still to be built: their names in the log, once each.
inline void notBuilt(std::string_view operation) { logOnce("Not built yet: " + std::string(operation)); }
