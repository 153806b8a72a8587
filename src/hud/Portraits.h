#pragma once

#include "kit/MyControls.h"
#include "platform/text/TextNode.h"

#include <array>

class RoleObj;

namespace hud
{

/// A bar that shows its picture from the left up to a share of the width. Empty at first.
class Bar : public Image
{
public:
    Bar(const std::string& name, Point at, double fullWidth, double height);
    void fill(double share);

private:
    double _fullWidth, _height;
};

struct PortraitLook;

/// A hero's head with its level, bars and buffs.
class Portrait
{
public:
    Portrait(const PortraitLook& look, Container* mainBox);
    void show(const RoleObj& hero);
    void showBars(const RoleObj& hero);

    Ref<Container> box;
    Ref<MyImage> headPic; ///< `data` is the hero's class
    Ref<Bar> mpImg;

private:
    const PortraitLook& _look;
    Ref<Container> _buffBox;
    Ref<Bar> _hpImg;
    Ref<TextNode> _lv;
};

/// The portrait of a partner, who can die, be revived and become the leader. Hidden if there is none.
class Partner : public Portrait
{
public:
    Partner(const PortraitLook& look, Container* mainBox);
    void place(const RoleObj* hero);
    void showState(const RoleObj* hero);
    void offerRevive();
    void showArrow(bool show);
    /// Whether a finger went down on a dead partner: on the offer to revive him, or on what covers his portrait.
    bool isDeadTouched(const TouchEvent& event) const;

    Ref<Container> reviveBox, arrow;
    Ref<MyImage> reviveBg;

private:
    void blink(bool on);

    Ref<TextNode> _reviveLab;
    Ref<Image> _defReviveBg; ///< covers a partner who can't be revived
};

/// The portraits of the team, at the upper left.
class Portraits
{
public:
    explicit Portraits(Container* mainBox);
    void show();
    void showBars(bool isChangeLeader);

    Portrait leader;
    Partner center, right;

private:
    struct Place {
        Partner& partner;
        int position;
    };
    const std::array<Place, 2> _places{{{center, 2}, {right, 3}}};
};

} // namespace hud
