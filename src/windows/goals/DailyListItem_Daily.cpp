/*
 * Draws one daily task and plays its departure. Apart from the frame picture, the parts sit in
 * _all, so takeLeave can hide them in one step and run the effect over the bare frame. The go
 * button reports through the list's selection, while the finish button and the end of the effect
 * call the Daily window directly.
 */
#include "windows/goals/DailyListItem_Daily.h"

#include "data/Common.h"
#include "data/Format.h"
#include "kit/assets/PlayClip.h"
#include "kit/Goods.h"
#include "windows/goals/Daily.h"

#include <fmt/format.h>

static Ref<Label> text(double x, double y, double width, TextFormat format)
{
    auto label = make<Label>(std::string(), format);
    label->setMarkup(true);
    label->setTouchable(false);
    label->setWidth(width);
    label->move(x, y);
    return label;
}

constexpr double kAbove = 16; ///< y of a button that has another one below it

DailyListItem_Daily::DailyListItem_Daily()
    : _title(text(16, 14, 200, {.size = 20, .color = 0x7A3E12, .bold = true})),
      _target(text(16, 46, 274, {.size = 16, .color = 0x3B2A1C})),
      _progress(text(206, 16, 84, {.size = 17, .color = 0x1E7A3C, .bold = true, .align = Align::Right})),
      _active(text(160, 98, 130, {.size = 16, .color = 0xB4531C, .bold = true, .align = Align::Right}))
{
    constexpr double kHeight = 132;
    setHeight(kHeight);
    _title->setOutline(1, 0xFFFFFF);
    _target->setWrap(true);
    _rewards->move(300, 36);
    _goBt->setName("goBt");
    _goBt->move(478, kAbove);
    _finishBt->setName("finishBt");
    _finishBt->move(478, 68);
    for (Node* part : std::initializer_list<Node*>{_title, _target, _progress, _active, _rewards, _goBt, _finishBt})
        _all->add(part);
    selectOnButton(_goBt);
    // The cast is unchecked, so the row has to live in a Daily window.
    listen(_finishBt.get(), "triggered", this, [this] { static_cast<Daily*>(window())->finishNow(_finishBt, _data); });
}

void DailyListItem_Daily::reDrawWithDataChanged()
{
    _ground->setTexture(picture("res_dailyframe"));
    if (_data["isPlayEffect"].toBool()) return takeLeave();
    bool isFinished = _data["IsFinish"].toBool();
    _title->setText(_data["Title"]);
    _target->setText(strReplace(_data["TargetInfo"].toText(), _data["TargetName"]));
    _progress->setText(fmt::format("{}/{}", _data["NowNum"].toInt(), _data["NeedNum"].toInt()));
    _active->setText(fmt::format("活跃度 +{}", _data["ActiveNum"].toInt()));

    constexpr int kSlots = 2;
    Value goods = _data["GoodsInfos"], shown = Value::list();
    // Keeps the last two goods: with five entries the loop starts at 3 and shows entries 3 and 4.
    // With a single entry, max turns -1 into 0.
    for (int i = std::max(0, goods.size() - kSlots); i < goods.size(); ++i) shown.push(goods[i]);
    showGoods(_rewards, shown, {.step = 72});

    setButtonPictures(_goBt, isFinished ? "res_receivebutten1" : "res_gotobutten1",
                      isFinished ? "res_receivebutten2" : "res_gotobutten2");
    // Alone, the button sits at 42. It moves up to 16 when the finish button appears below it,
    // which takes an unfinished task and a VIP level above 0.
    _goBt->setY(isFinished || Common::vipLv <= 0 ? 42 : kAbove);
    isFinished ? _goBt->setLoopMovie("butteneffect", window()) : _goBt->clearLoopMovie();
    setButtonPictures(_finishBt, "res_gotobutten3", "res_gotobutten4");
    _finishBt->setVisible(!isFinished && Common::vipLv > 0);
}

void DailyListItem_Daily::takeLeave()
{
    // A marked row may be redrawn while its effect runs. Without this flag the effect would start
    // again and leave would be called twice for one task.
    if (std::exchange(_isLeaving, true)) return;
    _all->setVisible(false);
    playClip(this, window()->selectResArrByName("overeffect"), {_ground->width() / 2, _ground->height() / 2},
             {.fps = 0, .onEnd = [this] { static_cast<Daily*>(window())->leave(_data); }});
}
