/*
 * Writes values from the server into variables chosen by name. writeCommon looks the name up in a
 * table of pointers, and writeMember then picks the store overload for the pointer's type. An
 * overload returns false if the kind doesn't fit, and the variable stays as it was.
 */
#include "data/Members.h"

#include "data/Common.h"
#include "platform/base/Log.h"

#include <unordered_map>

/// Absent counts as 0, a boolean as 0 or 1.
static bool asNumber(const Value& value, double& number)
{
    // This result stands for absent and boolean values; for other kinds asNumber decides.
    number = value.toReal();
    return value.isAbsent() || value.kind() == Value::Kind::Boolean || value.asNumber(number);
}

static bool store(std::monostate, const Value&) { return false; }

static bool store(Value* member, const Value& value)
{
    // An absent value empties a list rather than replacing it, so the member stays a list and
    // later lists still fit.
    if (value.isAbsent() && member->isList()) return *member = Value::list(), true;
    // A member that is still absent takes its kind from the first list or record.
    bool fits = value.kind() == member->kind() || (member->isAbsent() && (value.isList() || value.isRecord()));
    if (fits) *member = value;
    return fits;
}

static bool store(std::string* member, const Value& value)
{
    if (value.isList() || value.isRecord()) return false;
    *member = value.toText();
    return true;
}

// Leaves room for 147,483,647 more in an int. A value of 3,000,000,000 is stored as 2,000,000,000.
constexpr double kMost = 2'000'000'000; ///< low enough that adding to it doesn't overflow

template <class T> static bool store(T* member, const Value& value)
{
    double number = 0;
    if (!asNumber(value, number)) return false;
    if constexpr (std::is_same_v<T, int>)
        *member = Value(std::clamp(number, -kMost, kMost)).toInt();
    else
        *member = T(number);
    return true;
}

bool writeMember(const std::string& name, const Member& member, const Value& value)
{
    if (std::visit([&](auto target) { return store(target, value); }, member)) return true;
    logOnce("the server names a value that does not exist or has another kind: " + name);
    return false;
}

static const std::unordered_map<std::string, Member>& members()
{
    // Built once, on the first call. If a name occurs twice, the first entry wins.
    static const std::unordered_map<std::string, Member> members = {
#define VALUE(type, name, ...) {#name, &Common::name},
#define OWN(type, name, ...)
#include "data/Login.inc"
#undef VALUE
#undef OWN
        {"aiAtkTrend", &Common::aiSkillTrend},     {"serverId", &Common::serverId},
        {"serverName", &Common::serverName},       {"isHaveSound", &Common::isHaveSound},
        {"isHaveMusic", &Common::isHaveMusic},     {"isHiderOtherHero", &Common::isHiderOtherHero},
        {"hasAiOnMyHero", &Common::hasAiOnMyHero}, {"isLockUI", &Common::isLockUI},
        {"isUseHpTip", &Common::isUseHpTip},       {"isUseMpTip", &Common::isUseMpTip},
    };
    return members;
}

bool writeCommon(const std::string& name, const Value& value)
{
    auto member = members().find(name);
    // An unknown name becomes an empty Member, which writeMember refuses and logs.
    return writeMember(name, member == members().end() ? Member() : member->second, value);
}
