#pragma once
#include "Tape.h"

#include <map>

// A new instrument is a function that plays a phrase on a track, and below it
// "const Instrument zhengIs("zheng", zheng, {…});". Then scores and effects may name it.
namespace sound
{

struct Note {
    double at, length;  // seconds
    double pitch;       // Hz
    double force = 0.8; // 1 is struck hard
    double from = 0;    // the pitch that it slides in from
    double shake = 0;   // the neighbour of a trill; strings repeat the note instead
};
using Phrase = std::vector<Note>; // what is played in one breath

struct Instrument {
    using Play = void (*)(Track&, const Phrase&);
    struct Seat {
        double volume; // dB
        double pan, distance;
        double pitch = 440; // where it is at home
    };
    Instrument(const char* name, Play play, Seat seat);

    Play play;
    Seat seat;
    /// What makes it as loud as the others, and its seat.
    double volume() const;
};

std::map<std::string, const Instrument*>& instruments();

} // namespace sound
