/*
 * Shows the outfits of a hero's class, with their price, time left and effects, and lets the
 * player buy them or put them on. chooseHero reads the class's outfits from the local database and
 * asks the server which are owned; show then draws the figure and the details of one. showInfo
 * leaves that row in _currObj, which buyClothes and putOnClothes act on, so it has to run before
 * them.
 */
#include "windows/heroes/role/Fashions.h"

#include "data/Inter.h"
#include "data/RoleObj.h"
#include "data/SQLite.h"
#include "kit/Ask.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Heroes.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "windows/heroes/role/Role.h"

#include <algorithm>

namespace role
{

constexpr int kOutfits = 3; // of each class
constexpr Point kFeet{170, 245};
constexpr double kFigure = 1.7; // times the size in the street

std::string timeLeft(int seconds)
{
    constexpr int kHour = 3600;
    // 0 gives "已到期", 3599 still gives minutes and seconds, and 3600 is the first to give hours.
    std::string text = seconds <= 0      ? "已到期"
                       : seconds < kHour ? converSecondToMinString(seconds)
                                         : converSecondToHourString(seconds);
    return Inter::Activies_RemainingTime + text;
}

void Fashions::start() { _role._btn_putOnClothes->setDisabledSkin(make<Image>(_role.selectResByName("grayapparel"))); }

void Fashions::chooseHero(int roleId)
{
    _myInfoArr = SQLite::queryById("SELECT * FROM equipfashion WHERE RoleId = :id", roleId);
    // With 0, refresh does nothing until an outfit has been shown for the new hero.
    __clothesId = 0;
    askView(&_role, _role._container_newClothesBox, 10150, {roleId}, [this](const Value& owned) {
        // An answer that isn't a list counts as owning nothing.
        _webInfoArr = owned.isList() ? owned : Value::list();
        showInfo(std::max(__clothesId, 1));
    });
}

void Fashions::openNewClothes()
{
    // The figure is drawn once more when the outfits are loaded. An id of 0 means that another
    // hero has been chosen and nothing has been shown for him yet.
    keepOutfitsLoaded(&_role, [this] {
        if (__clothesId) initClothes(_role.hero()->RoleId, __clothesId);
    });
    show(1);
    _role.open(_role._container_newClothesBox);
}

void Fashions::show(int clothesId)
{
    initClothes(_role.hero()->RoleId, clothesId);
    showInfo(clothesId);
}

void Fashions::initClothes(int roleId, int clothesId)
{
    // clothesId counts from 1 but the rows from 0, here and in showInfo.
    __clothesId = clothesId;
    showOutfit(_role._container_newClothesBox, roleId, clothesId, kFeet, kFigure);
    for (int n = 1; n <= kOutfits; ++n)
        if (std::string icon = _myInfoArr[n - 1]["Pic"].toText(); !icon.empty())
            _role.img_clothesImg(n)->setTexture(::icon(icon));
}

void Fashions::showInfo(int clothesId)
{
    Value row = _myInfoArr[clothesId - 1], owned;
    // Without a row the details and _currObj stay as they were.
    if (!row.isRecord()) return;
    _currObj = row;
    // owned stays absent if no record matches, and the buttons, price and countdown below depend
    // on that.
    for (const Value& one : _webInfoArr)
        if (one["EquipFashionId"] == row["Id"]) owned = one;

    _role._btn_buyClothesBt->setVisible(!owned.isRecord());
    _role._btn_putOnClothes->setVisible(owned.isRecord());
    // The outfit that the hero already wears can't be put on again; the button then has the grey
    // skin from start.
    _role._btn_putOnClothes->setEnabled(row["FashionId"].toInt() != _role.hero()->FashionId);

    _role._lbl_clothesName->setText(row["Name"]);
    _role._txa_clothesInfo->setText(row["Info"]);
    // One label serves both kinds of attack and shows the larger: Atk 0 and MAtk 120 give 120.
    _role._lbl_clothesAddAtk->setText(std::max(row["Atk"].toInt(), row["MAtk"].toInt()));
    _role._lbl_clothesAddCrit->setText(row["Crit"]);
    _role._lbl_clothesAddDef->setText(row["Def"]);
    _role._lbl_clothesAddMagicdef->setText(row["MDef"]);
    _role._lbl_clothesAddHp->setText(row["HP"]);

    // An owned outfit counts as price 0, which hides the price like that of a free one.
    int price = owned.isRecord() ? 0 : row["NeedMoney"].toInt();
    _role._clothesPriceImg->setVisible(price > 0);
    _role._payMoney->setVisible(price > 0);
    if (price > 0) showNumber(_role._payMoney, price, {.prefix = "res_szfont", .window = &_role});

    // The countdown for the outfit shown before must stop first, or it would go on writing into
    // the same label.
    _time.stop();
    _role._lbl_clothesPrice->setText("");
    if (std::string end = owned["EndTimer"].toText(); !end.empty())
        _time.start(&_role, TimeDifferenceByString("", end),
                    [this](int left) { _role._lbl_clothesPrice->setText(timeLeft(left)); });
}

void Fashions::buyClothes()
{
    if (awaitsAnswer(&_role, {10150})) return; // he may own it
    if (!canPay({.crystals = _currObj["NeedMoney"].toInt()})) return;
    askOnce(&_role, _role._btn_buyClothesBt, 10151, {_currObj["Id"]}, [this](const Value& bought) {
        if (!bought.isList() && refused(10151, bought)) return;
        // The new record is added here, so that show finds the outfit as owned without asking for
        // the list again.
        _webInfoArr.push(bought[0]);
        show(std::max(__clothesId, 1));
    });
}

// Nothing changes on screen here; the figure and the button follow when refresh is called.
void Fashions::putOnClothes() { tell(10152, {_role.hero()->Id, _currObj["Id"]}); }

void Fashions::refresh()
{
    if (!__clothesId) return;
    show(__clothesId);
    if (_role._container_newClothesBox->visible()) playWearEffect();
}

void Fashions::playWearEffect()
{
    Container* box = _role._container_newClothesBox;
    const Node* figure = box->child("outfit");
    // There is no figure to play over until an outfit has been drawn.
    if (!figure) return;
    Rect place = figure->bounds(box);
    playClip(box, _role.selectResArrByName("weareffects"), {place.x + place.width / 2, place.y + place.height / 2},
             {.fps = 0});
}

} // namespace role
