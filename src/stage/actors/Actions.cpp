// What an actor does next: which changes of action are allowed, which become another one, and the frames of the new
// one.

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kit/GuideRows.h"
#include "stage/actors/ActionLinks.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/Hero.h"
#include "stage/actors/HeroClip.h"
#include "stage/actors/SkillClip.h"

using namespace ActionType;

namespace
{

struct RoleAction {
    int roleId, action;
};
template <size_t N> bool has(const RoleAction (&list)[N], int roleId, int action)
{
    for (const auto& entry : list)
        if (entry.roleId == roleId && entry.action == action) return true;
    return false;
}

/// Skills that can only be used on the ground, whatever their rows say, and skills that can't interrupt themselves.
constexpr RoleAction kGrounded[] = {{1, 16}, {1, 20}, {2, 9}, {3, 15}, {3, 18}, {4, 24}};
constexpr RoleAction kOnce[] = {{1, 25}, {4, 12}, {4, 24}};

// Covers 3 to 7 and 12 to 14. Numbers 8 to 11 lie between them but are left out, so isAllowUse
// checks their skill row.
bool isBasicHit(int action) { return (action >= 3 && action <= 7) || (action >= 12 && action <= 14); }

// The ban on repeating comes first and holds for every class. The assassin, basic hits and actions
// without a skill row then pass without the tests for the ground.
bool isAllowUse(const HeroClip& actor, int action)
{
    if (actor._actionType == action && has(kOnce, actor._roleId, action)) return false;
    Value skill = actor.skillRow(action);
    if (actor._roleId == HeroClass::Assassin || isBasicHit(action) || !skill.isRecord()) return true;
    if (skill["IsEarth"].toInt() == 1 && actor._isAir && action != ActionType::Jump) return false;
    // y grows downwards, so a y of at least groundY() means that the actor stands on the ground.
    return actor.y() >= actor.groundY() || !has(kGrounded, actor._roleId, action);
}

/// Whether the action has to wait. The player's warrior begins a follow-up only after the last hit of his present
/// skill.
bool readyBackAction(HeroClip& actor, int action)
{
    bool taught = Common::newGuideSortId == NewGuideSort::Battle_1 ||
                  Common::newGuideSortId == NewGuideSort::Battle_2 || isLesson("attack") || isLesson("skills");
    if (actor._roleId != HeroClass::Warrior || !actor.isOwn() || taught || actor._actionType >= Win) return false;

    const ActionLinks& links = actionLinks(HeroClass::Warrior, actor._actionType);
    // An action that doesn't follow from the present one empties the queue and may begin at once.
    if (links.buttonNum <= 1 || std::ranges::find(links.followers, action) == links.followers.end()) {
        actor._isHaveReadyOrder = false;
        actor._backArr.clear();
        return false;
    }
    // Looks for a blow or skill from the present frame up to the last but one. With 6 rows and
    // frame 2 it checks rows 2, 3 and 4; if one of them strikes, the new action waits.
    for (int i = actor.currentFrame(); actor._actionList && i + 1 < int(actor._actionList->size()); ++i) {
        const ActionRow& row = (*actor._actionList)[i];
        if (!row.isAtk && !row.isSkill) continue;
        // Pressing again while the follow-up is queued adds nothing, but still returns true, so
        // that the present skill isn't interrupted.
        bool queued = std::ranges::find(actor._backArr, action) != actor._backArr.end();
        if (!queued && action != actor._actionType) {
            actor._backArr.push_back(action);
            actor._isHaveReadyOrder = true;
        }
        return true;
    }
    return false;
}

/// Ordinary monsters get super armour when they get up; in the first two chapters only bosses and those of special
/// fights.
void armourOnGettingUp(HeroClip& actor, int action)
{
    if (actor._actionType != Down || action == Down || action == Stand) return;
    if (actor._armySortId == 0 || actor.isBigBoss()) return;
    bool early = Common::chapterOrder == 1 || Common::chapterOrder == 2;
    bool special = Common::fight->hasNoAmbush || Common::series == Series::Elite;
    if (early && !actor._isBoss && !special) return;
    // Armour that is still running isn't renewed, and an actor without HP gets none.
    if (!actor._notBreakTimer->running() && actor.nowHp() > 0) actor.changeNotBreak(5000);
}

/// Puts the actor on the ground when a flying kick or a dive ends.
void land(HeroClip& actor)
{
    actor._isJumping = false;
    actor._jumpTimeNum = 0;
    actor._jumping = 0;
    // An actor thrown up by a hit keeps its height here.
    if (!actor._isFloating) actor.setY(actor.groundY());
}

/// Returns the action to play: some classes and states replace the one that was asked for. Whoever breaks off a flying
/// kick or a dive stands on the ground first.
int substitute(HeroClip& actor, int action)
{
    // The rules run in order, and later ones see the result of earlier ones: a hovering assassin
    // told to go Down gets Wait, and then Wait2 if he was hidden before. `now` stays the action
    // being left.
    int role = actor._roleId, now = actor._actionType;
    if (role == HeroClass::Warrior && now == Attack_33 && action != Attack_33) {
        action = Attack_36;
        land(actor);
    }
    if (role == HeroClass::Alchemist && now == Attack_22) {
        action = Attack_23;
        land(actor);
    }
    if (action == Down && actor._distaneY != 0) action = Wait;
    // The flag is read and cleared together, so one hit of the kick leads to Attack_34 once.
    // Without a hit the requested action stays.
    if (role == HeroClass::Assassin && now == Attack_33 && std::exchange(actor._isAirKick, false)) action = Attack_34;
    if (action == Wait2 && actor._userId > 0 && !actor._isLeader) action = Wait;
    if (action == Wait && role == HeroClass::Assassin && actor._oldWaitActionType == Wait2) action = Wait2;
    return action;
}

/// What begins with the action: the assassin hides, the alchemist channels, and a blow may give MP.
void takePose(HeroClip& actor, int action)
{
    int role = actor._roleId;
    if (isBasicHit(action)) actor._isAddMp = true;
    if (role == HeroClass::Alchemist && (action == Attack_31 || action == Attack_11)) {
        // From now on changeAction returns early until this flag is cleared. The present call has
        // already passed that test, so the channelling itself still begins.
        actor._isNeedChange = true;
        if (actor.isOwn() && actor._isLeader) BattleFun::hideButton(false);
    }
    if (role == HeroClass::Assassin && action == Wait2) {
        // The player still sees his own assassin at half strength, while others vanish completely.
        actor.setAlpha(actor.isOwn() ? 0.5 : 0);
    } else if (role == HeroClass::Assassin && action != Run && action != ActionType::Jump && action != Attack_24) {
        actor.setAlpha(1);
        actor._oldWaitActionType = Wait;
    }
    if (action == Wait || action == Wait2) actor._oldWaitActionType = action;
}

/// Turns the leader to the stick's direction, or round if a skill is pressed again. Some actions also fix the camera.
void turnLeader(HeroClip& leader, Battle& battle, const ActionRow& first)
{
    // A heading of 0 keeps the present facing. The stick is ignored if the first row has
    // isAllowScaleX.
    int side = Common::mainUIWin && !first.isAllowScaleX ? Common::mainUIWin->jobs->input.heading() : 0;
    if (side) leader._scaleX = side;
    // changeAction sets the count to 0 when another action begins, so this turns him only when the
    // same one starts again.
    if (first.isAutoScaleX && leader._skillMaxNum > 0) leader._scaleX = -leader._scaleX;
    battle._lockMapX = 0;
    // The offset puts him near the edge behind his back. With his centre at 400 and facing right
    // it is 100 - 400 = -300.
    if (first.isCameraMove)
        battle._lockMapX = (leader._scaleX > 0 ? 100 : Common::screenWidth - 150) - leader._centerX();
}

// The bonus lasts as long as the skill: other actions set it back to 0. The player's own mage
// keeps it in Wait2.
void defenceOfSkill(HeroClip& actor, int action)
{
    if (isAttack(action) && actor._userId > 0) {
        Value skill = actor.skillRow(action);
        actor._defPer = skill["DefPer"].toReal();
        actor._mDefPer = skill["MDefPer"].toReal();
    } else if (!(actor._roleId == HeroClass::Mage && action == Wait2 && actor.isOwn())) {
        actor._defPer = actor._mDefPer = 0;
    }
}

} // namespace

// Starts an action, or leaves the present one if a rule forbids the change. The tests come first,
// then the replacement and the pose, then the bookkeeping for the old action, and last the new
// frames. Everything after substitute() must use its result, not the action that was asked for.
void HeroClip::changeAction(int action, int startFrame)
{
    // readyBackAction may queue the action, so it has a lasting effect even though nothing changes
    // now.
    if (readyBackAction(*this, action) || !isAllowUse(*this, action)) return;
    clearRepeat();
    if (_skillEffect) _skillEffect->setVisible(false);
    if ((_isDead && _actionType == Down) || _roleSpeed == 0) return;
    Battle* battle = Common::battleWin.get();
    // Leaving Attack_34 ends the warrior's pull and releases the enemies it holds. This must
    // happen while _actionType is still the old action.
    if (battle && _roleId == HeroClass::Warrior && _actionType == Attack_34) battle->jobs->hits.reSetPos(_camps);
    if (_isNeedChange) return;

    armourOnGettingUp(*this, action);
    action = substitute(*this, action);
    takePose(*this, action);
    // Read after takePose, which resets _oldWaitActionType for most actions of the assassin but
    // keeps it for Run. The buttons of Wait2 thus remain while he runs.
    bool leavesWait2 = (_roleId == HeroClass::Archer || _roleId == HeroClass::Assassin) &&
                       _oldWaitActionType == Wait2 && action == Run;

    if (!isAttack(action)) _isGoNextAction = false; // only an attack continues the chain
    int old = std::exchange(_actionType, action);
    bool walks = action == Run || action == Order::RunLeft;
    if (action != old || action == Run) {
        _nowActionAllFrame = _skillMaxNum = 0;
        // The cooldown belongs to the action that has just ended, hence `old`. Starting the same
        // action again doesn't begin it.
        if (std::exchange(_isCast, false)) recharge(old);
        if (battle && _isLeader) battle->jobs->combo.offerCombo(*this, action);
        // Run equals Order::RunRight, so storing it would turn an actor who runs left (-2) to the
        // right. Walking therefore leaves the order alone.
        if (!walks && (isOwn() || action != ActionType::Jump)) _order = action;
    }

    if (!buildFrames(action, startFrame)) return;
    defenceOfSkill(*this, action);
    bool ownLeader = isOwn() && _isLeader && battle;
    // Set for every action of the player's leader, even Wait; recharge() later passes over those
    // without a CoolTime.
    _isCast = ownLeader;
    if (ownLeader && !(old == Run && action == Wait) && !(old == Wait && action == Run))
        BattleFun::changeButton(_roleId, leavesWait2 ? +Wait2 : action);
    // The loop goes over a copy, so clips may leave _skillArr during clearMovie; the copied
    // references keep them alive.
    for (const auto& clip : std::vector(_skillArr))
        if (clip->_isSync) clip->clearMovie(true); // it ends with its action
    if (ownLeader && action > Run && action != Down && action != ActionType::Jump && action != Wait2)
        battle->jobs->control.skillNote(action);
}

// Fetches the rows and pictures of the action and starts them. Returns false if there is no
// picture to show, and changeAction then stops there.
bool HeroClip::buildFrames(int action, int startFrame)
{
    stop();
    const ActionRows& rows = actionRows(actionName(action));
    Texture* atlas = rows.empty() ? nullptr : actorAtlas(_resName, action);
    Battle* battle = Common::battleWin.get();
    // The pointer stays valid because actionRows keeps its lists until the program ends.
    _actionList = &rows;
    if (battle) _backAction = backActionOf(_roleId, action);
    if (!rows.empty()) {
        _isNotBreak = rows[0].isNotBreak;
        // During a jump each action counts as one in the air, whatever its row says.
        _isAir = rows[0].isAir || _isJumping;
        if (battle && battle->_myHero == this) turnLeader(*this, *battle, rows[0]);
    }
    // These actions advance through addGoNextEvent() and lead on to another action; the others run
    // by play().
    bool stepped = isAttack(action) || action == Down || action == ActionType::Jump;
    if (!atlas) { // the old frames stay, and the action still comes to its end
        stepped ? addGoNextEvent() : play();
        return false;
    }

    if (action == Wait && battle && battle->_myHero == this) _target = nullptr;
    if (action == Wait && y() > groundY()) _isAir = true;
    // Keeps the index inside the list: 5 with 4 rows becomes 3. The rows can't be empty here,
    // since there is an atlas.
    startFrame = std::min(startFrame, int(rows.size()) - 1);
    takeFrames(*atlas, action == Wait || action == Run || action == Win, rows[startFrame]);

    // isAttack() ends below 50, so these would otherwise reach the last branch. Here the loop
    // setting is left as it was.
    if (action >= 51 && action <= 59) {
        play();
    } else if (stepped) {
        setLoop(false);
        if (action == ActionType::Jump) setCurrentFrame(startFrame);
        addGoNextEvent();
    } else {
        setLoop(action != Win);
        play();
    }
    return true;
}

// Changes the action without the tests, replacements, cooldown and buttons of changeAction, and
// gives every frame its time from the rows. Without rows or an atlas the old frames go on.
void HeroClip::changeAction2(int action)
{
    int old = std::exchange(_actionType, action);
    if (action != old || action == Run) {
        _nowActionAllFrame = 0;
        if (action != Run && action != Order::RunLeft) _order = action;
    }
    const ActionRows& rows = actionRows(actionName(action));
    Texture* atlas = actorAtlas(_resName, action);
    if (rows.empty() || !atlas) return;
    stop();
    _actionList = &rows;
    takeFrames(*atlas, true, rows[0]);
    play();
}

// _actionList must already point to the new rows. `first` is the row to be shown first, which
// gives the size and the foot point.
void HeroClip::takeFrames(const Texture& atlas, bool timed, const ActionRow& first)
{
    std::vector<double> times;
    // Rows hold milliseconds and setFrames takes seconds: 120 becomes 0.12.
    if (timed)
        for (const ActionRow& row : *_actionList) times.push_back(row.time / 1000.0);
    setFrames(cutFrames(&atlas, *_actionList), std::move(times));
    Point before = foot();
    setWidth(first.w);
    setHeight(first.h);
    anchor(before, first.px, first.py);
}

// Call it after a change of size, with the foot as it was before. It moves the actor by the
// difference: if the foot was at 300 and is now at 310, x drops by 10. Inside a Hero the wrapper
// moves, so that its signs come along.
void HeroClip::anchor(Point before, int px, int py)
{
    _px = px;
    _py = py;
    _oldWidth = _width;
    _oldHeight = _height;
    auto* wrapper = dynamic_cast<Hero*>(parent());
    Node& moved = wrapper ? *wrapper : static_cast<Node&>(*this);
    moved.move(moved.x() + before.x - foot().x, moved.y() + before.y - foot().y);
    if (wrapper) wrapper->placeSigns();
}

void HeroClip::showSize(const ActionRow& row)
{
    Point before = foot();
    if (_width != row.w) setWidth(row.w);
    if (_height != row.h) setHeight(row.h);
    // Most frames end here when the size stays the same, which saves moving the actor.
    if (_width == _oldWidth && _height == _oldHeight) return;
    anchor(before, row.px, row.py);
}

void HeroClip::playFrame(int frame)
{
    // Both limits are needed: if an atlas was missing, _actionList already holds the new rows
    // while the old frames are still in place.
    if (!_actionList || frame >= int(_actionList->size()) || frame >= numFrames()) return;
    setCurrentFrame(frame);
    showSize((*_actionList)[frame]);
    if (y() > groundY()) setY(groundY());
}

void HeroClip::changeDir()
{
    Point before = foot();
    // Setting the same width again makes a new _scaleX visible. Mirroring can shift the foot,
    // which anchor() then puts back.
    setWidth(_width);
    anchor(before, _px, _py);
}

void HeroClip::face(int side)
{
    if (_scaleX == side) return;
    _scaleX = side;
    changeDir();
}

void HeroClip::run(int side)
{
    // changeAction restarts Run each time, so without this test a held direction would keep
    // showing the first frame.
    if (_actionType == Run && _scaleX == side) return;
    face(side);
    changeAction(Run);
}

// Reads the order, not the facing: an actor that looks left but has no order to run gives 0.
int HeroClip::heading() const { return _order == Order::RunRight ? 1 : _order == Order::RunLeft ? -1 : 0; }

void HeroClip::jump()
{
    if ((_isLeader && _autoMoveX != 0) || _isAir) return;
    // Jumps begin from standing or running. Of those in Wait2 only the archer may jump.
    if (_actionType != Wait && _actionType != Run && !(_roleId == HeroClass::Archer && _actionType == Wait2)) return;
    _jumping = JumpNum;
    _jumpTimeNum = 0;
    // Must be set before changeAction, because buildFrames derives _isAir from it.
    _isJumping = true;
    changeAction(ActionType::Jump);
}

void HeroClip::moveTo(int x)
{
    if (_actionType == Wait || _actionType == Wait2) moveToByAuto(x);
}

void HeroClip::moveToByAuto(int x)
{
    _autoMoveX = x;
    // If he is already there, the order stays as it is.
    if (_centerX() != x) _order = _centerX() > x ? Order::RunLeft : Order::RunRight;
}

bool HeroClip::isNotSkillAction(int action) const
{
    // On the ground the chain of blows starts at 3, during a jump at 12; its end depends on the
    // class.
    return action >= (_isJumping ? 12 : 3) && action <= BattleFun::autoGoOnHitNum(_roleId, _isJumping);
}

void HeroClip::goNextAction()
{
    // Only records the wish for another blow; changeAction drops it as soon as something other
    // than an attack begins.
    if (isNotSkillAction(_actionType)) _isGoNextAction = true;
}

/// Starts the cooldown of a skill. There is none in tutorials and on the way to the next wave.
void HeroClip::recharge(int action)
{
    double ms = skillRow(action)["CoolTime"].toReal();
    const Battle* battle = Common::battleWin.get();
    // Stores the end, not the length: 8000 ms begun at 20000 gives 28000.
    if (ms > 0 && battle && !battle->isTutorial() && battle->_phase == battle::Phase::Fights)
        _recharges[action] = Clock::now() + ms;
}

double HeroClip::rechargeLeft(int action) const
{
    auto end = _recharges.find(action);
    // With an end of 28000, 5000 are left at 23000. Entries that have run out stay in the map and
    // count as 0.
    return end == _recharges.end() ? 0 : std::max(end->second - Clock::now(), 0.0);
}
