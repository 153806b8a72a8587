/*
 * Looks up in the database how the actions of a role are chained, and keeps the answers in static
 * maps keyed by role and action. The two lookups share no state, so either may be called first.
 */
#include "stage/actors/ActionLinks.h"

#include "data/SQLite.h"

#include <fmt/format.h>
#include <map>

const ActionLinks& actionLinks(int roleId, int action)
{
    static std::map<std::pair<int, int>, ActionLinks> known;
    auto key = std::pair(roleId, action);
    if (auto entry = known.find(key); entry != known.end()) return entry->second;

    ActionLinks links;
    links.buttonNum = SQLite::query(fmt::format("SELECT ButtonNum FROM skill WHERE RoleId={} AND Action={}", roleId,
                                                action))[0]["ButtonNum"]
                          .toInt();
    for (const Value& row :
         SQLite::query(fmt::format("SELECT a.Action FROM skillaction a JOIN skill s ON s.Action=a.Action AND "
                                   "s.RoleId=a.RoleId WHERE a.RoleId={} AND a.FrontAction={}",
                                   roleId, action)))
        links.followers.push_back(row["Action"].toInt());
    // A std::map never moves its entries, so references handed out earlier stay valid while others
    // are added.
    return known[key] = std::move(links);
}

int backActionOf(int roleId, int action)
{
    static std::map<std::pair<int, int>, int> known;
    auto key = std::pair(roleId, action);
    if (auto entry = known.find(key); entry != known.end()) return entry->second;
    int back = SQLite::query(fmt::format("SELECT BackAction FROM skillaction WHERE RoleId={} AND Action={}", roleId,
                                         action))[0]["BackAction"]
                   .toInt();
    // A stored 0 becomes 1, which is ActionType::Wait, so the result is never Stand.
    return known[key] = back ? back : 1;
}
