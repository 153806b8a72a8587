#pragma once

#include "battle/ArmyList.h"
#include "battle/report/Result.h"
#include "battle/Wave.h"
#include "childclass/BattleClass.h"
#include "data/Windows.h"
#include "platform/time/Timer.h"

class ArrowClip;
class BattleFun;
class BossHpEffect;
class HeroClip;
class SkillClip;

namespace battle
{
class Armies;
class AutoBattle;
class Bars;
class BuffOrbs;
class Camera;
class Casting;
class Clocks;
class Combo;
class Control;
class Deaths;
class Duel;
class Hits;
class Lessons;
class Loading;
class Marks;
class Mind;
class Partners;
class Pauses;
class Potions;
class Projectiles;
class Protocol;
class PvpPanel;
class RaidCounters;
class Revive;
class Rounds;
class Signs;
class Spawning;
class Teardown;
} // namespace battle

/// A fight: its fighters, its record, and the HUD over them. Its jobs stand in src/battle, each with a reference to
/// this object, which keeps what several of them write. Test doubles override what is virtual, and initialize() for a
/// fight that doesn't begin by itself.
class Battle : public BattleClass
{
public:
    static constexpr const char* HASAIONMYHERO = "hasAiOnMyHero"; ///< the switch in the session store

    Battle();
    ~Battle() override;
    void dataReceive(int code, const Value& body) override;
    Node* getUiButton(const std::string& name) override;

    // The end (battle/Teardown)
    void readyCloseWin();
    virtual void finallyClear();
    void closeWin() override;
    void clearHero(HeroClip* clip);
    battle::Result result() const;         ///< of a victory
    std::string getMyHeroIdArrStr() const; ///< "11,12,"

    // The leader and his team (battle/Casting, Control, Partners, Potions)
    virtual void chooseTarget(bool left);
    virtual bool useMp(HeroClip* army, int action, bool isDecMp = false);
    void skillNote(int action);
    void doSkillHandler(HeroClip* actor, int actionType, const std::vector<Weak<HeroClip>>& atks, bool isEffOver);
    void recoverHpMp(int roleId);
    virtual void changeLeader(int roleId);
    virtual void useItemHpByPar(int roleId);
    virtual void changeArrow();

    // Blows (battle/Hits, Projectiles, Marks)
    virtual void attackAction(HeroClip* army);
    virtual void skillAction(SkillClip* clip, HeroClip* owner);
    void blackHoleAction(SkillClip* clip, HeroClip* owner);
    void blackHoleAction2(HeroClip* army, int camps = 0, double k = 0.5);
    void reSetPos(int camps = 0);
    virtual void clearArmyHitCount(int id, const std::string& key);
    virtual void addNotBreakEffect(int id);
    virtual void removeNotBreakEffect(int id);
    void addBigShadow(HeroClip* army);

    // Holding the fight
    void removeLister();
    void addLister();
    void removeEmeyLister();
    void addEmeyLister();
    void startAll();

    // The combo of partners
    virtual void changeFirendButton(bool isShow, bool isEnabled = true, int roleId = 1, int pos = 0);
    virtual int isNeedArmy(int role, int pos);
    virtual int isNeedArmySkill(int role, int pos);
    virtual void changeParAction(int role, int dist, int action, double scaleX, const Value& row, int pos);
    virtual int getTeamNum();
    void partnerMoveEnded(HeroClip* partner);
    void removeBlackBg();
    /// A picture of the effect atlas slides in from one point and out to the other. The caller starts the tween; the
    /// picture has gone when `onEnd` is called.
    Ref<Tween> showSmallCloseup(const std::string& name, double x1, double y1, double x2, double y2,
                                std::function<void()> onEnd);
    void showComboEffect(const std::string& name, double x, double y);

    // The guide
    void guideTouched(const MyButton& button, const Touch& touch) override;
    void jumpMapNew(const Touch* touch);
    void newguideMove();
    void moveFinish(); ///< the leader's way by himself has ended
    void newguideMoveFin();
    void removeNpc();
    void myHeroMoveTo(int x); ///< before skills are shown that the team has learned
    void taskAction();

    // Revives
    virtual void sendreliveOneHero(int payFlag, int askFlag, int roleId);
    void reliveHero(const Value& armies);
    void onlyReliveHero(int status);

    // Duels
    void setPlayerName(const std::string& name);
    void addArenaRoleNpc(const Value& armies);
    void initPvpBox();
    void runAction(double seconds);
    void arenaAction();
    void myHeroMoveFin();
    void nextArenaRoundTime();
    void showKO(int camps);
    void startTimer();
    void changeDead(int roleId, int userId);
    virtual void setHp(int roleId, int userId, int value);
    virtual void setMp(int roleId, int userId, int value);
    virtual void changeSp(int change, bool isAddSp);
    void useSp();
    virtual void setPos(HeroClip* army);

    // Raids
    void initRaidRound();
    void initRaidExp(int num = 0);
    void nextOrb();
    void clearOrbs();
    void initGuild3();
    void sendGuild3NextRound();
    void sendGuild3NextHard(int nowHard, int maxHard);

    // What the buttons do
    void automatic() override;
    void firendSkill() override;
    void openDoubleHitWin() override;
    void useHpItem() override;
    void useMpItem() override;

    using BattleClass::_firendSkillBt;
    using BattleClass::skillBt;
    using BattleClass::tipMovie;

    Weak<HeroClip> _myHero; ///< the player's leader
    Weak<HeroClip> _myPet;  ///< stands in no list
    ArmyList _allArmyArr;   ///< the player's side first
    ArmyList _myArmyArr;    ///< the player's side
    ArmyList _enemyArmyArr; ///< the other one
    std::vector<Kept<ArrowClip>> _arrowArr;
    Ref<MyImage> _hitFontChar, _hitLineImg; ///< of the combo counter

    int _minMapX = 0, _maxMapX = 0;      ///< how far the camera goes
    int _lockMapX = 0;                   ///< holds it there; 0: it follows
    int _minRoleX = 0, _maxRoleX = 2000; ///< how far the fighters of this wave go

    // The combo of partners
    bool isInBatterCd = false;
    int batterCount = 0;
    std::vector<Weak<HeroClip>> batterArmyArr;
    Ref<Timer> _showFriendTimer = make<Timer>(3s, 1); ///< hides its button

    // Revives, as the record allows them
    int itemReviveNum = 0, revivePayMoney = 0;
    int reliveSort = -1; ///< what the next list of revived heroes answers: -1 nothing, 0 one hero, 1 the team

    /// Nobody thinks or is steered: the fight is decided, or one bout of a duel.
    bool isHeld() const;
    bool isBetweenBouts() const; ///< of a duel

private:
    friend class ::BattleFun;
    friend class battle::Armies;
    friend class battle::AutoBattle;
    friend class battle::Bars;
    friend class battle::BuffOrbs;
    friend class battle::Camera;
    friend class battle::Casting;
    friend class battle::Clocks;
    friend class battle::Combo;
    friend class battle::Control;
    friend class battle::Deaths;
    friend class battle::Duel;
    friend class battle::Hits;
    friend class battle::Lessons;
    friend class battle::Loading;
    friend class battle::Marks;
    friend class battle::Mind;
    friend class battle::Partners;
    friend class battle::Pauses;
    friend class battle::Potions;
    friend class battle::Projectiles;
    friend class battle::Protocol;
    friend class battle::PvpPanel;
    friend class battle::RaidCounters;
    friend class battle::Revive;
    friend class battle::Rounds;
    friend class battle::Signs;
    friend class battle::Spawning;
    friend class battle::Teardown;

    void initialize() override;
    void handle(Event& event) override;
    void initData();
    void startLoop();
    void stopLoop();
    void enterFrame(Event& event);
    bool isOwnSide(int camps) const { return camps == _battleInfo["UserCamps"].toInt(); }
    /// Whom a camp fights.
    const ArmyList& foesOf(int camps) const { return isOwnSide(camps) ? _enemyArmyArr : _myArmyArr; }
    /// The guild lends its heroes for some fights.
    bool isGuildTeam() const;
    bool hasNextRound() const { return _battleInfo["NowRound"].toInt() <= _battleInfo["MaxRound"].toInt(); }

    const std::unique_ptr<battle::Armies> _armies;
    const std::unique_ptr<battle::AutoBattle> _autoBattle;
    const std::unique_ptr<battle::Bars> _bars;
    const std::unique_ptr<battle::BuffOrbs> _orbs;
    const std::unique_ptr<battle::Camera> _camera;
    const std::unique_ptr<battle::Casting> _casting;
    const std::unique_ptr<battle::Clocks> _clocks;
    const std::unique_ptr<battle::Combo> _combo;
    const std::unique_ptr<battle::Control> _control;
    const std::unique_ptr<battle::Deaths> _deaths;
    const std::unique_ptr<battle::Duel> _duel;
    const std::unique_ptr<battle::Hits> _hits;
    const std::unique_ptr<battle::Lessons> _lessons;
    const std::unique_ptr<battle::Loading> _loading;
    const std::unique_ptr<battle::Marks> _marks;
    const std::unique_ptr<battle::Mind> _mind;
    const std::unique_ptr<battle::Partners> _partners;
    const std::unique_ptr<battle::Pauses> _pauses;
    const std::unique_ptr<battle::Potions> _potions;
    const std::unique_ptr<battle::Projectiles> _projectiles;
    const std::unique_ptr<battle::Protocol> _protocol;
    const std::unique_ptr<battle::PvpPanel> _pvp;
    const std::unique_ptr<battle::RaidCounters> _raid;
    const std::unique_ptr<battle::Revive> _revive;
    const std::unique_ptr<battle::Rounds> _rounds;
    const std::unique_ptr<battle::Signs> _signs;
    const std::unique_ptr<battle::Spawning> _spawning;
    const std::unique_ptr<battle::Teardown> _teardown;

    Value _battleInfo; ///< the record; its rounds count from 1 here
    bool isHaveBoss = false;
    Value _myDeadArmy = Value::list(); ///< {id, RoleId} of the player's dead heroes

    // The wave
    battle::Wave _wave = battle::Wave::Loading;
    int _goArea = 0; ///< how far the next area lies, below 0 to the left
    int _dir = 1;    ///< of a stage: 1 rightward, -1 leftward

    // The combo
    int _nowHitNum = 0, _maxHitNum = 0;

    // Holds
    bool _isPause = false;           ///< the guide's: fighters step, the fight does not
    bool __isOpenOtherAction = true; ///< the guide's: the others act
    bool _isMyTownLive = false;      ///< it still stood when the exp raid was decided
    std::string _guildStr;           ///< the guild challenge's result
    Ref<MyImage> _roleLight;         ///< on the ground under whom the camera follows
    Ref<BossHpEffect> _townHp;
};

namespace Common
{
inline Slot<Battle> battleWin;
}
