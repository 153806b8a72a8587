#include "kit/BaseListItemRender.h"

#include "data/Common.h"
#include "kestor/Kestor.h"
#include "kit/BaseUI.h"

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

void BaseListItemRender::chosenByTap()
{
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (isTapped(event)) setIsSelected(true);
    });
}

void BaseListItemRender::chosenBy(Button* button, std::function<std::string()> whyNot)
{
    listen(button, "triggered", this, [this] { setIsSelected(true); });
    if (!whyNot) return;
    listen(this, TouchEvent::kType, this, [this, button = Weak<Button>(button), whyNot](TouchEvent& event) {
        if (button && !button->isEnabled() && isTapped(event)) Common::gameMain->alertMessage(whyNot());
    });
}

BaseUI* BaseListItemRender::window() const
{
    const Node* node = _owner ? _owner.get() : static_cast<const Node*>(this);
    for (Container* around = node->parent(); around; around = around->parent())
        if (auto* window = dynamic_cast<BaseUI*>(around)) return window;
    return nullptr;
}

Ref<Texture> BaseListItemRender::picture(const std::string& name) const
{
    const BaseUI* around = window();
    return around ? around->selectResByName(name) : nullptr;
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
