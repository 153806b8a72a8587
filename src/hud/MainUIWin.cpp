#include "hud/MainUIWin.h"

#include "city/City.h"
#include "data/Common.h"
#include "data/EliteLimitType.h"
#include "data/Team.h"
#include "hud/ComboGauge.h"
#include "hud/JoyStick.h"
#include "hud/Lineup.h"
#include "hud/Portraits.h"
#include "hud/TouchInput.h"
#include "kestor/Kestor.h"
#include "kit/assets/Pictures.h"
#include "kit/GuideRows.h"
#include "platform/text/Tones.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"
#include "windows/heroes/Team.h"
#include "wire/GameDebug.h"

static Ref<MyButton> moveFlag(Container* hud, double x)
{
    auto button = make<MyButton>();
    button->setDefaultSkin(make<Quad>(66, 96));
    button->move(x, 355);
    button->setAlpha(0);
    hud->add(button);
    return button;
}

MainUIWin::MainUIWin()
{
    _leftBt = moveFlag(this, 60);
    _rightBt = moveFlag(this, 126);
    _mainBox = make<Container>();
    add(_mainBox);
    _portraits = std::make_unique<hud::Portraits>(_mainBox);
    _bigHeadPic = _portraits->leader.headPic;
    _bigHeadPic->setName("bigHeadPic");
    _bigMpImg = _portraits->leader.mpImg;
    _gauge = std::make_unique<hud::ComboGauge>(_portraits->leader.box);
    _lineup = std::make_unique<hud::Lineup>(*this);

    auto stick = make<JoyStick>(commonPicture("moveBg"), commonPicture("moveIcon1"), commonPicture("moveIcon2"));
    stick->setName("joystick");
    stick->isAllDir = false;
    stick->setPosition(stick->minOffsetX(), Common::screenHeight - stick->minOffsetY() + 20);
    stick->setAlpha(0);
    add(stick);
    _joystick = stick;
    _input = std::make_unique<hud::TouchInput>(*this, *_portraits);
}

MainUIWin::~MainUIWin() = default;

// The portraits ----------------------------------------------------------------------------------------------

void MainUIWin::changeRoleInfo(bool refreshPower)
{
    fixTeamData();
    _portraits->show();
    const RoleObj* leader = getLeaderRole();
    if (City* city = Common::cityWin.get()) {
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
    if (refreshPower && !Common::loginWin && isAsAtHome) Common::gameMain->refreshPower(Common::userPower);
}

void MainUIWin::changeHpMp()
{
    fixTeamData();
    _portraits->showBars(_input->isChangeLeader());
}

void MainUIWin::showHead(bool show)
{
    _portraits->center.box->setVisible(show);
    _portraits->right.box->setVisible(show);
}

static void heal(RoleObj* hero)
{
    if (!hero) return;
    hero->setNowHp(hero->AllMaxHp());
    hero->setNowMp(hero->AllMaxMp());
}

void MainUIWin::fullHpMp(int roleId)
{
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
                                   TextFormat{.size = 20, .color = Tone::Player, .bold = true});
        gain->setMarkup(true);
        gain->setName("Exp_" + std::to_string(gains->count()));
        gain->setFixedWidth(100);
        gain->setOutline(2, 0x3B2A00);
        gain->move(x, 50);
        gains->add(gain);
    }
    add(gains);
    _movieArr.push_back(gains);
    listen(this, "enterFrame", this, &MainUIWin::raiseExp);
}

void MainUIWin::raiseExp()
{
    for (const auto& gains : _movieArr) {
        gains->setY(gains->y() - 0.9);
        gains->setAlpha(gains->alpha() - 0.01);
        if (gains->alpha() < 0.005) gains->removeFromParent(true);
    }
    std::erase_if(_movieArr, [](const auto& gains) { return gains->disposed(); });
    if (_movieArr.empty()) unlisten(this, "enterFrame", this, &MainUIWin::raiseExp);
}

// The leader's combo points ----------------------------------------------------------------------------------

void MainUIWin::initSpBg(int sp, int maxSp) { _gauge->initSpBg(sp, maxSp); }
void MainUIWin::changeSp(int change, bool isAddSp) { _gauge->changeSp(change, isAddSp); }
void MainUIWin::useSp() { _gauge->useSp(); }

// The line-up ------------------------------------------------------------------------------------------------

void MainUIWin::fixTeamData()
{
    for (int extra = keepOneLeader(); extra > 0; --extra) GameDebug::reportBugInfo("出现两个队长并且修正");
}

bool MainUIWin::isHaveTwoLeader() { return keepOneLeader() > 0; }

void MainUIWin::backUpTeam() { _lineup->backUpTeam(); }
void MainUIWin::changeIsBattle(int roleId, bool needBackUp) { _lineup->changeIsBattle(roleId, needBackUp); }
void MainUIWin::changeTeamInfo(const std::vector<int>& roleIds) { _lineup->changeTeamInfo(roleIds); }
void MainUIWin::changeBattleReset() { _lineup->changeBattleReset(); }
void MainUIWin::changeLeader(int newRoleId, int oldRoleId) { _lineup->changeLeader(newRoleId, oldRoleId); }
void MainUIWin::changePartner(int leaderId, int leavingId) { _lineup->changePartner(leaderId, leavingId); }
void MainUIWin::backUpAllRole() { _lineup->backUpAllRole(); }
void MainUIWin::refreshTempData(const Value& fighter) { _lineup->refreshTempData(fighter); }
void MainUIWin::reSetAllRole() { _lineup->reSetAllRole(); }

void MainUIWin::outElite()
{
    if (Common::series != Series::Elite) return;
    changeBattleReset();
    clearType();
    Common::gameMain->root()->clearStarTime();
}

bool MainUIWin::isHaveRole(int roleId) { return heroOf(roleId); }

int MainUIWin::inBattleNum()
{
    auto heroes = team();
    return int(std::count_if(heroes.begin(), heroes.end(), [](const RoleObj* hero) { return hero->Position > 0; }));
}

bool MainUIWin::isThisLv(int lv) { return getHighestLv()["Lv"].toInt() >= lv; }

int MainUIWin::getRolePos(int roleId)
{
    const RoleObj* hero = heroOf(roleId);
    return hero ? hero->Position : 0;
}

bool MainUIWin::getRoleLeader(int roleId)
{
    const RoleObj* hero = heroOf(roleId);
    return hero && hero->IsHead;
}

// Touches ----------------------------------------------------------------------------------------------------

void MainUIWin::hideChangeArrow() { _input->setChangeLeader(false); }

void MainUIWin::guideProcess(const Touch* touch)
{
    if (touch && _bigHeadPic->bounds(this).contains(touch->in(this))) shooseskill(touch);
}

void MainUIWin::shooseskill(const Touch* touch)
{
    if (!touch || touch->phase != TouchPhase::Began) return;
    openTeamWindow();
    setNewGuideWindowTop();
    tellGuide("touch");
}
