/*
 * Shows five magic arrays, one for each hero class, and sends the requests that activate them or
 * raise their levels. The table rows in `_rows` give ids and activation prices, while the 13400
 * lists fill `_arrays`, where a missing entry means that the array isn't active. Both the first
 * list and later ones go through merge, which redraws the locks and levels and then calls
 * showChosen. That method keeps the price and the goods of the level-up, and upMagic checks these
 * before it pays.
 */
#include "windows/bonus/Magic.h"

#include "data/Common.h"
#include "data/Format.h"
#include "data/HeroClass.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/GuideRows.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "platform/text/Tones.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/goals/Guide.h"
#include "windows/goals/Helper.h"

#include <fmt/format.h>

static WindowMaker maker({.layout = "Magic", .slot = &Common::magicWin, .codes = {13400, 13498}, .closeOrder = 31},
                         [](const Value&) { return make<Magic>(); });
void openMagicWindow() { openWindow("Magic"); }

// The stat that each hero class's magic array raises.
static const struct {
    const char* word;
    // A reference, so the box shows the total as it is when opened and not as it was when this
    // table was built.
    const int& pool;
} kStats[] = {{"生命", Common::magicHp},
              {"魔攻", Common::magicMAtk},
              {"物攻", Common::magicAtk},
              {"魔防", Common::magicMDef},
              {"物防", Common::magicDef}};

// Role ids count from 1 and the table from 0, so role 3 takes the third entry, the one with
// magicAtk. An id outside 1 to 5 would read beyond the table.
static std::string statText(int roleId, const Value& number)
{
    return fmt::format("{} +{}", kStats[roleId - 1].word, number.toText());
}

/// The first stat of a row that isn't 0.
static Value firstEffect(const Value& row)
{
    // The order decides when several stats are set: a row with MDef 20 and Hp 50 gives 20.
    for (const char* stat : {"Atk", "MAtk", "MDef", "Def", "Crit", "Hp", "Mp"})
        if (row[stat].toReal() != 0) return row[stat];
    return {};
}

void Magic::initialize()
{
    showBalances(this, {.gold = _lbl_gameMoneyNum,
                        .crystals = _lbl_moneyNum,
                        .moreGold = _btn_addGameMoneyBt,
                        .moreCrystals = _btn_addMoneyBt});
    _img_select->setTouchable(false);
    for (const Value& row : SQLite::query("SELECT * FROM magic")) _rows[row["RoleId"].toInt()] = row;
    // Fills the labels before the first list arrives. They also stay if array 1 turns out not to
    // be active, because showChosen then returns before it writes them.
    if (Value effect = firstEffect(_rows[1]); !effect.isAbsent()) _lbl_roleAtt->setText(statText(1, effect));
    showLevel(0);
    showExp(0, 0);
    showAttBox(false);
    choose(1);
    goOnInGuide(NewGuideSort::Magic);
    askView(this, 13400, {}, [this](const Value& arrays) { merge(arrays); });
}

void Magic::dataReceive(int code, const Value& body)
{
    if (code == 13400) merge(body);
}

// The arrays -----------------------------------------------------------------------------------------------------

void Magic::merge(const Value& arrays)
{
    for (const Value& array : arrays) {
        // Entries are replaced one by one and the map isn't cleared, so a list with just the
        // changed array leaves the others in place. If arrays 1 and 2 both need goods 7 and the
        // list says that 4 are left for array 1, array 2 gets 4 as well.
        _arrays[array["MagicId"].toInt()] = array;
        Value goods = array["GoodsInfo"];
        for (auto& [id, other] : _arrays) // they may need the same goods, of which there are fewer now
            if (Value same = other["GoodsInfo"]; same.isRecord() && same["GoodsId"] == goods["GoodsId"])
                same.set("Num", goods["Num"]);
    }
    for (int roleId = 1; roleId <= HeroClass::kCount; ++roleId) {
        Value array = arrayOf(roleId);
        img_nounlock(roleId)->setVisible(array.isAbsent());
        qb_roleLvNum(roleId)->setVisible(!array.isAbsent());
        showNumber(qb_roleLvNum(roleId), array["Lv"].toInt(),
                   {.prefix = "res_magicfont", .window = this, .align = Align::Center, .width = 66});
    }
    showChosen();
}

Value Magic::arrayOf(int roleId) const
{
    // find adds no entry, unlike the [] operator, so asking about an inactive array doesn't put it
    // in the map.
    auto found = _arrays.find(roleId);
    return found == _arrays.end() ? Value() : found->second;
}

/// Shows the chosen array. If it isn't active, the values shown before stay.
void Magic::showChosen()
{
    for (int roleId = 1; roleId <= HeroClass::kCount; ++roleId) img_magicname(roleId)->setVisible(roleId == _chosen);
    Value array = arrayOf(_chosen);
    if (array.isAbsent()) return;
    _img_needed->setVisible(true);
    // Negative values are raised to 0, so a NowExp of -1 is shown as 0.
    for (const char* exp : {"NowExp", "MaxExp"}) array.set(exp, std::max(0, array[exp].toInt()));
    int exp = array["NowExp"].toInt(), maxExp = array["MaxExp"].toInt();
    _lbl_roleAtt->setText(
        fmt::format("{} +{}", array["ProInfo"]["EffName"].toText(), array["ProInfo"]["EffNum"].toText()));
    showLevel(array["Lv"].toInt());
    showExp(exp, maxExp);

    MainRender& pictures = *Common::gpuStage->mainRender;
    _gold = array["NeedGameMoney"].toInt();
    _crystals = array["NeedMoney"].toInt();
    _item = array["GoodsInfo"];
    _item.set("NowNum", _item["Num"]); // arrays come with the owned number in `Num`
    // There is room for one currency, so the higher amount is shown: 500 gold and 20 crystals give
    // the gold icon and X500. Equal amounts take the gold icon. `_gold` and `_crystals` keep both,
    // and upMagic checks both.
    _img_itembg1->setTexture(pictures.selectIconByName(_crystals > _gold ? "moneyIcon" : "gameMoneyIcon"));
    _lbl_upGameMoneyNum->setText(fmt::format("X{}", std::max(_gold, _crystals)));
    _img_itembg2->setTexture(pictures.selectIconByName(_item["Pic"].toText()));
    _lbl_upItemNum->setText("X" + _item["NeedNum"].toText());
    _lbl_upItemNum->setColor(_item["Num"].toInt() >= _item["NeedNum"].toInt() ? 0x000000 : Tone::PaperBad);
}

void Magic::showLevel(int lv)
{
    showNumber(_qb_lvNum, lv, {.prefix = "res_magicfont", .window = this, .align = Align::Center, .width = 50});
}

/// Shows "60/100", with the first number aligned to the stroke.
void Magic::showExp(int exp, int maxExp)
{
    constexpr double kBar = 215, kDigits = 80;
    // With a maxExp of 0, exp serves as its own maximum: 30 and 0 reach showBar as 30 of 30.
    showBar(_progress_expframe, kBar, exp, maxExp ? maxExp : exp);
    showNumber(_qb_leftExpNum, exp,
               {.prefix = "res_15blackfont", .window = this, .align = Align::Right, .width = kDigits});
    showNumber(_qb_rightExpNum, maxExp, {.prefix = "res_15blackfont", .window = this});
}

void Magic::choose(int roleId)
{
    constexpr double kEdge = 18;
    _chosen = roleId;
    _img_select->move(img_roleimage(roleId)->x() - kEdge, img_roleimage(roleId)->y() - kEdge);
    showChosen();
}

void Magic::optHero(int roleId) { choose(roleId); }

// Activating and breaking through --------------------------------------------------------------------------------

void Magic::openHero(int roleId)
{
    constexpr int kHeroesHelp = 5;
    // Choosing comes first, so the window shows this class even when one of the checks below ends
    // the call.
    choose(roleId);
    if (!Common::roleInfoList[size_t(roleId)])
        return confirm(this, strReplace(Inter::Magic_NoHaveHero, getRoleName(roleId)),
                       [] { follow([] { openHelperWindow(kHeroesHelp); }); });
    if (isTooSoon(this)) return; // it may be active
    // Activation takes its price and id from the table row, so a class without one is skipped. If
    // the array is already active, the tap has just chosen it.
    if (_rows.count(roleId) && arrayOf(roleId).isAbsent()) activate(_rows[roleId]);
}

/// The question names only the higher price, but the player must be able to pay both.
void Magic::activate(const Value& row)
{
    int gold = row["NeedGameMoney"].toInt(), crystals = row["NeedMoney"].toInt();
    const char* question = gold > crystals ? Inter::Magic_NeedOpen1 : Inter::Magic_NeedOpen2;
    // The lambda holds its own copies of the row and both amounts, as the parameter and the locals
    // may be gone when the player answers.
    confirm(this, strReplace(question, std::max(gold, crystals)), [=, this] {
        if (canPay({.gold = gold, .crystals = crystals})) pay(13402, row["Id"]);
    });
}

void Magic::upMagic()
{
    Value array = arrayOf(_chosen);
    // The experience must be full: 60 of 100 ends here with a message, 100 of 100 goes on.
    if (array["NowExp"].toInt() < array["MaxExp"].toInt()) return Common::gameMain->alertMessage(Inter::Magic_NeedExp);
    // Goods are checked before money, and the first shortage ends the chain. The request carries
    // the id of the table row, not the role id.
    if (canGive(_item) && canPay({.gold = _gold, .crystals = _crystals})) pay(13401, _rows[_chosen]["Id"]);
}

/// The changed array arrives in a new list (13400).
void Magic::pay(int code, const Value& id)
{
    // On success this callback draws nothing. The window changes when dataReceive passes the list
    // on to merge.
    askOnce(this, _btn_upMagicBt, {code, 13400}, {id}, [code](const Value& status) { refused(code, status); });
}

void Magic::itemWay()
{
    // `_item` isn't a record until showChosen has met an active array.
    if (_item.isRecord()) openGuideWindow(Guide::TIP_TYPE_MATERIAL, _item);
}

// The sums of all arrays -----------------------------------------------------------------------------------------

void Magic::showAttBox(bool shown)
{
    // The open button is the opposite of the box and its close button, so the player sees one of
    // the two buttons at a time.
    _container_magicAttBox->setVisible(shown);
    _btn_img_closeMagicAttBt->setVisible(shown);
    _btn_openMagicAttBt->setVisible(!shown);
}

void Magic::magicAttBox()
{
    int line = 0;
    // Labels 1 to 5 follow this order and not the role ids: label 1 gets role 3's stat and label 5
    // gets role 1's.
    for (int roleId : {3, 2, 5, 4, 1}) lbl_magicAtt(++line)->setText(statText(roleId, kStats[roleId - 1].pool));
    showAttBox(true);
}

void Magic::closeMagicAttBox() { showAttBox(false); }
