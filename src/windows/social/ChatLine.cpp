/*
 * Converts between the text line of a chat message and a record of its fields. kFields fixes the
 * order in both directions.
 */
#include "windows/social/ChatLine.h"

#include "platform/text/Markup.h"
#include "wire/GameDebug.h"

static constexpr const char* kFields[] = {"UserId", "Time", "Info", "Name", "Lv", "vipLv", "chatSort"};
static constexpr size_t kText = 2;

Value readChatLine(const std::string& line)
{
    std::vector<std::string> parts = split(line, "&");
    if (parts.size() < std::size(kFields)) {
        GameDebug::reportBugInfo("[Chat]聊天字符串不符合规则 -> 【> " + line + " <】", 504);
        return {};
    }
    // Surplus separators are taken to be part of the text: "1&t&a&b&Bob&5&0&2" has eight parts, so
    // "b" joins "a" again and seven remain.
    for (; parts.size() > std::size(kFields); parts.erase(parts.begin() + kText + 1))
        parts[kText] += "&" + parts[kText + 1];
    Value record = Value::record({});
    for (size_t i = 0; i < parts.size(); ++i) record.set(kFields[i], oneLine(parts[i]));
    return record;
}

std::string writeChatLine(const Value& record)
{
    Value fields = Value::list();
    for (const char* field : kFields) fields.push(record[field]);
    return fields.join("&");
}

std::string chatTarget(const std::string& text)
{
    size_t at = text.find('@');
    return at == text.npos ? "" : text.substr(at + 1, text.find(' ', at) - at - 1);
}
