#pragma once

#include "data/Records.h"
#include "stage/actors/FrameSteps.h"
#include "stage/actors/MyClip.h"

/// The effect of a skill in a fight: steps through its rows, hits on marked frames, then goes back to its pool. With
/// `bound` it is a single picture beside its actor.
class SkillClip : public MyClip, public FrameSteps
{
public:
    SkillClip(const std::string& resName, std::string effectName, Texture* bound = nullptr);

    void run();
    void reset();
    /// Applies its hit to the queued victims.
    void skillObjAction();
    /// Ends it: puts it into the pool, or only removes it from the display list.
    void clearMovie(bool toPool);

    void setScaleX(double scale) override;
    void fitPicture(); ///< takes the size of its picture
    void followTarget();

    const std::string _effectName;
    const bool _isBind;
    int _actionType = 0; ///< the action that made it
    int _camps = 0;
    Weak<HeroClip> _heroMovie, _target;
    bool _isAimed = false;  ///< hits only its target, even if that has gone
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
