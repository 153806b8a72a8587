// Music, made from notes. package/art/music/citystreet_1.txt explains the lines.
#include "../Step.h"
#include "Instrument.h"
#include "Score.h"

#include <cmath>
#include <sstream>

namespace sound
{

namespace
{

constexpr int kCounts = 8; // in a bar

// The letters in a `beat` line, with instrument and pitch.
const std::map<std::string, std::pair<const char*, double>> kDrums{
    {"D", {"drum", 78}}, {"d", {"drum", 125}}, {"t", {"drum", 210}}, {"k", {"block", 900}},  {"K", {"block", 640}},
    {"s", {"sand", 1}},  {"g", {"luo", 620}},  {"G", {"gong", 110}}, {"c", {"cymbals", 900}}};

// Lines of the same name add their words here, so a long line can be spread over several rows of
// the text.
struct Line {
    std::string kind; // notes, figure or beat
    std::vector<std::string> words;
};

// The tone that lies so many steps of the five-tone scale above a root.
Tone stepAbove(int root, Tone step)
{
    const std::string kFive = "12356";
    // The step counts places in the scale, not its own degree. Root 5 is at place 3, and step 3
    // adds 2: place 5 wraps to tone 1, an octave higher. Roots 4 and 7 are not in the scale and
    // are refused.
    size_t at = kFive.find(char('0' + root));
    if (at == std::string::npos) throw std::runtime_error("no root " + std::to_string(root));
    at += size_t(step.name - '1');
    step.name = kFive[at % 5], step.octave += int(at / 5);
    return step;
}

// Collects what the text defines and plays it onto one tape. `now` is where the next `play`
// starts, `count` the length of one count.
struct Song {
    double count = 0.3, now = 0; // seconds
    int key = 62;
    bool isOnce = false;
    std::map<std::string, std::vector<int>> roots; // one for each bar
    std::map<std::string, Line> lines;
    Tape tape;
    Noise chance;

    // PART INSTRUMENT=LINE[' ,][@DB]...
    void play(std::istringstream& words)
    {
        std::string name;
        words >> name;
        // The roots decide how many bars the part has, even if no line in it is a figure, so they
        // must be read before the part is played.
        const std::vector<int>& bars = named(roots, name, "part");
        for (std::string word; words >> word;) {
            // Finds where the octave marks begin by searching back from the @, or from the end if
            // there is none. In "dizi=tune'@-6" the line is "tune", one octave up, and the volume
            // factor is 0.5.
            size_t is = word.find('='), marks = word.find_last_not_of("',", word.find('@') - 1) + 1;
            if (is == std::string::npos) throw std::runtime_error("nobody plays " + word);
            const Line& line = named(lines, word.substr(is + 1, marks - is - 1), "line");
            int octave = 0;
            for (; marks < word.size() && word[marks] != '@'; marks++) octave += word[marks] == '\'' ? 1 : -1;
            double volume = marks < word.size() ? std::pow(10, std::stod(word.substr(marks + 1)) / 20) : 1;
            for (const auto& [player, all] : phrases(word.substr(0, is), line, bars, octave)) {
                const Instrument& instrument = *named(instruments(), player, "instrument");
                // Phrases count time from the start of the part. The tape moves the whole track to
                // `now`.
                Track track;
                for (const Phrase& phrase : all) instrument.play(track, phrase);
                tape.add(track, now, volume * instrument.volume(), instrument.mixSettings.pan,
                         instrument.mixSettings.distance);
            }
        }
        // Moves on only after all players are done, so that they sound together. Four bars with
        // counts of 0.3 seconds take 9.6 seconds.
        now += double(bars.size()) * kCounts * count;
    }

    // The phrases of a line by instrument: notes are for its player, a beat is for all drums.
    std::map<std::string, std::vector<Phrase>> phrases(const std::string& player, const Line& line,
                                                       const std::vector<int>& bars, int octave)
    {
        std::map<std::string, std::vector<Phrase>> all;
        size_t counts = bars.size() * kCounts;
        // A line must fill whole bars and fit into the part without a remainder: 16 words play
        // twice in four bars, 24 are refused. The test for an empty line comes first, because the
        // last one would divide by zero.
        if (line.words.empty() || line.words.size() % kCounts || counts % line.words.size())
            throw std::runtime_error(fmt::format("{} notes for {} bars", line.words.size(), bars.size()));
        double breath = -1; // when the last note ends
        for (size_t from = 0; from < counts; from += line.words.size())
            for (Moment moment : readNotes(line.words)) {
                moment.at += double(from);
                // A single tone joins the phrase if it starts where the single tone before it
                // ended. The tolerance absorbs rounding, as from three notes in a beat. Rests and
                // chords break the phrase, but a repeat of the line can carry on from its last
                // note.
                bool goesOn = moment.tones.size() == 1 && std::abs(moment.at - breath) < 0.01;
                breath = moment.tones.size() == 1 ? moment.at + moment.length : -1;
                for (Tone tone : moment.tones) {
                    // Between 0 and 8 milliseconds, so that the players are not exactly together.
                    // It is never negative, so no note begins before its part.
                    double late = 0.004 + chance() * 0.004;
                    Note note{moment.at * count + late, moment.length * count, 0, force(moment.at, tone)};
                    if (line.kind == "beat") {
                        auto [drum, hertz] = named(kDrums, std::string(1, tone.name), "drum");
                        note.pitch = hertz;
                        all[drum].push_back({note});
                        continue;
                    }
                    // The bar in which the tone starts gives the root: count 17.5 lies in the
                    // third bar. `moment.at` includes the repeats, so a repeated figure follows
                    // the later roots too.
                    if (line.kind == "figure") tone = stepAbove(bars[size_t(moment.at) / kCounts], tone);
                    tone.octave += octave;
                    note.pitch = pitch(tone, key);
                    if (tone.slides) note.from = pitch(tone, key, -1);
                    if (tone.rolls) note.shake = pitch(tone, key, 1);
                    // When `goesOn` is true, an earlier tone has already opened a phrase, so
                    // `back()` below has one to use. Each tone of a chord gets its own phrase.
                    if (!goesOn) all[player].emplace_back();
                    all[player].back().push_back(note);
                }
            }
        return all;
    }

    // How hard a note is played. The beginning of a bar is stronger, and the volume rises and falls over four bars.
    double force(double at, const Tone& tone)
    {
        // The arch is highest in the middle, at count 16 of 32. A note there also begins a bar, so
        // it gets 0.86, give or take 0.04, and 0.2 more if it is hard.
        double bar = std::fmod(at, kCounts), arch = std::sin(kTurn / 2 * std::fmod(at, 4 * kCounts) / (4 * kCounts));
        return 0.68 + (bar == 0 ? 0.12 : bar == 4 ? 0.06 : 0) + 0.06 * arch + 0.04 * chance() + (tone.hard ? 0.2 : 0);
    }
};

const Packing packing("music", [](Step& step) {
    Song song;
    std::istringstream in(step.read(step.source));
    // Rows take effect in order: `play` uses the tempo, key and lines as they stand at that
    // moment, so a later change applies only to the parts after it.
    for (std::string text; std::getline(in, text);) {
        std::istringstream words(text.substr(0, text.find("# ")));
        std::string word, name;
        if (!(words >> word) || word[0] == '#') continue;
        if (word == "tempo") {
            double quarters;
            words >> quarters;
            // A count is half a quarter: 100 quarters a minute give 0.3 seconds.
            song.count = 30 / quarters;
        } else if (word == "key") {
            words >> song.key;
        } else if (word == "once") {
            song.isOnce = true;
        } else if (word == "roots") {
            words >> name;
            for (int root; words >> root;) song.roots[name].push_back(root);
        } else if (word == "notes" || word == "figure" || word == "beat") {
            words >> name;
            Line& line = song.lines[name];
            if (!line.kind.empty() && line.kind != word) throw std::runtime_error("two kinds of " + name);
            line.kind = word;
            while (words >> word)
                if (word != "|") line.words.push_back(word);
        } else if (word == "play") {
            song.play(words);
        } else {
            throw std::runtime_error("music has no " + word);
        }
    }
    Tape& tape = song.tape;
    // The echo comes before the loop, so that its tail is folded into the beginning too. Loudness
    // is measured after both, as they change it.
    tape.echo(2.2, 0.14);
    if (!song.isOnce) tape.loop(song.now);
    constexpr double kLufs = -15.5; // the encoder makes it half a decibel quieter
    double gain = std::pow(10, (kLufs - tape.loudness().mean) / 20);
    // Only music that plays once is trimmed. In a loop this would change the length and put a fade
    // at the seam.
    if (song.isOnce) tape.trim(gain);
    step.write("sound/music/" + step.name + ".mp3", tape.mp3(gain, 112));
});

} // namespace

} // namespace sound
