#pragma once

#include "platform/ui/Control.h"
#include "platform/ui/ScrollAxis.h"

/// Moves its content by the finger. Event: "scroll" at each move.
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
    int pageX() const { return pageOf(measured()._x); } ///< the nearest; from the start of a throw its target
    int pageY() const { return pageOf(measured()._y); }
    int pageCountX() const { return pageCount(measured()._x); }
    /// From 10 px of drag until rest, and while the dragging touch's end is delivered; also while one around it is
    /// dragged.
    bool isScrolling() const;
    /// Whether a touch has become a scroll.
    static bool isDraggedBy(const Touch& touch);

    Node* hitTest(Point own) override;

protected:
    Scroller();
    void redraw() override;
    void handle(Event& event) override;
    /// Where the scrolled content lies.
    Container* content() const { return _content; }
    /// The extent of the content, which gives the limits.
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
    void run(); ///< moves with the frames until rest
    void step(Event& event);
    void moved(Point from);
    void drawBars();

    Ref<Container> _content;
    Ref<Quad> _barX, _barY;
    ScrollAxis _x, _y;
    std::vector<Sample> _samples; ///< of the finger, the newest last
    Point _start;
    int _grabPageX = 0, _grabPageY = 0; ///< where the drag began
    int _finger = Touch::kNobody;
    bool _dragging = false, _released = false;
};

/// Any children at any place.
class ScrollContainer : public Scroller
{
public:
    ScrollContainer() = default;
    /// Into the scrolled content; children added to the container itself lie over it and do not scroll.
    void addContent(Node* child);
    Container* contentBox() const { return content(); }
    /// How far it scrolls, whatever lies in it: hidden children count too otherwise. 0 = as far as its children reach.
    void setExtent(double width, double height);

protected:
    void redraw() override;
    Point contentSize() override;

private:
    Point _extent;
};
