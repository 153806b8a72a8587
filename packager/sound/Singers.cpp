// Wind and bowed instruments: a tone that glides from note to note, with its overtones.
#include "Instrument.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace sound
{

namespace
{

struct Voice {
    double fade;                               // how fast the overtones get weaker
    std::array<std::array<double, 3>, 3> body; // resonances: hertz, width in octaves, strength
    double attack, release, glide;             // seconds
    double vibrato, tremor;                    // depth of the vibrato, in pitch and in loudness
    double air;                                // noise of the breath or the bow
};

constexpr size_t kTones = 24;

std::array<double, kTones> overtones(const Voice& voice, double hertz, double force)
{
    std::array<double, kTones> tones{};
    double sum = 0, fade = voice.fade + (0.8 - force) * 0.8;
    for (size_t k = 0; k < kTones && hertz * double(k + 1) < 15000; k++) {
        double carried = 0.25;
        for (auto [middle, octaves, strength] : voice.body) {
            double far = std::log2(hertz * double(k + 1) / middle) / octaves;
            carried += strength * std::exp(-far * far);
        }
        tones[k] = std::pow(double(k + 1), -fade) * carried;
        sum += tones[k] * tones[k];
    }
    for (double& tone : tones) tone /= std::sqrt(sum);
    return tones;
}

void sing(Track& track, const Phrase& phrase, const Voice& voice)
{
    constexpr int kStep = 64;
    double start = phrase[0].at, end = phrase.back().at + phrase.back().length, stop = end + voice.release * 5;
    extend(track, stop);
    float* out = &track[size_t(start * kRate)];
    auto part = [](double seconds) { return 1 - std::exp(-kStep / (seconds * kRate)); };

    size_t now = 0;
    double pitch = std::log2(phrase[0].from ? phrase[0].from : phrase[0].pitch * 0.98), strength = 0, step = 0;
    double x = 1, y = 0, turnX = 1, turnY = 0; // a point that moves around the unit circle
    std::array<double, kTones> tones{}, wanted{};
    Noise noise{uint32_t(start * 977)};
    BandPass air(1000, 1);
    for (int i = 0; i < int((stop - start) * kRate); i++) {
        if (i % kStep == 0) {
            double t = start + double(i) / kRate;
            while (now + 1 < phrase.size() && t >= phrase[now + 1].at) now++;
            const Note& note = phrase[now];
            double since = t - note.at, swell = std::clamp(since * 2.5 - 0.3, 0., 1.),
                   wave = std::sin(kTurn * 5.3 * since) * swell, to = note.pitch;
            if (note.from && since < 0.06) to = note.from;
            if (note.shake && int(since / 0.08) % 2) to = note.shake;
            pitch += (std::log2(to) - pitch) * part(voice.glide);
            double hertz = std::exp2(pitch) * (1 + voice.vibrato * wave),
                   force = note.force * (0.85 + 0.15 * swell) * (1 + voice.tremor * wave);
            if (now && since < 0.03 && !note.from) force *= 0.5; // the tongue, or a new stroke of the bow
            if (t > end) force = 0;
            step = (force - strength) * part(force > strength ? voice.attack : voice.release) / kStep;
            turnX = std::cos(kTurn * hertz / kRate), turnY = std::sin(kTurn * hertz / kRate);
            if (i % (kStep * 4) == 0) wanted = overtones(voice, hertz, note.force), air.tune(hertz * 2, 1.2);
        }
        strength += step;
        double nextX = x * turnX - y * turnY;
        y = x * turnY + y * turnX, x = nextX;
        // Each overtone is calculated from the two below it.
        double sum = 0, below = 0, here = y;
        for (size_t k = 0; k < kTones; k++) {
            sum += (tones[k] += (wanted[k] - tones[k]) * 0.01) * here;
            below = std::exchange(here, 2 * x * here - below);
        }
        out[i] += float((sum + air(noise()) * voice.air) * strength);
    }
}

// The bright bamboo flute.
void dizi(Track& track, const Phrase& phrase)
{
    sing(track, phrase,
         {1.0, {{{600, 1, 1.6}, {2400, 0.8, 0.9}, {5200, 0.5, 0.6}}}, 0.025, 0.05, 0.012, 0.004, 0.16, 0.22});
}
const Instrument diziIs("dizi", dizi, {0, 0.15, 0.8});

// The long flute that is blown at its end: much breath, few overtones.
void xiao(Track& track, const Phrase& phrase)
{
    sing(track, phrase, {2.6, {{{400, 1, 1}, {800, 1, 0.4}, {1600, 1, 0.2}}}, 0.05, 0.09, 0.02, 0.005, 0.2, 0.45});
}
const Instrument xiaoIs("xiao", xiao, {0, -0.1, 1});

// The fiddle with two strings. It slides into its notes and has much vibrato.
void erhu(Track& track, const Phrase& phrase)
{
    sing(track, phrase,
         {1.0, {{{480, 0.5, 0.9}, {1000, 0.5, 1}, {2600, 0.6, 0.8}}}, 0.05, 0.07, 0.035, 0.009, 0.1, 0.18});
}
const Instrument erhuIs("erhu", erhu, {0, -0.2, 0.7});

// Low fiddles, several together.
void gehu(Track& track, const Phrase& phrase)
{
    for (double tune : {0.9972, 1., 1.0031}) {
        Phrase one = phrase;
        for (Note& note : one) note.pitch *= tune, note.at += (tune - 0.9972) * 3;
        sing(track, one,
             {1.1, {{{250, 0.7, 1}, {600, 0.6, 0.6}, {1500, 0.8, 0.4}}}, 0.07, 0.12, 0.03, 0.006, 0.08, 0.1});
    }
}
const Instrument gehuIs("gehu", gehu, {-1, 0.3, 0.7});

// The mouth organ, for soft chords.
void sheng(Track& track, const Phrase& phrase)
{
    for (double tune : {0.9985, 1.0015}) {
        Phrase one = phrase;
        for (Note& note : one) note.pitch *= tune;
        sing(track, one, {1.4, {{{600, 0.8, 1}, {1500, 0.7, 0.7}, {3000, 0.7, 0.3}}}, 0.25, 0.3, 0.01, 0, 0.06, 0.1});
    }
}
const Instrument shengIs("sheng", sheng, {-7, -0.45, 1});

// The shawm, loud and bright.
void suona(Track& track, const Phrase& phrase)
{
    sing(track, phrase,
         {0.6, {{{1100, 0.5, 1}, {2300, 0.5, 1}, {3600, 0.4, 0.6}}}, 0.02, 0.05, 0.025, 0.007, 0.08, 0.06});
}
const Instrument suonaIs("suona", suona, {0, 0.1, 0.6});

// The war horn.
void horn(Track& track, const Phrase& phrase)
{
    sing(track, phrase,
         {1.2, {{{350, 0.8, 1}, {800, 0.7, 0.7}, {1700, 0.6, 0.3}}}, 0.04, 0.08, 0.03, 0.002, 0.05, 0.05});
}
const Instrument hornIs("horn", horn, {0, -0.1, 0.8});

} // namespace

} // namespace sound
