#pragma once

#include "platform/base/Value.h"

#include <optional>

/// Decodes the AMF 3 value at the start of the bytes; empty if it is damaged or nested too deeply. Null becomes absent.
std::optional<Value> decodeAmf(std::string_view bytes);
/// Used by the local server, and to copy values.
std::string encodeAmf(const Value& value);
