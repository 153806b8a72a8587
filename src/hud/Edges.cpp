/*
 * Shifts the controls of the HUD from the edges of the stage to those of the screen. For each
 * control, sideOf() picks a direction from the table of exceptions or else from its distances to
 * the four edges, and the shift follows from where the screen begins.
 */
#include "hud/Edges.h"

#include "data/Common.h"
#include "kit/BaseUI.h"
#include "stage/GpuStage.h"

struct Side {
    int across, down;
};

/// What its place doesn't tell: touch areas, what follows an actor, what belongs to its neighbours.
static const std::map<std::string_view, Side> kKnown{{"jumpBt", {}},       {"jumpBox", {}},
                                                     {"pickBox", {}},      {"hitFontBox", {}},
                                                     {"mpImg", {0, 1}},    {"mpNum", {0, 1}},
                                                     {"mpArrow", {0, 1}},  {"channelEntryBt", {-1, -1}},
                                                     {"mailBt", {-1, -1}}, {"fatigueInfoBox", {-1, -1}}};

static Side sideOf(const Node& control, const Rect& place)
{
    constexpr double kMiddle = 100, kNear = 20, kFoot = 300;
    if (auto known = kKnown.find(control.name()); known != kKnown.end()) return known->second;
    double left = place.x, right = Common::screenWidth - place.right();
    double top = place.y, bottom = Common::screenHeight - place.bottom();
    // Off-centre controls go into a corner; the 40 favours the top when the distances are nearly
    // equal.
    if (std::abs(left - right) > kMiddle) return {left < right ? -1 : 1, top < bottom + 40 ? -1 : 1};
    if (top > kFoot) return {0, 1};
    // A centred control that touches both top and bottom spans the height and stays where it is.
    return {0, top < kNear && bottom > kNear ? -1 : 0};
}

void hud::standAtEdges(Node& part, int across, int down)
{
    Rect screen = GpuStage::screen();
    // If the screen begins at x = -50, a control on the left moves by -50 and one on the right by
    // 50.
    part.setAside({-across * screen.x, -down * screen.y});
}

void hud::standAtEdges(BaseUI& window)
{
    for (int i = 0; i < window.count(); ++i) {
        Node& control = *window.childAt(i);
        // Takes back an earlier shift, so that a repeated call judges the control by its own
        // place.
        control.setAside({});
        Side side = sideOf(control, control.bounds(&window));
        standAtEdges(control, side.across, side.down);
    }
}
