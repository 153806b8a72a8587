/*
 * Passes each HUD call to notBuilt under the method's own qualified name and touches none of the
 * HUD's members. The queries add a fixed answer, false or 0, that depends on neither their
 * arguments nor earlier calls. The methods are virtual, so a caller that holds a MainUIWin reaches
 * a subclass's override where there is one.
 */
#include "common/MainUIWin.h"

#include "common/Windows.h"

// Assigns no member, so _mainBox, _joystick and the others start as their own types construct
// them.
MainUIWin::MainUIWin() = default;

// The name in the string is written by hand and must be changed together with the method, since
// the compiler doesn't compare them. The default for refreshPower comes from the declaration the
// caller sees, so through a MainUIWin it stays true even if an override declares another.
void MainUIWin::changeRoleInfo(bool refreshPower) { notBuilt("MainUIWin::changeRoleInfo"); }
void MainUIWin::changeHpMp() { notBuilt("MainUIWin::changeHpMp"); }
void MainUIWin::fixTeamData() { notBuilt("MainUIWin::fixTeamData"); }
bool MainUIWin::isHaveTwoLeader()
{
    notBuilt("MainUIWin::isHaveTwoLeader");
    return false;
}
void MainUIWin::changeCenterReviveTip() { notBuilt("MainUIWin::changeCenterReviveTip"); }
void MainUIWin::changeRightReviveTip() { notBuilt("MainUIWin::changeRightReviveTip"); }
void MainUIWin::showHead(bool show) { notBuilt("MainUIWin::showHead"); }
void MainUIWin::fullHpMp(int roleId) { notBuilt("MainUIWin::fullHpMp"); }
void MainUIWin::allFullHpMp() { notBuilt("MainUIWin::allFullHpMp"); }
void MainUIWin::getExpMovie(int exp) { notBuilt("MainUIWin::getExpMovie"); }
void MainUIWin::initSpBg(int sp, int maxSp) { notBuilt("MainUIWin::initSpBg"); }
void MainUIWin::changeSp(int change, bool isAddSp) { notBuilt("MainUIWin::changeSp"); }
void MainUIWin::useSp() { notBuilt("MainUIWin::useSp"); }
void MainUIWin::backUpTeam() { notBuilt("MainUIWin::backUpTeam"); }
void MainUIWin::forgetTeam() { notBuilt("MainUIWin::forgetTeam"); }
void MainUIWin::changeIsBattle(int roleId, bool needBackUp) { notBuilt("MainUIWin::changeIsBattle"); }
void MainUIWin::changeTeamInfo(const std::vector<int>& roleIds) { notBuilt("MainUIWin::changeTeamInfo"); }
void MainUIWin::changeBattleReset() { notBuilt("MainUIWin::changeBattleReset"); }
void MainUIWin::changeLeader(int newRoleId, int oldRoleId) { notBuilt("MainUIWin::changeLeader"); }
void MainUIWin::changePartner(int leaderRoleId, int leavingRoleId) { notBuilt("MainUIWin::changePartner"); }
void MainUIWin::backUpAllRole() { notBuilt("MainUIWin::backUpAllRole"); }
void MainUIWin::refreshTempData(const Value& fighter) { notBuilt("MainUIWin::refreshTempData"); }
void MainUIWin::reSetAllRole() { notBuilt("MainUIWin::reSetAllRole"); }
void MainUIWin::outElite() { notBuilt("MainUIWin::outElite"); }
bool MainUIWin::isHaveRole(int roleId)
{
    notBuilt("MainUIWin::isHaveRole");
    return false;
}
bool MainUIWin::isBattle(int roleId, int position)
{
    notBuilt("MainUIWin::isBattle");
    return false;
}
// With 0 as the answer, a loop that is bounded by this count doesn't run.
int MainUIWin::inBattleNum()
{
    notBuilt("MainUIWin::inBattleNum");
    return 0;
}
bool MainUIWin::isThisLv(int lv)
{
    notBuilt("MainUIWin::isThisLv");
    return false;
}
// The answer is 0 for any role id, so it can't tell two roles apart.
int MainUIWin::getRolePos(int roleId)
{
    notBuilt("MainUIWin::getRolePos");
    return 0;
}
bool MainUIWin::getRoleLeader(int roleId)
{
    notBuilt("MainUIWin::getRoleLeader");
    return false;
}
void MainUIWin::hideChangeArrow() { notBuilt("MainUIWin::hideChangeArrow"); }
