/*
 * Hands out one shared cut-scene manager and ends a requested cut-scene within the request itself.
 */
#include "common/StoryManager.h"

#include "common/Windows.h"

StoryManager& StoryManager::storyManager()
{
    static Ref<StoryManager> manager = make<StoryManager>();
    return *manager;
}

Ref<Container> StoryManager::getStoryMovie(const StoryConfig& config)
{
    notBuilt("StoryManager::getStoryMovie");
    // The callback runs first, then the event, and both before the return: listeners must be in
    // place before the call.
    if (config.playCompleteCallBack) config.playCompleteCallBack();
    dispatch("complete");
    return nullptr;
}

void StoryManager::removeCurrentStory() { notBuilt("StoryManager::removeCurrentStory"); }
