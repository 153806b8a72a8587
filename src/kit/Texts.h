#pragma once

#include "data/Format.h"
#include "platform/ui/Label.h"
#include "platform/ui/Scroller.h"

/// A text (markup) that scrolls up and down in its box. What players wrote goes through escapeMarkup() first.
void showLongText(ScrollContainer* box, const std::string& text, const TextFormat& format);

/// What players call themselves and their guilds: plain, and smaller where it is too long for its label, which has a
/// width.
void showName(Label* label, const Value& name);

/// How wide a text (markup) is on one line.
double widthOf(const std::string& text, const TextFormat& format);

/// A time that runs by the clock, however the frames go. Starting it again ends the one before; it ends with its owner.
class Countdown
{
public:
    using Text = std::string (*)(double seconds);

    ~Countdown() { stop(); }
    /// Shows the text at once and then each second; `end` comes at 0.
    void start(Label* label, double seconds, std::function<void()> end = {}, Text text = converSecondToDateString);
    /// The same for anything else that can show seconds.
    void start(Object* owner, double seconds, std::function<void(int left)> show, std::function<void()> end = {});
    /// Counts on from so many seconds.
    void startUp(Object* owner, double seconds, std::function<void(int passed)> show);
    void stop() { cancel(_tick); }
    int left() const; ///< whole seconds, 0 at the end

private:
    Delayed _tick;
    double _end = 0;
};

/// The labels of one end of a period; each may be missing.
struct DateLabels {
    Label *month = nullptr, *day = nullptr, *time = nullptr;
};
/// `BeginTime` and `EndTime` of a reply as month, day and "8:05".
void showPeriod(const Value& reply, const DateLabels& begin, const DateLabels& end);
