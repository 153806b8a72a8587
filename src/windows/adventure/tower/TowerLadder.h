#pragma once

#include "platform/ui/Label.h"

class BaseUI;

/// Which five floors the ladder shows, and how far up they were climbed.
struct TowerFloors {
    static constexpr int kTop = 100;
    int base;    ///< the floor below them
    int current; ///< from 1; 6 when all five are done
};
/// `next` is the floor to fight, 101 with the tower finished.
TowerFloors towerFloors(int next);

/// Five floors one above the other, the way between them lit as far as it was climbed.
class TowerLadder : public Container
{
public:
    TowerLadder(const BaseUI* window, std::function<void(int floor)> touched);
    void show(int next);
    Node* box(int number) const; ///< from 1, the lowest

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
