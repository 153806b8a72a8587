/*
 * Keeps the time, money, health and item effects of one run and reports changes as events.
 * takeRecord has to come first: it fills the hero, the number of layouts and the missile list that
 * later steps read. requestStarting then sets HERO_RUN and starts the 100 ms timer, which launches
 * missiles, runs down effects and on every tenth tick moves the countdown and the speed. Lack of
 * time, the money limit or the loss of all HP leads to requestGameOver, which stops the timer.
 */
#include "parkour/ParkourDataModel.h"

#include "data/Format.h"
#include "data/Game.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "platform/app/App.h"
#include "platform/base/Numbers.h"
#include "stage/GpuStage.h"
#include "wire/DataSendPack.h"

#include <cmath>

constexpr int kSeconds = 180, kMissile = 6;
/// A tick in ms, the others in ticks.
constexpr int kTick = 100, kSecond = 10, kEffectTicks = 10 * kSecond, kPatience = 15 * kSecond;

// The worth is cut to a whole number before the multiplication by 43.2, so the value moves in
// steps. At level 16 the first factor is 16000 / 6428.6 = 2.49. At the start, times 0.588, that is
// 1.46, cut to 1, so 43. After 175 s it is 2.49 times 1.41 = 3.51, cut to 3, so 129.
int ParkourDataModel::coinValue(int lv, int elapsed)
{
    double worth =
        (1000.0 * lv + 50.0 * lv * (lv - 16)) / 6428.6 * (0.5882352941176471 + std::floor(elapsed / 5.0) * 2 / 85);
    return int(int(worth) * 43.2);
}

// Grows in whole pixels: still 5 after 12 s (5.96), 6 after 13 s (6.04), and 19 after 180 s
// (19.4).
int ParkourDataModel::speedAfter(int elapsed) { return int(5 + elapsed * 0.08); }

// The record ---------------------------------------------------------------------------------------------------------

Value ParkourDataModel::layout(int type, int harm)
{
    Value rows = SQLite::query("SELECT m.*, b.Name, b.Pic FROM build_member m JOIN build b ON b.Id = m.BuildId "
                               "WHERE m.Type = :type ORDER BY m.TimerNum + 0, m.rowid",
                               SqlParameter::record({{"type", type}}));
    for (const Value& row : rows) row.set("Res_Harm", harm);
    return rows;
}

static const char* countOf(int goods) { return goods == GoodsId::Magnet ? "ItemMagnetNum" : "ItemAegisNum"; }

bool ParkourDataModel::takeRecord(const Value& record)
{
    for (const Value& hero : record["Infos"])
        if (hero["IsHead"].toBool() && myHeroData.isAbsent()) myHeroData = hero;
    if (!myHeroData.isRecord()) return false;
    myHeroData.set("NowHp", myHeroData["MaxHp"]);
    initParkourData = record;
    _layouts = SQLite::query("SELECT MAX(Type) AS Most FROM build_member")[0]["Most"].toInt();
    _missiles = Value::list();
    for (const Value& row : layout(0, record["Speed_Bullet"].toInt()))
        if (row["BuildSortId"].toInt() == kMissile) _missiles.push(row);
    onReconnect(this, [this] { // after a reconnect no answer comes: an item counts as used if the player had one
        bool hadOne = initParkourData[countOf(_asksForGoods)].toInt() > 0;
        goodsUsed(hadOne ? std::to_string(_asksForGoods) : "");
    });
    dispatch(INIT_PARKOUR_DATA);
    return true;
}

Value ParkourDataModel::requestNextRound() const
{
    // The added 1 keeps the draw off type 0, the missiles: with 12 layouts a chance of 0.5 gives
    // type 7.
    return layout(int(chance() * _layouts) + 1, initParkourData["Speed_Bullet"].toInt());
}

// The course ---------------------------------------------------------------------------------------------------------

void ParkourDataModel::requestStarting()
{
    heroStatus |= HERO_RUN;
    _countDownSecond = kSeconds;
    _speed = speedAfter(0);
    _ticks = 0;
    _run = every(this, Ms(kTick), [this] { tick(); });
    dispatch(THE_COUNT_DOWN_CHANGED, _countDownSecond);
}

/// Counts the time of the run, which stops like the road while the player can't play.
void ParkourDataModel::tick()
{
    if (!App::instance().active()) return;
    ++_ticks;
    launch();
    for (Effect* effect : {&_magnet, &_invincible})
        if (is(effect->bit) && --effect->left <= 0) end(*effect);
    if (_ticks % kSecond == 0) second();
}

void ParkourDataModel::second()
{
    // 0 stays on the clock for a second: 180 calls count from 180 down to 0, and the next one ends
    // the run.
    if (_countDownSecond <= 0) return requestGameOver();
    --_countDownSecond;
    _speed = speedAfter(kSeconds - _countDownSecond);
    dispatch(THE_COUNT_DOWN_CHANGED, _countDownSecond);
}

/// Launches the next missile if it is time; at most one in a tick.
void ParkourDataModel::launch()
{
    // The rows are sorted by TimerNum, so only the first can be due. A TimerNum of 2500 is due at
    // tick 25.
    if (_missiles.empty() || _missiles[0]["TimerNum"].toReal() > _ticks * kTick) return;
    Value row = _missiles[0];
    _missiles.removeAt(0);
    row.set("X", GpuStage::screen().right());
    row.set("speed", _speed * 1.5);
    dispatch(MISSILE_APPEAR, row);
}

void ParkourDataModel::requestAddMoney()
{
    if (!is(HERO_RUN)) return; // the result has been sent
    _eatMoney += coinValue(initParkourData["UserLv"].toInt(), kSeconds - _countDownSecond);
    if (int most = initParkourData["MaxGameMoney"].toInt(); _eatMoney >= most) {
        // Capped before the end is announced, because the view reads the sum in its game-over
        // handler.
        _eatMoney = most;
        requestGameOver();
    }
    dispatch(THE_MONEY_CHANGED);
}

void ParkourDataModel::requestSubHeroHP(int hp)
{
    if (is(HERO_INVINCIBLE)) return;
    int left = myHeroData["NowHp"].toInt() - hp;
    myHeroData.set("NowHp", left);
    dispatch(THE_HERO_HP_CHANGED, left);
    if (left <= 0) requestGameOver();
}

void ParkourDataModel::requestGameOver()
{
    cancel(_run);
    // Cleared before the event, so that listeners already see a run that has ended.
    heroStatus &= ~HERO_RUN;
    dispatch(THE_GAME_OVER);
}

// The items ----------------------------------------------------------------------------------------------------------

void ParkourDataModel::requestUseGoods(int goodsId)
{
    if (!is(HERO_RUN)) return;
    if (_working.count(goodsId)) return Common::gameMain->alertMessage(Inter::Parkour_TheGoodsUsing);
    // An open request blocks further ones for 150 ticks, so a lost answer doesn't lock the items
    // for the rest of the run.
    if (_asksForGoods && _ticks < _asksUntil) return;
    _asksForGoods = goodsId;
    _asksUntil = _ticks + kPatience;
    DataSendPack::SendData(10256, goodsId, 0);
}

/// The answer is a negative number for a refusal, otherwise a text that begins with the item's id.
void ParkourDataModel::goodsUsed(const Value& answer)
{
    // The request is cleared before the answer is judged, so a refusal also makes way for the next
    // one.
    if (!std::exchange(_asksForGoods, 0)) return; // the reconnect came before the answer
    if (refused(10256, answer)) return;
    int goods = Value(split(answer.toText(), ",")[0]).toInt();
    if ((goods != GoodsId::Magnet && goods != GoodsId::Shield) || !is(HERO_RUN)) return;
    _working.insert(goods);
    if (goods == GoodsId::Magnet) {
        // Keeps only the ticks of the current second: 57 left become 7, 60 become 10, and 0 stays
        // 0.
        _invincible.left = (_invincible.left - 1) % kSecond + 1; // a running shield ends within a second
    } else {
        // A shield also starts the magnet effect below. It takes over from a running magnet item,
        // which may then be requested again.
        if (is(HERO_MAGNET)) _working.erase(GoodsId::Magnet);
        start(_invincible);
    }
    start(_magnet);
    initParkourData.set(countOf(goods), initParkourData[countOf(goods)].toInt() - 1);
    dispatch(THE_GOODS_CHANGED);
}

void ParkourDataModel::start(Effect& effect)
{
    effect.left = kEffectTicks;
    heroStatus |= effect.bit;
    dispatch(effect.event, true);
}

void ParkourDataModel::end(const Effect& effect)
{
    heroStatus &= ~effect.bit;
    _working.erase(effect.goods);
    dispatch(effect.event, false);
}
