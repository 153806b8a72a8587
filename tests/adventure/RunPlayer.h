#pragma once

#include "data/Game.h"
#include "parkour/ParkourRoad.h"

#include <map>

/// A player of the gold run. He sees dangers `late` seconds late, misjudges the moment by some `errs` seconds, and
/// overlooks `overlooks` percent of the dangers.
struct RunPlayer {
    double late = 0, errs = 0, overlooks = 0;

    /// Whether he jumps now: a danger will be below him at the top of the jump, or a wall holds him.
    bool leaps(const ParkourDataModel& model, const ParkourRoad& road, double seconds)
    {
        held = model.is(HERO_OBSTRUCT) ? held + seconds : 0;
        if (held > late) return true;
        double foot = road.heroBounds().x - road.heroPicture.x; // the left part of the picture is hair and cape
        for (const auto& element : road.displayElements()) {
            if (element->kind == RoadElement::Coin || element->place.y < 250) continue;
            bool flies = element->kind == RoadElement::Missile;
            double speed = (flies ? element->elementData["speed"].toReal() : model.speed()) * 60;
            Rect box = road.boxOf(*element);
            double way = box.x + box.width / 2 - foot;
            bool isSeen = box.x - element->hitBox().x + element->place.x < Common::screenWidth - speed * late;
            if (isSeen && way > 0 && way <= speed * leadOf(element)) return true;
        }
        return false;
    }

    double leadOf(const Ref<RoadElement>& element)
    {
        constexpr double kHalfJump = 0.5 / 1.2;
        if (!leads.count(element))
            leads[element] = chance() * 100 < overlooks ? 0 : kHalfJump + (chance() + chance() - 1) * 2.4 * errs;
        return leads[element];
    }

    double held = 0; ///< seconds behind a wall
    std::map<Ref<RoadElement>, double> leads;
};
