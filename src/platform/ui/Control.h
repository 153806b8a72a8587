#pragma once

#include "platform/display/Image.h"
#include "platform/text/TextFormat.h"

/// Base of all controls. Redrawn in the layout pass when something was marked, once a frame, parents first.
/// Events: "resize", "initialize".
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

    /// Asks for a redraw.
    void invalidate(unsigned marks = All);
    bool isInvalid(unsigned marks = All) const { return _marks & marks; }
    /// Redraws at once what is marked.
    void validate();

    bool isEnabled() const { return _enabled; }
    virtual void setEnabled(bool enabled); ///< independent of `touchable`: both must hold

    double width() const override;
    double height() const override;
    void setWidth(double width) override; ///< the explicit size, not the scale
    void setHeight(double height) override;
    void setMaxWidth(double width);
    Rect localBounds() const override;
    bool hits(Point own) const override; ///< on its whole rectangle
    Node* hitTest(Point own) override;   ///< its inner parts are never targets, what code added is

protected:
    Control();
    ~Control() override;
    /// Once, before the first redraw.
    virtual void initialize() {}
    virtual void redraw() {}
    /// Reports the size that the content has; announces "resize" when it differs.
    void setActualSize(double width, double height);
    /// Parts of the control itself, below what others add.
    void addPart(Node* part);

    double _explicitWidth = -1, _explicitHeight = -1; ///< -1 = from the content
    double _maxWidth = 0;

private:
    double _actualWidth = 0, _actualHeight = 0;
    unsigned _marks = All;
    bool _enabled = true, _initialized = false;
};

/// Redraws every marked control; the frame does this before drawing.
void layoutPass();
