#include "battle/Battle.h"

#include "data/Windows.h"

Battle::Battle(int battleType, int npcId, int minMap, int maxMap, int storyUserTaskId, int storyNowStep,
               int targetStreetId, const std::string& roleStr, const std::string& myroleStr)
    : BaseUI("Battle", false), _battleType(battleType)
{
}

void Battle::finallyClear() { notBuilt("Battle::finallyClear"); }
void Battle::clearHero(HeroClip* clip) { notBuilt("Battle::clearHero"); }
void Battle::recoverHpMp(int roleId) { notBuilt("Battle::recoverHpMp"); }
void Battle::chooseTarget(bool left) { notBuilt("Battle::chooseTarget"); }
void Battle::doSkillHandler(HeroClip* actor, int actionType, const std::vector<Weak<HeroClip>>& atks, bool isEffOver)
{
    notBuilt("Battle::doSkillHandler");
}
void Battle::sendreliveOneHero(int payFlag, int askFlag, int roleId) { notBuilt("Battle::sendreliveOneHero"); }
void Battle::useItemHpByPar(int roleId) { notBuilt("Battle::useItemHpByPar"); }
void Battle::changeLeader(int roleId) { notBuilt("Battle::changeLeader"); }
void Battle::changeSp(int change, bool isAddSp) { notBuilt("Battle::changeSp"); }
void Battle::useSp() { notBuilt("Battle::useSp"); }
void Battle::touchSkill(const std::string& route, const Touch* touch) { notBuilt("Battle::touchSkill"); }
void Battle::attackAction(HeroClip* army) { notBuilt("Battle::attackAction"); }
void Battle::skillAction(SkillClip* clip, HeroClip* owner) { notBuilt("Battle::skillAction"); }
void Battle::blackHoleAction(SkillClip* clip, HeroClip* owner) { notBuilt("Battle::blackHoleAction"); }
void Battle::blackHoleAction2(HeroClip* army, int camps, double k) { notBuilt("Battle::blackHoleAction2"); }
void Battle::reSetPos(int camps) { notBuilt("Battle::reSetPos"); }
bool Battle::useMp(HeroClip* army, int action, bool isDecMp)
{
    notBuilt("Battle::useMp");
    return false;
}
void Battle::skillNote(int action) { notBuilt("Battle::skillNote"); }
void Battle::clearArmyHitCount(int id, const std::string& key) { notBuilt("Battle::clearArmyHitCount"); }
void Battle::addNotBreakEffect(int id) { notBuilt("Battle::addNotBreakEffect"); }
void Battle::removeNotBreakEffect(int id) { notBuilt("Battle::removeNotBreakEffect"); }
void Battle::addBigShadow(HeroClip* army) { notBuilt("Battle::addBigShadow"); }
void Battle::removeBlackBg() { notBuilt("Battle::removeBlackBg"); }
void Battle::changeFirendButton(bool isShow, bool isEnabled, int roleId, int pos)
{
    notBuilt("Battle::changeFirendButton");
}
int Battle::isNeedArmy(int role, int pos)
{
    notBuilt("Battle::isNeedArmy");
    return 0;
}
int Battle::isNeedArmySkill(int role, int pos)
{
    notBuilt("Battle::isNeedArmySkill");
    return 0;
}
void Battle::changeParAction(int role, int dist, int action, double scaleX, const Value& row, int pos)
{
    notBuilt("Battle::changeParAction");
}
void Battle::firendSkill() { notBuilt("Battle::firendSkill"); }
Ref<Tween> Battle::showSmallCloseup(const std::string& name, double x1, double y1, double x2, double y2,
                                    std::function<void()> onEnd)
{
    notBuilt("Battle::showSmallCloseup");
    return nullptr;
}
void Battle::startAll() { notBuilt("Battle::startAll"); }
int Battle::getTeamNum()
{
    notBuilt("Battle::getTeamNum");
    return 0;
}
void Battle::removeLister() { notBuilt("Battle::removeLister"); }
void Battle::removeEmeyLister() { notBuilt("Battle::removeEmeyLister"); }
void Battle::setHp(int roleId, int userId, int value) { notBuilt("Battle::setHp"); }
void Battle::setMp(int roleId, int userId, int value) { notBuilt("Battle::setMp"); }
void Battle::setPos(HeroClip* army) { notBuilt("Battle::setPos"); }
void Battle::useHpItem() { notBuilt("Battle::useHpItem"); }
void Battle::changeArrow() { notBuilt("Battle::changeArrow"); }
void Battle::sendPvpAction(HeroClip* army) { notBuilt("Battle::sendPvpAction"); }
