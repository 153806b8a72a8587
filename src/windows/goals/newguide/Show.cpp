// What a row of the guide shows: finger, tip, bubble, and when it locks the screen.
#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kit/assets/SoundAction.h"
#include "kit/Edges.h"
#include "kit/GuideRows.h"
#include "kit/MyButton.h"
#include "platform/display/Painter.h"
#include "platform/text/TextNode.h"
#include "platform/time/Tween.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/newguide/Areas.h"
#include "windows/goals/Story.h"

#include <algorithm>
#include <optional>

/// Whether a node is on the screen and not cut off by the edge of its box.
static bool isSeen(const Node* node)
{
    if (!node || !node->stage()) return false;
    Rect place = node->bounds(nullptr);
    Point middle{place.x + place.width / 2, place.y + place.height / 2};
    for (const Node* box = node; box; box = box->parent()) {
        auto* container = dynamic_cast<const Container*>(box);
        if (!box->visible() ||
            (container && container->clip() && !container->clip()->contains(box->fromGlobal(middle))))
            return false;
    }
    return true;
}

/// Empty if the node isn't visible.
static Rect placeOf(const Node* node) { return isSeen(node) ? node->bounds(nullptr) : Rect{}; }

static bool isStick(const Node* target) { return target && target == Common::mainUIWin->_joystick.get(); }

/// Dims the screen and draws the guide's target once more above that, while the target is visible.
class Spotlight : public Container
{
public:
    explicit Spotlight(NewGuide* guide) : _guide(guide)
    {
        auto dark = make<Wide<Quad>>(Common::screenWidth, Common::screenHeight, 0x000000);
        dark->setAlpha(0.5);
        add(dark);
    }

protected:
    void draw(Painter& painter) override
    {
        Node* target = _guide ? _guide->curActivedObj() : nullptr;
        if (!isSeen(target)) return;
        Container::draw(painter);
        Matrix here = matrixTo(nullptr).inverted(), there = target->parent()->matrixTo(nullptr);
        painter.transform(painter.matrix(), there.within(here));
        painter.draw(target);
    }

private:
    Weak<NewGuide> _guide;
};

void NewGuide::show(const Value& row)
{
    if (isStick(_target.get())) {
        Common::mainUIWin->_joystick->guideClear();
        _target->setAlpha(0);
    }
    _row = row;
    _shownAt = _lesson.followedAt = Clock::now();
    findTarget();
    if (_target) prepareTarget();
    bool isFirst = _lesson.sort == NewGuideSort::Battle;
    if (isFirst && !isLesson("walk") && !isLesson("jump")) liftUnder();
    if (isFirst && _currStep == 1 && !_lesson.isFilmSeen) return playOpening();
    bool isAhead = isFirst && _currStep == 1 && !Common::battleWin; // the fight hasn't begun yet

    row["IsShowStory"].toInt() == 1 && !isAhead ? showBubble(row) : closeBubble();
    newguide::Aim aim = this->aim();
    hasFinger() ? _finger.show(row["TipName"].toText(), aim) : _finger.setSeen(false);
    showTip(row, aim);
    lock();
    if (isFirst && isAwaited("combined")) awaitCombo();
    constexpr int kStage = 2; // the stage is highlighted until this row
    if (_lesson.sort == NewGuideSort::OpenBigMap && _currStep <= kStage && !_under) layUnder(make<Spotlight>(this));
    if (_lesson.sort == NewGuideSort::OpenBigMap && _currStep > kStage) liftUnder();
    if (_lesson.sort == NewGuideSort::BattlePart3) Common::isNavigationOpen = false;
    after(this, 500ms, [this] { _isPlaced = false; }); // by then everything around it has appeared
}

void NewGuide::freeStick()
{
    Common::mainUIWin->_joystick->setTouchable(true);
    Common::mainUIWin->setTouchable(true);
}

// The target ---------------------------------------------------------------------------------------------------

void NewGuide::prepareTarget()
{
    const std::string& name = _target->name();
    hideOtherSkills();
    if (Common::cityWin && name == "navBt") Common::cityWin->jobs->bar.reSetButton();
    if (isStick(_target.get())) showStick();
    if (name != "jumpBox" || _under) return;
    Rect place = _target->bounds(this);
    place.width = GpuStage::screen().right() - place.x; // the area beside the stage can be touched, too
    auto light = make<Quad>(place.width, place.height, 0x00FF42);
    light->move(place.x, place.y);
    light->setAlpha(0.5);
    layUnder(light);
    tween(light, 1)->to(Prop::alpha, 0.1)->repeat(0, true);
}

void NewGuide::layUnder(Node* under)
{
    under->setTouchable(false);
    addAt(under, 0);
    _under = under;
}

void NewGuide::liftUnder()
{
    if (_under) std::exchange(_under, nullptr)->removeFromParent(true);
}

void NewGuide::findTarget()
{
    _target = guideTarget(_row);
    _place = placeOf(_target.get());
    _isPlaced = _place != Rect{};
}

void NewGuide::showStick()
{
    Common::mainUIWin->_joystick->setPosition(fingerPlace().x, fingerPlace().y);
    _target->setAlpha(1);
}

/// While the guide points at a skill button, the other skills are hidden.
void NewGuide::hideOtherSkills()
{
    for (int button = 1; Common::battleWin && button <= 5; ++button)
        if (_target->name() == "skillBt" + std::to_string(button)) BattleFun::showButtonByNum({button});
}

/// The HUD hides the stick where the player has let go of it. A fight may have disabled the skill that he should use,
/// and lays out all skills again whenever the leader's action changes.
void NewGuide::keepUsable()
{
    if (isStick(_target.get()) && !_target->alpha()) showStick();
    bool isCalled = isLocked() && _row["ControlArea"].toInt() == BattleArea;
    auto* skill = dynamic_cast<MyButton*>(isCalled ? _target.get() : nullptr);
    if (!skill) return;
    skill->setEnabled(true);
    hideOtherSkills();
}

/// Called every frame, because the target may appear late or move. The finger moves along; when the target stops,
/// finger and tip look for their places again.
void NewGuide::followTarget()
{
    keepUsable();
    if (!_row.isRecord() || _row["ControlName"].toText().empty()) return;
    int area = _row["ControlArea"].toInt();
    bool isReachable = area == HudArea || guideOwner(area);
    Rect before = std::exchange(_place, isReachable ? placeOf(_target.get()) : Rect{});
    bool isGone = _place == Rect{}, isMoving = !isGone && before != Rect{} && _place != before;
    if (isMoving && !isStick(_target.get())) {
        _finger.shift(_place.x - before.x, _place.y - before.y);
        _isPlaced = false;
    } else if (isGone || !_isPlaced) {
        findTarget();
        _tip.setSeen(_row["IsShowTipk"].toInt() == 1 && _isPlaced);
        _finger.setSeen(hasFinger() && _isPlaced);
        if (!_isPlaced || !hasFinger()) return;
        newguide::Aim aim = this->aim();
        _finger.move(aim);
        placeTip(aim);
    }
}

/// Locks the screen if the row wants it, but only while there is something to touch or to read; otherwise the player
/// would be stuck. A target that is still appearing counts as well, so that he doesn't press another button.
void NewGuide::lock()
{
    constexpr double kWay = 500;
    bool isTapped = isAwaited("tap");
    bool isComing = _target && Clock::now() - _shownAt < kWay;
    bool goesOn = isTapped || isComing || isSeen(_target.get()) || (_bubble && !_bubble->isOver());
    setTouch(visible() && _row["IsLockUI"].toInt() == 1 && goesOn);
}

void NewGuide::setTouch(bool isTouch)
{
    // Stops the hero, because a story or a talk at the end of his way would close the window.
    if (isTouch && !touchable() && _lesson.sort != NewGuideSort::Battle && Common::cityWin)
        Common::cityWin->jobs->actors.changeHeroWait();
    if (touchable() != isTouch) setTouchable(isTouch);
    if (__quad && __quad->touchable() != isTouch) __quad->setTouchable(isTouch);
}

// The bubble ---------------------------------------------------------------------------------------------------

void NewGuide::showBubble(const Value& row)
{
    if (_bubble && !_bubble->_isLoadFinish)
        return void(after(this, 500ms, [=, this] {
            if (row == _row) showBubble(row);
        }));
    Value entry = row.copy();
    entry.set("Info", row["StoryInfo"]);
    if (_bubble) return _bubble->initDataPub(0, 0, 0, Value::list({entry}), false, true);
    _bubble = make<Story>(0, 0, 0, Value::list({entry}), false, true);
    add(_bubble);
}

void NewGuide::closeBubble()
{
    if (_bubble) std::exchange(_bubble, nullptr)->closeWin();
}

// The finger ---------------------------------------------------------------------------------------------------

void NewGuide::setPosByControl(int x, int y) { _reported = {double(x), double(y)}; }

void NewGuide::setPosForce(int x, int y)
{
    setPosByControl(x, y);
    _isPlaced = false;
}

bool NewGuide::hasFinger() const { return _row["IsShowTip"].toInt() == 1 && !_row["TipName"].toText().empty(); }

/// Whether a row contains the place of the finger itself. Otherwise the target's window sets it.
static bool knowsPlace(const Value& row, const Node* target)
{
    constexpr std::pair<int, std::string_view> kOwn[] = {{HudArea, ""},
                                                         {BattleArea, ""},
                                                         {TeamArea, ""},
                                                         {PetStoreArea, ""},
                                                         {TownArea, "pickEquipBt"},
                                                         {TownArea, "taskList"},
                                                         {TownArea, "navBt"},
                                                         {GoldWheelArea, "moneyBigBlackBox"}};
    constexpr const char* kPlace[] = {"On", "Down", "Left", "Right"};
    bool isGiven = row["IsCenter"].toInt() ||
                   std::ranges::any_of(kPlace, [&](const char* column) { return row[column].toInt() != -1; });
    return isGiven && std::ranges::any_of(kOwn, [&](const auto& own) {
               return own.first == row["ControlArea"].toInt() &&
                      (own.second.empty() || (target && target->name() == own.second));
           });
}

Point NewGuide::fingerPlace() const
{
    if (!knowsPlace(_row, _target.get())) return _reported;
    auto number = [&](const char* column) { return _row[column].toInt(); };
    if (number("IsCenter")) return {Common::screenWidth / 2.0 + number("X"), Common::screenHeight / 2.0 + number("Y")};
    Point place;
    if (number("On") != -1) place.y = number("On");
    if (number("Down") != -1) place.y = Common::screenHeight - number("Down");
    if (number("Right") != -1) place.x = Common::screenWidth - number("Right");
    if (number("Left") != -1) place.x = number("Left");
    Point offset = offsetOf(_target.get());
    return {place.x + offset.x, place.y + offset.y};
}

// The tip ------------------------------------------------------------------------------------------------------

void NewGuide::showTip(const Value& row, const newguide::Aim& aim)
{
    std::string text = row["IsShowTipk"].toInt() == 1 ? row["TipkInfo"].toText() : "";
    _tip.write(text);
    if (text.empty()) return;
    placeTip(aim);
    if (std::string sound = row["Sound"].toText(); !sound.empty()) SoundAction::playSound(sound);
}

/// The place of the words alone, without the empty part of their line.
static Rect placeOfWords(const TextNode& text)
{
    Rect place = text.bounds(nullptr);
    double room = place.width - text.textWidth();
    Align align = text.format().align;
    place.x += align == Align::Center ? room / 2 : align == Align::Right ? room : 0;
    place.width -= room;
    return place;
}

/// The part of a node that the finger and the tip should not cover: all of a button or of a small picture, the words of
/// a text, or the upper edge of a window's background, where the title is.
static std::optional<Rect> takenBy(const Node& node)
{
    constexpr double kSmall = 90, kWindow = 150, kTitleWidth = 210, kTitleHeight = 40;
    if (auto* text = dynamic_cast<const TextNode*>(&node)) return placeOfWords(*text);
    if (dynamic_cast<const Button*>(&node)) return node.bounds(nullptr);
    if (!dynamic_cast<const Image*>(&node) || node.alpha() <= 0) return std::nullopt;
    Rect place = node.bounds(nullptr);
    if (node.height() < kSmall) return place;
    bool isEffect = dynamic_cast<const Clip*>(&node);
    if (isEffect || std::min(node.width(), node.height()) <= kWindow) return std::nullopt;
    return Rect{place.x + (place.width - kTitleWidth) / 2, place.y, kTitleWidth, kTitleHeight};
}

static void findTaken(const Container& box, std::vector<Rect>& taken)
{
    for (int i = 0; i < box.count(); ++i) {
        const Node* node = box.childAt(i);
        if (!node->visible()) continue;
        if (dynamic_cast<const Wide<Quad>*>(node) && node->alpha() > 0) taken.clear(); // an open box dims all behind it
        if (std::optional<Rect> part = takenBy(*node); part && isSeen(node))
            taken.push_back(*part);
        else if (auto* inner = dynamic_cast<const Container*>(node))
            findTaken(*inner, taken);
    }
}

static std::vector<Rect> namesInStreet()
{
    std::vector<Rect> found;
    const Container& actors = *Common::gpuStage->roleRender->_roleSprite;
    for (int i = 0; i < actors.count(); ++i)
        if (auto* actor = dynamic_cast<const Hero*>(actors.childAt(i));
            actor && isSeen(actor->_name) && actor->_nameLine != Hero::NoRoom)
            found.push_back(placeOfWords(*actor->_name));
    return found;
}

/// What the finger points at. On the stick and on large controls the finger lies on the control itself, so `target` is
/// empty.
newguide::Aim NewGuide::aim() const
{
    constexpr double kLarge = 35000;
    newguide::Aim aim{.at = fingerPlace()};
    if (!isStick(_target.get()) && _place.width * _place.height < kLarge) aim.target = _place;
    for (const Node* box = _target.get(); box && aim.taken.empty(); box = box->parent())
        if (auto* window = dynamic_cast<const BaseUI*>(box)) {
            findTaken(*window, aim.taken);
            if (window == Common::cityWin.get()) aim.names = namesInStreet();
        }
    return aim;
}

void NewGuide::placeTip(const newguide::Aim& aim)
{
    newguide::Tip::Around around{.offset = offsetOf(_target.get())};
    if (hasFinger()) {
        constexpr double kArea = 300; // a wider target is an area, not a control
        around.finger = aim.at;
        around.pointed = _finger.covered();
        if (_place != Rect{} && _place.width < kArea) around.pointed = around.pointed.united(_place);
        around.taken = aim.taken;
    }
    _tip.place(_row, around);
}
