/*
 * Runs the two boxes that raise an item: strengthening, and advancing it to its next form. Opening
 * either one shows the box at once and asks for a preview that fills it. Both end in `raise`,
 * which sends the same request, but strengthening first has to get past the cooling time. That
 * time is kept in `Common`, while the price and the materials of the last previews are kept here
 * for the checks on a tap.
 */
#include "windows/heroes/role/Upgrades.h"

#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "kit/Visual.h"
#include "windows/goals/Guide.h"
#include "windows/heroes/role/Role.h"

#include <fmt/format.h>

namespace role
{

// The numbers themselves are sent with request 10116: 0 pays to end the cooling time, 1 only asks
// what that would cost. The order therefore matters.
enum CoolingPrice { Pay, AskPrice };

void Upgrades::start()
{
    _rankBar_intensify = rankBarAt(&_role, _role._lbl_equipName, {140, 4});
    _rankBar_upgrade1 = rankBarAt(&_role, _role._lbl_breakBeforName, {10, 32});
    _rankBar_upgrade2 = rankBarAt(&_role, _role._lbl_breakAfterName, {10, 32});
    // The pictures are numbered from 1, the count labels from 0. Both stay hidden until
    // `showMaterials` knows which are needed.
    for (int i = 0; i < 3; ++i) {
        Image* picture = _role.img_breakImg(i + 1);
        _numLab[size_t(i)] = addCount(picture);
        setShown({picture, _numLab[size_t(i)]}, false);
    }
}

// Strengthening ----------------------------------------------------------------------------------------------

void Upgrades::openStrengthen()
{
    _role._btn_strengthenBt10->setVisible(Common::vipIsOpenStrengthenTen);
    // The single button makes room if the one for ten times is shown beside it.
    _role._btn_strengthenBt->setX(Common::vipIsOpenStrengthenTen ? 285 : 205);
    _role._container_equipBreakBox->setVisible(false);
    _role.open(_role._container_strengthenBox);
    // The item is captured with the request, so that its name and picture fit the preview even if
    // another item has been chosen by then.
    askView(&_role, _role._container_strengthenBox, 10112, {_role._nowItem["UserBagId"]},
            [this, item = _role._nowItem](const Value& preview) { showPreview(item, preview); });
}

void Upgrades::showPreview(const Value& item, const Value& preview)
{
    // Done before the check below, because the cooling time is valid for later taps even if the
    // box has been closed.
    updateTime(preview);
    if (!_role._container_strengthenBox->visible()) return; // closed meanwhile
    showEquip(&_role, {_role._img_equipImg, _role._lbl_equipName, _rankBar_intensify, _role._qb_strengthenLv}, item);
    for (int n : {1, 2}) {
        Value effect = preview["EffList"][n - 1];
        showEffect(_role.lbl_abilityBefor(n), _role.lbl_abilityBeforNum(n), effect["EffName"], effect["NowNum"]);
        showEffect(_role.lbl_abilityAfter(n), _role.lbl_abilityAfterNum(n), effect["EffName"], effect["NextNum"]);
    }
    // `strengthen` checks a tap against this price, so it is as recent as the last preview shown.
    _needGameMoney = preview["NeedGameMoney"].toInt();
    _role._lbl_strengthenMoney->setText(_needGameMoney);
    markPrice(_role._lbl_strengthenMoney, Common::gameMoney);
    tellGuide("previewed");
}

// True while a preview of either box or the raise itself is unanswered. Until then the price and
// materials may be those of the item before, so taps are ignored.
bool Upgrades::isWaiting() const { return awaitsAnswer(&_role, {10112, 10113, 10114}); }

void Upgrades::strengthen(Node* pressed, bool tenTimes)
{
    if (isWaiting()) return;
    // Only a single strengthening is compared with the price of the preview, which is for one
    // step. For ten, the answer to the request decides.
    if (!tenTimes && !canPay({.gold = _needGameMoney})) return Common::gameMain->alertMessage(Inter::Role_NoMoney);
    // Without cooling, the request goes out directly. Otherwise the price for ending the wait is
    // asked first, which also reveals whether the wait is already over.
    if (!Common::isStopStrengthen) return raise(pressed, tenTimes);
    askPerTap(&_role, pressed, {10116, 10115}, {int(AskPrice)},
              [=, this, item = _role._nowItem["UserBagId"]](const Value& price) {
                  if (refused(10116, price)) return;
                  // A price above zero means that the wait still runs, so the player is offered to
                  // pay. Zero means that it has ended, and the tap goes ahead as if there had been
                  // no wait.
                  if (price.toInt()) return offerToEndWait(price);
                  Common::isStopStrengthen = false; // it is over
                  // The player may have chosen another item while the price was being asked, and
                  // the tap wasn't meant for that one.
                  if (item == _role._nowItem["UserBagId"]) raise(pressed, tenTimes);
              });
}

void Upgrades::raise(Node* pressed, bool tenTimes)
{
    constexpr int kNoMaterial = -3;
    // For missing material the list from the last advance preview is gone through, stopping at the
    // first one for which `canGive` says no. Other statuses are left to `refused`.
    auto answered = [this](const Value& status) {
        if (status.toInt() != kNoMaterial) return void(refused(10113, status));
        for (const Value& material : _infoArr)
            if (!canGive(material)) return;
    };
    askPerTap(&_role, pressed, {10113, 10111}, {_role._nowItem["UserBagId"], int(tenTimes)}, answered);
}

void Upgrades::updateTime(const Value& cooling)
{
    Common::isStopStrengthen = cooling["IsStopStrengthen"].toBool();
    Common::strengthenTimer = cooling["TimeNum"].toInt();
}

void Upgrades::offerToEndWait(const Value& price)
{
    // The remaining time is written once, when the question is put; it doesn't count down in the
    // text.
    std::string left = "\n剩余 " + converSecondToMinString(Common::strengthenTimer);
    confirm(&_role, strReplace(Inter::Role_ConfirmClearTime, price) + left, [this] {
        askOnce(&_role, nullptr, {10116, 10115, 10112}, {int(Pay)},
                [](const Value& status) { refused(10116, status); });
    });
}

// Advance ----------------------------------------------------------------------------------------------------

void Upgrades::openAdvance()
{
    // The two boxes replace each other; `openStrengthen` hides this one in the same way.
    _role._container_strengthenBox->setVisible(false);
    _role.open(_role._container_equipBreakBox);
    askView(&_role, _role._container_equipBreakBox, 10114, {_role._nowItem["UserBagId"]},
            [this, item = _role._nowItem](const Value& preview) { showBreak(item, preview); });
}

void Upgrades::showBreak(const Value& now, const Value& preview)
{
    // Stored even if the box has been closed, since `raise` and `showTipInfo` read the materials
    // from here.
    _infoArr = preview["MatList"];
    if (!_role._container_equipBreakBox->visible()) return; // closed meanwhile
    Value next = preview["NextEquipInfo"];
    showEquip(&_role, {_role._img_breakBeforImg, _role._lbl_breakBeforName, _rankBar_upgrade1}, now);
    showEquip(&_role, {_role._img_breakAfterImg, _role._lbl_breakAfterName, _rankBar_upgrade2}, next);
    for (int n : {1, 2}) {
        // The new effect is copied, because `WashNum` is written into it below and the preview
        // itself should stay as received.
        Value old = now["EffList"][n - 1], better = next["EffList"][n - 1].copy();
        if (old.isRecord() && better.isRecord())
            better.set("WashNum", old["WashNum"]); // what recasting has added stays
        else
            old = better = Value();
        showEffect(_role.lbl_breakBeforAbility(n), _role.lbl_breakBeforNum(n), old["EffName"], effectNumber(old));
        showEffect(_role.lbl_breakAfterAbility(n), _role.lbl_breakAfterNum(n), better["EffName"], effectNumber(better));
    }
    if (_infoArr.isList()) showMaterials(_infoArr);
    _role.startGuide(NewGuideSort::BreakUpEquip);
}

void Upgrades::showMaterials(const Value& materials)
{
    constexpr double kStep = 140; // if there are fewer, they are centred
    int shown = 0;
    for (int i = 0; i < 3; ++i) {
        Value material = materials[i];
        // A material without a `Need` field counts as needed; it is hidden only if the field is
        // there and zero, or if the list is shorter than three.
        bool isNeeded = material.isRecord() && (!material.has("Need") || material["Need"].toInt() != 0);
        Image* picture = _role.img_breakImg(i + 1);
        Label *name = _role.lbl_breakImgName(i + 1), *count = _numLab[size_t(i)];
        setShown({picture, name, count}, isNeeded);
        if (!isNeeded) continue;
        ++shown;
        picture->setTexture(icon(material["Pic"].toText()));
        name->setText(material["Name"]);
        showCount(count, material);
    }
    // Three materials leave the row at 0, two move it to 70 and one to 140.
    _role._container_breakGoods->setX((3 - shown) * kStep / 2);
}

void Upgrades::advance()
{
    // Advancing doesn't check the cooling time, and always goes one step.
    if (!isWaiting()) raise(_role._btn_jinjie2, false);
}

void Upgrades::showTipInfo(int number)
{
    // `number` counts from 1, like the pictures. An empty place, or a material of which exactly
    // the needed number is held, opens no tip.
    Value material = _infoArr[number - 1];
    if (!material.isRecord() || material["NeedNum"].toInt() == material["NowNum"].toInt()) return;
    if (Common::isCityOut) return Common::gameMain->alertMessage(Inter::City_isOut);
    openGuideWindow(Guide::TIP_TYPE_MATERIAL, material);
}

} // namespace role
