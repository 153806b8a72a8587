#pragma once

#include "kit/BaseListItemRender.h"

/// A mail in the list. Its icon shows whether it is unread, read, or contains goods.
class MailListItem_Mail : public BaseListItemRender
{
public:
    MailListItem_Mail() { selectOnTap(); }

private:
    void reDrawWithDataChanged() override;
    void selectedStateChanged() override;

    Ref<Image> _frame = put(make<Image>()), _icon = put(make<Image>(), 10, 10);
    Ref<Label> _title = addLabel(68, 10, 244, {.size = 19, .bold = true}), _sender = addLabel(68, 40, 0, {.size = 15}),
               _date = addLabel(212, 40, 100, {.size = 15, .align = Align::Right});
};
