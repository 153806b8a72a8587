/*
 * Puts one shadow under each visible actor whenever the clock advances. The images are a pool
 * filled from the front: they belong to no actor, and those left over are hidden.
 */
#include "stage/Shadows.h"

#include "city/Kinds.h"
#include "data/Game.h"
#include "kit/assets/SharedAtlases.h"
#include "platform/display/Image.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/Lanes.h"

constexpr double kGround = 390, kHigh = 260;

void Shadows::advance(double)
{
    setVisible(_actors->visible());
    // Without actors it still has to go on while there are images, to hide them.
    if (!_actors->count() && !count()) return;
    Ref<Texture> picture = Common::gpuStage && Common::gpuStage->mainRender ? commonPicture("footShadow") : nullptr;
    if (!picture) return;
    int used = 0;
    for (int i = 0; i < _actors->count(); ++i) {
        Node* child = _actors->childAt(i);
        if (!child->visible()) continue;
        auto* hero = dynamic_cast<Hero*>(child);
        auto* clip = hero ? hero->_hero.get() : dynamic_cast<HeroClip*>(child);
        if (!clip || (hero && hero->_resSortId == ResSort::Road)) continue;
        Point foot = clip->foot();
        // In a Hero the clip's foot is relative to the Hero, so his position is added.
        if (hero) foot = {foot.x + hero->x(), foot.y + hero->y()};
        bool stands = (hero && !hero->_isPet && !clip->_isJumping) || clip->_isLooker || foot.y > kGround - 15;
        // A foot at y 260 in the air is 130 px above the ground, so near is 0.5, the width 0.8 and
        // the alpha 0.4. Whoever stands has near 1.
        double ground = stands ? foot.y : kGround, near = 1 - std::min(1.0, (ground - foot.y) / kHigh);
        if (used == count()) {
            auto image = make<Image>(picture);
            image->setPivot(picture->width() / 2, picture->height() / 2);
            add(image);
        }
        Node* shadow = childAt(used++);
        shadow->setVisible(true);
        Point lane = Lanes::shift(*child);
        shadow->move(foot.x + lane.x, ground - 1 + lane.y);
        shadow->setScaleX(0.6 + 0.4 * near);
        shadow->setAlpha(0.8 * near * child->alpha());
    }
    for (int i = used; i < count(); ++i) childAt(i)->setVisible(false);
}
