// Stages: the part "Stages" has the stars of each cleared stage by its main street, those of the elite stage under
// "<street> elite".
#include "server/Features.h"

static std::string key(int street, bool elite) { return std::to_string(street) + (elite ? " elite" : ""); }

int stars(GameServer& server, int street, bool elite)
{
    return featureState(server, "Stages")[key(street, elite)].toInt();
}

bool isStageOpen(GameServer& server, int street, bool elite)
{
    if (elite) return stars(server, street) > 0;
    Value before = server.row("SELECT max(Id) AS Id FROM citystreet WHERE IsMain = 1 AND NeedPH > 0 AND Id < :id",
                              {{"id", street}});
    return before["Id"].isAbsent() || stars(server, before["Id"].toInt()) > 0;
}

int eliteWinsToday(GameServer& server, int street) { return today(server)[key(street, true)].toInt(); }

void stageWon(GameServer& server, int street, int won, bool elite)
{
    featureState(server, "Stages").set(key(street, elite), std::max(won, stars(server, street, elite)));
    Value begun = outing(server)["Date"]; // what was begun before midnight is no attempt of the new day
    if (elite && (begun.isAbsent() || begun == today(server)["Date"])) countToday(server, key(street, elite));
    recordDeed(server, elite ? TaskSort::ID_44_Elite : TaskSort::ID_20_MoveToNext, street);
    recordDeed(server, TaskSort::ID_35_Tollgate, street);
}
