#include "kit/GuideRows.h"

#include "data/Common.h"
#include "data/GuideSteps.h"
#include "data/SQLite.h"
#include "kit/Ask.h"
#include "kit/BaseUI.h"
#include "kit/Visual.h"
#include "windows/goals/NewGuide.h"

#include <algorithm>

/// What the guide points at now.
struct GuideTargets {
    std::vector<GuideRow> rows;
    const GuideRow* row = nullptr;
    int id = 0;
    Weak<Node> target;
};

void setGuideRows(BaseUI* window, std::vector<GuideRow> rows)
{
    window->_guide = std::make_shared<GuideTargets>();
    window->_guide->rows = std::move(rows);
}

namespace
{
/// What the current row of the guide waits for and teaches, and which action it makes the skill button cast.
struct Row {
    std::string_view until, lesson;
    int casts = 0;
};
} // namespace

static std::string_view usualEnd(const Value& row)
{
    if (row["IsShowStory"].toInt() == 1) return "said";
    if (!row["ControlName"].toText().empty()) return "touch";
    if (row["IsShowTipk"].toInt() == 1) return "tap";
    return row["NextStep"].toInt() > 0 ? "at once" : "";
}

static Row rowOf(int sort, int step)
{
    Value row = SQLite::query("SELECT NextStep, ControlName, IsShowStory, IsShowTipk FROM newguide "
                              "WHERE NewGuideSortId = :sort AND Step = :step",
                              SqlParameter::record({{"sort", sort}, {"step", step}}))[0];
    if (!row.isRecord()) return {};
    Row found{.until = usualEnd(row)};
    for (const guide::Step& known : guide::kSteps) {
        if (known.sort != sort || known.number > step) continue;
        if (!known.more.lesson.empty()) found.lesson = known.more.lesson;
        if (known.number < step) continue;
        if (!known.until.empty()) found.until = known.until;
        found.casts = known.more.casts;
    }
    return found;
}

/// The current row. Cached, because fights ask for it in every frame.
static const Row& row()
{
    static std::pair<int, int> at;
    static Row row;
    if (std::pair now{Common::newGuideSortId, Common::step}; at != now) {
        row = rowOf(now.first, now.second);
        at = now;
    }
    return row;
}

bool isAwaited(std::string_view event) { return row().until == event; }
bool isGuided() { return Common::newGuideSortId > 0 && Common::step > 0; }
bool isLesson(std::string_view name) { return row().lesson == name; }
int guidedAction() { return row().casts; }

bool tellGuide(std::string_view event)
{
    if (!Common::newGuideWin || !isAwaited(event)) return false;
    Common::newGuideWin->sendNewGuideStep();
    return true;
}

/// Carries out a touch on what the guide points at, and tells the guide if its row was waiting for that.
static void touchTarget(const std::function<bool()>& act)
{
    std::pair now{Common::newGuideSortId, Common::step};
    unsigned before = pressesTooSoon;
    bool isDone = act() && pressesTooSoon == before;
    if (Common::newGuideWin) setNewGuideWindowTop(); // above the window that has opened
    if (isDone && now == std::pair{Common::newGuideSortId, Common::step}) tellGuide("touch");
}

void touchInGuide(const Node* control, const std::function<bool()>& act)
{
    bool isTarget = Common::newGuideWin && Common::newGuideWin->curActivedObj() == control;
    isTarget ? touchTarget(act) : void(act());
}

void goOnInGuide(int sort)
{
    if (Common::newGuideSortId != sort) return;
    if (Common::newGuideWin) Common::newGuideWin->appear("ready");
    setNewGuideWindowTop();
    tellGuide("ready");
}

/// The number in "skill_8" if the row's name is "skill_"; null if the row is for another control.
static std::optional<int> idIn(std::string_view asked, std::string_view row)
{
    if (asked == row) return 0;
    if (!row.ends_with('_') || !asked.starts_with(row)) return std::nullopt;
    return Value(asked.substr(row.size())).toInt();
}

Node* BaseUI::getUiButton(const std::string& name)
{
    const std::string plain = name.substr(name.starts_with('_'));
    if (!_guide) setGuideRows(this, {});
    const GuideRow* found = nullptr;
    for (const GuideRow& row : _guide->rows)
        if (std::optional<int> id = idIn(plain, row.name)) {
            found = &row;
            _guide->id = *id;
        }
    _guide->row = found;
    Node* target = found && found->find ? found->find(_guide->id) : control<Node>(plain).get();
    _guide->target = target;
    if (!isShown(target)) return nullptr;
    if (target->name().empty()) target->setName(plain); // the guide only forwards touches on controls with a name
    Rect place = target->bounds(nullptr);
    Point shift = found ? found->shift : Point{};
    if (Common::newGuideWin)
        Common::newGuideWin->setPosByControl(int(place.x + place.width / 2 + shift.x),
                                             int(place.y + place.height / 2 + shift.y));
    return target;
}

void BaseUI::guideProcess(const Touch* touch)
{
    Node* target = _guide ? _guide->target.get() : nullptr;
    if (!touch || touch->phase != TouchPhase::Began || !isShown(target)) return;
    if (!target->bounds(nullptr).contains(touch->point)) return;
    std::shared_ptr<GuideTargets> guide = _guide; // the act may close the window
    const GuideRow* row = guide->row;             // or lead on to another one
    touchTarget([&] { return row && row->act.call ? row->act.call(guide->id) : pressControl(target->name()); });
}
