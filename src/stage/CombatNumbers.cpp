/*
 * Shows the numbers of a fight. Damage numbers go to the harm layer, where each new one is lifted
 * off the fresh ones it would cover. Combo hits share a single counter, and reaching a higher
 * level of kPraise slides in a praise picture. Each picture is named after its label, which is how
 * removePraise() finds it again. step() advances the numbers and the counter's scale.
 */
#include "stage/CombatNumbers.h"

#include "battle/Battle.h"
#include "data/Game.h"
#include "kit/Edges.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"

// Searched from the top, so it must stay sorted from high to low: 160 fails the first two entries
// and takes "crazy". Below 30 nothing matches.
constexpr struct {
    int from;
    const char* label;
} kPraise[] = {{330, "amazing"}, {230, "excellent"}, {150, "crazy"}, {90, "great"}, {50, "cool"}, {30, "nice"}};

/// Moves a number above the latest ones that it would cover: many enemies may be hit at once.
static void makeRoom(NumSprite* number)
{
    constexpr int kFresh = 10, kHighest = 150; ///< steps, pixels
    const Container* layer = number->parent();
    double floor = number->y();
    for (int i = layer->count(); i-- > 0 && floor - number->y() < kHighest;) {
        auto* other = static_cast<NumSprite*>(layer->childAt(i));
        Rect own = number->bounds(layer), taken = other->bounds(layer);
        if (other == number || other->_timeNum > kFresh || !own.intersects(taken)) continue;
        // If the number's bottom is at 100 and the other's top at 80, it rises by 21 and ends one
        // pixel above.
        number->setY(number->y() - (own.bottom() - taken.y) - 1);
        // Starts over, since the new place may cover a number that was already passed. Each move
        // goes up, so the search ends once nothing overlaps or the number has risen by 150.
        i = layer->count();
    }
}

void CombatNumbers::loadHitLab(double x, double y, int num, int type)
{
    if (type == NumSprite::Combo) return showCombo(x, y, num);
    makeRoom(Common::gpuStage->roleRender->_harmSprire->add(NumSprite::getNumSprite(x, y, num, type)));
}

void CombatNumbers::showCombo(double x, double y, int num)
{
    // A count below 10 is taken as a new combo, so every level can be praised again.
    if (num < 10) {
        nowEffectState.clear();
        removePraise();
    }
    for (const auto& [from, label] : kPraise) {
        if (num < from) continue;
        // Praises a level once, not at each hit: from 50 to 89 "cool" appears a single time.
        if (nowEffectState != label) praise(label, y);
        break;
    }
    x -= 10;
    // Made once and hidden; later hits only change it.
    if (!_hitNumSprite) {
        _hitNumSprite = make<NumSprite>(x, y, num, NumSprite::Combo);
        moveToEdge(*_hitNumSprite, "right");
        _root._movieSprite->add(_hitNumSprite);
        _hitNumSprite->setVisible(false);
    } else {
        showCaption(true);
        _hitNumSprite->changeNum(x, y, num, NumSprite::Combo);
    }
}

void CombatNumbers::praise(const char* label, double y)
{
    constexpr int kBelow = 125; ///< px, below the counter and its caption
    nowEffectState = label;
    auto picture = make<Image>(_root.effectTexture->getTexture(label));
    picture->setName(label);
    picture->setTouchable(false);
    picture->setPivot(int(picture->width()) / 2, int(picture->height()) / 2);
    picture->move(2000, y + kBelow);
    moveToEdge(*picture, "right");
    _root.add(picture);

    // The highest one fades again and again, then stays invisible until the next combo begins.
    bool stays = nowEffectState == "amazing";
    auto fade = make<Tween>(picture, 0.7, easeInOutElastic);
    // "amazing" has no onComplete, so its picture stays a child until removePraise() takes it
    // away.
    fade->delay(0.8)->repeat(stays ? 50 : 1)->to(Prop::alpha, 0)->to(Prop::scaleX, 1.5)->to(Prop::scaleY, 1.5);
    if (!stays) fade->onComplete([picture = picture.get()] { picture->removeFromParent(true); });
    // The pivot is in the middle, so the centre stops a third of the width from the right edge.
    tween(picture, 0.4, easeInOutElastic)->to(Prop::x, Common::screenWidth - picture->width() / 3)->next(fade);
}

void CombatNumbers::removePraise()
{
    for (const auto& [from, label] : kPraise)
        if (Node* picture = _root.child(label)) picture->removeFromParent(true);
}

void CombatNumbers::showCaption(bool visible)
{
    if (!Common::battleWin) return;
    for (MyImage* part : {Common::battleWin->_hitFontChar.get(), Common::battleWin->_hitLineImg.get()})
        if (part) part->setVisible(visible);
}

void CombatNumbers::hideHitFont()
{
    showCaption(false);
    if (_hitNumSprite) _hitNumSprite->setVisible(false);
    removePraise();
}

void CombatNumbers::step()
{
    NumSprite::stepAll();
    // The counter's scale changes only while _timeNum is below 15.
    if (!_hitNumSprite || _hitNumSprite->_timeNum >= 15) return;
    double scale = _hitNumSprite->scaleX();
    // At _timeNum 0 the second power is 0, so the scale jumps up and is cut to 0.8. At 1 that
    // power is 1, and 0.8 shrinks to about 0.77; later steps shrink it further, down to 0.6.
    scale += std::pow(scale, 0.03) - std::pow(_hitNumSprite->_timeNum++, 0.01) - 0.02;
    _hitNumSprite->setScale(std::clamp(scale, 0.6, 0.8));
}
