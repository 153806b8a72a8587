/*
 * Fills hero tiles, keeps the picked team in fixed places and shows animated figures in their
 * outfits. HeroSlots marks a free place by an absent value, so the number of places stays the same
 * while heroes come and go. Figures need their atlas first: a window registers as a user of it
 * through hold(), waits for `ready` and gives it up on leaving the stage.
 */
#include "kit/Heroes.h"

#include "kit/assets/ShowcaseAtlas.h"
#include "kit/Numbers.h"
#include "kit/Texts.h"

#include <algorithm>
#include <fmt/format.h>

void showHero(const HeroTile& tile, const Value& hero, const HeroLook& look, bool isFree)
{
    constexpr unsigned kFree = 0xFFFFFF, kGrey = 0x666666;
    if (tile.portrait) {
        tile.portrait->setTexture(look.window->selectResByName(look.portrait + hero["RoleId"].toText()));
        tile.portrait->setColor(isFree ? kFree : kGrey);
    }
    // `HeroName` takes precedence if the record has both keys.
    if (tile.name) showName(tile.name, hero[hero.has("HeroName") ? "HeroName" : "Name"]);
    if (tile.level) tile.level->setText(hero["Lv"].toInt());
    if (tile.price) tile.price->setText(hero["NeedGameMoney"].toInt());
    if (tile.power) showNumber(tile.power, hero["Power"].toInt(), {.prefix = look.digits, .window = look.window});
}

// Places -------------------------------------------------------------------------------------------------------

int HeroSlots::put(const Value& hero)
{
    auto free = std::find_if(_heroes.begin(), _heroes.end(), [](const Value& one) { return one.isAbsent(); });
    // The class check covers the whole team, not just the places before the free one. With heroes
    // of class 1 and 3 in the team, another one of class 3 gets -1 even if a place is free.
    if (free == _heroes.end() || placeOf(hero["RoleId"].toInt()) >= 0) return -1;
    *free = hero;
    return int(free - _heroes.begin());
}

// The place must be from 0 to size() - 1; it isn't checked here.
Value HeroSlots::take(int place, bool closeUp)
{
    Value hero = std::exchange(_heroes[size_t(place)], Value());
    // Moves all gaps to the end and keeps the order of the heroes: taking place 0 from A, B, gap,
    // C leaves B, C, gap, gap.
    if (closeUp)
        std::stable_partition(_heroes.begin(), _heroes.end(), [](const Value& one) { return !one.isAbsent(); });
    return hero;
}

int HeroSlots::count() const
{
    return int(std::count_if(_heroes.begin(), _heroes.end(), [](const Value& one) { return !one.isAbsent(); }));
}

int HeroSlots::placeOf(int roleId) const
{
    // The second test keeps a free place from matching when its missing `RoleId` reads as the
    // number that is looked for.
    for (int place = 0; place < size(); ++place)
        if ((*this)[place]["RoleId"].toInt() == roleId && !(*this)[place].isAbsent()) return place;
    return -1;
}

// Figures ------------------------------------------------------------------------------------------------------

static void hold(BaseUI* window, ShowcaseAtlas& atlas, std::function<void()> ready)
{
    constexpr const char* kHeld = "held"; // never dispatched: a window that listens to it is using the atlas
    bool isHeld = atlas.hasListener(kHeld, window);
    // A repeated call in the same window can go on at once when the texture is there.
    if (isHeld && atlas.texture()) return ready();
    // Listens before registerListener() below, so that the event can't be missed even if loading
    // ends immediately.
    once(&atlas, "complete", window, std::move(ready));
    // The window is already registered. Its new `ready` waits with the others, but a second
    // registration would need a second release.
    if (isHeld) return;
    listen(&atlas, kHeld, window, [] {});
    // Balances the one registration below when the window closes.
    once(window, "removedFromStage", &atlas, [&atlas] { atlas.unRegisterListener(); });
    atlas.registerListener();
}

void keepOutfitsLoaded(BaseUI* window, std::function<void()> ready)
{
    hold(window, FashionShowTextures::instance(), std::move(ready));
}

void keepPetsLoaded(BaseUI* window, std::function<void()> ready)
{
    hold(window, PetStaticTexture::instance(), std::move(ready));
}

void showOutfit(Container* box, int roleId, int outfitId, Point feet, double scale)
{
    constexpr const char* kFigure = "outfit";
    constexpr double kFps = 4;
    // The figure is found by its name, so other children of the box stay.
    if (Node* before = box->child(kFigure)) before->removeFromParent(true);
    Ref<FashionShowInfo> outfit =
        FashionShowTextures::instance().buildTextureMovie(fmt::format("{}_{}", roleId, outfitId));
    if (outfit->textures.empty()) return;
    Frames frames;
    for (const auto& frame : outfit->textures) frames.push_back(frame.get());
    auto clip = make<Clip>(frames, kFps);
    clip->setName(kFigure);
    // The outfit's own offset is the point that playClip() puts at `feet`; hence the style
    // ClipStyle::Own below.
    clip->setPivot(outfit->offsetX, outfit->offsetY);
    clip->setScale(scale);
    clip->setTouchable(false);
    playClip(box, clip, feet, {.fps = kFps, .pivot = ClipStyle::Own, .loop = true});
    outfit->recycle();
}
