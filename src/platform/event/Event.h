#pragma once

#include "platform/base/Value.h"

#include <array>
#include <cstring>
#include <functional>
#include <memory>

class Dispatcher;

/// The name of an event, interned: comparing two is comparing two numbers.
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

    /// No node further up hears it.
    void stop() { _stopped = true; }
    /// None of this node's later listeners either.
    void stopNow() { _stopped = _stoppedNow = true; }
    bool stopped() const { return _stopped; }
    /// For events that announce something refusable: leaving by the back key, turning the screen.
    void preventDefault() { _prevented = true; }
    bool prevented() const { return _prevented; }

    EventType type;
    Value data;
    bool bubbles;
    Ref<Dispatcher> target;        ///< where it was dispatched
    Ref<Dispatcher> currentTarget; ///< whose listener runs now

private:
    friend class Dispatcher;
    bool _stopped = false, _stoppedNow = false, _prevented = false;
};

/// One listener: dies with its owner, falls silent with its sender.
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

    /// Along a chain that was remembered: what was disposed meanwhile is left out.
    static void dispatchAlong(Event& event, const std::vector<Ref<Dispatcher>>& chain);

    bool hasListener(EventType type) const;
    bool hasListener(EventType type, const Object* owner) const;
    void removeListeners(EventType type);
    void removeListeners();

    /// listen() and unlisten() below are the ways to call these two.
    std::shared_ptr<Listener> addListener(EventType type, Object* owner, std::function<void(Event&)> call,
                                          Listener::Method method = {}, bool once = false);
    void removeListener(EventType type, const Object* owner, Listener::Method method = {});

protected:
    /// Where a bubbling event goes next.
    virtual Dispatcher* eventParent() const { return nullptr; }
    /// The object's own handling, before any listener on it.
    virtual void handle(Event& event) {}
    virtual void listenerAdded(Listener& listener) {}

private:
    friend class Listener;
    void deafen() override { removeListeners(); }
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

/// Calls `f` at each event of the type until the owner is disposed: f(), f(Event&) or f(TouchEvent&) and the like.
template <class F> std::shared_ptr<Listener> listen(Dispatcher* sender, EventType type, Object* owner, F f)
{
    return sender->addListener(type, owner, detail::eventCall(std::move(f)));
}

template <class F> std::shared_ptr<Listener> once(Dispatcher* sender, EventType type, Object* owner, F f)
{
    return sender->addListener(type, owner, detail::eventCall(std::move(f)), {}, true);
}

/// A member function listens: asked twice it listens once, and unlisten() finds it again.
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

/// Removes all that the owner listens to there, or one member function.
inline void unlisten(Dispatcher* sender, EventType type, const Object* owner)
{
    if (sender) sender->removeListener(type, owner);
}
template <class T, class M> void unlisten(Dispatcher* sender, EventType type, const T* owner, M method)
{
    if (sender) sender->removeListener(type, owner, detail::methodId(method));
}
