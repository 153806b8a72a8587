/*
 * Ties the HUD together: it creates the portraits, the joystick and the move buttons, and passes
 * changes of the team on to whatever shows them. changeRoleInfo() is the full update after a
 * change of heroes, changeHpMp() the smaller one for the bars, and both first repair a team with
 * several leaders. The remaining methods answer questions about the team through team() and
 * heroOf(), animate gained experience, and open the team window from a touch on the leader's
 * portrait.
 */
#include "hud/MainUIWin.h"

#include "city/City.h"
#include "data/Common.h"
#include "data/EliteLimitType.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/JoyStick.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Edges.h"
#include "kit/GuideRows.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"
#include "windows/heroes/Team.h"
#include "wire/GameDebug.h"

static Ref<MyButton> moveFlag(Container* hud, double x)
{
    auto button = make<MyButton>();
    button->setDefaultSkin(make<Quad>(66, 96));
    button->move(x, 355);
    // Fully transparent, so the button is there without being seen. At 66 wide, the one at x = 60
    // ends just where the one at 126 begins.
    button->setAlpha(0);
    hud->add(button);
    return button;
}

// The parts of the HUD are built from _mainBox during initialisation, so it must be declared
// before jobs in the class.
MainUIWin::MainUIWin() : _mainBox(make<Container>()), jobs(new hud::Jobs{*this, _mainBox})
{
    _leftBt = moveFlag(this, 60);
    _rightBt = moveFlag(this, 126);
    add(_mainBox);
    moveToEdge(*_mainBox, "left top");
    _bigHeadPic = jobs->portraits.leader.headPic;
    _bigHeadPic->setName("bigHeadPic");
    _bigMpImg = jobs->portraits.leader.mpImg;

    // It takes no touches itself: jobs->input decides which finger moves it.
    auto stick = make<JoyStick>(commonPicture("moveBg"), commonPicture("moveIcon1"), commonPicture("moveIcon2"), false);
    stick->setName("joystick");
    stick->isAllDir = false;
    // The offsets depend on the sizes of the pictures, which the constructor has already set.
    stick->setPosition(stick->minOffsetX(), Common::screenHeight - stick->minOffsetY() + 20);
    moveToEdge(*stick, "left bottom");
    stick->setAlpha(0);
    add(stick);
    _joystick = stick;
}

MainUIWin::~MainUIWin() = default;

// The portraits ----------------------------------------------------------------------------------------------

void MainUIWin::changeRoleInfo(bool refreshPower)
{
    // Must come first: getLeaderRole() and the portraits count on a single leader.
    fixTeamData();
    jobs->portraits.show();
    const RoleObj* leader = getLeaderRole();
    if (City* city = Common::cityWin.get()) {
        // There may be no leader, and the city may not have created these controls yet, so each is
        // checked.
        if (leader && city->_headPic) {
            city->_headPic->setTexture(commonPicture("roles_" + std::to_string(leader->RoleId)));
            city->_headPic->setWidth(_bigHeadPic->width());
            city->_headPic->setHeight(_bigHeadPic->height());
        }
        if (leader && city->_headLv) {
            Common::userLv = std::to_string(leader->Lv);
            city->_headLv->setText("Lv." + Common::userLv);
        }
        Common::cityWin.refresh();
    }
    bool isAsAtHome = Common::series == Series::None && Common::fight->countsPower;
    // The power is refreshed only outside a series, in a fight that counts it and with no login
    // window. Callers that swap in another team or put the old one back pass false for
    // refreshPower.
    if (refreshPower && !Common::loginWin && isAsAtHome)
        Common::gameMain->jobs->progress.refreshPower(Common::userPower);
}

void MainUIWin::changeHpMp()
{
    fixTeamData();
    jobs->portraits.showBars(jobs->input.isChangeLeader());
}

void MainUIWin::showHead(bool show)
{
    jobs->portraits.center.box->setVisible(show);
    jobs->portraits.right.box->setVisible(show);
}

static void heal(RoleObj* hero)
{
    if (!hero) return;
    hero->setNowHp(hero->AllMaxHp());
    hero->setNowMp(hero->AllMaxMp());
}

void MainUIWin::fullHpMp(int roleId)
{
    // A class without a hero is skipped by heal(); the bars are updated all the same.
    heal(heroOf(roleId));
    changeHpMp();
}

void MainUIWin::allFullHpMp()
{
    for (RoleObj* hero : team()) heal(hero);
    changeHpMp();
}

void MainUIWin::getExpMovie(int exp)
{
    auto gains = make<Container>();
    gains->setTouchable(false);
    for (int x : {20, 180, 330}) {
        auto gain = make<TextNode>("<i>Exp +" + std::to_string(exp) + "</i>",
                                   TextFormat{.size = 20, .color = 0xFFFF00, .bold = true});
        gain->setMarkup(true);
        gain->setName("Exp_" + std::to_string(gains->count()));
        gain->setFixedWidth(100);
        gain->setOutline(2, 0x3B2A00);
        gain->move(x, 50);
        gains->add(gain);
    }
    // Gives the labels the same shift as the main box, so that they stay in line with the
    // portraits.
    gains->setOffset(_mainBox->offset());
    add(gains);
    _movieArr.push_back(gains);
    // Several gains can rise at once; raiseExp() moves them all and stops listening after the
    // last.
    listen(this, "enterFrame", this, &MainUIWin::raiseExp);
}

void MainUIWin::raiseExp()
{
    for (const auto& gains : _movieArr) {
        gains->setY(gains->y() - 0.9);
        // From full opacity this takes about 100 frames, in which the text rises by about 90.
        gains->setAlpha(gains->alpha() - 0.01);
        // The limit lies just above 0 because repeated subtraction of 0.01 may not hit 0 exactly.
        // Removal also disposes the node, which is how the erase below finds it; erasing here
        // would break the loop.
        if (gains->alpha() < 0.005) gains->removeFromParent(true);
    }
    std::erase_if(_movieArr, [](const auto& gains) { return gains->disposed(); });
    if (_movieArr.empty()) unlisten(this, "enterFrame", this, &MainUIWin::raiseExp);
}

// The line-up ------------------------------------------------------------------------------------------------

void MainUIWin::fixTeamData()
{
    // One report for each surplus leader: three leaders give two.
    for (int extra = keepOneLeader(); extra > 0; --extra) GameDebug::reportBugInfo("出现两个队长并且修正");
}

// Asking also repairs: the surplus leaders lose their mark, so a second call returns false.
bool MainUIWin::isHaveTwoLeader() { return keepOneLeader() > 0; }

void MainUIWin::outElite()
{
    // In any other series this does nothing, so it can be called without checking first.
    if (Common::series != Series::Elite) return;
    jobs->lineup.changeBattleReset();
    clearType();
    Common::gameMain->root()->clearStarTime();
}

bool MainUIWin::isHaveRole(int roleId) { return heroOf(roleId); }

bool MainUIWin::isBattle(int roleId, int position)
{
    const RoleObj* hero = heroOf(roleId);
    // The leader never counts here, even if its position matches; getRoleLeader() answers for him.
    return hero && !hero->IsHead && hero->Position == position;
}

int MainUIWin::inBattleNum()
{
    auto heroes = team();
    return int(std::count_if(heroes.begin(), heroes.end(), [](const RoleObj* hero) { return hero->Position > 0; }));
}

bool MainUIWin::isThisLv(int lv)
{
    auto heroes = team();
    // One hero at this level is enough, whether or not he is in the line-up.
    // ComboGauge::changeSp() relies on this for its own limit.
    return std::any_of(heroes.begin(), heroes.end(), [lv](const RoleObj* hero) { return hero->Lv >= lv; });
}

int MainUIWin::getRolePos(int roleId)
{
    const RoleObj* hero = heroOf(roleId);
    // A missing hero gives 0, the same as one who is not in the line-up.
    return hero ? hero->Position : 0;
}

bool MainUIWin::getRoleLeader(int roleId)
{
    const RoleObj* hero = heroOf(roleId);
    return hero && hero->IsHead;
}

// Touches ----------------------------------------------------------------------------------------------------

void MainUIWin::guideProcess(const Touch* touch)
{
    // Both the portrait and the finger are measured in this window's coordinates; otherwise the
    // comparison would mean nothing.
    if (touch && _bigHeadPic->bounds(this).contains(touch->in(this))) shooseskill(touch);
}

void MainUIWin::shooseskill(const Touch* touch)
{
    // Only the start of a touch opens the window, so that holding or lifting the finger doesn't do
    // it again.
    if (!touch || touch->phase != TouchPhase::Began) return;
    openTeamWindow();
    // Comes after the team window has been opened, which would otherwise lie above the guide.
    setNewGuideWindowTop();
    tellGuide("touch");
}
