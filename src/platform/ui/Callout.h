#pragma once

#include "platform/ui/Control.h"

/// A bubble beside a node. It is disposed, together with its content, when a touch begins outside it or the node is
/// removed from the stage.
class Callout : public Control
{
public:
    enum class Side { Any, Down, Up, Right, Left };

    /// The look of all callouts; can be changed at any time.
    struct Skin {
        std::function<Ref<Node>()> background;                  ///< null = no frame
        Ref<Texture> arrowUp, arrowRight, arrowDown, arrowLeft; ///< null = no arrow
        double paddingTop = 10, paddingRight = 10, paddingBottom = 10, paddingLeft = 10;
        double arrowGapTop = 0, arrowGapRight = 0, arrowGapBottom = 0, arrowGapLeft = 0;
        double maxWidth = 0, maxHeight = 0; ///< 0 = no limit
        double stagePadding = 0;
    };
    static Skin skin;

    /// "Any" takes the first side that fits: down, up, right, left.
    static Callout* show(Node* content, Node* anchor, Side side = Side::Any, bool modal = true);

    Node* hitTest(Point own) override;

protected:
    void redraw() override;

private:
    Callout(Node* content, Node* anchor, Side side, bool modal);
    template <class T, class... Args> friend Ref<T> make(Args&&...);
    void touched(TouchEvent& event);
    bool place(Side side, bool force);

    const Skin _skin; ///< copied when this one opened
    Ref<Node> _content, _background;
    Ref<Image> _arrow;
    Weak<Node> _anchor;
    Side _side;
    bool _modal;
};
