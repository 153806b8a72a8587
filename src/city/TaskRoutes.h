#pragma once

#include "platform/base/Value.h"

class City;

namespace city
{

/// Opens the window in which a task of this sort is done; nothing for the other sorts.
void openByTask(City& city, const Value& task);

} // namespace city
