#pragma once

#include "kit/MyButton.h"

/// Base of the rows of lists. Its parts are fields that put() places, from the bottom up:
///     Ref<Image> _ground = put(make<Image>());
///     Ref<Label> _name = words(64, 21, 130, {.size = 16});
/// Event: "change" when its selection changes; its list then follows.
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
    /// Builds or refreshes the row from `_data`, at the next draw.
    virtual void reDrawWithDataChanged() {}
    /// After it: shows or hides the selected look.
    virtual void selectedStateChanged() {}
    /// A touch has ended in the row, and it was no scroll.
    bool isTapped(const TouchEvent& event) const;
    // For the constructor: how the row is chosen. What that does, onRow() of the window tells.
    void chosenByTap();
    /// By its button alone; while that is disabled a tap on the row shows why.
    void chosenBy(Button* button, std::function<std::string()> whyNot = {});

    // Its parts
    template <class T> Ref<T> put(Ref<T> part, double x = 0, double y = 0)
    {
        part->move(x, y);
        add(part);
        return part;
    }
    /// A text in a field of that width, 0 = as long as it is; it takes no touches.
    Ref<Label> words(double x, double y, double width, TextFormat format);
    /// The row is as large as that picture of its window.
    void lay(Image* ground, const std::string& name);
    /// By pictures of the window; without a third one it looks the same while it is disabled.
    void dress(MyButton* button, const std::string& normal, const std::string& pressed,
               const std::string& disabled = {});
    /// The window in which the list stands, and a picture of it.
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
