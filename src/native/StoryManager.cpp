/*
 * Runs one cut-scene at a time, from loading to the restored game. getStoryMovie() switches the
 * game off and returns a black backdrop, opened() puts the movie and the skip button on it, and
 * frame() plays the sounds and notices the last frame. A failed load, the last frame, the skip
 * button and an outside request all lead to end(), which alone cleans up.
 */
#include "native/StoryManager.h"

#include "data/Game.h"
#include "kestor/Kestor.h"
#include "kit/assets/SoundAction.h"
#include "native/NativeResourceManager.h"
#include "platform/display/Screen.h"
#include "platform/ui/Button.h"
#include "stage/GpuStage.h"

StoryManager& StoryManager::storyManager()
{
    static Ref<StoryManager> manager = make<StoryManager>();
    return *manager;
}

Ref<Container> StoryManager::getStoryMovie(const StoryConfig& config)
{
    while (_backdrop) end(); // its callback may start another one
    // Set only after the loop, because end() takes the old callback out of this same member.
    _config = config;
    Common::gameMain->setIsActivate(false);
    Screen& screen = Screen::instance();
    _backdrop = make<Container>();
    _backdrop->add(make<Quad>(screen.fullWidth(), screen.fullHeight(), 0x000000));
    NativeResourceManager::loadModuleMovie(_backdrop, config.moviePath(),
                                           [this](const Ref<Movie>& movie) { opened(movie); });
    return _backdrop;
}

void StoryManager::opened(const Ref<Movie>& movie)
{
    // A cut-scene that can't be loaded counts as played: its callback and "complete" still come.
    if (!movie) return end();
    _movie = movie;
    _backdrop->add(movie);
    listen(movie.get(), TouchEvent::kType, this, [this](TouchEvent& event) {
        if (event.touch(_movie, TouchPhase::Ended)) _movie->play();
    });
    listen(movie.get(), "frame", this, &StoryManager::frame);
    if (!_config.backgroundMusic.empty()) {
        // Noted before the new music starts. It stays empty if the cut-scene has no music, and
        // then end() restores nothing.
        _music = SoundAction::musicType;
        SoundAction::playMusic(_config.backgroundMusic);
    }
    Common::gameMain->changeSize(movie);
    addSkipButton();
    movie->setClip(GpuStage::screen());
}

void StoryManager::addSkipButton()
{
    auto picture = Bitmap::decodeNow(Files::readPackagedNow("image/embedded/skip.png").value_or(""));
    auto skip = make<Button>(picture ? picture->texture() : nullptr);
    skip->setName("skip");
    skip->setScale(_movie->scaleX());
    skip->move(Screen::instance().fullWidth() - skip->width() - 80, 5);
    listen(skip.get(), "triggered", this, &StoryManager::end);
    _backdrop->add(skip);
}

void StoryManager::frame()
{
    auto& sounds = _config.frameEffectSound;
    // One sound is started per frame event, and >= catches up on passed frames: of two sounds for
    // frame 10, the second comes with the next event.
    if (!sounds.empty() && _movie->currentFrame() >= sounds[0].first) {
        SoundAction::playSound(sounds[0].second);
        sounds.erase(sounds.begin());
    }
    if (_movie->currentFrame() == _movie->totalFrames()) end();
}

void StoryManager::removeCurrentStory()
{
    if (_movie) end();
}

void StoryManager::end()
{
    // The state is moved into locals and the members are emptied before the callback runs, because
    // it may start the next cut-scene, which fills them again.
    auto done = std::move(_config.playCompleteCallBack);
    std::string music = std::exchange(_music, "");
    _movie = nullptr;
    std::exchange(_backdrop, nullptr)->dispose();
    if (done) done();
    if (!music.empty()) SoundAction::playMusic(music);
    // The game stays switched off between the two, and "complete" comes only after the last one.
    if (_backdrop) return; // the next one has begun
    dispatch("complete");
    Common::gameMain->setIsActivate(true);
}
