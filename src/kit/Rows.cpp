/*
 * Handles rows and tabs: it reports selected rows, keeps one tab selected, merges pushes into a
 * collection and shares collections between windows.
 */
#include "kit/Rows.h"

void onRow(List* list, Object* owner, std::function<void(const Value& row)> act)
{
    listen(list, "change", owner, [list, act = std::move(act)] {
        Value row = list->selectedItem();
        // The row is read before it is unselected. A change that leaves nothing selected ends
        // here, so unselecting can't call `act` again.
        if (row.isAbsent()) return;
        list->setSelectedIndex(-1);
        act(row);
    });
}

Tabs::Tabs(std::initializer_list<std::pair<const int, Ref<MyToggleButton>>> tabs) : _tabs(tabs)
{
    // Only choose() selects: a touch may do nothing, for example while the window still waits for its data.
    for (const auto& [tab, button] : _tabs) button->isToggle = false;
}

bool Tabs::choose(int tab)
{
    bool isNew = std::exchange(_chosen, tab) != tab;
    // Runs for a tab that is already chosen, too, so the buttons match `_chosen` after each call.
    // A number outside the group unselects them all.
    for (const auto& [other, button] : _tabs) button->setSelected(other == tab);
    return isNew;
}

std::vector<RowChange> mergeRows(Collection* rows, const Value& pushed, const char* key,
                                 const std::function<bool(const Value& row)>& leaves, bool newOnesFirst)
{
    std::vector<RowChange> changes;
    for (const Value& fresh : pushed) {
        int at = findRow(rows->list(), key, fresh[key]);
        if (leaves(fresh)) {
            // A row that leaves but was never in the list makes no change.
            if (at < 0) continue;
            changes.push_back({RowChange::Left, (*rows)[at]});
            rows->removeAt(at);
        } else if (at < 0) {
            // At the front, each new row goes before the last one: a push of A, B gives B, A.
            rows->insert(newOnesFirst ? 0 : rows->size(), fresh);
            changes.push_back({RowChange::New, fresh});
        } else {
            Value known = (*rows)[at];
            known.merge(fresh);
            rows->update(at);
            changes.push_back({RowChange::Changed, known});
        }
    }
    return changes;
}

Ref<Collection> sharedRows(const Value& list)
{
    // Weak, so a collection lives only as long as somebody outside uses it; dead entries are
    // dropped at the next call.
    static std::vector<Weak<Collection>> all;
    std::erase_if(all, [](const Weak<Collection>& rows) { return !rows; });
    for (const Weak<Collection>& rows : all)
        if (rows->list() == list) return rows.get();
    auto rows = make<Collection>(list);
    all.push_back(rows);
    return rows;
}
