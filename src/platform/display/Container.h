#pragma once

#include "platform/display/Node.h"

#include <optional>

/// A node with children; the last one is drawn on top. Only the children can be hit, not the container itself.
class Container : public Node
{
public:
    Container() = default;

    /// Adds a child on top. If it is here already, it moves to the top; if it has another parent, it leaves that.
    void add(Node* child);
    template <class T> T* add(const Ref<T>& child)
    {
        add(static_cast<Node*>(child.get()));
        return child.get();
    }
    void addAt(Node* child, int index); ///< indexes are clamped
    int count() const { return int(_children.size()); }
    Node* childAt(int index) const;
    Node* child(std::string_view name) const; ///< the first direct child with this name
    int indexOf(const Node* child) const;
    void setIndex(Node* child, int index);
    void replace(Node* old, Node* fresh, bool dispose = false); ///< puts a node in the place of another
    bool contains(const Node* node) const;                      ///< at any depth; also true for the container itself
    void remove(Node* child, bool dispose = false);
    void removeAt(int index, bool dispose = false);
    void removeAll(bool dispose = false);
    /// Stable, and safe even if `less` is inconsistent.
    void sortChildren(const std::function<bool(const Node*, const Node*)>& less);

    /// Limits drawing, touches and the reported size to a rectangle. The children keep their positions.
    void setClip(std::optional<Rect> clip);
    const std::optional<Rect>& clip() const { return _clip; }
    /// Like the clip, but the rectangle's top left corner is drawn at the origin, which scrolls the children. view() is
    /// all 0 if there is none.
    void setView(std::optional<Rect> view);
    Rect view() const { return _view.value_or(Rect{}); }

    Rect localBounds() const override;
    bool hits(Point own) const override;
    Node* hitTest(Point own) override;

protected:
    ~Container() override;
    void onDispose() override;
    void draw(Painter& painter) override;

private:
    friend class Node;

    void take(Node* child, int index);

    std::vector<Ref<Node>> _children;
    std::optional<Rect> _clip, _view;
};
