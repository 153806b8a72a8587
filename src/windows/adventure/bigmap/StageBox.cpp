/*
 * Fills and opens the box of a normal stage and sends the request to enter it. show() reads the
 * stage's texts, cost and goods from the local database and its progress from the map's list of
 * stages, then fills four places for rewards and four for drops. The pictures carry their own tip
 * text, which the listeners from start() read when touched. enter() works on the map's chosen
 * stage, not on an argument, and decides between that stage, the street of the first task and a
 * run left earlier. All these requests go through send().
 */
#include "windows/adventure/bigmap/StageBox.h"

#include "city/City.h"
#include "data/Format.h"
#include "data/Game.h"
#include "data/HeroClass.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/Numbers.h"
#include "kit/Visual.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/bigmap/ChapterStages.h"
#include "windows/adventure/bigmap/Sweeps.h"
#include "windows/adventure/StageGoods.h"

namespace bigmap
{

// Both rows of pictures have this many places. The controls are numbered from 1, the lists of
// goods from 0.
constexpr int kPlaces = 4;

// The box ----------------------------------------------------------------------------------------------------------

void StageBox::start()
{
    for (int i = 1; i <= kPlaces; ++i) {
        _map.getItem(i)->setTouchable(false);
        for (MyImage* icon : {_map.img_dropItem(i), _map.img_pickIcon(i)})
            listen(icon, TouchEvent::kType, &_map, [icon](TouchEvent& event) {
                // The text is read at the time of the touch, so show() can change it without a new
                // listener. A place without a text gives no tip.
                if (event.touch(icon, TouchPhase::Ended) && !icon->data.text().empty())
                    callOut(icon, icon->data.text(), "any", true);
            });
    }
}

void StageBox::show(int stage)
{
    Value row = streetRow(stage);
    bool isCleared = _map._stages->record(stage)["IsReward"].toBool();
    // The cost must be stored before showButtons() runs, because that divides the stamina by it to
    // count the possible sweeps.
    _map.__mobility = costOf(stage, false);
    showNumber(_map._qb_fatigue, _map.__mobility, {.prefix = "numfont"});
    _map._lbl_streetName->setText(row["StreetName"]);
    _map._txa_roomInfo->setText("    " + row["Info"].toText());
    _map._img_receiveReward->setVisible(isCleared);
    _map._sweeps->showButtons();

    // A stage needn't have a row here. Then `goods` is no record, the hint stays empty and the
    // default drops aren't used either.
    Value goods =
        SQLite::rowById("SELECT GoodsArr_Pick, GoodsArr_Down FROM streetgoods_as WHERE CityStreetId = :id", stage);
    _map._termInfo->setText(goods.isRecord() ? Inter::BigMap_SaveTip : "");
    showRewards(goods, isCleared);
    showDrops(goods);
    openBox(_map._container_miniWindowBox, {.darkness = 0.75});
    _map.report("normalBox");
}

void StageBox::close() { closeBox(_map._container_miniWindowBox); }

/// A prefix such as "战士—" for equipment that only one class can wear. Its picture is named "equip1_2_3" after class,
/// place and rank.
static std::string classBefore(const std::string& pic)
{
    // For "equip1_2_3" the last character of the first part is 1, which gives "战士—". Index 0 is
    // only a filler, so that the classes count from 1. A name without "_" or without a positive
    // second number gets no prefix.
    constexpr const char* kClasses[] = {"", "战士", "魔法师", "弓箭手", "炼金师", "刺客"};
    auto parts = split(pic, "_");
    if (parts.size() < 2 || parts[0].empty() || Value(parts[1]).toInt() <= 0) return {};
    int role = Value(parts[0].substr(parts[0].size() - 1)).toInt();
    return HeroClass::isHero(role) ? std::string(kClasses[role]) + "—" : "";
}

static void showIcon(MyImage* place, const std::string& pic, const std::string& tip)
{
    // An unused place is only hidden. It keeps its old picture and text until it is filled again.
    place->setVisible(!pic.empty());
    if (pic.empty()) return;
    place->setTexture(icon(pic));
    place->actualSize();
    place->data = tip;
}

void StageBox::showRewards(const Value& goods, bool isCleared)
{
    auto rewards = stageGoods(goods["GoodsArr_Pick"].toText());
    // Fills up with empty entries or cuts off the surplus, so the loop can read all four places
    // without a check.
    rewards.resize(kPlaces);
    for (int i = 1; i <= kPlaces; ++i) {
        const StageGoods& reward = rewards[size_t(i - 1)];
        showIcon(_map.img_dropItem(i), reward.pic, classBefore(reward.pic) + reward.name);
        _map.lbl_mapItemNum(i)->setText(reward.count > 0 ? std::to_string(reward.count) : "");
        // Visibility is set for the whole item here, so in a stage that isn't cleared no reward
        // shows, even though its picture is set.
        _map.getItem(i)->setVisible(isCleared && !reward.pic.empty());
    }
}

void StageBox::showDrops(const Value& goods)
{
    auto drops = stageGoods(goods["GoodsArr_Down"].toText());
    // A stage that has a row but lists no drops shows money and experience instead. These two have
    // no name and so no tip.
    if (goods.isRecord() && drops.empty()) drops = {{"", "gameMoneyIcon"}, {"", "expIcon"}};
    drops.resize(kPlaces);
    for (int i = 1; i <= kPlaces; ++i)
        showIcon(_map.img_pickIcon(i), drops[size_t(i - 1)].pic, drops[size_t(i - 1)].name);
}

// Entering the stage -----------------------------------------------------------------------------------------------

/// Enters the stage, or directly the street of the player's first task if it is in this stage. If an earlier run was
/// left there, asks whether to continue it.
void StageBox::enter()
{
    int stage = _map._targetStreetId;
    Value record = _map._stages->record(stage);
    if (!_map.mayStart() || !record.isRecord()) return;

    // Without the town window the list is empty, and the chosen stage is requested as it is.
    Value tasks = Common::cityWin ? Common::cityWin->_taskInfoArr : Value();
    int goal = tasks[0]["StreetId"].toInt(), left = record["RecordCityStreetId"].toInt();
    // Streets belong to the same stage if they share a group. A task without a street isn't
    // elsewhere; it is handled after the box is closed.
    bool isElsewhere = goal > 0 && streetRow(goal)["GroupCityStreetId"] != streetRow(stage)["GroupCityStreetId"];
    if (tasks.empty() || isElsewhere) return send(stage, 0);
    close();
    if (goal <= 0) return send(stage, 0);
    // With no earlier run to continue, the player goes straight to the street of his task, not to
    // the start of the stage.
    if (left <= 0) return send(goal, 0);

    constexpr int kWithRestart = 3;
    // The question belongs to the game's main window and can be answered after the map is gone.
    // The weak reference is checked first, because `this` is only used while the map exists.
    auto answer = [this, window = Weak<BigMap>(&_map)](int street, int resumes) {
        return [=, this] {
            if (window) send(street, resumes);
        };
    };
    // The first answer continues in the street that was left, with resumes = 1. The second starts
    // the chosen stage anew, with resumes = 0.
    Common::gameMain->openTipBox(strReplace(Inter::BattleTip, streetRow(left)["StreetName"]), answer(left, 1),
                                 answer(stage, 0), true, true, kWithRestart);
}

/// The answer 10655 opens the fight.
void StageBox::send(int street, int resumes) { askOnce(&_map, _map._btn_flyMapBt, {11502, 10655}, {street, resumes}); }

} // namespace bigmap
