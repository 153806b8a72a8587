/*
 * Draws the tower as pages of five floors, with boxes joined by lines, and reports which floor is
 * touched. The constructor builds the nodes once; `show` then reuses them, choosing pictures,
 * numbers and visibility from the page that `towerFloors` works out. Touches add the stored
 * `_base` to the box's index, so they refer to the page shown last.
 */
#include "windows/adventure/tower/TowerLadder.h"

#include "kit/BaseUI.h"

#include <algorithm>

TowerFloors towerFloors(int next, int top)
{
    // Subtracting 1 keeps multiples of five on their own page: floor 10 gives base 5 and box 5,
    // floor 11 gives base 10 and box 1.
    int floor = std::min(next, top), base = (floor - 1) / 5 * 5;
    // In a finished tower 6 lies past the last box, so all five count as completed.
    return {base, next > top ? 6 : floor - base};
}

TowerLadder::TowerLadder(const BaseUI* window, std::function<void(int floor)> touched)
    : _window(window), _touched(std::move(touched))
{
    constexpr Point kPlaces[kBoxes] = {{338, 319}, {90, 248}, {348, 165}, {90, 85}, {348, 8}};
    constexpr double kLineX = 180, kLineHeight = 78, kNumberWidth = 50;
    for (int i = 1; i < kBoxes; ++i) {
        auto line = make<Image>();
        // Lines are placed from the bottom up, like the boxes: the last one ends at height 0.
        line->move(kLineX, kLineHeight * (kBoxes - 1 - i));
        line->setTouchable(false);
        add(line);
        _lines.push_back(line);
    }
    for (int i = 0; i < kBoxes; ++i) {
        Box box{.number = make<Label>(std::string(), TextFormat{.size = 17, .bold = true, .align = Align::Center})};
        box.number->setWidth(kNumberWidth);
        box.number->move(-kNumberWidth / 2, -12);
        box.number->setOutline(1);
        box.number->setTouchable(false);
        // The guide row in `Tower` uses the same prefix, with numbers from 1.
        box.box->setName("TowBox_" + std::to_string(i + 1));
        box.box->move(kPlaces[i].x, kPlaces[i].y);
        box.box->add(box.picture);
        box.box->add(box.number);
        listen(box.box.get(), TouchEvent::kType, this, [this, i](TouchEvent& event) { touch(i, event); });
        add(box.box);
        _boxes.push_back(std::move(box));
    }
}

static const char* pictureOf(int number, int current)
{
    // Odd boxes stand on the right. The fifth has gem pictures only until it is completed; then it
    // looks like any other odd box.
    bool isRight = number % 2 == 1, isGem = number == 5;
    if (number < current) return isRight ? "completedR4" : "completedL3";
    if (number == current) return isGem ? "gemfig" : isRight ? "fightR6" : "fightL5";
    return isGem ? "gemlayer" : isRight ? "untappedR2" : "untappedL1";
}

void TowerLadder::show(int next, int top)
{
    TowerFloors floors = towerFloors(next, top);
    _base = floors.base;
    for (int i = 0; i < kBoxes; ++i) {
        auto& [box, picture, number] = _boxes[size_t(i)];
        picture->setTexture(_window->selectResByName(pictureOf(i + 1, floors.current)));
        picture->actualSize();
        picture->move(-picture->width() / 2, -picture->height() / 2);
        number->setText(_base + i + 1);
        // Hides places above the top floor: with 38 floors, the page from 36 shows three boxes.
        box->setVisible(_base + i + 1 <= top);
        Image* line = i + 1 < kBoxes ? _lines[size_t(i)].get() : nullptr;
        if (line) {
            std::string side = i % 2 ? "lineLt" : "lineRt";
            // Line `i` leads from box `i + 1` to the next, and changes its picture once the lower
            // one is completed.
            line->setTexture(_window->selectResByName(side + (i + 1 < floors.current ? "2" : "1")));
            line->actualSize();
            line->setVisible(_base + i + 2 <= top);
            line->setAlpha(0);
        }
        box->setAlpha(0);
        // Boxes fade in 0.15 seconds apart, and each line follows when the box below it is fully
        // visible. The last box has no line, hence the null check.
        tween(box, 0.5, easeInOut)->delay(0.15 * i)->to(Prop::alpha, 1)->onComplete([line] {
            if (line) tween(line, 0.2)->to(Prop::alpha, 1);
        });
    }
}

Node* TowerLadder::box(int number) const
{
    // Numbers count from 1 here, unlike in `touch`; one outside the page gives null.
    return number >= 1 && number <= kBoxes ? _boxes[size_t(number - 1)].box.get() : nullptr;
}

void TowerLadder::touch(int number, TouchEvent& event)
{
    Container* box = _boxes[size_t(number)].box;
    if (event.touch(box, TouchPhase::Ended)) box->setScale(1);
    if (!event.touch(box, TouchPhase::Began)) return;
    box->setScale(0.95);
    // The index counts from 0: with base 5, index 2 reports floor 8.
    _touched(_base + number + 1);
}
