#pragma once

#include "stage/NumSprite.h"

class MainRender;

/// Damage numbers, the combo counter and its praise.
class CombatNumbers
{
public:
    explicit CombatNumbers(MainRender& root) : _root(root) {}

    void loadHitLab(double x, double y, int num, int type);
    void step();
    void hideHitFont();

private:
    void showCombo(double x, double y, int num);
    void praise(const char* label, double y);
    void showCaption(bool visible);
    void removePraise();

    MainRender& _root;
    Ref<NumSprite> _hitNumSprite; ///< the combo counter, made for the first combo
    std::string nowEffectState;   ///< the praise shown last
};
