/*
 * Shows the combo points and keeps their count in step with the SP in Common. initSpBg() builds
 * the row of dots from the current values; after that changeSp() moves the bar and fills dots, and
 * useSp() takes one point back. Dots and fires are found by their names in the box, so the number
 * in a name is the index of its point.
 */
#include "hud/ComboGauge.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "hud/MainUIWin.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"

#include <algorithm>
#include <fmt/format.h>

using namespace hud;

/// The hero level that combo points need; the child index between the portrait's bars and its level.
constexpr int kFirstLevel = 17, kUnderLevel = 4;

static Node* dot(const Container* box, int point) { return box->child(fmt::format("balckPoint{}", point)); }
static Node* fire(const Container* box, int point) { return box->child(fmt::format("fire{}", point)); }

void hud::addPoint(Container* box, int point, Point first)
{
    constexpr double kStep = 13;
    // A dot that exists is kept, since a second one of the same name could not be told apart.
    // Point 2 stands 26 to the right of the first dot.
    if (dot(box, point)) return;
    auto dark = make<Image>(commonPicture("balckPoint"));
    dark->setName(fmt::format("balckPoint{}", point));
    dark->move(first.x + kStep * point, first.y);
    box->add(dark);
}

void hud::lightPoint(Container* box, int point)
{
    Node* dark = dot(box, point);
    // A fire takes its place from the dot, so without a dot there is none, and a point that burns
    // already is left alone.
    if (!dark || fire(box, point)) return;
    playClip(box, effectStrip("atkPoint"), {dark->x() + dark->width() / 2, dark->y() + dark->height() / 2 - 5},
             {.fps = 0, .loop = true})
        ->setName(fmt::format("fire{}", point));
}

void hud::fillPoint(Container* box, int point)
{
    // Unlike lightPoint() alone, this hides the dot under the fire; spendPoint() shows it again.
    if (Node* dark = dot(box, point)) dark->setVisible(false);
    lightPoint(box, point);
}

void hud::spendPoint(Container* box, int point)
{
    if (Node* flame = fire(box, point)) flame->removeFromParent(true);
    if (Node* dark = dot(box, point)) dark->setVisible(true);
}

ComboGauge::ComboGauge(Container* box) : _box(box)
{
    _spImg = make<Bar>("bigTP", Point{90, 47}, 49, 10);
    _spPointbg = make<Image>(commonPicture("frame2"));
    _spPointbg->move(147, 33.9);
    _spPointbg->setVisible(false); // without points, the frame would only cover the MP bar
    _box->addAt(_spImg, kUnderLevel);
    _box->addAt(_spPointbg, kUnderLevel + 1);
}

/// Returns how many combo points these SP make. The server may change the SP for one point.
static int points(int sp)
{
    constexpr int kMost = 6; ///< more don't fit into the frame
    // NowMaxSp is the price of one point, and 0 must not be divided by. At 100 a point, 250 SP
    // make 2 points and 900 SP are cut to 6.
    return Common::NowMaxSp > 0 ? std::clamp(sp / Common::NowMaxSp, 0, kMost) : 0;
}

void ComboGauge::initSpBg(int sp, int maxSp)
{
    if (Common::newGuideSortId == NewGuideSort::BattlePart3) sp = maxSp = 2 * Common::NowMaxSp;
    Common::batterSp = sp;
    Common::nowBatter = points(sp);
    Common::maxBatter = points(maxSp);
    // Clears the old row up to the first missing number, so the dots must be numbered without
    // gaps. The fire has to go as well, because it is a child of the box and not of the dot.
    for (int slot = 0; Node* old = dot(_box, slot); ++slot) {
        spendPoint(_box, slot);
        old->removeFromParent(true);
    }
    bool isRow = Common::maxBatter >= 2;
    auto frame = make<Image>(commonPicture(fmt::format("frame{}", isRow ? Common::maxBatter : 2)));
    isRow ? frame->move(144, 46.9) : frame->move(147, 33.9);
    frame->setVisible(Common::maxBatter > 0);
    _box->replace(_spPointbg, frame, true);
    _spPointbg = frame;
    for (int slot = 0; slot < Common::maxBatter; ++slot) {
        addPoint(_box, slot, {frame->x(), frame->y()});
        if (slot < Common::nowBatter) lightPoint(_box, slot);
    }
}

void ComboGauge::changeSp(int change, bool isAddSp)
{
    namespace C = Common;
    if (!C::mainUIWin->isThisLv(kFirstLevel)) return;
    double most = double(C::maxBatter) * C::NowMaxSp;
    if (C::nowBatter > C::maxBatter && C::batterSp > most) {
        C::nowBatter = C::maxBatter;
        C::batterSp = Value(most).toInt();
        return;
    }
    C::batterSp = Value(double(C::batterSp) + change).toInt();
    // The SP beyond the filled points: with 250 SP, 2 points and 100 a point, the bar shows 50,
    // which is half.
    double part = C::batterSp - double(C::nowBatter) * C::NowMaxSp;
    // Exactly one point's worth only fills the bar; the point comes with the next SP above it. One
    // call fills at most one point, and the old count is the index of its dot.
    if (part > C::NowMaxSp && isAddSp && C::nowBatter < C::maxBatter) {
        fillPoint(_box, C::nowBatter++);
        part = 0;
    }
    _spImg->fill(ratio(part, C::NowMaxSp));
    if (C::fight->isArena && C::battleWin) C::battleWin->jobs->pvp.changeSp();
}

void ComboGauge::useSp()
{
    if (Common::nowBatter <= 0 || Common::battleWin->isTutorial()) return;
    // The count must fall before the SP do. From 250 SP and 2 points at 100 each, it leaves 150 SP
    // and 1 point, so the bar stays at 50; the other way round it would get -50. The lowered count
    // is also the index of the dot to put out.
    --Common::nowBatter;
    changeSp(-Common::NowMaxSp, false);
    spendPoint(_box, Common::nowBatter);
    if (Common::fight->isArena && Common::battleWin) Common::battleWin->jobs->pvp.useSp();
}
