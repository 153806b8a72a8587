#pragma once

#include "childclass/StoryClass.h"
#include "data/Windows.h"
#include "platform/time/Timer.h"

class GameTexture;

/// A dialogue: entries with a portrait and lines that are typed out. A talk asks the server for its lines; stories of
/// the street and the guide bring theirs. The guide has a window of its own, outside the slot.
class Story : public StoryClass
{
public:
    Story(int taskId, int talkType, int npcId, const Value& arr, bool isGoNextStory, bool isHoldWin);

    /// Begins another one in the same window.
    void initDataPub(int taskId, int talkType, int npcId, const Value& arr = {}, bool isGoNextStory = false,
                     bool isHoldWin = true);
    void closeWin() override;
    bool isWaiting() const { return _isWaiting; } ///< for its lines; takes all touches meanwhile
    bool isOver() const { return _isOver; }       ///< nothing is left to say

    bool _isLoadFinish = false;
    bool _isGoNextStory; ///< the street goes on by itself afterwards
    bool _isHoldWin;     ///< stays on its last line

private:
    void initialize() override;
    void begin(const Value& entries);
    void nextStep();
    void play(const Value& entry);
    void fight();
    void over();
    void helpGuideOn() const;

    void showPortrait(const std::string& name);
    void typeLine();
    void typeNext();
    void finishLine();
    void touched(TouchEvent& event);

    int _taskId, _talkType, _npcId, _userTaskId = 0;
    Value _entries;
    double _begunAt = 0;             ///< this talk
    int _entry = 0;                  ///< the next one, from 0
    std::vector<std::string> _lines; ///< of the present entry
    size_t _line = 0;                ///< the next one
    bool _isWaiting = false, _isOver = false;
    int _finger = Touch::kNobody; ///< that came last: another one may rest on the screen
    int _talks = 0;               ///< that have begun

    Ref<Timer> _typewriter = make<Timer>(50ms);
    std::vector<std::string> _letters; ///< of the line that is being typed
    std::string _typed;
    bool _isMarked = false; ///< within 【】

    std::map<std::string, Ref<GameTexture>> _portraits;
    std::string _portrait;
};

namespace Common
{
inline Slot<Story> storyWin;
}
/// All other windows close; a talk that stands open goes on with it.
void openStoryWindow(int taskId, int talkType, int npcId, const Value& arr = {}, bool isGoNextStory = false,
                     bool isHoldWin = false);
