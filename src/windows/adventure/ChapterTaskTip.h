#pragma once

#include "platform/ui/Label.h"
#include "windows/adventure/ChapterTask.h"

/// Shows the objective of a stage, or the floor of the tower, at the left edge of the screen. There is only one
/// instance. It is drawn only during fights, because in the street the name and the stamina are in its place.
class ChapterTaskTip : public Container
{
public:
    ChapterTaskTip();
    static ChapterTaskTip& instance();

    /// Shows an objective and returns the object that follows it. For a limit, which needs no box, hides the box and
    /// returns null.
    ChapterDataAbstract* refreshInfo(const Value& taskInfo);
    void unload();
    void setup();
    void submitHitCount(int count); ///< called when a combo has ended
    void draw(Painter& painter) override;

    bool isSetup = false;
    int taskType = 0;
    Ref<ChapterDataAbstract> chapterDataControl;

private:
    void drop();
    void placeText();

    Ref<Label> _text;
};
