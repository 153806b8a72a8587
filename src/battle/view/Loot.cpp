/*
 * Turns the goods of dead enemies into boxes and moves them on each frame of the battle. step()
 * lets a box hop and wait, take() swaps it for a still picture that flies to the bag, and
 * handOver() removes it and announces the goods. Boxes are found again by their picture, because
 * their places in _boxes change as others are added or erased.
 */
#include "battle/view/Loot.h"

#include "battle/Battle.h"
#include "battle/report/BattleReport.h"
#include "data/Common.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/assets/EffectTexture.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Edges.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MapRender.h"

#include <numbers>

namespace battle
{

constexpr const char* kBox = "boxeffect";
constexpr double kHop = 0.5, kHopHeight = 100, kLies = 2;

Loot::Loot(Battle& battle) : _battle(battle)
{
    listen(&battle, "enterFrame", &battle, [this](Event& event) { step(event.data.toReal()); });
}

void Loot::drop(HeroClip& army)
{
    // The exchange empties his list, so a second call for the same enemy, as clear() may make,
    // drops nothing twice.
    for (const Value& goods : std::exchange(army._goodList, Value())) {
        double aside = chance() * 50 * (chance() < 0.5 ? -1 : 1);
        auto box = make<Container>();
        box->move(army._centerX() + aside, army._centerY() + 28);
        Common::gpuStage->mapRender->_goodsContainer->add(box);
        _boxes.push_back({.picture = box, .goods = Value::list({goods}), .ground = box->y()});
        EffectMovie::buildEffectByName(box, kBox, [box = box.get()](Ref<EffectMovie> movie) { // perhaps after the fight
            playClip(box, movie, {}, {.loop = true});
        });
    }
}

void Loot::step(double seconds)
{
    const HeroClip* leader = _battle._myHero.get();
    for (Box& box : _boxes) {
        if (box.state == Box::Flies) continue;
        box.time += seconds;
        if (box.state == Box::Hops) {
            // Half a sine wave: 100 above the ground after 0.25 s, and back on it at 0.5 s. The
            // cap at 1 keeps a late frame from pushing the box below the ground.
            box.picture->setY(box.ground - std::sin(std::min(box.time / kHop, 1.0) * std::numbers::pi) * kHopHeight);
            if (box.time < kHop) continue;
            box.state = Box::Waits;
            box.time = 0;
        }
        // Without a leader the box just waits until its two seconds are over.
        bool isReached = leader && std::abs(leader->foot().x - box.picture->x()) < box.picture->width();
        // take() changes the box in place and erases nothing, so the loop over _boxes stays valid.
        if (isReached || box.time >= kLies) take(box);
    }
}

/// Flies to the bag.
void Loot::take(Box& box)
{
    MapRender& map = *Common::gpuStage->mapRender;
    Point place{box.picture->x(), box.picture->y()};
    // Converts the place on the map to one on the screen, so that the flight starts where the box
    // lay.
    map.getScreenPointByMap(place);
    box.picture->removeFromParent(true);
    auto still = make<Image>(commonPicture("boxIcon2"));
    still->move(place.x, place.y);
    map._goodsLocalContainer->add(still);
    box.picture = still;
    box.state = Box::Flies;
    Point bag = atEdge({40, 40}, "left top");
    tween(still, 1, easeInOut)->to(Prop::x, bag.x)->to(Prop::y, bag.y)->onComplete([this, picture = still.get()] {
        handOver(picture);
    });
}

void Loot::handOver(const Node* picture)
{
    auto box = std::ranges::find_if(_boxes, [&](const Box& box) { return box.picture == picture; });
    // clear() may have handed the box over during its flight; the end of the tween then finds
    // nothing, and the goods aren't announced twice.
    if (box == _boxes.end()) return;
    // Moved out before the erasure, so that picture and goods outlive the entry.
    Box taken = std::move(*box);
    _boxes.erase(box);
    taken.picture->removeFromParent(true);
    if (Common::gameMain && !Common::battleReportWin)
        Common::gameMain->jobs->messages.getItem(taken.goods); // otherwise the report lists them
}

void Loot::clear()
{
    // These drops must come first, so that the loop below hands them over too. It takes boxes in
    // any state and ends because each call erases one.
    for (HeroClip* army : _battle._enemyArmyArr)
        if (army->_isDead) drop(*army); // he was still fading
    while (!_boxes.empty()) handOver(_boxes.front().picture);
}

} // namespace battle
