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

    /// The owner was disposed or has died; the link is untied already.
    virtual void ownerGone() = 0;

private:
    friend class Object;
    Object* _owner = nullptr;
    Link* _next = nullptr;
    Link** _back = nullptr;
};

/// Base of everything that carries events, is kept by `Ref` and asked for by `Weak`.
/// The count is single-threaded: objects live on the main thread only.
class Object
{
public:
    Object() { ++_alive; }
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    /// Ends the object's work, not its memory. Twice is harmless.
    void dispose();
    bool disposed() const { return _disposed; }
    /// Between two lives of a pooled object: to all that named it, heard it or worked on it, it has gone.
    void beForgotten();

    void addRef() { ++_refs; }
    void dropRef();

    /// The first of the things that end with this object.
    Link* links() const { return _links; }

    /// How many objects exist: tests look for what was left behind.
    static int alive() { return _alive; }

protected:
    virtual ~Object();

    /// Runs once, on dispose(), while everything still stands.
    virtual void onDispose() {}

private:
    friend class Link;
    template <class T> friend class Weak;

    /// Runs after onDispose(): whoever listened to the object hears no more.
    virtual void deafen() {}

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

/// Keeps an object.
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

    /// Takes over the reference that `new` begins with.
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

/// Keeps an object of a class that is only declared here: its header is needed where the object is used.
template <class T>
class Kept {
public:
    Kept() = default;
    Kept(std::nullptr_t) {}
    Kept(T* object) : _object(object) {}
    Kept(const Ref<T>& object) : _object(object) {}

    T* get() const { return static_cast<T*>(_object.get()); }
    T* operator->() const { return get(); }
    operator T*() const { return get(); }
    explicit operator bool() const { return _object; }

private:
    Ref<Object> _object;
};

/// Asks for an object that somebody else keeps: none once it is disposed or has died.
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
