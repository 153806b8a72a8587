#pragma once

#include "data/Records.h"
#include "stage/actors/FrameSteps.h"
#include "stage/actors/MyClip.h"

/// A skill's effect in a fight: walks through its rows, strikes on marked frames, then goes back to its pool.
/// A bound one is a single picture beside its actor.
class SkillClip : public MyClip, public FrameSteps
{
public:
    SkillClip(const std::string& resName, std::string effectName, Texture* bound = nullptr);

    void run();
    void reset();
    /// What its hit does to the queued victims.
    void skillObjAction();
    /// Ends it: back to the pool, or only off the display list.
    void clearMovie(bool toPool);

    void setScaleX(double scale) override;
    void fitPicture(); ///< takes the size of its picture
    void followTarget();

    const std::string _effectName;
    const bool _isBind;
    int _actionType = 0; ///< the action that made it
    int _camps = 0;
    Weak<HeroClip> _heroMovie, _target;
    bool _isAimed = false;  ///< strikes nobody but its target, even when that one has gone
    bool _isHinder = false; ///< ends with its first hit
    bool _isSync = false;   ///< ends with its actor's action
    bool _isHiting = false;
    int _scaleX = 1, _hitDir = 1;
    int _px = 0, _py = 0, _width = 0, _height = 0, _oldWidth = 0, _oldHeight = 0;
    std::string _atkEffect, _atkEffectSound;
    double _atkEffectAngle = 0;
    SkillObj _skillObj;
    std::vector<Weak<HeroClip>> _atkObjArr;
    int _skillWeight = 200; ///< how hard it pulls

private:
    bool isPartOf(const HeroClip& owner, int roleId, int action) const;
    void step(Event& event);
    void enterFrame(HeroClip& owner);
    bool endOfChannel(HeroClip& owner);

    const ActionRows& _rows;
};
