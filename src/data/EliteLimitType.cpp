/*
 * Translates the server-style list of limits into the fields of Common::eliteLimits. Each entry's
 * TaskSortId picks the field and its ToolArr holds the value. A limit that the list doesn't
 * mention keeps the value it had, and an unknown TaskSortId has no effect.
 */
#include "data/EliteLimitType.h"

#include "data/Common.h"
#include "data/GoodsSort.h"

void setLimitType(const Value& limits)
{
    EliteLimitType& now = Common::eliteLimits;
    for (const Value& limit : limits) {
        const Value& value = limit["ToolArr"];
        switch (limit["TaskSortId"].toInt()) {
        case 100:
            now.limitLeader = value.toInt();
            break;
        case 104:
            // The value is a list of item ids separated by commas. One list can forbid both
            // potions, and other ids are passed over.
            for (const std::string& id : split(value.toText(), ",")) {
                if (Value(id).toInt() == GoodsId::LifePotion) now.canUseHp = false;
                if (Value(id).toInt() == GoodsId::MagicPotion) now.canUseMp = false;
            }
            break;
        case 105:
            now.perHp = value.toReal();
            break;
        case 107:
            // Here the entry's presence alone sets the limit; its ToolArr isn't read.
            now.canUseMan = false;
            break;
        case 108:
            now.canUseWoMan = false;
            break;
        }
    }
}

void clearType()
{
    EliteLimitType& now = Common::eliteLimits;
    now.canUseHp = now.canUseMp = true;
    now.perHp = now.limitLeader = 0;
}
