/*
 * Calls registered effects at intervals, all driven by one shared timer. Registering makes the
 * first call at once, tick() makes the later ones, and the timer must have been started with
 * start().
 */
#include "battle/attacks/TimerUtil.h"

#include "stage/actors/HeroClip.h"

#include <fmt/format.h>

TimerUtil& TimerUtil::instance()
{
    static TimerUtil ticker;
    return ticker;
}

TimerUtil::TimerUtil() : _timer(make<Timer>(100ms))
{
    listen(_timer.get(), "timer", _timer, [this] { tick(); });
}

TimerUtil& TimerUtil::initDeply(Ms tick)
{
    _timer->reset();
    _timer->setPeriod(tick);
    return *this;
}

TimerUtil& TimerUtil::initRepeat(int ticks)
{
    _timer->reset();
    _timer->setRepeatCount(std::max(ticks, 0));
    return *this;
}

void TimerUtil::start()
{
    _timer->reset();
    _timer->start();
}

void TimerUtil::destroy() { _timer->dispose(); }

void TimerUtil::registerTimerTar(int duration, int callPer, HeroClip* actor, int actionType, Actors atks,
                                 Callback callback)
{
    std::string key = fmt::format("{}-{}-{}", actor->_roleId, actor->_camps, actionType);
    // An effect with the same class, camp and action that is still running is kept, and the new
    // one is dropped.
    if (_effects.contains(key)) return;
    auto effect =
        std::make_shared<Effect>(Effect{duration, callPer, actor, actionType, std::move(atks), std::move(callback)});
    _effects[key] = effect;
    effect->call();
}

void TimerUtil::Effect::call()
{
    // A duration of 8 with callPer 1 gives nine calls, for counts 0 to 8, and the ninth is marked
    // as the last.
    if (callback) callback(actor.get(), actionType, atks, count == duration);
}

void TimerUtil::tick()
{
    // Iterates over a copy, since callbacks may register effects.
    for (const auto& [key, effect] : std::map(_effects)) {
        if (!_effects.contains(key)) continue;
        if (effect->count >= effect->duration) {
            _effects.erase(key);
            continue;
        }
        ++effect->count;
        if (effect->callPer > 0 && effect->count % effect->callPer == 0) effect->call();
    }
}
