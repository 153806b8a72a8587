#include "stage/Notices.h"

#include "data/Game.h"
#include "kestor/Kestor.h"
#include "kit/BaseUI.h"
#include "platform/display/Image.h"

constexpr double kGap = 2, kPerSecond = 14;

/// What stands below the title of a window is read.
constexpr struct Room {
    double top, depth;
} kBelowHud{160, 108}, kOverTitle{4, 70};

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

void Notices::enter(Container* line)
{
    constexpr int kMost = 10;
    if (count() >= kMost) childAt(0)->removeFromParent(true); // long out of sight
    line->setTouchable(false);
    line->move(int(Common::screenWidth - line->width()) / 2, 0);
    add(line);
    arrange(0);
}

void Notices::enter(Container* line, double stays, double fades, Curve curve)
{
    enter(line);
    auto end = make<Tween>(line, fades, curve);
    end->delay(stays)->to(Prop::alpha, 0)->onComplete([line] { line->removeFromParent(true); });
    start(end, clock);
}

static const Room& roomIn(const Container& root)
{
    for (int i = root.count(); i-- > 0;)
        if (auto* window = dynamic_cast<BaseUI*>(root.childAt(i));
            window && window->visible() && window->__quad && window->__quad->alpha() > 0)
            return kOverTitle;
    return kBelowHud;
}

double Notices::top() const { return roomIn(*parent()).top; }

bool Notices::isFull() const
{
    constexpr double kRead = 0.5; ///< alpha of what may go
    double place = 0, depth = roomIn(*parent()).depth;
    for (int i = count(); i-- > 0;) {
        const Node* line = childAt(i);
        place += line->height() + kGap;
        if (line->visible() && line->alpha() > kRead && place >= depth) return true;
    }
    return false;
}

void Notices::arrange(double seconds)
{
    if (!count() || !parent()) return;
    if (!isCovered() && parent()->indexOf(this) < parent()->count() - 1) parent()->add(this);
    const Room& room = roomIn(*parent());
    setY(room.top);
    double place = 0;
    for (int i = count(); i-- > 0;) {
        Node* line = childAt(i);
        bool isNew = i == count() - 1;
        line->setY(isNew ? 0 : std::min(place, line->y() + (place - line->y()) * std::min(kPerSecond * seconds, 1.0)));
        line->setVisible(isNew || place < room.depth); // a long series leaves at the foot
        place += line->height() + kGap;
    }
}
