#pragma once

class HeroClip;
class Battle;

namespace battle
{

/// Effects that last until they are taken back: enemies stand still, with or without chains; all fighters pause; the
/// player's side hits harder.
class Pauses
{
public:
    explicit Pauses(Battle& battle) : _battle(battle) {}

    void removeEmeyLister(); ///< makes the enemies stand still
    void addEmeyLister();    ///< lets them go on
    void stopEmeyAction();   ///< chains the enemies
    void recoverEmeyAction();
    void addMyEmeyAtk(double share);
    void cutMyEmeyAtk();
    void stopAll(); ///< freezes the whole fight: no fighter moves, and the skill buttons are disabled
    void startAll();
    bool isStopped() const { return _isStopped; }

private:
    Battle& _battle;
    bool _isChained = false, _isRaised = false, _isStopped = false;
};

} // namespace battle
