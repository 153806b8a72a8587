#pragma once

#include "platform/ui/Label.h"
#include "windows/adventure/ChapterTask.h"

/// The objective of a stage, or the floor of the tower, at the screen's left edge; one for the whole run. Between the
/// fights it isn't seen: the street has its name and the stamina there.
class ChapterTaskTip : public Container
{
public:
    ChapterTaskTip();
    static ChapterTaskTip& instance();

    /// Shows an objective; one that needs no box hides it. Gives what follows it.
    ChapterDataAbstract* refreshInfo(const Value& taskInfo);
    void unload();
    void setup();
    void submitHitCount(int count); ///< a combo has ended
    void draw(Painter& painter) override;

    bool isSetup = false;
    int taskType = 0;
    Ref<ChapterDataAbstract> chapterDataControl;

private:
    void drop();
    void placeText();

    Ref<Label> _text;
};
