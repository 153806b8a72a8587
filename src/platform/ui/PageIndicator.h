#pragma once

#include "platform/ui/Control.h"

/// Shows one symbol for each page. Event: "change" when the player has chosen a page, not when code has.
class PageIndicator : public Control
{
public:
    PageIndicator(Texture* normal, Texture* selected);
    void setPageCount(int count);
    int pageCount() const { return _count; }
    void setSelectedIndex(int index);
    int selectedIndex() const { return _selected; }

protected:
    void redraw() override;
    void handle(Event& event) override;

private:
    Ref<Texture> _normal, _chosen;
    std::vector<Ref<Image>> _symbols;
    int _count = 0, _selected = 0;
};
