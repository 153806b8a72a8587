#pragma once

#include "platform/display/Image.h"
#include "platform/text/TextFormat.h"

/// Base of all controls. Redrawn in the layout pass when something was marked, once a frame, parents first; reading a
/// size redraws at once. Event: "resize", in the layout pass, when the size differs from the last one announced.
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

    /// Asks for a redraw. What is marked during its own redraw waits for the next frame.
    void invalidate(unsigned marks = All);
    bool isInvalid(unsigned marks = All) const { return _marks & marks; }
    /// Redraws at once what is marked, and announces the size.
    void validate();

    bool isEnabled() const { return _enabled; }
    virtual void setEnabled(bool enabled); ///< independent of `touchable`: both must hold

    void setWidth(double width) override; ///< the explicit size, not the scale
    void setHeight(double height) override;
    Rect localBounds() const override;
    /// On its whole rectangle, unless it is hit by shape: through its children only.
    bool hits(Point own) const override;
    Node* hitTest(Point own) override; ///< its inner parts are never targets, what code added is
    bool hitsByShape = false;

protected:
    Control();
    ~Control() override;
    void onDispose() override;
    /// Once, before the first redraw.
    virtual void initialize() {}
    virtual void redraw() {}
    /// The size that the content has; an explicit one goes before it.
    void setContentSize(double width, double height);
    /// Shows a part of the control itself: right above another one, or below everything.
    void addPart(Node* part, const Node* above = nullptr);

    double _explicitWidth = -1, _explicitHeight = -1; ///< -1 = from the content
    double _maxWidth = 0;

private:
    friend void layoutPass();
    void refresh();
    void enqueue();
    void leaveQueue();

    double _contentWidth = 0, _contentHeight = 0;
    Rect _announced{-1, -1, -1, -1};
    unsigned _marks = All, _later = 0;
    int _place = -1, _pass = 0; ///< in the queue of marked controls; the last layout pass that visited it
    bool _enabled = true, _initialized = false, _redrawing = false;
};

/// Redraws every marked control; the frame does this before drawing.
void layoutPass();
