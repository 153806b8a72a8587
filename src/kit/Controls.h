#pragma once

#include "kit/BaseUI.h"
#include "kit/ControlTypes.h"

/// The control of one `info` element; none for an unknown type.
Ref<Node> makeControl(const BaseUI& window, ControlType type, const Xml& info);
