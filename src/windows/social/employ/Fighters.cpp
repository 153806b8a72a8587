/*
 * Keeps the chosen heroes in a fixed number of places and answers what the window asks: who is
 * hired, at what price, and how the team is written for the raid. IsEmploy tells a hired hero from
 * an own one.
 */
#include "windows/social/employ/Fighters.h"

#include "data/Inter.h"

void Fighters::put(const Value& hero)
{
    // Frees the last place of a full team, so a single fighter is simply replaced.
    if (_slots.count() == size()) _slots.take(size() - 1);
    _slots.put(hero);
}

const char* Fighters::whyNotHire(const Value& offer) const
{
    bool isTeam = size() > 1; // a single fighter is just replaced
    if (isTeam && hired().isRecord()) return Inter::Employ_OnlyOne;
    if (isTeam && _slots.count() == size()) return Inter::Employ_TeamFull;
    return has(offer["RoleId"].toInt()) ? Inter::Employ_HaveSame : nullptr;
}

Value Fighters::hired() const
{
    for (int place = 0; place < size(); ++place)
        if (_slots[place]["IsEmploy"].toBool()) return _slots[place];
    return {};
}

// Gives -1 unless id is the hired hero's; an own hero with the same Id doesn't count.
int Fighters::placeOfHire(int id) const
{
    Value hire = hired();
    return hire.isRecord() && hire["Id"].toInt() == id ? _slots.placeOf(hire["RoleId"].toInt()) : -1;
}

int Fighters::power() const
{
    double sum = 0;
    for (int place = 0; place < size(); ++place) sum += _slots[place]["Power"].toInt();
    return Value(sum).toInt();
}

int Fighters::price() const
{
    Value hire = hired();
    return hire["IsNeedEmploy"].toBool() ? hire["NeedGameMoney"].toInt() : 0;
}

std::vector<int> Fighters::classes() const
{
    std::vector<int> all;
    for (int place = 0; place < size(); ++place)
        if (_slots[place].isRecord()) all.push_back(_slots[place]["RoleId"].toInt());
    return all;
}

// Keeps an empty entry for a place without a hire: with hero 12 hired at the second of three
// places, the result is ",12,".
std::string Fighters::roleStr() const
{
    Value ids = Value::list();
    for (int place = 0; place < size(); ++place)
        ids.push(_slots[place]["IsEmploy"].toBool() ? _slots[place]["Id"].toText() : "");
    return ids.join(",");
}

// Adds no entry for a hired hero: own heroes 7 and 9 on both sides of him give "7,9".
std::string Fighters::myRoleStr() const
{
    std::string ids;
    for (int place = 0; place < size(); ++place) {
        const Value& hero = _slots[place];
        if (hero.isRecord() && !hero["IsEmploy"].toBool()) ids += (place ? "," : "") + hero["Id"].toText();
    }
    return ids;
}
