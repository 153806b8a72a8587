/*
 * Alternates the pet's speech bubble between a shown and a hidden phase with a single timer.
 * show() starts the first shown phase and loads the lines for the pet kind and status; after that,
 * turn() runs at each timer completion and starts the other phase. The setters for status and pet
 * kind only reload the lines, so new text appears at the next shown phase.
 */
#include "city/TalkTip.h"

#include "data/Common.h"
#include "data/SQLite.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Texts.h"
#include "platform/time/Timer.h"

constexpr double kBeside = 75; ///< px; keeps the pet's face visible

TalkTip::TalkTip()
    : _bubble(make<Image>(commonPicture("petdialog1"))), _label(make<Label>("", TextFormat{.size = 16})),
      _timer(make<Timer>(0ms, 1))
{
    _label->setWrap(true);
    _label->setWidth(_bubble->width() - 10);
    _bubble->setX(kBeside);
    _label->move(kBeside + 10, 10);
    add(_bubble);
    add(_label);
    setVisible(false);
    listen(_timer.get(), "timerComplete", this, &TalkTip::turn);
}

void TalkTip::show(int petSortId, int status, int showTime, int hideTime, bool isLeft)
{
    _petSortId = petSortId;
    _status = status;
    _showTime = showTime;
    _hideTime = hideTime;
    _isLeft = isLeft;
    _isShown = true;
    setVisible(true);
    _timer->reset();
    _timer->setPeriod(Ms(showTime));
    _timer->start();
    readLines();
    say();
    setX(isLeft ? -35 : -5);
}

void TalkTip::clear() { _timer->reset(); }

void TalkTip::turn()
{
    // _isShown still describes the phase that has just ended, so this picks the length of the next
    // one.
    _timer->setPeriod(Ms(_isShown ? _hideTime : _showTime));
    _timer->start();
    _isShown = !_isShown;
    setVisible(_isShown);
    if (_status == Greeting) setStatus(Common::isCityOut ? Outside : InTown);
    if (_isShown) say();
}

void TalkTip::readLines()
{
    _lines = SQLite::query("SELECT Info FROM petstory WHERE PetSortId = :pet AND Status = :status",
                           Value::record({{"pet", _petSortId}, {"status", _status}}));
}

void TalkTip::say()
{
    // With three lines, chance() below 0.25 gives row 0, up to 0.75 row 1, and above that row 2. A
    // greeting takes the first row.
    int index = _status == Greeting ? 0 : int(std::floor(chance() * (_lines.size() - 1) + 0.5));
    std::string line = _lines[index]["Info"].toText();
    _label->setText(line);
    // Makes all lines about equally long, so that no word stands alone.
    double room = _bubble->width() - 20, words = widthOf(line, _label->format());
    // A text 250 px wide with 120 px of room needs three lines, so the label gets 250 / 3 + 8,
    // about 91 px.
    _label->setWidth(words <= room ? room : words / std::ceil(words / room) + _label->format().size / 2);
    if (line.empty()) setVisible(false);
}

void TalkTip::setIsLeft(bool isLeft)
{
    if (isLeft == _isLeft) return;
    _isLeft = isLeft;
    setX(isLeft ? -35 : -5);
}

void TalkTip::setStatus(int status)
{
    if (status == _status) return;
    _status = status;
    readLines();
}

void TalkTip::setPetSortId(int petSortId)
{
    if (petSortId == _petSortId) return;
    _petSortId = petSortId;
    readLines();
}
