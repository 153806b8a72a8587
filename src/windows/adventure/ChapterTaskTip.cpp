/*
 * Shows the current objective in a small box at the edge of the battle map. refreshInfo() drops
 * the old objective, creates the new one and puts each text it sends into the label. The box is a
 * single shared object that is attached to the map when needed and taken off by unload(), after
 * which it can be set up again.
 */
#include "windows/adventure/ChapterTaskTip.h"

#include "battle/Battle.h"
#include "data/Game.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Edges.h"
#include "stage/GpuStage.h"
#include "stage/MapRender.h"

constexpr int kWidth = 200, kHeight = 68, kMargin = 10;

ChapterTaskTip& ChapterTaskTip::instance()
{
    // This reference keeps the box alive while it has no parent.
    static Ref<ChapterTaskTip> tip = make<ChapterTaskTip>();
    return *tip;
}

ChapterTaskTip::ChapterTaskTip() : _text(make<Label>(std::string(), TextFormat{.size = 15}))
{
    auto ground = make<Image>(commonPicture("taskBgStand"));
    ground->setWidth(kWidth);
    ground->setHeight(kHeight);
    _text->setMarkup(true);
    _text->setWrap(true);
    _text->setWidth(kWidth - 2 * kMargin);
    _text->setX(kMargin);
    _text->setOutline(1);
    // The height changes with the text, so the label is centred anew at each resize.
    listen(_text.get(), "resize", this, &ChapterTaskTip::placeText);
    add(ground);
    add(_text);
    move(10, 98); // makes up for Common::MapPx, the offset of the parent
}

void ChapterTaskTip::draw(Painter& painter)
{
    if (Common::battleWin) Container::draw(painter);
}

/// Centres the text vertically, even if it is higher than the box.
void ChapterTaskTip::placeText() { _text->setY(int(kHeight - _text->height()) >> 1); }

ChapterDataAbstract* ChapterTaskTip::refreshInfo(const Value& taskInfo)
{
    taskType = taskInfo["TaskSortId"].toInt();
    setup();
    drop();
    chapterDataControl = ChapterDataAbstract::create(taskType);
    // A type without an objective to follow takes the box off the map.
    if (!chapterDataControl) return unload(), nullptr;
    listen(chapterDataControl.get(), ChapterDataAbstract::UPDATE_INFO, this,
           [this](Event& event) { _text->setText(event.data); });
    // Comes after listen(), because the first text is sent during this call.
    chapterDataControl->setTaskInfo(taskInfo);
    return chapterDataControl;
}

void ChapterTaskTip::setup()
{
    MapRender* map = Common::gpuStage ? Common::gpuStage->mapRender.get() : nullptr;
    // Without a map nothing is marked as done, so the next refreshInfo() tries again.
    if (isSetup || !map) return;
    map->add(this);
    moveToEdge(*this, "left top");
    isSetup = true;
}

void ChapterTaskTip::drop()
{
    // The member is cleared first, so it never points to an objective being disposed of.
    if (auto old = std::exchange(chapterDataControl, nullptr)) old->dispose();
}

void ChapterTaskTip::unload()
{
    drop();
    taskType = 0;
    isSetup = false;
    removeFromParent();
}

void ChapterTaskTip::submitHitCount(int count)
{
    // The cast gives null for other objectives and if there is none, so counts can be reported at
    // any time.
    if (auto* hits = dynamic_cast<CTaskHitCount*>(chapterDataControl.get())) hits->submitHitCount(count);
}
