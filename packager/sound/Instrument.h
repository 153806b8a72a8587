#pragma once
#include "Tape.h"

#include <map>

// To add an instrument, write a function that plays a phrase on a track, and below it "const Instrument
// zhengIs("zheng", zheng, {…});". Music and effects can then use it by its name.
namespace sound
{

struct Note {
    double at, length;  // seconds
    double pitch;       // Hz
    double force = 0.8; // 1 is struck hard
    double from = 0;    // the pitch that it slides in from
    double shake = 0;   // the neighbour of a trill; strings repeat the note instead
};
using Phrase = std::vector<Note>; // notes that are played without a break

struct Instrument {
    using Play = void (*)(Track&, const Phrase&);
    struct MixSettings {
        double volume; // dB
        double pan, distance;
        double pitch = 440; // a typical pitch, at which its volume is measured
    };
    Instrument(const char* name, Play play, MixSettings mixSettings);

    Play play;
    MixSettings mixSettings;
    /// The factor that makes it as loud as the others, including `mixSettings.volume`.
    double volume() const;
};

std::map<std::string, const Instrument*>& instruments();

} // namespace sound
