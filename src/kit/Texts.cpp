/*
 * Fits texts into labels and runs countdowns. A Countdown stores its end as a time of the game's
 * clock, and each tick works out the rest from it, so late ticks don't add up to an error. Both
 * start() forms and startUp() share one timer, which they stop first.
 */
#include "kit/Texts.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

void showLongText(ScrollContainer* box, const std::string& text, const TextFormat& format)
{
    box->contentBox()->removeAll(true);
    auto label = make<Label>(std::string(), format);
    label->setMarkup(true);
    label->setWrap(true);
    constexpr double kBar = 10;
    // Leaves room for the scroll bar: a box 300 wide with bars gives a label of 290.
    label->setWidth(box->width() - (box->showBars ? kBar : 0));
    label->setText(text);
    box->addContent(label);
    box->horizontalPolicy = Scroller::Policy::Off;
    box->scrollTo(0, 0);
}

void showName(Label* label, const Value& name)
{
    // The first call keeps the label's own font size in `data`. Later calls start from it, so a
    // short name after a long one is large again.
    if (label->data.isAbsent()) label->data = label->format().size;
    TextFormat format = label->format();
    format.size = label->data.toReal();
    double width = make<TextNode>(name.toText(), format)->textWidth();
    // A name 120 wide in a label of 90 turns size 16 into 12.
    if (width > label->width()) format.size *= label->width() / width;
    label->setMarkup(false);
    label->setFormat(format);
    label->setText(name);
}

double widthOf(const std::string& text, const TextFormat& format)
{
    auto line = make<TextNode>(text, format);
    line->setMarkup(true);
    return line->textWidth();
}

/// Limits a time from the server to a range that can be counted.
static double counted(double seconds)
{
    constexpr double kMost = 1e9;
    // NaN is the one value that differs from itself; it becomes 0. The limit keeps the seconds
    // within an int.
    return seconds == seconds ? std::clamp(seconds, -kMost, kMost) : 0;
}

int Countdown::left() const
{
    constexpr double kTick = 1; // ms; a timer may fire this much too early
    // With 1000.4 ms left after a slightly early tick, ceil(0.9994) shows 1; without the allowance
    // it would show 2.
    return std::max(0, int(std::ceil((_end - Clock::now() - kTick) / 1000)));
}

void Countdown::start(Label* label, double seconds, std::function<void()> end, Text text)
{
    start(
        label, seconds, [label, text](int left) { label->setText(text(left)); }, std::move(end));
}

void Countdown::start(Object* owner, double seconds, std::function<void(int left)> show, std::function<void()> end)
{
    stop();
    _end = Clock::now() + counted(seconds) * 1000;
    show(left());
    // The end is reported at once, without a timer.
    if (seconds <= 0) {
        if (end) end();
        return;
    }
    _tick = every(owner, 1s, [this, show = std::move(show), end = std::move(end)] {
        auto [shows, ends] = std::pair{show, end}; // copies, because the call may start this countdown again
        shows(left());
        // Also returns if `shows` has started the countdown again with time left.
        if (left() > 0) return;
        // Must come before `ends`, which may start this countdown again; stopping afterwards would
        // cancel the new timer.
        stop();
        if (ends) ends();
    });
}

void Countdown::startUp(Object* owner, double seconds, std::function<void(int passed)> show)
{
    stop();
    // The start lies in the past: with 5 seconds it is 5000 ms ago, so the first call shows 5.
    double begin = Clock::now() - counted(seconds) * 1000;
    auto tick = [=] { show(int((Clock::now() - begin) / 1000)); };
    tick();
    _tick = every(owner, 1s, tick);
}

static void showDate(const Date& date, const DateLabels& labels)
{
    if (labels.month) labels.month->setText(date.month);
    if (labels.day) labels.day->setText(date.day);
    if (labels.time) labels.time->setText(fmt::format("{}:{:02}", date.hour, date.minute));
}

void showPeriod(const Value& reply, const DateLabels& begin, const DateLabels& end)
{
    showDate(formatDateTime(reply["BeginTime"].toText()), begin);
    showDate(formatDateTime(reply["EndTime"].toText()), end);
}
