#pragma once

#include "platform/sound/Sound.h"

/// One sound of the package. Event: "complete" after each loadMP3(), also when there is no such file.
class GameSound : public Dispatcher
{
public:
    explicit GameSound(std::string name, int timeNum = 1) : name(std::move(name)), timeNum(timeNum) {}

    void loadMP3(const std::string& path);
    bool isReady() const { return _sound; }
    /// None when it cannot be played now.
    Ref<SoundChannel> play(double startMs = 0, int times = 1);

    const std::string name;
    const int timeNum; ///< how often it plays once it is loaded
    std::string mp3Path;

private:
    Ref<Sound> _sound;
};
