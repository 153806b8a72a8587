/*
 * Lets the player put together a team of three for a raid and start the fight. The answer to 13600
 * brings the attempts left, the chapter and the heroes. `_heroDataList` is the one record of the
 * team: each hero's `Position` says where he stands, and `showTeam` draws all places from it. A
 * new captain or a hired hero is entered there only after the server has agreed, and the team is
 * drawn again. `beginFight` asks for a battle and enters it if the answer is a positive id.
 */
#include "windows/social/guild3/Guild3.h"

#include "battle/phases/Start.h"
#include "data/Common.h"
#include "data/HeroClass.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/Heroes.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Rows.h"
#include "kit/Texts.h"
#include "windows/goods/MoneyTree.h"
#include "windows/social/guild3/MercenaryItem.h"

// Registers the window during static initialisation, under the name that `openGuild3Window`
// passes.
static WindowMaker maker({.layout = "Guild3", .slot = &Common::guild3Win, .codes = {13600, 13698}, .closeOrder = 41},
                         [](const Value&) { return make<Guild3>(); });
void openGuild3Window() { openWindow("Guild3"); }

constexpr int kSlots = 3, kRewards = 5;

void Guild3::initialize()
{
    _list_mercenaryList->setRow<MercenaryItem>();
    _list_mercenaryList->setLayout(ListLayout::tiledRows(6, 6, 3));
    onRow(_list_mercenaryList, this, [this](const Value& offer) { selectMercenary(offer); });
    listen(Common::gameMain.get(), Kestor::BALANCES, this, [this] { // the prices are red if he has too little gold
        // Before the invite box has been opened for the first time, the list may have no
        // collection.
        if (Collection* offers = _list_mercenaryList->collection()) offers->updateAll();
    });
    // The team is requested from the callback, because drawing it needs the outfits.
    keepOutfitsLoaded(this, [this] { askView(this, 13600, {}, [this](const Value& info) { initTeamUI(info); }); });
}

void Guild3::initTeamUI(const Value& info)
{
    _fightNum = info["HitNum"].toInt();
    // A negative count is not drawn, and it blocks inviting just as 0 does.
    if (_fightNum >= 0) showNumber(_qb_fightNum, *_fightNum, {"res_mumberfont", this});
    _btn_inviteBt->setVisible(_fightNum > 0);
    for (int position = 0; position < kSlots; ++position) place(position).box->setTouchable(_fightNum > 0);
    showRewards(info["ChapterId"].toInt());
    // An answer without heroes gives an empty list, so the searches below simply find nobody.
    _heroDataList = info["HeroList"].isList() ? info["HeroList"] : Value::list();
    showTeam();
}

/// Shows the rewards of a chapter, which the table lists as "name,icon,count|…".
void Guild3::showRewards(int chapterId)
{
    std::string goods =
        SQLite::rowById("SELECT GoodsArr_Down FROM chaptergoods_as WHERE ChapterId = :id", chapterId)["GoodsArr_Down"]
            .toText();
    // A chapter without goods leaves the pictures as they are.
    if (goods.empty()) return;
    int slot = 0;
    // For "Gem,g4,10|Ore,o7,2", slot 1 gets the icon g4 and slot 2 gets o7; the names and counts
    // are not used.
    for (const std::string& entry : split(goods, "|")) {
        auto parts = split(entry, ",");
        // The sixth entry ends the loop, as there are five pictures. An entry without an icon
        // still uses up its slot.
        if (++slot > kRewards) return;
        if (parts.size() > 1 && !parts[1].empty()) img_itemPic(slot)->setTexture(icon(parts[1]));
    }
}

// The team ---------------------------------------------------------------------------------------------------------

Guild3::Place Guild3::place(int position) const
{
    // Positions run from 0, the nodes' names from 1. The captain's place has no frame for being
    // empty, hence the null that `refreshTeam` checks for.
    const Place places[kSlots] = {
        {_container_team1ShowBox, _img_fighting1Bg, _img_lvfont1Bg, nullptr},
        {_container_team2ShowBox, _img_fighting2Bg, _img_lvfont2Bg, _noInviteFrame1Bg},
        {_container_team3ShowBox, _img_fighting3Bg, _img_lvfont3Bg, _noInviteFrame2Bg},
    };
    return places[position];
}

Value Guild3::inPlace(int position) const
{
    for (const Value& hero : _heroDataList)
        if (hero["Position"].toInt() == position) return hero;
    return {};
}

Value Guild3::partnerOf(int roleId) const
{
    // Position 0 is left out, so this finds hired heroes only and never the captain.
    for (const Value& hero : _heroDataList)
        if (hero["Position"].toInt() > 0 && hero["RoleId"].toInt() == roleId) return hero;
    return {};
}

void Guild3::leave(const Value& hero)
{
    // A hero who isn't in the list is ignored, so a second call for the same one does no harm.
    if (int at = _heroDataList.indexOf(hero); at >= 0) _heroDataList.removeAt(at);
}

void Guild3::showTeam()
{
    for (int position = 0; position < kSlots; ++position) refreshTeam(position);
}

void Guild3::refreshTeam(int position)
{
    constexpr Point kFeet{105, 206};
    constexpr DigitStyle kTight{.gap = -3};
    int slot = position + 1;
    Place place = this->place(position);
    Value hero = inPlace(position);
    bool isThere = hero.isRecord();
    setShown({place.power, place.level, qb_fightPowerNum(slot), qb_lvNum(slot)}, isThere);
    if (place.empty) place.empty->setVisible(!isThere);
    showName(lbl_teamName(slot), isThere ? hero["Name"] : Value(""));
    // Called for an empty place too, ahead of the return, or the figure of a hero who has left
    // would stay.
    showOutfit(place.box, hero["RoleId"].toInt(), hero["FashionId"].toInt(), kFeet);
    if (!isThere) return;
    showNumber(qb_lvNum(slot), hero["Lv"].toInt(), {.prefix = "res_lvfont", .window = this, .style = kTight});
    showNumber(qb_fightPowerNum(slot), hero["Power"].toInt(),
               {.prefix = "res_fightingfont", .window = this, .style = kTight});
}

// The captain ------------------------------------------------------------------------------------------------------

void Guild3::opencaptainChangeBox()
{
    for (int role = 1; role <= HeroClass::kCount; ++role) {
        const RoleObj* hero = heroOf(role);
        // The present captain can't be chosen again, nor can a role for which the player has no
        // hero.
        bool isFree = hero && inPlace(0)["RoleId"].toInt() != role;
        showHero({.portrait = selectRole(role)}, Value::record({{"RoleId", role}}), {this, "res_role"}, isFree);
        selectRole(role)->setTouchable(isFree);
        lvNum(role)->setText(hero ? Value(hero->Lv) : Value(""));
    }
    openBox(_captainChangeBox, {.darkness = 0.75});
}

void Guild3::changeCaptain(int roleId)
{
    auto send = [=, this] {
        askOnce(this, selectRole(roleId), 13604, {roleId}, [=, this](const Value& status) {
            if (!status.toInt()) takeCaptain(roleId);
        });
    };
    // If a hired hero has the same role, he will have to leave, so the player is asked first.
    partnerOf(roleId).isRecord() ? confirm(this, Inter::Guild3_REPLACE, send) : send();
}

void Guild3::takeCaptain(int roleId)
{
    const RoleObj* hero = heroOf(roleId);
    // A role may stand in the team only once, so the hired hero makes way for the captain.
    if (Value partner = partnerOf(roleId); partner.isRecord()) leave(partner);
    // The new hero's data is merged into the captain's record, which thus keeps its `Position` of
    // 0.
    if (Value captain = inPlace(0); captain.isRecord() && hero)
        captain.merge(Value::record({{"RoleId", roleId},
                                     {"Name", hero->Name},
                                     {"Lv", hero->Lv},
                                     {"Power", hero->AllPower()},
                                     {"FashionId", hero->FashionId}}));
    showTeam();
    closeBox(_captainChangeBox);
}

// Hired heroes -----------------------------------------------------------------------------------------------------

void Guild3::openInviteBox(int slot)
{
    _currentPos = slot;
    // Clears the offers of the last time, which would otherwise show until the answer comes.
    _list_mercenaryList->setItems(Value::list());
    // The tip tells of an empty list, which isn't known before the answer.
    _img_tipfont->setVisible(false);
    openBox(_container_InviteBox, {.darkness = 0.75, .closesOnOutsideTouch = false});
    askView(this, _container_InviteBox, 13601, {}, [this](const Value& offers) { initList(offers); });
}

void Guild3::closeListWin() { closeBox(_container_InviteBox); }

void Guild3::initList(const Value& offers)
{
    _img_tipfont->setVisible(offers.empty());
    _list_mercenaryList->setItems(offers);
}

void Guild3::selectMercenary(const Value& offer)
{
    int role = offer["RoleId"].toInt();
    // The captain's role can't be hired. Another hired hero with this role can be replaced, but
    // only after a question.
    if (inPlace(0)["RoleId"].toInt() == role)
        return Common::gameMain->openTipBox(Inter::Guild3_SAME, {}, {}, true, false);
    if (partnerOf(role).isAbsent()) return invite(offer);
    confirm(this, Inter::Guild3_REPLACE, [=, this] { invite(offer); });
}

int Guild3::freePlace() const
{
    // Slot 3 means position 2. For slot 1, any place, position 1 is taken if it is empty,
    // otherwise 2, even if someone stands there.
    if (_currentPos > 1) return _currentPos - 1;
    return inPlace(1).isAbsent() ? 1 : 2;
}

void Guild3::invite(const Value& offer)
{
    if (awaitsAnswer(this, {13602})) return; // this hero would be paid, too, and take the place of the one before
    if (Common::gameMoney < offer["NeedGameMoney"].toInt())
        return confirm(this, Inter::Guild3_NotMoney, [] { follow(openMoneyTreeWindow); });
    // Fixed before the request, so the hero ends up where the server was told, even if
    // `_currentPos` changes in the meantime.
    int place = freePlace();
    askOnce(this, _list_mercenaryList, 13602, {offer["Id"], place}, [=, this](const Value& status) {
        if (refused(13602, status, Refuses::AllBut0)) return;
        // Both heroes are looked up before either leaves. They can be the same one; the second
        // `leave` then finds nothing to remove.
        for (const Value& before : {inPlace(place), partnerOf(offer["RoleId"].toInt())})
            if (before.isRecord()) leave(before);
        // The offer itself becomes the team's entry, now that it has a position.
        offer.set("Position", place);
        _heroDataList.push(offer);
        showTeam();
        closeListWin();
    });
}

// The fight --------------------------------------------------------------------------------------------------------

void Guild3::beginFight()
{
    // Tests for a missing value, not for 0: a count of 0 goes on to the message below.
    if (!_fightNum) return; // the team is still loading
    if (_fightNum < 1) return Common::gameMain->alertMessage(Inter::Guild3_NotFight);
    askOnce(this, _btn_beginFight, 13603, {}, [this](const Value& battleId) {
        if (battleId.toInt() > 0) startBattle(battleId.toInt());
    });
}

void Guild3::startBattle(int battleId)
{
    Common::isNeedBackUpMyTeam = true;
    battle::startFight(BattleKind::TeamRaid, battleId);
}
