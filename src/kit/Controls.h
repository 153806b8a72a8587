#pragma once

#include "kit/BaseUI.h"
#include "kit/ControlTypes.h"

/// Creates the control for one `info` element; null for an unknown type.
Ref<Node> makeControl(const BaseUI& window, ControlType type, const Xml& info);
