/*
 * Lets the player put together the heroes for a fight and starts it. _state decides the mode:
 * NORMAL fills up to three places and hands them to the raid window, while SPECIAL has one place
 * and asks the server for a battle itself. Own heroes and the offers of other players both end up
 * in _fighters, from which refresh() redraws the slots, the own heroes and the marks in the list.
 * A change to _fighters must therefore be followed by refresh().
 */
#include "windows/social/employ/Employ.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "battle/phases/Start.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/HeroClass.h"
#include "data/Inter.h"
#include "data/Team.h"
#include "kestor/Kestor.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/social/employ/EmployListItem_Employ.h"
#include "windows/social/guild/Guild.h"

#include <algorithm>

static WindowMaker maker({.layout = "Employ", .slot = &Common::employWin, .codes = {18000, 18098}, .closeOrder = 24},
                         [](const Value& arg) { return make<Employ>(arg[0].toInt(), arg[1].toInt()); });
void openEmployWindow(int state, int checkPointId) { openWindow("Employ", {state, checkPointId}); }

constexpr int kSlots = 3, kMiddle = 2;

// Has no IsEmploy field, and by that Fighters tells an own hero from a hired one.
static Value ownHero(const RoleObj& hero)
{
    return Value::record({{"RoleId", hero.RoleId}, {"Id", hero.Id}, {"Lv", hero.Lv}, {"Power", hero.AllPower()}});
}

Employ::Employ(int state, int checkPointId)
    : _state(state), _checkPointId(checkPointId), _fighters(state == SPECIAL ? 1 : kSlots)
{
}

void Employ::initialize()
{
    _tabs = {{Own, _heroLabelBt}, {Hired, _mercenaryLabel}};
    _employList->setRow<EmployListItem_Employ>();
    _employList->setLayout(ListLayout::tiledRows(12, 12, 3));
    onRow(_employList, this, [this](const Value& offer) { chooseEmploy(offer); });
    for (int slot = 1; slot <= kSlots; ++slot) {
        // In SPECIAL only the middle slot is shown; placeOf() maps it to place 0.
        employRole(slot)->setVisible(_state == NORMAL || slot == kMiddle);
        employLv(slot)->setOutline(1);
    }
    _leaderframe->setVisible(_state == NORMAL);
    if (_state == NORMAL) standAsInTown();
    // The window this one belongs to; when it goes, this one closes as well. The cast gives both
    // branches the common type WindowSlot, which the conditional needs.
    const WindowSlot& asker = _state == SPECIAL ? static_cast<WindowSlot&>(Common::guildWin) : Common::raidWin;
    if (asker) once(asker.window(), "removedFromStage", this, [this] { closeWin(); });
    heroLabe();
    // Shows the own heroes before the offers arrive; markHires() copes with a list that has no
    // collection yet.
    refresh();
    askView(this, 18000, {}, [this](const Value& offers) { showHires(offers); });
}

void Employ::showTab(Tab tab)
{
    _tabs.choose(tab);
    _chooseMyRoleBox->setVisible(tab == Own);
    _selectEmployBox->setVisible(tab == Hired);
}

// Available heroes -------------------------------------------------------------------------------------------------

void Employ::showHires(const Value& offers)
{
    Value list = Value::list();
    for (const Value& offer : offers) {
        if (offer["UserId"].toInt() == Common::userId) continue;
        // An offer starts as not hired and still to be paid; keepOnly() later clears the price of
        // the one hired before.
        offer.merge(Value::record({{"IsEmploy", false}, {"IsNeedEmploy", true}}));
        list.push(offer);
    }
    _employList->setItems(list);
    // The flags were just reset, so the marks are set again from _fighters.
    markHires();
    // Asked only now, because keepOnly() picks the hired hero out of the list filled above.
    if (_state == SPECIAL)
        askView(this, _selectEmployBox, 18001, {}, [this](const Value& states) { showStates(states); });
}

/// Called with the heroes who have fought at the checkpoints: remembers the dead ones, and offers only the one hired
/// before. Without a hired one, chooses the hero who fought last if he is alive.
void Employ::showStates(const Value& states)
{
    Value hired;
    int last = Common::guileObj["RoleId"].toInt();
    bool isLastAlive = false;
    for (const Value& state : states) {
        int role = state["RoleId"].toInt();
        bool isFallen = state["IsDeal"].toBool();
        // The hired hero is tested first, so his death isn't counted against the player's own hero
        // of the same class.
        if (state["IsNpc"].toBool())
            hired = state;
        else if (isFallen)
            _fallen.insert(role);
        else
            isLastAlive |= role == last;
    }
    if (hired.isRecord())
        keepOnly(hired);
    else if (const RoleObj* hero = heroOf(last); hero && isLastAlive && mayPropose())
        _fighters.put(ownHero(*hero));
    // The tab is switched only the first time, so a repeated answer doesn't pull the player away
    // from the tab he is on. _isProposed must be set after mayPropose() was asked above, or no
    // hero would be proposed.
    if (hired.isRecord() && !_isProposed) showTab(Hired);
    _isProposed = true;
    refresh();
}

/// Only one hero can be hired for all checkpoints, so all others disappear from the list. He isn't paid again.
void Employ::keepOnly(const Value& hiredBefore)
{
    Value list = Value::list();
    for (const Value& offer : _employList->collection()->list()) {
        if (offer["RoleId"] != hiredBefore["RoleId"] || offer["HeroId"] != hiredBefore["HeroId"]) continue;
        // Takes over the Id and the state of the earlier hire. With IsNeedEmploy false,
        // chooseEmploy() skips the gold check and Fighters::price() returns 0.
        offer.merge(Value::record({{"IsDeal", hiredBefore["IsDeal"]},
                                   {"Id", hiredBefore["Id"]},
                                   {"IsNeedEmploy", false},
                                   {"NeedGameMoney", 0}}));
        list.push(offer);
    }
    _employList->setItems(list);
    if (!list.empty() && mayPropose()) chooseEmploy(list[0]);
}

// Chosen heroes ----------------------------------------------------------------------------------------------------

void Employ::standAsInTown()
{
    std::vector<RoleObj*> heroes = team();
    // Keeps the leader even without a position; the others need a position of 1 or more.
    std::erase_if(heroes, [](const RoleObj* hero) { return !hero->IsHead && hero->Position < 1; });
    std::stable_sort(heroes.begin(), heroes.end(), [](const RoleObj* a, const RoleObj* b) {
        // Pairs compare the leader flag first: a leader at position 3 gives (false, 3) and comes
        // before (true, 1).
        return std::pair(!a->IsHead, a->Position) < std::pair(!b->IsHead, b->Position);
    });
    for (const RoleObj* hero : heroes) _fighters.put(ownHero(*hero));
}

void Employ::chooseMyRole(int role)
{
    const RoleObj* hero = heroOf(role);
    // The first reason that applies is shown; nullptr means that he may fight.
    const char* refusal = !hero                    ? Inter::Raid_NoHaveRole
                          : _fallen.contains(role) ? Inter::Guild_RoleDead
                          : _fighters.has(role)    ? Inter::Employ_HaveSame
                                                   : nullptr;
    if (refusal) return Common::gameMain->alertMessage(refusal);
    // With all places taken, this replaces the hero in the last one.
    _fighters.put(ownHero(*hero));
    refresh();
}

/// Hires a hero, or removes him if he is already hired.
void Employ::chooseEmploy(const Value& offer)
{
    bool isPaid = !offer["IsNeedEmploy"].toBool();
    if (!isPaid && !canPay({.gold = offer["NeedGameMoney"].toInt()}))
        return Common::gameMain->alertMessage(Inter::Common_NoEnoughGameMoney);
    if (offer["IsDeal"].toBool()) return Common::gameMain->alertMessage(Inter::Guild_RoleDead);
    if (int place = _fighters.placeOfHire(offer["Id"].toInt()); place >= 0) {
        _fighters.takeOut(place);
    } else {
        if (const char* refusal = _fighters.whyNotHire(offer)) return Common::gameMain->alertMessage(refusal);
        // A copy, because markHires() compares the flag in the list's record with _fighters; set
        // there directly, it would already match and the row wouldn't be updated.
        Value hired = offer.copy();
        hired.set("IsEmploy", true);
        _fighters.put(hired);
    }
    refresh();
}

void Employ::deleteEmploy(int slot)
{
    _fighters.takeOut(placeOf(slot));
    refresh();
}

void Employ::refresh()
{
    showSlots();
    showChangeMyTeam();
    markHires();
}

void Employ::showSlots()
{
    for (int slot = 1; slot <= kSlots; ++slot) {
        bool isUsed = _state == NORMAL || slot == kMiddle;
        // An unused or empty slot gives a value that isn't a record, and so gets res_temaframe.
        Value hero = isUsed ? _fighters[placeOf(slot)] : Value();
        employRole(slot)->setTexture(
            selectResByName(hero.isRecord() ? "res_myRole" + hero["RoleId"].toText() : "res_temaframe"));
        employLv(slot)->setText(hero["Lv"]);
        employFont(slot)->setVisible(hero["IsEmploy"].toBool());
    }
    showNumber(_fightNum, _fighters.power(), {.prefix = "res_fightfont", .window = this});
}

void Employ::showChangeMyTeam()
{
    for (int role = 1; role <= HeroClass::kCount; ++role) {
        const RoleObj* hero = heroOf(role);
        bool isFree = hero && !_fallen.contains(role) && !_fighters.has(role);
        Value shown = hero ? ownHero(*hero) : Value::record({{"RoleId", role}});
        showHero({.portrait = myRole(role), .power = fightNum(role)}, shown, {this, "res_myRole", "res_fightfont"},
                 isFree);
        myRoleLv(role)->setText(hero ? "Lv." + shown["Lv"].toText() : "");
    }
}

void Employ::markHires()
{
    Collection* offers = _employList->collection();
    for (int i = 0; offers && i < offers->size(); ++i) {
        Value offer = (*offers)[i];
        bool isHired = _fighters.placeOfHire(offer["Id"].toInt()) >= 0;
        if (offer["IsEmploy"].toBool() == isHired) continue;
        offer.set("IsEmploy", isHired);
        offers->update(i);
    }
}

// Starting the fight -----------------------------------------------------------------------------------------------

void Employ::endEmploy()
{
    if (_fighters.empty()) return Common::gameMain->alertMessage(Inter::Employ_PleaseChooseHero);
    if (_state == SPECIAL) return attack();
    int price = _fighters.price();
    // Zero means that no hired hero has to be paid, so there is nothing to confirm.
    if (!price) return startRaid();
    confirm(this, strReplace(Inter::Employ_EmployHero, price), [this] { startRaid(); });
}

void Employ::startRaid()
{
    if (!Common::raidWin) return;
    bool isHired = _fighters.hired().isRecord();
    // The classes go along only for a team without a hired hero; otherwise the list is empty.
    Common::raidWin->employGoToRaid(_fighters.roleStr(), _fighters.myRoleStr(),
                                    isHired ? std::vector<int>() : _fighters.classes());
}

void Employ::attack()
{
    const Value& hero = _fighters[0];
    if (!hero["Id"].toInt()) return;
    // showStates() reads this class when the window is opened again, to propose the hero who
    // fought last.
    Common::guileObj.set("RoleId", hero["RoleId"]);
    askOnce(this, _fightBt, 18003, {hero["Id"], int(hero["IsEmploy"].toBool()), _checkPointId},
            [this](const Value& battleId) { startBattle(battleId); });
}

void Employ::startBattle(const Value& battleId)
{
    // A battle id below 1 starts nothing, and the window stays open.
    if (refused(18003, battleId) || battleId.toInt() < 1) return;
    closeWin();
    if (Common::guildWin) Common::guildWin.window()->closeWin();
    battle::startFight(BattleKind::GuildChallenge, battleId.toInt());
    if (Common::battleWin) Common::battleWin->jobs->pvp.setPlayerName(_playerNameStr);
}
