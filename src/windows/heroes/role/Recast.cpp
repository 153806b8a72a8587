/*
 * Runs the recast box for the chosen item. `ask` requests a preview, and `show` fills the box from
 * the item and that preview, remembers the costs and opens the box last. `recast` checks those
 * remembered costs before it sends anything, so it depends on a preceding `show`. Since the box
 * opens on an answer, `callOff` lets the window drop an answer that would come too late.
 */
#include "windows/heroes/role/Recast.h"

#include "data/Common.h"
#include "data/GoodsSort.h"
#include "data/Inter.h"
#include "data/RoleObj.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Money.h"
#include "windows/heroes/role/Role.h"

#include <fmt/format.h>

namespace role
{

// The maximum is cut to a whole number before comparing, as it is in the box: with a `MaxWashNum`
// of 12.7, a `WashNum` of 12 already counts as full. An item without effects counts as fully
// recast.
bool isFullyRecast(const Value& item)
{
    const Value effects = item["EffList"];
    for (const Value& effect : effects)
        if (effect["WashNum"].toReal() < int(effect["MaxWashNum"].toReal())) return false;
    return true;
}

void Recast::start() { _rankBar_recastInfo = rankBarAt(&_role, _role._equitNameForRecost); }

void Recast::ask()
{
    // The item is captured together with the request, so the answer is shown with the item it was
    // asked for, even if another has been chosen since.
    askView(&_role, _role._recastBox, 10122, {_role._nowItem["UserBagId"]},
            [this, item = _role._nowItem](const Value& preview) { show(item, preview); });
}

void Recast::callOff() { dropAnswers(&_role, 10122); }

void Recast::show(const Value& item, const Value& preview)
{
    showEquip(&_role, {_role._recastEquitImg, _role._equitNameForRecost, _rankBar_recastInfo, _role._recastEquitLvNum},
              item);

    int material = preview["MatId"].toInt();
    // Starts from zero, so that a material that isn't among the four stones counts as none held
    // rather than keeping the number of the previous item.
    _nowMaterialNum = 0;
    for (int n = 1; n <= 4; ++n) {
        Value stone = preview["MatList"][n - 1];
        _role.recastMetal(n)->setText(stone["NowNum"].toInt());
        if (stone.isRecord() && stone["MatId"].toInt() == material) _nowMaterialNum = stone["NowNum"].toInt();
    }

    // An item may have fewer than two effects. The missing row is then hidden and its texts
    // emptied, so nothing stays from the item shown before.
    for (int n : {1, 2}) {
        Value effect = item["EffList"][n - 1];
        bool is = effect.isRecord();
        _role.abilityWash(n)->setVisible(is);
        showEffect(_role.abilityName(n), _role.abilityNum(n), effect["EffName"],
                   is ? Value(int(effect["EffNum"].toReal())) : Value());
        _role.abilityAdd(n)->setText(effect["WashNum"].toText());
        _role.abilityMax(n)->setText(is ? fmt::format("({})", int(effect["MaxWashNum"].toReal())) : "");
    }

    _needMaterialNum = preview["NeedNum"].toInt();
    _needGameMoney = preview["NeedGameMoney"].toInt();
    _role._recostNeedGameMoney->setText(_needGameMoney);
    markPrice(_role._recostNeedGameMoney, Common::gameMoney);
    _role._costMetal->setText(_needMaterialNum);
    markPrice(_role._costMetal, _nowMaterialNum);
    // Pictures are numbered from 1: the material equal to `FirstRecastStone` gives "recastimage1",
    // the next one "recastimage2".
    _role._stoneImg->setTexture(
        _role.selectResByName(fmt::format("recastimage{}", material - GoodsId::FirstRecastStone + 1)));
    _role._stoneImg->setWidth(30);
    _role._stoneImg->setHeight(30);
    _role.open(_role._recastBox);
}

void Recast::recast()
{
    // Material is checked first, then gold, then the maximum, and the first failure ends the tap
    // without a request. Holding exactly the needed number is enough.
    if (_needMaterialNum > _nowMaterialNum) return _role.open(_role._container_roleMinBox1);
    if (!canPay({.gold = _needGameMoney})) return Common::gameMain->alertMessage(Inter::Recast_NoEnoughMoney);
    if (isFullyRecast(_role._nowItem)) return Common::gameMain->alertMessage(Inter::Recast_MaxNum);
    constexpr int kNormal = 0;
    askPerTap(&_role, _role._recastBt, {10123, 10111}, {_role._nowItem["UserBagId"], _role.hero()->Id, kNormal},
              [](const Value& status) { refused(10123, status); });
}

} // namespace role
