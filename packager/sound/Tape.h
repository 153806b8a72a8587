#pragma once
#include <cstdint>
#include <numbers>
#include <string>
#include <vector>

// Audio tracks, how they are mixed, and how they become a file.
namespace sound
{

constexpr int kRate = 44100;
constexpr double kTurn = 2 * std::numbers::pi;

using Track = std::vector<float>; // the samples of one instrument
/// Makes the track at least this long.
void extend(Track& track, double seconds);

/// White noise, the same in every run.
struct Noise {
    uint32_t seed = 7;
    double operator()();
};

/// A band-pass filter around a pitch. The sharper it is, the longer it rings.
class BandPass
{
public:
    BandPass(double hertz, double sharpness) { tune(hertz, sharpness); }
    void tune(double hertz, double sharpness);
    double operator()(double in);

private:
    double _turn, _damp, _share, _first = 0, _second = 0;
};

struct Tape {
    Track left, right, echoInput;

    /// Mixes in a track. `pan` goes from -1 to 1; `distance` is the share that gets an echo.
    void add(const Track& track, double seconds, double volume, double pan, double distance);
    /// Adds the echo of a wooden hall.
    void echo(double seconds, double volume);
    /// For music that repeats: what sounds after the end is added to the beginning.
    void loop(double seconds);
    /// Cuts off the end if it can't be heard at this gain.
    void trim(double gain);
    /// In LUFS, as defined in ITU-R BS.1770: the mean of everything audible, and the loudest moment.
    struct Loudness {
        double mean, most;
    };
    Loudness loudness() const;
    std::string mp3(double gain, int kbit);
};

} // namespace sound
