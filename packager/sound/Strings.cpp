// Plucked strings.
#include "Instrument.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace sound
{

namespace
{

struct String {
    double ring;                               // seconds at 200 Hz
    double dull;                               // how fast it loses its sharpness
    double pluckedAt;                          // share of its length
    double nail;                               // noise of what plucks it
    std::array<std::array<double, 3>, 3> body; // resonances: hertz, sharpness, strength
};

// A wave runs round the string and gets rounder and weaker on every turn.
void pluck(Track& track, const Note& note, const String& string)
{
    constexpr size_t kRoom = 2048;
    std::array<double, kRoom> wave{};
    double turn = kRate / note.pitch, wear = std::min(0.25, string.dull / note.pitch),
           soft = (1 - std::sqrt(1 - 4 * wear)) / 2, ring = string.ring * std::pow(200 / note.pitch, 0.6),
           keeps = std::pow(10, -3 / (note.pitch * ring));

    Noise noise{uint32_t(note.at * 977 + note.pitch)};
    double finger = 0, sharp = 0.2 + 0.6 * note.force;
    size_t length = size_t(turn) + 1;
    for (size_t i = 0; i < length; i++) {
        double pushed = double(i) < string.pluckedAt * turn ? 1 - string.pluckedAt : -string.pluckedAt;
        wave[i % kRoom] = finger += (pushed + noise() * string.nail - finger) * sharp;
    }

    double last = 0, end = std::max(note.length, 0.2) + ring * 0.7;
    extend(track, note.at + end);
    float* out = &track[size_t(note.at * kRate)];
    for (size_t i = 0, now = length; i < size_t(end * kRate); i++, now++) {
        double t = double(i) / kRate, bend = note.from ? std::pow(note.from / note.pitch, std::exp(-t * 22)) : 1,
               back = turn / bend - soft;
        // Interpolates between two samples with a curve through four.
        size_t whole = size_t(back);
        double share = 1 - (back - double(whole)), p[4];
        for (size_t k = 0; k < 4; k++) p[k] = wave[(now - whole - 2 + k) % kRoom];
        double value =
            p[1] + share / 2 *
                       (p[2] - p[0] +
                        share * (2 * p[0] - 5 * p[1] + 4 * p[2] - p[3] + share * (3 * (p[1] - p[2]) + p[3] - p[0])));
        wave[now % kRoom] = ((1 - soft) * value + soft * last) * keeps;
        last = value;
        out[i] += float(value * note.force * std::min(1., (end - t) * 5));
    }
}

void pluckAll(Track& track, const Phrase& phrase, const String& string)
{
    constexpr double kAgain = 0.075;
    Track dry;
    for (const Note& note : phrase) {
        if (!note.shake) pluck(dry, note, string);
        for (double t = 0; note.shake && t < note.length; t += kAgain)
            pluck(dry, {note.at + t, kAgain, note.pitch, note.force * (t ? 0.35 + 0.15 * t / note.length : 0.8)},
                  string);
    }
    extend(track, double(dry.size()) / kRate);
    std::vector<BandPass> body;
    for (auto [hertz, sharpness, strength] : string.body) body.emplace_back(hertz, sharpness);
    for (size_t i = 0; i < dry.size(); i++) {
        double value = dry[i];
        for (size_t k = 0; k < body.size(); k++) value += body[k](dry[i]) * string.body[k][2];
        track[i] += float(value);
    }
}

// The long zither: clear, and it rings for long.
void zheng(Track& track, const Phrase& phrase)
{
    pluckAll(track, phrase, {4.5, 22, 0.13, 0.25, {{{210, 3, 0.7}, {430, 4, 0.6}, {1100, 3, 0.3}}}});
}
const Instrument zhengIs("zheng", zheng, {3, -0.3, 0.5});

// The lute: short and bright, made for rolls.
void pipa(Track& track, const Phrase& phrase)
{
    pluckAll(track, phrase, {1.5, 30, 0.08, 0.4, {{{330, 3, 0.8}, {680, 3, 0.9}, {1700, 2, 0.5}}}});
}
const Instrument pipaIs("pipa", pipa, {2, 0.35, 0.4});

// The moon lute: round and low, it carries the others.
void ruan(Track& track, const Phrase& phrase)
{
    pluckAll(track, phrase, {2.5, 45, 0.22, 0.1, {{{120, 2, 0.8}, {260, 3, 0.8}, {520, 3, 0.4}}}});
}
const Instrument ruanIs("ruan", ruan, {2, 0.05, 0.25});

} // namespace

} // namespace sound
