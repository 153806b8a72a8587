#pragma once

#include "platform/base/Value.h"

/// Hands each reply to the one receiver of its block of codes, if that is shown.
class DataRequestPack
{
public:
    static void Receive(int code, const Value& body);
};
