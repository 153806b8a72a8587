#pragma once

#include "baseClass/StoryConfig.h"
#include "platform/display/Container.h"

/// Plays one cut-scene at a time over everything. Event: "complete" when it ends, however it does.
class StoryManager : public Dispatcher
{
public:
    static StoryManager& storyManager();

    /// What is to be shown meanwhile; none when the cut-scene cannot be had: then it has ended already.
    Ref<Container> getStoryMovie(const StoryConfig& config);
    void removeCurrentStory(); ///< as if skipped
};
