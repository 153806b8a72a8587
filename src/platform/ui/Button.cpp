/*
 * Turns touches into "triggered" events and shows the matching skin, with an icon and a label
 * centred on it. The setters store their value and request a redraw; redraw() then asks
 * currentSkin() which node to show and swaps it in. handle() follows one finger from its start to
 * its end and keeps _down, which the next redraw reads. The toggle button hooks into triggered()
 * and currentSkin(), while the check box replaces redraw() and lays out its own parts.
 */
#include "platform/ui/Button.h"

#include "platform/ui/Scroller.h"

Button::Button(Texture* up, Texture* down)
{
    setDefaultSkin(make<Image>(up));
    if (down) setDownSkin(make<Image>(down));
}

void Button::setSkin(Ref<Node>& slot, Node* skin)
{
    if (slot == skin) return;
    slot = skin;
    invalidate(Skin);
}

void Button::setIcon(Node* icon, Point offset, Point downOffset)
{
    // redraw() adds the current icon but never removes an old one, so that happens here. The same
    // icon stays in place and just gets new offsets.
    if (_icon && _icon != icon) remove(_icon);
    _icon = icon;
    _iconOffset = offset;
    _iconDownOffset = downOffset;
    invalidate(Skin);
}

void Button::setLabel(std::string text, TextFormat format)
{
    if (!_label) _label = make<Label>();
    _label->setFormat(std::move(format));
    _label->setText(std::move(text));
    invalidate(Skin);
}

Node* Button::currentSkin() const
{
    if (!isEnabled() && _disabledSkin) return _disabledSkin;
    return _down && _downSkin ? _downSkin : _defaultSkin;
}

void Button::redraw()
{
    Node* skin = currentSkin();
    if (skin != _shownSkin) {
        if (!skin)
            remove(_shownSkin);
        else if (contains(_shownSkin))
            replace(_shownSkin, skin);
        else
            addPart(skin);
        // replace() doesn't pass through addPart(), which would have made the skin untouchable.
        if (skin) skin->setTouchable(false);
        _shownSkin = skin;
    }
    if (skin && _explicitWidth >= 0) skin->setWidth(_explicitWidth);
    if (skin && _explicitHeight >= 0) skin->setHeight(_explicitHeight);
    // The default skin gives the size even while another skin is shown, so pressing doesn't resize
    // the button.
    if (_defaultSkin) setContentSize(_defaultSkin->width(), _defaultSkin->height());

    if (_icon && _icon->parent() != this) addPart(_icon, _shownSkin);
    if (_icon) centre(_icon, _down ? _iconDownOffset : _iconOffset);
    if (_label && _label->parent() != this) addPart(_label, _icon ? _icon : _shownSkin);
    if (_label) centre(_label, {});
}

void Button::centre(Node* part, Point offset)
{
    // During redraw() this returns the size just set, without a nested redraw. A button 100 wide
    // with an icon 20 wide and an offset of 3 puts the icon at x = 43.
    Rect own = localBounds();
    part->move((own.width - part->width()) / 2 + offset.x, (own.height - part->height()) / 2 + offset.y);
}

void Button::handle(Event& event)
{
    static const EventType kTouch(TouchEvent::kType);
    if (event.type != kTouch) return;
    const auto& touches = static_cast<TouchEvent&>(event);
    if (!held()) {
        const Touch* began = touches.touch(this, TouchPhase::Began);
        if (!began) return;
        _finger = began->id;
    }
    for (const Touch& touch : touches.touches) {
        if (touch.id != _finger) continue;
        // A button disabled during a press still follows its finger to the end, but doesn't
        // trigger.
        bool on = isEnabled() && hits(touch.in(this)) && !Scroller::isDraggedBy(touch);
        bool ended = touch.phase == TouchPhase::Ended;
        if (ended) _finger = Touch::kNoFinger;
        if (std::exchange(_down, on && !ended) != _down) invalidate(State);
        if (ended && on) triggered();
        return;
    }
}

void Button::triggered() { dispatch("triggered"); }

void ToggleButton::setSelected(bool selected)
{
    if (_selected == selected) return;
    _selected = selected;
    invalidate(Selected);
    dispatch("change");
}

void ToggleButton::triggered()
{
    // A tab that was selected when the touch began is untouchable by now, and must stay selected.
    if (isToggle && touchable()) setSelected(!_selected);
    Button::triggered();
}

Node* ToggleButton::currentSkin() const
{
    // A disabled skin beats the selected one, and the selected one beats the down skin.
    bool greyed = !isEnabled() && _disabledSkin;
    return _selected && _selectedSkin && !greyed ? _selectedSkin.get() : Button::currentSkin();
}

static constexpr double kCheckGap = 6;

CheckBox::CheckBox(Node* box, Node* mark, std::string text, TextFormat format)
    : _box(box), _mark(mark), _text(make<Label>(std::move(text), std::move(format)))
{
    // Each part goes in below the previous ones, so the box ends up lowest with the mark above it.
    addPart(_text);
    addPart(_mark);
    addPart(_box);
}

void CheckBox::redraw()
{
    double height = std::max(_box->height(), _text->height());
    _box->setY((height - _box->height()) / 2);
    _mark->move((_box->width() - _mark->width()) / 2, (height - _mark->height()) / 2);
    _mark->setVisible(isSelected());
    _text->move(_box->width() + kCheckGap, (height - _text->height()) / 2);
    // With a box 20 wide and a text 50 wide, the text starts at 26 and the width is 76. Without
    // text the gap doesn't count and the width is 20.
    setContentSize(_text->text().empty() ? _box->width() : _text->x() + _text->width(), height);
}
