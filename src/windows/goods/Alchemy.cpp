/*
 * Runs the crafting window: a list of recipes, up to three materials for the chosen one, and a box
 * that leads to the street where a material is found. Recipes arrive by request or as a message
 * and fill the list; its change event asks for the materials, and their answer sets _hasAll,
 * _sources and the craft button. A craft sends the recipe, lowers its count on success and asks
 * for the materials again, so that answer also shows the success effect.
 */
#include "windows/goods/Alchemy.h"

#include "data/Common.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kestor/Places.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/assets/SoundAction.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "kit/Money.h"
#include "kit/Pictures.h"
#include "windows/goods/AlchemyListItem_Alchemy.h"
#include "windows/goods/Vip.h"

#include <algorithm>

static WindowMaker maker(
    {.layout = "Alchemy", .slot = &Common::alchemyWin, .codes = {11000, 11099}, .lock = Lock::Honour, .closeOrder = 5},
    [](const Value&) { return make<Alchemy>(); });
void openCookWindow() { openWindow("Alchemy"); }

void Alchemy::initialize()
{
    constexpr int kRecipeGroup = 2;
    showOnly({}, {_miniWinBox, _vipSignBox, _alchemyMinBox3, _alchemyMaterialBox1, _alchemyMaterialBox2,
                  _alchemyMaterialBox3});
    showBalances(this, {.gold = _gameMoney, .crystals = _money, .moreGold = _addGameMoney, .moreCrystals = _addMoney});
    _alchemyList->setRow<AlchemyListItem_Alchemy>();
    _alchemyList->setLayout(ListLayout::vertical(6));
    _alchemyList->selectionKey = "Id";
    listen(_alchemyList.get(), "change", this, &Alchemy::choose);
    // Boxes and _sources both count from 1, so the touched box's number is the index that
    // showSource() needs.
    for (int i = 1; i <= kMaterials; ++i)
        listen(alchemyMaterialBox(i), TouchEvent::kType, this, [=, this](TouchEvent& event) {
            if (event.touch(alchemyMaterialBox(i), TouchPhase::Began)) showSource(i);
        });
    askView(this, _alchemyList, 11000, {kRecipeGroup}, [this](const Value& recipes) { showRecipes(recipes); });
}

void Alchemy::dataReceive(int code, const Value& body)
{
    if (code == 11000) showRecipes(body);
}

// Recipes ------------------------------------------------------------------------------------------------------

void Alchemy::showRecipes(const Value& recipes)
{
    recipes.sortByText("Num", true); // as text: "9", "3", "12"
    _alchemyList->setItems(recipes);
}

void Alchemy::choose()
{
    Value recipe = _alchemyList->selectedItem();
    if (recipe.isAbsent()) return;
    _alchemyImg->setTexture(icon(recipe["Pic"].toText()));
    _alchemyName->setText(recipe["Name"]);
    // Only the part after the first line break is shown, up to the next one; a text without a
    // break leaves the label empty.
    std::vector<std::string> info = split(recipe["Info"].toText(), "<br />");
    _alchemyInfo->setText(info.size() > 1 ? info[1] : "");
    // A success of the previous recipe must not play its effect over the new picture.
    _isMade = false;
    _alchemyBt->setTouchable(false); // until the materials arrive
    askMaterials();
}

// Materials ----------------------------------------------------------------------------------------------------

void Alchemy::askMaterials()
{
    askView(this, 11001, {_alchemyList->selectedItem()["Id"]}, [this](const Value& materials) {
        // Reading the flag also clears it, so one success plays the effect once, however often the
        // materials are read.
        if (std::exchange(_isMade, false)) {
            playOver(this, _alchemyImg, "alchemyEffect");
            SoundAction::playSound("uplevel");
        }
        showMaterials(materials);
    });
}

void Alchemy::showMaterials(const Value& materials)
{
    constexpr double kStep = 169; // fewer materials are centred
    // Two materials shift the box by (3 - 2) * 169 / 2 = 84.5, one by 169; three or more leave it
    // at 0.
    _materialsBox->setX(std::max(kMaterials - materials.size(), 0) * kStep / 2);
    _hasAll = true;
    _alchemyBt->setTouchable(true);
    for (int i = 1; i <= kMaterials; ++i) {
        const Value& material = materials[i - 1];
        alchemyMaterialBox(i)->setVisible(material.isRecord());
        if (!material.isRecord()) continue;
        // One shortage is enough: 2 of 3 needed makes it false, and later materials can't make it
        // true again.
        _hasAll = _hasAll && material["NowNum"].toInt() >= material["NeedNum"].toInt();
        alchemyMaterialImg(i)->setTexture(icon(material["Pic"].toText()));
        alchemyMaterialName(i)->setText(material["Name"]);
        showNeeded(alchemyMaterialNum(i), material, true);
        _sources[size_t(i)] = sourceOf(material["SendCityStreetId"].toInt());
    }
}

Alchemy::Source Alchemy::sourceOf(int streetId)
{
    // The inner joins give no row if the street lacks a chapter or a layout; street is then empty
    // and showSource() does nothing. With several layouts the one with the lowest Id gives the
    // chapter.
    Value row =
        SQLite::rowById("SELECT s.StreetName, l.ChapterId FROM citystreet s JOIN chapter c ON c.Id = s.ChapterId "
                        "JOIN citylayout l ON l.CityStreetId = s.Id WHERE s.Id = :id ORDER BY l.Id LIMIT 1",
                        streetId);
    return {row["StreetName"].toText(), streetId, row["ChapterId"].toInt()};
}

void Alchemy::showSource(int material)
{
    const Source& source = _sources[size_t(material)];
    if (source.street.empty() || Common::series == Series::Trial) return;
    if (Common::isCityOut) return Common::gameMain->alertMessage(Inter::City_isOut);
    // A copy, so the open box keeps its target when showMaterials() refills _sources.
    _source = source;
    _materialPlace->setText(source.street);
    fade(_alchemyMinBox3, true);
}

void Alchemy::hideMinBox() { fade(_alchemyMinBox3, false); }

void Alchemy::gotoMapAlchemy()
{
    hideMinBox();
    if (_source.streetId > 0) goTo(Place::ChapterMap, _source.streetId, _source.chapterId);
}

// Crafting -----------------------------------------------------------------------------------------------------

void Alchemy::makeAlchemy()
{
    Value recipe = _alchemyList->selectedItem();
    if (recipe.isAbsent()) return;
    // Complete materials craft at once. Otherwise the player may pay instead, if his VIP rights
    // allow that, and payStoneAlchemy() crafts after he confirms.
    if (_hasAll) return craft(false);
    if (!Common::vipIsAllowBuyAlchemy) return openBox(_vipSignBox, {.darkness = 0});
    _alchemyMoney->setText(recipe["NeedMoney"].toInt());
    openBox(_miniWinBox, {.darkness = 0});
}

void Alchemy::payStoneAlchemy()
{
    closeMiniWin();
    if (!Common::vipIsAllowBuyAlchemy) return Common::gameMain->alertMessage(Inter::Common_NeedVipLv);
    craft(true);
}

void Alchemy::craft(bool pays)
{
    Value recipe = _alchemyList->selectedItem();
    if (recipe.isAbsent()) return;
    askPerTap(this, _alchemyBt, 11002, {recipe["Id"], int(pays)}, [=, this](const Value& status) {
        bool isMade = !refused(11002, status);
        Collection* recipes = _alchemyList->collection(); // may have been read again since
        int row = findRow(recipes->list(), "Id", recipe["Id"]);
        if (isMade && row >= 0) {
            (*recipes)[row].set("Num", int64_t((*recipes)[row]["Num"].toInt()) - 1);
            recipes->update(row);
        }
        // If another recipe was chosen meanwhile, its picture must not get the effect.
        _isMade = isMade && row == _alchemyList->selectedIndex();
        // Asked after a refusal too, so the amounts shown are read anew either way.
        askMaterials();
    });
}

void Alchemy::closeMiniWin() { closeBox(_miniWinBox); }
void Alchemy::closeVipBox() { closeBox(_vipSignBox); }

void Alchemy::gotoVipWIn()
{
    closeVipBox();
    follow([] { openVipWindow(); });
}
