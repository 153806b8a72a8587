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

/// The row {Id, Pic} of a guild's icon; whatever names none is the first.
Value iconRow(const Value& id);
/// For numbers on a dark ground, where their dark rims can't be seen.
constexpr DigitStyle kTight{.gap = -3};
} // namespace guild

/// The player's guild, or the ones to join. What one does in it stands beside this file.
class Guild : public GuildClass
{
public:
    enum State { NORMAL = 0, CHALLENGE = 1, TEAMACT = 2 }; ///< what it opens on, for those who have a guild

    explicit Guild(int state);
    ~Guild() override;

    void dataReceive(int code, const Value& body) override;
    void closeWin() override;
    void openCreateGuild(); ///< the player has no guild any more
    void showInfo();        ///< or has one

    // For the parts
    enum class Page { Guilds, Creation, Members, Hires, Activities };
    void show(Page page);
    bool shows(Page page) const { return _page == page; }

    const std::unique_ptr<guild::Founding> _founding;
    const std::unique_ptr<guild::Posts> _posts;
    const std::unique_ptr<guild::Mercenaries> _mercenaries;
    const std::unique_ptr<guild::Challenge> _challenge;

private:
    void initialize() override;
    void closeBoxes();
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

    // Members and those who run it (guild/Posts)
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
void openGuildWindow(int state = 0);
