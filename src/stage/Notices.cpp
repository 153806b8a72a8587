/*
 * Stacks short-lived lines so that they don't cover each other. Each enterFrame first advances the
 * clock, which may end and remove lines, and then arrange() eases the rest apart. While the scene
 * is loading the clock rests, but the lines still find their places. Entering a line arranges with
 * 0 seconds, which can lower the new line but moves no other.
 */
#include "stage/Notices.h"

#include "data/Game.h"
#include "kestor/Kestor.h"

static bool isCovered() { return Common::gameMain && Common::gameMain->isSceneLoading(); }

Notices::Notices()
{
    setTouchable(false);
    listen(this, "enterFrame", this, [this](Event& event) {
        double seconds = event.data.toReal();
        if (!isCovered()) clock.advance(seconds);
        arrange(seconds);
    });
}

void Notices::onDispose()
{
    clock.clear();
    Container::onDispose();
}

void Notices::enter(Container* line, double y)
{
    constexpr int kMost = 10;
    if (count() >= kMost) childAt(0)->removeFromParent(true); // long out of sight
    line->setTouchable(false);
    line->move(int(Common::screenWidth - line->width()) / 2, y);
    add(line);
    arrange(0);
}

void Notices::enter(Container* line, double y, double stays, double fades, Curve curve)
{
    enter(line, y);
    auto end = make<Tween>(line, fades, curve);
    end->delay(stays)->to(Prop::alpha, 0)->onComplete([line] { line->removeFromParent(true); });
    start(end, clock);
}

double Notices::top() const
{
    double top = Common::screenHeight;
    for (int i = 0; i < count(); ++i)
        if (childAt(i)->visible()) top = std::min(top, childAt(i)->y());
    return top;
}

void Notices::arrange(double seconds)
{
    constexpr double kGap = 2, kPerSecond = 14;
    if (!count() || !parent()) return;
    // Adding it again brings it to the front. Under the loading mask it keeps its place, or the
    // lines would show over the mask.
    if (!isCovered() && parent()->indexOf(this) < parent()->count() - 1) parent()->add(this);
    // A new notice doesn't cover earlier ones, unless there are many.
    double before = 0;
    for (int i = 0; i < count() - 1; ++i) before += childAt(i)->height() + kGap;
    Node* last = childAt(count() - 1);
    if (before + last->height() < Common::screenHeight / 2) last->setY(std::max(last->y(), before));

    double free = Common::screenHeight; // above the later lines
    for (int i = count(); i-- > 0;) {
        Node* line = childAt(i);
        // Counted from where the later line is going, not from where it is now, so the whole stack
        // moves at once.
        double place = std::min(line->y(), free - line->height());
        // Goes a share of the way left: 0.7 of it after 0.05 s. The limit of 1 keeps a long frame
        // from overshooting.
        line->setY(line->y() + (place - line->y()) * std::min(kPerSecond * seconds, 1.0));
        line->setVisible(place >= 0);
        free = place - kGap;
    }
}
