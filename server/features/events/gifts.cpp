// Gifts for time online, at certain hours, for codes, and for a bound phone.
#include "server/features/events/Hub.h"

#include "platform/time/Clock.h"

#include <algorithm>
#include <cmath>

namespace
{

using namespace events;

void showOnline(Peer& peer, const Request&) { peer.push(12620, goodsOf(peer, peer.data("onlineGifts"))); }

/// The time online since the last gift was claimed, even if that was on another day.
double secondsWaited(Peer& peer) { return peer.player["GiftWait"].toReal(); }
int minutesWaited(Peer& peer) { return int(std::lround(secondsWaited(peer) / 60)); }

void claimOnline(Peer& peer, const Request& request)
{
    const Value& minutes = peer.data("onlineMinutes");
    int taken = today(peer)["OnlineGifts"].toInt(), asked = minutes.indexOf(request.number(0));
    if (asked >= 0 && asked < taken) return peer.push(12621, Done); // the first answer was lost
    int next = minutes[taken].toInt();
    if (!next || request.number(0) != next || secondsWaited(peer) < next * 60 - 90) return peer.push(12621, NotReached);
    countToday(peer, "OnlineGifts");
    peer.player.set("GiftWait", 0);
    peer.push(12621, Done);
    gain(peer, peer.data("onlineGifts"));
}

constexpr int kPeriods[] = {0, 11, 17, 24}; // hours

int partOfDay()
{
    int hour = Clock::date().hour;
    return hour < kPeriods[1] ? 0 : hour < kPeriods[2] ? 1 : 2;
}
std::string periodMark() { return "Stamina " + std::to_string(partOfDay()); }

void showStamina(Peer& peer, const Request&)
{
    int now = partOfDay(), next = (now + 1) % 3;
    peer.push(12639, Value::record({{"OrderNum", now},
                                    {"NowMin", kPeriods[now]},
                                    {"MaxMin", kPeriods[now + 1]},
                                    {"NextMin", std::to_string(kPeriods[next])},
                                    {"NextMax", std::to_string(kPeriods[next + 1])}}));
}

void claimStamina(Peer& peer, const Request&)
{
    constexpr int kGift = 50;
    if (today(peer)[periodMark()].toBool()) return peer.push(12625, Already);
    today(peer).set(periodMark(), true);
    earn(peer, "NowPH", kGift);
    peer.push(12625, Done);
}

void useCode(Peer& peer, const Request& request)
{
    std::string text = request.field(1);
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::toupper(c)); });
    Value code = find(peer.data("giftCodes"), "Code", text);
    if (claim(peer, 12624, "code " + text, code.isRecord())) gain(peer, code["GoodsList"]);
}

bool isPhoneBound(Peer& peer) { return peer.player["IsBindRole"].toBool(); }

void claimPhoneGift(Peer& peer, const Request&)
{
    if (claim(peer, 12619, "phone", isPhoneBound(peer))) gain(peer, peer.data("onlineGifts"));
}

/// The waiting times of the gifts that are left today.
Value minutesLeft(Peer& peer)
{
    Value minutes = deepCopy(peer.data("onlineMinutes"));
    for (int taken = today(peer)["OnlineGifts"].toInt(); taken > 0 && !minutes.empty(); --taken) minutes.removeAt(0);
    return minutes;
}

void tellOnline(Peer& peer)
{
    peer.push(20000, Value::record({{"onlineGiftList", minutesLeft(peer)}, {"hasOnlineTime", minutesWaited(peer)}}));
}
const NewDay anew{tellOnline};
const OnReturn again{tellOnline};

const UserInfoPart online{[](Peer& peer, const Value& info) {
    info.set("OnlineList", minutesLeft(peer));
    info.set("OnlineNum", minutesWaited(peer));
}};

const Activity phone{11, [](Peer&peer) { return isPhoneBound(peer) && !isTaken(peer, "phone"); }}, codes{13},
    stamina{14, [](Peer&peer) { return !today(peer)[periodMark()].toBool(); }};
const Answers gifts{{12619, claimPhoneGift}, {12620, showOnline},   {12621, claimOnline},
                    {12624, useCode},        {12625, claimStamina}, {12639, showStamina}};

} // namespace
