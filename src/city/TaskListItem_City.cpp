/*
 * Draws one task row and turns a tap into a selection. New data rebuilds the title, the goal text
 * and the mark for a finished task, while a change of selection only swaps the background picture.
 * The tap does not act on the task itself; that is left to whoever listens to the list.
 */
#include "city/TaskListItem_City.h"

#include "data/Format.h"
#include "data/SQLite.h"
#include "data/TaskSort.h"
#include "kit/assets/SharedAtlases.h"
#include "platform/text/Tones.h"

TaskListItem_City::TaskListItem_City()
    : _bg(make<Image>(commonPicture("taskBgStand"))), _isFinishImg(make<Image>(commonPicture("taskComplete"))),
      _taskName(make<Label>(std::string(), TextFormat{.bold = true})), _taskTarget(make<Label>())
{
    hitsByShape = true;
    setHeight(kHeight);
    _taskName->setWidth(200);
    _taskName->move(5, 6);
    // The goal text carries font and underline tags, which need markup to take effect.
    _taskTarget->setMarkup(true);
    _taskTarget->setWidth(190);
    _taskTarget->move(5, 29);
    _isFinishImg->move(115, 11);
    for (Node* part : std::initializer_list<Node*>{_bg, _taskName, _taskTarget, _isFinishImg}) add(part);
    listen(this, TouchEvent::kType, this, &TaskListItem_City::touched);
}

void TaskListItem_City::touched(TouchEvent& event)
{
    if (isTapped(event)) setIsSelected(true);
}

// A task for moving on names the street it leads to; if that street has no row, the task's own
// target name is used.
static std::string targetName(const Value& task)
{
    if (task["TaskSortId"].toInt() == TaskSort::ID_20_MoveToNext) {
        Value street = streetRow(task["StreetId"].toInt());
        if (street.isRecord()) return street["StreetName"].toText();
    }
    return task["TargetName"].toText();
}

void TaskListItem_City::reDrawWithDataChanged()
{
    if (_data.isAbsent()) return;
    bool isFinish = _data["IsFinish"].toBool();
    std::string target = targetName(_data);
    if (!isFinish) {
        const char* color = _data["TaskSortId"].toInt() == TaskSort::ID_2_Talk ? "#00FFFF" : "#FFFF00";
        // Only an open task gets the coloured, underlined target. With NowNum 1 and NeedNum 3,
        // "(1/3)" follows it; a NeedNum of 0 leaves the counter out.
        target = strReplace("<font color='{0}'><u>{1}</u></font>", color, target);
        if (_data["NeedNum"].toInt() > 0) target += strReplace("({0}/{1})", _data["NowNum"].toInt(), _data["NeedNum"]);
    }
    _taskName->setText(_data["Title"]);
    _taskTarget->setFormat({.size = 14, .color = isFinish ? Tone::Good : 0xFFFFFFu});
    if (_data.has("TargetInfo")) _taskTarget->setText(strReplace(_data["TargetInfo"].toText(), target));
    _isFinishImg->setVisible(isFinish);
}

void TaskListItem_City::selectedStateChanged()
{
    _bg->setTexture(commonPicture(_isSelected ? "taskBgChoose" : "taskBgStand"));
}
