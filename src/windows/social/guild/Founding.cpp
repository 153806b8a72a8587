/*
 * Lets a player without a guild join one from a list or found his own, and lets an existing guild
 * change its icon. start prepares the lists and the name field once; after that, the window's
 * buttons call the open methods and found. The chosen icon waits in _icon until found sends it
 * with the name. Which page the window shows decides whether a picked icon belongs to a new guild
 * or to the existing one, so the order of page changes and checks matters.
 */
#include "windows/social/guild/Founding.h"

#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/Money.h"
#include "kit/Rows.h"
#include "windows/social/guild/Guild.h"
#include "windows/social/guild/ListItems.h"
#include "windows/social/guild/Posts.h"
#include "wire/DataSendPack.h"

namespace guild
{

// The price is in crystals. kFirstIcon is the Id of the icon that openCreation selects in advance.
constexpr int kPrice = 300, kFirstIcon = 4;

static void say(const char* text) { Common::gameMain->alertMessage(text); }

void Founding::start()
{
    List* guilds = _window._joinGuildList;
    guilds->setRow<GuildsListItem_Guild>();
    guilds->setLayout(ListLayout::vertical(1, 4));
    onRow(guilds, &_window, [this](const Value& row) { join(row); });

    List* icons = _window._guildIconList;
    icons->setRow<PicListItem_Guild>();
    icons->setLayout(ListLayout::tiledRows(15, 15, 10));
    onRow(icons, &_window, [this](const Value& icon) { choose(icon); });

    constexpr double kSize = 17;
    constexpr unsigned kInk = 0x3B2A1C, kPale = 0x8A7860;
    _window._guildName->setFormat({.size = kSize, .color = kInk});
    _window._guildName->setPrompt(Inter::Guild_PleaseInput, {.size = kSize, .color = kPale});
    // The name is checked as soon as the player leaves the field, before he presses the button
    // that founds the guild.
    listen(_window._guildName, "focusOut", &_window, [this] { checkName(); });
}

// Joining ----------------------------------------------------------------------------------------------------------

void Founding::openGuilds()
{
    _window.show(Guild::Page::Guilds);
    askView(&_window, _window._joinGuildBox, 13001, {1}, [this](const Value& guilds) { showGuilds(guilds); });
}

void Founding::showGuilds(const Value& guilds)
{
    // Both keys must be there before setItems draws the rows: `Pic` for the icon, and `IsApplyed`
    // for guild::entryTo, which shows an application as waiting when it is true.
    for (const Value& guild : guilds) {
        guild.set("Pic", iconRow(guild["IconId"])["Pic"]);
        guild.set("IsApplyed", false);
    }
    _window._joinGuildList->setItems(guilds);
}

void Founding::join(const Value& row)
{
    // If the player has a guild by the time the answer arrives, he is taken to it. Otherwise his
    // application is pending: the row is marked, and the redraw disables its button through
    // entryTo.
    askOnce(&_window, nullptr, 13003, {row["Id"], row["GuildType"]}, [this, row](const Value& status) {
        if (refused("App_JoinGuild", status)) return;
        if (Common::userGuildId > 0) return _window.showInfo();
        row.set("IsApplyed", true);
        _window._joinGuildList->collection()->updateAll();
    });
}

void Founding::update(const Value& pushed)
{
    // Without a collection no list has been shown yet, and there is nothing to update. Guilds that
    // aren't in the list are skipped. `IsApplyed` isn't among the copied keys, so the mark set by
    // join stays.
    Collection* rows = _window._joinGuildList->collection();
    if (!rows) return;
    for (const Value& news : pushed)
        for (const Value& row : rows->list())
            if (row["Id"] == news["Id"])
                for (const char* key : {"GuildType", "IsDoing", "LimitLv"}) row.set(key, news[key]);
    rows->updateAll();
}

// Founding ---------------------------------------------------------------------------------------------------------

void Founding::openCreation()
{
    // The test must come before show, which changes the page. A name already typed is kept if the
    // creation page was open, but the icon goes back to the first choice either way.
    if (!_window.shows(Guild::Page::Creation)) _window._guildName->setText("");
    _window.show(Guild::Page::Creation);
    _icon = iconRow(kFirstIcon);
    _window._creatGuildIcon->setTexture(icon(_icon["Pic"].toText()));
    _window._creatMoney->setText(kPrice);
}

void Founding::checkName()
{
    // Focus can also be lost after the page has changed, and then nothing is checked. A result of
    // stringLength other than 0 counts as an unsuitable name.
    std::string name = trimEnd(_window._guildName->text());
    if (!_window.shows(Guild::Page::Creation) || name.empty()) return;
    if (stringLength(name)) return say(Inter::Guild_NameNoRight);
    // The answer only informs the player. found doesn't wait for it and sends the name regardless.
    ask(&_window, 13006, {DataSendPack::typed(name)}, [](const Value& status) {
        if (status.toInt() == -1) say(Inter::Guild_HaveName);
    });
}

void Founding::found()
{
    // Name, icon and money are checked in this order before anything is sent. Status 0 leads to
    // the new guild's hall; with another status the page stays as it is.
    std::string name = trimEnd(_window._guildName->text());
    if (name.empty()) return say(Inter::Guild_NoName);
    if (stringLength(name)) return say(Inter::Guild_NameNoRight);
    if (_icon.isAbsent()) return say(Inter::Guild_NoChoosePic);
    if (!canPay({.crystals = kPrice})) return;
    askOnce(&_window, _window._creatBt, 13000, {DataSendPack::typed(name), _icon["Id"]}, [this](const Value& status) {
        if (!status.toInt()) _window.showInfo();
    });
}

// Icons ------------------------------------------------------------------------------------------------------------

void Founding::openIcons()
{
    // On the creation page anyone may choose an icon; elsewhere Posts::mayRun decides. The icons
    // are read from the database at the first opening and kept in the list.
    if (!_window.shows(Guild::Page::Creation) && !_window._posts->mayRun()) return;
    if (!_window._guildIconList->collection())
        _window._guildIconList->setItems(SQLite::query("SELECT * FROM guildicon"));
    openBox(_window._chooseGuidIconBox, {.darkness = 0.5, .closesOnOutsideTouch = false});
}

void Founding::choose(const Value& chosen)
{
    closeBox(_window._chooseGuidIconBox);
    // For a new guild the choice is only shown and remembered. For an existing one it is shown and
    // sent right away with 13012.
    bool isNew = _window.shows(Guild::Page::Creation);
    (isNew ? _window._creatGuildIcon : _window._guildIcon)->setTexture(icon(chosen["Pic"].toText()));
    if (isNew)
        _icon = chosen;
    else
        tell(&_window, 13012, {chosen["Id"]});
}

} // namespace guild
