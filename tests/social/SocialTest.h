#pragma once

#include "goods/GoodsTest.h"
#include "server/State.h"

/// The whole game, for tests with other players.
class SocialTest : public GoodsTest
{
protected:
    void press(const std::string& control)
    {
        tap(control);
        settle();
        step(0.6);
        settle();
    }
    /// Types into an input as the keyboard does.
    void write(const char* input, const std::string& text)
    {
        auto* field = static_cast<TextInput*>(find(input));
        field->setText("");
        field->setFocus();
        field->type(text);
    }
    /// Makes the player a member of a guild.
    void enterGuild()
    {
        joinGuild(*server, guilds(*server)[0]);
        settle();
        ASSERT_GT(Common::userGuildId, 0);
    }
};
