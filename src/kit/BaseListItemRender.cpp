#include "kit/BaseListItemRender.h"

void BaseListItemRender::setIsSelected(bool selected)
{
    if (_isSelected == selected) return;
    _isSelected = selected;
    invalidate(Selected);
    dispatch("change");
}

bool BaseListItemRender::isTapped(const TouchEvent& event) const
{
    const Touch* touch = event.touch(this, TouchPhase::Ended);
    return touch && hits(touch->in(this)) && !(_owner && _owner->isScrolling());
}

void BaseListItemRender::redraw()
{
    data = _data;
    if (isInvalid(Data)) reDrawWithDataChanged();
    if (isInvalid(Selected)) selectedStateChanged();
    // A row that names no size of its own is as large as what it shows.
    Rect all = Container::localBounds();
    setContentSize(std::max(all.right(), 0.0), std::max(all.bottom(), 0.0));
}
