#pragma once

#include "baseClass/BaseUI.h"

/// The control of one `info` element: types 1 to 15; none for an unknown type.
Ref<Node> makeControl(const BaseUI& window, int type, const Xml& info);

/// Reads a packaged texture file and puts it on the GPU; none when it cannot be had.
void loadAtlas(Object* owner, const std::string& url, std::function<void(Texture*)> done);
