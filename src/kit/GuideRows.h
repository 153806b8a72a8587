#pragma once

#include "platform/display/Touch.h"

#include <functional>
#include <string>
#include <vector>

class BaseUI;
class Container;

/// One control that the new-player guide can point at, and what a touch there does.
struct GuideRow {
    using Find = std::function<Node*(int id)>;
    /// The window's ordinary handler, with the id if it wants it.
    struct Act {
        Act() = default;
        template <class F> Act(F f)
        {
            if constexpr (std::is_invocable_v<F, int>)
                call = f;
            else
                call = [f](int) { f(); };
        }
        std::function<void(int id)> call;
    };

    std::string name; ///< as the guide's tables write it; one that ends in "_" stands for all its numbers: "skill_"
    Act act;          ///< none: the touch does nothing
    int steps = 1;    ///< rows of the guide that are done with it
    Find find = {};   ///< none: the control that the layout names so, with or without a leading "_"
    Point shift = {}; ///< of the finger from the control's middle
};

/// Tells a window's rows, in its initialize(). getUiButton() and guideProcess() of the window do the rest: finger and
/// touch use one rectangle on the screen, however deep the control lies; hidden or gone, it is no target.
void setGuideRows(BaseUI* window, std::vector<GuideRow> rows);

/// Takes so many steps of the guide that stands open; without one nothing happens.
void advanceGuide(int steps = 1);

/// Something that a window reports by itself, and whom it helps on: the guide's sequence, its step (0 = any).
struct GuideEvent {
    const char* event;
    int sort, step;
    int steps = 1;
};
/// Advances the guide where a row fits; true then.
bool reportToGuide(const std::vector<GuideEvent>& rows, std::string_view event);
