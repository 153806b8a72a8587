#pragma once

#include "platform/time/Timer.h"

#include <map>

class HeroClip;

/// Runs what skills do for a while after they were cast, all on one ticker.
class TimerUtil
{
public:
    using Actors = std::vector<Weak<HeroClip>>;
    /// `isEffOver` is true on the last call. Actors that have left the scene are none.
    using Callback = std::function<void(HeroClip* actor, int actionType, const Actors& atks, bool isEffOver)>;

    static TimerUtil& instance();

    TimerUtil& initDeply(Ms tick);
    TimerUtil& initRepeat(int ticks = 0); ///< stops after so many; 0: never
    void start();
    void destroy(); ///< it never ticks again
    /// Drops all effects without a last call: the fight that they belong to has gone.
    void clear() { _effects.clear(); }

    /// Calls at once and then every `callPer` ticks, for `duration` ticks. The same actor's same action runs once at a
    /// time.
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
