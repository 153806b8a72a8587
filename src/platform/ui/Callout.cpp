/*
 * Opens a bubble beside an anchor node and closes it when a touch begins elsewhere or the anchor
 * leaves the stage. show() puts it on the anchor's stage and has it drawn before returning.
 * redraw() limits the content, fits the frame around it and lets place() try the sides, then marks
 * the callout again so that it follows its anchor from frame to frame.
 */
#include "platform/ui/Callout.h"

#include "platform/display/Screen.h"

Callout::Skin Callout::skin;

Callout* Callout::show(Node* content, Node* anchor, Side side, bool modal)
{
    Ref<Node> keep(content);
    if (!anchor || !anchor->stage()) return nullptr;
    auto callout = make<Callout>(content, anchor, side, modal);
    anchor->stage()->add(callout);
    // Needs the stage from the line above: without one, redraw() returns before placing anything.
    callout->validate();
    return callout;
}

Callout::Callout(Node* content, Node* anchor, Side side, bool modal)
    : _skin(skin), _content(content), _anchor(anchor), _side(side), _modal(modal)
{
    if (_skin.background) {
        _background = _skin.background();
        addPart(_background);
    }
    // Added with add(), because addPart() would make the content untouchable.
    add(_content);
    listen(anchor, "removedFromStage", this, &Callout::dispose);
    listen(&Screen::instance(), TouchEvent::kType, this, &Callout::touched);
}

void Callout::touched(TouchEvent& event)
{
    // A finger that was already down when the callout opened doesn't close it by moving or
    // lifting.
    for (const Touch& touch : event.touches) {
        if (touch.phase != TouchPhase::Began) continue;
        bool onFrame = touch.belongsTo(stage()) && hits(touch.in(this));
        if (!onFrame && !touch.belongsTo(_content)) return dispose();
    }
}

/// A modal callout keeps touches beside it from everything below: they go to the stage.
Node* Callout::hitTest(Point own)
{
    Node* hit = Control::hitTest(own);
    return hit || !_modal ? hit : stage();
}

void Callout::redraw()
{
    const Skin& s = _skin;
    // A maxWidth of 300 with paddings of 10 leaves 280 for the content. Without a limit these
    // values are negative and stay unused.
    double widest = s.maxWidth - s.paddingLeft - s.paddingRight, highest = s.maxHeight - s.paddingTop - s.paddingBottom;
    if (s.maxWidth > 0 && _content->width() > widest) _content->setWidth(widest);
    // Comes after the width, since a narrower text can wrap and become higher.
    if (s.maxHeight > 0 && _content->height() > highest) _content->setHeight(highest);
    _content->move(s.paddingLeft, s.paddingTop);
    setContentSize(s.paddingLeft + _content->width() + s.paddingRight,
                   s.paddingTop + _content->height() + s.paddingBottom);
    if (_background) {
        _background->setWidth(localBounds().width);
        _background->setHeight(localBounds().height);
    }
    // During a redraw this mark is set aside for later, so it doesn't cause an endless loop here.
    invalidate(Layout); // content and anchor may change at any time
    if (!_anchor || !stage()) return;
    if (_side != Side::Any) {
        place(_side, true);
        return;
    }
    for (Side side : {Side::Down, Side::Up, Side::Right, Side::Left})
        if (place(side, false)) return;
    // Nothing fits, so it goes below and is pushed into the stage, where it may cover the anchor.
    place(Side::Down, true);
}

/// Places the callout and its arrow beside the anchor. False if it doesn't fit there, unless it is forced.
bool Callout::place(Side side, bool force)
{
    Rect anchor = _anchor->bounds(stage()), own = localBounds();
    // The arrow points back at the anchor, so a callout below it uses the upward one.
    Texture* arrow = side == Side::Down    ? _skin.arrowUp
                     : side == Side::Up    ? _skin.arrowDown
                     : side == Side::Right ? _skin.arrowLeft
                                           : _skin.arrowRight;
    double gap = side == Side::Down    ? _skin.arrowGapTop
                 : side == Side::Up    ? _skin.arrowGapBottom
                 : side == Side::Right ? _skin.arrowGapLeft
                                       : _skin.arrowGapRight;
    bool across = side == Side::Right || side == Side::Left;
    // Distance between anchor and frame. With an arrow 12 high and a gap of -2 it is 10: an anchor
    // ending at y = 140 puts the frame at 150 and the arrow at 140.
    double length = arrow ? (across ? arrow->width() : arrow->height()) + gap : 0;
    double pad = _skin.stagePadding, right = stage()->stageWidth() - pad, bottom = stage()->stageHeight() - pad;
    Point centre{anchor.x + anchor.width / 2, anchor.y + anchor.height / 2};

    Point at{centre.x - own.width / 2, centre.y - own.height / 2};
    if (side == Side::Down) at.y = anchor.bottom() + length;
    if (side == Side::Up) at.y = anchor.y - length - own.height;
    if (side == Side::Right) at.x = anchor.right() + length;
    if (side == Side::Left) at.x = anchor.x - length - own.width;
    // Tests just the direction of the side; the other one is settled by clamping.
    bool fits = across ? at.x >= pad && at.x + own.width <= right : at.y >= pad && at.y + own.height <= bottom;
    if (!fits && !force) return false;
    // The inner max keeps the upper limit from falling below the lower one, which std::clamp
    // doesn't allow. A callout too large for the stage starts at the padding.
    at = {std::clamp(at.x, pad, std::max(pad, right - own.width)),
          std::clamp(at.y, pad, std::max(pad, bottom - own.height))};
    move(at.x, at.y);

    if (!arrow) return true;
    if (!_arrow) addPart(_arrow = make<Image>(), _background);
    _arrow->setTexture(arrow);
    _arrow->refit();
    // Aims at the anchor's centre even if clamping has shifted the frame. With the centre at x =
    // 30, the frame at 10 and an arrow 20 wide, this gives 10.
    double along = across ? std::min(centre.y - at.y - arrow->height() / 2, own.height - arrow->height())
                          : std::min(centre.x - at.x - arrow->width() / 2, own.width - arrow->width());
    along = std::max(along, 0.0);
    if (side == Side::Down) _arrow->move(along, -length);
    if (side == Side::Up) _arrow->move(along, own.height + gap);
    if (side == Side::Right) _arrow->move(-length, along);
    if (side == Side::Left) _arrow->move(own.width + gap, along);
    return true;
}
