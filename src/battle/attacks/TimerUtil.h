#pragma once

#include "platform/time/Timer.h"

#include <map>

class HeroClip;

/// Runs lasting effects of skills; all of them share one timer.
class TimerUtil
{
public:
    using Actors = std::vector<Weak<HeroClip>>;
    /// `isEffOver` is true in the last call. Actors that have left the scene are null.
    using Callback = std::function<void(HeroClip* actor, int actionType, const Actors& atks, bool isEffOver)>;

    static TimerUtil& instance();

    TimerUtil& initDeply(Ms tick);
    TimerUtil& initRepeat(int ticks = 0); ///< number of ticks until it stops; 0 = never
    void start();
    void destroy(); ///< stops it for good
    /// Drops all effects without a last call, because their fight has ended.
    void clear() { _effects.clear(); }

    /// Calls `callback` at once and then every `callPer` ticks, for `duration` ticks. Ignored if the same action is
    /// still running for an actor of the same class and side.
    void registerTimerTar(int duration, int callPer, HeroClip* actor, int actionType, Actors atks, Callback callback);

private:
    struct Effect {
        int duration, callPer;
        Weak<HeroClip> actor;
        int actionType;
        Actors atks;
        Callback callback;
        int count = 1;

        void call();
    };
    TimerUtil();
    void tick();

    Ref<Timer> _timer;
    std::map<std::string, std::shared_ptr<Effect>> _effects;
};
