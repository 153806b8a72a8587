#pragma once

#include "kit/MyButton.h"
#include "kit/MyControls.h"
#include "platform/time/Timer.h"

class ArrowClip;
class HeroClip;
class SkillClip;

/// The battle scene, as the rest of the game uses it.
class Battle : public BaseUI
{
public:
    Battle(int battleType, int npcId, int minMap, int maxMap, int storyUserTaskId = 0, int storyNowStep = 0,
           int targetStreetId = 0, const std::string& roleStr = {}, const std::string& myroleStr = {});

    virtual void finallyClear();
    virtual void clearHero(HeroClip* clip);
    virtual void recoverHpMp(int roleId);
    virtual void chooseTarget(bool left);
    virtual void doSkillHandler(HeroClip* actor, int actionType, const std::vector<Weak<HeroClip>>& atks,
                                bool isEffOver);
    virtual void sendreliveOneHero(int payFlag, int askFlag, int roleId);
    virtual void useItemHpByPar(int roleId);
    virtual void changeLeader(int roleId);
    virtual void changeSp(int change, bool isAddSp);
    virtual void useSp();
    virtual void touchSkill(const std::string& route, const Touch* touch);
    virtual void attackAction(HeroClip* army);
    virtual void skillAction(SkillClip* clip, HeroClip* owner);
    virtual void blackHoleAction(SkillClip* clip, HeroClip* owner);
    virtual void blackHoleAction2(HeroClip* army, int camps = 0, double k = 0.5);
    virtual void reSetPos(int camps = 0);
    virtual bool useMp(HeroClip* army, int action, bool isDecMp = false);
    virtual void skillNote(int action);
    virtual void clearArmyHitCount(int id, const std::string& key);
    virtual void addNotBreakEffect(int id);
    virtual void removeNotBreakEffect(int id);
    virtual void addBigShadow(HeroClip* army);
    virtual void removeBlackBg();
    virtual void changeFirendButton(bool isShow, bool isEnabled = true, int roleId = 1, int pos = 0);
    virtual int isNeedArmy(int role, int pos);
    virtual int isNeedArmySkill(int role, int pos);
    virtual void changeParAction(int role, int dist, int action, double scaleX, const Value& row, int pos);
    virtual void firendSkill();
    /// A picture of the effect atlas slides in from one point and out to the other. The caller starts the tween; the
    /// picture has gone when `onEnd` is called.
    virtual Ref<Tween> showSmallCloseup(const std::string& name, double x1, double y1, double x2, double y2,
                                        std::function<void()> onEnd);
    virtual void startAll();
    virtual int getTeamNum();
    virtual void removeLister();
    virtual void removeEmeyLister();
    virtual void setHp(int roleId, int userId, int value);
    virtual void setMp(int roleId, int userId, int value);
    virtual void setPos(HeroClip* army);
    virtual void useHpItem();
    virtual void changeArrow();
    virtual void sendPvpAction(HeroClip* army);

    int _battleType;
    Weak<HeroClip> _myHero; ///< the player's leader
    int itemReviveNum = 0, revivePayMoney = 0;
    int _minMapX = 0, _maxMapX = 0, _lockMapX = 0;
    bool isInBatterCd = false, isOver = false;
    int batterCount = 0;
    Ref<Timer> _showFriendTimer = make<Timer>(3s, 1); ///< hides the button of the partner combo
    Ref<MyButton> skillBt4;
    std::vector<Weak<HeroClip>> batterArmyArr;
    std::vector<Kept<ArrowClip>> _arrowArr;
    Ref<MyImage> _hitFontChar, _hitLineImg;
};
