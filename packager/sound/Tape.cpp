/*
 * Mixes tracks into a stereo tape, finishes it and encodes it. Tracks are added first, each also
 * feeding an input for the echo, which is then mixed back into both sides. After that the tape can
 * be looped or trimmed. Loudness is only measured; callers derive a gain from it, which `mp3`
 * applies before it limits the peaks and encodes. The noise and the filter at the top are building
 * blocks for the instruments and effects.
 */
#include "Tape.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <lame/lame.h>
#include <stdexcept>

namespace sound
{

// Never shortens. The extra sample covers the rounding when a start and a length are cut to whole
// samples separately.
void extend(Track& track, double seconds) { track.resize(std::max(track.size(), size_t(seconds * kRate) + 1)); }

double Noise::operator()()
{
    seed = seed * 1664525u + 1013904223u;
    // Takes the upper 24 bits, as the lowest bits of such a generator repeat quickly, and maps
    // them to -1 up to just below 1.
    return double(seed >> 8) / (1 << 23) - 1;
}

void BandPass::tune(double hertz, double sharpness)
{
    // At half the sample rate the tangent would have no finite value, so the pitch stops at 0.45
    // of the rate. The filter's memory is left alone, so it can be tuned while it runs.
    _turn = std::tan(kTurn / 2 * std::min(hertz / kRate, 0.45));
    _damp = 1 / sharpness;
    _share = 1 / (1 + _turn * (_turn + _damp));
}

double BandPass::operator()(double in)
{
    double rest = in - _second, band = _share * (_first + _turn * rest), low = _second + _turn * band;
    _first = 2 * band - _first, _second = 2 * low - _second;
    // The factor gives the middle of the band a gain of 1 at any sharpness.
    return band * _damp;
}

void Tape::add(const Track& track, double seconds, double volume, double pan, double distance)
{
    size_t at = size_t(seconds * kRate);
    for (Track* side : {&left, &right, &echoInput}) side->resize(std::max(side->size(), at + track.size()));
    // Pan runs from -1, left, to 1, right; beyond that a root would be negative. The squares of
    // both factors add up to the same power everywhere: in the centre each side gets 0.71.
    float toLeft = float(volume * std::sqrt(0.5 - pan / 2)), toRight = float(volume * std::sqrt(0.5 + pan / 2)),
          toRoom = float(volume * distance);
    for (size_t i = 0; i < track.size(); i++) {
        left[at + i] += track[i] * toLeft;
        right[at + i] += track[i] * toRight;
        echoInput[at + i] += track[i] * toRoom;
    }
}

// An all-pass filter: spreads a sharp sound over some milliseconds without changing its timbre.
struct Smear {
    Track line;
    size_t at = 0;
    explicit Smear(size_t length) : line(length) {}
    float operator()(float in)
    {
        float out = line[at] - 0.6f * in;
        line[at] = in + 0.6f * out;
        at = (at + 1) % line.size();
        return out;
    }
};

// Eight echoes that feed each other. Their lengths have no common factor, so that no single echo can be heard.
void Tape::echo(double seconds, double volume)
{
    constexpr size_t kCount = 8, kDelays[kCount] = {1187, 1361, 1549, 1709, 1907, 2087, 2281, 2503};
    // Makes room for the echo to die away after the last sound.
    for (Track* side : {&left, &right, &echoInput}) side->resize(side->size() + size_t(seconds * kRate));
    std::array<std::vector<float>, kCount> lines;
    std::array<float, kCount> keeps, soft{};
    std::array<size_t, kCount> at{};
    for (size_t k = 0; k < kCount; k++) {
        lines[k].resize(kDelays[k]);
        // Sets the loss per round so that every line, short or long, falls by 60 dB in `seconds`.
        keeps[k] = float(std::pow(10, -3 * double(kDelays[k]) / kRate / seconds));
    }
    Smear smears[] = {Smear(113), Smear(241), Smear(397), Smear(607)};
    float rumble = 0;
    for (size_t i = 0; i < echoInput.size(); i++) {
        rumble += (echoInput[i] - rumble) * 0.03f; // low tones would only blur
        float in = (echoInput[i] - rumble) * float(volume), sum = 0;
        for (Smear& smear : smears) in = smear(in);
        for (size_t k = 0; k < kCount; k++) {
            // Takes some of the high tones away on each round, so they die first, as in a room.
            soft[k] += (lines[k][at[k]] - soft[k]) * 0.55f;
            sum += soft[k];
        }
        for (size_t k = 0; k < kCount; k++) {
            // Subtracting a quarter of the sum mixes the lines without adding energy, so the echo
            // cannot grow. It needs the sum of all lines, hence the two loops.
            lines[k][at[k]] = in + (soft[k] - sum * 2 / kCount) * keeps[k];
            at[k] = (at[k] + 1) % kDelays[k];
            (k % 2 ? left : right)[i] += k % 4 < 2 ? soft[k] : -soft[k];
        }
    }
}

void Tape::loop(double seconds)
{
    size_t end = size_t(seconds * kRate);
    for (Track* side : {&left, &right}) {
        // What rings on after the end is added to the beginning, so the seam is not heard when the
        // music repeats.
        for (size_t i = end; i < side->size(); i++) (*side)[i - end] += (*side)[i];
        side->resize(end);
    }
}

void Tape::trim(double gain)
{
    // A twentieth of a second. The fade ends at zero on the last sample, so the cut makes no
    // click.
    constexpr size_t kFade = kRate / 20;
    size_t end = left.size();
    while (end > kFade && (std::abs(left[end - 1]) + std::abs(right[end - 1])) * gain < 2e-3) end--;
    for (Track* side : {&left, &right}) {
        side->resize(end);
        for (size_t i = 0; i < kFade; i++) (*side)[end - 1 - i] *= float(i) / kFade;
    }
}

Tape::Loudness Tape::loudness() const
{
    // Weights the frequencies like the ear: high ones count more, very low ones hardly at all.
    struct Ear {
        double a = 0, b = 0, c = 0, d = 0;
        double operator()(double in)
        {
            double head = 1.53084123 * in + a;
            a = -2.65097999 * in + 1.66365511 * head + b, b = 1.16907908 * in - 0.71259543 * head;
            double out = head + c;
            c = -2 * head + 1.98916967 * out + d, d = head - 0.98919904 * out;
            return out * out;
        }
    } ears[2];
    constexpr size_t kBlock = kRate * 2 / 5;
    std::vector<double> blocks(1);
    double moment = 0, most = 0;
    for (size_t i = 0; i < left.size(); i++) {
        double power = ears[0](left[i]) + ears[1](right[i]);
        // Follows the power over about an eighth of a second, so a single sharp peak doesn't count
        // as the loudest moment.
        most = std::max(most, moment += (power - moment) * 8 / kRate);
        if (i % kBlock == kBlock - 1) blocks.push_back(0);
        blocks.back() += power / kBlock;
    }
    auto mean = [&](double above) {
        // The tiny count avoids dividing zero by zero when no block is loud enough.
        double sum = 0, count = 1e-9;
        for (double block : blocks)
            if (block > above) sum += block, ++count;
        return sum / count;
    };
    auto lufs = [](double power) { return 10 * std::log10(power + 1e-10) - 0.69; };
    // The mean is taken twice: first over blocks that are not silent, then over those less than 10
    // dB below that result, so rests and quiet passages don't make the music seem softer.
    return {lufs(mean(mean(1e-7) / 10)), lufs(most)};
}

// Lowers peaks that would be clipped, beginning a little earlier.
static void limit(Track& left, Track& right)
{
    constexpr float kMost = 0.84f, kDown = 1 / (0.004f * kRate), kUp = 1 / (0.2f * kRate);
    std::vector<float> gain(left.size());
    for (size_t i = 0; i < gain.size(); i++)
        gain[i] = std::min(1.f, kMost / std::max({std::abs(left[i]), std::abs(right[i]), 1e-6f}));
    // Runs backwards, so that the gain is already falling when a peak arrives: for a gain of 0.5
    // it starts 2 milliseconds ahead. The next pass lets it recover more slowly. Both only lower
    // the gain, so the limit still holds.
    for (size_t i = gain.size(); i-- > 1;) gain[i - 1] = std::min(gain[i - 1], gain[i] + kDown);
    for (size_t i = 1; i < gain.size(); i++) gain[i] = std::min(gain[i], gain[i - 1] + kUp);
    for (size_t i = 0; i < gain.size(); i++) left[i] *= gain[i], right[i] *= gain[i];
}

std::string Tape::mp3(double gain, int kbit)
{
    // Changes the tape itself, so a second call would apply its gain on top of this one.
    for (Track* side : {&left, &right})
        for (float& value : *side) value *= float(gain);
    limit(left, right);

    lame_t lame = lame_init();
    lame_set_in_samplerate(lame, kRate);
    lame_set_out_samplerate(lame, kRate); // with another rate the end would be cut off
    lame_set_num_channels(lame, 2);
    lame_set_brate(lame, kbit);
    lame_set_quality(lame, 5);
    if (lame_init_params(lame) < 0) throw std::runtime_error("LAME refuses its settings");
    // LAME's worst case is 1.25 bytes a sample plus 7200; the second 7200 leaves room for the
    // flush.
    std::string bytes(left.size() * 5 / 4 + 7200 * 2, '\0');
    auto* out = reinterpret_cast<unsigned char*>(bytes.data());
    int size = lame_encode_buffer_ieee_float(lame, left.data(), right.data(), int(left.size()), out, int(bytes.size()));
    if (size >= 0) size += lame_encode_flush(lame, out + size, int(bytes.size()) - size);
    // The first frame tells players which silence is padding: loops keep their beat, effects start at once.
    if (size > 0 && lame_get_lametag_frame(lame, out, size_t(size)) > size_t(size)) size = 0;
    // The encoder is released before the check, so a failed encoding doesn't leak it.
    lame_close(lame);
    if (size <= 0) throw std::runtime_error("LAME cannot encode");
    bytes.resize(size_t(size));
    return bytes;
}

} // namespace sound
