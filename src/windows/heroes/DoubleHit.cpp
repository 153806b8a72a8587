/*
 * Builds the panel of skill combos and moves it in and out. It waits beyond the left edge until
 * the server has named the captain's learned skills; then the combos are drawn, a running fight
 * gets its button numbers, and the panel slides in. Closing runs the slide backwards and leaves
 * the real closing to its end. _isClosing keeps a late answer or a second close from disturbing
 * that.
 */
#include "windows/heroes/DoubleHit.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "data/Game.h"
#include "data/RoleObj.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Numbers.h"
#include "stage/GpuStage.h"

#include <fmt/format.h>

static WindowMaker
    maker({.layout = "DoubleHit", .slot = &Common::doubleHitWin, .codes = {20024, 20024}, .closeOrder = 37, .dim = 0},
          [](const Value&) { return make<DoubleHit>(); });
void openDoubleHitWindow() { openWindow("DoubleHit"); }

static double outside() { return GpuStage::screen().x - 540; }

void DoubleHit::initialize()
{
    _container_doubleHitBox->move(outside(), (Common::screenHeight - _container_doubleHitBox->height()) / 2);
    listen(this, TouchEvent::kType, this, &DoubleHit::touchEvent);
    const RoleObj* leader = getLeaderRole();
    // Without a captain there is nobody to ask about.
    if (!leader) return closeWin();
    ask(this, 20024, {leader->RoleId}, [this, captain = leader->RoleId](const Value& learned) {
        // If the answer comes during the slide out, another slide() would stop that one, and with
        // it the step that closes the window.
        if (_isClosing) return;
        showCombos(captain, learned);
        numberButtons();
        slide(GpuStage::screen().x);
    });
}

void DoubleHit::slide(double x, std::function<void()> then)
{
    // Two slides at once would pull the panel both ways; the new one goes on from where the panel
    // is.
    Tween::stopAll(_container_doubleHitBox);
    tween(_container_doubleHitBox, 0.5)->to(Prop::x, x)->onComplete(std::move(then));
}

void DoubleHit::touchEvent(TouchEvent& event)
{
    const Touch* touch = event.touch(this, TouchPhase::Began);
    Rect panel = _container_doubleHitBox->bounds(nullptr);
    // Only a touch to the right of the panel closes it; touches above or below it don't.
    if (touch && touch->point.x > panel.x + panel.width) closeWin();
}

void DoubleHit::closeWin()
{
    // A window that isn't ready has nothing to slide out, so it closes at once.
    if (!isReady()) return DoubleHitClass::closeWin();
    if (std::exchange(_isClosing, true)) return;
    slide(outside(), [this] { DoubleHitClass::closeWin(); });
}

// Pictures ---------------------------------------------------------------------------------------------------

/// Draws a button's number in a circle.
static void addNumber(const BaseUI& window, QuadBatch& circles, QuadBatch& digits, int button, Point at, Point inside)
{
    circles.addPicture(window.selectResByName("res_smallcircle"), at.x, at.y);
    digits.addPicture(window.selectResByName(fmt::format("res_number3{}", button)), at.x + inside.x, at.y + inside.y);
}

/// The skills of a combo; empty if one of them doesn't exist or hasn't been learned.
static std::vector<Value> skillsOf(const std::string& ids, const Value& learned)
{
    std::vector<Value> skills;
    for (const std::string& id : split(ids, ",")) {
        Value skill = SQLite::rowById("SELECT Id, ButtonNum, Pic FROM skill WHERE Id = :id", Value(id).toInt());
        // One missing skill drops the whole combo: with "3,7" and only 3 learned, the result is
        // empty.
        if (!skill.isRecord() || learned.indexOf(skill["Id"]) < 0) return {};
        skills.push_back(skill);
    }
    return skills;
}

void DoubleHit::showCombos(int captain, const Value& learned)
{
    constexpr double kFirst = 90, kStep = 90, kInset = 4, kOver = 3;
    // One batch for each kind of picture, shared by all rows, so that the kinds can be stacked as
    // layers below.
    auto ground = make<QuadBatch>(), frames = make<QuadBatch>(), icons = make<QuadBatch>(), circles = make<QuadBatch>(),
         arrows = make<QuadBatch>(), digits = make<QuadBatch>();
    Ref<Texture> back = selectResByName("res_framebg"), frame = selectResByName("res_frame"),
                 circle = selectResByName("res_smallcircle"), arrow = selectResByName("res_arrow");
    double y = 0;
    int number = 0;
    const Value combos =
        SQLite::queryById("SELECT SkillIdArr FROM skillcombo_as WHERE RoleId = :id ORDER BY \"Order\"", captain);
    for (const Value& combo : combos) {
        std::vector<Value> skills = skillsOf(combo["SkillIdArr"].toText(), learned);
        // Neither y nor number has moved yet, so a skipped combo leaves no gap in the rows or in
        // their numbering.
        if (skills.empty()) continue;
        ground->addPicture(back, 0, y);
        double x = kFirst;
        for (const Value& skill : skills) {
            Ref<Texture> icon = ::icon(skill["Pic"].toText());
            frames->addPicture(frame, x, y + 10);
            // Scales the icon to the frame less its inset on both sides: a frame of 70 and an icon
            // of 124 give 62 / 124 = 0.5.
            icons->addPicture(icon, x + kInset, y + 10 + kInset, (frame->width() - 2 * kInset) / icon->width());
            // The circle sticks out of the frame's lower right corner by kOver.
            addNumber(
                *this, *circles, *digits, skill["ButtonNum"].toInt(),
                {x + frame->width() + kOver - circle->width(), y + 10 + frame->height() + kOver - circle->height()},
                {5, 5});
            // Compares addresses, not ids, so the loop must go by reference. No arrow follows the
            // last skill.
            if (&skill != &skills.back()) arrows->addPicture(arrow, x + frame->width() - kInset + 10, y + 30);
            x += kStep;
        }
        auto picture = [this](const std::string& digit) { return selectResByName("res_number" + digit); };
        auto own = make<QuadBatch>();
        addDigits(own, std::to_string(++number), picture);
        own->move(60, y + 30);
        _scontainer_doubleHitList->addContent(own);
        y += back->height();
    }
    // The row numbers are in the box already. Inserting the batches from index 0 puts them beneath
    // the numbers, with the ground lowest and the digits highest.
    int layer = 0;
    for (const auto& batch : {ground, frames, icons, circles, arrows, digits})
        _scontainer_doubleHitList->contentBox()->addAt(batch, layer++);
}

/// Shows the numbers on the skill buttons of a fight. They don't slide with the panel.
void DoubleHit::numberButtons()
{
    // Outside a fight there are no buttons to number.
    if (!Common::battleWin || !Common::battleWin->_bigTexture) return;
    auto circles = make<QuadBatch>(), digits = make<QuadBatch>();
    for (int n = 1; n <= 5; ++n)
        if (Common::battleWin->skillBt(n)->visible()) {
            Point button = BattleFun::getButtonPos(n);
            addNumber(*this, *circles, *digits, n, {button.x + 10, button.y + 10}, {6, 5});
        }
    // The circles go in first, or they would cover the digits.
    add(circles);
    add(digits);
}
