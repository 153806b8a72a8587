#pragma once

#include "data/Game.h"
#include "parkour/ParkourRoad.h"

#include <map>

/// Plays the gold run: sees what comes so many seconds late, errs by so many, overlooks so many of a hundred dangers.
struct RunPlayer {
    double late = 0, errs = 0, overlooks = 0;

    /// Leaps when a danger will be beneath him at the top of the jump, and when a wall holds him.
    bool leaps(const ParkourDataModel& model, const ParkourRoad& road, double seconds)
    {
        held = model.is(HERO_OBSTRUCT) ? held + seconds : 0;
        if (held > late) return true;
        double foot = road.heroBounds().x - road.heroPicture.x; // hair and cape stream behind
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

    double held = 0; ///< seconds
    std::map<Ref<RoadElement>, double> leads;
};
