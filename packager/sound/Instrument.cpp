/*
 * Registers instruments by name as their constants are constructed, and works out once for each
 * the factor that brings its test notes to a common loudness.
 */
#include "Instrument.h"

#include <cmath>

namespace sound
{

std::map<std::string, const Instrument*>& instruments()
{
    // Lives inside the function so that it exists whenever an instrument in another source file
    // registers, as the order of construction across files is not fixed.
    static std::map<std::string, const Instrument*> all;
    return all;
}

Instrument::Instrument(const char* name, Play play, MixSettings mixSettings) : play(play), mixSettings(mixSettings)
{
    instruments()[name] = this;
}

double Instrument::volume() const
{
    static std::map<const Instrument*, double> tried;
    auto [entry, isNew] = tried.try_emplace(this);
    if (isNew) {
        constexpr double kLufs = -23;
        Track track;
        for (double at : {0., 0.5, 1.}) play(track, {{at, 0.45, mixSettings.pitch}});
        Tape tape;
        tape.add(track, 0, 1, 0, 0);
        entry->second = std::pow(10, (kLufs + mixSettings.volume - tape.loudness().most) / 20);
    }
    return entry->second;
}

} // namespace sound
