// Sound effects, made from layers. package/art/sounds/effects.txt explains them.
#include "../Step.h"
#include "Instrument.h"
#include "Score.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace sound
{

namespace
{

constexpr int kKey = 62; // the key of the towns' music

// The pitch glides by equal ratios: from 200 to 800 Hz it passes 400 at half the length. Both
// pitches must be above zero, since `to / from` is raised to a power. Times are in seconds, and
// `volume` is a plain factor, not decibels.
struct Layer {
    double at, from, to, length, volume;

    /// Adds the layer to the track. `value` returns a sample for a pitch and the share of the length that has passed.
    template <class Value> void play(Track& track, Value value) const
    {
        // Layers add to what the track already holds, so it may only grow here, and layers can
        // come in any order or overlap.
        extend(track, at + length);
        for (size_t i = 0; i < size_t(length * kRate); i++) {
            double share = double(i) / (length * kRate);
            track[size_t(at * kRate) + i] += float(value(from * std::pow(to / from, share), share) * volume);
        }
    }
};

// Rises from zero over the first sixtieth of the length, so that the tone starts without a click,
// then falls: halfway through, a quarter is left.
double fade(double share) { return std::pow(1 - share, 2) * std::min(1., share * 60); }

void tone(Track& track, const Layer& layer)
{
    // The phase is summed sample by sample because the pitch moves. Multiplying the current pitch
    // by the time passed would give wrong pitches during a glide.
    double phase = 0;
    layer.play(track, [&](double hertz, double share) {
        phase += kTurn * hertz / kRate;
        return (std::sin(phase) + 0.3 * std::sin(2 * phase) + 0.12 * std::sin(3 * phase)) * fade(share);
    });
}

// Wind around a pitch. It swells before it fades.
void air(Track& track, const Layer& layer)
{
    // The seed is the start pitch, so a layer gets the same noise in every run.
    Noise noise{uint32_t(layer.from)};
    BandPass band(layer.from, 1.5);
    layer.play(track, [&](double hertz, double share) {
        band.tune(hertz, 1.5);
        // The swell peaks where share^0.6 is one half, at about 0.31 of the length, and is zero at
        // both ends.
        return 3 * band(noise()) * std::pow(std::sin(kTurn / 2 * std::pow(share, 0.6)), 2);
    });
}

void burst(Track& track, const Layer& layer)
{
    Noise noise{uint32_t(layer.from)};
    BandPass band(layer.from, 0.7);
    layer.play(track, [&](double hertz, double share) {
        band.tune(hertz, 0.7);
        // Unlike the other noises it starts at full strength, which makes the blow. Halfway
        // through, an eighth is left.
        return 2.5 * band(noise()) * std::pow(1 - share, 3);
    });
}

// Sparks, splinters, shards.
void crackle(Track& track, const Layer& layer)
{
    Noise noise{uint32_t(layer.from)};
    BandPass band(layer.from, 4);
    layer.play(track, [&](double hertz, double share) {
        band.tune(hertz * (1 + 0.4 * noise()), 4);
        // Noise lies between -1 and 1, so about 0.75% of the samples spark at the start and 0.25%
        // at the end. The other samples feed silence to the filter, which rings on after each
        // spark.
        double spark = noise() > 0.995 - 0.01 * (1 - share) ? 30 * noise() : 0;
        return band(spark) * (1 - share);
    });
}

// A blade that rings.
void steel(Track& track, const Layer& layer)
{
    // The overtones are no whole multiples of the pitch, which makes the sound metallic. Higher
    // ones start weaker and die sooner: halfway through, the first has 0.25 left and the fifth
    // about 0.007.
    constexpr double kRatios[] = {1, 1.52, 2.07, 2.74, 3.41};
    double phases[5] = {};
    layer.play(track, [&](double hertz, double share) {
        double sum = 0;
        for (int i = 0; i < 5; i++)
            sum +=
                std::sin(phases[i] += kTurn * hertz * kRatios[i] / kRate) * std::pow(1 - share, 2 + i) / (1 + i * 0.3);
        return sum * std::min(1., share * 60);
    });
}

const std::map<std::string, void (*)(Track&, const Layer&)> kLayers{
    {"tone", tone}, {"air", air}, {"burst", burst}, {"crackle", crackle}, {"steel", steel}};

// INSTRUMENT AT EACH VOLUME NOTES
void notes(Track& track, const Instrument& instrument, std::istringstream& words)
{
    // `each` is the seconds per beat. With at 0.5 and each 0.2, the third word starts at 0.9
    // seconds.
    double at, each, volume;
    if (!(words >> at >> each >> volume)) throw std::runtime_error("an instrument needs at, each, volume");
    std::vector<std::string> line;
    for (std::string word; words >> word;) line.push_back(word);
    // The instrument plays on a track of its own, so that the volume factors below don't touch
    // layers already in the sound.
    Track own;
    for (const Moment& moment : readNotes(line))
        for (const Tone& tone : moment.tones)
            instrument.play(own, {{at + moment.at * each, moment.length * each, pitch(tone, kKey), 0.85,
                                   tone.slides ? pitch(tone, kKey, -1) : 0, tone.rolls ? pitch(tone, kKey, 1) : 0}});
    extend(track, double(own.size()) / kRate);
    for (size_t i = 0; i < own.size(); i++) track[i] += float(own[i] * volume * instrument.volume() * 5);
}

const Packing packing("sounds", [](Step& step) {
    std::istringstream in(step.read(step.source));
    std::string name;
    double louder = 0;
    Track track;
    // Runs at each `sound` line for the sound before it and once after the last line. Before the
    // first sound there is no name, and nothing is written.
    auto finish = [&] {
        if (name.empty()) return;
        Tape tape;
        tape.add(track, 0, 1, 0, 0.5);
        tape.echo(0.5, 0.25);
        constexpr double kLufs = -15;
        // Measured by the loudest moment, as a short effect has no useful mean. If that is -21 and
        // the sound asks for 3 dB more, the gain is 9 dB, a factor of 2.8.
        double gain = std::pow(10, (kLufs + louder - tape.loudness().most) / 20);
        tape.trim(gain);
        step.write("sound/sound/" + name + ".mp3", tape.mp3(gain, 64));
        track.clear();
    };
    for (std::string text; std::getline(in, text);) {
        std::istringstream words(text.substr(0, text.find("# ")));
        std::string word;
        if (!(words >> word) || word[0] == '#') continue;
        if (word == "sound") {
            finish();
            words >> name;
            // The decibels are optional. If the line ends after the name, reading leaves `louder`
            // untouched, and without the reset the sound would take over the value of the one
            // before.
            if (!(words >> louder)) louder = 0;
        } else if (auto instrument = instruments().find(word); instrument != instruments().end()) {
            notes(track, *instrument->second, words);
        } else {
            Layer layer;
            if (!(words >> layer.at >> layer.from >> layer.to >> layer.length >> layer.volume))
                throw std::runtime_error("a layer needs at, from, to, seconds, volume");
            named(kLayers, word, "layer")(track, layer);
        }
    }
    // No `sound` line follows the last sound, so it is written here.
    finish();
});

} // namespace

} // namespace sound
