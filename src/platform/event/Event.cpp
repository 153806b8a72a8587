/*
 * Keeps the listeners of a dispatcher and delivers events to them. An attached listener sits in
 * its sender's list and is tied to its owner, so either side can end the connection. Dispatching
 * first fixes the chain of receivers, then passes the event to each node's handle() and to a copy
 * of its matching listeners, so callbacks may add or remove listeners meanwhile. Neither the lists
 * nor the table of event names have a lock.
 */
#include "platform/event/Event.h"

#include "platform/base/Log.h"

#include <unordered_map>

EventType::EventType(std::string_view name)
{
    static auto& ids = *new std::unordered_map<std::string, int>; // outlives every static object
    // The id is the size of the table before the insertion: the first name gets 0, the second 1,
    // and a known name keeps its id.
    _id = ids.try_emplace(std::string(name), int(ids.size())).first->second;
}

void Listener::remove()
{
    untie();
    if (!_sender) return;
    // The list may hold the last reference, so `self` keeps this object alive until the erase is
    // finished.
    auto self = shared_from_this();
    std::erase(std::exchange(_sender, nullptr)->_listeners, self);
}

std::shared_ptr<Listener> Dispatcher::addListener(EventType type, Object* owner, std::function<void(Event&)> call,
                                                  Listener::Method method, bool once)
{
    // An all-zero method marks a plain callable, which can't be compared and is therefore added
    // each time.
    if (method != Listener::Method{})
        for (const auto& present : _listeners)
            if (present->type == type && present->owner() == owner && present->method == method) return present;

    std::shared_ptr<Listener> listener(new Listener(type));
    listener->call = std::move(call);
    listener->method = method;
    listener->once = once;
    // Such a listener never gets a sender, so removed() is true from the start.
    if (disposed() || !owner || owner->disposed()) return listener;
    listener->_sender = this;
    listener->tie(owner);
    _listeners.push_back(listener);
    listenerAdded(*listener);
    return listener;
}

void Dispatcher::removeListener(EventType type, const Object* owner, Listener::Method method)
{
    // remove() erases from _listeners, so the loop needs a copy.
    auto listeners = _listeners;
    for (const auto& listener : listeners)
        if (listener->type == type && listener->owner() == owner &&
            (method == Listener::Method{} || listener->method == method))
            listener->remove();
}

void Dispatcher::removeListeners(EventType type)
{
    auto listeners = _listeners;
    for (const auto& listener : listeners)
        if (listener->type == type) listener->remove();
}

void Dispatcher::removeListeners()
{
    auto listeners = std::exchange(_listeners, {});
    for (const auto& listener : listeners) {
        listener->_sender = nullptr;
        listener->untie();
    }
}

bool Dispatcher::hasListener(EventType type) const
{
    for (const auto& listener : _listeners)
        if (listener->type == type) return true;
    return false;
}

bool Dispatcher::hasListener(EventType type, const Object* owner) const
{
    for (const auto& listener : _listeners)
        if (listener->type == type && listener->owner() == owner) return true;
    return false;
}

void Dispatcher::dispatch(EventType type, Value data, bool bubbles)
{
    Event event(type, std::move(data), bubbles);
    dispatch(event);
}

void Dispatcher::dispatch(Event& event)
{
    if (disposed()) return;
    if (!event.bubbles) {
        event.target = this;
        event._stopped = event._stoppedNow = false;
        return callListeners(event);
    }
    std::vector<Ref<Dispatcher>> chain;
    for (Dispatcher* node = this; node; node = node->eventParent()) chain.emplace_back(node);
    dispatchAlong(event, chain);
}

void Dispatcher::dispatchAlong(Event& event, const std::vector<Ref<Dispatcher>>& chain)
{
    event._stopped = event._stoppedNow = false;
    if (!chain.empty()) event.target = chain.front();
    for (const auto& node : chain) {
        node->callListeners(event);
        if (event._stopped) return;
    }
}

void Dispatcher::callListeners(Event& event)
{
    if (disposed()) return;
    Ref<Dispatcher> keep(this);
    event.currentTarget = this;
    guarded([&] { handle(event); });
    if (event._stoppedNow || _listeners.empty()) return;

    // Listeners added by a callback wait for the next event; those removed meanwhile are still in
    // this copy and are skipped by removed().
    std::vector<std::shared_ptr<Listener>> now;
    for (const auto& listener : _listeners)
        if (listener->type == event.type) now.push_back(listener);
    for (const auto& listener : now) {
        if (listener->removed()) continue;
        Ref<Object> owner(listener->owner());
        // Removed before the call, so that an event of the same type dispatched from inside
        // doesn't run it again.
        if (listener->once) listener->remove();
        guarded([&] { listener->call(event); });
        if (event._stoppedNow) return;
        // The callback may have dispatched the same event elsewhere, which changes currentTarget.
        event.currentTarget = this;
    }
}
