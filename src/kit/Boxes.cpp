/*
 * Opens, closes and measures the boxes inside a window. openBox() lays a dark quad behind the
 * box's children and fades the box in; closeBox() lays a transparent shield above them and fades
 * it out. Both quads are children found again by name, so the box itself carries the state:
 * visible without a shield means open, visible with one means closing. A box needs a parent before
 * it is opened.
 */
#include "kit/Boxes.h"

#include "data/Game.h"
#include "platform/display/Screen.h"
#include "platform/time/Timer.h"

#include <algorithm>

constexpr const char *kQuad = "_bg", *kShield = "_shield";
constexpr double kFade = 0.3;

void fade(Node* node, bool shown, std::function<void()> then)
{
    Tween::stopAll(node);
    // A node that is still fading out is visible, so it comes back from its present alpha instead
    // of jumping to 0.
    if (shown && !node->visible()) {
        node->setAlpha(0);
        Screen::instance().appeared(node);
    }
    if (shown) node->setVisible(true);
    tween(node, kFade)->to(Prop::alpha, shown ? 1 : 0)->onComplete([=] {
        if (!shown) node->setVisible(false);
        if (then) then();
    });
}

void setShown(std::initializer_list<Node*> parts, bool shown)
{
    for (Node* part : parts) part->setVisible(shown);
}

void showOnly(std::initializer_list<Node*> shown, std::initializer_list<Node*> all)
{
    for (Node* node : all) node->setVisible(std::find(shown.begin(), shown.end(), node) != shown.end());
}

Rect shownBounds(const Container* box)
{
    if (box->clip()) return *box->clip();
    std::optional<Rect> all;
    for (int i = 0; i < box->count(); ++i) {
        const Node* child = box->childAt(i);
        if (!child->visible() || child->name() == kQuad) continue;
        // Plain containers are measured by their visible children, but a Control counts as a whole
        // with its own bounds.
        auto* inner = dynamic_cast<const Control*>(child) ? nullptr : dynamic_cast<const Container*>(child);
        Rect own = inner ? shownBounds(inner) : child->localBounds();
        if (own.width == 0 && own.height == 0) continue;
        Rect place = child->matrix().apply(own);
        all = all ? all->united(place) : place;
    }
    return all.value_or(Rect{});
}

/// Adds a quad that covers the screen, wherever the box is.
static void layQuad(Container* box, const char* name, int depth, double darkness)
{
    Quad* quad = dynamic_cast<Quad*>(box->child(name));
    if (!quad) {
        auto fresh = make<Wide<Quad>>(Common::screenWidth, Common::screenHeight, 0x000000);
        fresh->setName(name);
        box->addAt(fresh, depth);
        quad = fresh;
    }
    // The screen in the box's coordinates: for an unscaled box at (100, 50) the quad goes to
    // (-100, -50).
    Rect screen =
        box->matrixTo(nullptr).inverted().apply(Rect{0, 0, double(Common::screenWidth), double(Common::screenHeight)});
    quad->move(screen.x, screen.y);
    quad->resize(screen.width, screen.height);
    quad->setAlpha(darkness);
}

static void dropShield(Container* box)
{
    if (Node* shield = box->child(kShield)) shield->removeFromParent(true);
}

void openBox(Container* box, const BoxStyle& style)
{
    // Has to be read before dropShield(): a closing box that is opened again still has its shield
    // here, so it counts as not laid and moves to the front.
    bool isLaid = isOpen(box) && box->child(kQuad); // it may be behind other boxes by now
    dropShield(box);
    if (!isLaid) box->parent()->add(box); // to the front, or what follows in the layout isn't dimmed
    layQuad(box, kQuad, 0, style.darkness);
    Node* quad = box->child(kQuad);
    // The quad is reused, so the listener of an earlier style must go first.
    quad->removeListeners(TouchEvent::kType);
    if (style.closesOnOutsideTouch || style.onOutsideTouch)
        listen(quad, TouchEvent::kType, box, [=, onOutsideTouch = style.onOutsideTouch](TouchEvent& event) {
            const Touch* touch = event.touch(quad, TouchPhase::Ended);
            // shownBounds() skips the quad; otherwise every touch on it would count as inside the
            // box.
            if (!touch || shownBounds(box).contains(touch->in(box))) return;
            event.stopNow();
            onOutsideTouch ? onOutsideTouch() : closeBox(box);
        });
    fade(box, true);
}

void closeBox(Container* box, std::function<void()> then)
{
    // A second press on a closing box is meant for the box, not for what lies behind it.
    layQuad(box, kShield, box->count(), 0);
    // fade() hides the box before it calls this, so isOpen() doesn't turn true again when the
    // shield goes, and `then` may reopen the box.
    fade(box, false, [box, then = std::move(then)] {
        dropShield(box);
        if (then) then();
    });
}

bool isOpen(const Container* box) { return box->visible() && !box->child(kShield); }
