/*
 * Cuts a projectile's frames from the skill atlas, animates them and keeps what its hits do. The
 * constructor copies the hit values of the first attack row into _skillObj, then calls run(),
 * which ties the clip to its shooter. reset() clears the state of one flight, after which run()
 * can start the next. skillObjAction() hands the queued victims to react() with the current hit
 * direction.
 */
#include "stage/actors/ArrowClip.h"

#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/actors/HitReaction.h"

ArrowClip::ArrowClip(const std::string& resName, std::string effectName, HeroClip* shooter)
    : MyClip(nullptr), _effectName(std::move(effectName)), _frameTimer(make<Timer>(30ms))
{
    const ActionRows& rows = effectRows(_effectName);
    movieArr = cutFrames(skillAtlas(resName), rows);
    // at() throws if no frame was cut, so the constructor ends here instead of building a clip
    // without a picture.
    setTexture(movieArr.at(0));
    _width = rows[0].w;
    _px = rows[0].w >> 1;
    _py = rows[0].h >> 1;
    for (const ActionRow& row : rows) {
        if (!row.isAtk) continue;
        _skillObj.HitStand = row.hitStand;
        _skillObj.HitFloat = row.hitFloat;
        _skillObj.HitBack = row.hitBack;
        _skillObj.DizzyRate = row.dizzyRate;
        _skillObj.DizzyTime = row.dizzyTime;
        break;
    }
    listen(_frameTimer.get(), "timer", this, &ArrowClip::nextFrame);
    run(shooter);
}

void ArrowClip::run(HeroClip* shooter)
{
    _heroMovie = shooter;
    _hitKey = _effectName + std::to_string(shooter->_id);
    _target = nullptr;
    // With a single frame there is nothing to step through, so the timer stays off.
    if (numFrames() < 2) return;
    setCurrentFrame(0);
    _frameTimer->start();
}

void ArrowClip::reset()
{
    _frameTimer->reset();
    _target = nullptr;
    _isAimed = _isReadyHit = false;
    setRotation(0);
    _hitArmyObj.clear();
}

void ArrowClip::setScaleX(double scale)
{
    // The facing is multiplied in: scale 1 with _scaleX -1 gives -1. So _scaleX has to be set
    // before this call, and _hitDir follows it.
    MyClip::setScaleX(scale * _scaleX);
    _hitDir = _scaleX;
}

void ArrowClip::skillObjAction() { react(_atkObjArr, _skillObj, kArrow, _hitDir); }

void ArrowClip::onDispose()
{
    _frameTimer->dispose();
    MyClip::onDispose();
}
