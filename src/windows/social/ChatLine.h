#pragma once

#include "platform/base/Value.h"

/// How server and client pass what somebody said: "UserId&Time&Info&Name&Lv&vipLv&chatSort".
namespace ChatSort
{
enum : int { World = 0, Guild = 1, Private = 2, Unmasked = 3 };
}

/// The record of a line; absent for one that isn't whole. Its text may hold the separator.
Value readChatLine(const std::string& line);
std::string writeChatLine(const Value& record);
/// Server notices have no sender.
inline bool isNotice(const Value& record) { return record["UserId"].toInt() < 1; }

/// To whom a private text goes: "@Bob hello" is for Bob.
std::string chatTarget(const std::string& text);
