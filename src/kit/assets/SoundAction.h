#pragma once

#include "platform/sound/Sound.h"

/// Plays one piece of music, one voice, and any number of effects at a time; all by the name of the sound.
/// Common::isHaveMusic switches the music on, Common::isHaveSound the effects.
class SoundAction
{
public:
    /// Does nothing if that music is already playing.
    static void playMusic(const std::string& name);
    static void stopSound();
    /// Continues the music where it stopped.
    static void goOnSound();

    static void playSound(const std::string& name, int times = 1);
    static void playSpeak(const std::string& name);
    static void stopSpeak();
    /// Plays a sound once, even if sound is switched off. `only` stops the music first.
    static void playAudio(const std::string& name, bool only = false);

    inline static std::string musicType;                     ///< the music requested last
    inline static Ref<SoundChannel> mainChanel, speakChanel; ///< null while silent

private:
    static void startMusic(const std::string& name);
    static void stopMusic();
};
