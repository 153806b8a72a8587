/*
 * Passes City:: names to notBuilt(); _storyId keeps the 0 it begins with unless somebody outside
 * sets it.
 */
#include "module/city/StoryPlayer.h"

#include "common/Windows.h"

namespace city
{

bool StoryPlayer::checkIsTriggerStory()
{
    notBuilt("City::checkIsTriggerStory");
    // False means that no story has begun, so the caller may take the street as still filled.
    return false;
}
void StoryPlayer::storyTimerStart(int ms) { notBuilt("City::storyTimerStart"); }
void StoryPlayer::releaseTexture() { notBuilt("City::releaseTexture"); }

} // namespace city
