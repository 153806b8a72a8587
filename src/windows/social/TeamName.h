#pragma once

#include "childclass/TeamNameClass.h"
#include "data/Windows.h"

/// The player names his team; only a name that the server takes ends it.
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
