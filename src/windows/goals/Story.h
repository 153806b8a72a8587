#pragma once

#include "childclass/StoryClass.h"
#include "data/Windows.h"
#include "platform/time/Timer.h"

class GameTexture;

/// A dialogue: entries with a portrait, and lines that are typed letter by letter. For a talk the lines are requested
/// from the server; stories of the street and the guide pass their own. The guide has a window of its own, which isn't
/// Common::storyWin.
class Story : public StoryClass
{
public:
    Story(int taskId, int talkType, int npcId, const Value& arr, bool isGoNextStory, bool isHoldWin);

    /// Begins another dialogue in the same window.
    void initDataPub(int taskId, int talkType, int npcId, const Value& arr = {}, bool isGoNextStory = false,
                     bool isHoldWin = true);
    void closeWin() override;
    bool isWaiting() const { return _isWaiting; } ///< for its lines; blocks all touches until they arrive
    bool isOver() const { return _isOver; }       ///< all entries have been shown

    bool _isLoadFinish = false;
    bool _isGoNextStory; ///< the story of the street continues afterwards
    bool _isHoldWin;     ///< the last line stays until the owner closes the window

private:
    void initialize() override;
    void begin(const Value& entries);
    void nextStep();
    void play(const Value& entry);
    void fight();
    void over();
    void helpGuideOn() const;

    void loadPortrait(const std::string& picture);
    void showSpeaker();
    void typeLine();
    void typeNext();
    void finishLine();
    void touched(TouchEvent& event);

    int _taskId, _talkType, _npcId, _userTaskId = 0;
    Value _entries;
    double _begunAt = 0;             ///< when this dialogue began
    int _entry = 0;                  ///< index of the next entry
    std::vector<std::string> _lines; ///< lines of the current entry
    size_t _line = 0;                ///< index of the next line
    bool _isWaiting = false, _isOver = false;
    int _finger = Touch::kNoFinger; ///< the last finger on the screen; others may rest there
    int _talks = 0;                 ///< number of talks so far

    Ref<Timer> _typewriter = make<Timer>(50ms);
    std::vector<std::string> _letters; ///< of the line that is being typed
    std::string _typed;
    bool _isMarked = false; ///< within 【】

    std::map<std::string, Ref<GameTexture>> _portraits; ///< null while one is loading
    std::string _speaker, _speakersName;                ///< of the current entry: portrait and name
};

namespace Common
{
inline Slot<Story> storyWin;
}
/// Closes all other windows. If a dialogue is open, the new one continues in its window.
void openStoryWindow(int taskId, int talkType, int npcId, const Value& arr = {}, bool isGoNextStory = false,
                     bool isHoldWin = false);
