#pragma once

#include "platform/display/Container.h"
#include "platform/time/FrameClock.h"

#include <deque>

/// The news bar: texts scroll by one after the other, in order of priority. Needs the common atlas.
class Notification : public Container, public Animated
{
public:
    static Notification& getInstance();
    Notification();

    void addTextToQueue(const std::string& text, int priority, bool isHTML = false);
    void addDisplayObjectToQueue(Node* item, int priority); ///< low numbers come first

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
    std::deque<Ref<Node>> _currentItems; ///< the ones on the bar, the oldest first
    std::deque<Waiting> _waiting;
};
