/*
 * Synthesizes music and sound effects from text and writes them as MP3. Instruments add their
 * samples to a stereo Tape at a time in seconds, so notes may overlap and come in any order. The
 * source called "effects" yields one file for each sound in it; any other source is a song, whose
 * parts are collected first and put on the tape by its play lines. In both cases hall() adds echo
 * to the finished mix, then encode() cuts, scales and compresses it. Noise starts from fixed or
 * computed seeds, so equal text gives equal samples.
 */
#include "Step.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <lame/lame.h>
#include <map>
#include <numbers>
#include <sstream>
#include <utility>
#include <vector>

// Music and effects, made from notes. package/art/sounds/effects.txt and citystreet_1.txt explain the lines.
namespace
{

constexpr int kRate = 44100;
constexpr double kTurn = 2 * std::numbers::pi;

// A linear congruential generator that relies on unsigned overflow. Its low bits are poor, so the
// upper 24 are used: 0 to 2^24 - 1 becomes -1 to just under 1. Each new Noise repeats the same
// sequence unless it is given a seed.
struct Noise {
    uint32_t seed = 7;
    double operator()()
    {
        seed = seed * 1664525u + 1013904223u;
        return double(seed >> 8) / (1 << 23) - 1;
    }
};

struct Tape {
    std::vector<float> left, right;
    // 2 is no valid pan, so the first add() is sure to compute the gains.
    double side = 2, gain[2] = {};
    void add(double seconds, double value, double pan)
    {
        // Pan runs from -1, left, to 1, right; beyond that a root would be taken of a negative
        // number. The squares of both gains add up to 1, so a sound keeps its power wherever it
        // stands: the middle gives 0.707 on each side.
        if (pan != side) side = pan, gain[0] = std::sqrt(0.5 - pan / 2), gain[1] = std::sqrt(0.5 + pan / 2);
        size_t at = size_t(seconds * kRate);
        // Grows a second further than needed so that this happens rarely. The tape may therefore
        // end in silence, and its size does not tell where the sound ends.
        if (at >= left.size()) left.resize(at + kRate), right.resize(at + kRate);
        left[at] += float(value * gain[0]);
        right[at] += float(value * gain[1]);
    }
    // Few instruments sound nearly as loud as many.
    void level()
    {
        constexpr double kLoudness = 0.25, kEvenness = 0.8;
        // Measures the mean power of the left side over the samples that are not zero, so rests do
        // not count. The small starting values prevent a division by zero on an empty tape. The
        // exponent below 1 evens out only part of the difference: a level of 0.05 rises to about
        // 0.18, and 0.5 falls to about 0.29.
        double sum = 1e-9, sounding = 1;
        for (float value : left) sum += double(value) * value, sounding += value != 0;
        double gain = std::pow(kLoudness / std::sqrt(sum / sounding), kEvenness);
        for (auto* side : {&left, &right})
            for (float& value : *side) value *= float(gain);
    }
    void mix(const Tape& other)
    {
        left.resize(std::max(left.size(), other.left.size())), right.resize(left.size());
        for (size_t i = 0; i < other.left.size(); i++) left[i] += other.left[i], right[i] += other.right[i];
    }
};

// `length` is the time the note is held; several instruments ring on after it. The drum takes
// `pitch` as a percentage of its usual tuning, and shaker and block ignore it.
struct Note {
    double at, length, pitch, volume; // pitch in Hz
};

double envelope(double t, double length, double attack, double release)
{
    if (t < attack) return t / attack;
    return t < length ? 1 : std::max(0., 1 - (t - length) / release);
}

// ---- Instruments: a value for each moment of a note -------------------------------------------------

// A string that loses its sharpness on every turn. An all-pass holds the fraction of a sample that tunes it.
void pluck(Tape& tape, const Note& note, double pan)
{
    // The seed depends on time and pitch, so repeated notes do not sound identical.
    Noise noise{uint32_t(note.at * 977 + note.pitch)};
    // One turn of the loop must last kRate / pitch samples. Averaging two neighbours below
    // shortens it by 0.48, which is added here. 440 Hz gives 100.71: a period of 100 and a rest of
    // 0.71 for the all-pass. Subtracting 0.1 keeps the rest from coming near 0, where the all-pass
    // would hardly settle.
    double exact = kRate / note.pitch + 0.48;
    size_t period = size_t(exact - 0.1), at = 0;
    double rest = exact - double(period), tune = (1 - rest) / (1 + rest);
    std::vector<double> string(period);
    double smooth = 0, middle = 0;
    // The softened noise is the first shape of the string. Its mean is removed because the loop
    // damps a constant offset least of all, so it would linger under the note.
    for (double& v : string) middle += v = smooth += (noise() - smooth) * 0.55;
    for (double& v : string) v -= middle / double(period);
    // Higher notes lose slightly more on each turn. Even a short note lasts 1.6 seconds, and the
    // last quarter of a second fades to zero.
    double length = std::max(note.length, 0.5) + 1.1, damp = 0.9985 - note.pitch * 1.2e-6, before = 0, last = 0;
    for (double t = 0; t < length; t += 1.0 / kRate) {
        size_t next = (at + 1) % period;
        double out = string[at], turned = (string[at] * 0.52 + string[next] * 0.48) * damp;
        last = tune * turned + before - tune * last;
        before = turned;
        string[at] = last;
        at = next;
        tape.add(note.at + t, out * note.volume * std::min(1., (length - t) * 4) * 1.3, pan);
    }
}

// The strengths belong to the fundamental and its multiples, in that order. `vibrato` is a share
// of the pitch, so 0.006 sways by 0.6 percent.
void harmonics(Tape& tape, const Note& note, double pan, std::initializer_list<double> strengths, double attack,
               double release, double vibrato, double breath)
{
    Noise noise;
    double air = 0, x = 1, y = 0, turnX = 1, turnY = 0; // a point that runs round the circle
    size_t count = 0;
    for (double t = 0; t < note.length + release; t += 1.0 / kRate) {
        // Sine and cosine are computed only every 64 samples, about 1.5 ms; in between, the point
        // is turned by multiplication. The vibrato grows over the first 0.4 seconds.
        if (count++ % 64 == 0) {
            double shake = vibrato ? vibrato * std::min(1., t * 2.5) * std::sin(kTurn * 5.2 * t) : 0;
            double step = kTurn * note.pitch * (1 + shake) / kRate;
            turnX = std::cos(step), turnY = std::sin(step);
        }
        double nextX = x * turnX - y * turnY;
        y = x * turnY + y * turnX, x = nextX;
        // Each sine follows from the two below it.
        double sum = 0, below = 0, here = y;
        // Uses sin((n+1)a) = 2 cos(a) sin(na) - sin((n-1)a), with x as cos(a), starting from
        // sin(0) = 0 and sin(a) = y. Thus each further harmonic costs no call of sin.
        for (double strength : strengths) {
            sum += strength * here;
            below = std::exchange(here, 2 * x * here - below);
        }
        air += (noise() - air) * 0.25;
        tape.add(note.at + t, (sum + air * breath) * note.volume * envelope(t, note.length, attack, release), pan);
    }
}

void flute(Tape& tape, const Note& note, double pan)
{
    harmonics(tape, note, pan, {0.6, 0.22, 0.1, 0.03}, 0.05, 0.14, 0.006, 0.1);
}
void fiddle(Tape& tape, const Note& note, double pan)
{
    harmonics(tape, note, pan, {0.4, 0.26, 0.2, 0.12, 0.09, 0.06, 0.03}, 0.08, 0.16, 0.008, 0.04);
}
void horn(Tape& tape, const Note& note, double pan)
{
    harmonics(tape, note, pan, {0.42, 0.3, 0.22, 0.12, 0.07, 0.03}, 0.04, 0.12, 0.002, 0.02);
}
void pad(Tape& tape, const Note& note, double pan)
{
    // Two copies slightly out of tune beat against each other: 200 Hz becomes 199.3 and 200.7,
    // which swells 1.4 times a second. They are spread by 0.3, so `pan` has to stay within -0.7
    // and 0.7.
    for (double detune : {0.9965, 1.0035}) {
        Note one = note;
        one.pitch *= detune;
        harmonics(tape, one, pan + (detune > 1 ? 0.3 : -0.3), {0.3, 0.12, 0.08, 0.03}, 0.4, 0.7, 0, 0);
    }
}
void bass(Tape& tape, const Note& note, double pan)
{
    for (double t = 0; t < note.length + 0.15; t += 1.0 / kRate) {
        double angle = kTurn * note.pitch * t;
        tape.add(note.at + t,
                 (std::sin(angle) + 0.3 * std::sin(2 * angle)) * note.volume * std::exp(-t * 1.8) *
                     envelope(t, note.length, 0.01, 0.15),
                 pan);
    }
}
void bell(Tape& tape, const Note& note, double pan)
{
    double length = std::max(note.length, 0.3) + 0.9;
    for (double t = 0; t < length; t += 1.0 / kRate) {
        double sum = 0;
        // Ratio to the pitch, strength and speed of decay. The ratios are not whole numbers, which
        // sounds like metal, and the higher parts die away sooner.
        constexpr double parts[][3] = {{1, 0.6, 3}, {2.01, 0.25, 4.5}, {3.9, 0.14, 8}, {5.4, 0.06, 12}};
        for (auto [ratio, strength, decay] : parts)
            sum += strength * std::exp(-t * decay) * std::sin(kTurn * note.pitch * ratio * t);
        tape.add(note.at + t, sum * note.volume * std::min(1., t * 400) * std::min(1., (length - t) * 8), pan);
    }
}
void drum(Tape& tape, const Note& note, double pan)
{
    Noise noise;
    double phase = 0, skin = 0;
    for (double t = 0; t < 0.5; t += 1.0 / kRate) {
        // At pitch 100 the tone drops from 142 towards 52 Hz. The phase is summed up step by step
        // because the frequency changes; multiplying it by t would bend the glide.
        phase += kTurn * (52 + 90 * std::exp(-t * 28)) * note.pitch / 100 / kRate;
        skin += (noise() - skin) * 0.2;
        tape.add(note.at + t, (std::sin(phase) * std::exp(-t * 8) + skin * 0.5 * std::exp(-t * 45)) * note.volume, pan);
    }
}
void shaker(Tape& tape, const Note& note, double pan)
{
    Noise noise;
    double before = 0;
    for (double t = 0; t < 0.09; t += 1.0 / kRate) {
        double now = noise();
        // The difference of neighbouring noise values weakens the low frequencies and leaves a
        // hiss.
        tape.add(note.at + t, (now - before) * 0.4 * note.volume * std::exp(-t * 55) * std::min(1., t * 300), pan);
        before = now;
    }
}
void block(Tape& tape, const Note& note, double pan)
{
    for (double t = 0; t < 0.12; t += 1.0 / kRate)
        tape.add(note.at + t, std::sin(kTurn * 880 * t) * std::exp(-t * 60) * note.volume, pan);
}

using Play = void (*)(Tape&, const Note&, double pan);
// Songs choose from these names, and so do effects: effectLayer() looks here before it tries its
// own kinds.
const std::map<std::string, Play> kInstruments{{"pluck", pluck},   {"flute", flute}, {"fiddle", fiddle}, {"horn", horn},
                                               {"pad", pad},       {"bass", bass},   {"bell", bell},     {"drum", drum},
                                               {"shaker", shaker}, {"block", block}};

// ---- Finishing --------------------------------------------------------------------------------------

// A small hall: four echoes that feed themselves, smeared by two more.
void hall(Tape& tape, double wet)
{
    // Makes room for the echo to die away; encode() decides how much of it is kept.
    tape.left.resize(tape.left.size() + kRate), tape.right.resize(tape.right.size() + kRate);
    for (int side = 0; side < 2; side++) {
        auto& dry = side ? tape.right : tape.left;
        std::vector<float> sum(dry.size());
        for (size_t delay : {1557, 1617, 1491, 1422}) {
            // The right side has slightly longer delays, so the two sides differ and the hall
            // sounds wide.
            delay += size_t(side) * 23;
            std::vector<float> echo(dry.size());
            float soft = 0;
            for (size_t i = 0; i < dry.size(); i++) {
                // Each pass returns at most 0.8 of the echo, so it fades, and the smoothing makes
                // it duller every time. Four loops at 0.25 each form an average.
                float back = i >= delay ? echo[i - delay] : 0;
                soft += (back - soft) * 0.6f;
                echo[i] = dry[i] + soft * 0.8f;
                sum[i] += echo[i] * 0.25f;
            }
        }
        for (size_t delay : {225, 556}) {
            // An all-pass: it spreads the echo in time without favouring a pitch. It needs the old
            // input next to the new output, hence a second buffer.
            std::vector<float> out(sum.size());
            for (size_t i = 0; i < sum.size(); i++)
                out[i] = -0.5f * sum[i] + (i >= delay ? sum[i - delay] + 0.5f * out[i - delay] : 0);
            sum.swap(out);
        }
        for (size_t i = 0; i < dry.size(); i++) dry[i] += sum[i] * float(wet);
    }
}

// Changes the tape, which is shortened and scaled in place. `loudness` is the highest sample of
// the result, where 1 is full scale.
std::string encode(Tape& tape, double seconds, double loudness, int kbit)
{
    size_t count = std::min(size_t(seconds * kRate), tape.left.size());
    // Not zero, because a silent tape would otherwise divide by zero below.
    float peak = 1e-6f;
    for (size_t i = 0; i < count; i++) peak = std::max({peak, std::abs(tape.left[i]), std::abs(tape.right[i])});
    for (auto* side : {&tape.left, &tape.right}) {
        side->resize(count);
        // With a peak of 2 and a loudness of 0.8, every sample is multiplied by 0.4. The last 20
        // ms fade out so that the cut does not click.
        for (size_t i = 0; i < count; i++)
            (*side)[i] *= float(loudness / peak * std::min(1., double(count - i) / (kRate * 0.02)));
    }
    lame_t lame = lame_init();
    lame_set_in_samplerate(lame, kRate);
    lame_set_out_samplerate(lame, kRate); // another one cuts the end off
    lame_set_num_channels(lame, 2);
    lame_set_brate(lame, kbit);
    lame_set_quality(lame, 5);
    if (lame_init_params(lame) < 0) throw std::runtime_error("LAME refuses its settings");
    // LAME asks for 1.25 times the samples plus 7200 bytes in the worst case, and for another 7200
    // to flush.
    std::string bytes(count * 5 / 4 + 7200 * 2, '\0');
    auto* out = reinterpret_cast<unsigned char*>(bytes.data());
    int size =
        lame_encode_buffer_ieee_float(lame, tape.left.data(), tape.right.data(), int(count), out, int(bytes.size()));
    if (size >= 0) size += lame_encode_flush(lame, out + size, int(bytes.size()) - size);
    // The first frame tells players which silence is padding: loops keep their beat, effects start at once.
    if (size > 0 && lame_get_lametag_frame(lame, out, size_t(size)) > size_t(size)) size = 0;
    lame_close(lame);
    if (size <= 0) throw std::runtime_error("LAME cannot encode");
    bytes.resize(size_t(size));
    return bytes;
}

// ---- Music ------------------------------------------------------------------------------------------

// "3'" is the third note of the scale an octave up, "6," the sixth an octave down.
double pitch(const std::string& note, int key)
{
    // Semitones of the major scale above `key`, which counts as in MIDI: 69 is 440 Hz. "3'" in key
    // 62 gives 62 + 12 + 4 = 78, about 740 Hz.
    constexpr int steps[] = {0, 2, 4, 5, 7, 9, 11};
    int degree = note[0] - '1', tone = key;
    if (degree < 0 || degree > 6) throw std::runtime_error("no note: " + note);
    for (char c : note.substr(1)) tone += c == '\'' ? 12 : c == ',' ? -12 : c == '#' ? 1 : -1;
    return 440 * std::pow(2, (tone + steps[degree] - 69) / 12.0);
}

struct Part {
    std::vector<int> chords;        // one a bar
    std::vector<std::string> notes; // eight a bar; "-" holds, "0" rests
};

// `now` is where the next part begins. Tempo and key take effect from the next play line on, while
// the volume is applied once, at the end.
struct Song {
    double beat = 0.3, volume = 0.8, now = 0; // seconds of an eighth
    int key = 62;
    std::map<std::string, Part> parts;
    Tape tape;

    double tone(int chord, int step, int octave) const // of the chord on a degree of the scale
    {
        // Chords are stacked in thirds: steps 0, 1 and 2 are root, third and fifth. For chord 6
        // and step 1 the degree is 7, which wraps to the first note an octave higher.
        int degree = chord - 1 + step * 2;
        return pitch(std::string(1, char('1' + degree % 7)), key + 12 * (octave + degree / 7));
    }

    // PART [lead=INSTRUMENT] [arp=INSTRUMENT] [pad] [bass] [beat=soft|march] [up=OCTAVES]
    void play(std::istringstream& words)
    {
        std::string name;
        words >> name;
        const Part& part = named(parts, name, "part");
        if (part.notes.size() != part.chords.size() * 8)
            throw std::runtime_error(
                fmt::format("part {}: {} notes, {} bars", name, part.notes.size(), part.chords.size()));
        std::map<std::string, std::string> how;
        // For a word without "=", find() gives npos and npos + 1 is 0, so the word becomes its own
        // value. For `pad` and `bass` only the presence counts.
        for (std::string word; words >> word;) how[word.substr(0, word.find('='))] = word.substr(word.find('=') + 1);
        // The part is played on an empty tape so that level() measures it alone. Only then is the
        // music before it mixed back in, with its own level untouched.
        Tape before = std::exchange(tape, {});
        if (how.contains("lead"))
            lead(part, named(kInstruments, how["lead"], "instrument"), how.contains("up") ? std::stoi(how["up"]) : 0);
        for (size_t bar = 0; bar < part.chords.size(); bar++)
            accompany(part.chords[bar], now + double(bar) * 8 * beat, how);
        tape.level();
        tape.mix(before);
        // Four bars at 0.3 seconds an eighth move it on by 9.6 seconds.
        now += double(part.chords.size()) * 8 * beat;
    }

    void lead(const Part& part, Play instrument, int up)
    {
        for (size_t i = 0; i < part.notes.size(); i++) {
            if (part.notes[i] == "-" || part.notes[i] == "0") continue;
            // Counts the holds after a note: "5 - -" lasts three eighths. 0.94 of that leaves a
            // small gap before the next note.
            size_t end = i + 1;
            while (end < part.notes.size() && part.notes[end] == "-") end++;
            // Delays the notes by 0, 8, 16, 4 and 12 ms in turn, so they are less rigid yet the
            // same on every run.
            double human = 0.004 * double(i * 7 % 5);
            instrument(tape,
                       {now + double(i) * beat + human, double(end - i) * beat * 0.94,
                        pitch(part.notes[i], key + 12 * up), i % 8 ? 0.4 : 0.46},
                       0.08);
        }
    }

    void accompany(int chord, double at, std::map<std::string, std::string>& how)
    {
        if (how.contains("arp")) {
            constexpr int steps[] = {0, 2, 3, 4, 5, 4, 3, 2};
            Play instrument = named(kInstruments, how["arp"], "instrument");
            for (int i = 0; i < 8; i++)
                instrument(tape, {at + i * beat, beat, tone(chord, steps[i], -1), i ? 0.17 : 0.24}, -0.35);
        }
        if (how.contains("pad"))
            for (int i = 0; i < 3; i++) pad(tape, {at, beat * 8, tone(chord, i, i == 0 ? -1 : 0), 0.13}, 0);
        if (how.contains("bass"))
            for (int i : {0, 3, 4})
                bass(tape, {at + i * beat, beat * (i ? 1 : 2.6), tone(chord, i == 3 ? 2 : 0, -2), 0.34}, 0);
        std::string rhythm = how.contains("beat") ? how["beat"] : "";
        for (int i = 0; i < 8 && !rhythm.empty(); i++) {
            // A march has low drums on eighths 0, 3, 4 and 6 and high ones on 2 and 6. Any other
            // word gives the soft beat: drums on 0 and 5, a block on 4.
            bool march = rhythm == "march";
            if (march ? i % 4 == 0 || i == 3 || i == 6 : i == 0 || i == 5)
                drum(tape, {at + i * beat, 0, march ? 100. : 84., i ? 0.4 : 0.55}, 0);
            if (march && i % 4 == 2) drum(tape, {at + i * beat, 0, 190, 0.3}, 0.1);
            shaker(tape, {at + i * beat, 0, 0, i % 2 ? 0.2 : 0.12}, 0.4);
            if (!march && i == 4) block(tape, {at + i * beat, 0, 0, 0.12}, -0.3);
        }
    }
};

void packMusic(Step& step, std::istringstream& in)
{
    Song song;
    for (std::string line; std::getline(in, line);) {
        std::istringstream words(line.substr(0, line.find('#')));
        std::string word;
        if (!(words >> word)) continue;
        if (word == "tempo") {
            words >> word;
            // The tempo counts quarter notes a minute, so an eighth lasts 30 / tempo seconds: 100
            // gives 0.3.
            song.beat = 30 / std::stod(word);
        } else if (word == "key") {
            words >> song.key;
        } else if (word == "volume") {
            words >> song.volume;
        } else if (word == "chords") {
            words >> word;
            // Several lines for one part are appended to each other.
            for (int chord; words >> chord;) song.parts[word].chords.push_back(chord);
        } else if (word == "notes") {
            words >> word;
            for (std::string note; words >> note;)
                if (note != "|") song.parts[word].notes.push_back(note);
        } else if (word == "play") {
            song.play(words);
        } else {
            throw std::runtime_error("music has no " + word);
        }
    }
    // The echo is added once over all parts. The file ends 0.02 seconds after the last bar, which
    // is just the time encode() needs for its fade, so the music itself keeps its full level.
    hall(song.tape, 0.22);
    step.write("sound/music/" + step.name + ".mp3", encode(song.tape, song.now + 0.02, song.volume, 96));
}

// ---- Effects ----------------------------------------------------------------------------------------

// A layer: a tone that glides, or air between two pitches.
void effectLayer(Tape& tape, const std::string& kind, std::istringstream& words)
{
    double at, from, to, length, volume;
    if (!(words >> at >> from >> to >> length >> volume))
        throw std::runtime_error("a layer needs at, from, to, length, volume");
    // For an instrument the five numbers mean something else: `from` is the pitch and `to` the
    // pan, which must lie between -1 and 1.
    if (auto instrument = kInstruments.find(kind); instrument != kInstruments.end())
        return instrument->second(tape, {at, length, from, volume}, to);
    Noise noise;
    double phase = 0, low = 0, band = 0;
    for (double t = 0; t < length; t += 1.0 / kRate) {
        // The pitch glides by equal intervals in equal times: from 200 to 800 Hz it passes 400
        // halfway. Both ends have to be above zero. The sound rises within 4 ms and then falls to
        // nothing.
        double share = t / length, hertz = from * std::pow(to / from, share),
               fade = std::pow(1 - share, 1.6) * std::min(1., t * 250);
        phase += kTurn * hertz / kRate;
        double value;
        if (kind == "air") { // noise through a narrow band that moves
            // The limit of 0.24 holds f at about 1.37; with much larger values this filter would
            // run away.
            double f = 2 * std::sin(std::min(0.24, hertz / kRate / 2) * kTurn / 2);
            low += f * band;
            band += f * (noise() - low - 0.5 * band);
            value = band;
        } else if (kind == "tone") {
            value = std::sin(phase);
        } else if (kind == "buzz") {
            value = std::sin(phase) + std::sin(phase * 2) * 0.4 + std::sin(phase * 3) * 0.25;
        } else {
            throw std::runtime_error("sounds have no " + kind);
        }
        tape.add(at + t, value * volume * fade, 0);
    }
}

void packEffects(Step& step, std::istringstream& in)
{
    std::string name;
    Tape tape;
    double loudness = 0.7;
    // Nothing in the text marks the end of a sound, so this runs when the next one begins and once
    // more after the last line. Before the first sound there is no name and nothing is written.
    auto finish = [&] {
        if (name.empty()) return;
        // Skips the silence at the end of the tape. This must happen before hall(), which
        // lengthens the tape; 0.12 seconds are left for the echo.
        size_t end = tape.left.size();
        while (end > 1 && std::abs(tape.left[end - 1]) + std::abs(tape.right[end - 1]) < 2e-4f) end--;
        double seconds = double(end) / kRate + 0.12;
        hall(tape, 0.1);
        step.write("sound/sound/" + name + ".mp3", encode(tape, seconds, loudness, 64));
        tape = {};
    };
    for (std::string line; std::getline(in, line);) {
        std::istringstream words(line.substr(0, line.find('#')));
        std::string word;
        if (!(words >> word)) continue;
        if (word == "sound") {
            // Must come before the new name and loudness are read, because it still uses those of
            // the sound before.
            finish();
            words >> name;
            // A failed read may leave 0 or the loudness of the sound before, so the default is set
            // again.
            if (!(words >> loudness)) loudness = 0.7;
        } else {
            effectLayer(tape, word, words);
        }
    }
    finish();
}

Packing packing("sounds", [](Step& step) {
    std::istringstream in(step.read(step.source));
    step.name == "effects" ? packEffects(step, in) : packMusic(step, in);
});

} // namespace
