#pragma once

#include "childclass/ChatClass.h"
#include "data/Windows.h"
#include "kit/Rows.h"

/// World, guild and private chat, and the server's notices.
class Chat : public ChatClass
{
public:
    /// The forbidden words in a text: rows of `language_chat`.
    static Value getChatIllegalityArrays(const std::string& text);
    static int getChatIllegalityCode(const std::string& text) { return getChatIllegalityArrays(text).size() > 0; }
    /// Replaces the forbidden words in a text with stars.
    static std::string maskIllegality(std::string text);

    static bool hasNews(); ///< whether there are private messages that the player hasn't seen
    void refreshPriChat(); ///< marks the private tab
    void refreshPrivateChat(const std::string& line);
    void dataReceive(int code, const Value& body) override;
    void refreshData() override; ///< the player has joined or left a guild
    void closeWin() override;

private:
    enum Tab { WorldTab = 1, SystemTab, GuildTab, PrivateTab };

    void initialize() override;
    void touched(TouchEvent& event);

    void changeChannel(int tab) override;
    void lock(const char* why);
    void aim(const std::string& chosen, int userId);
    void askHistory();
    void showLines(const Value& lines, bool onlyNotices = false);
    void addLine(const Value& record);
    void dropOldest();

    void pick(const Value& record);
    void sendChat() override;
    void giveBack(const std::string& text, int channel);
    const char* whyNotPrivate(const std::string& text) const;
    void receiveLine(const std::string& line);
    void delivered(int status);

    Tabs _tabs;
    int _channel = 0;    ///< the channel for the player's messages; unchanged while he reads the notices
    std::string _chosen; ///< "@Bob " for the player chosen from the list
    int _chosenId = 0;
    std::string _pending; ///< the private message sent last, until its answer arrives
    std::optional<double> _lastSent;
    Value _worldHistory = Value::list();
    bool _isLeaving = false;
};

namespace Common
{
inline Slot<Chat> chatWin;
}
void openChatWindow();
