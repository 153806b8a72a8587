/*
 * Matches answers to requests through a first-in, first-out queue: ask() appends, answered() drops
 * what is older than 15 seconds and takes the oldest entry left.
 */
#include "windows/bonus/Asked.h"

#include "data/Common.h"
#include "kestor/Kestor.h"
#include "kit/GuideRows.h"
#include "platform/time/Clock.h"
#include "windows/goals/NewGuide.h"

constexpr double kForgotten = 15000; ///< ms after which no answer is expected any more

void Asked::ask(int id, bool rises) { _sent.push_back({{id, rises}, Clock::now()}); }

Asked::Request Asked::answered()
{
    while (!_sent.empty() && Clock::now() - _sent.front().at > kForgotten) _sent.pop_front();
    if (_sent.empty()) return {};
    Request request = _sent.front();
    _sent.pop_front();
    return request;
}

void Asked::forgetRises()
{
    // The entries themselves stay, or later answers would be matched to the wrong request.
    for (Sent& sent : _sent) sent.rises = false;
}

void goOnInGuide(int sort)
{
    if (Common::newGuideSortId != sort) return;
    setNewGuideWindowTop();
    tellGuide("ready");
}
