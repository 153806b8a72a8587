#pragma once

#include "platform/base/Value.h"

#include <array>
#include <cstring>
#include <functional>
#include <memory>

class Dispatcher;

/// The name of an event, stored as a number so that comparing is fast.
class EventType
{
public:
    EventType(std::string_view name);
    EventType(const char* name) : EventType(std::string_view(name)) {}
    EventType(const std::string& name) : EventType(std::string_view(name)) {}
    bool operator==(const EventType&) const = default;

private:
    int _id;
};

class Event
{
public:
    explicit Event(EventType type, Value data = {}, bool bubbles = false)
        : type(type), data(std::move(data)), bubbles(bubbles)
    {
    }
    virtual ~Event() = default;

    /// Stops bubbling: the listeners of the parents aren't called.
    void stop() { _stopped = true; }
    /// Also skips the remaining listeners of this node.
    void stopNow() { _stopped = _stoppedNow = true; }
    bool stopped() const { return _stopped; }
    /// Refuses what the event announces, for example leaving by the back key or turning the screen.
    void preventDefault() { _prevented = true; }
    bool prevented() const { return _prevented; }

    EventType type;
    Value data;
    bool bubbles;
    Ref<Dispatcher> target;        ///< where it was dispatched
    Ref<Dispatcher> currentTarget; ///< whose listener is running

private:
    friend class Dispatcher;
    bool _stopped = false, _stoppedNow = false, _prevented = false;
};

/// One listener. It is removed when its owner or its sender is disposed.
class Listener : public Link, public std::enable_shared_from_this<Listener>
{
public:
    using Method = std::array<char, 2 * sizeof(void*)>;

    void remove();
    void ownerGone() override { remove(); }
    bool removed() const { return !_sender; }

    EventType type;
    std::function<void(Event&)> call;
    Method method{}; ///< which member function it is, if it is one
    bool once = false;

private:
    friend class Dispatcher;
    Listener(EventType type) : type(type) {}
    Dispatcher* _sender = nullptr;
};

/// An object that others can listen to.
class Dispatcher : public Object
{
public:
    /// Calls the listeners in order of registration, then those of the parents when the event bubbles.
    void dispatch(Event& event);
    void dispatch(EventType type, Value data = {}, bool bubbles = false);
    void dispatch(const char* type, Value data = {}, bool bubbles = false)
    {
        dispatch(EventType(type), std::move(data), bubbles);
    }

    /// Dispatches an event along a given chain of nodes; skips those that have been disposed.
    static void dispatchAlong(Event& event, const std::vector<Ref<Dispatcher>>& chain);

    bool hasListener(EventType type) const;
    bool hasListener(EventType type, const Object* owner) const;
    void removeListeners(EventType type);
    void removeListeners();

    /// Don't call these two directly: use listen() and unlisten() below.
    std::shared_ptr<Listener> addListener(EventType type, Object* owner, std::function<void(Event&)> call,
                                          Listener::Method method = {}, bool once = false);
    void removeListener(EventType type, const Object* owner, Listener::Method method = {});

protected:
    /// The next receiver of a bubbling event; null at the end.
    virtual Dispatcher* eventParent() const { return nullptr; }
    /// Called for each event before the object's listeners.
    virtual void handle(Event& event) {}
    virtual void listenerAdded(Listener& listener) {}

private:
    friend class Listener;
    void clearListeners() override { removeListeners(); }
    void callListeners(Event& event);

    std::vector<std::shared_ptr<Listener>> _listeners;
};

namespace detail
{

template <class F> struct FirstArgument : FirstArgument<decltype(&F::operator())> {
};
template <class R, class T, class A> struct FirstArgument<R (T::*)(A) const> {
    using type = std::remove_reference_t<A>;
};
template <class R, class T, class A> struct FirstArgument<R (T::*)(A)> : FirstArgument<R (T::*)(A) const> {
};

template <class F> std::function<void(Event&)> eventCall(F f)
{
    if constexpr (std::is_invocable_v<F>) {
        return [f = std::move(f)](Event&) mutable { f(); };
    } else if constexpr (std::is_invocable_v<F, Event&>) {
        return f;
    } else {
        using E = typename FirstArgument<F>::type;
        return [f = std::move(f)](Event& event) mutable {
            if (auto* own = dynamic_cast<E*>(&event)) f(*own);
        };
    }
}

template <class M> Listener::Method methodId(M method)
{
    Listener::Method id{};
    static_assert(sizeof method <= sizeof id);
    std::memcpy(&id, &method, sizeof method);
    return id;
}

} // namespace detail

/// Calls `f` for each event of the type until the owner is disposed. `f` takes nothing, an Event& or a class derived
/// from it, such as TouchEvent&.
template <class F> std::shared_ptr<Listener> listen(Dispatcher* sender, EventType type, Object* owner, F f)
{
    return sender->addListener(type, owner, detail::eventCall(std::move(f)));
}

template <class F> std::shared_ptr<Listener> once(Dispatcher* sender, EventType type, Object* owner, F f)
{
    return sender->addListener(type, owner, detail::eventCall(std::move(f)), {}, true);
}

/// Calls a member function for each event. Registering it twice has no effect, and unlisten() can remove it.
template <class T, class C> void listen(Dispatcher* sender, EventType type, T* owner, void (C::*method)())
{
    sender->addListener(
        type, owner, [owner, method](Event&) { (owner->*method)(); }, detail::methodId(method));
}
template <class T, class C, class E> void listen(Dispatcher* sender, EventType type, T* owner, void (C::*method)(E&))
{
    sender->addListener(type, owner, detail::eventCall([owner, method](E& event) { (owner->*method)(event); }),
                        detail::methodId(method));
}

/// Removes all listeners of the owner for this event, or only the given member function.
inline void unlisten(Dispatcher* sender, EventType type, const Object* owner)
{
    if (sender) sender->removeListener(type, owner);
}
template <class T, class M> void unlisten(Dispatcher* sender, EventType type, const T* owner, M method)
{
    if (sender) sender->removeListener(type, owner, detail::methodId(method));
}
