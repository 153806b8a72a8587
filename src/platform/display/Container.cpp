/*
 * Keeps an ordered list of children and the parent and root links of these children in step with
 * it. Children enter through take() and leave through removeAt(); both finish their changes to
 * list and links before announce() runs listeners, since those may change the tree again. Sizes,
 * hit tests and drawing use the same list, whose order is also the order of drawing.
 */
#include "platform/display/Container.h"

#include "platform/base/Log.h"
#include "platform/display/Changes.h"
#include "platform/display/Painter.h"

/// Tells a node and all below it that they were added to the stage or removed from it.
static void announce(Node* top, const EventType& type, bool shown)
{
    // All nodes are collected before the first event, parents ahead of their children, and are
    // held by references, because listeners may move or release them.
    std::vector<Ref<Node>> nodes{Ref<Node>(top)};
    for (size_t i = 0; i < nodes.size(); ++i)
        if (auto* container = dynamic_cast<Container*>(nodes[i].get()))
            for (int child = 0; child < container->count(); ++child) nodes.emplace_back(container->childAt(child));
    // A node that an earlier listener has meanwhile put back or taken away no longer matches
    // `shown` and gets no event.
    for (const auto& node : nodes)
        if (bool(node->stage()) == shown) node->dispatch(type);
}

Container::~Container()
{
    // Others may still hold references to the children, so their links to this container must not
    // outlive it. No event is sent here.
    for (const auto& child : _children) {
        child->_parent = nullptr;
        if (child->_root) child->setRoot(nullptr);
    }
}

void Container::onDispose()
{
    Node::onDispose();
    while (!_children.empty()) removeAt(count() - 1, true);
}

void Container::add(Node* child) { addAt(child, count()); }

void Container::addAt(Node* child, int index)
{
    if (!child || disposed() || child->disposed()) return;
    if (child->_parent == this) return setIndex(child, index);
    auto* container = dynamic_cast<Container*>(child);
    // A cycle would make contains() and the walk in announce() run forever.
    if (container && container->contains(this)) return logLine("A container cannot hold what it lies in: " + _name);
    Ref<Node> keep(child);
    child->removeFromParent();
    // Leaving the old parent can run listeners, which may have placed the child elsewhere or
    // disposed of either node. So the conditions are checked again before the child is taken.
    if (!child->_parent && !disposed() && !child->disposed()) take(child, index);
}

void Container::take(Node* child, int index)
{
    static const EventType kAdded("addedToStage");
    _children.insert(_children.begin() + std::clamp(index, 0, count()), Ref<Node>(child));
    child->_parent = this;
    ++redrawRequests;
    if (!_root) return;
    child->setRoot(_root);
    announce(child, kAdded, true);
}

Node* Container::childAt(int index) const { return index >= 0 && index < count() ? _children[index].get() : nullptr; }

Node* Container::child(std::string_view name) const
{
    for (const auto& child : _children)
        if (child->name() == name) return child;
    return nullptr;
}

int Container::indexOf(const Node* child) const
{
    if (!child || child->_parent != this) return -1;
    // From the top, where most of the requested children are.
    for (int i = count() - 1; i >= 0; --i)
        if (_children[i] == child) return i;
    return -1;
}

void Container::setIndex(Node* child, int index)
{
    int from = indexOf(child);
    if (from < 0) return;
    // `index` is the child's final position. With A B C D, moving A to 2 gives B C A D, and moving
    // D to 1 gives A D B C; the others keep their order.
    int to = std::clamp(index, 0, count() - 1);
    if (from == to) return;
    ++redrawRequests;
    auto first = _children.begin();
    if (from < to)
        std::rotate(first + from, first + from + 1, first + to + 1);
    else
        std::rotate(first + to, first + from, first + from + 1);
}

void Container::replace(Node* old, Node* fresh, bool dispose)
{
    int index = indexOf(old);
    if (index < 0 || old == fresh) return;
    Ref<Node> keep(old);
    // The new node goes in first and pushes the old one up by one, so removing the old one leaves
    // the new one in its place. If `fresh` is null, the old node is just removed.
    addAt(fresh, index);
    remove(old, dispose);
}

bool Container::contains(const Node* node) const
{
    while (node && node != this) node = node->_parent;
    return node;
}

void Container::remove(Node* child, bool dispose) { removeAt(indexOf(child), dispose); }

void Container::removeAt(int index, bool dispose)
{
    static const EventType kRemoved("removedFromStage");
    if (index < 0 || index >= count()) return;
    Ref<Node> child = _children[index];
    _children.erase(_children.begin() + index);
    child->_parent = nullptr;
    ++redrawRequests;
    if (child->_root) {
        child->setRoot(nullptr);
        announce(child, kRemoved, false);
    }
    if (dispose) child->dispose();
}

void Container::removeAll(bool dispose)
{
    // Works on a copy, because each removal changes _children and listeners may too. A child that
    // has already left is no longer found by indexOf() and is passed over.
    for (const auto& child : std::vector(_children)) remove(child, dispose);
}

void Container::sortChildren(const std::function<bool(const Node*, const Node*)>& less)
{
    auto sorted = _children;
    stableSort(sorted, [&](const Ref<Node>& a, const Ref<Node>& b) { return less(a, b); });
    setAndRedraw(_children, std::move(sorted));
}

void Container::setClip(std::optional<Rect> clip) { setAndRedraw(_clip, clip); }

void Container::setView(std::optional<Rect> view)
{
    _origin = view ? Point{view->x, view->y} : Point{};
    setAndRedraw(_view, view);
}

Rect Container::localBounds() const
{
    if (_view) return *_view;
    if (_clip) return *_clip;
    std::optional<Rect> all;
    for (const auto& child : _children) {
        Rect own = child->localBounds();
        // An empty child would otherwise stretch the bounds to its position. One that is empty in
        // only one direction, such as a line, still counts.
        if (own.width == 0 && own.height == 0) continue;
        Rect rect = child->matrix().apply(own);
        all = all ? all->united(rect) : rect;
    }
    return all.value_or(Rect{});
}

static bool inside(const std::optional<Rect>& clip, Point p) { return !clip || clip->contains(p); }

bool Container::hits(Point own) const
{
    if (!inside(_clip, own) || !inside(_view, own)) return false;
    // The point is in this container's coordinates; the inverse of the child's matrix takes it
    // into those of the child. The order doesn't matter here, as only yes or no is asked.
    for (const auto& child : _children)
        if (child->visible() && child->hits(child->matrix().inverted().apply(own))) return true;
    return false;
}

Node* Container::hitTest(Point own)
{
    if (!visible() || !touchable() || !inside(_clip, own) || !inside(_view, own)) return nullptr;
    // From the last child down, so that the one drawn on top gets the touch.
    for (int i = count() - 1; i >= 0; --i) {
        Node* child = _children[i];
        if (Node* hit = child->hitTest(child->matrix().inverted().apply(own))) return hit;
    }
    return nullptr;
}

void Container::draw(Painter& painter)
{
    if (_clip) painter.clip(*_clip);
    if (_view) painter.clip(*_view);
    for (const auto& child : _children) painter.draw(child);
}
