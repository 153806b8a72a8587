#pragma once

#include "platform/display/Touch.h"
#include "platform/time/Tween.h"

class Container;
class Painter;
class Root;

/// Position, rotation and scale as six numbers: x' = a x + c y + tx, y' = b x + d y + ty.
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// The upright rectangle around the transformed one.
    Rect apply(const Rect& rect) const;
    /// Combines two transformations: first this one, then the outer one.
    Matrix within(const Matrix& outer) const;
    Matrix inverted() const;
};

/// Base of everything that can be shown. Lengths are in pixels, angles in radians, clockwise.
/// Events: "touch", "keyDown", "keyUp", "enterFrame" (data: seconds) while displayed, "addedToStage",
/// "removedFromStage".
class Node : public Dispatcher
{
public:
    double x() const { return _x; }
    double y() const { return _y; }
    double pivotX() const { return _pivotX; }
    double pivotY() const { return _pivotY; }
    double scaleX() const { return _scaleX; }
    double scaleY() const { return _scaleY; }
    double rotation() const { return _rotation; }
    double alpha() const { return _alpha; }
    bool visible() const { return _visible; }
    bool touchable() const { return _touchable; }
    const std::string& name() const { return _name; }

    // NaN and infinity are logged and ignored.
    void setX(double x);
    void setY(double y);
    void setPivotX(double x); ///< doesn't change x and y
    void setPivotY(double y);
    virtual void setScaleX(double scale); ///< negative mirrors about the pivot
    void setScaleY(double scale);
    void setRotation(double angle);
    void setAlpha(double alpha); ///< limited to 0 to 1
    void setVisible(bool visible);
    void setTouchable(bool touchable);
    void setName(std::string name) { _name = std::move(name); }

    void move(double x, double y) { setX(x), setY(y); }
    void setPivot(double x, double y) { setPivotX(x), setPivotY(y); }
    /// An offset that is added to x and y where the node is drawn and touched.
    Point offset() const { return _offset; }
    void setOffset(Point by);
    void setScale(double scale) { setScaleX(scale), setScaleY(scale); }

    /// The size in the parent's coordinates, never negative; correct immediately after any change.
    double width() const;
    double height() const;
    /// Changes the scale so that the node gets this size; a mirrored node isn't mirrored afterwards.
    /// Does nothing while the natural size is 0.
    virtual void setWidth(double width);
    virtual void setHeight(double height);

    Container* parent() const { return _parent; }
    /// The root of the tree in which it is displayed; null if it isn't.
    Root* stage() const { return _root; }
    void removeFromParent(bool dispose = false);

    Matrix matrix() const;                    ///< from own coordinates to the parent's
    Matrix matrixTo(const Node* space) const; ///< null = the top of its tree
    Rect bounds(const Node* space) const;     ///< the upright rectangle around it, in another node's coordinates
    /// Its rectangle in its own coordinates.
    virtual Rect localBounds() const = 0;
    Point toGlobal(Point own) const;
    Point fromGlobal(Point global) const;
    /// Converts a point to pixels of the device's screen.
    Point toScreen(Point own) const;

    /// Whether the shape contains a point in own coordinates, even if the node is invisible or untouchable.
    virtual bool hits(Point own) const;
    /// The topmost node at a point that is visible and touchable, as are all its parents; null if there is none.
    virtual Node* hitTest(Point own);

    Value data; ///< for any use by the owner

protected:
    Node() = default;
    ~Node() override;
    void onDispose() override;
    Dispatcher* eventParent() const override;
    void listenerAdded(Listener& listener) override;

    /// Draws the node with the painter, in own coordinates.
    virtual void draw(Painter& painter) = 0;

private:
    friend class Container;
    friend class Painter;
    friend class Root;

    void setRoot(Root* root);

    std::string _name;
    Container* _parent = nullptr;
    Root* _root = nullptr;
    Point _origin; ///< the upper left corner of a container's view
    Point _offset;
    double _x = 0, _y = 0, _pivotX = 0, _pivotY = 0, _scaleX = 1, _scaleY = 1, _rotation = 0, _alpha = 1;
    bool _visible = true, _touchable = true;
};

/// The properties that tweens can change: tween(node, 0.3, easeOut)->to(Prop::x, 100)->to(Prop::alpha, 0).
namespace Prop
{
inline constexpr Property<Node> x{&Node::x, &Node::setX};
inline constexpr Property<Node> y{&Node::y, &Node::setY};
inline constexpr Property<Node> scaleX{&Node::scaleX, &Node::setScaleX};
inline constexpr Property<Node> scaleY{&Node::scaleY, &Node::setScaleY};
inline constexpr Property<Node> rotation{&Node::rotation, &Node::setRotation};
inline constexpr Property<Node> alpha{&Node::alpha, &Node::setAlpha};
inline constexpr Property<Node> width{&Node::width, &Node::setWidth};
inline constexpr Property<Node> height{&Node::height, &Node::setHeight};
} // namespace Prop
