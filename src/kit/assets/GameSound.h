#pragma once

#include "platform/sound/Sound.h"

/// One sound of the package. Event: "complete" after each loadMP3(), even if the file is missing.
class GameSound : public Dispatcher
{
public:
    explicit GameSound(std::string name, int timeNum = 1) : name(std::move(name)), timeNum(timeNum) {}

    void loadMP3(const std::string& path);
    bool isReady() const { return _sound; }
    /// Returns null if the sound can't be played now.
    Ref<SoundChannel> play(double startMs = 0, int times = 1);

    const std::string name;
    const int timeNum; ///< how often it is played after loading
    std::string mp3Path;

private:
    Ref<Sound> _sound;
};
