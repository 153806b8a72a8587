#pragma once

#include "battle/fighters/ArmyList.h"
#include "battle/Phase.h"
#include "battle/report/Result.h"
#include "childclass/BattleClass.h"
#include "data/Windows.h"

#include <set>

class ArrowClip;
class BossHpEffect;
class HeroClip;
class SkillClip;

namespace battle
{
struct Jobs;

/// The leader of the player's team, stored only here. Setting a new one turns the old one into a follower.
struct Leader : Weak<HeroClip> {
    void operator=(HeroClip* army);
};
} // namespace battle

/// A fight: its fighters, its record, and the HUD. The work is done by its jobs (battle/Jobs.h); this class holds what
/// several of them share. Tests override the virtual functions, and initialize() if the fight must not start by itself.
class Battle : public BattleClass
{
public:
    static constexpr const char* HASAIONMYHERO = "hasAiOnMyHero"; ///< the switch in the session store

    Battle();
    ~Battle() override;
    void dataReceive(int code, const Value& body) override;
    Node* getUiButton(const std::string& name) override;
    void guideTouched(const MyButton& button, const Touch& touch) override;
    /// In fights every tap counts, also of players who have kept tapping since before the fight.
    Node* hitTest(Point own) override { return Container::hitTest(own); }

    // The end (battle/phases/Teardown)
    virtual void finallyClear();
    void closeWin() override;
    battle::Result result() const;         ///< only valid after a victory
    std::string getMyHeroIdArrStr() const; ///< "11,12,"

    // Called by the fighters in the frames of their attacks
    virtual void attackAction(HeroClip* army);
    virtual void skillAction(SkillClip* clip, HeroClip* owner);
    virtual bool useMp(HeroClip* army, int action, bool isDecMp);

    // Called by the buttons of the layout
    void automatic() override;
    void firendSkill() override;
    void openDoubleHitWin() override;
    void useHpItem() override;
    void useMpItem() override;

    battle::Leader _myHero;
    Weak<HeroClip> _myPet;  ///< isn't in the lists below
    ArmyList _allArmyArr;   ///< all fighters, the player's side first
    ArmyList _myArmyArr;    ///< the player's side
    ArmyList _enemyArmyArr; ///< the enemies
    std::vector<ForwardRef<ArrowClip>> _arrowArr;
    Ref<MyImage> _hitFontChar, _hitLineImg; ///< of the combo counter

    int _minMapX = 0, _maxMapX = 0;      ///< limits of the camera
    int _lockMapX = 0;                   ///< fixes the camera there; 0 = it follows the leader
    int _minRoleX = 0, _maxRoleX = 2000; ///< limits for the fighters in this wave

    // Revives that the record allows
    int itemReviveNum = 0, revivePayMoney = 0;
    int reliveSort = -1; ///< 1: the next list of revived heroes contains the whole team

    // The state of the fight. HeroClip::mayAct() tells whether a certain fighter may act.
    battle::Phase _phase = battle::Phase::Loading;
    std::set<battle::Hold> _holds;
    /// Whether the fight teaches something: it belongs to a lesson, or new skills are explained in it.
    bool isTutorial() const;
    bool isAllowAction() const; ///< false during the run-in, the countdown and the K.O. sign
    /// The fight, or a bout of a duel, is decided: neither the AI nor the player moves anybody.
    bool isBattleOver() const;
    bool isPause() const { return _holds.contains(battle::Hold::Lesson); }
    bool isStop() const; ///< the whole fight is frozen (battle/phases/Pauses)
    bool isOn() const { return isAllowAction() && !isStop() && !isBattleOver(); }
    bool isSteered(const HeroClip& army) const;     ///< by the player, not by the AI
    bool isUserControl(const HeroClip& army) const; ///< steered by the player or moved by a lesson, not by the AI
    /// The leader; null while something covers the fight or he walks by himself. Auto-battle isn't checked.
    HeroClip* steerableLeader() const;

    bool isOwnSide(int camps) const { return camps == _battleInfo["UserCamps"].toInt(); }
    /// The enemies of a side.
    const ArmyList& foesOf(int camps) const { return isOwnSide(camps) ? _enemyArmyArr : _myArmyArr; }
    /// Whether the guild's heroes fight instead of the player's own.
    bool isGuildTeam() const;
    int wave() const { return _battleInfo["NowRound"].toInt() + 1; } ///< the current one, counted from 1
    int waves() const { return _battleInfo["MaxRound"].toInt() + 1; }
    bool hasNextRound() const { return wave() < waves(); }
    void startLoop();
    void stopLoop();
    /// Starts again after everything was decided: on another floor, stage or bout, or after a revive. Every job that
    /// keeps state must reset it here.
    void reopen();

    const std::unique_ptr<battle::Jobs> jobs;

    Value _battleInfo; ///< the battle record
    bool isHaveBoss = false;
    Value _myDeadArmy = Value::list(); ///< {id, RoleId} of the player's dead heroes

    // The wave
    int _goArea = 0; ///< distance to the next area; negative = to the left
    int _dir = 1;    ///< direction of the stage: 1 = to the right, -1 = to the left

    // The combo
    int _nowHitNum = 0, _maxHitNum = 0;

    std::string _guildStr;   ///< result of a guild challenge
    Ref<MyImage> _roleLight; ///< light on the ground under the fighter whom the camera follows
    Ref<BossHpEffect> _townHp;

private:
    bool hasBegun() const { return bool(_roleLight); } ///< false until the effects that every fight uses are loaded
    void initialize() override;
    void handle(Event& event) override;
    void initData();
    void enterFrame(Event& event);

    const bool _isInGuild; ///< whether the player was in a guild when the fight began
};

namespace Common
{
inline Slot<Battle> battleWin;
}
