/*
 * Shows the stars of a chapter as a bar with three chests, and lets the player take a chest's
 * goods. show() takes the server's list and draws it; open() picks one chest for the box and
 * remembers it in _currItem, which take() then requests. The chests count from 1 in the controls
 * and from 0 in the list. After a successful take the chest is marked and drawn again without
 * asking for a new list.
 */
#include "windows/adventure/bigmap/StarChests.h"

#include "city/City.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "kit/Numbers.h"
#include "windows/adventure/bigmap/BigMap.h"

namespace bigmap
{

constexpr int kChests = 3;

void StarChests::show(const Value& list)
{
    // Must be found before the list is replaced, since the open chest is looked up in the old one.
    // 0 means that the box is closed or the chest wasn't found.
    int shown = isOpen(_map._starRewardBox) ? _starSuperList.indexOf(_currItem) + 1 : 0;
    _maxStarNum = list["MaxStar"].toInt();
    _nowSuperStarNum = list["NowStar_Elite"].toInt();
    _starSuperList = list["StarList_Elite"];
    draw();
    _map._starBinBox->setVisible(true);
    // Opens the chest at the same place again, so that the box and _currItem follow the new list.
    if (shown) open(shown);
}

void StarChests::draw()
{
    Texture* full = _map._progressStar2->texture();
    // With 15 of 30 stars the share is 0.5, and half the width of the picture is shown. A maximum
    // of 0 gives an empty bar instead of a division by zero, and surplus stars don't go beyond the
    // full width.
    double share = _maxStarNum > 0 ? std::min(double(_nowSuperStarNum) / _maxStarNum, 1.0) : 0;
    _map._progressStar2->show({0, 0, full->width() * share, full->height()});
    for (int i = 0; i < kChests; ++i) drawChest(i + 1, _starSuperList[i]);
}

void StarChests::drawChest(int number, const Value& chest)
{
    MyImage* picture = _map.starReward(number);
    int need = chest["StarNum"].toInt();
    bool isThere = chest.isRecord(), isTaken = chest["IsReceive"].toBool();
    // A taken chest no longer counts as reached, so its shine goes out.
    bool isReached = isThere && !isTaken && need <= _nowSuperStarNum;
    picture->setVisible(isThere);
    picture->setTexture(_map.selectResByName(isTaken ? "boxAlreadyOpen" : isReached ? "boxCanOpen" : "boxNotOpen"));
    picture->actualSize();
    setShown({_map.starNum(number), _map.starfontX(number), _map.starNumFont(number)}, isThere && !isTaken);
    showNumber(_map.starNumFont(number), need, {.prefix = "starfont", .window = &_map, .style = {.share = 0.75}});

    Ref<Clip>& shine = _shines[number - 1];
    // Each shine is made once and afterwards only shown or hidden. Its frames come from the town
    // window; without that the chest has no shine until a later draw.
    if (!shine && Common::cityWin) {
        Point middle{picture->x() + picture->width() / 2, picture->y() + picture->height() / 2};
        shine = playClip(_map._starBinBox, Common::cityWin->selectResArrByName("iconStar"), middle,
                         {.fps = 0, .loop = true});
        shine->setTouchable(false);
    }
    if (shine) shine->setVisible(isReached);
}

void StarChests::open(int chest)
{
    _currItem = _starSuperList[chest - 1];
    if (!_currItem.isRecord()) return;
    // With 15 stars and a need of 20, 5 are missing: that number and the first text appear. From 0
    // downwards the button appears, unless the chest is taken.
    int missing = _currItem["StarNum"].toInt() - _nowSuperStarNum;
    bool isTaken = _currItem["IsReceive"].toBool();
    _map._getRewardBt->setVisible(missing <= 0 && !isTaken);
    _map._infofont1->setVisible(missing > 0 && !isTaken);
    _map._infofont2->setVisible(missing <= 0 || isTaken);
    _map._starNum->setVisible(missing > 0 && !isTaken);
    _map._starNum->setText(missing);
    showGoods(_map._starRewardItemBox, _currItem["GoodsList"], {.width = 326, .step = 74});
    openBox(_map._starRewardBox, {.darkness = 0.75});
}

void StarChests::take()
{
    constexpr int kTake = 11504;
    // The request keeps its own chest, because _currItem can be another one when the answer comes.
    // After a refusal the box stays open and nothing is marked.
    askOnce(&_map, _map._getRewardBt, kTake, {_map._chapterId, _currItem["StarNum"], int(_map.isElite())},
            [this, chest = _currItem](const Value& status) {
                if (refused(kTake, status)) return;
                chest.set("IsReceive", true);
                closeBox(_map._starRewardBox);
                draw();
            });
}

} // namespace bigmap
