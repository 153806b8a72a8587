#pragma once

class HeroClip;
class Battle;

namespace battle
{

/// Who stands still, and who strikes harder, until it is taken back: the enemies, chained or not, everybody, the
/// player's side.
class Pauses
{
public:
    explicit Pauses(Battle& battle) : _battle(battle) {}

    void removeEmeyLister(); ///< the enemies stand still
    void addEmeyLister();    ///< and go on
    void stopEmeyAction();   ///< in chains
    void recoverEmeyAction();
    void addMyEmeyAtk(double share);
    void cutMyEmeyAtk();
    void stopAll();
    void startAll();

private:
    Battle& _battle;
    bool _isChained = false, _isRaised = false;
};

} // namespace battle
