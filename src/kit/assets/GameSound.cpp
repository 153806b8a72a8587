/*
 * Reads and decodes one sound file and plays it on request; until a decode succeeds, play()
 * returns null.
 */
#include "kit/assets/GameSound.h"

#include "wire/GameDebug.h"

void GameSound::loadMP3(const std::string& path)
{
    mp3Path = path;
    Files::read(this, path, [self = Ref(this)](std::optional<Bytes> file) {
        Sound::decode(self, file ? std::move(*file) : Bytes(), [self](Ref<Sound> sound) {
            // If the damage report returns true, the file is loaded again from the start, and
            // "complete" waits for that attempt.
            if (!sound && Files::reportDamaged(self->mp3Path)) return self->loadMP3(self->mp3Path);
            self->_sound = std::move(sound);
            self->dispatch("complete");
        });
    });
}

Ref<SoundChannel> GameSound::play(double startMs, int times)
{
    if (!_sound) return nullptr;
    try {
        return _sound->play(startMs, times);
    } catch (const std::exception&) {
        GameDebug::reportBugInfo("GameSound::play() PlaySoundError -> " + mp3Path, 43);
        return nullptr;
    }
}
