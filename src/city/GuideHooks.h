#pragma once

#include "platform/display/Touch.h"

class City;

namespace city
{

/// What the new-player guide does in the town, and the film of a new function.
class GuideHooks
{
public:
    explicit GuideHooks(City& city) : _city(city) {}

    // The guide points at a button, then hands its touches over
    Node* getUiButton(const std::string& name);
    void uiButtonDo(const Touch* touch, const std::string& name);
    Point coverBoxPos() const;

    void taskNew(const Touch* touch);
    void clickTaskNew(); ///< a task is chosen
    void taskNewGuide(); ///< the tasks have changed

    void showButton(bool show);
    void clearByUi2(); ///< the HUD of the first guide
    void getNew();
    void getNewNoGuide();

    void showEffect(const std::string& strip, double x, double y, const std::string& icon);

private:
    void pointAt(const Node& button);
    bool act(const std::string& button);
    void runTask();

    City& _city;
    bool _isClick = false; ///< the bar has moved since the guide last pointed at its button
};

} // namespace city
