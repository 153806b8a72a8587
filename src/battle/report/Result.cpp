#include "battle/report/Result.h"

#include "data/Common.h"
#include "wire/DataSendPack.h"

namespace battle
{

void sendResult(const Result& result)
{
    Value fields = Value::list({result.isWin, result.maxHitNum, Common::raceGameMoney, Common::raceMoney,
                                Common::batterSp, result.skillNotes, result.townHp, result.guildStr});
    if (result.stars) fields.push(*result.stars);
    DataSendPack::SendList(19002, fields);
}

} // namespace battle
