#pragma once

#include "kit/BaseListItemRender.h"

/// A message with its sender, channel and time. A tap on the name selects the row.
class ChatListItem_Chat : public BaseListItemRender
{
public:
    ChatListItem_Chat();

private:
    bool isOnName(const Touch& touch) const;
    void reDrawWithDataChanged() override;
    std::string tag() const;
    std::string words() const;

    Ref<Image> _badge = make<Image>(), _vip = make<Image>(), _line = make<Image>();
    Ref<Label> _lv, _name, _time, _text;
};
