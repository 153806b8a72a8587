/*
 * Reads MP3 files by name and plays them, keeping loaded music in musicArr and loaded effects and
 * voices together in soundArr. Music requests end in startMusic(), which reads one file at a time
 * and lets the completion handler start whatever musicType names by then. Effects and voices that
 * aren't stored yet go through load() and are played by its callback. playAudio() stores nothing
 * and reads its file on each call.
 */
#include "kit/assets/SoundAction.h"

#include "data/Game.h"
#include "kit/assets/GameSound.h"

#include <map>

namespace
{

int position = 0;       ///< where the music stopped, in milliseconds
bool isLoading = false; ///< whether a music file is being read
bool isPaused = false;  ///< after stopSound(): a music file that was still being read isn't played
std::map<std::string, Ref<GameSound>> musicArr, soundArr;
std::string wantedSpeak;

/// Loads a sound, then calls `then`, even if the file is missing.
void load(const std::string& path, Ref<GameSound> sound, std::function<void(GameSound*)> then)
{
    once(sound.get(), "complete", sound, [sound = sound.get(), then = std::move(then)] { then(sound); });
    sound->loadMP3(path + sound->name + ".mp3");
}

} // namespace

void SoundAction::playMusic(const std::string& name)
{
    // With music switched off there is no channel, so the name alone marks a repeat.
    if (name == musicType && (mainChanel || !Common::isHaveMusic)) return;
    stopMusic();
    position = 0;
    startMusic(name);
}

void SoundAction::startMusic(const std::string& name)
{
    if (name.empty()) return;
    musicType = name;
    isPaused = false;
    if (isLoading) return; // the latest name is started when the file has been loaded
    Ref<GameSound>& music = musicArr[name];
    if (!music || !music->isReady()) {
        isLoading = true;
        music = make<GameSound>(name);
        load("sound/music/", music, [](GameSound* music) {
            isLoading = false;
            // If b is requested while a is being read, musicType is b when a completes, so
            // startMusic("b") runs even if a was missing. A missing file that is still wanted
            // isn't tried again here, which would repeat without end.
            if (!isPaused && (music->isReady() || musicType != music->name)) startMusic(musicType);
        });
        return;
    }
    if (!Common::isHaveMusic) return;
    mainChanel = music->play(position, name == "cg" ? 1 : Sound::kForever);
    if (mainChanel) once(mainChanel.get(), "soundComplete", mainChanel, [] { mainChanel = nullptr; });
}

void SoundAction::stopMusic()
{
    if (mainChanel) mainChanel->stop();
    mainChanel = nullptr;
}

void SoundAction::stopSound()
{
    // Must be read before stopMusic() drops the channel. goOnSound() starts from this value, while
    // playMusic() resets it to 0.
    if (mainChanel) position = int(mainChanel->position());
    isPaused = true;
    stopMusic();
}

void SoundAction::goOnSound()
{
    if (!mainChanel) startMusic(musicType);
}

void SoundAction::playSound(const std::string& name, int times)
{
    if (name.empty() || !Common::isHaveSound) return;
    // The prefix keeps an effect apart from a voice of the same name, which is stored under "s_".
    if (auto known = soundArr.find("a_" + name); known != soundArr.end()) {
        known->second->play(0, times);
        return;
    }
    load("sound/sound/", make<GameSound>(name, times), [](GameSound* sound) {
        if (!sound->isReady()) return;
        soundArr["a_" + sound->name] = sound;
        sound->play(0, sound->timeNum);
    });
}

void SoundAction::playSpeak(const std::string& name)
{
    if (name.empty()) return;
    stopSpeak();
    if (auto known = soundArr.find("s_" + name); known != soundArr.end()) {
        speakChanel = known->second->play();
        return;
    }
    wantedSpeak = name;
    load("sound/speak/", make<GameSound>(name), [](GameSound* sound) {
        if (!sound->isReady()) return;
        soundArr["s_" + sound->name] = sound;
        // False if another voice was requested or stopSpeak() ran during the read; the sound is
        // then stored but stays silent. The nested call finds it in soundArr and reads nothing.
        if (wantedSpeak == sound->name) playSpeak(sound->name);
    });
}

void SoundAction::stopSpeak()
{
    wantedSpeak.clear();
    if (speakChanel) speakChanel->stop();
    speakChanel = nullptr;
}

void SoundAction::playAudio(const std::string& name, bool only)
{
    if (name.empty()) return;
    if (only) stopMusic();
    load("sound/audio/", make<GameSound>(name), [](GameSound* sound) { sound->play(); });
}
