/*
 * Turns written words into timed tones, and tones into hertz. Each word takes one beat, which its
 * parts share; a hold lengthens the moment before it, and a rest only leaves a gap. Tones keep
 * their scale degree until `pitch` is called, so callers can shift octaves or replace degrees in
 * between.
 */
#include "Score.h"

#include <cmath>
#include <stdexcept>

namespace sound
{

// The notes of one beat, which share its time equally. Each entry has the tones that sound together.
static std::vector<std::vector<Tone>> readCount(const std::string& word)
{
    std::vector<std::vector<Tone>> parts;
    bool joins = false;
    for (char c : word) {
        // A `b` is the flat sign, so it must not start a note.
        if (c == '-' || (std::isalnum((unsigned char)c) && c != 'b')) {
            if (!joins) parts.emplace_back();
            parts.back().push_back({c});
            joins = false;
            continue;
        }
        if (parts.empty()) throw std::runtime_error("no note: " + word);
        Tone& tone = parts.back().back();
        switch (c) {
        case '\'':
            ++tone.octave;
            break;
        case ',':
            --tone.octave;
            break;
        case '#':
            ++tone.half;
            break;
        case 'b':
            --tone.half;
            break;
        case '~':
            tone.slides = true;
            break;
        case '*':
            tone.rolls = true;
            break;
        case '!':
            tone.hard = true;
            break;
        case '+':
            joins = true;
            break;
        default:
            throw std::runtime_error("no note: " + word);
        }
    }
    return parts;
}

std::vector<Moment> readNotes(const std::vector<std::string>& words)
{
    std::vector<Moment> line;
    bool rests = true;
    for (size_t count = 0; count < words.size(); count++) {
        auto parts = readCount(words[count]);
        // "65" gives two moments of half a beat, the second starting at 0.5.
        double length = 1 / double(parts.size()), at = double(count);
        for (const std::vector<Tone>& tones : parts) {
            char name = tones[0].name;
            // A hold works across words: in "3 - 0 -" the 3 lasts two beats, and the hold after
            // the rest adds nothing. `rests` starts true, so a hold at the beginning never reaches
            // into an empty list.
            if (name == '-' && !rests) line.back().length += length;
            if (name != '-') rests = name == '0';
            if (name != '-' && name != '0') line.push_back({at, length, tones});
            at += length;
        }
    }
    return line;
}

double pitch(const Tone& tone, int key, int neighbour)
{
    constexpr int kSteps[] = {0, 2, 4, 5, 7, 9, 11}, kBelow[] = {3, 2, 2, 1, 3, 2, 2}, kAbove[] = {2, 2, 3, 2, 2, 3, 1};
    int degree = tone.name - '1';
    if (degree < 0 || degree > 6) throw std::runtime_error(std::string("no tone ") + tone.name);
    int half = key + kSteps[degree] + tone.octave * 12 + tone.half;
    // The neighbours skip 4 and 7: above 3 comes 5, three half tones up, and below 1 comes 6.
    if (neighbour) half += neighbour < 0 ? -kBelow[degree] : kAbove[degree];
    return 440 * std::pow(2, (half - 69) / 12.0);
}

} // namespace sound
