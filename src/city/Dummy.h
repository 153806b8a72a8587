#pragma once

#include "platform/base/Value.h"
#include "platform/event/Event.h"

class Hero;

/// Passers-by who make a quiet town look busy. They only stand there.
class Dummy : public Dispatcher
{
public:
    static Dummy& getInstance();
    void fill(int realHeroNum = 0); ///< the street; so many others walk there already
    void clearAll();
    /// How many make a street with so many real ones look busy.
    static int wanted(int realHeroNum);

    inline static bool isAdd = false; ///< there are some

private:
    void addDunmmyHero(int heroId);
    void showAgain(int count);
    std::string randomName();

    std::vector<Kept<Hero>> _dummyHeroArr; ///< also those who are off the street just now
    Value _dummyNameArr;
};
