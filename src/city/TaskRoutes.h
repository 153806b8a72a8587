#pragma once

#include "platform/base/Value.h"

class City;

namespace city
{

/// Opens the window where this kind of task is done, if there is one.
void openByTask(City& city, const Value& task);

} // namespace city
