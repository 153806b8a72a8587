#pragma once

#include "platform/base/Value.h"

class City;

namespace city
{

/// Plays the stories that wait in the streets.
class StoryPlayer
{
public:
    explicit StoryPlayer(City& city) : _city(city) {}

    /// True when the leader has walked into one: the street is empty then.
    bool checkIsTriggerStory();
    void storyTimerStart(int ms);
    void releaseTexture(); ///< of its effects

    int _storyId = 0; ///< the one that plays or played last

private:
    [[maybe_unused]] City& _city;
};

} // namespace city
