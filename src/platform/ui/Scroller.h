#pragma once

#include "platform/ui/Control.h"
#include "platform/ui/ScrollAxis.h"

/// A container whose content can be moved with the finger. Event: "scroll" at each move.
class Scroller : public Control
{
public:
    enum class Policy { Off, Auto, On };
    Policy horizontalPolicy = Policy::Auto, verticalPolicy = Policy::Auto;
    bool snapToPages = false;
    bool stopsTouchesWhileMoving = true;
    bool showBars = false;

    double scrollX() const { return _x.position; }
    double scrollY() const { return _y.position; }
    void setScrollX(double x) { scrollTo(x, scrollY()); }
    void setScrollY(double y) { scrollTo(scrollX(), y); }
    double maxScrollX() const { return measured()._x.max; }
    double maxScrollY() const { return measured()._y.max; }
    void scrollTo(double x, double y, double seconds = 0); ///< clamped to the end
    void scrollToPage(int pageX, int pageY, double seconds = 0.5);
    /// The nearest page; while it moves to a page by itself, that page.
    int pageX() const { return pageOf(measured()._x); }
    int pageCountX() const { return pageCount(measured()._x); }
    /// True from 10 px of dragging until the content rests, and until everybody has received the end of that touch;
    /// also while a scroller around it is being dragged.
    bool isScrolling() const;
    /// Whether a touch is scrolling something.
    static bool isDraggedBy(const Touch& touch);

    Node* hitTest(Point own) override;

protected:
    Scroller();
    void redraw() override;
    void handle(Event& event) override;
    /// The container that is moved.
    Container* content() const { return _content; }
    /// The size of the content, which limits the scrolling.
    virtual Point contentSize();

private:
    struct Sample {
        double time;
        Point point;
    };
    const Scroller& measured() const;
    bool moves() const { return _dragging || _x.moving() || _y.moving(); }
    static int pageOf(const ScrollAxis& axis);
    static int pageCount(const ScrollAxis& axis);
    bool scrolls(const ScrollAxis& axis) const;
    void begin(const Touch& touch);
    void follow(const Touch& touch);
    void letGo();
    void glide(ScrollAxis& axis, double velocity);
    void run(); ///< moves the content in each frame until it rests
    void step(Event& event);
    void moved(Point from);
    void drawBars();

    Ref<Container> _content;
    Ref<Quad> _barX, _barY;
    ScrollAxis _x, _y;
    std::vector<Sample> _samples; ///< recent positions of the finger, the newest last
    Point _start;
    int _grabPageX = 0, _grabPageY = 0; ///< pages on which the drag began
    int _finger = Touch::kNoFinger;
    bool _dragging = false, _released = false;
};

/// A scroller for any nodes at any positions.
class ScrollContainer : public Scroller
{
public:
    ScrollContainer() = default;
    /// Adds a node to the scrolled content. Children added to the container itself are above it and don't scroll.
    void addContent(Node* child);
    Container* contentBox() const { return content(); }
    /// Sets the size of the content. 0 = up to the last child, even if that is hidden.
    void setExtent(double width, double height);

protected:
    void redraw() override;
    Point contentSize() override;

private:
    Point _extent;
};
