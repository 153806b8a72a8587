#pragma once

#include "native/StoryConfig.h"
#include "platform/display/Movie.h"

/// Plays cut-scenes, one at a time, over everything else. Meanwhile the game gets no touches.
/// Event: "complete" when the cut-scene has ended for any reason.
class StoryManager : public Dispatcher
{
public:
    static StoryManager& storyManager();

    /// Starts a cut-scene, and ends a running one. Returns the node that must be shown until "complete".
    Ref<Container> getStoryMovie(const StoryConfig& config);
    void removeCurrentStory(); ///< skips the cut-scene; does nothing while it is loading

private:
    void opened(const Ref<Movie>& movie);
    void addSkipButton();
    void frame();
    void end();

    StoryConfig _config{""};
    Ref<Container> _backdrop;
    Ref<Movie> _movie;
    std::string _music; ///< played again afterwards
};
