#pragma once

#include "platform/base/Value.h"
#include "platform/event/Event.h"

class Hero;

/// Passers-by that make a quiet town look busy. They only stand there.
class Dummy : public Dispatcher
{
public:
    static Dummy& getInstance();
    void fill(int realHeroNum = 0); ///< fills the street; `realHeroNum` = number of other players there
    void clearAll();
    /// How many are needed beside this number of other players.
    static int wanted(int realHeroNum);

    inline static bool isAdd = false; ///< whether there are any

private:
    void addDunmmyHero(int heroId);
    void showAgain(int count);
    std::string randomName();

    std::vector<ForwardRef<Hero>> _dummyHeroArr; ///< includes those who are hidden at the moment
    Value _dummyNameArr;
};
