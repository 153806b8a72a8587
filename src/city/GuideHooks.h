#pragma once

#include "platform/display/Touch.h"

class City;

namespace city
{

/// What the new-player guide does in the town, and the animation for new functions.
class GuideHooks
{
public:
    explicit GuideHooks(City& city) : _city(city) {}

    // The guide asks where a button is, then forwards the touches on it
    Node* getUiButton(const std::string& name);
    void uiButtonDo(const Touch* touch, const std::string& name);
    Point coverBoxPos() const;

    void taskNew(const Touch* touch);
    void clickTaskNew(); ///< the player has chosen a task
    void taskNewGuide(); ///< the list of tasks has changed

    /// The first guide hides the HUD until its lesson about the town, and nobody can use the button bar until its end.
    /// Called when a street, a story or a lesson may have changed that.
    void clearByUi2();

    bool isStreetFree() const; ///< no window, story or loading screen covers the street
    void getNew();             ///< new functions have opened, or the street has loaded
    bool isNewDue() const;     ///< whether the player is free to look at new functions
    void showNew();            ///< called every frame; shows them as soon as they are due
    void getNewNoGuide();

    void showEffect(const std::string& strip, double x, double y, const std::string& icon);

private:
    bool isIdle() const;
    void beginLaterLesson() const;
    void pointAt(const Node& button);
    void runTask();

    City& _city;
    bool _isClick = false; ///< the bar has been moved since the guide last pointed at its button
};

} // namespace city
