#pragma once

#include "platform/display/Image.h"

/// A number of the fight, drawn with the digits of its kind. Damage numbers come from a pool.
class NumSprite : public QuadBatch
{
public:
    enum Type { Damage = 1, Critical = 2, Green = 3, Combo = 4 };

    NumSprite(double x, double y, int number, int type);
    static Ref<NumSprite> getNumSprite(double x, double y, int number, int type);
    void changeNum(double x, double y, int number, int type);
    void recycle();

    /// Moves all damage numbers that are shown; called every frame.
    static void stepAll();
    /// Empties the pool, and removes the numbers that are still shown.
    static void clearAllNumSprite();

    int _type = 0;
    int _timeNum = 0; ///< steps since it was drawn

private:
    void addNumber(int number, double from);
    void place(double x, double y);
    void step();

    bool _isUse = false;
    inline static std::vector<Ref<NumSprite>> _numSpriteCache; ///< those shown, in their order, after the idle ones
};
