#include "windows/social/Chat.h"

#include "data/SQLite.h"

Value Chat::getChatIllegalityArrays(const std::string& text)
{
    Value words = SQLite::query("SELECT Info FROM language_chat WHERE Info <> '' AND instr(:text, Info) > 0",
                                SqlParameter::record({{"text", text}}));
    return words.isList() ? words : Value::list();
}
