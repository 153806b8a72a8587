// Gifts for time online, at certain hours, for codes, and for a bound phone.
#include "server/features/events/Hub.h"

#include "platform/time/Clock.h"

#include <algorithm>
#include <cmath>

namespace
{

using namespace events;

// Gives gifts for time online, for each part of the day, for codes and for a bound phone. The
// table at the end leads each request code to its handler. Time online rests on two values:
// GiftWait, which starts again from 0 at each claim, and today's count of claimed gifts, which
// selects the next waiting time. Codes and the phone go through claim and are marked for good,
// while stamina is marked in today's record, once for each part of the day.
void showOnline(GameServer& server, const Request&) { server.push(12620, goodsOf(server, server.data("onlineGifts"))); }

/// The time online since the last gift was claimed, even if that was on another day.
double secondsWaited(GameServer& server) { return server.player["GiftWait"].toReal(); }
// Rounds to the nearest minute, so 570 seconds already show as 10 minutes. The tolerance in
// claimOnline is wider than this rounding.
int minutesWaited(GameServer& server) { return int(std::lround(secondsWaited(server) / 60)); }

/// The waiting times of the gifts that are left today.
Value minutesLeft(GameServer& server)
{
    // The claimed times are removed from a copy, because the table itself serves later calls too.
    Value minutes = deepCopy(server.data("onlineMinutes"));
    for (int taken = today(server)["OnlineGifts"].toInt(); taken > 0 && !minutes.empty(); --taken) minutes.removeAt(0);
    return minutes;
}

void tellOnline(GameServer& server)
{
    server.push(20000,
                Value::record({{"onlineGiftList", minutesLeft(server)}, {"hasOnlineTime", minutesWaited(server)}}));
}

void claimOnline(GameServer& server, const Request& request)
{
    const Value& minutes = server.data("onlineMinutes");
    // The client names a gift by its minutes. With times of 5, 10 and 20 and one gift taken, 5 is
    // answered with Already, 10 is the next one and 20 is NotReached.
    int taken = today(server)["OnlineGifts"].toInt(), asked = minutes.indexOf(request.number(0));
    if (asked >= 0 && asked < taken) return server.push(12621, Already);
    int next = minutes[taken].toInt();
    // Up to 90 seconds may be missing: a gift for 10 minutes is granted from 510 seconds on.
    if (!next || request.number(0) != next || secondsWaited(server) < next * 60 - 90)
        return server.push(12621, NotReached);
    countToday(server, "OnlineGifts");
    // The next wait starts from zero, so gifts for 5 and 10 minutes take about 15 minutes
    // together.
    server.player.set("GiftWait", 0);
    server.push(12621, Done);
    gain(server, server.data("onlineGifts"));
}

// Part i lasts from entry i up to, but not including, entry i + 1; three parts need four bounds.
constexpr int kPeriods[] = {0, 11, 17, 24}; // hours

int partOfDay()
{
    int hour = gameDate().hour;
    return hour < kPeriods[1] ? 0 : hour < kPeriods[2] ? 1 : 2;
}
std::string periodMark() { return "Stamina " + std::to_string(partOfDay()); }

void showStamina(GameServer& server, const Request&)
{
    // After the last part comes the first: at 18 hours this sends 17 to 24 as the current part and
    // 0 to 11 as the next.
    int now = partOfDay(), next = (now + 1) % 3;
    server.push(12639, Value::record({{"OrderNum", now},
                                      {"NowMin", kPeriods[now]},
                                      {"MaxMin", kPeriods[now + 1]},
                                      {"NextMin", std::to_string(kPeriods[next])},
                                      {"NextMax", std::to_string(kPeriods[next + 1])}}));
}

void claimStamina(GameServer& server, const Request&)
{
    constexpr int kGift = 50;
    if (today(server)[periodMark()].toBool()) return server.push(12625, Already);
    today(server).set(periodMark(), true);
    earn(server, "NowPH", kGift);
    server.push(12625, Done);
}

void useCode(GameServer& server, const Request& request)
{
    std::string text = request.field(1);
    // Both the search and the mark use upper case, so a code typed in another case is not granted
    // twice. The parameter is unsigned because toupper is undefined for negative values.
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::toupper(c)); });
    Value code = find(server.data("giftCodes"), "Code", text);
    // An unknown code finds no record and is answered with NotReached.
    if (claim(server, 12624, "code " + text, code.isRecord())) gain(server, code["GoodsList"]);
}

bool isPhoneBound(GameServer& server) { return server.player["IsBindRole"].toBool(); }

void claimPhoneGift(GameServer& server, const Request&)
{
    if (claim(server, 12619, "phone", isPhoneBound(server))) gain(server, server.data("onlineGifts"));
}

const NewDay anew{tellOnline};
const OnReturn again{tellOnline};

const UserInfoPart online{[](GameServer& server, const Value& info) {
    info.set("OnlineList", minutesLeft(server));
    info.set("OnlineNum", minutesWaited(server));
}};

const Activity phone{11, [](GameServer&server) { return isPhoneBound(server) && !isTaken(server, "phone"); }},
    codes{13}, stamina{14, [](GameServer&server) { return !today(server)[periodMark()].toBool(); }};
const Answers gifts{{12619, claimPhoneGift}, {12620, showOnline},   {12621, claimOnline},
                    {12624, useCode},        {12625, claimStamina}, {12639, showStamina}};

} // namespace
