#pragma once

#include "kit/Texts.h"

class Role;

namespace role
{

/// "剩余时间:01:05": hours and minutes, in the last hour minutes and seconds.
std::string timeLeft(int seconds);

/// The box for outfits of the hero's class: the player looks at them, buys them and puts them on.
class Fashions
{
public:
    explicit Fashions(Role& role) : _role(role) {}
    void start();
    void chooseHero(int roleId);
    void openNewClothes();
    void initClothes(int roleId, int clothesId); ///< shows the figure in this outfit
    void show(int clothesId);                    ///< counted from 1
    void buyClothes();
    void putOnClothes();
    void refresh(); ///< called when balances or heroes have changed

private:
    void showInfo(int clothesId);
    void playWearEffect();

    Role& _role;
    Value _myInfoArr;                  ///< all outfits of the class
    Value _webInfoArr = Value::list(); ///< those that the player owns
    Value _currObj;                    ///< the one whose details are shown
    int __clothesId = 0;               ///< 0 until the player has looked at one
    Countdown _time;
};

} // namespace role
