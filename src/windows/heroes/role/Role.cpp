/*
 * Holds the hero window together: it chooses a hero, fetches his sheet, shows his values and hands
 * each box to the part that runs it. Choosing a hero shows at once what the hero object knows, and
 * `getRoleInfo` completes this when the sheet arrives. The parts share `_nowHeroVo` and
 * `_nowItem`, so these must be set before a box is opened. Later refreshes take the same path, but
 * keep the chosen item and bring the open boxes up to date.
 */
#include "windows/heroes/role/Role.h"

#include "city/City.h"
#include "data/Common.h"
#include "data/HeroClass.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Pictures.h"
#include "platform/text/Tones.h"
#include "platform/ui/Callout.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/goals/NewGuide.h"
#include "windows/goods/MoneyTree.h"
#include "windows/goods/Vip.h"
#include "windows/heroes/role/Suits.h"
#include "wire/DataSendPack.h"

#include <fmt/format.h>

static WindowMaker
    maker({.layout = "Role", .slot = &Common::roleWin, .codes = {10100, 10199}, .lock = Lock::Honour, .closeOrder = 1},
          [](const Value& arg) { return make<Role>(arg[0].toInt(), arg[1].toInt(), arg[2].toInt()); });
void openRoleWindow(int roleId, int equipId, int state) { openWindow("Role", {roleId, equipId, state}); }

void Role::initialize()
{
    // Hidden first, because `showUnlocked` can only turn buttons on.
    setShown({_btn_recastBt, _btn_goInsertStone, _btn_goMakeStone}, false);
    showBalances(this, {.gold = _lbl_gameMoney, .crystals = _lbl_money});
    listen(Common::gameMain.get(), Kestor::BALANCES, this, &Role::refreshData);
    // The parts are started before a hero is chosen below, since choosing one already calls
    // `_worn` and `_fashions`.
    _worn.start();
    _upgrades.start();
    _recast.start();
    _gems.start();
    _inlay.start();
    _fashions.start();
    showUnlocked();
    _suitsBt->setIsSelectAble(true);
    setGuide();

    constexpr Point kFirstHead{0, -12};
    _heroes.fill(this, _list_roleList, kFirstHead, [this](HeroHeadItem* row) { chooseRoleSendData(row); });
    HeroHeadItem* wanted = _heroes.row(_chooseRoleId);
    // Falls back to the first hero if the wanted one isn't in the column. With an empty column
    // nothing is chosen and no sheet is requested.
    if (HeroHeadItem* row = wanted ? wanted : _heroes.first()) chooseRoleSendData(row);
    every(this, 1s, [this] { showLife(); });
}

void Role::showUnlocked()
{
    constexpr int kHeroWindow = 4;
    // The list also has rows for other windows, and may name a button that this layout lacks; both
    // are skipped.
    for (const Value& row : Common::otherbuttonList)
        if (row["BackgroundId"].toInt() == kHeroWindow)
            if (Ref<Node> button = control<Node>(row["Name"].toText())) button->setVisible(true);
    // Without the recast button beside it, the strengthen button moves to its own place. This has
    // to follow the loop, which may have shown the recast button.
    if (!_btn_recastBt->visible()) _btn_goStrengthenBt->setX(130);
}

void Role::dataReceive(int code, const Value& body)
{
    switch (code) {
    case 10111:
        return _worn.refreshEquip(body);
    case 10112: // a preview that nobody asked for tells that the wait is over
    case 10115:
        return _upgrades.updateTime(body);
    case 10121:
        return _gems.refreshGemList(body);
    }
}

// The hero ---------------------------------------------------------------------------------------------------

void Role::chooseRoleSendData(HeroHeadItem* row)
{
    // Has to come first: `hero()` reads the choice from the column, and all that follows uses it.
    _heroes.choose(row);
    RoleObj* hero = row->_data;
    // Makes `getRoleInfo` treat the next sheet as the first one of this hero, so that it doesn't
    // carry over the item chosen for the previous hero.
    _isSheetShown = false;
    showTotals();
    showExp();
    fetch();
    DataSendPack::SendData(10102, hero->RoleId, hero->Id);
    _fashions.chooseHero(hero->RoleId);
    _worn.unselect();
    _worn.setTouchable(false);
}

void Role::fetch()
{
    askView(this, 10101, {hero()->Id}, [this](const Value& sheet) { getRoleInfo(sheet); });
}

/// Shows the values of the chosen hero. If they are only refreshed, the chosen item stays.
void Role::getRoleInfo(const Value& sheet)
{
    constexpr int kWeapon = 1;
    // On the first sheet of a hero the item is the one the window was opened with, or the weapon
    // if there was none: `_equipId` 3 gives 3, and 0 gives 1. On a refresh it is the slot of the
    // item chosen now.
    bool isAgain = std::exchange(_isSheetShown, true);
    int item = isAgain ? _nowItem["EquipSortId"].toInt() : _equipId > 0 ? _equipId : kWeapon;
    // Noted before the slots are redrawn below, and used by `goOn` once the chosen item has been
    // set again.
    role::OpenBoxes open = _worn.openBoxes();
    _nowHeroVo = sheet;
    // Level and outfit come from the hero object, not from the sheet. `refreshData` later compares
    // this `FashionId` with the hero's to notice a change of outfit.
    _nowHeroVo.set("Lv", hero()->Lv);
    _nowHeroVo.set("FashionId", hero()->FashionId);
    showTotals();
    showLife();
    showExp();
    showPicture(_img_bigRoleImg, selectResByName(sheet["BigPic"].toText()));
    _worn.showAll(sheet["EquipList"]);
    _worn.showEquipInfo(_worn.slotOf(item));
    if (isAgain) goOn(open);
    // Last, because the boxes it may open are about `_nowItem`, which is chosen above.
    applyState();
}

/// Refreshes the boxes that are open.
void Role::goOn(role::OpenBoxes open)
{
    // Only marks the list as out of date. It is read again at once if the merge box is open,
    // otherwise at the next `fetch` of the gems.
    _gems.forget();
    if (_container_makeStoneBox->visible()) _gems.fetch();
    // The inlay box has its own way to refresh, which is simply to open it again; other open boxes
    // are left to `_worn`.
    if (open.inlay)
        openInsertStone();
    else if (open != role::OpenBoxes())
        _worn.goOn(open);
}

void Role::showTotals()
{
    const RoleObj& hero = *this->hero();
    const std::pair<Label*, int> numbers[] = {
        {_lbl_lv, hero.Lv},          {_lbl_hp, hero.NowHp()},     {_lbl_mp, hero.NowMp()},
        {_lbl_atk, hero.AllAtk()},   {_lbl_matk, hero.AllMAtk()}, {_lbl_def, hero.AllDef()},
        {_lbl_mdef, hero.AllMDef()}, {_lbl_crit, hero.AllCrit()}, {_lbl_battlePoint, hero.AllPower()},
    };
    for (auto [label, number] : numbers) label->setText(number);
    // One attack value is shown per hero: magic for casters, physical for the others. Both labels
    // have been filled above, so only visibility changes here.
    bool isCaster = HeroClass::isCaster(hero.RoleId);
    setShown({_lbl_matk, _img_matkImg}, isCaster);
    setShown({_lbl_atk, _img_atkImg}, !isCaster);
}

void Role::showExp()
{
    showBar(_progress_expbar, 198, hero()->NowExp(), hero()->MaxExp);
    _lbl_expNum->setText(fmt::format("{}/{}", hero()->NowExp(), hero()->MaxExp));
}

/// Called every second, because HP and MP recover while the window is open.
void Role::showLife()
{
    constexpr unsigned kLittle = Tone::Bad, kHurt = Tone::Player, kWell = Tone::Good;
    // The timer starts with the window, so it can tick before the first sheet has come.
    if (!_nowHeroVo.isRecord()) return;
    for (auto [label, now, most] : {std::tuple{_lbl_hp, hero()->NowHp(), hero()->AllMaxHp()},
                                    std::tuple{_lbl_mp, hero()->NowMp(), hero()->AllMaxMp()}}) {
        label->setText(now);
        // With a maximum of 1000, values up to 299 are `kLittle`, 300 to 799 `kHurt`, and from 800
        // on `kWell`.
        label->setColor(now < 0.3 * most ? kLittle : now < 0.8 * most ? kHurt : kWell);
    }
}

void Role::applyState()
{
    // The state is reset as it is read, so the box opens with the first sheet only and doesn't pop
    // up again at each refresh.
    switch (std::exchange(_state, NORMAL)) {
    case CLOTHES:
        return openNewClothes();
    case INSERTSTONE:
        return openInsertStone();
    case RECAST:
        if (_nowItem.isRecord()) openRecastWin(); // the hero may not wear it
    }
}

void Role::refreshData()
{
    if (!_nowHeroVo.isRecord()) return;
    showTotals();
    showExp();
    for (Label* price : {_lbl_strengthenMoney, _recostNeedGameMoney}) markPrice(price, Common::gameMoney);
    _fashions.refresh();
    // After a change of hero, `_nowHeroVo` still belongs to the previous one until the new sheet
    // comes; `_isSheetShown` prevents comparing the outfits of two heroes. The fetched sheet gets
    // the current `FashionId`, so this doesn't repeat.
    if (_isSheetShown && _nowHeroVo["FashionId"].toInt() != hero()->FashionId) fetch(); // the picture shows the outfit
}

// Boxes ------------------------------------------------------------------------------------------------------

void Role::open(Container* box, double darkness)
{
    if (!_recastBox->visible()) _recast.callOff(); // its answer would open it over this one
    openBox(box, {.darkness = darkness, .onOutsideTouch = [this] { closeBoxes(); }});
    pointOut();
}

void Role::closeBoxes()
{
    // The gem picker lies over another box. If it was open, this call closes just the picker, and
    // the box beneath stays for the next one.
    if (_gems.closePicker()) return;
    // These two boxes are closed by their parts instead of merely being hidden like the ones
    // below.
    if (_container_makeStoneBox->visible()) _merge.close();
    if (_container_insertStoneBox->visible()) _inlay.close();
    for (Container* box : {_container_roleMinBox1, _container_roleMinBox2, _container_newClothesBox,
                           _container_strengthenBox, _container_equipBreakBox, _recastBox})
        box->setVisible(false);
    _recast.callOff(); // its answer would open the box again
}

/// Closes only the small boxes. The box beneath them stays open.
void Role::closeMinBoxes() { setShown({_container_roleMinBox1, _container_roleMinBox2}, false); }

void Role::showGem(Image* slot, const Value& gem) const
{
    // The plus is part of this window's own pictures, while gem pictures are found by `icon`.
    showPicture(slot, gem.isRecord() ? icon(gem["Pic"].toText()) : selectResByName("addstone"));
}

void Role::openStrengthenWin()
{
    _btn_goStrengthenBt->hideTip();
    // Advancing is tested first, so an item that could do both gets the advance box. If neither is
    // possible, the player is told that the item is at its highest level.
    if (role::canAdvance(_nowItem)) return _upgrades.openAdvance();
    if (role::canStrengthen(_nowItem)) return _upgrades.openStrengthen();
    Common::gameMain->alertMessage(Inter::Strengthen_MaxLevel);
}

void Role::openSuits()
{
    auto bonuses = make<SuitsInfoSprite>(this, hero()->RoleId, _worn.lowestRank());
    // The button has to be released however the callout goes away, so this is tied to its leaving
    // the stage.
    once(bonuses.get(), "removedFromStage", this, [this] { _suitsBt->setSelected(false); });
    // The skin is shared by all callouts. It is changed just for this one and put back right after
    // `show`, or later callouts would get this padding too.
    Callout::Skin usual = std::exchange(Callout::skin, {.paddingTop = -15, .paddingLeft = 140});
    Callout::show(bonuses, _suitsBt, Callout::Side::Down);
    Callout::skin = usual;
}

// Other windows ----------------------------------------------------------------------------------------------

void Role::addMoney()
{
    follow([] { openVipWindow(); });
}
void Role::addGameMoney() { follow(openMoneyTreeWindow); }

void Role::gotoRaid()
{
    constexpr int kEquipDungeon = 2;
    _container_roleMinBox1->setVisible(false);
    // Without a city window just the small box closes.
    if (Common::cityWin) follow([] { Common::cityWin->openRaidWin2(kEquipDungeon); });
}

void Role::gotoMapRole()
{
    follow([] { openBigMapWindow(); });
    closeWin();
}

void Role::closeWin()
{
    // If no guide step was waiting for "left", the guide is told that the player leaves this
    // window. This must happen before the base class closes it, while it is still visible.
    if (Common::newGuideWin && visible() && !tellGuide("left")) Common::newGuideWin->leave(this);
    RoleClass::closeWin();
}
