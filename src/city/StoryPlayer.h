#pragma once

#include "kit/assets/GameTexture.h"
#include "platform/display/Clip.h"

class City;
class Hero;

namespace city
{

/// Plays the stories in the streets step by step: rows of `plotevent`.
class StoryPlayer
{
public:
    explicit StoryPlayer(City& city) : _city(city) {}

    /// Returns true if the leader has triggered a story. The street has been emptied then.
    bool checkIsTriggerStory();
    void storyTimerStart(int ms); ///< starts the next step after this time
    void releaseTexture();        ///< also removes the effects that use it

    int _storyId = 0; ///< the current or last story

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
    Value _storyVos; ///< events that haven't been played yet
    int _storyStep = 0, _storyMaxStep = 0;
    bool _isStoryOver = false;
};

} // namespace city
