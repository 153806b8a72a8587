#pragma once

#include "platform/display/Touch.h"

#include <functional>
#include <string>
#include <vector>

class BaseUI;
class Container;

/// A control for which a touch in the new-player guide does something else than the layout says, or that isn't in the
/// layout.
struct GuideRow {
    using Find = std::function<Node*(int id)>;
    /// Called on a touch, with the control's number if it takes one. If it returns false, the lesson doesn't go on.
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

    std::string name; ///< as written in the guide's tables; "skill_" matches "skill_1", "skill_2"…
    Act act = {};     ///< default: what the layout says
    Find find = {};   ///< default: the control with that name, with or without the leading "_"
    Point shift = {}; ///< moves the finger away from the middle of a large control
};

/// Sets the rows of a window; call it in initialize(). Most controls need none. getUiButton() and guideProcess() of the
/// window then find the control's rectangle on the screen, for the finger as well as for touches. Hidden controls are
/// ignored.
void setGuideRows(BaseUI* window, std::vector<GuideRow> rows);

// What a row teaches, what ends it and what it triggers is listed in data/GuideSteps.h.

/// Reports an event to the guide. Returns true if the current row was waiting for it; the guide then goes on.
bool tellGuide(std::string_view event);
bool isAwaited(std::string_view event); ///< whether the current row waits for this event
/// Carries out a touch on a control, and tells the guide if its row was waiting for that touch.
void touchInGuide(const Node* control, const std::function<bool()>& act);
/// Called by a window when it shows what the lesson `sort` waits for. If that lesson is running, puts the guide in
/// front of the window and lets it go on.
void goOnInGuide(int sort);
bool isGuided(); ///< a lesson is running or about to start
/// Whether this is taught right now.
bool isLesson(std::string_view name);
/// The action that the skill button casts in the current row of the guide; 0 = its usual one.
int guidedAction();
