/*
 * Holds the player's team for a duel, from the current line-up to the start of the fight. open()
 * refills _team and remembers the opponent; openChoice() and choose() change one place at a time;
 * challenge() sends the team, and begin() leaves the arena for the battle scene if the server
 * agrees. openChoice() stores _head and _choice, which choose() relies on.
 */
#include "windows/adventure/arena/Lineup.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Lineup.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Boxes.h"
#include "stage/GpuStage.h"
#include "stage/MapRender.h"
#include "windows/adventure/arena/Arena.h"

#include <algorithm>
#include <fmt/format.h>

namespace arena
{

void put(Team& team, int place, int roleId)
{
    // In {1, 2, 3}, putting 3 into place 0 first writes 1 over the old 3, then 3 over the old 1,
    // which gives {3, 2, 1}. Without the exchange hero 3 would stand twice.
    auto before = std::ranges::find(team, roleId);
    if (before != team.end()) *before = team[size_t(place)];
    team[size_t(place)] = roleId;
}

void Lineup::fill()
{
    _team = {};
    // The positions are used only if inBattleNum() is 3; otherwise the first heroes of team() fill
    // the places in their order, so fewer than three heroes leave zeros at the end.
    bool isWhole = Common::mainUIWin->inBattleNum() == int(_team.size());
    size_t next = 0;
    for (const RoleObj* hero : team())
        if (isWhole && hero->Position > 0 && hero->Position <= int(_team.size()))
            _team[size_t(hero->Position - 1)] = hero->RoleId;
        else if (!isWhole && next < _team.size())
            _team[next++] = hero->RoleId;
}

int Lineup::power() const
{
    int64_t power = 0;
    for (int roleId : _team)
        if (const RoleObj* hero = heroOf(roleId)) power += hero->AllPower();
    return Value(power).toInt();
}

// The box before the duel ------------------------------------------------------------------------------------------

void Lineup::open(const Value& opponent)
{
    if (!opponent.isRecord()) return;
    _opponent = opponent;
    _window._playerTeamName->setText(opponent["StrName"]);
    _window._playerTeamPoint->setText(opponent["Power"]);
    _window._ourTeamName->setText(Common::userName);
    for (int i = 1; i <= 3; ++i) {
        Image& head = *_window.playerTeamHead(i);
        int roleId = opponent["DefMemberList"][i - 1]["RoleId"].toInt();
        head.setTexture(_window.selectResByName("bigTou" + std::to_string(roleId)));
        // Set after the texture, because the pivot depends on the width of the new picture.
        head.setPivotX(head.texture()->width());
        head.setScaleX(-1); // mirrored, to face the player's team
    }
    fill();
    showTeam();
    openBox(_window._beganBattleBox);
}

void Lineup::showTeam()
{
    for (int i = 1; i <= 3; ++i)
        _window.battleTeamHead(i)->setTexture(_window.selectResByName("bigTou" + std::to_string(_team[size_t(i - 1)])));
    _window._ourTeamPoint->setText(power());
}

void Lineup::openChoice(int head)
{
    constexpr int kPlaces = 4;
    constexpr double kAbove = 100;
    int standing = _team[size_t(head - 1)];
    if (!standing) return Common::gameMain->alertMessage(Inter::Pvp_NoHaveRole);
    _head = head;
    _choice.clear();
    // Heroes who stand in other places are offered too, and marked by onBattle(); choosing one
    // makes the two change places.
    for (const RoleObj* hero : team())
        if (hero->RoleId != standing && _choice.size() < kPlaces) _choice.push_back(hero->RoleId);
    for (int i = 1; i <= kPlaces; ++i) {
        const RoleObj* hero = i <= int(_choice.size()) ? heroOf(_choice[size_t(i - 1)]) : nullptr;
        setShown({_window.tou(i), _window.roleBattlePoint(i)}, hero);
        _window.onBattle(i)->setTouchable(false);
        _window.onBattle(i)->setVisible(hero && std::ranges::count(_team, hero->RoleId));
        if (!hero) continue;
        _window.tou(i)->setTexture(_window.selectResByName("tou" + std::to_string(hero->RoleId)));
        _window.tou(i)->actualSize();
        _window.roleBattlePoint(i)->setText(hero->AllPower());
    }
    const Node& at = *_window.battleTeamHead(head);
    _window._changeBlackRoleBox->move(at.x(), at.y() - kAbove);
    openBox(_window._changeRoleBox, {.darkness = 0});
}

void Lineup::choose(int place)
{
    // A tap on a slot without a hero changes nothing.
    if (place > int(_choice.size())) return;
    put(_team, _head - 1, _choice[size_t(place - 1)]);
    showTeam();
    closeBox(_window._changeRoleBox);
}

// The duel ---------------------------------------------------------------------------------------------------------

void Lineup::challenge()
{
    // 0 is an empty place, for which there would be no hero's Id to send.
    if (std::ranges::count(_team, 0)) return;
    // showOpponents() empties this text when there is no wait, so any text means the player must
    // still rest.
    if (!_window._cdTime->text().empty()) return Common::gameMain->alertMessage(Inter::Pvp_CDTime);
    std::string ids;
    for (int roleId : _team) ids += fmt::format("{}{}", ids.empty() ? "" : ",", heroOf(roleId)->Id);
    askOnce(&_window, _window._gotoRolePvpBt, 12053, {ids, _opponent["UserId"], _opponent["NowRank"]},
            [this](const Value& battleId) {
                // A positive answer is the number of the battle; any other is passed on as the
                // refusal.
                if (battleId.toInt() > 0) return begin(battleId.toInt());
                refused(12053, battleId);
                readViewsAgain(); // the ranks may have changed since
            });
}

void Lineup::begin(int battleId)
{
    // Copied before the windows close, because the arena window owns this object. After
    // closeAllWinodws() no member is read.
    std::string name = _opponent["StrName"].toText();
    Kestor& main = *Common::gameMain.get();
    main.jobs->scenes.changeWinMovie(false);
    Common::gpuStage->mapRender->loadBg("street_99");
    // The bounds of the fight come from the player's current street, not from the background
    // loaded above.
    Value street = SQLite::rowById(
        "SELECT r.LeftX, r.RightX FROM citystreet s JOIN res r ON r.Id = s.ResId WHERE s.Id = :id", Common::streetId);
    main.closeAllWinodws();
    Common::cityWin->jobs->handover.readyCloseWin();
    main.jobs->scenes.openBattle({.kind = BattleKind::Arena,
                                  .id = battleId,
                                  .left = street["LeftX"].toInt(),
                                  .right = street["RightX"].toInt()});
    if (Common::battleWin) Common::battleWin->jobs->pvp.setPlayerName(name);
}

} // namespace arena
