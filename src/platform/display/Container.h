#pragma once

#include "platform/display/Node.h"

#include <optional>

/// Keeps and draws children, the last on top. Hit only through its children.
class Container : public Node
{
public:
    Container() = default;

    /// On top. A present child moves to the top, a child of another parent moves over.
    void add(Node* child);
    template <class T> T* add(const Ref<T>& child)
    {
        add(static_cast<Node*>(child.get()));
        return child.get();
    }
    void addAt(Node* child, int index); ///< indexes are clamped
    int count() const { return int(_children.size()); }
    Node* childAt(int index) const;
    Node* child(std::string_view name) const; ///< the first direct child of the name
    int indexOf(const Node* child) const;
    void setIndex(Node* child, int index);
    void replace(Node* old, Node* fresh, bool dispose = false); ///< in place
    bool contains(const Node* node) const;                      ///< anywhere below, itself too
    void remove(Node* child, bool dispose = false);
    void removeAt(int index, bool dispose = false);
    void removeAll(bool dispose = false, int from = 0, int to = -1);
    /// Stable, also when the comparison is no order.
    void sortChildren(const std::function<bool(const Node*, const Node*)>& less);

    /// For drawing, hits and the reported size; nothing shifts.
    void setClip(std::optional<Rect> clip);
    const std::optional<Rect>& clip() const { return _clip; }
    /// As the clip, but its top left corner is drawn at the origin, so its y scrolls. Unset reads as all 0.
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
