#include "windows/heroes/role/Gems.h"

#include "kit/Rows.h"
#include "windows/goals/Guide.h"
#include "windows/heroes/role/GemListItem.h"
#include "windows/heroes/role/Role.h"

#include <algorithm>

namespace role
{

void Gems::start()
{
    constexpr double kBetweenRows = 10, kBetweenColumns = 20;
    _role._list_allStoneList->setRow<GemListItem>();
    _role._list_allStoneList->setLayout(ListLayout::tiledRows(kBetweenColumns, kBetweenRows));
    onRow(_role._list_allStoneList, &_role, [this](const Value& gem) { choose(gem); });
}

// The list ---------------------------------------------------------------------------------------------------

void Gems::fetch()
{
    if (!std::exchange(_dataIsInvalid, false)) return;
    _data_GemList = nullptr; // the player can't choose from the old list
    askView(&_role, _role._container_allStoneListBox, 10120, {}, [this](const Value& gems) {
        _data_GemList = make<Collection>(gems);
        if (_role._container_makeStoneBox->visible()) _role._merge.takeAgain();
        if (_role._container_allStoneListBox->visible()) fill();
    });
}

std::vector<Value> Gems::all() const
{
    std::vector<Value> gems;
    for (int i = 0; _data_GemList && i < _data_GemList->size(); ++i) gems.push_back((*_data_GemList)[i]);
    return gems;
}

HeldGem Gems::take(const Value& gem)
{
    int place = _data_GemList ? findRow(_data_GemList->list(), "UserBagId", gem["UserBagId"]) : -1;
    if (place < 0) return {};
    HeldGem held{(*_data_GemList)[place], place};
    _data_GemList->removeAt(place);
    return held;
}

void Gems::giveBack(HeldGem& held)
{
    if (held && _data_GemList) _data_GemList->insert(std::clamp(held.place, 0, _data_GemList->size()), held.gem);
    held = {};
}

void Gems::refreshGemList(const Value& gems)
{
    if (!_data_GemList) return;
    bool isMore = false;
    for (const Value& gem : gems) {
        bool isGone = gem["Num"].toInt() == 0;
        int place = findRow(_data_GemList->list(), "UserBagId", gem["UserBagId"]);
        if (place >= 0)
            isGone ? _data_GemList->removeAt(place) : _data_GemList->replace(place, gem);
        else if (_role._merge.isBusy())
            isMore |= !_role._merge.mainGemChanged(gem) && !isGone;
        else if (!isGone)
            _data_GemList->add(gem);
    }
    if (!isMore) return;
    forget(); // for example, the rest of a stack from which one was merged
    fetch();
}

// The picker -------------------------------------------------------------------------------------------------

void Gems::pick(For use, std::function<bool(const Value& gem)> chosen, const Value& item)
{
    constexpr double kDarkness = 0.3; // the box with the slot remains visible
    _use = use;
    _item = item;
    _chosen = std::move(chosen);
    _role.open(_role._container_allStoneListBox, kDarkness);
    fetch();
    if (_data_GemList) fill();
}

/// Whether a gem fits one of an item's effects. Items without effects take any gem.
static bool fits(const Value& gem, const Value& effects)
{
    for (const Value& effect : effects)
        if (effect["EffId"] == gem["EffId"]) return true;
    return effects.empty();
}

/// Lists the gems. A main gem needs an effect. Gems that don't fit the item come last and can't be chosen.
void Gems::fill()
{
    std::vector<Value> gems;
    for (const Value& gem : all()) {
        if (_use == For::Main && !gem["EffId"].toInt()) continue;
        gem.set("isDisable", _use == For::Inlay && !fits(gem, _item["EffList"]));
        gems.push_back(gem);
    }
    std::stable_partition(gems.begin(), gems.end(), [](const Value& gem) { return !gem["isDisable"].toBool(); });
    _role._list_allStoneList->setItems(Value::list(gems));
    if (!gems.empty()) return;
    closePicker();
    openGuideWindow("tipTypeGem");
}

/// Ignores taps while the list is being fetched, because the rows are still the old ones.
void Gems::choose(const Value& gem)
{
    if (_data_GemList && _chosen && gem.isRecord() && _chosen(gem)) closePicker();
}

bool Gems::closePicker()
{
    bool wasOpen = _role._container_allStoneListBox->visible();
    _role._container_allStoneListBox->setVisible(false);
    _chosen = {};
    return wasOpen;
}

} // namespace role
