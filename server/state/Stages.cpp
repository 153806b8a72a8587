// Stages: the part "Stages" has the stars of each cleared stage by its main street, those of the elite stage under
// "<street> elite".
#include "server/State.h"

static std::string key(int street, bool elite) { return std::to_string(street) + (elite ? " elite" : ""); }

int stars(Peer& peer, int street, bool elite) { return part(peer, "Stages")[key(street, elite)].toInt(); }

bool isStageOpen(Peer& peer, int street, bool elite)
{
    if (elite) return stars(peer, street) > 0;
    Value before =
        peer.row("SELECT max(Id) AS Id FROM citystreet WHERE IsMain = 1 AND NeedPH > 0 AND Id < :id", {{"id", street}});
    return before["Id"].isAbsent() || stars(peer, before["Id"].toInt()) > 0;
}

void stageWon(Peer& peer, int street, int won, bool elite)
{
    part(peer, "Stages").set(key(street, elite), std::max(won, stars(peer, street, elite)));
    did(peer, elite ? TaskSort::ID_44_Elite : TaskSort::ID_20_MoveToNext, street);
    did(peer, TaskSort::ID_35_Tollgate, street);
}
