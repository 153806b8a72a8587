#include "hud/ComboGauge.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "hud/MainUIWin.h"
#include "kit/assets/Pictures.h"
#include "kit/assets/PlayClip.h"

#include <algorithm>
#include <fmt/format.h>

using namespace hud;

/// The hero level that combo points need; the child index between the portrait's bars and its level.
constexpr int kFirstLevel = 17, kUnderLevel = 4;

ComboGauge::ComboGauge(Container* box) : _box(box)
{
    _spImg = make<Bar>("bigTP", Point{90, 47}, 49, 10);
    _spPointbg = make<Image>(commonPicture("frame2"));
    _spPointbg->move(147, 33.9);
    _spPointbg->setVisible(false); // without points, the frame would only cover the MP bar
    _box->addAt(_spImg, kUnderLevel);
    _box->addAt(_spPointbg, kUnderLevel + 1);
}

static std::string dotName(int slot) { return fmt::format("balckPoint{}", slot); }
static std::string fireName(int slot) { return fmt::format("fire{}", slot); }

Node* ComboGauge::dot(int slot) const { return _box->child(dotName(slot)); }

/// Returns how many combo points these SP make. The server may change the SP for one point.
static int points(int sp)
{
    constexpr int kMost = 6; ///< more don't fit into the frame
    return Common::NowMaxSp > 0 ? std::clamp(sp / Common::NowMaxSp, 0, kMost) : 0;
}

void ComboGauge::initSpBg(int sp, int maxSp)
{
    if (Common::newGuideSortId == NewGuideSort::BattlePart3) sp = maxSp = 2 * Common::NowMaxSp;
    Common::batterSp = sp;
    Common::nowBatter = points(sp);
    Common::maxBatter = points(maxSp);
    for (int slot = 0; Node* old = dot(slot); ++slot) {
        old->removeFromParent(true);
        if (Node* fire = _box->child(fireName(slot))) fire->removeFromParent(true);
    }
    bool isRow = Common::maxBatter >= 2;
    auto frame = make<Image>(commonPicture(fmt::format("frame{}", isRow ? Common::maxBatter : 2)));
    isRow ? frame->move(144, 46.9) : frame->move(147, 33.9);
    frame->setVisible(Common::maxBatter > 0);
    _box->replace(_spPointbg, frame, true);
    _spPointbg = frame;
    for (int slot = 0; slot < Common::maxBatter; ++slot) {
        auto point = make<Image>(commonPicture("balckPoint"));
        point->setName(dotName(slot));
        point->move(frame->x() + 13 * slot, frame->y());
        _box->add(point);
        if (slot < Common::nowBatter) light(slot);
    }
}

void ComboGauge::light(int slot)
{
    Node* point = dot(slot);
    if (!point || _box->child(fireName(slot))) return;
    const Frames& frames = effectStrip("atkPoint");
    playClip(_box, frames, {point->x() + point->width() / 2, point->y() + point->height() / 2 - 5},
             {.fps = 0, .loop = true})
        ->setName(fireName(slot));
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
    double part = C::batterSp - double(C::nowBatter) * C::NowMaxSp;
    if (part > C::NowMaxSp && isAddSp && C::nowBatter < C::maxBatter) {
        if (Node* point = dot(C::nowBatter)) point->setVisible(false);
        light(C::nowBatter++);
        part = 0;
    }
    _spImg->fill(ratio(part, C::NowMaxSp));
    if (C::fight->isArena && C::battleWin) C::battleWin->changeSp();
}

void ComboGauge::useSp()
{
    if (Common::nowBatter <= 0 || Common::battleWin->isTutorial()) return;
    --Common::nowBatter;
    changeSp(-Common::NowMaxSp, false);
    if (Node* fire = _box->child(fireName(Common::nowBatter))) fire->removeFromParent(true);
    if (Node* point = dot(Common::nowBatter)) point->setVisible(true);
    if (Common::fight->isArena && Common::battleWin) Common::battleWin->jobs->pvp.useSp();
}
