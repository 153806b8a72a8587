#pragma once

#include "platform/event/Event.h"

class Hero;
class HeroClip;

/// Passers-by who make a quiet town look busy. They only stand there.
class Dummy : public Dispatcher
{
public:
    /// Fills the street for the count of real actors in it.
    static Dummy& getInstance(int realHeroNum = 0);
    void clearAll();

    inline static bool isAdd = false; ///< there are some
};
