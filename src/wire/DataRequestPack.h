#pragma once

#include "platform/base/Value.h"

/// Passes each message of the server to the request that it answers, or else to the receiver of its block of codes, if
/// that is visible.
class DataRequestPack
{
public:
    static void Receive(int code, const Value& body);
};
