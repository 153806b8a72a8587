/*
 * Keeps a fighter's clip in step with the stored hero and the battle, and lets the clip be used
 * again through a pool. The setters for life and mana write the clip's own value, then the
 * player's stored hero, then pass it on in arena fights and duels. changeHero() takes a clip into
 * use with new frames, and recycle() undoes that: it detaches the clip, stops its timers, wipes
 * its state and hands it to HeroClipCache.
 */
#include "stage/actors/HeroClip.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/Team.h"
#include "platform/display/Painter.h"
#include "platform/time/FrameClock.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClipCache.h"
#include "stage/actors/SkillCache.h"

HeroClip::HeroClip(std::vector<Ref<Texture>> textures, double fps)
    : ClipMini(std::move(textures), fps), _timer(make<Timer>(1s)), _notBreakTimer(make<Timer>(2s)),
      _changeBreakTimer(make<Timer>(1s, 7)), _weekTimer(make<Timer>(10ms, _maxTime / 10)),
      _bossDizTimer(make<Timer>(10ms, 100))
{
    hookTimers();
}

bool HeroClip::isOwn() const { return _userId == Common::userId; }
RoleObj* HeroClip::storedHero() const { return isOwn() ? heroOf(_roleId) : nullptr; }

static Battle* relayBattle()
{
    // Null outside arena fights and duels, so the setters need only one test before passing a
    // value on.
    Battle* battle = Common::battleWin.get();
    return battle && (Common::fight->isArena || Common::fight->isDuel) ? battle : nullptr;
}

void HeroClip::setNowHp(int hp)
{
    _nowHp = hp;
    if (_isDead) hp = 0; // the answer to his potion came too late
    if (RoleObj* stored = storedHero()) {
        stored->setNowHp(hp);
        Battle* battle = Common::battleWin.get();
        // A quarter of the maximum is enough: 250 of 1000 uses a potion, 251 doesn't. At 0 none is
        // used, as hp > 0 fails.
        if (battle && hp > 0 && Common::isAutoUseHp && _isLeader && stored->NowHp() <= stored->AllMaxHp() * 0.25) {
            battle->useHpItem();
            battle->jobs->potions.changeArrow();
        }
    }
    if (Battle* battle = relayBattle()) battle->jobs->pvp.setHp(_roleId, _userId, hp);
}

void HeroClip::setNowMp(double mp)
{
    _nowMp = mp;
    if (RoleObj* stored = storedHero()) stored->setNowMp(mp);
    if (Battle* battle = relayBattle()) battle->jobs->pvp.setMp(_roleId, _userId, int(mp));
}

void HeroClip::setScaleX(double scale)
{
    // The facing is applied on top of the given scale, so setScaleX(1) with _scaleX -1 mirrors the
    // clip. After changing _scaleX, call this again to make it visible and to update _hitDir.
    ClipMini::setScaleX(scale * _scaleX);
    _hitDir = _scaleX;
}

void HeroClip::setWidth(double width)
{
    _width = int(width);
    ClipMini::setWidth(width);
}

void HeroClip::setHeight(double height)
{
    _height = int(height);
    ClipMini::setHeight(height);
}

double HeroClip::groundY() const { return Common::BaseMapY - _py; }

std::string HeroClip::actionName(int action) const { return std::to_string(_roleId) + '_' + std::to_string(action); }

std::vector<Ref<Texture>> HeroClip::getDefineEff(const std::string& name) const
{
    Texture* atlas = skillAtlas("role_" + std::to_string(_roleId));
    return atlas ? cutFrames(atlas, effectRows(name)) : std::vector<Ref<Texture>>();
}

void HeroClip::clearAllSkill()
{
    if (_skillEffect) _skillEffect->reset();
    // The list is emptied before its clips are cleared, so the loop isn't disturbed if clearing
    // one touches _skillArr.
    for (const auto& clip : std::exchange(_skillArr, {})) clip->clearMovie(true);
}

HeroClip* HeroClip::changeHero(std::vector<Ref<Texture>> textures, double fps)
{
    // Marks the clip as in use. Without this, the next recycle() would take it for one already
    // pooled and return at once.
    _pooled = false;
    replaceTextures(std::move(textures), fps);
    refit();
    setWidth(texture()->width());
    setHeight(texture()->height());
    return this;
}

void HeroClip::recycle()
{
    // The exchange sets the mark in the same step as the test, so a second or nested call can't
    // put the clip into the cache twice.
    if (disposed() || std::exchange(_pooled, true)) return;
    // Removal from the parent and the clock may drop the last other references. This one keeps the
    // clip alive until the cache has it.
    Ref<HeroClip> keep(this);
    removeLister();
    removeFromParent();
    gameClock().remove(this);
    for (Timer* timer :
         {_timer.get(), _notBreakTimer.get(), _changeBreakTimer.get(), _weekTimer.get(), _bossDizTimer.get()})
        timer->reset();
    stop();

    _isNeedChange = false;
    clearAllSkill();
    if (_skillEffect) _skillEffect->removeFromParent(true);
    if (Common::battleWin) Common::battleWin->jobs->marks.removeNotBreakEffect(_id);
    for (const auto& record : _targetObjArr) record->recycle();
    // Sets every field of the ActorState base back to its default in one assignment. Steps that
    // need the old values have to come before it.
    static_cast<ActorState&>(*this) = ActorState();

    resetForReuse();
    // The timers are hooked up as in the constructor, so a reused clip starts out like a new one.
    hookTimers();
    setName({});
    data = {};
    setPivot(0, 0);
    setRotation(0);
    move(0, 0);
    setAlpha(1);
    setVisible(true);
    setTouchable(true);
    setColor(0xFFFFFF);
    // Comes last, so the clip enters the cache only after its name, position, colour and the rest
    // are back to their defaults.
    HeroClipCache::recycle(this);
}
