#include "platform/sound/Sound.h"

#include "platform/time/Clock.h"
#include "platform/time/Loop.h"

#include <cmath>
#include <mutex>
#include <SDL.h>
#include <SDL_mixer.h>
#include <set>

static constexpr int kRate = 44100;
static constexpr int kChannels = 128;    ///< a blow on a crowd needs 80
static constexpr int kFade = kRate / 50; ///< length of a fade-out in frames; a sudden stop would click

/// Without a device only the length is known.
struct Sound::Samples {
    struct Frame {
        int16_t left, right;
    };
    std::vector<Frame> frames;
    double length = 0; ///< milliseconds
};

struct SoundChannel::Voice {
    std::shared_ptr<Sound::Samples> samples;
    double passes;
    double startedAt; ///< Clock::now(), only used without a device
    size_t frame;     ///< the next one to play, only used with a device
    bool ended = false;
    int fading = 0; ///< frames left of the fade-out after stop()
};

static bool device = false;
static std::mutex voicesLock; ///< the device's thread uses the voices, too
static std::vector<std::shared_ptr<SoundChannel::Voice>> voices;

static std::vector<Ref<SoundChannel>>& channels()
{
    static auto* playing = new std::vector<Ref<SoundChannel>>;
    return *playing;
}

static void mix(void*, uint8_t* stream, int size)
{
    auto* out = reinterpret_cast<Sound::Samples::Frame*>(stream);
    size_t count = size / sizeof *out;
    static std::vector<std::pair<int, int>> sums;
    sums.assign(count, {});
    std::unique_lock lock(voicesLock);
    // A blow that hits many starts its sound as often. Added up, the copies would drown the rest.
    std::set<std::pair<const Sound::Samples*, size_t>> heard;
    for (const auto& voice : voices) {
        const auto& frames = voice->samples->frames;
        bool isCopy = !voice->fading && !heard.emplace(voice->samples.get(), voice->frame).second;
        for (size_t i = 0; i < count && !voice->ended; ++i) {
            if (voice->frame >= frames.size()) {
                voice->frame = 0;
                voice->ended = --voice->passes <= 0;
                if (voice->ended) break;
            }
            auto [left, right] = frames[voice->frame++];
            if (isCopy) continue;
            if (voice->fading) {
                left = int16_t(int64_t(left) * voice->fading / kFade);
                right = int16_t(int64_t(right) * voice->fading / kFade);
                voice->ended = --voice->fading == 0;
            }
            sums[i].first += left;
            sums[i].second += right;
        }
    }
    std::erase_if(voices, [](const auto& voice) { return voice->ended; });
    lock.unlock();

    // If many sounds play at once, all become quieter together; cutting off the peaks would rattle.
    constexpr float kMost = 32000, kRecovery = 5.0f / kRate;
    static float gain = 1;
    for (size_t i = 0; i < count; ++i) {
        auto [left, right] = sums[i];
        gain = std::min({1.0f, gain + kRecovery, kMost / float(std::max({std::abs(left), std::abs(right), 1}))});
        out[i] = {int16_t(float(left) * gain), int16_t(float(right) * gain)};
    }
}

/// The playing time of an MP3 in milliseconds, added up from its frames; 0 if there are none.
static double lengthOf(std::string_view mp3)
{
    constexpr int kbits[2][15] = {{0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320},
                                  {0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160}};
    constexpr int rates[] = {44100, 48000, 32000};
    auto byte = [&](size_t at) { return (unsigned char)mp3[at]; };
    size_t at = 0;
    if (mp3.starts_with("ID3") && mp3.size() > 10) at = 10 + (byte(6) << 21 | byte(7) << 14 | byte(8) << 7 | byte(9));
    double length = 0;
    while (at + 4 <= mp3.size()) {
        int version = byte(at + 1) >> 3 & 3, layer = byte(at + 1) >> 1 & 3, bits = byte(at + 2) >> 4,
            rate = byte(at + 2) >> 2 & 3;
        if (byte(at) != 0xFF || byte(at + 1) < 0xE0 || version == 1 || layer != 1 || bits == 0 || bits == 15 ||
            rate == 3) {
            ++at;
            continue;
        }
        bool first = version == 3;
        int hertz = rates[rate] >> (first ? 0 : version == 2 ? 1 : 2);
        at += (first ? 144000 : 72000) * kbits[!first][bits] / hertz + (byte(at + 2) >> 1 & 1);
        length += (first ? 1152000.0 : 576000.0) / hertz;
    }
    return length;
}

static Sound::Samples decodeNow(const Bytes& mp3)
{
    static std::mutex decoder; // the library loads one at a time
    Sound::Samples samples;
    samples.length = lengthOf(mp3);
    if (!device || samples.length == 0) return samples;
    std::lock_guard lock(decoder);
    Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(mp3.data(), int(mp3.size())), 1);
    if (!chunk) return {};
    auto* frames = reinterpret_cast<Sound::Samples::Frame*>(chunk->abuf);
    samples.frames.assign(frames, frames + chunk->alen / sizeof *frames);
    samples.length = samples.frames.size() * 1000.0 / kRate;
    Mix_FreeChunk(chunk);
    return samples;
}

void Sound::decode(Object* owner, Bytes mp3, std::function<void(Ref<Sound>)> done)
{
    // Decoding music takes long; loads that are requested later must not wait for it.
    Loop::workUnordered(
        owner, [mp3 = std::move(mp3)] { return decodeNow(mp3); },
        [done = std::move(done)](Samples samples) {
            done(samples.length > 0 ? make<Sound>(std::make_shared<Samples>(std::move(samples))) : Ref<Sound>());
        });
}

double Sound::length() const { return _samples->length; }

Ref<SoundChannel> Sound::play(double startMs, int times)
{
    static bool listening = (Loop::addSource(&Sound::announceEnds), true);
    if (!listening || channels().size() >= kChannels || times <= 0) return nullptr;
    startMs = std::clamp(startMs, 0.0, length());
    auto voice = std::make_shared<SoundChannel::Voice>(
        SoundChannel::Voice{_samples, double(times), Clock::now() - startMs, size_t(startMs * kRate / 1000)});
    auto channel = make<SoundChannel>(voice);
    channels().push_back(channel);
    std::lock_guard lock(voicesLock);
    voices.push_back(voice);
    return channel;
}

void Sound::announceEnds()
{
    auto playing = channels();
    for (const auto& channel : playing) {
        auto& voice = *channel->_voice;
        if (!device && Clock::now() - voice.startedAt >= voice.passes * voice.samples->length) voice.ended = true;
        std::unique_lock lock(voicesLock);
        bool ended = voice.ended;
        lock.unlock();
        if (!ended || !std::erase(channels(), channel)) continue; // a handler may have stopped it
        channel->stop();
        channel->dispatch("soundComplete");
    }
}

double SoundChannel::position() const
{
    if (!device) return std::fmod(Clock::now() - _voice->startedAt, _voice->samples->length);
    std::lock_guard lock(voicesLock);
    return _voice->frame * 1000.0 / kRate;
}

void SoundChannel::stop()
{
    Ref<SoundChannel> keep(this);
    std::erase(channels(), keep);
    std::lock_guard lock(voicesLock);
    if (!device)
        std::erase(voices, _voice);
    else if (!_voice->fading)
        _voice->fading = kFade;
}

bool Sound::openDevice()
{
    constexpr int kBuffer = 1024;
    if (device) return true;
    // Looks for a device first: some drivers log a page of errors when opening one fails.
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) || SDL_GetNumAudioDevices(false) == 0 ||
        Mix_OpenAudioDevice(kRate, AUDIO_S16SYS, 2, kBuffer, nullptr, 0))
        return false;
    Mix_SetPostMix(mix, nullptr);
    return device = true;
}

void Sound::closeDevice()
{
    while (!channels().empty()) Ref<SoundChannel>(channels().back())->stop();
    if (!device) return;
    device = false;
    Mix_CloseAudio();
    voices.clear();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}
