#pragma once

#include "platform/ui/Label.h"

/// Event: "triggered" when a touch that began on it ends on it and has not become a scroll.
class Button : public Control
{
public:
    Button() = default;
    Button(Texture* up, Texture* down = nullptr);

    // Skins can be changed at any time. The button has the size of the default skin, unless its size was set.
    Node* defaultSkin() const { return _defaultSkin; }
    void setDefaultSkin(Node* skin) { setSkin(_defaultSkin, skin); }
    Node* downSkin() const { return _downSkin; }
    void setDownSkin(Node* skin) { setSkin(_downSkin, skin); }
    Node* disabledSkin() const { return _disabledSkin; }
    void setDisabledSkin(Node* skin) { setSkin(_disabledSkin, skin); }
    /// Shows an icon in the middle, moved by an offset: one for the normal state, one while the button is pressed.
    void setIcon(Node* icon, Point offset = {}, Point downOffset = {});
    void setLabel(std::string text, TextFormat format = {});

    /// True while the finger that pressed it is still down.
    bool held() const { return _finger != Touch::kNoFinger; }

protected:
    void redraw() override;
    void handle(Event& event) override;
    virtual void triggered();
    virtual Node* currentSkin() const;
    void setSkin(Ref<Node>& slot, Node* skin);

    Ref<Node> _defaultSkin, _downSkin, _disabledSkin, _icon;

private:
    void centre(Node* part, Point offset);

    Ref<Node> _shownSkin;
    Ref<Label> _label;
    Point _iconOffset, _iconDownOffset;
    int _finger = Touch::kNoFinger;
    bool _down = false; ///< whether it looks pressed: the finger is on it
};

/// Changes its state at a tap, before "triggered" is dispatched. Event: "change" when the state has changed, also by
/// code.
class ToggleButton : public Button
{
public:
    ToggleButton() = default;
    bool isSelected() const { return _selected; }
    virtual void setSelected(bool selected);
    bool isToggle = true;
    void setSelectedSkin(Node* skin) { setSkin(_selectedSkin, skin); }
    Node* selectedSkin() const { return _selectedSkin; }

protected:
    void triggered() override;
    Node* currentSkin() const override;
    Ref<Node> _selectedSkin;

private:
    bool _selected = false;
};

/// A toggle button with a check mark and a label.
class CheckBox : public ToggleButton
{
public:
    CheckBox(Node* box, Node* mark, std::string text = {}, TextFormat format = {});

protected:
    void redraw() override;

private:
    Ref<Node> _box, _mark;
    Ref<Label> _text;
};
