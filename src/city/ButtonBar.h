#pragma once

#include "platform/ui/LayoutGroup.h"

class City;
class MyButton;

namespace city
{

/// The bars and boxes with the buttons of unlocked functions (Common::buttonList).
class ButtonBar
{
public:
    explicit ButtonBar(City& city) : _city(city) {}

    void initHud(); ///< sets up the HUD of a new town
    void initButtonBox();
    void refreshButtonBox(); ///< the last row is a new function
    void changeButton();
    void reSetButton();
    void openBtGroup();
    void openBtGroup2();
    void removeFirstButton();
    void removeOffLineButton();
    int shownX() const { return _buttonBoxX; }

private:
    void initPlayer();
    void initBoxes();
    void playOpening();
    void placeGroupBox();
    void placeAdventureBox();
    void slide(bool isOpen);
    Node* button(const Value& row) const;
    void removeRow(int id);

    City& _city;
    Ref<LayoutGroup> _group; ///< the buttons in the group box
    int _buttonBoxX = 0;     ///< x of the bar while it is open
};

} // namespace city
