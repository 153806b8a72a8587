/*
 * Runs the guild page of lent heroes. Request 13014 brings the list, from which the player's own
 * hero is picked by `UserId` and shown in a panel with a running clock. `post` and `recall` change
 * what he has in the camp, and a tap on a row loads the details of that hero. `_myHireInfo` keeps
 * the last entry that came from the server, so the panel can be put back after a refusal.
 */
#include "windows/social/guild/Mercenaries.h"

#include "data/Common.h"
#include "data/HeroClass.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "kit/Heroes.h"
#include "kit/Numbers.h"
#include "kit/Rows.h"
#include "kit/Visual.h"
#include "windows/social/guild/Guild.h"
#include "windows/social/guild/ListItems.h"

namespace guild
{

constexpr int kMinute = 60;

void Mercenaries::start()
{
    List* hires = _window._hireList;
    hires->setRow<HireListIten_Guild>();
    hires->setLayout(ListLayout::tiledRows(15, 15, 3));
    onRow(hires, &_window, [this](const Value& hire) { openDetails(hire); });
    _window._hireSkillList->setRow<HireSkillListItem_Guild>();
    _window._hireSkillList->setLayout(ListLayout::tiledRows(3, 3));
    for (int role = 1; role <= HeroClass::kCount; ++role)
        listen(_window.selectroal(role), TouchEvent::kType, &_window, [this, role](TouchEvent& event) {
            if (isTap(event, _window.selectroal(role))) post(role);
        });
}

void Mercenaries::open()
{
    // Choosing the page again while it is shown sends no second request.
    if (_window.shows(Guild::Page::Hires)) return;
    _window.show(Guild::Page::Hires);
    askView(&_window, _window._guildHireBox, 13014, {}, [this](const Value& list) { take(list); });
}

/// The player's own hero; absent if he isn't in the list.
static Value ownIn(const Value& list)
{
    // There is no early exit, so the last entry wins if several carry the player's id.
    Value own;
    for (const Value& hire : list)
        if (hire["UserId"] == Common::userId) own = hire;
    return own;
}

void Mercenaries::take(const Value& list)
{
    _window._hireList->setItems(list);
    showOwn(_myHireInfo = ownIn(list));
    _hireNum = 0;
    // Adds 1 for each entry of the player, although the panel shows just one of them.
    for (const Value& hire : list) _hireNum += hire["UserId"] == Common::userId;
}

void Mercenaries::add(const Value& pushed)
{
    // A push can come before the list has been loaded, when there is no collection to add to.
    if (!_window._hireList->collection()) _window._hireList->setItems(Value::list());
    for (const Value& hire : pushed) {
        _window._hireList->collection()->add(hire);
        if (hire["UserId"] == Common::userId) showOwn(_myHireInfo = hire);
    }
}

// The player's own hero --------------------------------------------------------------------------------------------

void Mercenaries::showOwn(const Value& own)
{
    bool isThere = own.isRecord();
    setShown({_window._emptyBox, _window._heroBg, _window._comebackBt, _window._defGuildTime, _window._resultPoint},
             isThere);
    setShown({_window._hireEmptyBox, _window._hireEmptyImg}, !isThere);
    // The clock must stop here, or its callback would go on writing times and asking for a hero
    // who is gone.
    if (!isThere) return _time.stop();
    showHero({.portrait = _window._heroBg}, own, {&_window, "res_bigrole"});
    int onDuty = own["TimeGameMoney"].toInt(), hired = own["HelpGameMoney"].toInt();
    _window._defResultPoint->setText(onDuty);
    _window._hireResultPoint->setText(hired);
    // Added as double, because the sum of two large ints could overflow.
    _window._resultPoint->setText(Value(double(onDuty) + hired).toInt());
    _window._employNum->setText(own["GuildNum"].toInt());
    // The start of duty in milliseconds: a `TimerNum` of 90 minutes puts it 5,400,000 ms before
    // now. It is kept in the record, so showing the same record again continues the clock instead
    // of starting it over.
    if (!own.has("Since")) own.set("Since", Clock::now() - own["TimerNum"].toReal() * kMinute * 1000);
    _time.startUp(&_window, (Clock::now() - own["Since"].toReal()) / 1000, [=, this](int seconds) {
        _window._defGuildTime->setText(converSecondToDateString(seconds));
        // With a `TimerNum` of 12, 779 seconds still give 12 whole minutes, and 780 give 13, which
        // triggers the request.
        bool hasEarned = seconds / kMinute > own["TimerNum"].toInt(); // he is paid by the minute
        // The condition stays true until a new record arrives, so a request that is under way must
        // hold back the next ones.
        if (hasEarned && _window.shows(Guild::Page::Hires) && !awaitsAnswer(&_window, {13014}))
            ask(&_window, 13014, {}, [this](const Value& list) { showOwn(_myHireInfo = ownIn(list)); });
    });
}

void Mercenaries::openChoice()
{
    for (int role = 1; role <= HeroClass::kCount; ++role) {
        const RoleObj* hero = heroOf(role);
        showHero({.portrait = _window.selectroal(role)}, Value::record({{"RoleId", role}}), {&_window, "res_bigrole"},
                 hero);
        _window.hireRoleLv(role)->setText(hero ? Value(hero->Lv) : Value(""));
        // A role for which the player has no hero can't be tapped and has an empty level.
        _window.selectroal(role)->setTouchable(hero);
    }
    openBox(_window._chooseHireBox, {.darkness = 0.5});
}

/// Puts a hero into the camp. He is shown at once; if the server refuses, the panel is restored.
void Mercenaries::post(int roleId)
{
    const RoleObj* hero = heroOf(roleId);
    closeBox(_window._chooseHireBox);
    if (!hero) return;
    bool isSent = askOnce(&_window, nullptr, 13017, {hero->Id}, [this](const Value& status) {
        // `_myHireInfo` was not touched by the early display, so showing it again undoes that
        // display.
        if (refused(13017, status, Refuses::AllBut0))
            showOwn(_myHireInfo);
        else
            ++_hireNum;
    });
    // This record holds only the role and isn't stored. Until the server sends the full entry,
    // `_myHireInfo` stays absent and `recall` does nothing but close its box.
    if (isSent && _myHireInfo.isAbsent()) showOwn(Value::record({{"RoleId", roleId}}));
}

void Mercenaries::recall()
{
    closeBox(_window._resultPointBox);
    if (_myHireInfo.isAbsent()) return;
    askOnce(&_window, _window._comebackBt, 13016, {_myHireInfo["Id"]}, [this](const Value& status) {
        if (status.toInt()) return;
        Collection* rows = _window._hireList->collection();
        // Goes backwards, because removing a row moves the later ones down.
        for (int i = rows->size(); i--;)
            if ((*rows)[i]["UserId"] == Common::userId) rows->removeAt(i);
        showOwn(_myHireInfo = {});
        --_hireNum;
    });
}

// Details of a hero ------------------------------------------------------------------------------------------------

void Mercenaries::openDetails(const Value& hire)
{
    askView(&_window, _window._hireRoleInfo, 13018, {hire["Id"]},
            [=, this](const Value& details) { showDetails(hire, details); });
}

void Mercenaries::showDetails(const Value& hire, const Value& details)
{
    // Name and level come from the row that was tapped, power and the other values from the
    // answer.
    showHero({.portrait = _window._hireRoleImg, .name = _window._hireName}, hire, {&_window, "res_bigrole"});
    showNumber(_window._hireLv, hire["Lv"].toInt(), {.prefix = "res_guildlvfont", .window = &_window, .style = kTight});
    showNumber(_window._hireBattlePoint, details["Power"].toInt(),
               {.prefix = "res_fightfongt", .window = &_window, .style = {.gap = -1}});
    const struct {
        Label* label;
        const char *title, *key;
    } values[] = {{_window._hireAtk, "物攻: ", "Atk"},  {_window._hireMatk, "魔攻: ", "MAtk"},
                  {_window._hireDef, "物防: ", "Def"},  {_window._hireMdef, "魔防: ", "MDef"},
                  {_window._hireHp, "血量: ", "MaxHp"}, {_window._hireMp, "魔法: ", "MaxMp"}};
    for (const auto& [label, title, key] : values) label->setText(title + details[key].toText());
    // The names are looked up by `SkillId` and written into the records before the list gets them,
    // so that its rows find them there.
    for (const Value& skill : details["SkillList"])
        skill.set("Name", SQLite::rowById("SELECT Name FROM skill WHERE Id = :id", skill["SkillId"])["Name"].toText());
    _window._hireSkillList->setItems(details["SkillList"]);
    openBox(_window._hireRoleInfo, {.darkness = 0.5});
}

} // namespace guild
