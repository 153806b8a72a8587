/*
 * Finds a way between two streets by depth-first search over the links in the mini map data. The
 * constructor turns the XML into a table of streets, and from() then extends the road step by step
 * and takes back dead ends. If there is no way, the road stays empty.
 */
#include "data/Common.h"
#include "data/Rules.h"

#include <map>
#include <set>

namespace
{

struct Street {
    int x = 0;
    std::vector<int> neighbours;
};

/// Follows each link once. Returns the first way that it finds, not the shortest.
class Search
{
public:
    Search(const std::vector<Xml>& groups, int target) : _target(target)
    {
        for (const Xml& group : groups)
            for (const Xml& info : group.children("info")) {
                Street& street = _streets[info.integer("id")];
                // A repeated id replaces the earlier street with its links.
                street = {info.integer("x"), {}};
                for (const std::string& id : split(info.attribute("nodestr"), "|"))
                    if (int neighbour = Value(id).toInt()) street.neighbours.push_back(neighbour);
            }
    }

    bool from(int street, int parent = 0)
    {
        auto place = _streets.find(street);
        if (place == _streets.end()) return false;
        for (int next : place->second.neighbours) {
            bool found = next == _target;
            // The pair is ordered, so 3 to 5 and 5 to 3 count as one link; without this check a
            // circle would never end.
            if (!found && (next == parent || !_links.insert(std::minmax(street, next)).second)) continue;
            auto known = _streets.find(next);
            // A target without data of its own still ends the search, with x 0.
            road.push(Value::record({{"x", known == _streets.end() ? 0 : known->second.x}, {"id", next}}));
            if (found || from(next, street)) return true;
            road.removeAt(road.size() - 1);
        }
        return false;
    }

    Value road = Value::list();

private:
    std::map<int, Street> _streets;
    std::set<std::pair<int, int>> _links;
    int _target;
};

} // namespace

static Value search(const std::vector<Xml>& groups, int from, int to)
{
    Search search(groups, to);
    search.from(from);
    return search.road;
}

Value findRoad(int from, int to)
{
    // A copy, because erase_if would otherwise remove the other groups from the shared map.
    auto groups = Common::xmlMiniMap;
    std::erase_if(groups, [](const Xml& group) { return group.integer("chapterid") != Common::groupCityStreetId; });
    return search(groups, from, to);
}

Value findRoad_All(int from, int to) { return search(Common::xmlMiniMap, from, to); }
