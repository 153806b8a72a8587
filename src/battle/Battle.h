#pragma once

#include "battle/ArmyList.h"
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

/// Who leads the player's team. It is said here and nowhere else: whoever led before follows from then on.
struct Leader : Weak<HeroClip> {
    void operator=(HeroClip* army);
};
} // namespace battle

/// A fight: its fighters, its record, and the HUD over them. What it does stands in its jobs (battle/Jobs.h); here is
/// what several of them share. Test doubles override what is virtual, and initialize() for a fight that doesn't begin
/// by itself.
class Battle : public BattleClass
{
public:
    static constexpr const char* HASAIONMYHERO = "hasAiOnMyHero"; ///< the switch in the session store

    Battle();
    ~Battle() override;
    void dataReceive(int code, const Value& body) override;
    Node* getUiButton(const std::string& name) override;
    /// Whoever strikes on means it, also from before the fight has come.
    Node* hitTest(Point own) override { return Container::hitTest(own); }

    // The end (battle/Teardown)
    virtual void finallyClear();
    void closeWin() override;
    battle::Result result() const;         ///< of a victory
    std::string getMyHeroIdArrStr() const; ///< "11,12,"

    // The leader and his team (battle/Casting, Control, Partners, Potions)
    virtual void chooseTarget(bool left);
    virtual bool useMp(HeroClip* army, int action, bool isDecMp = false);
    virtual void changeLeader(int roleId);
    virtual void useItemHpByPar(int roleId);
    virtual void changeArrow();

    // The guide's hold
    void removeLister() { _holds.insert(battle::Hold::Lesson); }
    void addLister() { _holds.erase(battle::Hold::Lesson); }

    // Blows (battle/Hits, Projectiles, Marks)
    virtual void attackAction(HeroClip* army);
    virtual void skillAction(SkillClip* clip, HeroClip* owner);
    virtual void clearArmyHitCount(int id, const std::string& key);
    virtual void addNotBreakEffect(int id);
    virtual void removeNotBreakEffect(int id);

    // The guide
    void guideTouched(const MyButton& button, const Touch& touch) override;

    // Revives
    virtual void sendreliveOneHero(int payFlag, int askFlag, int roleId);

    // Duels
    virtual void setHp(int roleId, int userId, int value);
    virtual void setMp(int roleId, int userId, int value);
    virtual void changeSp();

    // What the buttons do
    void automatic() override;
    void firendSkill() override;
    void openDoubleHitWin() override;
    void useHpItem() override;
    void useMpItem() override;

    battle::Leader _myHero;
    Weak<HeroClip> _myPet;  ///< stands in no list
    ArmyList _allArmyArr;   ///< the player's side first
    ArmyList _myArmyArr;    ///< the player's side
    ArmyList _enemyArmyArr; ///< the other one
    std::vector<Kept<ArrowClip>> _arrowArr;
    Ref<MyImage> _hitFontChar, _hitLineImg; ///< of the combo counter

    int _minMapX = 0, _maxMapX = 0;      ///< how far the camera goes
    int _lockMapX = 0;                   ///< holds it there; 0: it follows
    int _minRoleX = 0, _maxRoleX = 2000; ///< how far the fighters of this wave go

    // Revives, as the record allows them
    int itemReviveNum = 0, revivePayMoney = 0;
    int reliveSort = -1; ///< 1: the next list of revived heroes is the whole team

    // How far it is, and who may act; HeroClip::mayAct() tells it of one fighter.
    battle::Phase _phase = battle::Phase::Loading;
    std::set<battle::Hold> _holds;
    bool isAllowAction() const; ///< the countdown is over, and no K.O. shows
    bool isBattleOver() const;  ///< nobody thinks or is steered: the fight is decided, or one bout of a duel
    bool isPause() const { return _holds.contains(battle::Hold::Lesson); }
    bool isStop() const { return _holds.contains(battle::Hold::Combo); }
    bool isOn() const { return isAllowAction() && !isStop() && !isBattleOver(); }
    bool isSteered(const HeroClip& army) const;     ///< by the player's hands, not by the AI
    bool isUserControl(const HeroClip& army) const; ///< steered, or moved by a lesson: not by the AI
    /// The leader, if keys and fingers reach him: no picture covers him, and he goes nowhere by himself.
    HeroClip* leaderAtHand() const;

    bool isOwnSide(int camps) const { return camps == _battleInfo["UserCamps"].toInt(); }
    /// Whom a camp fights.
    const ArmyList& foesOf(int camps) const { return isOwnSide(camps) ? _enemyArmyArr : _myArmyArr; }
    /// The guild lends its heroes for some fights.
    bool isGuildTeam() const;
    bool hasNextRound() const { return _battleInfo["NowRound"].toInt() <= _battleInfo["MaxRound"].toInt(); }
    void startLoop();
    void stopLoop();
    /// What was decided is open again: another floor, stage or bout, or the team has risen. Every job that keeps
    /// something of what was forgets it here.
    void reopen();

    const std::unique_ptr<battle::Jobs> jobs;

    Value _battleInfo; ///< the record; its rounds count from 1 here
    bool isHaveBoss = false;
    Value _myDeadArmy = Value::list(); ///< {id, RoleId} of the player's dead heroes

    // The wave
    int _goArea = 0; ///< how far the next area lies, below 0 to the left
    int _dir = 1;    ///< of a stage: 1 rightward, -1 leftward

    // The combo
    int _nowHitNum = 0, _maxHitNum = 0;

    bool _isMyTownLive = false; ///< it still stood when the exp raid was decided
    std::string _guildStr;      ///< the guild challenge's result
    Ref<MyImage> _roleLight;    ///< on the ground under whom the camera follows
    Ref<BossHpEffect> _townHp;

private:
    void initialize() override;
    void handle(Event& event) override;
    void initData();
    void enterFrame(Event& event);
};

namespace Common
{
inline Slot<Battle> battleWin;
}
