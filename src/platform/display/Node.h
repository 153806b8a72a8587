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
    /// First this, then the outer one.
    Matrix within(const Matrix& outer) const;
    Matrix inverted() const;
};

/// Whatever can be shown. Lengths in pixels, angles in radians, clockwise.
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
    virtual void setX(double x);
    virtual void setY(double y);
    virtual void setPivotX(double x); ///< moves neither x nor y
    virtual void setPivotY(double y);
    virtual void setScaleX(double scale); ///< negative mirrors about the pivot
    virtual void setScaleY(double scale);
    virtual void setRotation(double angle);
    virtual void setAlpha(double alpha); ///< clamped to 0 to 1, compared exactly
    virtual void setVisible(bool visible);
    virtual void setTouchable(bool touchable);
    void setName(std::string name) { _name = std::move(name); }

    void move(double x, double y) { setX(x), setY(y); }
    void setPivot(double x, double y) { setPivotX(x), setPivotY(y); }
    /// How far beside its place it is seen and touched; x and y know nothing of it.
    Point aside() const { return _aside; }
    void setAside(Point by);
    void setScale(double scale) { setScaleX(scale), setScaleY(scale); }

    /// The extent in the parent, never negative, right at once after any change.
    virtual double width() const;
    virtual double height() const;
    /// One write of the scale with the positive ratio of wanted to natural size, also when mirrored.
    /// Does nothing while the natural size is 0.
    virtual void setWidth(double width);
    virtual void setHeight(double height);

    Container* parent() const { return _parent; }
    /// The root it is displayed on; none while detached.
    Root* stage() const { return _root; }
    void removeFromParent(bool dispose = false);

    Matrix matrix() const;                    ///< from own coordinates to the parent's
    Matrix matrixTo(const Node* space) const; ///< none = the top of its tree
    Rect bounds(const Node* space) const;     ///< upright, in any node's coordinates
    /// The extent in own coordinates.
    virtual Rect localBounds() const = 0;
    Point toGlobal(Point own) const;
    Point fromGlobal(Point global) const;
    /// Pixels of the device screen.
    Point toScreen(Point own) const;

    /// Geometry alone, not the node's own flags; the point is in own coordinates.
    virtual bool hits(Point own) const;
    /// The topmost node there that is visible and touchable all the way.
    virtual Node* hitTest(Point own);

    Value data; ///< free for the owner

protected:
    Node() = default;
    ~Node() override;
    void onDispose() override;
    Dispatcher* eventParent() const override;
    void listenerAdded(Listener& listener) override;

    /// Hands its pictures to the painter, in own coordinates.
    virtual void draw(Painter& painter) = 0;

private:
    friend class Container;
    friend class Painter;
    friend class Root;

    void setRoot(Root* root);

    std::string _name;
    Container* _parent = nullptr;
    Root* _root = nullptr;
    Point _origin; ///< what a container shows at its upper left
    Point _aside;
    double _x = 0, _y = 0, _pivotX = 0, _pivotY = 0, _scaleX = 1, _scaleY = 1, _rotation = 0, _alpha = 1;
    bool _visible = true, _touchable = true;
};

/// What tweens move: tween(node, 0.3, easeOut)->to(Prop::x, 100)->to(Prop::alpha, 0).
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
