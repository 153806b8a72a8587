/*
 * Shakes a node sideways in four random steps, then takes back their sum, so that other movement
 * in the meantime is kept.
 */
#include "platform/display/Node.h"
#include "platform/time/Timer.h"
#include "utils/IncClass.h"

void IncClass::judder(Node* object)
{
    constexpr int kNudges = 4;
    // Shared by the timers, which outlive this call.
    auto moved = std::make_shared<double>(0);
    auto nudge = [=](double by) {
        object->setX(object->x() + by);
        *moved += by;
    };
    for (int i = 0; i < kNudges; ++i) after(object, i * 20ms, [=] { nudge(chance() < 4 / 9.0 ? 2 : -2); });
    after(object, kNudges * 20ms, [=] { nudge(-*moved); });
}
