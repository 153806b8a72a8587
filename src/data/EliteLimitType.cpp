#include "data/EliteLimitType.h"

#include "platform/base/Numbers.h"

void IncClass::setLimitType(const Value& limits)
{
    using Limit = EliteLimitType;
    for (const Value& limit : limits) {
        const Value& value = limit["ToolArr"];
        switch (limit["TaskSortId"].toInt()) {
        case 100:
            Limit::limitLeader = value.toInt();
            break;
        case 104:
            for (const std::string& id : split(value.toText(), ",")) {
                if (Value(id).toInt() == 28) Limit::canUseHp = false;
                if (Value(id).toInt() == 29) Limit::canUseMp = false;
            }
            break;
        case 105:
            Limit::perHp = value.toReal();
            break;
        case 107:
            Limit::canUseMan = false;
            break;
        case 108:
            Limit::canUseWoMan = false;
            break;
        }
    }
}

void IncClass::clearType()
{
    EliteLimitType::canUseHp = EliteLimitType::canUseMp = true;
    EliteLimitType::perHp = EliteLimitType::limitLeader = 0;
}
