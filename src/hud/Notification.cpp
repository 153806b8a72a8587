/*
 * Moves news items from right to left across a clipped track. An item that finds the track empty
 * goes straight onto it and fades the bar in; others wait in a queue sorted by priority. When the
 * fade-in ends, the bar joins the game clock, whose calls scroll the items and let the next one on
 * as soon as there is room. When the last item has left, the bar leaves the clock and fades out.
 */
#include "hud/Notification.h"

#include "data/Game.h"
#include "kit/assets/SharedAtlases.h"
#include "platform/display/Image.h"
#include "platform/text/TextNode.h"
#include "platform/time/Tween.h"

#include <algorithm>

constexpr double kSpeed = 60, kInterval = 50, kMargin = 50;

Notification& Notification::getInstance()
{
    static Ref<Notification> bar = make<Notification>();
    return *bar;
}

Notification::Notification()
{
    auto background = make<Image>(commonPicture("newsBg"));
    _width = background->width();
    _height = background->height();
    _track = make<Container>();
    _track->setClip(Rect{kMargin, 0, _width - 2 * kMargin, _height});
    add(background);
    add(_track);
    setTouchable(false);
    setVisible(false);
    setAlpha(0);
    move(int(Common::screenWidth - _width) / 2, 112);
}

void Notification::addTextToQueue(const std::string& text, int priority, bool isHTML)
{
    if (text.empty()) return;
    auto item = make<TextNode>(text, TextFormat{.size = 12});
    item->setMarkup(isHTML);
    addDisplayObjectToQueue(item, priority);
}

void Notification::addDisplayObjectToQueue(Node* item, int priority)
{
    // Priority plays no part here. This also holds during a fade-out, which the new item turns
    // round.
    if (_currentItems.empty()) {
        putOn(item);
        return fade(true);
    }
    // The comparison is strict, so equal priorities keep their order of arrival: a new 2 among 1,
    // 2, 3 goes just before the 3.
    auto later = [&](const Waiting& other) { return other.priority > priority; };
    _waiting.insert(std::find_if(_waiting.begin(), _waiting.end(), later), {item, priority});
}

void Notification::putOn(Node* item)
{
    item->move(_width, int(_height - item->height()) / 2);
    _track->add(item);
    _currentItems.emplace_back(item);
}

void Notification::fade(bool in)
{
    // A fade-out still under way would work against a new fade-in and hide the bar at its end.
    Tween::stopAll(this);
    if (in) setVisible(true);
    tween(this, 0.5, in ? easeIn : easeOut)->to(Prop::alpha, in)->onComplete([this, in] {
        setVisible(in);
        if (in) gameClock().add(this);
    });
}

// Two seconds make 120 px, scrolled as 50, 50 and 20.
void Notification::advance(double seconds)
{
    // In small steps: a step longer than the gap could empty the bar, which stops it although texts are waiting.
    for (double left = seconds * kSpeed; left > 0 && !_currentItems.empty(); left -= kInterval)
        scroll(std::min(left, kInterval));
}

void Notification::scroll(double distance)
{
    for (const auto& item : _currentItems) item->setX(item->x() - distance);
    // One check is enough: items follow each other by more than 50 px, the longest step.
    if (Node& first = *_currentItems.front(); first.x() + first.width() < 0) {
        first.removeFromParent(true);
        _currentItems.pop_front();
    }
    if (_currentItems.empty()) {
        gameClock().remove(this);
        return fade(false);
    }
    const Node& last = *_currentItems.back();
    if (_waiting.empty() || last.x() + last.width() + kInterval >= _width) return;
    putOn(_waiting.front().item);
    _waiting.pop_front();
}
