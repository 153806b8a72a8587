/*
 * Shared behaviour of list rows: selection by touch or button, helpers that place parts and
 * pictures, and the redraw. A changed value only marks the row invalid; redraw() later hands it to
 * the subclass hooks. Pictures come from the window around the row, so a row outside a window gets
 * null textures.
 */
#include "kit/BaseListItemRender.h"

#include "data/Game.h"
#include "kestor/Kestor.h"
#include "kit/Visual.h"

void BaseListItemRender::setIsSelected(bool selected)
{
    // Setting the state that the row already has causes neither a redraw nor a second "change".
    if (_isSelected == selected) return;
    _isSelected = selected;
    invalidate(Selected);
    dispatch("change");
}

bool BaseListItemRender::isTapped(const TouchEvent& event) const
{
    return isTap(event, this) && !(_owner && _owner->isScrolling());
}

void BaseListItemRender::selectOnTap()
{
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (isTapped(event)) setIsSelected(true);
    });
}

void BaseListItemRender::selectOnButton(Button* button, std::function<std::string()> whyNot)
{
    listen(button, "triggered", this, [this] { setIsSelected(true); });
    if (!whyNot) return;
    // The button is held weakly, so the listener doesn't keep it alive and does nothing once it is
    // gone.
    listen(this, TouchEvent::kType, this, [this, button = Weak<Button>(button), whyNot](TouchEvent& event) {
        if (button && !button->isEnabled() && isTapped(event)) Common::gameMain->alertMessage(whyNot());
    });
}

Ref<Label> BaseListItemRender::addLabel(double x, double y, double width, TextFormat format)
{
    auto label = put(make<Label>(std::string(), format), x, y);
    if (width) label->setWidth(width);
    label->setTouchable(false);
    return label;
}

void BaseListItemRender::lay(Image* ground, const std::string& name)
{
    ground->setTexture(picture(name));
    setWidth(ground->width());
    setHeight(ground->height());
}

void BaseListItemRender::setButtonPictures(MyButton* button, const std::string& normal, const std::string& pressed,
                                           const std::string& disabled)
{
    button->setDefaultSkin(make<Image>(picture(normal)));
    button->setDownSkin(make<Image>(picture(pressed)));
    if (!disabled.empty()) button->setDisabledSkin(make<Image>(picture(disabled)));
}

BaseUI* BaseListItemRender::window() const
{
    // Starting at the list finds the window even for a row that has an owner but no parent yet.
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
    // Without a size of its own, a row is as large as its content.
    Rect all = Container::localBounds();
    // Measured from the row's origin: a part at x 64 that is 130 wide makes it 194 wide. A
    // negative extent counts as 0.
    setContentSize(std::max(all.right(), 0.0), std::max(all.bottom(), 0.0));
}
