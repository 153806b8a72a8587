/*
 * Keeps two things in step: _free, the classes that may be picked, and _team, the heroes picked.
 * setAllowed(), clear(), pick() and takeOut() change them and then call show(), which redraws the
 * portraits and places from that state. start() must come first, since it supplies the controls
 * and sizes _free; it draws nothing itself.
 */
#include "windows/adventure/TeamPicker.h"

#include "data/Game.h"
#include "data/Inter.h"
#include "data/Team.h"
#include "kestor/Kestor.h"

static Value heroOfClass(int roleId)
{
    const RoleObj* hero = heroOf(roleId);
    return hero ? Value::record({{"RoleId", roleId}, {"Id", hero->Id}, {"Lv", hero->Lv}}) : Value();
}

void TeamPicker::start(const BaseUI* window, std::vector<Hero> heroes, std::vector<Place> places,
                       std::string emptyPlace)
{
    _window = window;
    _heroes = std::move(heroes);
    _places = std::move(places);
    _emptyPlace = std::move(emptyPlace);
    // One flag more than there are heroes, so a class number is its own index and 0 stays unused.
    // Nobody can be picked until setAllowed() has run.
    _free.assign(_heroes.size() + 1, false);
}

void TeamPicker::setAllowed(const std::function<bool(int roleId)>& isFree)
{
    for (int role = 1; role < int(_free.size()); ++role) {
        _free[size_t(role)] = heroOfClass(role).isRecord() && isFree(role);
        if (int place = _team.placeOf(role); place >= 0 && !_free[size_t(role)]) _team.take(place);
    }
    show();
}

void TeamPicker::clear()
{
    _team.clear();
    show();
}

void TeamPicker::show()
{
    constexpr unsigned kFree = 0xFFFFFF, kBarred = 0x666666;
    for (int role = 1; role < int(_free.size()); ++role) {
        const Hero& hero = _heroes[size_t(role - 1)];
        hero.picture->setColor(_free[size_t(role)] ? kFree : kBarred);
        hero.picture->setTouchable(_free[size_t(role)]);
        hero.level->setText(heroOfClass(role)["Lv"]);
        hero.chosen->setVisible(_team.placeOf(role) >= 0);
    }
    for (int i = 0; i < _team.size(); ++i) {
        // _places needs an entry for each of the team's three places.
        const Place& place = _places[size_t(i)];
        int role = _team[i]["RoleId"].toInt();
        if (role)
            place.picture->setTexture(_heroes[size_t(role - 1)].picture->texture());
        else
            place.picture->setTexture(_window->selectResByName(_emptyPlace));
        place.picture->actualSize();
        place.level->setText(_team[i]["Lv"]);
    }
}

void TeamPicker::pick(int roleId)
{
    // The range is tested first, because the flags are read without a bounds check. A hero already
    // in the team is ignored, so he can't take two places.
    if (roleId < 1 || roleId >= int(_free.size()) || !_free[size_t(roleId)] || _team.placeOf(roleId) >= 0) return;
    if (_team.put(heroOfClass(roleId)) < 0) return Common::gameMain->alertMessage(Inter::Tower_FullTeam);
    show();
}

void TeamPicker::takeOut(int place)
{
    // Places count from 1 for the caller but from 0 in _team.
    _team.take(place - 1);
    show();
}

Image* TeamPicker::nextFree() const
{
    for (int role = 1; role < int(_free.size()); ++role)
        if (_free[size_t(role)] && _team.placeOf(role) < 0) return _heroes[size_t(role - 1)].picture;
    return nullptr;
}

std::vector<int> TeamPicker::classes() const
{
    std::vector<int> all;
    for (int i = 0; i < _team.size(); ++i)
        if (int role = _team[i]["RoleId"].toInt()) all.push_back(role);
    return all;
}

std::string TeamPicker::text(const char* key) const
{
    std::string all;
    for (int i = 0; i < _team.size(); ++i)
        if (_team[i].isRecord()) all += _team[i][key].toText() + ",";
    return all;
}
