#pragma once

#include "platform/display/Node.h"

#include <string>
#include <vector>

/// One control of a window's layout.
struct ComObj {
    Ref<Node> objCom;
    std::string funName;
    std::string key;
    std::string bindName;
    std::string eventType;
    std::vector<std::string> argObjArr;
    bool isData = false;
};
