#pragma once

#include "data/Records.h"
#include "platform/time/Timer.h"
#include "stage/actors/ActionRows.h"
#include "stage/actors/MyClip.h"

#include <set>

/// How a projectile flies.
namespace ArrowType
{
enum : int {
    Move = 1,
    Jump = 2,
    MeteorShower = 3,
    Rain = 4,
    AngleMove = 5,
};
}

/// A projectile. The battle moves it according to its type, and finds whom it hits.
class ArrowClip : public MyClip
{
public:
    /// How often the projectiles of one volley can hit the same actor.
    static constexpr int _maxHitCount = 2;

    ArrowClip(const std::string& resName, std::string effectName, HeroClip* shooter);

    void run(HeroClip* shooter);
    void reset();
    /// Applies its hit to the queued victims.
    void skillObjAction();
    void sethitArmyObj(int id) { _hitArmyObj.insert(id); }
    void setScaleX(double scale) override;
    /// The key under which victims count the hits by this shooter's projectiles.
    const std::string& hitKey() const { return _hitKey; }

    const std::string _effectName;
    Weak<HeroClip> _heroMovie, _target;
    bool _isAimed = false; ///< hits only its target, even if that has gone
    int _arrowType = ArrowType::Move;
    bool _isHinder = true; ///< stops at the first actor it hits
    bool _isReadyHit = false;
    double _speed = 0;   ///< px for each 1/60 s
    double _moveNum = 0; ///< phase of a wave
    int _scaleX = 1, _hitDir = 1;
    int _px = 0, _py = 0, _width = 0;
    std::string _atkEffect, _atkEffectSound, _bombEffect, _bombSound;
    double _atkEffectAngle = 0;
    Rect _bombRec; ///< where it burst
    std::set<int> _hitArmyObj;
    std::vector<Weak<HeroClip>> _atkObjArr;
    SkillObj _skillObj;

protected:
    void onDispose() override;

private:
    void nextFrame() { setCurrentFrame((currentFrame() + 1) % numFrames()); }

    Ref<Timer> _frameTimer;
    std::string _hitKey;
};
