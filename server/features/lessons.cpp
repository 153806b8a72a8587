// The new-player guide: how far each player came, and what the first guide needs at its steps.
#include "data/Identifiers.h"
#include "server/Tasks.h"

namespace
{

/// Where the first guide goes on after a new login: its film and fight are played in one go, so is the way to the name.
constexpr int kFight = 1, kTown = 41, kNamed = 50;

/// Others begin anew, at the first thing that they show in the town; the rest is over.
int resumedStep(Peer& peer, int sort, int step)
{
    if (step <= 0) return 0;
    if (sort == NewGuideSort::Battle) return step < kTown ? kFight : step < kNamed ? kTown : kNamed;
    return peer
        .row("SELECT min(Step) AS Step FROM newguide WHERE NewGuideSortId = :sort AND (IsShowStory OR "
             "(ControlName <> '' AND ControlArea IN (0, 1)))",
             {{"sort", sort}})["Step"]
        .toInt();
}

void beginFight(Peer& peer)
{
    constexpr int kFirstFight = BattleKind::Guide * 100 + 1;
    peer.push(20015, kFirstFight);
}

void showGuard(Peer& peer)
{
    constexpr int kGuardId = 9001, kGuardRes = 204;
    peer.push(10612, Value::list({Value::record({{"StreetId", peer.player["CityStreetId"]},
                                                 {"Id", kGuardId},
                                                 {"ResId", kGuardRes},
                                                 {"ResSortId", 17},
                                                 {"MapX", 900},
                                                 {"MapY", 385},
                                                 {"NpcName", "巡逻守卫·小武"}})}));
}

void rise(Peer& peer) { setLevel(peer, captain(peer), captain(peer)["Lv"].toInt() + 1); }
void askName(Peer& peer) { peer.push(20008, 0); }

const struct {
    int step;
    void (*act)(Peer& peer);
} kFirstGuide[] = {
    {9, [](Peer& peer) { sendWave(peer, 1); }},
    {19, [](Peer& peer) { sendWave(peer, 2); }},
    {29, [](Peer& peer) { sendWave(peer, 3); }},
    {31, sendPartners},
    {42, showGuard},
    {45, rise},
    {47, askName},
};

/// The first save after a login only tells that the guide is there.
void save(Peer& peer, const Request& request)
{
    int step = request.number(0), sort = request.number(1);
    bool isFirst = sort == NewGuideSort::Battle;
    if (request.field(2) == "true") {
        if (isFirst && resumedStep(peer, sort, peer.player["Step"].toInt()) == kFight) beginFight(peer);
        return;
    }
    Value row = peer.row("SELECT NextStep FROM newguide WHERE NewGuideSortId = :sort AND Step = :step",
                         {{"sort", sort}, {"step", step}});
    bool goesOn = row["NextStep"].toInt() > 0;
    peer.player.set("Step", goesOn ? step : 0);
    peer.player.set("NewGuideSortId", goesOn ? sort : 0);
    for (const auto& [at, act] : kFirstGuide)
        if (isFirst && step == at) act(peer);
}

const UserInfoPart resumed{[](Peer& peer, const Value& info) {
    peer.player.set("Step", resumedStep(peer, info["NewGuideSortId"].toInt(), info["Step"].toInt()));
    info.set("Step", peer.player["Step"]);
}};
const Answers lessons{{20013, save}};

} // namespace
