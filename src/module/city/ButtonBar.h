#pragma once

class City;

namespace city
{

/// The bars and boxes of feature buttons.
class ButtonBar
{
public:
    explicit ButtonBar(City& city) : _city(city) {}

    /// Dresses the HUD; calls Streets' side of the start (City::startScene) in between.
    void initHud();
    void initButtonBox();
    void refreshButtonBox();
    void changeButton();
    void reSetButton();
    void removeFirstButton();
    void removeOffLineButton();
    void removeOffLineButtonEff();

private:
    [[maybe_unused]] City& _city;
};

} // namespace city
