/*
 * Plays a dialogue from a list of entries, in one window that later dialogues can take over.
 * begin() resets the state and either starts with the entries it was given or asks the server for
 * them. From there nextStep() decides what follows: another line of the current entry, the next
 * entry, a fight or the end. A tap completes the line that is being typed, or calls nextStep() if
 * nothing is being typed. Portraits load alongside, so showSpeaker() is called both when an entry
 * begins and when its picture arrives.
 */
#include "windows/goals/Story.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/Game.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/QueqeLoader.h"
#include "kit/assets/SoundAction.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "platform/text/Markup.h"
#include "windows/goals/NewGuide.h"

static WindowMaker
    maker({.layout = "Story", .slot = &Common::storyWin, .codes = {10700, 10799}, .dim = 0.5}, [](const Value& arg) {
        return make<Story>(arg[0].toInt(), arg[1].toInt(), arg[2].toInt(), arg[3], arg[4].toBool(), arg[5].toBool());
    });

void openStoryWindow(int taskId, int talkType, int npcId, const Value& arr, bool isGoNextStory, bool isHoldWin)
{
    Kestor& main = *Common::gameMain.get();
    main.closeAllWinodws();
    if (!Common::storyWin) return openWindow("Story", {taskId, talkType, npcId, arr, isGoNextStory, isHoldWin});
    if (Common::storyWin->_isLoadFinish)
        return Common::storyWin->initDataPub(taskId, talkType, npcId, arr, isGoNextStory, isHoldWin);
    // The window exists, but initialize() hasn't run, so nothing listens to the typewriter or to
    // touches yet. The same call is repeated every half second until the window is ready or gone.
    after(&main, 500ms, [=] { openStoryWindow(taskId, talkType, npcId, arr, isGoNextStory, isHoldWin); });
}

Story::Story(int taskId, int talkType, int npcId, const Value& arr, bool isGoNextStory, bool isHoldWin)
    : StoryClass(true), _isGoNextStory(isGoNextStory), _isHoldWin(isHoldWin), _taskId(taskId), _talkType(talkType),
      _npcId(npcId), _entries(arr)
{
    if (isGoNextStory) _dim = 0;
}

void Story::initialize()
{
    _isLoadFinish = true;
    setShown({_npcPic, _npcName, _npcNameBg}, false);
    _stoyrBigBox->setTouchable(false); // taps go to the dialogue, not to the text that is being typed
    listen(this, TouchEvent::kType, this, &Story::touched);
    listen(_typewriter.get(), "timer", this, &Story::typeNext);
    begin(_entries);
}

void Story::initDataPub(int taskId, int talkType, int npcId, const Value& arr, bool isGoNextStory, bool isHoldWin)
{
    _taskId = taskId;
    _talkType = talkType;
    _npcId = npcId;
    _isGoNextStory = isGoNextStory;
    _isHoldWin = isHoldWin;
    begin(arr);
}

void Story::closeWin()
{
    // Closing may drop the last other reference to this window, and the loop below still needs its
    // members.
    Ref<Story> keep(this);
    _typewriter->stop();
    StoryClass::closeWin(); // the portraits are released afterwards, since the window still draws them
    // The map is emptied first, so a second call finds nothing to release twice. Null entries are
    // pictures that are still loading.
    for (const auto& [name, portrait] : std::exchange(_portraits, {}))
        if (portrait) portrait->releaseBase();
}

// From entry to entry ------------------------------------------------------------------------------------------

void Story::begin(const Value& entries)
{
    _begunAt = Clock::now();
    ignoreRepeatedTaps(); // or a player who is still tapping in a fight would skip the text
    _typewriter->reset();
    _entries = entries;
    _entry = 0;
    _lines.clear();
    _line = 0;
    _isOver = false;
    // Anything but a list means that the lines have to come from the server. An empty list doesn't
    // wait: nextStep() goes straight to over().
    _isWaiting = !entries.isList();
    if (!_isWaiting) return nextStep();
    askView(this, 10700, {_taskId, _talkType}, [this](const Value& talk) {
        // Each wait takes one answer. One that arrives after the window has closed itself for lack
        // of an answer, or after a story with its own entries has begun, is dropped.
        if (!std::exchange(_isWaiting, false)) return;
        _entries = talk["StoryInfos"];
        // The talk resumes at this index: with 2, the entries 0 and 1 are skipped.
        _entry = talk["NowStep"].toInt();
        _userTaskId = talk["UserTaskId"].toInt();
        nextStep();
    });
    // The number ties the timer to its own request. If talk 1 is answered and talk 2 begins after
    // 8 s, the first timer fires at 10 s, finds 2 in _talks and leaves the new talk alone.
    after(this, 10s, [this, talk = ++_talks] {
        if (!_isWaiting || talk != _talks) return;
        if (Common::cityWin) Common::cityWin->jobs->meeting.offerAgain(_npcId, _talkType);
        closeWin(); // no answer
    });
}

void Story::nextStep()
{
    if (_line < _lines.size()) return typeLine();
    if (_entry >= _entries.size()) return over();
    // The index moves on before the entry is used, because play() looks up the following portrait
    // at _entry and fight() sends it as a number: entry 0 is sent as 1.
    Value entry = _entries[_entry++];
    entry["IsAtk"].toBool() ? fight() : play(entry);
}

void Story::play(const Value& entry)
{
    if (std::string sound = entry["Sound"].toText(); !sound.empty()) SoundAction::playSound(sound);
    _speaker = entry["Pic"].toText();
    _speakersName = entry["Name"].toText();
    // _speaker must be set by now, since the callback compares the loaded picture with it.
    loadPortrait(_speaker);
    // A portrait that was loaded earlier causes no callback, so it has to be shown from here.
    showSpeaker();
    loadPortrait(_entries[_entry]["Pic"].toText()); // the next one is ready when the player taps on
    // "Hello|Who are you?" gives two lines, with a tap between them.
    _lines = split(entry["Info"].toText(), "|");
    _line = 0;
    typeLine();
}

/// Closes the town and starts the battle. The server gets the number of the entry, counted from 1.
void Story::fight()
{
    Ref<City> town = Common::cityWin.get();
    if (town) town->jobs->handover.sendGoFightByStory(_userTaskId, _entry);
    if (_npcId) Common::journey = {.street = Common::streetId, .target = _npcId}; // the talk continues with this NPC
    closeWin();
    if (!town) return;
    town->jobs->streets.clearAllRole();
    town->closeWin();
}

void Story::over()
{
    if (std::exchange(_isOver, true)) return; // if `_isHoldWin`, the owner closes the window
    // A dialogue in which one of the three ids is 0 isn't reported to the server.
    if (_taskId && _talkType && _npcId) tell({10701, 10655}, {_taskId, _talkType, _npcId});
    if (!_isHoldWin) closeWin();
    if (_isGoNextStory && Common::cityWin) Common::cityWin->jobs->story.storyTimerStart(200);
    if (!_isGoNextStory) helpGuideOn();
}

void Story::helpGuideOn() const
{
    if (!tellGuide("said") && isLesson("boss") && Common::newGuideWin) Common::newGuideWin->newguideMove();
}

void Story::loadPortrait(const std::string& picture)
{
    if (picture.empty() || _portraits.contains(picture)) return;
    // The null entry marks the picture as requested, so that later entries with the same speaker
    // don't load it again.
    _portraits[picture] = nullptr;
    loadTexture(this, "image/story/" + picture, [=, this](GameTexture* portrait) {
        _portraits[picture] = portrait;
        // A portrait that was loaded ahead is only stored here; it appears when its entry is
        // played.
        if (picture == _speaker) showSpeaker();
    });
}

/// The last speaker stays until the portrait of the new one has loaded.
void Story::showSpeaker()
{
    GameTexture* portrait = _speaker.empty() ? nullptr : _portraits[_speaker].get();
    // An entry without a picture goes on: the old portrait is hidden, but the name is still shown.
    if (!portrait && !_speaker.empty()) return;
    _npcName->setText(_speakersName);
    setShown({_npcName, _npcNameBg}, !_speakersName.empty());
    _npcPic->setVisible(portrait);
    if (!portrait) return;
    _npcPic->setTexture(portrait);
    _npcPic->actualSize();
    // On a screen 640 high, a portrait 400 high gets y = 240 and so stands on the lower edge.
    _npcPic->setY(Common::screenHeight - portrait->height());
}

// Letter by letter ---------------------------------------------------------------------------------------------

static std::vector<std::string> lettersOf(const std::string& line)
{
    std::vector<std::string> letters;
    for (char byte : line) {
        // In UTF-8 the bytes 10xxxxxx continue a character. 【 is E3 80 90: E3 begins a letter, 80
        // and 90 are appended to it.
        bool begins = (byte & 0xC0) != 0x80;
        if (begins || letters.empty()) letters.emplace_back();
        letters.back() += byte;
    }
    return letters;
}

void Story::typeLine()
{
    _letters = lettersOf(_lines[_line++]);
    _typed.clear();
    _talkText->setText(""); // the last line was somebody else's
    _isMarked = false;
    _typewriter->reset();
    _typewriter->start();
}

void Story::typeNext()
{
    size_t count = size_t(_typewriter->count());
    // With five letters, counts 1 to 4 add the letters 0 to 3, and count 5 shows the whole line
    // through finishLine().
    if (count >= _letters.size()) return finishLine();
    const std::string& letter = _letters[count - 1];
    // Set before the bracket is added, and cleared only after the closing one, so both brackets
    // are red too.
    if (letter == "【") _isMarked = true;
    // Each letter has its own tag, so the text is complete markup after every tick.
    _typed += strReplace("<font color='{0}'>{1}</font>", _isMarked ? "#FF0000" : "#000000", escapeMarkup(letter));
    if (letter == "】") _isMarked = false;
    _talkText->setText(_typed);
}

/// Shows the whole line at once, with the first 【…】 in red.
void Story::finishLine()
{
    _typewriter->reset();
    // typeLine() has already moved _line on to the next line.
    std::string line = _lines[_line - 1];
    size_t from = line.find("【"), to = from == line.npos ? from : line.find("】", from);
    if (to != line.npos) {
        // find() returns the first byte of 】, which takes three. In "Go 【A】!" the brackets are at
        // 3 and 7, so `to` becomes 10 and the red part is the 7 bytes from 3.
        to += std::string_view("】").size();
        line = line.substr(0, from) + "<font color='#FF0000'>" + line.substr(from, to - from) + "</font>" +
               line.substr(to);
    }
    _talkText->setText(line);
}

void Story::touched(TouchEvent& event)
{
    constexpr double kLate = 600; // ms; taps until then were meant for the fight
    event.stop();
    if (const Touch* began = event.touch(this, TouchPhase::Began)) _finger = began->id;
    const Touch* ended = event.touch(this, TouchPhase::Ended);
    // Only lifting the finger that came down last counts as a tap, and clearing _finger makes it
    // count once.
    if (_isWaiting || !ended || ended->id != std::exchange(_finger, Touch::kNoFinger)) return;
    if (Common::battleWin && Clock::now() - _begunAt < kLate) return;
    _typewriter->running() ? finishLine() : nextStep();
}
