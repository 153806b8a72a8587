#pragma once

#include "kit/BaseListItemRender.h"

/// Acts whenever a row is chosen, also when it is the same one again: the selection is cleared first.
void onRow(List* list, Object* owner, std::function<void(const Value& row)> act);

/// Toggle buttons of which one is chosen: `_tabs = {{2, _itemBt}, {3, _materialBt}}`.
class Tabs
{
public:
    Tabs() = default;
    Tabs(std::initializer_list<std::pair<const int, Ref<MyToggleButton>>> tabs) : _tabs(tabs) {}

    /// False for the one that is shown already.
    bool choose(int tab);
    int chosen() const { return _chosen; } ///< -1 = none yet
    void takeBack();                       ///< it was refused: the one before is chosen again

private:
    void show();

    std::map<int, Ref<MyToggleButton>> _tabs;
    int _chosen = -1, _before = -1;
};

/// What has become of a row that the server pushed.
struct RowChange {
    enum Kind { New, Changed, Left } kind;
    Value row; ///< the record in the list; for one that has left the one that was there
};

/// Brings pushed rows into a list: a known key changes its record in place, so that selection and scroll stay; one that
/// leaves goes, if it is there; others come to the end, or to the front.
std::vector<RowChange> mergeRows(Collection* rows, const Value& pushed, const char* key,
                                 const std::function<bool(const Value& row)>& leaves, bool newOnesFirst = false);

/// The one collection over a list that controller and windows share, such as `Common::activityList`: what one changes
/// through it, all lists show.
Ref<Collection> sharedRows(const Value& list);
