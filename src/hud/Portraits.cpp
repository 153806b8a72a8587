/*
 * Draws the leader and two partners from fixed layouts. Portraits::show() fills in what changes
 * with the team: heads, levels, buffs and the class numbers that touches read back from the
 * pictures. Portraits::showBars() is the lighter refresh for health and mana, and also sets a
 * partner's blinking, cover, offer to revive and arrow. Both look the heroes up anew through
 * standing(), so no hero is kept between calls.
 */
#include "hud/Portraits.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"

namespace ArenaSort
{
enum : int {
    PvpByOne = 1,
    PvpByThree = 2,
};
}

using namespace hud;

template <class T> static Ref<T> placed(Container* box, const Ref<T>& part, Point at)
{
    part->move(at.x, at.y);
    box->add(part);
    return part;
}

Bar::Bar(const std::string& name, Point at, double fullWidth, double height)
    : Image(commonPicture(name)), _fullWidth(fullWidth), _height(height)
{
    move(at.x, at.y);
    show({0, 0, 0, height});
}

void Bar::fill(double share)
{
    // The picture is cropped, not squeezed: a share of 0.5 with a full width of 111 shows the left
    // 55.5 px. An unchanged width is skipped.
    if (double shown = share * _fullWidth; shown != width()) show({0, 0, shown, _height});
}

// The measures of one kind of portrait. `x` places its box in the main box; the points are
// relative to the portrait's box.
struct hud::PortraitLook {
    std::string size; ///< the first part of its pictures' names
    double x;
    Point hp, mp;
    double hpWidth, mpWidth, barHeight;
    std::string levelFrame;
    Point levelAt, lv;
    double textSize;
    Point buffs;
};
static const PortraitLook kLeader{"big",         0,        {83, 10}, {89, 28}, 111,     97, 10,
                                  "levelFrame1", {66, 53}, {64, 59}, 18,       {90, 35}};
static const PortraitLook kCenter{"small", 210,           {65, 11}, {66, 27}, 88, 77,
                                  9,       "levelFrame2", {44, 36}, {42, 41}, 14, {68, 27}};
// Differs from the centre only in its place and in a level text 2 px higher, so a change to
// kCenter changes both partners.
static const PortraitLook kRight = [] {
    PortraitLook look = kCenter;
    look.x = 380;
    look.lv.y = 39;
    return look;
}();

// Parts added later lie over earlier ones, so the order here matters: the level's frame must come
// before its text. The look is kept by reference and must outlive the portrait.
Portrait::Portrait(const PortraitLook& look, Container* mainBox) : _look(look)
{
    box = placed(mainBox, make<Container>(), {look.x, 0});
    placed(box, make<Image>(commonPicture(look.size + "Frame")), {});
    headPic = placed(box, make<MyImage>(commonPicture(look.size + "Head1")), {6, 5});
    _hpImg = make<Bar>(look.size + "Hp", look.hp, look.hpWidth, look.barHeight);
    mpImg = make<Bar>(look.size + "Mp", look.mp, look.mpWidth, look.barHeight);
    box->add(_hpImg);
    box->add(mpImg);
    auto frame = placed(box, make<Image>(commonPicture(look.levelFrame)), look.levelAt);
    _lv = placed(box, make<TextNode>("0", TextFormat{.size = look.textSize, .align = Align::Center}), look.lv);
    _lv->setFixedWidth(frame->width());
    _buffBox = placed(box, make<Container>(), look.buffs);
}

void Portrait::show(const RoleObj& hero)
{
    headPic->setTexture(commonPicture(_look.size + "Head" + std::to_string(hero.RoleId)));
    // Touches on a partner's head read this number to know whom to heal or make leader.
    headPic->data = hero.RoleId;
    _lv->setText(std::to_string(hero.Lv));
    showBars(hero);
    _buffBox->removeAll(true);
    // The count is taken before the icon is added, so icons stand at 0, 22, 44 and so on. This
    // relies on the box having been emptied first.
    for (const Value& buff : hero.BuffList) {
        auto icon =
            placed(_buffBox.get(), make<Image>(commonPicture("buff" + buff.toText())), {_buffBox->count() * 22.0, 0});
        icon->setScale(0.5);
    }
}

void Portrait::showBars(const RoleObj& hero)
{
    _hpImg->fill(ratio(hero.NowHp(), hero.AllMaxHp()));
    mpImg->fill(ratio(hero.NowMp(), hero.AllMaxMp()));
}

// Partners ---------------------------------------------------------------------------------------------------

constexpr double kLowHp = 0.2;

Partner::Partner(const PortraitLook& look, Container* mainBox) : Portrait(look, mainBox)
{
    _defReviveBg = placed(box, make<Image>(commonPicture("blackframe")), {});
    // The offer is a sibling of the portrait's box, not a child, so blinking doesn't fade it and
    // hiding the box doesn't hide it. The dark cover is a child and does follow the box.
    reviveBox = placed(mainBox, make<Container>(), {look.x, 0});
    reviveBg = placed(reviveBox, make<MyImage>(commonPicture("gameMoneyRelive")), {});
    _reviveLab = placed(reviveBox, make<TextNode>("10", TextFormat{.size = 14}), {});
    _reviveLab->setFixedWidth(100);
    _reviveLab->setTouchable(false);

    arrow = make<Container>();
    arrow->move(look.x + 20, box->height() - 10);
    arrow->setTouchable(false);
    arrow->add(make<Image>(commonPicture("switchup")));
    setShown({box, _defReviveBg, reviveBox, arrow}, false);
}

// Takes null for an empty place. The offer is hidden because it may belong to the hero who stood
// here before; showState() brings it back if it still applies.
void Partner::place(const RoleObj* hero)
{
    reviveBox->setVisible(false);
    box->setVisible(hero);
    if (!hero) return;
    reviveBg->data = hero->RoleId;
    show(*hero);
}

void Partner::showState(const RoleObj* hero)
{
    box->setVisible(hero && Common::arenaSort != ArenaSort::PvpByOne);
    // 30 of 200 health blinks, 50 of 200 doesn't. A dead hero doesn't blink either.
    blink(hero && hero->NowHp() > 0 && ratio(hero->NowHp(), hero->AllMaxHp()) <= kLowHp);
    if (!hero) return;
    bool isDead = hero->NowHp() == 0;
    // Without a battle this is true unless the fight has floors. A dead partner then gets neither
    // cover nor offer, because offerRevive() returns early.
    bool offersRevive = !Common::fight->hasFloors && (!Common::battleWin || Common::battleWin->jobs->revive.isLeft());
    _defReviveBg->setVisible(isDead && !offersRevive);
    if (isDead && offersRevive)
        offerRevive();
    else
        reviveBox->setVisible(false);
    showBars(*hero);
}

void Partner::offerRevive()
{
    // An offer already on show is left alone, so its picture and price stay as they were when it
    // appeared.
    if (reviveBox->visible() || !Common::battleWin || Common::fight->isArena) return;
    const Battle& battle = *Common::battleWin.get();
    // With no items, VIP level 7 still sees the item picture and a 1, while level 8 sees the price
    // in money.
    bool byItem = battle.itemReviveNum > 0 || Common::vipLv < 8;
    reviveBg->setTexture(commonPicture(byItem ? "gameMoneyRelive" : "moneyRelive"));
    _reviveLab->setText(std::to_string(byItem ? 1 : battle.revivePayMoney));
    _reviveLab->move(byItem ? 95 : 75, byItem ? 30 : 20);
    reviveBox->setVisible(true);
}

bool Partner::isDeadTouched(const TouchEvent& event) const
{
    return event.touch(reviveBox, TouchPhase::Began) || event.touch(_defReviveBg, TouchPhase::Began);
}

void Partner::blink(bool on)
{
    // Acts only on a change; otherwise each refresh of the bars would start the fade again.
    if (on == Tween::running(box)) return;
    if (on) {
        tween(box, 0.5)->to(Prop::alpha, 0.5)->repeat(0, true);
    } else {
        Tween::stopAll(box);
        // The tween may have been stopped halfway, leaving the portrait pale.
        box->setAlpha(1);
    }
}

void Partner::showArrow(bool show)
{
    if (show == arrow->visible()) return;
    arrow->setVisible(show);
    // The first child is the moving sign. The caption added to the centre's arrow is the second
    // one and stays still.
    Node* sign = arrow->childAt(0);
    Tween::stopAll(sign);
    sign->setY(0);
    if (show) tween(sign, 0.5)->to(Prop::y, 30)->repeat(0);
}

// The team ---------------------------------------------------------------------------------------------------

Portraits::Portraits(Container* mainBox) : leader(kLeader, mainBox), center(kCenter, mainBox), right(kRight, mainBox)
{
    placed(center.arrow, make<Image>(commonPicture("switchfont")), {30, 50}); // below the foe's bar
    // Added after all portraits, so that none of them covers an arrow.
    mainBox->add(center.arrow);
    mainBox->add(right.arrow);
}

/// Returns the hero who is drawn at a place. The leader is always drawn at the first one.
static RoleObj* standing(int place)
{
    // A leader at position 2 is drawn at the leader's place and leaves the centre to a partner
    // with that position, if there is one. If several heroes match, the last one wins.
    RoleObj* found = nullptr;
    for (RoleObj* hero : team())
        if (place == TeamPlace::Leader ? hero->IsHead && hero->Position > 0 : !hero->IsHead && hero->Position == place)
            found = hero;
    // Drawing has a side effect: the hero remembers where he is shown.
    if (found) found->Index = place;
    return found;
}

void Portraits::show()
{
    if (RoleObj* hero = standing(TeamPlace::Leader)) leader.show(*hero);
    // The Place is copied, but it holds a reference, so the real partner changes. A null hero
    // hides him, whereas the leader's portrait above keeps its old content.
    for (auto [partner, position] : _places) partner.place(standing(position));
}

void Portraits::showBars(bool isChangeLeader)
{
    if (RoleObj* hero = standing(TeamPlace::Leader)) leader.showBars(*hero);
    for (auto [partner, position] : _places) {
        const RoleObj* hero = standing(position);
        partner.showState(hero);
        partner.showArrow(hero && isChangeLeader);
    }
}
