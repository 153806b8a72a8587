/*
 * Runs the guild window: it switches between pages, loads the hall and passes button presses and
 * pushed data on to four parts for founding, posts, mercenaries and the challenge. The parts hold
 * a reference to the window and use its boxes and lists. initialize starts all of them before the
 * first page is shown, then branches on whether the player has a guild. Each page change goes
 * through show, which also drops late answers, so requests belonging to a page must be sent after
 * it.
 */
#include "windows/social/guild/Guild.h"

#include "data/Common.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/Money.h"
#include "kit/Numbers.h"
#include "kit/Texts.h"
#include "windows/social/guild/Challenge.h"
#include "windows/social/guild/Founding.h"
#include "windows/social/guild/Mercenaries.h"
#include "windows/social/guild/Posts.h"
#include "windows/social/guild3/Guild3.h"
#include "windows/TipBox.h"
#include "wire/DataSendPack.h"

#include <algorithm>

// The state given to openGuildWindow travels in the argument array and is read back here as
// arg[0].
static WindowMaker maker(
    {.layout = "Guild", .slot = &Common::guildWin, .codes = {13000, 13098}, .lock = Lock::Honour, .closeOrder = 22},
    [](const Value& arg) { return make<Guild>(arg[0].toInt()); });
void openGuildWindow(int state) { openWindow("Guild", {state}); }

Value guild::iconRow(const Value& id)
{
    return SQLite::rowById("SELECT * FROM guildicon WHERE Id = :id", std::max(1, id.toInt()));
}

// The parts receive the window while it is still being built, so their constructors may keep the
// reference but not use the window. Work on its lists waits for start.
Guild::Guild(int state)
    : _founding(new guild::Founding(*this)), _posts(new guild::Posts(*this)),
      _mercenaries(new guild::Mercenaries(*this)), _challenge(new guild::Challenge(*this)), _state(state)
{
}

// Defined here because the header only declares the parts' classes, and unique_ptr needs the
// complete types to delete them.
Guild::~Guild() = default;

void Guild::initialize()
{
    showBalances(this, {.gold = _gameMoney, .crystals = _money});
    _guildInfoBt->setIsSelectAble(true); // so that each tap requests the data again
    _founding->start();
    _posts->start();
    _mercenaries->start();
    _challenge->start();
    // Without a guild, _state is ignored.
    if (Common::userGuildId < 1) return openCreateGuild();
    // The hall comes first even if something else was asked for. Its call of show would drop the
    // answer 13020 if openVS100Box had sent its request before. The hall's own request, 13004,
    // isn't dropped when openGuildAct changes the page, and openTeamRaid depends on the count it
    // brings.
    showInfo();
    if (_state == CHALLENGE) openVS100Box();
    if (_state == TEAMACT) openGuildAct();
}

void Guild::dataReceive(int code, const Value& body)
{
    // Each pushed code goes to the part that owns the data; other codes are ignored.
    if (code == 13013) _posts->update(body);
    if (code == 13019) _mercenaries->add(body);
    if (code == 13027) _founding->update(body);
}

void Guild::closeWin()
{
    // std::exchange sets the flag and returns its old value, so 13028 is sent only at the first
    // call, however often the window is closed.
    if (!std::exchange(_isLeaving, true)) DataSendPack::SendData(13028);
    GuildClass::closeWin();
}

// Pages ------------------------------------------------------------------------------------------------------------

void Guild::show(Page page)
{
    struct Row {
        Page page;
        std::vector<Node*> boxes;
        MyToggleButton* tab;
    };
    // The rows must be in the order of the enum Page, because the last line uses the page as an
    // index: Page::Hires is 3 and takes rows[3].
    const Row rows[] = {
        {Page::Guilds, {_guildBtBox, _joinGuildBox}, _joinGuildBt},
        {Page::Creation, {_guildBtBox, _creatGuildBox}, _creatGuildBt},
        {Page::Members, {_guildRoomBox, _MemberListBox}, _guildInfoBt},
        {Page::Hires, {_guildRoomBox, _guildHireBox}, _guildHireBt},
        {Page::Activities, {_guildRoomBox, _guildActBox}, _guildActBt},
    };
    // Late answers must not open boxes of the page before.
    for (int code : {13005, 13018, 13020, 13021, 13022}) dropAnswers(this, code);
    _page = page;
    for (const Row& row : rows) {
        // All boxes are hidden before any is shown, because pages share them. If Members showed
        // _guildRoomBox within this loop, the row of Hires would hide it again.
        for (Node* box : row.boxes) box->setVisible(false);
        row.tab->setSelected(row.page == page);
    }
    for (Node* box : rows[size_t(page)].boxes) box->setVisible(true);
}

void Guild::closeBoxes(std::initializer_list<Container*> boxes)
{
    for (Container* box : boxes)
        if (isOpen(box)) closeBox(box);
    if (Common::tipBoxWin) Common::tipBoxWin->closeWin(); // a question asked there
}

void Guild::openCreateGuild()
{
    // This can be called while the window is in use, so boxes that belong to a guild may still be
    // open and are closed first.
    closeBoxes({_chooseGuidIconBox, _changeGuildBox, _guildPowerBox, _chooseHireBox, _hireRoleInfo, _resultPointBox,
                _chooseGuildBox, _Vs100Box, _fightHeroBox});
    _myGuildBt->setVisible(false);
    openJoinGuild();
}

// The hall ---------------------------------------------------------------------------------------------------------

void Guild::showInfo()
{
    // Founding::choose goes by the page. If the box stayed open from the creation page, an icon
    // picked now would be sent as a change to the existing guild.
    if (isOpen(_chooseGuidIconBox)) closeBox(_chooseGuidIconBox);
    _managGuildBt->setVisible(false);
    _outGuildBt->setVisible(false);
    show(Page::Members);
    askView(this, _MemberListBox, 13004, {}, [this](const Value& hall) { showHall(hall); });
}

void Guild::showHall(const Value& hall)
{
    _guildIcon->setTexture(icon(guild::iconRow(hall["IconId"])["Pic"].toText()));
    showNumber(_guildLv, hall["Lv"].toInt(), {"res_guildlvfont", this});
    showName(_myGuildName, hall["Name"]);
    // The hall's answer also feeds the parts: Posts gets all of it, and Mercenaries the number of
    // heroes on duty, which openTeamRaid checks.
    _posts->take(hall);
    _mercenaries->setOnDuty(hall["HireNum"].toInt());
}

void Guild::openTeamRaid()
{
    // There are three cases: with a hero on duty the raid window follows; with none, but an answer
    // pending that could still report one, nothing happens; otherwise the player is told that
    // nobody is there.
    if (_mercenaries->onDuty() > 0)
        follow(openGuild3Window);
    else if (!awaitsAnswer(this, {13004, 13014, 13017})) // they may tell of one
        Common::gameMain->alertMessage(Inter::Guild_NoHire);
}

void Guild::openJoinGuild() { _founding->openGuilds(); }
void Guild::changeCreatGuildBox() { _founding->openCreation(); }
// Closing the creation page leads back to the list of guilds, which is requested anew.
void Guild::closeCreatGuildBox() { _founding->openGuilds(); }
void Guild::creatGuild() { _founding->found(); }
void Guild::chooseGuildIcon() { _founding->openIcons(); }
// Does the same as chooseGuildIcon; openIcons and choose tell the two uses apart by the page.
void Guild::changeGuildIcon() { _founding->openIcons(); }
void Guild::closeChooseIcon() { closeBox(_chooseGuidIconBox); }

void Guild::guildJobUp() { _posts->change(guild::Promote); }
void Guild::guildJobDown() { _posts->change(guild::Demote); }
void Guild::changeManager() { _posts->change(guild::HandOver); }
void Guild::outToGuild() { _posts->change(guild::Expel); }
void Guild::closeGuildPowerBox() { closeBox(_guildPowerBox); }
void Guild::openManagGuild() { _posts->manage(); }
void Guild::closeGetGuild() { closeBox(_changeGuildBox); }
void Guild::outGuild() { _posts->leave(); }

void Guild::openGuildHire() { _mercenaries->open(); }
void Guild::openChooseHireBox() { _mercenaries->openChoice(); }
// Only opens the box. The recall itself waits for pickResultPoint.
void Guild::roleComeBack() { openBox(_resultPointBox, {.darkness = 0.5}); }
void Guild::pickResultPoint() { _mercenaries->recall(); }
void Guild::closeHireRoleInfo() { closeBox(_hireRoleInfo); }

void Guild::openVS100Box() { _challenge->openGuilds(); }
void Guild::closeChooseGuildBox() { closeBox(_chooseGuildBox); }
void Guild::closeVs100() { closeBox(_Vs100Box); }
void Guild::fightGuildHero() { _challenge->fight(); }
