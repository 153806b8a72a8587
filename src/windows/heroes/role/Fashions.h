#pragma once

#include "kit/Texts.h"

class Role;

namespace role
{

/// "剩余时间:01:05": hours and minutes, in the last hour minutes and seconds.
std::string timeLeft(int seconds);

/// The outfits of the hero's class: looked at, bought, worn.
class Fashions
{
public:
    explicit Fashions(Role& role) : _role(role) {}
    void start();
    void chooseHero(int roleId);
    void openNewClothes();
    void initClothes(int roleId, int clothesId); ///< the figure in that outfit
    void show(int clothesId);                    ///< from 1
    void buyClothes();
    void putOnClothes();
    void refresh(); ///< balances or heroes have changed

private:
    void showInfo(int clothesId);
    void playWearEffect();

    Role& _role;
    Value _myInfoArr;                  ///< all of the class
    Value _webInfoArr = Value::list(); ///< those that the player owns
    Value _currObj;                    ///< the one whose details are shown
    int __clothesId = 0;               ///< 0 until one was looked at
    Countdown _time;
};

} // namespace role
