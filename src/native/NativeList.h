#pragma once

#include "native/INativeLayout.h"
#include "platform/display/Container.h"

#include <memory>

/// A list on the native layer that can be dragged. It moves at half the finger's speed, glides on after a flick, and
/// returns from beyond its ends. Width and height are those of its visible part and don't change the scale.
class NativeList : public Container
{
public:
    NativeList(double width, double height, std::unique_ptr<INativeLayout> layout = std::make_unique<VerticalLayout>());

    void addElement(Node* element);
    int numElements() const { return int(_elements.size()); }

    void setWidth(double width) override { resize(width, view().height); }
    void setHeight(double height) override { resize(view().width, height); }
    // The list can also be dragged by the gaps between its elements.
    bool hits(Point own) const override { return view().contains(own); }
    Node* hitTest(Point own) override;
    INativeLayout& layout() { return *_layout; }
    void setLayout(std::unique_ptr<INativeLayout> layout);

private:
    void resize(double width, double height);
    void place();
    void touched(TouchEvent& event);
    void press(const Touch& touch);
    void drag(const Touch& touch);
    void scrollTo(double y);
    void recover();
    void glide(double targetY);
    void glideOn();
    void rest();

    std::vector<Ref<Node>> _elements;
    std::unique_ptr<INativeLayout> _layout;
    double _lowY = 0; ///< the largest scroll position
    int _finger = Touch::kNoFinger;
    double _downY = 0, _scrollY = 0;                            ///< finger and offset when the drag began
    double _speedInterval = 0, _timeInterval = 0, _movedAt = 0; ///< distance, duration and time of the last move
    double _targetY = 0;
    bool _gliding = false;
};
