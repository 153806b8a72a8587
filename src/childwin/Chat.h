#pragma once

#include "baseClass/BaseUI.h"
#include "common/Windows.h"

/// World, guild and private talk.
class Chat : public BaseUI
{
public:
    using BaseUI::BaseUI;

    virtual void refreshPrivateChat(const std::string& line) { notBuilt("Chat::refreshPrivateChat"); }
};
