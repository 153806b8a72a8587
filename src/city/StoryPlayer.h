#pragma once

#include "kit/assets/GameTexture.h"
#include "platform/display/Clip.h"

class City;
class Hero;

namespace city
{

/// Plays the stories that wait in the streets: rows of `plotevent`, step by step.
class StoryPlayer
{
public:
    explicit StoryPlayer(City& city) : _city(city) {}

    /// True when the leader has walked into one: the street is empty then.
    bool checkIsTriggerStory();
    void storyTimerStart(int ms); ///< the next step comes then; each call brings one
    void releaseTexture();        ///< and the effects that it drew

    int _storyId = 0; ///< the one that plays or played last

private:
    void start();
    void getStoryInfos();
    void end();
    bool hasNextStoryVo(int step) const;
    void playStory(const Value& event);
    void goOn(const Value& event);

    void ps_Dialogue(const Value& event);
    void ps_addRoleAndNPC(const Value& event);
    void ps_Motion(const Value& event);
    void ps_ScreenWobble(const Value& event);
    void ps_Effect(const Value& event);
    void ps_Disappear(const Value& event);
    void ps_JumpStreet(const Value& event);
    void addStoryNpc(int cityLayoutId, const Value& event);
    void addStoryRole(int resId, const Value& event);

    City& _city;
    Ref<GameTexture> _movieEffectTexture;
    std::vector<Weak<Clip>> _effects;
    Value _storyVos; ///< what is still to be played
    int _storyStep = 0, _storyMaxStep = 0;
    bool _isStoryOver = false;
};

} // namespace city
