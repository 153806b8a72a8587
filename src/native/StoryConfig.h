#pragma once

#include "platform/base/Value.h"

/// Describes a cut-scene and how to play it.
class StoryConfig
{
public:
    explicit StoryConfig(std::string storyName) : storyName(std::move(storyName)) {}

    std::string className() const { return "Movie" + storyName; }
    std::string moviePath() const { return "movie/Movie" + storyName; }

    std::string storyName;
    std::string backgroundMusic;                               ///< "" leaves the music as it is
    std::vector<std::pair<int, std::string>> frameEffectSound; ///< frame and sound, in order
    std::function<void()> playCompleteCallBack;
};
