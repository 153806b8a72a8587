#pragma once

#include "platform/ui/LayoutGroup.h"

class City;
class MyButton;

namespace city
{

/// The bars and boxes of feature buttons: unlocked ones are rows of Common::buttonList.
class ButtonBar
{
public:
    explicit ButtonBar(City& city) : _city(city) {}

    void initHud(); ///< dresses the HUD of a new town
    void initButtonBox();
    void refreshButtonBox(); ///< the last row is new
    void changeButton();
    void reSetButton();
    void openBtGroup();
    void openBtGroup2();
    /// The boxes of both, when one of their buttons has led to a window.
    void closeGroups();
    void removeFirstButton();
    void removeOffLineButton();
    void removeOffLineButtonEff();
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
    Ref<LayoutGroup> _group; ///< the buttons of the group box
    int _buttonBoxX = 0;     ///< of the bar while it is shown
};

} // namespace city
