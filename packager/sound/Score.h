#pragma once
#include <string>
#include <vector>

// How notes are written, in music and effects alike:
//   3   a tone of the scale, 1 to 7        3'  an octave up    3,  an octave down    3# 3b  half a tone up, down
//   -   holds the note before              0   a rest
//   65  two in one beat                    -6  comes half a beat later               1+5    sound together
//   3~  slides in from below               3*  trilled; on strings repeated          3!     struck hard
namespace sound
{

struct Tone {
    char name;
    int octave = 0, half = 0;
    bool slides = false, rolls = false, hard = false;
};

struct Moment {
    double at, length; // in beats
    std::vector<Tone> tones;
};

std::vector<Moment> readNotes(const std::vector<std::string>& words);
/// In Hz; `key` is the MIDI number of tone 1. `neighbour` -1 gives the next lower tone of the scale, 1 the next higher.
double pitch(const Tone& tone, int key, int neighbour = 0);

} // namespace sound
