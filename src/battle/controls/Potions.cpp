/*
 * Shows the HP and MP potions with their numbers and glows, and lets fighters drink them. Both
 * kinds run through the same code and differ in their Potion record. drink and useItemHpByPar
 * check the conditions and call askFor; nothing changes until the answer reaches getUseItem, where
 * take lowers the number and fills HP or MP. The number is kept twice, in _battleInfo and on the
 * label, and the two must stay equal.
 */
#include "battle/controls/Potions.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/EliteLimitType.h"
#include "data/Inter.h"
#include "data/RoleObj.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/assets/SoundAction.h"
#include "kit/NumLabel.h"
#include "stage/actors/HeroClip.h"
#include "wire/ClientSocket.h"

namespace battle
{

void Potions::showUseItem()
{
    bool has = !Common::fight->isArena && Common::fight->hasPotions;
    show(_hp, _battle._hpImg, has && Common::eliteLimits.canUseHp, hpWhiteImg);
    show(_mp, _battle._mpImg, has && Common::eliteLimits.canUseMp, mpWhiteImg);
}

void Potions::show(Potion& potion, Image* button, bool isAllowed, Ref<Image>& glow)
{
    button->setVisible(isAllowed);
    if (potion.number) potion.number->setVisible(isAllowed);
    if (!isAllowed) return;
    // Glow and number are made when the potion is first allowed and then reused.
    if (!glow) {
        glow = make<Image>(_battle.selectResByName("hmp"));
        glow->setName(potion.glow);
        glow->setPivot(glow->width() / 2, glow->height() / 2);
        // The pivot is the glow's middle, so it is placed on the button's middle: a button at 100
        // with a width of 60 gives 130.
        glow->move(button->x() + button->width() / 2, button->y() + button->height() / 2);
        glow->setScale(1.2);
        // Invisible until Control makes it pulse.
        glow->setAlpha(0);
        glow->setTouchable(false);
        glow->setOffset(button->offset());
        button->parent()->add(glow);
    }
    if (!potion.number) {
        auto number = make<NumLabel>(SharedAtlases::commonTexturea, "w");
        number->setTouchable(false);
        number->setOffset(button->offset());
        number->move(button->x() + button->width() / 2 + 17, button->y() + button->height() / 2 + 3);
        button->parent()->add(number);
        potion.number = number;
    }
    // Runs for an existing label too, so a changed number appears after each call.
    potion.number->setNum(std::to_string(_battle._battleInfo[potion.count].toInt()));
}

void Potions::hide()
{
    for (Node* part : std::initializer_list<Node*>{_battle._hpImg, _battle._mpImg, _hp.number.get(), _mp.number.get(),
                                                   hpWhiteImg, mpWhiteImg})
        if (part) part->setVisible(false);
    changeArrow();
}

void Potions::changeArrow()
{
    _battle._hpArrow->setVisible(false);
    _battle._mpArrow->setVisible(false);
}

// Reads the label, so until show has made one there is nothing to drink.
int Potions::left(const Potion& potion) const { return potion.number ? potion.number->number() : 0; }

// Asking -------------------------------------------------------------------------------------------------------

void Potions::drink(Potion& potion)
{
    HeroClip* leader = _battle._myHero.get();
    const RoleObj* slot = leader ? leader->storedHero() : nullptr;
    if (!slot || leader->_isDead || left(potion) < 1) return;
    // The item tells which kind of potion this is. A full fighter gets a message and no request is
    // sent.
    bool isFull = potion.item == _hp.item ? slot->NowHp() == slot->AllMaxHp() : slot->NowMp() == slot->AllMaxMp();
    if (isFull) return Common::gameMain->alertMessage(potion.full);
    (potion.item == _hp.item ? _battle._hpArrow : _battle._mpArrow)->setVisible(false);
    askFor(potion, leader->_id);
}

void Potions::useItemHpByPar(int roleId)
{
    if (Common::fight->isArena || !Common::eliteLimits.canUseHp) return;
    for (const HeroClip* army : _battle._myArmyArr) {
        // The first fighter of this class decides; later ones are not looked at.
        if (army->_roleId != roleId) continue;
        if (army->nowHp() == army->maxHp) return Common::gameMain->alertMessage(_hp.full);
        if (left(_hp) < 1) return Common::gameMain->alertMessage(Inter::Battle_NoNum);
        askFor(_hp, army->_id);
        break;
    }
    Common::mainUIWin->changeHpMp();
}

void Potions::askFor(Potion& potion, int armyId)
{
    // The potion is captured by reference and must outlive the request, while armyId is copied.
    auto answered = [=, this, &potion](const Value& body) { getUseItem(potion, armyId, body); };
    askOnce(&_battle, nullptr, 10256, {potion.item, armyId}, answered, [=] {
        // If the line broke, it may be used up, so it works. Otherwise the server has refused it.
        if (!Common::socketConn->isRestored()) answered(0);
    });
}

/// The answer says who drinks, but not what.
void Potions::getUseItem(Potion& potion, int armyId, const Value& body)
{
    if (refused(10256, body, Refuses::AllBut0)) return;
    std::vector<std::string> fields = split(body.toText(), ",");
    // The second field names the drinker. A plain 0, as askFor passes after a broken line, has one
    // field and keeps the fighter who was asked for.
    if (fields.size() > 1) armyId = Value(fields[1]).toInt();
    // An MP potion goes to the leader whatever id the answer holds.
    take(potion, potion.item == _hp.item ? _battle._myArmyArr.byId(armyId) : _battle._myHero.get());
    Common::mainUIWin->changeHpMp();
}

void Potions::take(Potion& potion, HeroClip* army)
{
    // Never falls below 0, even if an answer comes when the number is already 0.
    int number = std::max(_battle._battleInfo[potion.count].toInt() - 1, 0);
    _battle._battleInfo.set(potion.count, number);
    if (potion.number) potion.number->setNum(std::to_string(number));
    // The potion is used up even if its fighter is gone by now, so the number is lowered before
    // this check.
    if (!army) return;
    if (potion.item == _hp.item)
        army->setNowHp(army->maxHp);
    else
        army->setNowMp(army->maxMp);
    // Effect, sound and arrow belong to the leader; other fighters are filled up silently.
    if (!(_battle._myHero == army)) return;
    _battle.jobs->signs.showEffect(potion.effect, army->_centerX(), army->_centerY());
    SoundAction::playSound("eatHpMp");
    (potion.item == _hp.item ? _battle._hpArrow : _battle._mpArrow)->setVisible(false);
}

} // namespace battle
