#pragma once

#include "platform/base/Value.h"

/// The channel of a message. Server and client send messages as "UserId&Time&Info&Name&Lv&vipLv&chatSort".
namespace ChatSort
{
enum : int { World = 0, Guild = 1, Private = 2, Unmasked = 3 };
}

/// Parses a line; absent if fields are missing. The text may contain the separator.
Value readChatLine(const std::string& line);
std::string writeChatLine(const Value& record);
/// Server notices have no sender.
inline bool isNotice(const Value& record) { return record["UserId"].toInt() < 1; }

/// The receiver of a private message: "Bob" for "@Bob hello".
std::string chatTarget(const std::string& text);
