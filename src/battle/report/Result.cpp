/*
 * Sends a fight's result as a list whose order is fixed; the stars come last, so they can be left
 * out.
 */
#include "battle/report/Result.h"

#include "data/Common.h"
#include "kit/Ask.h"

namespace battle
{

void sendResult(const Result& result)
{
    std::vector<Value> fields{result.isWin,     result.maxHitNum,  Common::raceGameMoney, Common::raceMoney,
                              Common::batterSp, result.skillNotes, result.townHp,         result.guildStr};
    if (result.stars) fields.push_back(*result.stars);
    tell({19002, 19000}, fields);
}

} // namespace battle
