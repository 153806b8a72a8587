#pragma once

#include "data/HeroClass.h"
#include "kit/BaseUI.h"

class RoleObj;

/// The box where the player chooses the hero who uses an item. The hero's bars rise afterwards.
class HeroBox
{
public:
    struct Row {
        Container* box = nullptr;
        Image *portrait = nullptr, *hp = nullptr, *mp = nullptr;
        Container* buffs = nullptr;
    };
    using Rows = std::array<Row, HeroClass::kCount + 1>; ///< by hero class, from 1 on

    /// `chosen` is called when a portrait is touched. A touch on the backdrop closes the box.
    void start(BaseUI* window, Container* box, Node* backdrop, const Rows& rows, std::function<void(int role)> chosen);
    void open();
    void close() { _box->setVisible(false); }
    const Container* boxOf(int role) const { return _heroes[size_t(role)].row.box; }

private:
    struct Hero {
        Row row;
        double y = 0;       ///< y of its box while it isn't pressed
        int hp = 0, mp = 0; ///< what its bars show
    };
    void show(Hero& shown, const RoleObj& hero);
    void climb();
    static void cutBars(const Hero& shown, const RoleObj& hero);

    Ref<Container> _box;
    std::array<Hero, HeroClass::kCount + 1> _heroes;
};
