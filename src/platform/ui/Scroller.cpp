/*
 * Moves a content container by finger, by code or by its own momentum, with one ScrollAxis for
 * each direction. A touch runs through begin(), follow() and, one step after its end, letGo(),
 * which hands the speed to the axes; step() then advances them in each frame until both rest.
 * redraw() gives the axes the view and content lengths, and moved() shows their positions and
 * reports a change. Code that needs current limits calls measured() first.
 */
#include "platform/ui/Scroller.h"

#include "platform/display/Screen.h"
#include "platform/time/Clock.h"

static constexpr double kSlop = 10;            ///< pixels until a touch becomes a scroll
static constexpr double kSampleTime = 100;     ///< ms over which the finger's speed is measured
static constexpr double kPageSpeed = 200;      ///< pixels per second; a faster finger turns the page
static constexpr double kThrow = 0.5;          ///< seconds that turning a page takes
static constexpr double kBar = 4, kMargin = 2; ///< of the scroll bars

Scroller::Scroller() : _content(make<Container>())
{
    addPart(_content);
    _content->setTouchable(true);
}

Point Scroller::contentSize()
{
    Point size;
    for (int i = 0; i < _content->count(); ++i) {
        Node* child = _content->childAt(i);
        Rect own = child->localBounds(), rect = child->matrix().apply(own);
        // Children without any size would otherwise stretch the content to wherever they happen to
        // stand.
        if (own.width == 0 && own.height == 0) continue;
        size = {std::max(size.x, rect.right()), std::max(size.y, rect.bottom())};
    }
    return size;
}

void Scroller::redraw()
{
    // The old position is taken before the limits change, since fitting can pull it back and
    // moved() must notice that.
    Point size = contentSize(), before{_x.position, _y.position};
    setContentSize(size.x, size.y);
    Rect own = localBounds();
    auto fit = [this](ScrollAxis& axis, double view, double length) {
        axis.view = view;
        axis.max = std::max(0.0, length - view);
        // At rest this clamps the position to the new limits. A running movement is left alone,
        // because the axis springs back by itself.
        if (!moves()) axis.throwTo(axis.position, 0);
    };
    fit(_x, own.width, size.x);
    fit(_y, own.height, size.y);
    moved(before);
    if (showBars) drawBars();
}

const Scroller& Scroller::measured() const
{
    // The result is dropped; the call is there for the update it triggers, as callers read the
    // limits right afterwards.
    localBounds();
    return *this;
}

/// Shows the content at its new position, rounded to device pixels so that texts and pictures stay sharp.
void Scroller::moved(Point from)
{
    auto whole = [](double position, double scale) {
        return scale > 0 ? std::round(position * scale) / scale : position;
    };
    Matrix toStage = matrixTo(nullptr);
    Matrix device = stage() ? toStage.within(stage()->toScreen()) : toStage;
    // Only the shown view is rounded: at scale 2, 10.3 is shown at 10.5. The axis keeps the exact
    // value, so slow movements add up. This comes before the comparison because the view's size
    // can change without a move.
    _content->setView(Rect{whole(_x.position, device.a), whole(_y.position, device.d), _x.view, _y.view});
    if (from == Point{_x.position, _y.position}) return;
    invalidate(Scroll);
    dispatch("scroll");
}

void Scroller::drawBars()
{
    auto bar = [this](Ref<Quad>& quad, const ScrollAxis& axis) {
        if (!quad) {
            quad = make<Quad>(kBar, kBar, 0xFFFFFF);
            quad->setAlpha(0.45);
            addPart(quad, _content);
        }
        quad->setVisible(scrolls(axis));
        // The bar is to the view as the view is to the whole length: view 200 and max 300 give 200
        // * 200 / 500 = 80, which leaves 120 to travel.
        double length = axis.view * ratio(axis.view, axis.view + axis.max);
        double place = ratio(axis.position, axis.max) * (axis.view - length);
        return Point{place, length};
    };
    // These points are no positions: x is the place along the bar's direction and y its length,
    // hence the width x.y below.
    Point x = bar(_barX, _x), y = bar(_barY, _y);
    _barX->resize(x.y, kBar);
    _barX->move(x.x, _y.view - kBar - kMargin);
    _barY->resize(kBar, y.y);
    _barY->move(_x.view - kBar - kMargin, y.x);
}

void Scroller::scrollTo(double x, double y, double seconds)
{
    measured();
    Point before{_x.position, _y.position};
    _x.throwTo(x, seconds);
    _y.throwTo(y, seconds);
    if (seconds > 0) return run();
    moved(before);
}

// Each page is as long as the view; the last one may overlap the one before it, since it ends with the content.
int Scroller::pageCount(const ScrollAxis& axis)
{
    // A view of 100 and a max of 250 give 3 + 1 = 4 pages, starting at 0, 100, 200 and 250. The
    // small subtraction keeps rounding noise from adding a page.
    return axis.view > 0 ? int(std::ceil(axis.max / axis.view - 1e-6)) + 1 : 1;
}

int Scroller::pageOf(const ScrollAxis& axis)
{
    double position = axis.thrown() ? axis.target() : axis.position;
    int count = pageCount(axis), page = axis.view > 0 ? int(std::lround(position / axis.view)) : 0;
    // The last page starts at max, which can be nearer than a full view, so its border is halfway
    // from the page before. With the pages above, 230 is beyond 225 and means page 3, though
    // rounding gives 2.
    if (count > 1 && position > ((count - 2) * axis.view + axis.max) / 2) page = count - 1;
    return std::clamp(page, 0, count - 1);
}

void Scroller::scrollToPage(int pageX, int pageY, double seconds)
{
    measured();
    scrollTo(pageX * _x.view, pageY * _y.view, seconds);
}

bool Scroller::scrolls(const ScrollAxis& axis) const
{
    Policy policy = &axis == &_x ? horizontalPolicy : verticalPolicy;
    return policy == Policy::On || (policy == Policy::Auto && axis.max > 0);
}

/// Whether it still moves by a pixel a frame. After that, players mean the row that they touch.
static bool isFast(ScrollAxis axis)
{
    double before = axis.position;
    // The axis was passed by value, so this tries out a frame without moving anything.
    axis.advance(1 / 60.0);
    return std::abs(axis.position - before) >= 1;
}

Node* Scroller::hitTest(Point own)
{
    if (!visible() || !touchable() || !isEnabled()) return nullptr;
    bool inside = hits(own);
    // While the content moves fast, the scroller takes the touch itself, so that no child under
    // the finger gets it.
    if (inside && stopsTouchesWhileMoving && (_dragging || isFast(_x) || isFast(_y))) return this;
    if (Node* hit = Container::hitTest(own)) return hit;
    measured();
    // Gaps between children can be dragged too, but if neither direction scrolls, the touch is
    // left to others.
    return inside && (scrolls(_x) || scrolls(_y)) ? this : nullptr;
}

bool Scroller::isScrolling() const
{
    for (const Node* node = parent(); node; node = node->parent())
        if (auto* outer = dynamic_cast<const Scroller*>(node); outer && outer->_dragging) return true;
    return moves();
}

bool Scroller::isDraggedBy(const Touch& touch)
{
    return std::any_of(touch.chain.begin(), touch.chain.end(), [&](const Weak<Node>& node) {
        auto* scroller = dynamic_cast<Scroller*>(node.get());
        // The finger is compared as well, since a scroller in the chain may be dragged by a
        // different one.
        return scroller && scroller->_dragging && scroller->_finger == touch.id;
    });
}

void Scroller::handle(Event& event)
{
    static const EventType kTouch(TouchEvent::kType);
    if (event.type != kTouch) return;
    for (const Touch& touch : static_cast<TouchEvent&>(event).touches) {
        if (touch.phase == TouchPhase::Began && touch.belongsTo(this)) begin(touch);
        if (touch.id != _finger || _released) continue;
        if (touch.phase == TouchPhase::Moved) follow(touch);
        if (touch.phase != TouchPhase::Ended) continue;
        // The touch counts as a scroll until everybody has received its end.
        _released = true;
        // The next step() calls letGo(). Until then _dragging stays as it is, and isDraggedBy()
        // still answers correctly for nodes that get this event later.
        run();
    }
}

void Scroller::begin(const Touch& touch)
{
    // A new touch can come before the next frame, so the previous one is finished first.
    if (_released) letGo();
    if (_finger != Touch::kNoFinger) return;
    measured();
    _finger = touch.id;
    _start = touch.in(this);
    _samples = {{Clock::now(), _start}};
    // A touch that stops a movement is a scroll from the start.
    _dragging = stopsTouchesWhileMoving && (isFast(_x) || isFast(_y));
    _x.grab();
    _y.grab();
    _grabPageX = pageOf(_x);
    _grabPageY = pageOf(_y);
}

void Scroller::follow(const Touch& touch)
{
    Point point = touch.in(this), last = _samples.back().point;
    if (!_dragging) {
        double dx = std::abs(point.x - _start.x), dy = std::abs(point.y - _start.y);
        bool across = scrolls(_x) && dx >= kSlop && dx >= dy, down = scrolls(_y) && dy >= kSlop && dy >= dx;
        if ((!across && !down) || isDraggedBy(touch)) return;
        _dragging = true;
        // The slop isn't scrolled, so the content doesn't jump: from (0, 0) to (12, 16) is 20
        // pixels, so movement counts from (6, 8).
        double slack = kSlop / std::hypot(dx, dy);
        last = {_start.x + (point.x - _start.x) * slack, _start.y + (point.y - _start.y) * slack};
    }
    _samples.push_back({Clock::now(), point});
    while (_samples.size() > 2 && _samples.front().time < _samples.back().time - kSampleTime)
        _samples.erase(_samples.begin());

    Point before{_x.position, _y.position};
    if (scrolls(_x)) _x.drag(last.x - point.x);
    if (scrolls(_y)) _y.drag(last.y - point.y);
    moved(before);
}

void Scroller::letGo()
{
    _released = false;
    _finger = Touch::kNoFinger;
    const Sample &first = _samples.front(), &last = _samples.back();
    double seconds = (last.time - first.time) / 1000;
    // A finger that rested before it was lifted gives no speed. Speed is start minus end, as in
    // follow(): from 300 to 240 in 0.1 seconds is 600 forwards.
    bool flicked = _dragging && seconds > 0 && Clock::now() - last.time < kSampleTime;
    _dragging = false;
    glide(_x, flicked && scrolls(_x) ? (first.point.x - last.point.x) / seconds : 0);
    glide(_y, flicked && scrolls(_y) ? (first.point.y - last.point.y) / seconds : 0);
}

void Scroller::glide(ScrollAxis& axis, double velocity)
{
    if (axis.thrown()) return; // a listener has started this movement at the end of the touch
    if (!snapToPages || !scrolls(axis)) return axis.release(velocity);
    int page = pageOf(axis);
    // A flick turns one page from where the drag began, however far it went; a slow release goes
    // to the nearest page.
    if (std::abs(velocity) > kPageSpeed) page = (&axis == &_x ? _grabPageX : _grabPageY) + (velocity > 0 ? 1 : -1);
    double target = std::clamp(page * axis.view, 0.0, axis.max);
    if (target != axis.position) axis.throwTo(target, kThrow);
}

void Scroller::run() { listen(this, "enterFrame", this, &Scroller::step); }

void Scroller::step(Event& event)
{
    if (_released) letGo();
    // A finger holds the content, but the listener stays, since the release is handled here as
    // well.
    if (_finger != Touch::kNoFinger) return;
    Point before{_x.position, _y.position};
    _x.advance(event.data.toReal());
    _y.advance(event.data.toReal());
    moved(before);
    if (!moves()) unlisten(this, "enterFrame", this, &Scroller::step);
}

void ScrollContainer::addContent(Node* child)
{
    content()->add(child);
    invalidate(Layout);
}

void ScrollContainer::setExtent(double width, double height)
{
    _extent = {width, height};
    invalidate(Layout);
}

void ScrollContainer::redraw()
{
    Scroller::redraw();
    // Invalidating again after each redraw has the children measured anew, as they don't report
    // their changes here.
    invalidate(Layout); // the children may change at any time
}

Point ScrollContainer::contentSize()
{
    Point size = Scroller::contentSize();
    return {_extent.x > 0 ? _extent.x : size.x, _extent.y > 0 ? _extent.y : size.y};
}
