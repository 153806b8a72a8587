/*
 * Finds the HUD controls that belong to given groups and shows or hides them together, driven by
 * one table of names and group bits.
 */
#include "module/city/Controls.h"

#include "module/City.h"

namespace city
{

struct Row {
    const char* control;
    int groups;
};
// A control can be in several groups, and no record is kept of which group hid it: showing one
// group also shows members that were hidden through another.
constexpr Row kControls[] = {
    {"jumpBt", Leaving | Emptied | Story | Whole},
    {"talkBt", Leaving | Emptied | Story | Whole},
    {"taskList", Leaving | Emptied | Story | Whole},
    {"buttonBox", Leaving | Emptied | Story | Whole},
    {"navBt", Leaving | Emptied | Story | Whole},
    {"navBtLight", Leaving | Emptied | Story | Whole},
    {"chatBt", Leaving | Emptied | Story | Whole},
    {"towerIconBt", Emptied | Story | Whole},
    {"cardBt", Leaving | Emptied | Whole},
    {"achieveBt", Leaving | Emptied | Whole},
    {"vipBt", Leaving | Emptied | Whole},
    {"dailyBt", Leaving | Emptied | Whole},
    {"raidBt", Leaving | Emptied | Whole},
    {"pvpBt", Leaving | Emptied | Whole},
    {"actBt", Leaving | Emptied | Whole},
    {"feedBt", Leaving | Emptied | Whole},
    {"offlineBt", Leaving | Emptied | Whole},
    {"bigMapBt", Leaving | Emptied | Whole},
    {"miniMapBox", Leaving | Emptied},
    {"topBox", Leaving | Whole},
    {"mailBt", Emptied | Whole},
    {"giftBt", Emptied},
    {"mapBackCityBt", Emptied},
    {"timeGiftBt", Emptied},
    {"downBt", Emptied},
};

std::vector<Node*> controls(const City& city, int groups)
{
    std::vector<Node*> found;
    // A row matches if it shares at least one bit. Story is 4: "jumpBt" has 1+2+4+8 = 15 and
    // matches, "cardBt" has 1+2+8 = 11 and doesn't.
    for (const Row& row : kControls)
        if (row.groups & groups) found.push_back(city.control<Node>(row.control));
    // Drops names for which the city has no such control, so callers can use each pointer
    // unchecked.
    std::erase(found, nullptr);
    return found;
}

void showControls(const City& city, int groups, bool isShown)
{
    for (Node* control : controls(city, groups)) control->setVisible(isShown);
}

} // namespace city
