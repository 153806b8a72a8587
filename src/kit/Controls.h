#pragma once

#include "kit/BaseUI.h"

/// The control of one `info` element: types 1 to 15; none for an unknown type.
Ref<Node> makeControl(const BaseUI& window, int type, const Xml& info);
