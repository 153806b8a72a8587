#pragma once

#include "platform/ui/Label.h"

class BaseUI;

/// The five floors that the ladder shows, and the player's progress on them.
struct TowerFloors {
    int base;    ///< the floor below them
    int current; ///< the next one to fight, from 1; 6 if all five are cleared
};
/// `next` is the floor to fight; it is above `top`, the last floor, if the tower is finished.
TowerFloors towerFloors(int next, int top);

/// Shows five floors one above the other. The way between cleared floors is highlighted.
class TowerLadder : public Container
{
public:
    TowerLadder(const BaseUI* window, std::function<void(int floor)> touched);
    void show(int next, int top);
    Node* box(int number) const; ///< counted from 1 at the bottom

private:
    static constexpr int kBoxes = 5;
    struct Box {
        Ref<Container> box = make<Container>();
        Ref<Image> picture = make<Image>();
        Ref<Label> number;
    };
    void touch(int number, TouchEvent& event);

    const BaseUI* _window;
    std::function<void(int floor)> _touched;
    std::vector<Box> _boxes;
    std::vector<Ref<Image>> _lines;
    int _base = 0;
};
