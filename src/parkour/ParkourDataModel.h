#pragma once

#include "platform/time/Timer.h"

#include <set>

/// What the hero's state is made of.
enum ParkourHeroStatus : unsigned {
    HERO_RUN = 1,
    HERO_OBSTRUCT = 2, ///< he touches a wall
    HERO_MAGNET = 4,
    HERO_INVINCIBLE = 8,
};

/// The rules and the course of one run; knows no display. Tells each change by an event.
class ParkourDataModel : public Dispatcher
{
public:
    using Name = const char*;
    static constexpr Name INIT_PARKOUR_DATA = "initParkourData";
    static constexpr Name MISSILE_APPEAR = "missileAppear"; ///< its row
    static constexpr Name THE_MONEY_CHANGED = "theMoneyChanged";
    static constexpr Name THE_COUNT_DOWN_CHANGED = "theCountDownChanged"; ///< seconds left
    static constexpr Name THE_GAME_OVER = "theGameOver";
    static constexpr Name THE_HERO_HP_CHANGED = "theHeroHpChanged";  ///< what he has left
    static constexpr Name THE_HERO_SUCK_MONEY = "theHeroSuckMoney";  ///< whether the magnet works
    static constexpr Name THE_HERO_INVINCIBLE = "theHeroInvincible"; ///< whether the shield does
    static constexpr Name THE_GOODS_CHANGED = "theGoodsChanged";
    enum Goods { Magnet = 404, Shield = 405 };

    static int coinValue(int lv, int elapsedSeconds);
    static int speedAfter(int elapsedSeconds); ///< of the map, in pixels for each 1/60 s

    /// False when the record names no hero who leads.
    bool takeRecord(const Value& record);
    static Value layout(int type, int harm); ///< its rows; type 0 holds the missiles
    /// The rows of one layout, drawn by chance.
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
        Goods goods;
        const char* event;
        int left = 0; ///< ticks
    };
    void start(Effect& effect);
    void end(const Effect& effect);
    void tick();
    void second();
    void launch();

    Effect _magnet{HERO_MAGNET, Magnet, THE_HERO_SUCK_MONEY}, _invincible{HERO_INVINCIBLE, Shield, THE_HERO_INVINCIBLE};
    Delayed _run;
    Value _missiles;
    std::set<int> _working; ///< the items whose effect runs
    int _asksForGoods = 0;
    int _ticks = 0, _countDownSecond = 0, _speed = 0, _eatMoney = 0, _layouts = 0;
};
