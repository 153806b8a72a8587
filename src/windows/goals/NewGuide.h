#pragma once

#include "childclass/NewGuideClass.h"
#include "data/Windows.h"
#include "windows/goals/newguide/Finger.h"
#include "windows/goals/newguide/Lesson.h"
#include "windows/goals/newguide/Tip.h"

class Story;

/// The new-player guide: an overlay that draws the lesson which `newGuideSortId` and `step` of Common name, one row of
/// the table `newguide` at a time, and goes on when the windows report that it was followed. Which controls it can
/// point at, their windows tell (kit/GuideRows.h).
/// How lessons begin, go on and end stands here; newguide/ has the sorts, the touches, what is shown, and the script of
/// the first guide.
class NewGuide : public NewGuideClass
{
public:
    using enum newguide::Lesson::State;
    NewGuide(Value onEnd = {}, Value onCompeteFunc = {}, int state = WAITING);
    ~NewGuide() override;

    /// Whether there are rows for it.
    static bool teaches(int sort);

    // For whoever shows what the guide teaches
    virtual void setPosByControl(int x, int y); ///< where the finger belongs
    virtual void setPosForce(int x, int y);     ///< moves it at once
    virtual void sendNewGuideStep();            ///< saves, and shows the next row
    void saveEnd();                             ///< as if it had been followed to its end
    static void saveNamed();                    ///< the team has its name, and no guide stands open
    void setStep(int step);                     ///< shows that row
    void initData2(int step, int sortId);       ///< begins anew with the sort and step of Common
    void hold(bool isHeld);                     ///< unseen and waiting, while something flies over the screen
    void awaitTown();                           ///< unseen until the town that opens stands
    void callAtEnd(Value onEnd);                ///< of the lesson that is named now
    void closeWin() override;

    // What happens in the game (newguide/Script)
    void openBattleWinByNew(int battleId);
    void loadCompleteNew();    ///< a guided battle has loaded
    bool checkBattleOverNew(); ///< true: the guide goes on with the battle that has ended
    void report();             ///< a fight's report has closed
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
    /// The screen takes touches only for the guide.
    bool isLocked() const { return touchable(); }

    int _currStep = 1; ///< the row shown last
    int batteleId = 0; ///< of the guided battle to come
    Ref<Timer> finTaskTimer = make<Timer>(1000ms);

private:
    void initialize() override;

    // When a lesson begins
    void everyFrame();
    void follow();
    void open();
    void drop();
    bool isLost() const;
    bool mayBegin() const;
    void begin();
    void beginBattle();
    void restart(int sort, int step);

    // Progress
    int next() const { return _row.isRecord() ? _row["NextStep"].toInt() : 1; }
    void save(int step, bool isFirst = false);
    void endSort();

    // What a row shows (newguide/Show)
    void show(const Value& row);
    void followTarget();
    void showBubble(const Value& row);
    void closeBubble();
    bool hasFinger() const;
    Point fingerPlace() const;
    newguide::Aim aim() const;
    void showTip(const Value& row, const newguide::Aim& aim);
    void findPlaces(const newguide::Aim& aim);
    void placeTip(const newguide::Aim& aim);
    void dimAllElse();
    void layUnder(Node* under);
    void liftUnder();
    void prepareTarget();
    void lock();
    void setTouch(bool isTouch = false);
    void freeStick();

    // Touches (newguide/Touches)
    void touched(TouchEvent& event);
    void hand(const Touch& touch);
    void driveStick(const Touch& touch);

    // The first guide (newguide/Script)
    void playOpening();
    void endLateBattle();
    void awaitCombo();

    newguide::Lesson _lesson;
    bool _isComplete = false; ///< the layout is built

    // The row that is drawn
    Value _row;
    double _shownAt = 0; ///< when it came
    Weak<Node> _target;
    Rect _place;            ///< of the target; nothing while it isn't seen
    bool _isPlaced = false; ///< hand and note have their places beside it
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
/// Opens the guide where the player stands in it, or lays it over everything that has opened since.
void setNewGuideWindowTop(std::function<void()> onEnd = {}, std::function<void()> onCompeteFunc = {},
                          int state = NewGuide::WAITING);
void openLoginGuide(); ///< if the player left in the middle of one
