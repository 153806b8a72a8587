/*
 * Places the list's elements and scrolls them with one finger. The scroll position is view().y,
 * from 0 to _lowY; a drag may leave this range. On release recover() chooses between returning to
 * an end, gliding on and staying, and glideOn() then asks it again after every step. A new press
 * calls rest(), which ends the glide and forgets the last move.
 */
#include "native/NativeList.h"

#include "platform/time/Clock.h"

// The glide covers 0.3 of the remaining distance on each frame, whatever the frame's length.
constexpr double kDragShare = 0.5, kGlideShare = 0.3;
constexpr double kFlickMs = 300; // after a slower last move the list doesn't glide
constexpr int kFlickSteps = 10;

void VerticalLayout::layoutElement(Node& element, int index) const
{
    // The shift halves and keeps whole units: width 300 and element 121 give x = 89. The row comes
    // from this element's height alone, so the column is even only when all heights are equal.
    element.move(int(bounds.width - element.width()) >> 1, (element.height() + gap) * index);
}

void TileLayout::layoutElement(Node& element, int index) const
{
    double width = element.width() + horizontalGap, height = element.height() + verticalGap;
    // A gap is counted after each column, the last one included. Bounds of 330 with elements of
    // 100 and gaps of 10 make 3 columns, so index 4 stands in column 1 of row 1.
    int columns = width > 0 ? int(bounds.width / width) : 0;
    // Also keeps the lines below from dividing by zero.
    if (columns == 0) return element.move(0, 0);
    element.move(width * (index % columns), height * (index / columns));
}

NativeList::NativeList(double width, double height, std::unique_ptr<INativeLayout> layout) : _layout(std::move(layout))
{
    resize(width, height);
    listen(this, TouchEvent::kType, this, &NativeList::touched);
}

void NativeList::addElement(Node* element)
{
    _elements.push_back(element);
    add(element);
    place();
    // The end is measured at the newest element, which the layouts here put in the last row. A
    // bottom edge at 500 in a view of 300 gives 200; a list that fits gives 0.
    _lowY = std::max(0.0, element->y() + element->height() - view().height);
}

void NativeList::setLayout(std::unique_ptr<INativeLayout> layout)
{
    // The elements stay where they are until the next addElement(), which calls place().
    _layout = std::move(layout);
    _layout->bounds = view();
}

void NativeList::resize(double width, double height)
{
    _layout->bounds = {0, view().y, width, height};
    setView(_layout->bounds);
    // While a finger holds the list, its release will do this.
    if (_finger == Touch::kNoFinger) recover();
}

void NativeList::place()
{
    for (size_t i = 0; i < _elements.size(); ++i) _layout->layoutElement(*_elements[i], int(i));
}

Node* NativeList::hitTest(Point own)
{
    Node* inner = Container::hitTest(own);
    return inner ? inner : Node::hitTest(own);
}

void NativeList::touched(TouchEvent& event)
{
    if (_finger == Touch::kNoFinger) {
        if (const Touch* began = event.touch(this, TouchPhase::Began)) press(*began);
        return;
    }
    for (const Touch& touch : event.touches) {
        // Other fingers are ignored until the one that began the drag is lifted.
        if (touch.id != _finger) continue;
        if (touch.phase == TouchPhase::Moved) drag(touch);
        if (touch.phase != TouchPhase::Ended) return;
        _finger = Touch::kNoFinger;
        recover();
    }
}

void NativeList::press(const Touch& touch)
{
    rest();
    _finger = touch.id;
    _downY = touch.point.y;
    _scrollY = view().y;
    _movedAt = Clock::now();
}

void NativeList::drag(const Touch& touch)
{
    double before = view().y;
    // Reckons from the start of the drag, so errors don't add up. From offset 100, a finger that
    // moves up by 20 gives 110.
    scrollTo(_scrollY + (_downY - touch.point.y) * kDragShare);
    _speedInterval = before - view().y;
    _timeInterval = Clock::now() - std::exchange(_movedAt, Clock::now());
}

void NativeList::scrollTo(double y)
{
    Rect seen = view();
    seen.y = y;
    setView(seen);
}

void NativeList::recover()
{
    double y = view().y;
    if (y < 0)
        glide(0);
    else if (y > _lowY)
        glide(_lowY);
    else if (_speedInterval != 0 && _timeInterval > 0 && _timeInterval < kFlickMs)
        glide(y - _speedInterval * kFlickSteps);
}

void NativeList::glide(double targetY)
{
    _targetY = targetY;
    // Later calls only change the target, so there is never a second listener.
    if (!std::exchange(_gliding, true)) listen(this, "enterFrame", this, &NativeList::glideOn);
}

void NativeList::glideOn()
{
    double y = view().y;
    y -= (y - _targetY) * kGlideShare;
    bool arrived = std::abs(y - _targetY) <= 1;
    if (arrived) {
        y = _targetY;
        // Clears the speed before recover() below, which would otherwise take up the flick again.
        rest();
    }
    scrollTo(y);
    // Each call sets the target anew from the current place, so a flick of 4 units runs at an even
    // 12 a frame. Past an end the target becomes that end, and the steps shrink until the list
    // arrives.
    recover(); // a flick goes on until it passes an end
}

void NativeList::rest()
{
    _gliding = false;
    _targetY = _speedInterval = _timeInterval = 0;
    unlisten(this, "enterFrame", this, &NativeList::glideOn);
}
