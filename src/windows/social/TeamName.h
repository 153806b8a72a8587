#pragma once

#include "childclass/TeamNameClass.h"
#include "data/Windows.h"

/// The player enters a name for his team. The window closes when the server has accepted it.
class TeamName : public TeamNameClass
{
public:
    void dataReceive(int code, const Value& body) override;
    void showStory();

private:
    void initialize() override;
    void randomName() override;
    void createTaem() override;

    std::string _randName;
};

namespace Common
{
inline Slot<TeamName> teamNameWin;
}
void openTeamNameWindow();
