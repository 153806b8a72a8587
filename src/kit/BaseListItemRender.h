#pragma once

#include "kit/MyButton.h"

/// Base class of list rows. The parts of a row are fields, added with put() from back to front:
///     Ref<Image> _ground = put(make<Image>());
///     Ref<Label> _name = addLabel(64, 21, 130, {.size = 16});
/// Event: "change" when its selection changes.
class BaseListItemRender : public Control, public ListRow
{
public:
    bool isSelected() const { return _isSelected; }
    void setIsSelected(bool selected);
    int index() const { return _index; }
    List* owner() const { return _owner.get(); }

    void setRowData(const Value& data) override { change(_data, data); }
    void setRowIndex(int index) override { change(_index, index); }
    void setOwner(List* owner) override { change(_owner, owner); }
    void setRowSelected(bool selected) override { setIsSelected(selected); }
    bool rowSelected() const override { return _isSelected; }

protected:
    BaseListItemRender() = default;
    /// Builds or updates the row from `_data`. Called before the next draw.
    virtual void reDrawWithDataChanged() {}
    /// Called after reDrawWithDataChanged(): shows or hides the selected look.
    virtual void selectedStateChanged() {}
    /// Whether a touch ended in the row and was no scroll.
    bool isTapped(const TouchEvent& event) const;
    // Call one of these in the constructor. The window then reacts with onRow() (kit/Rows.h).
    void selectOnTap();
    /// Only the button selects the row; while it is disabled, a tap on the row shows the reason.
    void selectOnButton(Button* button, std::function<std::string()> whyNot = {});

    // Its parts
    template <class T> Ref<T> put(Ref<T> part, double x = 0, double y = 0)
    {
        part->move(x, y);
        add(part);
        return part;
    }
    /// A label that takes no touches; width 0 = as wide as its text.
    Ref<Label> addLabel(double x, double y, double width, TextFormat format);
    /// Sets a background picture; the row becomes as large as that.
    void lay(Image* ground, const std::string& name);
    /// Sets the button's pictures; without the third one it looks the same when disabled.
    void setButtonPictures(MyButton* button, const std::string& normal, const std::string& pressed,
                           const std::string& disabled = {});
    /// The window that contains the list, and one of its pictures.
    BaseUI* window() const;
    Ref<Texture> picture(const std::string& name) const;
    void redraw() override;

    bool _isSelected = false;
    Value _data;
    int _index = 0;
    Weak<List> _owner;

private:
    template <class T, class V> void change(T& field, const V& value)
    {
        if (field == value) return;
        field = value;
        invalidate(Data);
    }
};
