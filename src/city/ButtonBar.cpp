/*
 * Lays out the town's function buttons from Common::buttonList: a sliding bar, a row at the top
 * and two boxes that pop up above the bar. initHud() prepares the HUD and the pop-up boxes of a
 * new town; initButtonBox() then shows and places the buttons that have a row, and runs again
 * through refreshButtonBox() when the list changes. The order number of a row decides which
 * container its button is in. Common::isNavigationOpen outlives the town object and so carries the
 * state of the bar over to the next town.
 */
#include "city/ButtonBar.h"

#include "city/City.h"
#include "city/Controls.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "hud/Notification.h"
#include "kestor/Kestor.h"
#include "kit/Boxes.h"
#include "kit/GuideRows.h"
#include "kit/Texts.h"
#include "kit/Visual.h"
#include "platform/display/Screen.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/goals/First.h"
#include "windows/goals/NewGuide.h"

#include <numbers>

namespace city
{

// The open bar starts at kFullBarX, plus one slot for each main button that is still missing.
// kRetractedX is its x when it is slid away.
constexpr int kRetractedX = 500, kFullBarX = 17, kSlot = 65, kMainButtons = 7;
constexpr int kLowerRow = 60; ///< the least y of its buttons in the layout
constexpr double kOpenAngle = std::numbers::pi / 4;

// The values index the array in button(), so both must keep the same order.
enum class Place { Bar, GroupBox, AdventureBox, TopBox };

// The special cases come first: 9 would also pass the test for <= 14 and land in the bar. So 5
// gives Bar, 9 GroupBox, 35 AdventureBox, 37 Bar and 20 TopBox.
static Place placeOf(int order)
{
    if ((order >= 8 && order <= 11) || order == 40) return Place::GroupBox;
    if (order == 35) return Place::AdventureBox;
    return order <= 14 || order == 36 || order == 37 ? Place::Bar : Place::TopBox;
}

static Place placeOf(const Value& row) { return placeOf(row["Order"].toInt()); }

// Moves the node by as much as its pivot, so it stays where it is while later turns and scalings
// go round its centre. It expects an unscaled node whose pivot is still 0. A width of 51 gives 25,
// as the half is cut to a whole number.
static void pivotInCentre(Node* node)
{
    int x = int(node->width()) / 2, y = int(node->height()) / 2;
    node->setPivot(x, y);
    node->move(node->x() + x, node->y() + y);
}

// The HUD of a new town ---------------------------------------------------------------------------

void ButtonBar::initHud()
{
    setShown({_city._outRaidBt, _city._pickEquipBox, _city._topBox, _city._bigMapBt, _city._doubleHitBt,
              _city._miniMapBox, _city._miniMapBox2},
             false);
    showTeam(Common::isCityOut);
    const Container& bar = *_city._buttonBox;
    _city._navCoverBox->setClip(Rect{bar.x(), bar.y(), 518, bar.height() + 10}); // the guide may retract the bar
    // The flag is cleared as it is read, so the next town doesn't open the login guide again.
    if (std::exchange(Common::isLoginOpenCity, false)) openLoginGuide();
    _city.jobs->guide.clearByUi2();
    initBoxes();
    initPlayer();

    _city._jumpBt->setAlpha(0);
    _city._cutBox->setClip(Rect{0, 0, 230, 43});
    _city._navBtLight->setTouchable(false);
    // It is beside the gold at the left edge of the screen, but its box is at the right edge.
    _city._addMoneyBt->setOffset({2 * GpuStage::screen().x, 0});
    // _navBt turns when the bar slides, and _openLvUiBox shrinks under a touch; both do so about
    // their pivot.
    pivotInCentre(_city._navBt);
    pivotInCentre(_city._openLvUiBox);

    if (Common::firstStatus == FirstStatus::Given) removeFirstButton(); // he may have taken it during a fight
    _city._giftBt->setLoopMovie("iconStar", &_city);
    _city._mailBt->setLoopMovie("smallStar", &_city);
    _city.jobs->hud.refreshOffline();
    _city.jobs->hud.refreshDaily(hasAny(Common::dailyTaskList, "IsFinish"));
    // The flag is false while the bar is open, so only then does the entrance play.
    if (!Common::isNavigationOpen) playOpening();

    MainRender& root = *Common::gameMain->root();
    root.addAt(&Notification::getInstance(), root.indexOf(&_city) + 1); // behind the windows
    if (isGuided()) {
        setNewGuideWindowTop();
        if (Common::newGuideWin) Common::newGuideWin->awaitTown();
    }
    _city.jobs->hud.showSuperRaid();
    _city.jobs->hud.refreshActivityStatus();
}

void ButtonBar::initPlayer()
{
    _city._headPic = _city._leaderImg;
    _city._headLv = _city._leaderLv;
    _city._userName = _city._leaderName;
    _city._headLv->setTouchable(false);
    _city._headLv->setX(_city._headLv->x() - 3);
    showName(_city._userName, Common::userName);
}

/// Each of these boxes lies on an invisible sheet that closes it when touched.
void ButtonBar::initBoxes()
{
    // City::touchEvent() closes a box by hiding box->parent(), so the box has to stay a direct
    // child of the container made here. The sheet starts at the corner of the screen, which on
    // long screens lies left of the town's own 0.
    auto holder = [this](Container* box) {
        auto all = make<Container>();
        Rect screen = GpuStage::screen();
        auto sheet = make<Quad>(screen.width, screen.height);
        sheet->move(screen.x, screen.y);
        sheet->setName("bg");
        sheet->setAlpha(0);
        all->add(sheet);
        all->add(box);
        all->setVisible(false);
        _city.add(all);
        return all;
    };
    _city._groupBtBigBox = holder(_city._groupBox);
    _city._groupBt2BigBox = holder(_city._adventureBox);
    // These two have their sheet inside, as the child "_bg"; City::touchEvent() hides the box
    // itself when that child is touched.
    for (Container* box : {_city._fatigueInfoBox, _city._openLv}) {
        addMaskToBox(box);
        box->child("_bg")->setAlpha(0);
    }
    _city._fatiguePoint->setTouchable(true);
}

void ButtonBar::playOpening()
{
    // Starts just outside the left edge of the screen and slides in to 0.
    _city._chatBt->setX(GpuStage::screen().x - _city._chatBt->width());
    tween(_city._chatBt, 1)->to(Prop::x, 0);
    _city._navCoverBox->setAlpha(0);
    tween(_city._navCoverBox, 2, easeOutBounce)->to(Prop::alpha, 1);
    tween(_city._navBt, 0.8, easeOut)->to(Prop::rotation, kOpenAngle);
}

// Where the buttons lie ---------------------------------------------------------------------------

static void hideButtons(const Container& box)
{
    // Only direct children that are buttons are hidden; frames and pictures stay.
    for (int i = 0; i < box.count(); ++i)
        if (auto* button = dynamic_cast<MyButton*>(box.childAt(i))) button->setVisible(false);
}

// Hides the buttons of the bar and the top row, then shows those with a row, so a button without
// one stays away. The buttons of the two pop-up boxes are skipped in the loop and left to
// placeGroupBox() and placeAdventureBox().
void ButtonBar::initButtonBox()
{
    const Value& rows = Common::buttonList;
    rows.sortByText("Order", true);
    int mainButtons = 0;
    for (const Value& row : rows) mainButtons += row["Order"].toInt() <= kMainButtons;
    // With 4 of the 7 main buttons the open bar starts at 17 + 65 * 3 = 212, with all 7 at 17.
    // max() keeps it from going further left if more rows have a low order.
    _buttonBoxX = kFullBarX + kSlot * std::max(kMainButtons - mainButtons, 0);
    if (Common::isNavigationOpen) {
        reSetButton();
    } else {
        // A slide that is still running would go on to the old x.
        Tween::stopAll(_city._buttonBox);
        _city._buttonBox->setX(_buttonBoxX);
        _city._navBt->setRotation(kOpenAngle);
    }

    hideButtons(*_city._topBox);
    hideButtons(*_city._buttonBox);
    int lower = 0, upper = 1, top = 0;
    for (const Value& row : rows) {
        Place place = placeOf(row);
        Node* button = place == Place::Bar || place == Place::TopBox ? this->button(row) : nullptr;
        if (!button) continue;
        button->setVisible(true);
        // The lower row fills from the left: 23, 88, 153. The upper row fills from the right and
        // allows for the bar's own x: its first button is at 418 when the open bar is at 17 and at
        // 223 when it is at 212, which is the same place in the town. The top row goes left from
        // 660 in steps of 58, and addMoneyBt keeps its x.
        double x = button->x();
        if (place == Place::Bar)
            x = button->y() < kLowerRow ? kRetractedX - _buttonBoxX - kSlot * upper++ : 23 + kSlot * lower++;
        else if (button->name() != "addMoneyBt")
            x = 660 - 58 * top++;
        // bounds() gives the place of the moment, so the guide is pointed at the treasure button
        // only when that has arrived.
        tween(button, 0.5)->to(Prop::x, x)->onComplete([this, button] {
            if (Common::newGuideSortId != NewGuideSort::Tressure || !Common::newGuideWin ||
                button != _city._openTreasureBt)
                return;
            Rect place = button->bounds(&_city);
            Common::newGuideWin->setPosForce(int(place.x + place.width / 2), int(place.y + place.height / 2));
        });
    }
    placeGroupBox();
    placeAdventureBox();
    _city.jobs->hud.refreshShowMail();
    _city.jobs->hud.refreshNowSp();
}

/// Sizes the frame for a number of buttons and centres the box on its pointer.
static void fitFrame(Container* box, int buttons, Node* left, Node* middle, Node* right, Node* pointer)
{
    // The parts overlap by 2 and 2.5, which leaves no gap. With the left part at 0 and 20 wide, 4
    // buttons give a middle part at 18 that is 240 wide, and a right part at 255.5.
    middle->setX(left->x() + left->width() - 2);
    middle->setWidth(60 * buttons);
    right->setX(middle->x() + middle->width() - 2.5);
    pointer->setX(left->x() + left->width() + middle->width() / 2 - pointer->width() / 2);
    // The pivot is the middle of the pointer, because openOver() sets the x of the box to the
    // middle of a button.
    box->setPivotX(pointer->x() + pointer->width() / 2);
}

// The group is made once and kept. A button starts in the box and moves into the group when its
// row is first met; the second lookup also finds those that moved in an earlier call.
void ButtonBar::placeGroupBox()
{
    Container* box = _city._groupBox;
    if (!_group) {
        ListLayout layout = ListLayout::tiledRows(0, 0);
        layout.alignX = Align::Center;
        layout.paddingLeft = _city._buttenleft->width() - 10;
        _group = make<LayoutGroup>(layout);
        box->add(_group);
    }
    for (MyButton* button : {_city._helperBt, _city._forceBt, _city._feedBt, _city._magicBt}) button->setVisible(false);
    for (const Value& row : Common::buttonList) {
        std::string name = row["Name"].toText();
        Node* fresh = box->child(name);
        // Goes in at the front, so the buttons stand in the reverse of the order in which they
        // moved in.
        if (fresh) _group->addAt(fresh, 0);
        if (Node* button = _group->child(name)) button->setVisible(true);
    }
    fitFrame(box, _group->count(), _city._buttenleft, _city._buttenmidden, _city._buttenright, _city._buttendown);
}

void ButtonBar::placeAdventureBox()
{
    _city._towerIconBt->setVisible(false);
    _city._mazeBt->setVisible(false);
    int buttons = 0;
    for (const Value& row : Common::buttonList)
        if (Node* button = _city._adventureBox->child(row["Name"].toText())) {
            button->setVisible(true);
            // Only buttons with a row use up a place. With the left part at 0 and 20 wide they
            // stand at 17, 82 and so on.
            button->setX(_city._buttenLeft2->x() + _city._buttenLeft2->width() + kSlot * buttons++ - 3);
        }
    fitFrame(_city._adventureBox, buttons, _city._buttenLeft2, _city._buttenmidden2, _city._buttenRight2,
             _city._buttendown2);
}

/// Null if the button isn't in its container, and while the town loads.
Node* ButtonBar::button(const Value& row) const
{
    if (row.isAbsent() || !_city._buttonBox) return nullptr;
    const Container* boxes[] = {_city._buttonBox, _city._groupBox, _city._adventureBox, _city._topBox};
    return boxes[int(placeOf(row))]->child(row["Name"].toText());
}

// More and fewer buttons --------------------------------------------------------------------------

void ButtonBar::refreshButtonBox()
{
    // Must be looked up before initButtonBox() sorts the list, since the new row is last only
    // until then.
    Node* fresh = button(Common::buttonList.back());
    if (!fresh) return;
    // initButtonBox() makes the button visible but leaves its alpha alone, so it fades in while it
    // slides.
    fresh->setAlpha(0);
    initButtonBox();
    tween(fresh, 0.8)->to(Prop::alpha, 1);
}

void ButtonBar::removeRow(int id)
{
    int had = Common::buttonList.size();
    // Goes backwards, so that a removal doesn't shift rows that are still to be checked. The
    // buttons are laid out again only if the list got shorter.
    for (int i = had; i-- > 0;)
        if (Common::buttonList[i]["Id"].toInt() == id) Common::buttonList.removeAt(i);
    if (Common::buttonList.size() < had) refreshButtonBox();
}

void ButtonBar::removeFirstButton()
{
    // Hidden directly, as removeRow() does nothing when the list has no such row.
    _city._giftBt->setVisible(false);
    Common::firstStatus = FirstStatus::Given;
    removeRow(16);
}

void ButtonBar::removeOffLineButton()
{
    _city._offlineBt->setVisible(false);
    removeRow(39);
}

// In and out --------------------------------------------------------------------------------------

void ButtonBar::changeButton()
{
    // During a slide x is as a rule neither of the two end values, so a tap then starts no second
    // slide and only updates the red dots.
    double x = _city._buttonBox->x();
    if (x == _buttonBoxX)
        slide(false);
    else if (x == kRetractedX)
        slide(true);
    _city.jobs->hud.visibleRedDot();
}

void ButtonBar::slide(bool isOpen)
{
    // True means that the bar is retracted: reSetButton() sets it together with kRetractedX, and
    // initButtonBox() reads it that way.
    Common::isNavigationOpen = !isOpen;
    (isOpen ? _city._navBt : _city._achieveBt)->clearLoopMovie();
    tween(_city._buttonBox, 0.8, easeOutBounce)->to(Prop::x, isOpen ? _buttonBoxX : kRetractedX);
    auto turn = tween(_city._navBt, 0.8, easeOut);
    turn->to(Prop::rotation, isOpen ? kOpenAngle : 0);
    turn->onComplete([this, isOpen] {
        _city.jobs->hud.refreshAchieveData();
        if (isOpen) _city.jobs->hud.refreshNowSp();
    });
    constexpr double kSwings = 330; // a quarter of a second later the buttons stay near their places
    if (isOpen) Screen::instance().appeared(_city._buttonBox, kSwings);
}

void ButtonBar::reSetButton()
{
    // Puts the bar away at once. Tweens still running would overwrite the x and the rotation set
    // here.
    Tween::stopAll(_city._buttonBox);
    Tween::stopAll(_city._navBt);
    _city._buttonBox->setX(kRetractedX);
    _city._navBt->setRotation(0);
    Common::isNavigationOpen = true;
    _city.jobs->hud.refreshAchieveData();
}

/// Places a box so that its pointer is above the button that opens it.
static void openOver(Container* box, const Node* button, Point bar, Container* holder)
{
    // Adds the bar's position, as the button's x counts from the bar. A button at 88 that is 50
    // wide, with the bar at 17, puts the pointer's middle at 130.
    box->setX(button->x() + bar.x + button->width() / 2);
    // Box and holder both have to be visible; City::touchEvent() later hides only the holder.
    box->setVisible(true);
    holder->setVisible(true);
}

void ButtonBar::openBtGroup()
{
    openOver(_city._groupBox, _city._groupBt, _city.jobs->guide.coverBoxPos(), _city._groupBtBigBox);
}

void ButtonBar::openBtGroup2()
{
    openOver(_city._adventureBox, _city._groupBt2, _city.jobs->guide.coverBoxPos(), _city._groupBt2BigBox);
}

} // namespace city
