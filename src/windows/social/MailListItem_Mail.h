#pragma once

#include "kit/BaseListItemRender.h"

/// One mail of the list: read, unread or with something in it.
class MailListItem_Mail : public BaseListItemRender
{
public:
    MailListItem_Mail();

private:
    void reDrawWithDataChanged() override;
    void selectedStateChanged() override;

    Ref<Image> _frame = make<Image>(), _icon = make<Image>();
    Ref<Label> _title, _sender, _date;
};
