#pragma once

#include "platform/event/Event.h"
#include "platform/io/Files.h"

/// A playing sound; it plays on even if nobody holds a reference. Event: "soundComplete" after the last repetition, but
/// not after stop().
class SoundChannel : public Dispatcher
{
public:
    struct Voice;

    double position() const; ///< milliseconds in the current pass
    void stop();

private:
    friend class Sound;
    explicit SoundChannel(std::shared_ptr<Voice> voice) : _voice(std::move(voice)) {}
    template <class T, class... Args> friend Ref<T> make(Args&&...);
    void onDispose() override { stop(); }

    std::shared_ptr<Voice> _voice;
};

/// A decoded MP3. Without a sound device it plays silently and ends after its length.
class Sound : public Object
{
public:
    struct Samples;
    static constexpr int kForever = 2147483647;
    /// Decodes on a worker thread; null if the data is damaged.
    static void decode(Object* owner, Bytes mp3, std::function<void(Ref<Sound>)> done);

    double length() const; ///< milliseconds
    /// Null if all channels are busy.
    Ref<SoundChannel> play(double startMs = 0, int times = 1);

    /// Called at the start and the end of the program. False if there is no device.
    static bool openDevice();
    static void closeDevice();

private:
    explicit Sound(std::shared_ptr<Samples> samples) : _samples(std::move(samples)) {}
    template <class T, class... Args> friend Ref<T> make(Args&&...);
    static void announceEnds();

    std::shared_ptr<Samples> _samples;
};
