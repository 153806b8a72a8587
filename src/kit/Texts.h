#pragma once

#include "data/Format.h"
#include "platform/ui/Label.h"
#include "platform/ui/Scroller.h"

/// Shows a long text (markup) in a scroll container. Text written by players must go through escapeMarkup() first.
void showLongText(ScrollContainer* box, const std::string& text, const TextFormat& format);

/// Shows the name of a player or guild as plain text, in a smaller font if it is too long. The label needs a width.
void showName(Label* label, const Value& name);

/// The width of a text (markup) on one line.
double widthOf(const std::string& text, const TextFormat& format);

/// A countdown that follows the game's clock and not the frames. Starting it again stops the earlier one. It stops when
/// its owner is disposed.
class Countdown
{
public:
    using Text = std::string (*)(double seconds);

    ~Countdown() { stop(); }
    /// Updates the label every second; calls `end` at 0.
    void start(Label* label, double seconds, std::function<void()> end = {}, Text text = converSecondToDateString);
    /// The same for anything else than a label.
    void start(Object* owner, double seconds, std::function<void(int left)> show, std::function<void()> end = {});
    /// Counts up from `seconds`.
    void startUp(Object* owner, double seconds, std::function<void(int passed)> show);
    void stop() { cancel(_tick); }
    int left() const; ///< whole seconds, 0 at the end

private:
    Delayed _tick;
    double _end = 0;
};

/// The labels for the start or the end of a period; each may be null.
struct DateLabels {
    Label *month = nullptr, *day = nullptr, *time = nullptr;
};
/// Shows `BeginTime` and `EndTime` of a reply as month, day and "8:05".
void showPeriod(const Value& reply, const DateLabels& begin, const DateLabels& end);
