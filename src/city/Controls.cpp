/*
 * Hides and shows the town's HUD in groups. A table gives each control a set of group bits;
 * controls() collects those that share a bit with the request, and showControls() switches them.
 * showStick() and showTeam() also reach into the HUD that town and fights share, so
 * Common::mainUIWin must exist when they are called.
 */
#include "city/Controls.h"

#include "city/City.h"
#include "data/Game.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"

namespace city
{

struct Row {
    const char* control;
    int groups;
};
// Hiding by one group and showing by another restores only what is in both: miniMapBox goes with
// Leaving but isn't in Whole, so showing Whole leaves it hidden.
constexpr Row kControls[] = {
    {"jumpBt", Leaving | Emptied | Story | Whole},
    {"talkBt", Leaving | Emptied | Story | Whole},
    {"taskList", Leaving | Emptied | Story | Whole | Town},
    {"buttonBox", Leaving | Emptied | Story | Whole | Town},
    {"navBt", Leaving | Emptied | Story | Whole | Town},
    {"navBtLight", Leaving | Emptied | Story | Whole | Town},
    {"chatBt", Leaving | Emptied | Story | Whole},
    {"towerIconBt", Emptied | Story | Whole},
    {"cardBt", Leaving | Emptied | Whole},
    {"achieveBt", Leaving | Emptied | Whole},
    {"vipBt", Leaving | Emptied | Whole | Town},
    {"dailyBt", Leaving | Emptied | Whole},
    {"raidBt", Leaving | Emptied | Whole | Extras},
    {"pvpBt", Leaving | Emptied | Whole},
    {"actBt", Leaving | Emptied | Whole},
    {"feedBt", Leaving | Emptied | Whole},
    {"offlineBt", Leaving | Emptied | Whole},
    {"bigMapBt", Leaving | Emptied | Whole},
    {"miniMapBox", Leaving | Emptied},
    {"topBox", Leaving | Emptied | Whole | Extras},
    {"mailBt", Emptied | Whole},
    {"giftBt", Emptied | Extras},
    {"mapBackCityBt", Emptied | Extras},
    {"timeGiftBt", Emptied | Extras},
    {"downBt", Emptied | Extras},
    {"timeGiftImg", Emptied | Extras},
    {"giftCostTime", Emptied | Extras},
    {"openLvUiBox", Emptied | Extras},
    {"topInfoBg", Panel},
    {"leaderImg", Panel},
    {"leaderLvBg", Panel},
    {"leaderLv", Panel},
    {"leaderName", Panel},
    {"battlePoint", Panel},
    {"vipIconBg", Panel},
    {"vipIcon", Panel},
    {"gamemoneyBg", Panel},
    {"gameMoney", Panel},
    {"moneyBg", Panel},
    {"money", Panel},
};

std::vector<Node*> controls(const City& city, int groups)
{
    // One common bit is enough. Leaving | Story is 5 and towerIconBt has 2 + 4 + 8 = 14; 14 & 5 is
    // 4, so it is found, and only once.
    std::vector<Node*> found;
    for (const Row& row : kControls)
        if (row.groups & groups) found.push_back(city.control<Node>(row.control));
    // Names that give no control are dropped, so callers needn't check for null.
    std::erase(found, nullptr);
    return found;
}

// No earlier state is kept: showing a group also shows a button that something else had hidden.
void showControls(const City& city, int groups, bool isShown)
{
    for (Node* control : controls(city, groups)) control->setVisible(isShown);
}

void showStick(bool isShown)
{
    MainUIWin& hud = *Common::mainUIWin.get();
    for (Node* part : std::initializer_list<Node*>{hud._leftBt, hud._rightBt, hud._joystick})
        if (part) part->setVisible(isShown);
}

void showTeam(bool isShown)
{
    Common::mainUIWin->_mainBox->setVisible(isShown);
    // The panel is visible exactly when the team's box isn't. Without a town only the box is
    // switched.
    if (City* city = Common::cityWin.get()) showControls(*city, Panel, !isShown);
}

} // namespace city
