#pragma once

#include <cstdint>
#include <type_traits>
#include <utility>

class Object;

/// Something that ends with its owner: a listener, a timer, a tween, a load.
class Link
{
public:
    Link() = default;
    Link(const Link&) = delete;
    Link& operator=(const Link&) = delete;
    virtual ~Link() { untie(); }

    void tie(Object* owner);
    void untie();
    Object* owner() const { return _owner; }
    Link* next() const { return _next; }

    /// Called when the owner was disposed or deleted; the link is untied already.
    virtual void ownerGone() = 0;

private:
    friend class Object;
    Object* _owner = nullptr;
    Link* _next = nullptr;
    Link** _back = nullptr;
};

/// Base of everything that dispatches events or is referenced by `Ref` and `Weak`.
/// The reference count isn't thread-safe: use objects on the main thread only.
class Object
{
public:
    Object() { ++_alive; }
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    /// Ends the object's work; its memory stays as long as somebody holds a `Ref`. A second call does nothing.
    void dispose();
    bool disposed() const { return _disposed; }
    /// Makes a pooled object look like a new one: removes its listeners, ends its timers, tweens and loads, and turns
    /// all `Weak` references to it into null.
    void resetForReuse();

    void addRef() { ++_refs; }
    void dropRef();

    /// The first link in the list of those that this object owns.
    Link* links() const { return _links; }

    /// The number of existing objects; tests use it to find leaks.
    static int liveCount() { return _alive; }

protected:
    virtual ~Object();

    /// Called once by dispose(), before listeners and links are removed.
    virtual void onDispose() {}

private:
    friend class Link;
    template <class T> friend class Weak;

    /// Called after onDispose(); removes the listeners on this object.
    virtual void clearListeners() {}

    struct Life {
        Object* object;
        int weak = 0;
    };
    Life* life();
    void cutLinks();
    void endLife();

    Link* _links = nullptr;
    Life* _life = nullptr;
    int _refs = 1;
    bool _ending = false, _disposed = false;
    static int _alive;
};

/// A reference that keeps an object alive.
template <class T> class Ref
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : _object(object)
    {
        if (_object) _object->addRef();
    }
    Ref(const Ref& other) : Ref(other._object) {}
    Ref(Ref&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.get()))
    {
    }
    ~Ref()
    {
        if (_object) _object->dropRef();
    }
    Ref& operator=(Ref other) noexcept
    {
        std::swap(_object, other._object);
        return *this;
    }

    /// Takes over the reference that a new object already counts for its creator.
    static Ref adopt(T* fresh)
    {
        Ref ref;
        ref._object = fresh;
        return ref;
    }

    T* get() const { return _object; }
    T* operator->() const { return _object; }
    T& operator*() const { return *_object; }
    operator T*() const { return _object; }

private:
    T* _object = nullptr;
};

template <class T, class... Args> Ref<T> make(Args&&... args)
{
    return Ref<T>::adopt(new T(std::forward<Args>(args)...));
}

/// Like `Ref`, for a class that is only declared ahead: its header is needed only where the object is used.
template <class T> class ForwardRef
{
public:
    ForwardRef() = default;
    ForwardRef(std::nullptr_t) {}
    ForwardRef(T* object) : _object(object) {}
    ForwardRef(const Ref<T>& object) : _object(object) {}

    T* get() const { return static_cast<T*>(_object.get()); }
    T* operator->() const { return get(); }
    operator T*() const { return get(); }
    explicit operator bool() const { return _object; }

private:
    Ref<Object> _object;
};

/// A reference that doesn't keep the object alive: null once the object was disposed or deleted.
template <class T> class Weak
{
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* object) : _life(object ? static_cast<Object*>(object)->life() : nullptr), _object(object)
    {
        if (_life) ++_life->weak;
    }
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Weak(const Ref<U>& ref) : Weak(static_cast<T*>(ref.get()))
    {
    }
    Weak(const Weak& other) : _life(other._life), _object(other._object)
    {
        if (_life) ++_life->weak;
    }
    Weak(Weak&& other) noexcept : _life(std::exchange(other._life, nullptr)), _object(other._object) {}
    ~Weak()
    {
        if (_life && --_life->weak == 0 && !_life->object) delete _life;
    }
    Weak& operator=(Weak other) noexcept
    {
        std::swap(_life, other._life);
        std::swap(_object, other._object);
        return *this;
    }

    T* get() const { return _life && _life->object && !_life->object->disposed() ? _object : nullptr; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get(); }
    bool operator==(const T* object) const { return get() == object; }

private:
    Object::Life* _life = nullptr;
    T* _object = nullptr;
};
