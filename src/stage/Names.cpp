#include "stage/Names.h"

#include "city/City.h"
#include "city/TalkTip.h"
#include "platform/display/Painter.h"
#include "platform/ui/List.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/Hero.h"

#include <climits>

constexpr double kPeriod = 0.05;           ///< seconds between two checks for overlapping names
constexpr int kLines[] = {3, 3, 3, 2, 1};  ///< lines for a name, by rank; higher up it wouldn't be clear whose it is
constexpr double kMargin = 4, kSlack = 12; ///< px free beside a name, to stay in its line and to change to another
constexpr double kAhead = 45;              ///< px free beside a runner, so that other names move away in time
constexpr double kTallest = 200;           ///< px; higher parts of the HUD aren't controls, but cover the screen

std::vector<Hero*> Names::shown() const
{
    std::vector<Hero*> heroes;
    for (int i = 0; i < _actors->count(); ++i)
        if (Node* child = _actors->childAt(i); child->visible())
            if (auto* hero = dynamic_cast<Hero*>(child); hero && hero->_hero) heroes.push_back(hero);
    return heroes;
}

void Names::draw(Painter& painter)
{
    Matrix street = painter.matrix();
    for (Hero* hero : shown()) {
        painter.transform(street, hero->matrix());
        hero->drawSigns(painter);
    }
    painter.transform(street, {});
}

void Names::advance(double seconds)
{
    std::vector<Hero*> heroes = shown();
    std::erase_if(heroes, [](const Hero* hero) { return !hero->_name; });
    if ((_wait -= seconds) <= 0) {
        _wait = kPeriod;
        arrange(heroes);
    }
    for (Hero* hero : heroes) hero->glideName(seconds);
}

/// How important it is to read the name; 0 is the most important.
static int rank(const Hero& hero)
{
    const HeroClip& clip = *hero._hero;
    if (hero._movie) return 0; // has a task marker
    if (clip.isOwn()) return 1;
    if (clip._userId <= 0) return 2;
    return clip._userId == INT_MAX ? 4 : 3; // passers-by last
}

/// The places of the town's controls.
static std::vector<Rect> coveredPlaces(const Container* street)
{
    std::vector<Rect> places;
    const City* city = Common::cityWin.get();
    for (int i = city ? city->count() : 0; i-- > 0;) {
        const Node* control = city->childAt(i);
        if (!control->visible() || control->alpha() == 0) continue;
        if (auto* list = dynamic_cast<const List*>(control)) {
            for (int row = 0; list->row(row); ++row) places.push_back(list->row(row)->bounds(street));
        } else if (Rect place = control->bounds(street); place.height < kTallest) {
            places.push_back(place);
        }
    }
    if (city && city->_myPetTalk && city->_myPetTalk->visible()) places.push_back(city->_myPetTalk->bounds(street));
    return places;
}

void Names::arrange(std::vector<Hero*> heroes) const
{
    std::ranges::stable_sort(heroes, {}, [](const Hero* hero) { return rank(*hero); });
    std::vector<Rect> taken = coveredPlaces(_actors);
    for (Hero* exit : heroes) { // their signs don't move, so one that would be half under the HUD is hidden
        if (exit->_dir == 0) continue;
        Rect place = exit->_name->bounds(_actors);
        bool isFree = std::ranges::none_of(taken, [&](const Rect& other) { return place.intersects(other); });
        exit->_nameLine = isFree ? 0 : Hero::NoRoom;
        if (isFree) taken.push_back(place);
    }
    for (Hero* hero : heroes) {
        if (hero->_dir > 0 || hero->_hero->_isJumping) continue;
        auto placeOf = [&](int line, double margin) {
            Rect place = hero->namePlace(line);
            return Rect{place.x - margin, place.y, place.width + 2 * margin, place.height};
        };
        auto isFree = [&](int line) {
            Rect place = placeOf(line, line == hero->_nameLine ? kMargin : kSlack);
            return std::ranges::none_of(taken, [&](const Rect& other) { return place.intersects(other); });
        };
        int line = 0, lines = kLines[rank(*hero)];
        while (line < lines && !isFree(line)) ++line;
        hero->_nameLine = line < lines ? line : Hero::NoRoom;
        if (line == lines) continue;
        taken.push_back(placeOf(line, hero->_hero->_actionType == ActionType::Run ? kAhead : 0));
        if (hero->_movie) taken.push_back(hero->_movie->bounds(_actors));
    }
}
