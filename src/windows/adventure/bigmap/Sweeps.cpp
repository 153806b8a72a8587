/*
 * Offers sweeps in the boxes of both kinds of stage, requests them and shows what they brought.
 * showButtons() derives the number of runs from the stamina and from the map's __mobility, which
 * must already hold the cost of the chosen stage. once() and repeat() both go through ask(), which
 * remembers the stage. The results come later through show(): one result opens a box with its
 * goods, several fill a list row by row. Then the buttons are counted again.
 */
#include "windows/adventure/bigmap/Sweeps.h"

#include "data/Common.h"
#include "data/SQLite.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "kit/Numbers.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/bigmap/BigMapListItem_BigMap.h"
#include "windows/adventure/bigmap/ChapterStages.h"
#include "windows/adventure/bigmap/EliteBox.h"
#include "windows/adventure/StageGoods.h"

#include <algorithm>

namespace bigmap
{

// With 23 stamina and a cost of 6 this gives 3; with 40 it would be 6 and is cut to 5. Too little
// stamina gives 0. A cost of 0 or less gives the maximum and avoids a division by zero.
int sweepsFor(int stamina, int cost)
{
    constexpr int kMost = 5;
    return cost > 0 ? std::clamp(stamina / cost, 0, kMost) : kMost;
}

// The buttons ------------------------------------------------------------------------------------------------------

void Sweeps::showButtons(bool mayRepeat)
{
    // Kept for refresh(), which repeats the last choice when only the numbers have changed.
    _mayRepeat = mayRepeat;
    Value stage = _map._stages->record(_map._targetStreetId);
    // An elite stage needs enough stars, a normal one only its first reward.
    bool isElite = _map.isElite(), isMastered = isElite ? canSweep(stage) : stage["IsReward"].toBool();
    int times = sweepsFor(Common::nowPH, _map.__mobility);
    // A single possible run doesn't need this button, because the plain sweep button does the
    // same.
    bool isRepeated = isMastered && mayRepeat && Common::vipRepeateSweep && times > 1;
    QuadBatch* number = isElite ? _map._sweepNum.get() : _map._sweepNum1.get();
    _map.sweepBt(isElite ? 2 : 1)->setVisible(isMastered);
    _map.repeatedlySweepBt(isElite ? 2 : 1)->setVisible(isRepeated);
    number->setVisible(isRepeated);
    showNumber(number, times, {.prefix = "sweepNum", .window = &_map});
    if (!isElite) return;
    // Only the elite box moves its buttons: the enter button goes further right the more sweep
    // buttons are visible.
    _map._flyMapBt->setX(isRepeated ? 323 : isMastered ? 253 : 170);
    _map._sweepBt2->setX(isRepeated ? 170 : 83);
}

void Sweeps::once() { ask(_map.sweepBt(_map.isElite() ? 2 : 1), 1); }

// Asks for at least one run even if the stamina is too low, so the server never gets a count of 0.
void Sweeps::repeat(MyButton* pressed) { ask(pressed, std::max(sweepsFor(Common::nowPH, _map.__mobility), 1)); }

void Sweeps::ask(MyButton* pressed, int times)
{
    constexpr int kSweep = 11505, kSwept = 11506;
    if (!_map.mayStart()) return;
    // The results are shown under this stage's name, even if the player chooses another one before
    // they arrive.
    _stage = _map._targetStreetId;
    askOnce(&_map, pressed, {kSweep, kSwept}, {_stage, int(_map.isElite()), times},
            [](const Value& status) { refused(kSweep, status); });
}

void Sweeps::show(const Value& results)
{
    bool isSingle = results.size() == 1;
    // An empty answer also goes to the list, which then has no rows.
    isSingle ? showResult(results[0]) : listResults(results);
    // The buttons belong to the stage chosen now, so they are left alone if it isn't the one
    // swept. After several runs the button for several is hidden until the box is shown again.
    if (_stage == _map._targetStreetId) showButtons(isSingle); // there is less stamina now
}

// One run ----------------------------------------------------------------------------------------------------------

void Sweeps::showResult(const Value& result)
{
    constexpr double kEach = 0.2;
    const Value& goods = result["Goodslist"];
    _map._roomName->setText(streetRow(_stage)["StreetName"]);
    _map._ExpNum->setText(result["Exp"]);
    _map._goldNum->setText(result["GameMoney"]);
    showGoods(_map._dropBox, goods, {.width = 320, .align = Align::Left, .step = kGoodsSlot});

    // Collected in the order of appearance. The drop box must be filled before its children are
    // added here.
    std::vector<Node*> parts{_map._ExpNum, _map._goldNum};
    for (int i = 0; i < _map._dropBox->count(); ++i) parts.push_back(_map._dropBox->childAt(i));
    _map._noDrop->setVisible(goods.empty());
    if (goods.empty()) parts.push_back(_map._noDrop);
    parts.push_back(_map._overSweep);
    for (size_t i = 0; i < parts.size(); ++i) {
        // A fade left from the last result would go on changing the alpha, so it is stopped first.
        // The parts then follow each other: the first starts at 0 s, the fourth at 0.6 s.
        Tween::stopAll(parts[i]);
        parts[i]->setAlpha(0);
        tween(parts[i], kEach)->delay(kEach * double(i))->to(Prop::alpha, 1);
    }
    openBox(_map._sweepBox, {.darkness = 0.75, .closesOnOutsideTouch = false});
}

void Sweeps::close() { closeBox(_map._sweepBox); }

// Several runs, row after row --------------------------------------------------------------------------------------

void Sweeps::listResults(const Value& results)
{
    Value rows = Value::list();
    for (const Value& result : results) {
        rows.push(result);
        // Set after the push, so the first row gets index 1.
        result.set("Index", rows.size());
    }
    // A closing row marks the end of the list; without results there is none.
    if (!rows.empty()) rows.push(Value::record({{"IsEnd", true}}));
    _map._roomName1->setText(streetRow(_stage)["StreetName"]);
    _map._repeatedlySweepList->setRow<BigMapListItem_BigMap>();
    _map._repeatedlySweepList->setLayout(ListLayout::vertical(0));
    _sweepVos.start(_map._repeatedlySweepList, rows, 666ms);
    openBox(_map._repeatedlySweepBox, {.darkness = 0.75, .closesOnOutsideTouch = false});
}

void Sweeps::closeRepeated() { closeBox(_map._repeatedlySweepBox); }

} // namespace bigmap
