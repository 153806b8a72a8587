/*
 * Keeps one queue of marked controls and brings them up to date once per frame. invalidate()
 * stores marks and enqueues; layoutPass() takes the queue by depth and calls validate(), which
 * redraws by reading localBounds() and then reports a new size. The queue holds plain pointers, so
 * a control must leave it when it is disposed or destroyed.
 */
#include "platform/ui/Control.h"

#include "platform/base/Log.h"

static std::vector<Control*>& queue()
{
    // Never deleted, so that controls destroyed at program exit can still leave the queue.
    static auto* marked = new std::vector<Control*>;
    return *marked;
}

Control::Control() { enqueue(); }
Control::~Control() { leaveQueue(); }

void Control::onDispose()
{
    leaveQueue();
    Container::onDispose();
}

void Control::enqueue()
{
    if (_place >= 0 || disposed()) return;
    _place = int(queue().size());
    queue().push_back(this);
}

void Control::leaveQueue()
{
    // The slot is emptied, not erased, because the other controls remember their index.
    if (_place >= 0) queue()[_place] = nullptr;
    _place = -1;
}

void Control::invalidate(unsigned marks)
{
    (_redrawing ? _later : _marks) |= marks;
    enqueue();
}

void Control::refresh()
{
    // The check of _redrawing lets redraw() read the control's own size without starting over.
    if (!_marks || _redrawing || disposed()) return;
    _redrawing = true;
    guarded([this] {
        if (!std::exchange(_initialized, true)) initialize();
        redraw();
    });
    _redrawing = false;
    _marks = std::exchange(_later, 0);
}

void Control::validate()
{
    Ref<Control> keep(this);
    // This read does the redraw. _announced starts at -1, so even a first size of 0 is reported.
    Rect now = localBounds();
    if (disposed() || now == _announced) return;
    _announced = now;
    dispatch("resize");
}

void layoutPass()
{
    static int pass = 0;
    ++pass;
    auto depth = [](const Node* node) {
        int above = 0;
        while ((node = node->parent())) ++above;
        return above;
    };
    // Controls that a redraw has marked are redrawn in the next round, but each one only once per pass.
    for (;;) {
        // A copy with references: redrawing can enqueue more controls or release some of these.
        std::vector<std::pair<int, Ref<Control>>> round;
        for (Control* control : queue())
            if (control && control->_pass != pass) round.emplace_back(depth(control), control);
        if (round.empty()) break;
        // A parent may resize its children, so it goes first and they are redrawn with their final
        // size.
        std::stable_sort(round.begin(), round.end(), [](auto& a, auto& b) { return a.first < b.first; });
        for (auto& [above, control] : round) {
            control->_pass = pass;
            // Leaves before the redraw, so that a mark set during it can enqueue the control
            // again.
            control->leaveQueue();
            control->validate();
        }
    }
    // What remains was marked again after its turn and waits for the next pass. {null, A, null, B}
    // becomes {A, B} with places 0 and 1.
    std::erase(queue(), nullptr);
    for (size_t i = 0; i < queue().size(); ++i) queue()[i]->_place = int(i);
}

void Control::setEnabled(bool enabled)
{
    if (_enabled == enabled) return;
    _enabled = enabled;
    invalidate(State);
}

static bool store(double& field, double size, double scale)
{
    if (!std::isfinite(size)) {
        logOnce("No number for the size of a control");
        return false;
    }
    // The given size includes the scale: 100 at scale 2 is stored as 50. The result is never
    // negative, which keeps -1 free for "not set".
    size = std::abs(scale == 0 ? size : size / scale);
    return std::exchange(field, size) != size;
}

void Control::setWidth(double width)
{
    if (store(_explicitWidth, width, scaleX())) invalidate(Size);
}
void Control::setHeight(double height)
{
    if (store(_explicitHeight, height, scaleY())) invalidate(Size);
}

void Control::setContentSize(double width, double height)
{
    _contentWidth = width;
    _contentHeight = height;
}

Rect Control::localBounds() const
{
    const_cast<Control*>(this)->refresh();
    return {0, 0, _explicitWidth >= 0 ? _explicitWidth : _contentWidth,
            _explicitHeight >= 0 ? _explicitHeight : _contentHeight};
}

void Control::addPart(Node* part, const Node* above)
{
    part->setTouchable(false);
    addAt(part, indexOf(above) + 1);
}

bool Control::hits(Point own) const { return hitsByShape ? Container::hits(own) : localBounds().contains(own); }

Node* Control::hitTest(Point own)
{
    if (!_enabled) return nullptr;
    if (Node* inner = Container::hitTest(own)) return inner;
    bool cut = clip() && !clip()->contains(own);
    return visible() && touchable() && !hitsByShape && !cut && hits(own) ? this : nullptr;
}
