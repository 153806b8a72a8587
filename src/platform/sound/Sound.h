#pragma once

#include "platform/event/Event.h"
#include "platform/io/Files.h"

/// One playing sound. Event: "soundComplete" after the last pass; none after stop().
class SoundChannel : public Dispatcher
{
public:
    double position() const; ///< milliseconds
    void stop();
    ~SoundChannel() override;

private:
    friend class Sound;
    SoundChannel() = default;
    template <class T, class... Args> friend Ref<T> make(Args&&...);
    struct Voice;
    std::shared_ptr<Voice> _voice;
};

/// A decoded MP3. Without a sound device it plays silently by the clock and still ends.
class Sound : public Object
{
public:
    static constexpr int kForever = 2147483647;
    /// Decodes beside the frames; none when the bytes are damaged.
    static void decode(Object* owner, Bytes mp3, std::function<void(Ref<Sound>)> done);

    double length() const; ///< milliseconds
    /// None when all 32 channels are busy.
    Ref<SoundChannel> play(double startMs = 0, int times = 1);

private:
    Sound() = default;
    template <class T, class... Args> friend Ref<T> make(Args&&...);
    struct Samples;
    std::shared_ptr<Samples> _samples;
};
