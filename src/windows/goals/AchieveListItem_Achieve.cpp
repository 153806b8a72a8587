/*
 * Draws one achievement from its record and passes a press of its button on as an event. Each
 * redraw sorts the record into taken, reached or still in progress, and chooses texts, badge and
 * button to match.
 */
#include "windows/goals/AchieveListItem_Achieve.h"

#include "city/City.h"
#include "kit/Pictures.h"

#include <fmt/format.h>

AchieveListItem_Achieve::AchieveListItem_Achieve()
{
    _takeBt->setName("takeBt");
    listen(_takeBt.get(), "triggered", this, [this] { dispatch(PRESSED, _data, true); });
}

void AchieveListItem_Achieve::reDrawWithDataChanged()
{
    bool isTaken = _data["IsReceive"].toBool(), isDone = isReached(_data);
    _ground->setTexture(picture("achieveListBg"));
    _done->setTexture(picture("completImg"));
    showIcon(_icon, _data["Pic"], 48);
    _name->setText(_data["Name"]);
    _info->setText(_data["Info"]);
    _money->setText(_data["Money"]);
    _gameMoney->setText(_data["GameMoney"]);
    _progress->setText(fmt::format("{}/{}", _data["NowNum"].toInt(), _data["NeedNum"].toInt()));
    // With 3 of 5 the row shows "3/5" and the goto button; at 5 of 5 the gift button replaces
    // both.
    _progress->setVisible(!isTaken && !isDone);
    _done->setVisible(isTaken);
    _takeBt->setVisible(!isTaken);
    if (isTaken) return;
    setButtonPictures(_takeBt, isDone ? "giftBt1" : "gotoBt1", isDone ? "giftBt2" : "gotoBt2");
    if (isDone)
        _takeBt->setLoopMovie("iconEffect", Common::cityWin.get());
    else
        _takeBt->clearLoopMovie();
}
