/*
 * Keeps one record per fighter of a duel and draws both teams from these records. Changes to HP,
 * MP or death go into the record first, and the drawing methods then walk the whole list again,
 * choosing the player's or the opponent's widgets by the camp in each record. addRoleObj() and
 * changePos() draw nothing themselves, so changeRoleInfo() has to follow before their effect is
 * seen. The combo points don't use the records: they come from counters in Common and are drawn
 * for the player alone.
 */
#include "battle/kinds/PvpPanel.h"

#include "battle/Battle.h"
#include "data/Common.h"
#include "data/Team.h"
#include "hud/ComboGauge.h"
#include "kit/assets/SharedAtlases.h"
#include "stage/actors/HeroClip.h"

#include <fmt/format.h>

namespace battle
{

constexpr double kHpWidth = 251, kHpHeight = 17, kMpWidth = 151, kMpHeight = 7, kSpWidth = 58, kSpHeight = 8;

// Guards the bars and the combo points only. The records are updated even while the panel is
// hidden, so a later drawing starts from current values.
bool PvpPanel::isShown() const { return Common::fight->isDuel && _battle._pvpBox->visible(); }

void PvpPanel::initPvpBox()
{
    if (!Common::fight->isDuel) return;
    _battle._pvpBox->setVisible(true);
    _battle._playerBg->setScaleX(-1);
    // Mirroring turns the picture over its origin; moving it by its own width brings it back over
    // the span it covered before.
    _battle._playerBg->setX(_battle._playerBg->width());
    for (int i : {1, 2, 3, 4}) _battle.ximg(i)->setVisible(false);
    for (int i : {1, 2}) {
        _battle.frendHead(i)->setVisible(false);
        _battle.playerFrendHead(i)->setVisible(false);
    }
    _battle._roleName->setText(Common::userName);
    _battle._playerName->setText(_playerNameStr);
    _battle._score->setVisible(Common::fight.kind != BattleKind::GuildChallenge);
    // Has to come after the hiding above, because it shows the small heads again for the places
    // that have a record.
    changeRoleInfo();
    initArenaSpBg();
}

// The fighters -------------------------------------------------------------------------------------------------

void PvpPanel::addRoleObj(const HeroClip& army)
{
    arenaRoleList.push_back({.Position = army._position,
                             .Camps = army._camps,
                             .NowHp = double(army.nowHp()),
                             .MaxHp = double(army.maxHp),
                             .NowMp = army.nowMp(),
                             .MaxMp = double(army.maxMp),
                             .RoleId = army._roleId,
                             .UseId = army._userId,
                             .PosX = army.x(),
                             .PosY = army.y(),
                             .Lv = army._lv});
}

/// Moves him to the front; the others of his side follow behind him.
void PvpPanel::changePos(const HeroClip& army, int position)
{
    // Numbers the rest of the team in list order. With roles 11, 12 and 13 in the list, a call for
    // 13 with position 1 gives 11 place 2, 12 place 3 and 13 place 1.
    int next = 2;
    for (ArenaRoleObj& role : arenaRoleList)
        if (role.UseId == army._userId && role.Camps == army._camps)
            role.Position = role.RoleId == army._roleId ? position : next++;
}

// Both ids are compared, since the two teams may field the same role. The pointer leads into the
// vector, so it must not be kept across addRoleObj() or clear().
ArenaRoleObj* PvpPanel::find(int roleId, int userId)
{
    for (ArenaRoleObj& role : arenaRoleList)
        if (role.RoleId == roleId && role.UseId == userId) return &role;
    return nullptr;
}

void PvpPanel::changeDead(int roleId, int userId)
{
    if (ArenaRoleObj* role = find(roleId, userId)) role->IsDead = true;
    changeRoleInfo(); // not done by anybody else after the last bout
}

// Shared by setHp() and setMp(), which pass the field to write. Values below 0 are stored as 0,
// and an unknown fighter is ignored; the upper limit is applied only when the bar is drawn.
void PvpPanel::set(double ArenaRoleObj::*value, int roleId, int userId, int now)
{
    if (ArenaRoleObj* role = find(roleId, userId)) role->*value = std::max(now, 0);
    changeHpMp();
}

// What it shows ------------------------------------------------------------------------------------------------

/// Sets a bar; the player's bars shrink to the left, the opponent's to the right.
static void fill(Image* bar, double now, double max, double width, double height, bool toRight)
{
    // With 50 of 200 HP and a width of 251, 62.75 is shown. For the opponent the cut starts at
    // 188.25, and the negative pivot shifts the picture by the same amount, so its right end stays
    // in place. A maximum of 0 gives an empty bar instead of a division by zero.
    double shown = max > 0 ? std::clamp(now / max, 0.0, 1.0) * width : 0;
    double left = toRight ? width - shown : 0;
    bar->show({left, 0, shown, height});
    if (toRight) bar->setPivotX(-left);
}

void PvpPanel::changeHpMp()
{
    if (!isShown()) return;
    for (const ArenaRoleObj& role : arenaRoleList) {
        // Only leaders have bars here; the values of the others wait in their records until
        // changePos() brings them forward.
        if (role.Position != TeamPlace::Leader) continue;
        bool isOwn = _battle.isOwnSide(role.Camps);
        fill(isOwn ? _battle._roleHpImg : _battle._playerHpImg, role.NowHp, role.MaxHp, kHpWidth, kHpHeight, !isOwn);
        fill(isOwn ? _battle._roleMpImg : _battle._playerMpImg, role.NowMp, role.MaxMp, kMpWidth, kMpHeight, !isOwn);
    }
}

void PvpPanel::changeRoleInfo()
{
    int fallen[2] = {}; ///< the player's side, the other side
    for (const ArenaRoleObj& role : arenaRoleList) {
        bool isOwn = _battle.isOwnSide(role.Camps);
        fallen[!isOwn] += role.IsDead;
        if (role.Position == TeamPlace::Leader) {
            (isOwn ? _battle._roleHead : _battle._playerHead)
                ->setTexture(commonPicture(fmt::format("bigHead{}", role.RoleId)));
            (isOwn ? _battle._roleLv : _battle._playerLv)->setText(std::to_string(role.Lv));
        } else if (role.Position == TeamPlace::Second || role.Position == TeamPlace::Third) {
            int place = role.Position - 1;
            Image* head = isOwn ? _battle.frendHead(place) : _battle.playerFrendHead(place);
            head->setTexture(_battle.selectResByName(fmt::format("smallHead{}", role.RoleId)));
            head->setVisible(true);
            // The marks of the two sides mirror each other: places 1 and 2 use marks 1 and 2 for
            // the player, but 4 and 3 for the opponent.
            if (role.IsDead) _battle.ximg(isOwn ? place : 5 - place)->setVisible(true);
        }
    }
    // Each side's score is the number of fallen on the other side: with one own fighter and two
    // opponents dead it reads 2:1.
    _battle._score->setText(fmt::format("{}:{}", fallen[1], fallen[0]));
    changeHpMp();
}

// The combo points ---------------------------------------------------------------------------------------------

void PvpPanel::initArenaSpBg()
{
    Image* frame = _battle._pvpPowerImg;
    if (Common::maxBatter >= 2) {
        frame->setTexture(_battle.selectResByName(fmt::format("pvpPowerImg{}", Common::maxBatter)));
        frame->refit();
    }
    for (int point = 0; point < Common::maxBatter; ++point)
        hud::addPoint(_battle._roleBox, point, {frame->x(), frame->y() + 5});
    for (int point = 0; point < Common::nowBatter; ++point) hud::lightPoint(_battle._roleBox, point);
}

void PvpPanel::changeSp()
{
    if (!isShown()) return;
    // Full points are taken off first, so the bar shows progress towards the next one. With 250
    // collected, 2 points and 100 per point, 50 of 100 remain and the bar is 29 wide.
    double part = ratio(Common::batterSp - Common::nowBatter * Common::NowMaxSp, Common::NowMaxSp);
    _battle._pvpPower->show({0, 0, std::clamp(part, 0.0, 1.0) * kSpWidth, kSpHeight});
    for (int point = 0; point < Common::nowBatter; ++point) hud::fillPoint(_battle._roleBox, point);
}

void PvpPanel::useSp()
{
    if (!isShown()) return;
    changeSp();
    // Points count from 0, so this index is the first one beyond those still held. nowBatter must
    // therefore be lowered before the call: after going from 3 to 2, the third point is spent.
    hud::spendPoint(_battle._roleBox, Common::nowBatter);
}

} // namespace battle
