#pragma once

#include "childclass/Guild3Class.h"
#include "data/Windows.h"

/// The team for the guild raid: one of the player's heroes as captain, and two hired ones.
class Guild3 : public Guild3Class
{
public:
    Guild3() = default;

private:
    void initialize() override;
    void initTeamUI(const Value& info);
    void showRewards(int chapterId);

    // The team
    struct Place {
        Container* box;
        Node *power, *level, *empty; ///< labels beside the numbers; the frame of an empty place
    };
    Place place(int position) const;
    Value inPlace(int position) const;
    Value partnerOf(int roleId) const;
    void leave(const Value& hero);
    void showTeam();
    void refreshTeam(int position);

    // The captain
    void opencaptainChangeBox() override;
    void changeCaptain(int roleId) override;
    void captainChangeBox() override {}
    void takeCaptain(int roleId);

    // Hired heroes
    void openInviteBox(int slot) override;
    void closeListWin() override;
    void initList(const Value& offers);
    void selectMercenary(const Value& offer);
    void invite(const Value& offer);
    int freePlace() const;

    void beginFight() override;
    void startBattle(int battleId);

    Value _heroDataList = Value::list(); ///< heroes with their `Position`; 0 = captain
    int _currentPos = 1;                 ///< 1 = any place, 2 or 3 = that slot
    std::optional<int> _fightNum;        ///< attempts left; none until the server has told them
};

namespace Common
{
inline Slot<Guild3> guild3Win;
}
void openGuild3Window();
