#pragma once

#include "platform/ui/Label.h"

#include <deque>

class BaseUI;

/// Tells what has happened, one text after the other, on a plate that stays until the last.
class MessageCenterTip : public Container
{
public:
    explicit MessageCenterTip(const BaseUI* window);
    void appendTip(const std::string& message, double delay = 1); ///< seconds for which it stands

private:
    struct MessageItem {
        std::string message;
        double delay;
    };
    void showNext();

    Ref<Label> _text;
    std::deque<MessageItem> _queue;
};
