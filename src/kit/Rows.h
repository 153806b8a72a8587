#pragma once

#include "kit/BaseListItemRender.h"

/// Calls `act` each time a row is selected, even if it is the same row again.
void onRow(List* list, Object* owner, std::function<void(const Value& row)> act);

/// A group of toggle buttons, one of which is selected: `_tabs = {{2, _itemBt}, {3, _materialBt}}`.
class Tabs
{
public:
    Tabs() = default;
    Tabs(std::initializer_list<std::pair<const int, Ref<MyToggleButton>>> tabs);

    /// Returns false if the tab is already selected.
    bool choose(int tab);
    int chosen() const { return _chosen; } ///< -1 = none yet

private:
    std::map<int, Ref<MyToggleButton>> _tabs;
    int _chosen = -1;
};

/// What a push from the server changed in a list.
struct RowChange {
    enum Kind { New, Changed, Left } kind;
    Value row; ///< the record in the list; for `Left`, the removed one
};

/// Merges pushed rows into a list. Rows with a known key are updated in place, so that selection and scroll position
/// stay. Rows for which `leaves` is true are removed. New rows are added at the end, or at the front.
std::vector<RowChange> mergeRows(Collection* rows, const Value& pushed, const char* key,
                                 const std::function<bool(const Value& row)>& leaves, bool newOnesFirst = false);

/// The collection for a list that several windows share, such as `Common::activityList`. All lists show the changes
/// made through it.
Ref<Collection> sharedRows(const Value& list);
