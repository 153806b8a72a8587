// Drums and other struck instruments. The pitch of a note is that of its deepest partial.
#include "Instrument.h"

#include <algorithm>
#include <cmath>

namespace sound
{

namespace
{

// `ratio` is a multiple of the note's pitch. Faded means down to a thousandth of the strength at
// the start.
struct Partial {
    double ratio, strength, ring; // seconds until it has faded
};

// `bend` shifts the pitch of all partials at the beginning: a drum starts higher, a small gong lower.
void strike(Track& track, const Note& note, const std::vector<Partial>& partials, double bend, double bendTime)
{
    // The pitch is worked out anew only every 64 samples, which saves an exponential, a sine and a
    // cosine for the others.
    constexpr int kStep = 64;
    double length = 0;
    // Partials sound for 1.3 times their ring, when about 0.00013 of them is left, so that the end
    // makes no click.
    for (const Partial& partial : partials) length = std::max(length, partial.ring * 1.3);
    extend(track, note.at + length);
    float* out = &track[size_t(note.at * kRate)];
    for (const Partial& partial : partials) {
        // The partial is a point going round a circle, and its x is the sound. It starts at x = 0,
        // so the stroke begins without a jump. `keeps` shrinks the circle with each sample so that
        // a thousandth is left after `ring` seconds.
        double x = 0, y = partial.strength * note.force, turnX = 1, turnY = 0,
               keeps = std::pow(0.001, 1 / (partial.ring * kRate));
        for (int i = 0; i < int(partial.ring * 1.3 * kRate); i++) {
            if (i % kStep == 0) {
                // The shift dies away with time: a drum of 95 hertz and a bend of 0.45 starts at
                // about 138 and is at about 111 after 0.03 seconds. `bendTime` is a divisor and
                // must not be 0, even where there is no bend.
                double hertz = note.pitch * partial.ratio * (1 + bend * std::exp(-i / (bendTime * kRate)));
                // A partial that is too high from its first sample adds nothing.
                if (hertz > 18000) break;
                turnX = std::cos(kTurn * hertz / kRate) * keeps, turnY = std::sin(kTurn * hertz / kRate) * keeps;
            }
            // Both new coordinates need the old x, so it is replaced last.
            double next = x * turnX - y * turnY;
            y = x * turnY + y * turnX, x = next;
            out[i] += float(x);
        }
    }
}

// Filtered noise that fades by the same rule as a partial; the note's pitch plays no part in it.
void hiss(Track& track, const Note& note, double hertz, double sharpness, double ring, double strength)
{
    // The seed comes from the time of the note, so strokes differ from each other but a new run
    // gives the same sound.
    Noise noise{uint32_t(note.at * 977)};
    BandPass band(hertz, sharpness);
    extend(track, note.at + ring * 1.3);
    float* out = &track[size_t(note.at * kRate)];
    for (int i = 0; i < int(ring * 1.3 * kRate); i++)
        out[i] += float(band(noise()) * strength * note.force * std::pow(0.001, i / (ring * kRate)));
}

// The partials of metal: many, and out of tune with each other.
std::vector<Partial> metal(int count, double spread, double fade, double ring)
{
    // A fixed seed, so notes of one instrument share the same partials.
    Noise noise{3};
    std::vector<Partial> partials;
    // The first partial has a ratio of exactly 1, which keeps the pitch of the note. Higher ones
    // are weaker and shorter: the twelfth of `luo` has 0.29 of the strength and rings 0.39 instead
    // of 0.9 seconds.
    for (int i = 0; i < count; i++)
        partials.push_back({1 + i * spread * (1 + 0.35 * noise()), std::pow(i + 1., -fade), ring / (1 + i * 0.12)});
    return partials;
}

// The ratios are close to those of a round skin, and the short hiss is the blow of the stick.
void drum(Track& track, const Phrase& phrase)
{
    for (const Note& note : phrase) {
        strike(track, note, {{1, 1, 0.5}, {1.59, 0.6, 0.35}, {2.14, 0.45, 0.28}, {2.92, 0.3, 0.2}, {4.1, 0.2, 0.12}},
               0.45, 0.03);
        hiss(track, note, 1400, 0.8, 0.06, 1.1);
    }
}
const Instrument drumIs("drum", drum, {3, 0, 0.35, 95});

// Very short partials without a bend make a dry knock.
void block(Track& track, const Phrase& phrase)
{
    for (const Note& note : phrase) {
        strike(track, note, {{1, 1, 0.11}, {1.47, 0.6, 0.08}, {2.7, 0.3, 0.05}}, 0, 1);
        hiss(track, note, 3000, 1, 0.012, 0.5);
    }
}
const Instrument blockIs("block", block, {1, -0.35, 0.5, 900});

void sand(Track& track, const Phrase& phrase)
{
    for (const Note& note : phrase) hiss(track, note, 7000, 0.9, 0.13, 1);
}
const Instrument sandIs("sand", sand, {-2, 0.45, 0.3});

// The lower ratios are nearly whole numbers, so the bell has a clear pitch; the upper ones stray
// and fade sooner.
void bell(Track& track, const Phrase& phrase)
{
    for (const Note& note : phrase)
        strike(track, note, {{1, 1, 1.6}, {2.003, 0.5, 1.1}, {3.01, 0.25, 0.7}, {4.17, 0.2, 0.45}, {5.43, 0.12, 0.3}},
               0, 1);
}
const Instrument bellIs("bell", bell, {-2, 0.3, 0.8, 900});

// The negative bend lets the pitch rise: a note of 620 hertz starts at 558.
void luo(Track& track, const Phrase& phrase)
{
    for (const Note& note : phrase) strike(track, note, metal(12, 0.52, 0.5, 0.9), -0.1, 0.12);
}
const Instrument luoIs("luo", luo, {2, 0.25, 0.6, 620});

// The deepest partial is written for 4.5 * 1.3 = 5.85 seconds, so each note lengthens the track by
// that much.
void gong(Track& track, const Phrase& phrase)
{
    for (const Note& note : phrase) strike(track, note, metal(30, 0.43, 0.55, 4.5), 0.05, 0.3);
}
const Instrument gongIs("gong", gong, {2, -0.15, 0.8, 130});

// With a fade of only 0.1 the last of 24 partials still has 0.73 of the first one's strength, so
// no single pitch stands out.
void cymbals(Track& track, const Phrase& phrase)
{
    for (const Note& note : phrase) {
        strike(track, note, metal(24, 0.31, 0.1, 0.8), 0, 1);
        hiss(track, note, 6000, 0.7, 0.5, 3);
    }
}
const Instrument cymbalsAre("cymbals", cymbals, {-1, 0.2, 0.5, 900});

} // namespace

} // namespace sound
