#pragma once

#include "platform/display/Image.h"
#include "platform/text/TextFormat.h"

/// Base of all controls. What invalidate() has marked is redrawn in the layout pass, once per frame, parents first;
/// reading a size redraws at once. Event: "resize" in the layout pass, if the size has changed.
class Control : public Container
{
public:
    enum Mark : unsigned {
        Data = 1,
        Selected = 2,
        Size = 4,
        Skin = 8,
        Layout = 16,
        State = 32,
        Scroll = 64,
        All = ~0u
    };

    /// Requests a redraw. Marks that are set during the control's own redraw wait for the next frame.
    void invalidate(unsigned marks = All);
    bool isInvalid(unsigned marks = All) const { return _marks & marks; }
    /// Redraws now if something is marked, and dispatches "resize" if the size has changed.
    void validate();

    bool isEnabled() const { return _enabled; }
    virtual void setEnabled(bool enabled); ///< touches also need `touchable`

    void setWidth(double width) override; ///< sets the size, not the scale
    void setHeight(double height) override;
    Rect localBounds() const override;
    /// Touches hit the whole rectangle; with `hitsByShape` only the children.
    bool hits(Point own) const override;
    Node* hitTest(Point own) override; ///< returns the control or a child added by others, never one of its parts
    bool hitsByShape = false;

protected:
    Control();
    ~Control() override;
    void onDispose() override;
    /// Called once, before the first redraw.
    virtual void initialize() {}
    virtual void redraw() {}
    /// Sets the size of the content, which counts unless another size was set.
    void setContentSize(double width, double height);
    /// Adds a part of the control itself: directly above another one, or below everything.
    void addPart(Node* part, const Node* above = nullptr);

    double _explicitWidth = -1, _explicitHeight = -1; ///< -1 = from the content

private:
    friend void layoutPass();
    void refresh();
    void enqueue();
    void leaveQueue();

    double _contentWidth = 0, _contentHeight = 0;
    Rect _announced{-1, -1, -1, -1};
    unsigned _marks = All, _later = 0;
    /// Index in the queue of marked controls; number of the last layout pass that redrew it.
    int _place = -1, _pass = 0;
    bool _enabled = true, _initialized = false, _redrawing = false;
};

/// Redraws all marked controls; called in each frame before drawing.
void layoutPass();
