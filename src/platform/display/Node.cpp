/*
 * Works out where a node is drawn and touched, from its position, pivot, scale and rotation.
 * Setters of single numbers drop values that aren't finite and pass the rest to setAndRedraw. No
 * matrix is cached: matrix() computes it from the fields at each call, and matrixTo() chains these
 * matrices up the parents, which sizes, bounds and point conversions build on. The root is handed
 * down the tree by setRoot(), so that a node knows it without climbing.
 */
#include "platform/display/Node.h"

#include "platform/base/Log.h"
#include "platform/display/Broadcast.h"
#include "platform/display/Changes.h"
#include "platform/display/Screen.h"

Rect Matrix::apply(const Rect& r) const
{
    // Without rotation two edges per axis are enough. A negative scale swaps them, hence min and
    // abs: with a = -2 and tx = 10, x from 1 to 4 becomes 2 to 8.
    if (b == 0 && c == 0)
        return {std::min(a * r.x, a * r.right()) + tx, std::min(d * r.y, d * r.bottom()) + ty, std::abs(a) * r.width,
                std::abs(d) * r.height};
    Point corners[] = {apply(Point{r.x, r.y}), apply(Point{r.right(), r.y}), apply(Point{r.x, r.bottom()}),
                       apply(Point{r.right(), r.bottom()})};
    Point low = corners[0], high = low;
    for (Point p : corners) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Matrix Matrix::within(const Matrix& o) const
{
    // The order matters: a scale of 2 within a shift of 10 takes 3 to 16, the reverse would give
    // 26.
    return {o.a * a + o.c * b, o.b * a + o.d * b,          o.a * c + o.c * d,
            o.b * c + o.d * d, o.a * tx + o.c * ty + o.tx, o.b * tx + o.d * ty + o.ty};
}

Matrix Matrix::inverted() const
{
    double area = a * d - b * c;
    if (area == 0) return {0, 0, 0, 0, -1e9, -1e9}; // a scale of 0: no point is inside
    return {d / area, -b / area, -c / area, a / area, (c * ty - d * tx) / area, (b * tx - a * ty) / area};
}

Node::~Node() = default;

static bool sound(const Node* node, const char* what, double value)
{
    if (std::isfinite(value)) return true;
    logOnce(std::string("No number for the ") + what + " of \"" + node->name() + "\"");
    return false;
}

void Node::setOffset(Point by) { setAndRedraw(_offset, by); }

void Node::setX(double x)
{
    if (sound(this, "x", x)) setAndRedraw(_x, x);
}
void Node::setY(double y)
{
    if (sound(this, "y", y)) setAndRedraw(_y, y);
}
void Node::setPivotX(double x)
{
    if (sound(this, "pivot", x)) setAndRedraw(_pivotX, x);
}
void Node::setPivotY(double y)
{
    if (sound(this, "pivot", y)) setAndRedraw(_pivotY, y);
}
void Node::setScaleX(double scale)
{
    if (sound(this, "scale", scale)) setAndRedraw(_scaleX, scale);
}
void Node::setScaleY(double scale)
{
    if (sound(this, "scale", scale)) setAndRedraw(_scaleY, scale);
}
void Node::setRotation(double angle)
{
    if (sound(this, "rotation", angle)) setAndRedraw(_rotation, angle);
}
void Node::setAlpha(double alpha)
{
    // The check must come first, since clamp lets NaN through.
    if (sound(this, "opacity", alpha)) setAndRedraw(_alpha, std::clamp(alpha, 0.0, 1.0));
}
void Node::setVisible(bool visible) { setAndRedraw(_visible, visible); }
void Node::setTouchable(bool touchable) { _touchable = touchable; }

// Measured on the upright rectangle in the parent, so a node of 100 x 50 turned by a quarter is
// about 50 wide.
double Node::width() const { return matrix().apply(localBounds()).width; }
double Node::height() const { return matrix().apply(localBounds()).height; }

void Node::setWidth(double width)
{
    double natural = localBounds().width;
    // A natural width of 40 and a wanted one of 100 give a scale of 2.5. Testing the natural size
    // first also avoids a division by 0.
    if (natural > 0 && sound(this, "width", width)) setScaleX(std::abs(width) / natural);
}
void Node::setHeight(double height)
{
    double natural = localBounds().height;
    if (natural > 0 && sound(this, "height", height)) setScaleY(std::abs(height) / natural);
}

void Node::removeFromParent(bool dispose)
{
    if (_parent)
        _parent->remove(this, dispose);
    else if (dispose)
        this->dispose();
}

Matrix Node::matrix() const
{
    // The translation is chosen so that the pivot lands on x, y: with scale 2, pivot 10 and x 100
    // it is 80, and 2 * 10 + 80 = 100.
    double pivotX = _pivotX + _origin.x, pivotY = _pivotY + _origin.y, x = _x + _offset.x, y = _y + _offset.y;
    if (_rotation == 0) return {_scaleX, 0, 0, _scaleY, x - pivotX * _scaleX, y - pivotY * _scaleY};
    double cos = std::cos(_rotation), sin = std::sin(_rotation);
    Matrix m{_scaleX * cos, _scaleX * sin, -_scaleY * sin, _scaleY * cos, 0, 0};
    m.tx = x - pivotX * m.a - pivotY * m.c;
    m.ty = y - pivotX * m.b - pivotY * m.d;
    return m;
}

Matrix Node::matrixTo(const Node* space) const
{
    Matrix m;
    const Node* node = this;
    // The matrix of the topmost node is left out, so "global" means the coordinates inside that
    // node.
    for (; node != space && node->_parent; node = node->_parent) m = m.within(node->matrix());
    // If the target isn't above this node, the way goes up to the top and down again by the
    // inverse; both must share one tree.
    return node == space || !space ? m : m.within(space->matrixTo(nullptr).inverted());
}

Rect Node::bounds(const Node* space) const { return matrixTo(space).apply(localBounds()); }
Point Node::toGlobal(Point own) const { return matrixTo(nullptr).apply(own); }
Point Node::fromGlobal(Point global) const { return matrixTo(nullptr).inverted().apply(global); }

Point Node::toScreen(Point own) const
{
    Point global = toGlobal(own);
    return _root ? _root->toScreen().apply(global) : global;
}

bool Node::hits(Point own) const { return localBounds().contains(own); }
Node* Node::hitTest(Point own) { return _visible && _touchable && hits(own) ? this : nullptr; }

void Node::onDispose() { removeFromParent(); }
Dispatcher* Node::eventParent() const { return _parent; }
void Node::listenerAdded(Listener& listener) { Broadcast::add(this, listener); }

void Node::setRoot(Root* root)
{
    _root = root;
    if (auto* container = dynamic_cast<Container*>(this))
        for (const auto& child : container->_children) child->setRoot(root);
}
