/*
 * Turns the server's numbered messages into changes of the town, and the town's events into
 * requests. dataReceive() hands each known code to a job or to a handler here, which finds people
 * by names such as citynpc_12 or user_7 and updates, adds or removes them. Entering a street
 * records the request's code and place, so that enterAgain() can repeat it after a reconnect if
 * there is no leader yet. While a story runs, position reports and the requests after a reconnect
 * are left out; sendFinishStory() lifts this.
 */
#include "city/Protocol.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/Rows.h"
#include "platform/base/Log.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "wire/DataSendPack.h"

namespace city
{

constexpr int kReportStep = 100; ///< px between two reports of the leader's position

Protocol::Protocol(City& city) : _city(city)
{
    listen(_sendTimer.get(), "timer", &city, [this] { sendUserNowLocation(); });
    onReconnect(&city, [this] { enterAgain(); });
}

void Protocol::startReports() { _sendTimer->start(); }
void Protocol::stopReports() { _sendTimer->stop(); }

// For 10609 and 10655 the body is read as a plain number; the other handlers get it as it came. A
// code without a case is ignored.
void Protocol::dataReceive(int code, const Value& body)
{
    switch (code) {
    case 10600:
        return _city.jobs->actors.getCityUserList(body);
    case 10601:
        return getCityInfo(body);
    case 10602:
        return refreshNpcInfo(body);
    case 10603:
        return refreshHeroInfo(body);
    case 10604:
        return getTaskList(body);
    case 10606:
        return _city.jobs->tasks.refreshTaskList(body);
    case 10609:
        return _city.jobs->streets.refreshStreet(body.toInt());
    case 10612:
        return getRandNpcInfo(body);
    case 10613:
        return getBuffId(body);
    case 10655:
        return _city.jobs->handover.openBattle(body.toInt());
    case 10698:
        return showAchieveEff(body);
    case 10699:
        return otherUserMove(body);
    }
}

// Requests ----------------------------------------------------------------------------------------

void Protocol::sendGetCityInfo(const WayTo& way)
{
    bool isJump = way.isJump || std::exchange(Common::isNeedJumpStreet, false);
    _entry = isJump ? 10609 : 10601;
    DataSendPack::SendData(_entry, way.place);
    _city._tempNpcId = way.place;
    if (isJump || way.place <= 0) return;
    // On foot the team starts where the way leads. If place 5 has SendCityLayoutId 9 and place 9
    // has MapX 300, each hero's MapX becomes 300. After a jump, or without a place, the heroes
    // keep theirs.
    Value arrival = SQLite::rowById("SELECT t.MapX FROM citylayout c, citylayout t "
                                    "WHERE t.Id = c.SendCityLayoutId AND c.Id = :id",
                                    way.place);
    if (arrival.isAbsent()) return;
    for (RoleObj* hero : team()) hero->MapX = arrival["MapX"].toInt();
}

/// Requests again what may have been lost with the connection: the street's people, or the other players, the tasks and
/// whether there is mail.
void Protocol::enterAgain()
{
    if (!_entry || _city._isStorying || _city._isLeaving) return;
    _isBack = bool(_city._myHero);
    if (_isBack && !Common::isCityOut) {
        _city.jobs->actors.replaceOthers();
        sendOtherPlayer();
        askForMail();
    }
    // With a leader in the street the tasks are enough, in town and outside. Without one the whole
    // entry is requested once more, with the old code and place.
    if (_isBack) return sendGetTaskList();
    Common::gameMain->jobs->scenes.changeWinMovie(true);
    DataSendPack::SendData(_entry, _city._tempNpcId);
}

void Protocol::askForMail()
{
    ask(&_city, 12500, {}, [this](const Value& mails) {
        Common::isMailShow = !mails.empty();
        _city.jobs->hud.refreshShowMail();
    });
}

/// If the story has gone on while the connection was lost, so were the marks of the people who continue it. The server
/// sends these when the player arrives; outside the towns it may also bring enemies then.
void Protocol::getTaskList(const Value& tasks)
{
    bool isNew = _city.jobs->tasks.getTaskList(tasks);
    // The exchange stands first, so the first task list after the reconnect clears the mark,
    // whether it is new or not. Otherwise a later list would ask for the people again.
    if (std::exchange(_isBack, false) && isNew && !Common::isCityOut) DataSendPack::SendData(10601, 0);
}

void Protocol::sendGetTaskList()
{
    ask(&_city, 10604, {}, [this](const Value& tasks) {
        if (_city._isinitComplete) getTaskList(tasks); // otherwise a fight is about to begin
    });
}

bool Protocol::sendFinishTask(int userTaskId, std::function<void()> refused)
{
    // The parameter hides the free function of the same name, hence the ::. The callback is called
    // without a test, so it must not be empty.
    return askOnce(&_city, nullptr, 10607, {userTaskId}, [=](const Value& status) {
        if (::refused(10607, status)) refused();
    });
}
void Protocol::sendPickUp(int cityLayoutId) { DataSendPack::SendData(10608, cityLayoutId); }
void Protocol::sendExitRaid() { DataSendPack::SendData(10652); }

void Protocol::sendOtherPlayer()
{
    constexpr int kAlone = 5; ///< in these chapters there are no other players
    if (chapterRow(Common::chapterId)["ChapterSortId"].toInt() != kAlone) DataSendPack::SendData(10615);
}

void Protocol::sendUserNowLocation()
{
    const Hero* leader = _city._myHero.get();
    // With the last report at 300, a leader at 400 sends nothing and one at 401 sends 401.
    // Standing still costs no messages, although the timer ticks each second.
    if (_city._isStorying || !leader || std::abs(leader->x() - _preUserMapX) <= kReportStep) return;
    _preUserMapX = int(leader->x());
    DataSendPack::SendData(10699, _preUserMapX);
}

void Protocol::sendFinishStory(int isPush)
{
    // Cleared before the rest, because Streets::refreshStreet() puts jumps off as long as it is
    // set.
    _city._isStorying = false;
    _city.jobs->handover.showAfterStory();
    _city.jobs->guide.clearByUi2();
    if (Common::newGuideSortId == NewGuideSort::Battle)
        _city.jobs->gift.hideOnlineEntry();
    else
        _city.jobs->gift.loadOnlineGift();
    _city.jobs->bar.initButtonBox();
    _city.jobs->bar.reSetButton();
    tell(10611, {_city.jobs->story._storyId, isPush});
    _city._mapBackCityBt->setVisible(Common::isCityOut);
    _city._bigMapBt->setVisible(true);
}

// The street's people -----------------------------------------------------------------------------

void Protocol::getCityInfo(const Value& npcs)
{
    for (const Value& npc : npcs) {
        // The answer may concern a street that the player has left since; enterStreet() has
        // changed streetId by then.
        if (npc["StreetId"] != Common::streetId) continue;
        Hero* hero = _city.jobs->actors.find("citynpc_" + npc["Id"].toText());
        if (!hero) hero = _city.jobs->actors.loadNpc(npc["Id"].toInt());
        if (!hero) continue;
        hero->_taskId = npc["TaskId"].toInt();
        hero->changeMovie(npc.has("TalkType") ? npc["TalkType"].toInt() : 1);
    }
    _city.jobs->actors.leaderToTop();
    _city.jobs->autoWalk.autoAiMoveNext();
}

void Protocol::refreshNpcInfo(const Value& npcs)
{
    for (const Value& npc : npcs) {
        // ResSortId 0 means that the person goes, also from the mini map's list. Others get a new
        // task and mark; somebody who isn't in the street is not added here.
        if (npc["ResSortId"].toInt() == 0) {
            _city.jobs->actors.removePlace(npc["Id"]);
            Common::miniMapList.removeAt(findRow(Common::miniMapList, "Id", npc["Id"]));
        } else if (Hero* hero = _city.jobs->actors.find("citynpc_" + npc["Id"].toText())) {
            hero->_taskId = npc["TaskId"].toInt();
            hero->changeMovie(npc["TalkType"].toInt());
        }
    }
    _city.jobs->actors.leaderToTop();
}

void Protocol::refreshHeroInfo(const Value& heroes)
{
    // Noted before the removals, because sendAway() may take the leader himself, and the test
    // below compares before and after.
    bool isLeaderThere = bool(_city._myHero);
    for (const Value& hero : heroes)
        if (hero["IsDel"].toBool()) _city.jobs->actors.sendAway(hero["HeroId"]);
    if (isLeaderThere && !_city._myHero) _city.jobs->autoWalk.pause(); // who comes in his place goes on
    _city.jobs->actors.refreshDummies();
}

void Protocol::getRandNpcInfo(const Value& npcs)
{
    for (const Value& npc : npcs) {
        if (npc["StreetId"] != Common::streetId || _city.jobs->actors.find("citynpc_" + npc["Id"].toText())) continue;
        Value row = SQLite::rowById("SELECT * FROM res WHERE Id = :id", npc["ResId"]);
        if (row.isAbsent()) {
            logLine("City::getRandNpcInfo() -> SQL ARR not exist!");
            continue;
        }
        row.merge(npc);
        row.set("PicChapterId", row["CityId"]);
        _city.jobs->actors.addPlace(row);
    }
    _city.jobs->autoWalk.newNpcByMove();
}

void Protocol::getBuffId(const Value& buff)
{
    const Hero* leader = _city._myHero.get();
    // The buff changes the team's entry for the leader, not his figure: 3 fills HP, 4 fills MP.
    // Without a leader or his entry nothing happens.
    RoleObj* slot = leader ? heroOf(leader->_hero->_roleId) : nullptr;
    if (!slot) return;
    if (buff["BuffId"].toInt() == 3) slot->setNowHp(slot->AllMaxHp());
    if (buff["BuffId"].toInt() == 4) slot->setNowMp(slot->AllMaxMp());
}

void Protocol::showAchieveEff(const Value& icons)
{
    if (!_city._achieveBt->visible()) return;
    auto show = [=, this] {
        for (const Value& icon : icons)
            _city.jobs->guide.showEffect("pickAchieve", Common::screenWidth / 2, Common::screenHeight / 2,
                                         icon.toText());
    };
    // A gain of power from the same deed begins first.
    after(&_city, 200ms, [=, this] { Common::gpuStage->mainRender->afterNews(&_city, show); });
}

// Other players -----------------------------------------------------------------------------------

void Protocol::otherUserMove(const Value& moves)
{
    for (const Value& move : moves) {
        Hero* hero = _city.jobs->actors.find("user_" + move["HeroId"].toText());
        if (!hero || hero->_hero->isOwn()) continue; // some servers tell the player, too, where he is
        int goal = pixels(move["X"]);
        hero->walkTo(goal);
        // The pet follows a little later and stops behind its owner. If he goes from 500 to 300,
        // it aims at 300 + _px + PetGap, to his right. The direction is fixed now, since his x
        // changes while the timer runs, and the weak pointer covers his removal in that time.
        after(&_city, 200ms, [this, owner = Weak<Hero>(hero), goal, isLeftwards = goal <= hero->x()] {
            if (owner)
                movePet(*owner.get(), isLeftwards ? goal + owner->_hero->_px + Hero::PetGap
                                                  : goal - owner->_hero->_px - Hero::PetGap);
        });
    }
}

void Protocol::movePet(const Hero& owner, int goal)
{
    for (Hero* pet : _city._otherHeroArr) {
        if (!pet->_isPet || pet->_hero->_userId != owner._hero->_userId) continue;
        // Only the first pet with the owner's user id counts. It stays where it is if the goal is
        // within PetReach.
        if (std::abs(goal - pet->x()) > Hero::PetReach) pet->walkTo(goal);
        return;
    }
}

} // namespace city
