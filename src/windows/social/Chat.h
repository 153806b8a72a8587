#pragma once

#include "data/NotBuilt.h"
#include "data/Windows.h"
#include "kit/BaseUI.h"

/// World, guild and private talk.
class Chat : public BaseUI
{
public:
    using BaseUI::BaseUI;

    /// The forbidden words in a text: rows of `language_chat`.
    static Value getChatIllegalityArrays(const std::string& text);
    static int getChatIllegalityCode(const std::string& text) { return getChatIllegalityArrays(text).size() > 0; }

    virtual void refreshPriChat() { notBuilt("Chat::refreshPriChat"); }
    virtual void refreshPrivateChat(const std::string& line) { notBuilt("Chat::refreshPrivateChat"); }
};
