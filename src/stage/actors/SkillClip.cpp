/*
 * Plays an effect through its table rows and strikes on the rows marked for it. step() runs on
 * each enterFrame event: it follows the target, advances the row, handles repetitions and hands a
 * new row to enterFrame(). The clip leans on its actor for the skill data and ends when he is
 * gone. Channelled skills of the Alchemist are tied more closely: the clip decides when his action
 * is over. clearMovie() ends a clip, reset() prepares it for the pool, and run() starts it again.
 */
#include "stage/actors/SkillClip.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "kit/assets/SoundAction.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/actors/HitReaction.h"
#include "stage/actors/SkillCache.h"
#include "stage/actors/Spawns.h"

using namespace ActionType;

static const EventType kEnterFrame("enterFrame");

// Clips keep a reference to their rows, so the empty table has to outlive them too.
static const ActionRows kNoRows;

SkillClip::SkillClip(const std::string& resName, std::string effectName, Texture* bound)
    : MyClip(bound), _effectName(std::move(effectName)), _isBind(bound),
      _rows(bound ? kNoRows : effectRows(_effectName))
{
    // A bound picture has no rows and no listener; its owner places it.
    if (_isBind) return;
    movieArr = cutFrames(skillAtlas(resName), _rows);
    setTexture(movieArr.at(0));
    run();
}

void SkillClip::run()
{
    _px = _rows[0].px;
    _py = _rows[0].py;
    listen(this, kEnterFrame, this, &SkillClip::step);
}

void SkillClip::reset()
{
    unlisten(this, kEnterFrame, this, &SkillClip::step);
    setVisible(false);
    if (!_isBind) setCurrentFrame(0);
    // Assigning to the base part alone clears the stepping counters and leaves the picture and the
    // other fields as they are.
    static_cast<FrameSteps&>(*this) = FrameSteps();
    // With the old size at 0, the next row entered counts as a change of size and fits the picture
    // anew.
    _oldWidth = _oldHeight = _px = _py = 0;
    setPivot(0, 0);
    setRotation(0);
    _target = nullptr;
    _isHiting = _isSync = _isAimed = false;
    _atkObjArr.clear();
}

void SkillClip::setScaleX(double scale)
{
    // A new _scaleX shows, and turns the direction of the hit, at the next call of this.
    MyClip::setScaleX(scale * _scaleX);
    _hitDir = _scaleX;
}

void SkillClip::fitPicture()
{
    refit();
    setScaleX(1);
    _width = int(texture()->width());
    _height = int(texture()->height());
}

void SkillClip::followTarget()
{
    // Centres the picture on the target and puts both feet on one line. With the target at y 300
    // and its foot at 120, a clip with its foot at 80 goes to 340; both feet are at 420.
    if (_target) move(_target->_centerX() - _width / 2.0, _target->y() - (_py - _target->_py));
}

/// Whether its actor still plays the action that made it. After that the clip no longer depends on him.
bool SkillClip::isPartOf(const HeroClip& owner, int roleId, int action) const
{
    return owner._roleId == roleId && owner._actionType == action && _actionType == action;
}

void SkillClip::step(Event& event)
{
    // The reference keeps the actor alive for the whole step, even if a hit removes him from the
    // fight.
    Ref<HeroClip> owner = _heroMovie.get();
    if (!owner || !owner->_skillInfos.isRecord() || !Common::battleWin) return clearMovie(true);
    bool beam = isPartOf(*owner, HeroClass::Alchemist, Attack_31);
    // These two effects stay attached to him in each step, even while the frames rest.
    if (beam || isPartOf(*owner, HeroClass::Alchemist, Attack_20)) setX(owner->x() + (scaleX() > 0 ? 1 : -1) * _px);
    _passTime += int(event.data.toReal() * 1000);
    if (atRest()) return;

    followTarget();
    findRepeat(_rows[_currentFrame]);
    if (!next(_rows)) return;
    _isHiting = false;
    // Ordinary effects repeat on their own. The two channelled ones may end here, and then the
    // clip is already reset and no row may be entered.
    if (!beam && !isPartOf(*owner, HeroClass::Alchemist, Attack_11))
        repeat(_preFrame);
    else if (endOfChannel(*owner))
        return;
    enterFrame(*owner);
}

/// Ends a channelled skill after its last repetition, and frees its actor. False if it goes on.
bool SkillClip::endOfChannel(HeroClip& owner)
{
    // It ends on the last frame of the repeated part, when no repetition is left or the actor has
    // died; for a dead one repeat() isn't even asked.
    if (!repeating() || _currentFrame != _repeatEndFrame || (!owner._isDead && repeat(_currentFrame))) return false;
    // The clip goes first, because that clears _isNeedChange, which would keep the actor from
    // changing to Wait.
    clearMovie(true);
    owner.changeAction(Wait);
    return true;
}

void SkillClip::enterFrame(HeroClip& owner)
{
    const ActionRow& row = _rows[_currentFrame];
    Battle& battle = *Common::battleWin.get();
    setCurrentFrame(_currentFrame);
    if (row.w != _oldWidth || row.h != _oldHeight) {
        int side = scaleX() > 0 ? 1 : -1;
        // Keeps the foot in place when the size changes. If the foot moves from 40 to 55 within
        // the picture, a clip facing right shifts by -15 and a mirrored one by 15.
        move(x() + side * (_px - row.px), y() + _py - row.py);
        _px = row.px;
        _py = row.py;
        fitPicture();
        _oldWidth = _width;
        _oldHeight = _height;
    }
    move(x() + row.moveX * _scaleX, y() + row.moveY);
    _atkEffect = row.kf;
    _atkEffectSound = row.bearSound;
    _atkEffectAngle = row.kfAngle;

    if (row.isAtk) {
        // The hit is filled in before skillAction() runs, since the victims' reaction reads
        // _skillObj.
        defineHit(_skillObj, row, owner.skillRow(_actionType));
        battle.skillAction(this, &owner);
    }
    if (!hasListener(kEnterFrame, this)) return; // the hit has ended it
    if (isPartOf(owner, HeroClass::Alchemist, Attack_11)) battle.jobs->hits.blackHoleAction(this);
    if (owner.isOwn() && owner._actionType == _actionType)
        battle.jobs->lastingSkills.begin(battle::LastingSkills::From::SkillFrame, owner, _actionType, _currentFrame,
                                         _atkObjArr);
    if (!row.hitSound.empty()) SoundAction::playSound(row.hitSound);
    if (_currentFrame + 1 == int(_rows.size()) && _repeatNum <= 0) clearMovie(true);
}

// No attacker is passed, so a stun doesn't depend on the actor's speed, and the victims don't take
// over his pause.
void SkillClip::skillObjAction() { react(_atkObjArr, _skillObj, kSkillClip, _hitDir); }

void SkillClip::clearMovie(bool toPool)
{
    // The actor's list may hold the last reference; without this one the clip could be destroyed
    // before it reaches the pool.
    Ref<SkillClip> keep(this);
    unlisten(this, kEnterFrame, this, &SkillClip::step);
    // The actor's list and his channelling state aren't touched in this case.
    if (!toPool) return removeFromParent();
    if (HeroClip* owner = _heroMovie.get()) {
        std::erase(owner->_skillArr, keep);
        bool channels =
            owner->_roleId == HeroClass::Alchemist && owner->_actionType == _actionType && owner->_isNeedChange;
        if (channels) {
            // Cleared before the change of action, which it would block.
            owner->_isNeedChange = false;
            if (!owner->isStepping()) owner->changeAction(Wait); // its own action has ended long ago
        }
    }
    SkillCache::recycleSkill(this);
}
