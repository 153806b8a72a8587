/*
 * Keeps a list of pictures, each tied to a fighter's id and a kind. put() chooses the layer,
 * stores the entry and places the picture; follow() moves a fighter's pictures to where placeOf()
 * wants them. The ways of removing differ only in the condition they give to removeIf(), which
 * also takes clips off the game clock.
 */
#include "battle/view/Marks.h"

#include "battle/Battle.h"
#include "battle/view/PaBodyEffect.h"
#include "data/Game.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"

namespace battle
{

static Point placeOf(Mark kind, const HeroClip& army)
{
    double x = army._centerX(), y = army._centerY();
    switch (kind) {
    case Mark::Icon:
        // The small map is a scaled copy of the street: x 800 gives 95, while x 24 would give -2
        // and is held at 0.
        return {std::max(x / 8 - 5, 0.0), army.foot().y / 17 - 10};
    case Mark::Aura:
        return {x, y - 30};
    case Mark::Stars:
        return {x, army.y() - 30};
    case Mark::Ice:
        // Ice, like Quake and Rage, takes its height from the ground, so it doesn't rise with the
        // fighter.
        return {x, Common::BaseMapY};
    case Mark::Shield:
        return {x, y - 20};
    case Mark::Quake:
        return {x, Common::BaseMapY - 50};
    case Mark::Chain:
        return {x, y};
    case Mark::Rage:
        return {x, Common::BaseMapY};
    }
    return {};
}

bool Marks::has(const HeroClip* army, Mark kind) const
{
    return std::ranges::any_of(_marks, [&](const Entry& e) { return e.armyId == army->_id && e.kind == kind; });
}

void Marks::put(HeroClip* army, Mark kind, Node* picture)
{
    if (has(army, kind)) return;
    RoleRender& layers = *Common::gpuStage->roleRender;
    // These kinds lie in the layer for effects above the fighters; the others, except the icon,
    // share the fighters' layer.
    bool isOver = kind == Mark::Ice || kind == Mark::Shield || kind == Mark::Quake;
    Ref<Container> layer = isOver ? layers._effUpRoleSprire : layers._roleSprite;
    if (kind == Mark::Icon) layer = _battle._mapBox;
    picture->setTouchable(false);
    if (kind == Mark::Aura && army->parent() == layer)
        layer->addAt(picture, layer->indexOf(army) + 1); // directly over him: it hides nobody in front of him
    else
        layer->add(picture);
    _marks.push_back({army->_id, kind, picture});
    // Places the picture at once instead of leaving it at its old position until the fighter's
    // next follow().
    follow(*army);
}

void Marks::put(HeroClip* army, Mark kind, std::vector<Ref<Texture>> frames)
{
    // Tested here as well as in the other put(), since otherwise a refused clip would already be
    // on the game clock. It also keeps an empty list from becoming a clip.
    if (has(army, kind) || frames.empty()) return;
    auto clip = make<Clip>(frames, frames.size());
    clip->setPivot(int(clip->width()) / 2, int(clip->height()) / 2);
    gameClock().add(clip);
    put(army, kind, clip);
}

template <class F> bool Marks::removeIf(F goes)
{
    return std::erase_if(_marks, [&](const Entry& mark) {
        if (!goes(mark)) return false;
        // Taking the picture off the screen doesn't stop the clock from driving it, so both must
        // be undone.
        if (auto* clip = dynamic_cast<Clip*>(mark.picture.get())) gameClock().remove(clip);
        mark.picture->removeFromParent(true);
        return true;
    });
}

// Returns whether he had such a mark.
bool Marks::remove(const HeroClip* army, Mark kind)
{
    return removeIf([&](const Entry& mark) { return mark.armyId == army->_id && mark.kind == kind; });
}

void Marks::removeAll(Mark kind)
{
    removeIf([&](const Entry& mark) { return mark.kind == kind; });
}

void Marks::follow(const HeroClip& army)
{
    for (const Entry& mark : _marks) {
        if (mark.armyId != army._id) continue;
        Point place = placeOf(mark.kind, army);
        mark.picture->move(place.x, place.y);
    }
}

void Marks::handOver(Mark kind, const HeroClip& to)
{
    // Only the owner changes, for all marks of this kind whoever had them; the pictures move at
    // the new owner's next follow().
    for (Entry& mark : _marks)
        if (mark.kind == kind) mark.armyId = to._id;
}

void Marks::addIcon(HeroClip* army)
{
    bool isOwn = _battle.isOwnSide(army->_camps);
    if (!has(army, Mark::Icon))
        put(army, Mark::Icon, make<Image>(_battle.selectResByName(isOwn ? "mapSelf" : "mapEnemy")));
}

void Marks::addNotBreakEffect(int id)
{
    // In the tutorial, or if no fighter has this id, nothing is shown.
    HeroClip* army = _battle.isTutorial() ? nullptr : _battle._allArmyArr.byId(id);
    if (army && !has(army, Mark::Aura)) put(army, Mark::Aura, make<PaBodyEffect>());
}

void Marks::removeNotBreakEffect(int id)
{
    // Compares the id alone, so it also works when the fighter is no longer in the army list.
    removeIf([&](const Entry& mark) { return mark.armyId == id && mark.kind == Mark::Aura; });
}

void Marks::forget(const HeroClip* army)
{
    removeIf([&](const Entry& mark) { return mark.armyId == army->_id; });
}

void Marks::clear()
{
    removeIf([](const Entry&) { return true; });
}

} // namespace battle
