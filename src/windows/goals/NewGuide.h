#pragma once

#include "childclass/NewGuideClass.h"
#include "data/Windows.h"
#include "windows/goals/newguide/Finger.h"
#include "windows/goals/newguide/Lesson.h"
#include "windows/goals/newguide/Tip.h"

class Story;

/// The new-player guide: an overlay that shows the lesson named by `newGuideSortId` and `step` of Common. It shows one
/// row of the table `newguide` at a time, and continues when a window reports that the player has followed it. Each
/// window defines the controls at which the guide can point (kit/GuideRows.h).
/// This class begins, continues and ends lessons. The folder newguide/ has the kinds of lessons, the touches, what is
/// shown, and the script of the first guide.
class NewGuide : public NewGuideClass
{
public:
    using enum newguide::Lesson::State;
    NewGuide(Value onEnd = {}, Value onCompeteFunc = {}, int state = WAITING);
    ~NewGuide() override;

    /// Whether the table has rows for a lesson.
    static bool teaches(int sort);

    // Called by the windows and scenes that the guide explains
    virtual void setPosByControl(int x, int y); ///< sets the place of the finger
    virtual void setPosForce(int x, int y);     ///< the same, and moves the finger there
    virtual void sendNewGuideStep();            ///< saves the progress and shows the next row
    void finish();                              ///< ends the lesson for good: the server is told that it is finished
    static void saveNamed();                    ///< saves that the team has a name, if no guide is open
    void setStep(int step);                     ///< shows the row of a step
    void initData2();                           ///< starts again with the lesson and step in Common
    void awaitTown();                           ///< hides the guide until the town has opened
    void ignoreEcho();                          ///< stays at its row if the server sends back a step that it was told
    /// Called by a window for which a hidden lesson waits. After a login the lesson may be at any of its rows, so it
    /// goes back to the one that waits for `event`.
    void appear(std::string_view event);
    void callAtEnd(Value onEnd); ///< sets what is called at the end of the current lesson
    /// Called when the player closes a window that ends lessons. What is taught there is finished by that.
    void leave(const BaseUI* window);
    void closeWin() override; ///< ends the lesson; the server may begin it again

    // Events of the game (newguide/Script)
    void openBattleWinByNew(int battleId);
    void loadCompleteNew();    ///< a battle of the guide has loaded
    bool checkBattleOverNew(); ///< a battle has ended; true if the guide continues with it
    void report();             ///< the report of a fight was closed
    void newguideMove();
    void getNpc();
    void findRoad();
    void showTalk();
    void playNewMovie();
    void createTeamName();
    void fingerClickTask();
    void changeLeader1();
    void changeLeader2();

    Node* curActivedObj() const { return _target.get(); }
    /// Whether only the guide receives touches.
    bool isLocked() const { return touchable(); }

    int _currStep = 1; ///< step of the row shown last
    int batteleId = 0; ///< id of the guide's next battle
    Ref<Timer> finTaskTimer = make<Timer>(1000ms);

private:
    void initialize() override;

    // When a lesson begins
    void everyFrame();
    void syncLesson();
    void open();
    void changeLesson();
    bool mayBegin() const;
    void begin();
    void beginBattle();
    void closeWindows();
    void restart(int sort, int step);
    void startAgain(int step);

    // Progress
    int next() const { return _row.isRecord() ? _row["NextStep"].toInt() : 1; }
    void save(int step, bool isFirst = false);
    void endSort();

    // What lets a row go on by itself (newguide/Waits)
    void goOnByItself();
    double patience() const;
    bool isEmpty() const;

    // What a row shows (newguide/Show)
    void show(const Value& row);
    void findTarget();
    void showStick();
    void hideOtherSkills();
    void keepUsable();
    void followTarget();
    void showBubble(const Value& row);
    void closeBubble();
    bool hasFinger() const;
    Point fingerPlace() const;
    newguide::Aim aim() const;
    void showTip(const Value& row, const newguide::Aim& aim);
    void placeTip(const newguide::Aim& aim);
    void layUnder(Node* under);
    void liftUnder();
    void prepareTarget();
    void lock();
    void setTouch(bool isTouch = false);
    void freeStick();

    // Touches (newguide/Touches)
    void touched(TouchEvent& event);
    bool skipsLineup(const Touch& press) const;
    void hand(const Touch& touch);
    void driveStick(const Touch& touch);

    // The first guide (newguide/Script)
    void playOpening();
    void endLateBattle();
    void awaitCombo();

    newguide::Lesson _lesson;
    bool _isComplete = false; ///< whether the layout is built

    // The row that is drawn
    Value _row;
    double _shownAt = 0; ///< when the row was shown
    Weak<Node> _target;
    Rect _place;            ///< of the target; empty while it isn't visible
    bool _isPlaced = false; ///< whether finger and tip have found their places beside it
    Point _reported;        ///< where the target's window wants the finger
    newguide::Finger _finger{*this};
    newguide::Tip _tip{*this};
    Ref<Node> _under; ///< a highlight or a dimming below everything else
    Ref<Story> _bubble;
};

namespace Common
{
inline Slot<NewGuide> newGuideWin;
}
/// Opens the guide at the player's current step. If it is open already, moves it above all other windows.
void setNewGuideWindowTop(std::function<void()> onEnd = {}, std::function<void()> onCompeteFunc = {},
                          int state = NewGuide::WAITING);
void openLoginGuide(); ///< continues a lesson that the player left unfinished
