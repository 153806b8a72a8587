#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/List.h"

class BaseUI;

/// Base of the rows of lists. Event: "change" when its selection changes; its list then follows.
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
