#pragma once

#include "platform/ui/Label.h"

#include <deque>

class BaseUI;

/// Shows messages one after the other on a plate, which disappears after the last one.
class MessageCenterTip : public Container
{
public:
    explicit MessageCenterTip(const BaseUI* window);
    void appendTip(const std::string& message, double delay = 1); ///< `delay`: how long it stays, in seconds

private:
    struct MessageItem {
        std::string message;
        double delay;
    };
    void showNext();

    Ref<Label> _text;
    std::deque<MessageItem> _queue;
};
