/*
 * Works out what ends a step of the guide, which lesson it belongs to and what the skill button
 * casts. The database row gives the usual ending, and the entries of guide::kSteps then refine it.
 */
#include "kit/GuideSteps.h"

#include "data/GuideSteps.h"
#include "data/SQLite.h"

static std::string_view usualEnd(const Value& row)
{
    // The order matters, as a row can fulfil several conditions: a story comes before a control,
    // and a control before a tip.
    if (row["IsShowStory"].toInt() == 1) return "said";
    if (!row["ControlName"].toText().empty()) return "touch";
    if (row["IsShowTipk"].toInt() == 1) return "tap";
    return row["NextStep"].toInt() > 0 ? "at once" : "";
}

GuideStep guideStep(int sort, int step)
{
    Value row = SQLite::query("SELECT NextStep, ControlName, IsShowStory, IsShowTipk FROM newguide "
                              "WHERE NewGuideSortId = :sort AND Step = :step",
                              SqlParameter::record({{"sort", sort}, {"step", step}}))[0];
    // An unknown step waits for nothing and teaches nothing.
    if (!row.isRecord()) return {};
    GuideStep found{.until = usualEnd(row)};
    for (const guide::Step& known : guide::kSteps) {
        if (known.sort != sort || known.number > step) continue;
        // A lesson carries over to later steps: one set at step 2 still holds at step 4 unless a
        // later entry replaces it. The last match wins, so the entries of a sort must be in
        // ascending order.
        if (!known.more.lesson.empty()) found.lesson = known.more.lesson;
        // Ending and action, unlike the lesson, apply to this exact step only.
        if (known.number < step) continue;
        if (!known.until.empty()) found.until = known.until;
        found.casts = known.more.casts;
    }
    return found;
}
