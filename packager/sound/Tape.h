#pragma once
#include <cstdint>
#include <numbers>
#include <string>
#include <vector>

// What instruments play on, and how it becomes a file.
namespace sound
{

constexpr int kRate = 44100;
constexpr double kTurn = 2 * std::numbers::pi;

using Track = std::vector<float>; // one instrument alone
/// Leaves room for what sounds until then.
void reach(Track& track, double seconds);

/// The same hiss for every run.
struct Noise {
    uint32_t seed = 7;
    double operator()();
};

/// Lets a band around a pitch through; the sharper, the longer it rings.
class Band
{
public:
    Band(double hertz, double sharpness) { tune(hertz, sharpness); }
    void tune(double hertz, double sharpness);
    double operator()(double in);

private:
    double _turn, _damp, _share, _first = 0, _second = 0;
};

struct Tape {
    Track left, right, room;

    /// `pan` from -1 to 1; `distance` is what the room gets of it.
    void add(const Track& track, double seconds, double volume, double pan, double distance);
    /// The answer of a wooden hall.
    void echo(double seconds, double volume);
    /// What sounds after the end sounds at the beginning, as it does when the piece begins again.
    void loop(double seconds);
    /// Ends where nothing can be heard any more, once all is `gain` times as loud.
    void trim(double gain);
    /// In LUFS, as ITU-R BS.1770 has it: all that sounds, and the loudest moment.
    struct Loudness {
        double mean, most;
    };
    Loudness loudness() const;
    std::string mp3(double gain, int kbit);
};

} // namespace sound
