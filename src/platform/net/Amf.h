#pragma once

#include "platform/base/Value.h"

#include <optional>

/// One AMF 3 value from the front of a body; none when it is damaged or nests too deep. Null decodes to absent.
std::optional<Value> decodeAmf(std::string_view bytes);
/// The local server speaks with this.
std::string encodeAmf(const Value& value);
