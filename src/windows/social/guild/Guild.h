#pragma once

#include "childclass/GuildClass.h"
#include "data/Windows.h"
#include "kit/Digits.h"

namespace guild
{
class Challenge;
class Founding;
class Mercenaries;
class Posts;

/// The row {Id, Pic} of a guild's icon. An id below 1 gives the first one.
Value iconRow(const Value& id);
/// For numbers on a dark background: they can be closer together, because their dark outlines aren't visible.
constexpr DigitStyle kTight{.gap = -3};
} // namespace guild

/// The player's guild, or the guilds that he can join. Its parts are in the other files of this folder.
class Guild : public GuildClass
{
public:
    enum State { NORMAL = 0, CHALLENGE = 1, TEAMACT = 2 }; ///< what to show first if the player has a guild

    explicit Guild(int state);
    ~Guild() override;

    void dataReceive(int code, const Value& body) override;
    void closeWin() override;
    void openCreateGuild(); ///< for a player without a guild
    void showInfo();        ///< for a player with a guild

    // Used by the parts
    enum class Page { Guilds, Creation, Members, Hires, Activities };
    void show(Page page);
    bool shows(Page page) const { return _page == page; }
    void closeBoxes(std::initializer_list<Container*> boxes);

    const std::unique_ptr<guild::Founding> _founding;
    const std::unique_ptr<guild::Posts> _posts;
    const std::unique_ptr<guild::Mercenaries> _mercenaries;
    const std::unique_ptr<guild::Challenge> _challenge;

private:
    void initialize() override;
    void showHall(const Value& hall);

    // The hall
    void guildInfo() override { showInfo(); }
    void openGuildAct() override { show(Page::Activities); }
    void openTeamRaid() override;
    void myGuild() override {}
    void backToGuildRoom() override { closeWin(); }

    // Joining and founding (guild/Founding)
    void openJoinGuild() override;
    void changeCreatGuildBox() override;
    void closeCreatGuildBox() override;
    void creatGuild() override;
    void chooseGuildIcon() override;
    void changeGuildIcon() override;
    void closeChooseIcon() override;

    // Members and management (guild/Posts)
    void guildJobUp() override;
    void guildJobDown() override;
    void changeManager() override;
    void outToGuild() override;
    void closeGuildPowerBox() override;
    void openManagGuild() override;
    void closeGetGuild() override;
    void outGuild() override;

    // Heroes in the camp (guild/Mercenaries)
    void openGuildHire() override;
    void openChooseHireBox() override;
    void roleComeBack() override;
    void pickResultPoint() override;
    void closeHireRoleInfo() override;

    // One against a hundred (guild/Challenge)
    void openVS100Box() override;
    void closeChooseGuildBox() override;
    void closeVs100() override;
    void fightGuildHero() override;

    const int _state;
    Page _page = Page::Guilds;
    bool _isLeaving = false;
};

namespace Common
{
inline Slot<Guild> guildWin;
}
void openGuildWindow(int state = Guild::NORMAL);
