/*
 * Shows the ranking by power in the hub's widgets. The reply brings two ranks: NowRank is only
 * displayed, while OldRank, the settled one, decides about the reward, its goods and the button.
 * claim() then requests the goods.
 */
#include "windows/events/FightRank.h"

#include "kit/Goods.h"
#include "kit/Texts.h"
#include "windows/events/ActivityFightRankItem.h"

Activities::FightRank::FightRank(Activities& hub) : Panel(hub)
{
    hub._rankActList->setRow<ActivityFightRankItem>();
    hub._rankActList->setLayout(ListLayout::vertical(10));
    hub._pickGiftBt->setDisabledSkin(hub._pickGiftBt->downSkin());
}

/// The range that contains a rank, or the last one.
static Value bandOf(const Value& bands, int rank)
{
    // Both ends belong to the range: with 1 to 1, 2 to 10 and 11 to 100, rank 10 gives the second.
    // Rank 0 or 150 fits none of them and gets the last.
    for (const Value& band : bands)
        if (band["MinRank"].toInt() <= rank && rank <= band["MaxRank"].toInt()) return band;
    return bands.back();
}

void Activities::FightRank::fill(const Value& reply)
{
    constexpr int kLastRewarded = 100;
    constexpr double kPlaceSize = 23, kTextSize = 15, kRewards = 236;
    int now = reply["NowRank"].toInt(), settled = reply["OldRank"].toInt();
    // A settled rank of 0 means none, so 1 to 100 are rewarded, while 0 and 101 show a picture in
    // place of the number and the button.
    bool isRewarded = settled != 0 && settled <= kLastRewarded;
    showPeriod(reply, {_hub._monthStar4, _hub._dayStart4}, {_hub._monthEnd4, _hub._dayEnd4});
    TextFormat format = _hub._myRank->format();
    // The words shown without a rank need a smaller size than a number. It is set at each fill, as
    // the next reply may bring a rank.
    format.size = now ? kPlaceSize : kTextSize;
    _hub._myRank->setFormat(format);
    _hub._myRank->setText(now ? Value(now) : Value("未到达等级"));
    _hub._nowRank->setText(settled);
    _hub._nowRank->setVisible(isRewarded);
    _hub._noRankImg->setVisible(!isRewarded);
    _hub._pickGiftBt->setVisible(isRewarded);
    _hub._pickGiftBt->setEnabled(!reply["IsRank"].toBool() && settled != 0);
    showGoods(_hub._rankRewardBox, bandOf(reply["RankList"], settled)["GoodsList"], {.width = kRewards});
    _hub._rankActList->setItems(reply["RankList"]);
}

/// The server doesn't answer, it only sends the goods. The button stays disabled until the panel is filled again.
void Activities::FightRank::claim()
{
    _hub._pickGiftBt->setEnabled(false);
    tell(&_hub, 12614, {_activityId});
}
