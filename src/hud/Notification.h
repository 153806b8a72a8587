#pragma once

#include "platform/display/Container.h"
#include "platform/time/FrameClock.h"

#include <deque>

/// The news bar: what waits scrolls by in order of priority, one behind the other. Needs the common atlas.
class Notification : public Container, public Animated
{
public:
    static Notification& getInstance();
    Notification();

    void addTextToQueue(const std::string& text, int priority, bool isHTML = false);
    void addDisplayObjectToQueue(Node* item, int priority); ///< lower priorities come first

    void advance(double seconds) override;

private:
    void putOn(Node* item);
    void fade(bool in);
    void scroll(double distance);

    struct Waiting {
        Ref<Node> item;
        int priority;
    };
    double _width, _height;
    Ref<Container> _track;
    std::deque<Ref<Node>> _currentItems; ///< on the bar, the oldest first
    std::deque<Waiting> _waiting;
};
