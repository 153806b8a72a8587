#include "battle/view/Camera.h"

#include "battle/Battle.h"
#include "battle/view/Scroll.h"
#include "data/Common.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"

namespace battle
{

/// If the player steers the leader, the camera shows his target; with a mage only while he aims.
static HeroClip* followed(const Battle& battle, HeroClip* army)
{
    bool walksAlone = army->isOwn() && army->_roleId == HeroClass::Mage && army->_actionType != ActionType::Wait2;
    HeroClip* target = army->_target.get();
    return target && battle.isSteered(*army) && !walksAlone ? target : army;
}

double Camera::mapMove(HeroClip* army, double seconds, bool lockTarget)
{
    HeroClip* shown = lockTarget ? followed(_battle, army) : army;
    double goal = _battle._lockMapX ? _battle._lockMapX : scrollTo(shown->foot().x);
    goal = scrollInside(goal, _battle._minMapX, _battle._maxMapX);
    double offset = scrollStep(Common::gpuStage->roleRender->x(), goal, seconds);
    if (_battle.isBattleOver()) return offset;

    Common::gpuStage->mainRender->setMapRoleX(offset);
    _shown = shown;
    _battle._roleLight->setVisible(true);
    light();
    uncover(*army);
    return offset;
}

/// Makes the skill buttons transparent where they cover the leader or the last enemy, as happens at the end of a
/// street.
void Camera::uncover(const HeroClip& army)
{
    constexpr double kBody = 30, kClear = 0.4;
    const HeroClip* last = nullptr;
    int foes = 0;
    for (const HeroClip* foe : _battle._enemyArmyArr)
        if (!foe->_isDead) last = foe, ++foes;
    for (int i = 1; i <= 5; ++i) {
        MyButton& button = *_battle.skillBt(i);
        double x = button.x() + button.offset().x - Common::gpuStage->roleRender->x();
        auto covers = [&](const HeroClip& one) { return std::abs(x - one.foot().x) < button.width() / 2 + kBody; };
        bool isCovering = covers(army) || (foes == 1 && covers(*last));
        button.setAlpha(isCovering && !_battle.isPause() ? kClear : 1); // a lesson may point at it
    }
}

void Camera::light()
{
    constexpr int kAboveGround = 14;
    Image& light = *_battle._roleLight;
    if (_shown) light.move(_shown->foot().x - int(light.width()) / 2, Common::BaseMapY - kAboveGround);
}

} // namespace battle
