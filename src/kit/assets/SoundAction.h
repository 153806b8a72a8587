#pragma once

#include "platform/sound/Sound.h"

/// Plays music on one channel, voices on another, effects side by side; every sound by its bare name.
/// Music obeys Common::isHaveMusic, effects obey Common::isHaveSound.
class SoundAction
{
public:
    /// Goes on when that music plays already.
    static void playMusic(const std::string& name);
    static void stopSound();
    /// From where the music stopped.
    static void goOnSound();

    static void playSound(const std::string& name, int times = 1);
    static void playSpeak(const std::string& name);
    static void stopSpeak();
    /// Read and played once, whatever is switched off; `only` ends the music.
    static void playAudio(const std::string& name, bool only = false);

    inline static std::string musicType;                     ///< the music last asked for
    inline static Ref<SoundChannel> mainChanel, speakChanel; ///< none while silent

private:
    static void startMusic(const std::string& name);
    static void stopMusic();
};
