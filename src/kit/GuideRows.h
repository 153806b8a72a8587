#pragma once

#include "platform/display/Touch.h"

#include <functional>
#include <string>
#include <vector>

class BaseUI;
class Container;

/// A control at which a touch of the new-player guide means more than its layout says, or that the layout doesn't name.
struct GuideRow {
    using Find = std::function<Node*(int id)>;
    /// The window's ordinary handler, with the id if it wants it. One that gives false hasn't done what was asked.
    struct Act {
        Act() = default;
        template <class F>
        Act(F f)
            : call([f](int id) {
                  auto run = [&] {
                      if constexpr (std::is_invocable_v<F, int>)
                          return f(id);
                      else
                          return f();
                  };
                  if constexpr (std::is_same_v<decltype(run()), bool>) return run();
                  return run(), true;
              })
        {
        }
        std::function<bool(int id)> call;
    };

    std::string name; ///< as the guide's tables write it; one that ends in "_" stands for all its numbers: "skill_"
    Act act = {};     ///< none: what the layout says
    Find find = {};   ///< none: the control that the layout names so, with or without a leading "_"
    Point shift = {}; ///< of the finger from the middle of a large control; it touches the edge of others
};

/// Tells a window's rows, in its initialize(); most controls need none. getUiButton() and guideProcess() of the window
/// do the rest: finger and touch use one rectangle on the screen, however deep the control lies; hidden or gone, it is
/// no target.
void setGuideRows(BaseUI* window, std::vector<GuideRow> rows);

// What a row teaches, what ends it and what it brings stand in data/GuideSteps.h.

/// Something has happened. The guide goes on if its row waits for that; true then.
bool tellGuide(std::string_view event);
bool isAwaited(std::string_view event); ///< by the row that shows
/// Does what a touch on the control does. When the guide points at it, that may be what its row waits for.
void touchInGuide(const Node* control, const std::function<bool()>& act);
/// While that sequence runs, the guide lies over the window that has just shown what it waited for, and goes on.
void goOnInGuide(int sort);
bool isGuided(); ///< a guide runs, or waits for its moment
/// What is taught just now.
bool isLesson(std::string_view name);
/// The action that the skill button under the guide's finger has just now; 0 for its own.
int guidedAction();
