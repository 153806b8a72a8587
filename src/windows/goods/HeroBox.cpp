/*
 * Fills the box of heroes and animates their bars. open() copies each hero's current HP and MP
 * into the shown values and draws them; from then on climb() compares these with the hero every
 * frame and moves them up, so a gain appears as a rising bar. start() has to run first, since it
 * stores the box and the rows that the other methods use.
 */
#include "windows/goods/HeroBox.h"

#include "data/HeroClass.h"
#include "data/Team.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"

#include <algorithm>

void HeroBox::start(BaseUI* window, Container* box, Node* backdrop, const Rows& rows,
                    std::function<void(int role)> chosen)
{
    constexpr double kPressed = 3;
    _box = box;
    for (int role = 1; role <= HeroClass::kCount; ++role) {
        const Row& row = rows[size_t(role)];
        double y = row.box->y();
        _heroes[size_t(role)] = {row, y};
        for (Node* bar : {row.hp, row.mp}) bar->setTouchable(false);
        // [=] copies the Row that `row` refers to, so the handler doesn't depend on `rows` after
        // start() returns.
        listen(row.portrait, TouchEvent::kType, window, [=](TouchEvent& event) {
            if (event.touch(row.portrait, TouchPhase::Ended)) row.box->setY(y);
            if (!event.touch(row.portrait, TouchPhase::Began)) return;
            // Counted from the stored `y`, not from the current position, so repeated touches
            // can't push the box further down.
            row.box->setY(y + kPressed);
            chosen(role);
        });
    }
    listen(backdrop, TouchEvent::kType, window, [=](TouchEvent& event) {
        if (event.touch(backdrop, TouchPhase::Ended)) fade(box, false);
    });
    listen(window, "enterFrame", window, [this] { climb(); });
}

void HeroBox::open()
{
    for (int role = 1; role <= HeroClass::kCount; ++role) {
        Hero& shown = _heroes[size_t(role)];
        const RoleObj* hero = heroOf(role);
        shown.row.box->setVisible(hero);
        if (hero) show(shown, *hero);
    }
    fade(_box, true);
}

void HeroBox::show(Hero& shown, const RoleObj& hero)
{
    constexpr double kStep = 22, kScale = 0.5;
    // Undoes a press whose release never reached the portrait.
    shown.row.box->setY(shown.y);
    shown.hp = hero.NowHp();
    shown.mp = hero.NowMp();
    cutBars(shown, hero);
    shown.row.buffs->removeAll(true);
    for (const Value& buff : hero.BuffList) {
        auto picture = make<Image>(commonPicture("buff" + buff.toText()));
        picture->setScale(kScale);
        // count() is read before add(), so the pictures stand at 0, 22, 44 and so on.
        picture->setX(shown.row.buffs->count() * kStep);
        shown.row.buffs->add(picture);
    }
}

void HeroBox::cutBars(const Hero& shown, const RoleObj& hero)
{
    auto cut = [](Image* bar, double now, double most) {
        // A maximum of 0 gives an empty bar instead of a division by zero.
        double share = most > 0 ? std::clamp(now / most, 0.0, 1.0) : 0;
        bar->show({0, 0, bar->texture()->width() * share, bar->texture()->height()});
    };
    cut(shown.row.hp, shown.hp, hero.AllMaxHp());
    cut(shown.row.mp, shown.mp, hero.AllMaxMp());
}

/// Called every frame: moves the bars up towards the heroes' values. They never fall.
void HeroBox::climb()
{
    constexpr int kHpSteps = 15, kMpSteps = 10;
    auto step = [](int& shown, int now, int steps) {
        constexpr int kLeast = 5;
        if (shown >= now) return false;
        // From 100 to 400 HP the first step is 300 / 15 = 20. The steps shrink with the distance
        // but stay at 5 or more, and min() stops the last one exactly at `now`.
        shown = std::min(now, shown + std::max(kLeast, (now - shown) / steps));
        return true;
    };
    if (!_box->visible()) return;
    for (int role = 1; role <= HeroClass::kCount; ++role) {
        Hero& shown = _heroes[size_t(role)];
        const RoleObj* hero = heroOf(role);
        if (!hero) continue;
        // Both steps run before the `||`; inside it, MP would wait until HP had arrived.
        bool hp = step(shown.hp, hero->NowHp(), kHpSteps), mp = step(shown.mp, hero->NowMp(), kMpSteps);
        if (hp || mp) cutBars(shown, *hero);
    }
}
