#pragma once

#include "native/StoryConfig.h"
#include "platform/display/Movie.h"

/// Plays one cut-scene at a time over everything; the game takes no touches meanwhile.
/// Event: "complete" when it ends, however it does.
class StoryManager : public Dispatcher
{
public:
    static StoryManager& storyManager();

    /// Ends a running one, and gives at once what is to be shown until "complete".
    Ref<Container> getStoryMovie(const StoryConfig& config);
    void removeCurrentStory(); ///< as if skipped; nothing while the cut-scene is being read

private:
    void opened(const Ref<Movie>& movie);
    void addSkipButton();
    void frame();
    void end();

    StoryConfig _config{""};
    Ref<Container> _backdrop;
    Ref<Movie> _movie;
    std::string _music; ///< to put back
};
