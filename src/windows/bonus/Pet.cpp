/*
 * Lists one row for each kind of pet, shows the selected one, and sends the requests for levels,
 * ranks and joining the fight. ready fills the list from the table, and showOwned then puts the
 * player's pets from 13800 over the rows of their kinds. After a request has changed a pet, the
 * new data comes as a 13805 push, and refresh redraws the selected pet and asks again for the box
 * that is open. The two boxes share the selection, so their callbacks compare PetId with it before
 * they draw.
 */
#include "windows/bonus/Pet.h"

#include "data/Common.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/EffectTexture.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "kit/Heroes.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Rows.h"
#include "platform/text/Tones.h"
#include "platform/time/Timer.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/bonus/PetAdvancedGoodsItem.h"
#include "windows/bonus/PetHeadItem.h"
#include "windows/bonus/PetPictures.h"
#include "windows/bonus/PetStore.h"
#include "windows/goals/Guide.h"

#include <fmt/format.h>

static WindowMaker maker({.layout = "Pet", .slot = &Common::petWin, .codes = {13800, 13898}, .closeOrder = 33},
                         [](const Value&) { return make<Pet>(); });

// The button list decides whether the window may open. Both the BackgroundId and the name have to
// match in one entry.
static bool hasPetButton()
{
    for (const Value& button : Common::buttonList)
        if (button["BackgroundId"].toInt() == 9 && button["Name"].text() == "goToPet") return true;
    return false;
}

void openPetWindow() { hasPetButton() ? openWindow("Pet") : Common::gameMain->alertMessage(Inter::City_LvNotOpen); }

constexpr int kHighest = 30, kBestRank = 3;

void Pet::initialize()
{
    // The box stays hidden until keepPetsLoaded calls ready, which fills it and fades it in.
    _container_petBox->setVisible(false);
    keepPetsLoaded(this, [this] { ready(); });
}

void Pet::ready()
{
    Value kinds = Value::list();
    for (const Value& row : SQLite::query("SELECT * FROM pet WHERE Rank = 1 ORDER BY PetSortId")) {
        // The mark goes on a copy, so the row from the query stays as it was read. showOwned later
        // replaces the whole row for a pet that the player has.
        kinds.push(row.copy());
        kinds.back().set("isNotActivated", true);
    }
    _list_petHeadList->setRow<PetHeadItem>();
    _list_petHeadList->setLayout(ListLayout::vertical(30));
    _list_petHeadList->setItems(kinds);
    // The listener is added after the rows, so filling the list can't call showSelected. The
    // explicit call further down draws the state without a selection.
    listen(_list_petHeadList.get(), "change", this, &Pet::showSelected);
    _list_PetAdvancedItemList->setRow<PetAdvancedGoodsItem>();
    _list_PetAdvancedItemList->setLayout(ListLayout::horizontal(10));
    showBalances(this, {.gold = _lbl_petGameMoneyNum,
                        .crystals = _lbl_petMoney,
                        .moreGold = _btn_petAddGameMoney,
                        .moreCrystals = _btn_petAddMoneyBt});
    showSelected();
    fade(_container_petBox, true);
    // Asked last, because showOwned looks pets up in the list. Without the rows indexOf would find
    // nothing and the pets would be skipped.
    askView(this, 13800, {}, [this](const Value& pets) { showOwned(pets); });
}

constexpr int kChanged = 13805; ///< pushes the pets that have changed

void Pet::dataReceive(int code, const Value& body)
{
    if (code == kChanged) refresh(body);
}

// The pets -------------------------------------------------------------------------------------------------------

int Pet::indexOf(const char* key, const Value& id) const
{
    const Collection* pets = _list_petHeadList->collection(); // null while the pictures load
    return pets ? findRow(pets->list(), key, id) : -1;
}

void Pet::showOwned(const Value& pets)
{
    if (pets.empty()) {
        follow(openPetStoreWindow);
        return closeWin();
    }
    // -1 stands for none. `last` becomes the lowest owned row in the list whatever the order of
    // the answer: pets at 0, 3 and 1 give 3.
    int last = -1, companion = -1;
    for (const Value& pet : pets) {
        int at = indexOf("PetSortId", pet["PetSortId"]);
        if (at < 0) continue;
        _list_petHeadList->collection()->replace(at, pet);
        if (pet["Status"].toInt() == 1) companion = at;
        last = std::max(last, at);
    }
    // If the player has already picked a row, the choice stays and is only redrawn, since its data
    // may have just been replaced. Otherwise the companion is selected, and the change listener
    // draws it.
    selected().isAbsent() ? _list_petHeadList->setSelectedIndex(companion) : showSelected();
    if (Common::newGuideSortId != NewGuideSort::Pet) return;
    goOnInGuide(NewGuideSort::Pet);
    // During the pet step of the guide this overrides the selection made above.
    _list_petHeadList->setSelectedIndex(last);
}

void Pet::refresh(const Value& pets)
{
    for (const Value& pet : pets) {
        int at = indexOf("PetSortId", pet["PetSortId"]); // the id may also be that of another kind in the table
        if (at < 0) continue;
        Collection& shown = *_list_petHeadList->collection();
        // Kind and id must both match. A push whose id differs from that of the row for its kind
        // changes nothing.
        if (shown[at]["Id"] != pet["Id"]) continue;
        shown.replace(at, pet);
        // The row is updated for any matching pet, but the details and boxes show the selected
        // one, so the rest is skipped for others.
        if (at != _list_petHeadList->selectedIndex()) continue;
        showSelected();
        // The push brings the pet but not the price of its next level, so an open box has to ask
        // again. A pet that has reached the limit gets its box closed there.
        if (isOpen(_container_petLvUpBox)) openPetLvUp();
        if (isOpen(_container_petAdvancedBox)) openPetOrderGoods();
    }
}

void Pet::showSelected()
{
    Value pet = selected();
    _img_petImg->setVisible(!pet.isAbsent());
    // Stars fill up from the first: rank 2 shows stars 1 and 2 and hides 3.
    for (int star = 1; star <= kBestRank; ++star) img_bigstar(star)->setVisible(pet["Rank"].toInt() >= star);
    // Status 1 marks the companion in showOwned, so the button is there for status 0 and not for
    // the pet that already comes along.
    _btn_petFightBt->setVisible(!pet.isAbsent() && pet["Status"].toInt() == 0);
    // The return comes after the visibility changes, so the picture and the fight button disappear
    // when nothing is selected. The texts keep their old values.
    if (pet.isAbsent()) return;
    _lbl_petName->setText(pet["Name"]);
    _lbl_petLvNum->setText(pet["Lv"]);
    _txa_petSkillInfo->setText(pet["SkillInfo"]);
    showStats({{_lbl_PetAbility1, _lbl_petAbilityNum1}, {_lbl_PetAbility2, _lbl_petAbilityNum2}}, pet["AbilityList"],
              "+");
    _img_petImg->setTexture(selectResByName(pet["BigPic"].toText()));
}

void Pet::petFight()
{
    if (selected().isAbsent()) return;
    // The answer only leads to a message. The new status comes with the push, and refresh then
    // hides the button through showSelected.
    askOnce(this, _btn_petFightBt, {13806, kChanged}, {selected()["PetId"]}, [](const Value& status) {
        if (!refused(13806, status)) Common::gameMain->alertMessage(Inter::Pet_JoinBattleSuccess);
    });
}

void Pet::backToRoom()
{
    for (int code : {13801, 13803}) dropAnswers(this, code); // late, they would open a box that the player has closed
    for (const auto& panel : {_container_petLvUpBox, _container_petAdvancedBox})
        if (isOpen(panel)) closeBox(panel);
}

/// Closes the window when the player goes to get what is missing.
static TooPoor leave(Pet* window)
{
    // A weak reference, because the player may set out after this window has gone.
    return {.onWay = [window = Weak<Pet>(window)](int) {
        if (window) window->closeWin();
    }};
}

// Levels ---------------------------------------------------------------------------------------------------------

void Pet::openPetLvUp()
{
    Value pet = selected();
    if (pet.isAbsent()) return;
    if (pet["Lv"].toInt() >= kHighest) {
        Common::gameMain->alertMessage(Inter::Pet_UpgradeMax);
        return backToRoom();
    }
    dropAnswers(this, 13803); // the player wants this box now
    askView(this, _container_petLvUpBox, 13801, {pet["PetId"]}, [this](const Value& info) {
        // The player may have selected another pet while the request was out, and its box mustn't
        // show this price.
        if (info["PetId"] != selected()["PetId"]) return;
        // The level is checked a second time, since a push may have brought the pet to 30 after
        // the request was sent.
        selected()["Lv"].toInt() < kHighest ? showUpgrade(info) : backToRoom();
    });
}

void Pet::showUpgrade(const Value& info)
{
    constexpr int kVipForCrystals = 5;
    constexpr double kFullBar = 189, kBeside = 100, kAlone = 211;
    Value pet = selected(), item = info["GoodsInfo"];
    // Kept for the buttons: itemInfo, gotoPetLvUp and petLvUpMoney take the goods and prices from
    // here.
    _upgrade = info;
    for (Label* level : {_lbl_petLvBefor.get(), _lbl_petLvNow.get()}) level->setText("Lv." + pet["Lv"].toText());
    _lbl_petLvAfter->setText("Lv." + info["NextLv"].toText());
    showStats({{_lbl_petLvUpBefore1, _lbl_petLvUpBeforeNum1}, {_lbl_petLvUpBefore2, _lbl_petLvUpBeforeNum2}},
              pet["AbilityList"]);
    showStats({{_lbl_petLvUpAfter1, _lbl_petLvUpAfterNum1}, {_lbl_petLvUpAfter2, _lbl_petLvUpAfterNum2}},
              info["NextAbilityList"]);
    _lbl_petLvUpExp->setText(fmt::format("{}/{}", info["NowExp"].toInt(), info["MaxExp"].toInt()));
    showBar(_img_petLvUpExpImg, kFullBar, info["NowExp"].toReal(), info["MaxExp"].toReal());
    // The number of level-ups left, 7 for a maximum of 10 with 3 used. Widening the first operand
    // makes the subtraction 64-bit, so it can't overflow an int.
    _lbl_petLvUpResidueDegree->setText(int64_t(info["MaxUpNum"].toInt()) - info["NowUpNum"].toInt());

    _img_petLvUpItem->setTexture(icon(item["Pic"].toText()));
    _lbl_materialName->setText(item["Name"]);
    _lbl_petLvUpItemNum->setText("x" + item["NeedNum"].toText());
    // Having exactly the needed number is enough and gives the good colour.
    _lbl_petLvUpItemNum->setColor(item["NeedNum"].toInt() > item["NowNum"].toInt() ? Tone::Bad : Tone::Good);
    _lbl_petLvUpGameMoney->setText(info["NeedGameMoney"]);
    _lbl_petLvUpMoneyNum->setText(info["NeedMoney"]);
    bool takesCrystals = Common::vipLv >= kVipForCrystals;
    setShown({_img_moneyImg, _lbl_petLvUpMoneyNum, _btn_petLvUpMoney}, takesCrystals);
    // Below VIP level 5 the crystal button is hidden, and this one moves from x 100 to x 211.
    _btn_petLvUpBt->setX(takesCrystals ? kBeside : kAlone);
    // refresh can lead here while the box is open, and then only its contents change. A touch
    // outside goes through backToRoom, so it drops pending answers as well as closing the box.
    if (!isOpen(_container_petLvUpBox)) openBox(_container_petLvUpBox, {.onOutsideTouch = [this] { backToRoom(); }});
    tellGuide("upgrade");
}

void Pet::itemInfo()
{
    if (_upgrade.isRecord()) openGuideWindow(Guide::TIP_TYPE_MATERIAL, _upgrade["GoodsInfo"], leave(this).onWay);
}

void Pet::gotoPetLvUp()
{
    // The material is checked before the gold, and the second check is skipped if the first fails,
    // so the player deals with one shortage at a time.
    if (canGive(_upgrade["GoodsInfo"], leave(this)) && canPay({.gold = _upgrade["NeedGameMoney"].toInt()}, leave(this)))
        raise(_btn_petLvUpBt, false);
}

void Pet::petLvUpMoney()
{
    if (canPay({.crystals = _upgrade["NeedMoney"].toInt()}, leave(this))) raise(_btn_petLvUpMoney, true);
}

void Pet::raise(Node* pressed, bool paysCrystals)
{
    static constexpr const char* kResults[] = {Inter::Pet_UpgradeSuccess_Normal, Inter::Pet_UpgradeSuccess_Double,
                                               Inter::Pet_UpgradeSuccess_Money};
    if (selected().isAbsent() || awaitsAnswer(this, {13801, 13802})) return; // the next price isn't shown yet
    askPerTap(this, pressed, {13802, kChanged}, {selected()["PetId"], int(paysCrystals)}, [](const Value& status) {
        int result = status.toInt();
        // Results 1 to 3 choose the message, so 2 takes kResults[1]. The range check keeps other
        // values from reading outside the table.
        if (!refused(13802, status) && result >= 1 && result <= 3) Common::gameMain->alertMessage(kResults[result - 1]);
    });
}

// Ranks ----------------------------------------------------------------------------------------------------------

void Pet::openPetOrderGoods()
{
    Value pet = selected();
    if (pet.isAbsent()) return;
    if (pet["Rank"].toInt() >= kBestRank) {
        Common::gameMain->alertMessage(Inter::Pet_AdvancedMax);
        return backToRoom();
    }
    // A late answer for the level box would otherwise open it over this one.
    dropAnswers(this, 13801);
    askView(this, _container_petAdvancedBox, 13803, {pet["PetId"]}, [this](const Value& info) {
        if (info["PetId"] != selected()["PetId"]) return;
        // As with levels, the rank may have reached 3 while the request was out.
        selected()["Rank"].toInt() < kBestRank ? showAdvance(info) : backToRoom();
    });
}

void Pet::showAdvance(const Value& info)
{
    Value pet = selected();
    int kind = pet["PetSortId"].toInt(), rank = pet["Rank"].toInt(), next = info["NextRank"].toInt();
    for (int star = 1; star <= kBestRank; ++star) {
        // Going from rank 1 to 2 lights one star on the left side and two on the right.
        img_littleStarBefore(star)->setVisible(rank >= star);
        img_littleStarAffter(star)->setVisible(next >= star);
    }
    showPet(_img_petAdvancedBeforeImg, kind, rank);
    showPet(_img_petAdvancedAfterImg, kind, next);
    showStats(
        {{_lbl_PetAdvancedBefor1, _lbl_PetAdvancedBeforNum1}, {_lbl_PetAdvancedBefor2, _lbl_PetAdvancedBeforNum2}},
        pet["AbilityList"]);
    showStats(
        {{_lbl_PetAdvancedAfter1, _lbl_PetAdvancedAfterNum1}, {_lbl_PetAdvancedAfter2, _lbl_PetAdvancedAfterNum2}},
        info["NextAbilityList"]);
    // These rows are also what gotopetAdvance checks, so the player is held to the list on show.
    _list_PetAdvancedItemList->setItems(info["GoodsList"]);
    if (!isOpen(_container_petAdvancedBox))
        openBox(_container_petAdvancedBox, {.onOutsideTouch = [this] { backToRoom(); }});
}

/// If several materials are missing, names only the last one.
void Pet::gotopetAdvance()
{
    const Collection* materials = _list_PetAdvancedItemList->collection();
    if (!materials || selected().isAbsent() || awaitsAnswer(this, {13803})) return;
    // The test reads i before lowering it, so three materials are visited as 2, 1, 0. An empty
    // list passes straight on to the request.
    for (int i = materials->size(); i-- > 0;)
        if (!canGive((*materials)[i], leave(this))) return;
    // The callback captures nothing and advanced is static, so neither needs this window to exist.
    askOnce(this, _btn_petAdvancedBt, {13804, kChanged}, {selected()["PetId"]}, [](const Value& status) {
        if (!refused(13804, status)) advanced();
    });
}

void Pet::advanced()
{
    constexpr double kAbove = 40; // px above the middle of the screen
    // The effects are added to the main render and not to this window, so closing the window
    // doesn't take them away.
    MainRender* root = Common::gpuStage->mainRender.get();
    root->playEffectByName("fireworks");
    EffectMovie::buildEffectByName(root, "advanced", [root](Ref<EffectMovie> banner) {
        // Centred across: on a screen 1000 wide, a banner of 400 starts at x 300.
        banner->move((Common::screenWidth - banner->width()) / 2,
                     (Common::screenHeight - banner->height()) / 2 - kAbove);
        // The banner plays once, so that it can complete. It then stays for another second before
        // it is removed.
        banner->setLoop(false);
        root->add(banner);
        gameClock().add(banner);
        once(banner.get(), "complete", root,
             [clip = banner.get()] { after(clip, 1000ms, [clip] { clip->removeFromParent(true); }); });
    });
}
