#pragma once

#include "data/GoodsSort.h"
#include "platform/time/Timer.h"

#include <set>

/// The flags of the hero's state.
enum ParkourHeroStatus : unsigned {
    HERO_RUN = 1,
    HERO_OBSTRUCT = 2, ///< he touches a wall
    HERO_MAGNET = 4,
    HERO_INVINCIBLE = 8,
};

/// The rules and the state of one run, without any display. Dispatches an event for each change.
class ParkourDataModel : public Dispatcher
{
public:
    using Name = const char*;
    static constexpr Name INIT_PARKOUR_DATA = "initParkourData";
    static constexpr Name MISSILE_APPEAR = "missileAppear"; ///< data: the missile's row
    static constexpr Name THE_MONEY_CHANGED = "theMoneyChanged";
    static constexpr Name THE_COUNT_DOWN_CHANGED = "theCountDownChanged"; ///< data: seconds left
    static constexpr Name THE_GAME_OVER = "theGameOver";
    static constexpr Name THE_HERO_HP_CHANGED = "theHeroHpChanged";  ///< data: the HP that are left
    static constexpr Name THE_HERO_SUCK_MONEY = "theHeroSuckMoney";  ///< data: whether the magnet works
    static constexpr Name THE_HERO_INVINCIBLE = "theHeroInvincible"; ///< data: whether the shield works
    static constexpr Name THE_GOODS_CHANGED = "theGoodsChanged";

    static int coinValue(int lv, int elapsedSeconds);
    static int speedAfter(int elapsedSeconds); ///< of the map, in px for each 1/60 s

    /// False if the record has no leader.
    bool takeRecord(const Value& record);
    static Value layout(int type, int harm); ///< the rows of a layout; type 0 is for the missiles
    /// The rows of a random layout.
    Value requestNextRound() const;
    void requestStarting();
    void requestAddMoney();
    void requestSubHeroHP(int hp);
    void requestGameOver();
    void requestUseGoods(int goodsId);
    void goodsUsed(const Value& answer);

    bool is(ParkourHeroStatus status) const { return heroStatus & status; }
    int eatMoney() const { return _eatMoney; }
    int speed() const { return _speed; }

    unsigned heroStatus = 0;
    Value initParkourData, myHeroData;

private:
    struct Effect {
        ParkourHeroStatus bit;
        int goods; ///< a GoodsId
        const char* event;
        int left = 0; ///< ticks
    };
    void start(Effect& effect);
    void end(const Effect& effect);
    void tick();
    void second();
    void launch();

    Effect _magnet{HERO_MAGNET, GoodsId::Magnet, THE_HERO_SUCK_MONEY},
        _invincible{HERO_INVINCIBLE, GoodsId::Shield, THE_HERO_INVINCIBLE};
    Delayed _run;
    Value _missiles;
    std::set<int> _working;                ///< the items that are working now
    int _asksForGoods = 0, _asksUntil = 0; ///< the requested item, and the tick from which another may be requested
    int _ticks = 0, _countDownSecond = 0, _speed = 0, _eatMoney = 0, _layouts = 0;
};
