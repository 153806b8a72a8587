#pragma once

#include "native/NativeButton.h"

class TextNode;

/// One game server: its number and name, its state, and the player's head and level there. Event: "click".
class ListServerItem : public NativeButton
{
public:
    enum Status { Maintenance = 4 }; ///< 1 to 3 are kinds of open servers

    explicit ListServerItem(const std::string& up = "rightline", const std::string& down = "rightline2");

    const Value& serverData() const { return _serverData; }
    void setServerData(const Value& server);
    int serverStatus() const { return _serverStatus; }

private:
    void showState();

    Value _serverData;
    int _serverStatus = 0;
    Ref<TextNode> _text;
    Ref<Image> _state, _head, _level;
};
