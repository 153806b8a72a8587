#pragma once

#include "childclass/RaidClass.h"
#include "data/Windows.h"

/// The four daily dungeons: the gold run, the trials of the heroes, experience, and materials.
class Raid : public RaidClass
{
public:
    /// `chooseRaid`: the dungeon at which a finger points, counted from the left, from 0; -1 = none.
    explicit Raid(int chooseRaid) : _chooseRaid(chooseRaid) {}
    void dataReceive(int code, const Value& body) override;
    void closeWin() override;

    void hideMinBox() override;
    void backToRaidRoom() override;
    void refreshRaidTime1() override;
    void refreshRaidTime3() override;
    void refreshRaidTime4() override;
    void buyRoleRaid() override;

    void gotoRaid1() override;
    void buyPropsBt() override;
    void closeBuyPropsBox() override;
    void buyProps(int number) override;

    void gotoRaid3(int hard) override;
    void gotoRaid4(int hard) override;
    /// Starts the fight with the chosen team: the ids of hired heroes and of the player's own. If nobody is hired,
    /// `classes` become the line-up when the fight begins.
    void employGoToRaid(const std::string& roleStr, const std::string& myRoleStr, std::vector<int> classes = {});

    void gotoRaid2(int hard) override;
    void raidFrontRole() override;
    void raidNextRole() override;

private:
    /// The controls of one dungeon.
    struct Panel {
        MyImage* entry;
        Container* box;
        Label *info, *attempts, *vipTime;
        MyImage* vipIcon;
        MyButton* refresh;
    };

    void initialize() override;
    void listed(const Value& dungeons);
    void pointAt(int place);
    void open(int dungeon);
    void told(int dungeon, const Value& reply);
    void merge(int dungeon, const Value& reply);
    void show(int dungeon);
    void showAttempts(int dungeon);
    int left(int dungeon) const;
    void buyAttempts(int dungeon);
    void buyRuns(int dungeon);
    void buyTrials(int role, bool asksPrice);
    void bought(int dungeon, const Value& counts);

    // Starting a fight (Starts.cpp)
    bool hasAttempts(int dungeon) const; ///< if not, tells the player
    bool isUsedUp(int dungeon) const;    ///< if not, tells the player
    bool mayEnter(int dungeon, int hard);
    bool isLocked(int dungeon, int hard) const;
    bool isTooWeak(int dungeon, int hard) const;
    int needPower(int dungeon, int hard) const;
    MyButton* room(int dungeon, int hard) const;
    void showRooms(int dungeon);
    void showRequirement(int dungeon, int hard); ///< the power needed; 0 = the attempts instead
    void begin(int dungeon, int hard);
    void started(int dungeon, const Value& battleId, const std::vector<int>& classes);

    // The trials (Trials.cpp)
    void startTrials();
    void scrolled();
    void turnTo(int role);
    void askTrial();
    void showTrial();
    void showTitle(bool isShown);
    void trialStarted(int place);

    const int _chooseRaid;
    std::vector<Panel> _panels;
    bool _isListed = false;
    Value _raids = Value::list({Value(), Value(), Value(), Value()}); ///< the server's records of open dungeons
    int _now = -1;                                                    ///< the dungeon opened last; -1 = none
    int _renewed = -1;                                                ///< the one whose attempts are renewed, or -1
    int _hard = 0;                                                    ///< the chosen difficulty, until the fight begins
    int _role = 1;                                                    ///< the hero class whose trial is shown
    bool _isFingerDown = false, _isTurning = false;
    Ref<Image> _tips[2]; ///< marks the next room if the player is too weak for it
    Weak<Node> _finger;
};

namespace Common
{
inline Slot<Raid> raidWin;
}
void openRaidWindow(int chooseRaid = -1);
