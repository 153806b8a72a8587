/*
 * Ends objects and what is tied to them. dispose() stops an object's work early, dropRef() deletes
 * it with the last reference, and both untie its links before telling them. `Weak` references
 * learn of the end through the shared Life record.
 */
#include "platform/base/Object.h"

int Object::_alive = 0;

void Link::tie(Object* owner)
{
    untie();
    if (!owner) return;
    _owner = owner;
    _next = owner->_links;
    if (_next) _next->_back = &_next;
    _back = &owner->_links;
    owner->_links = this;
}

// `_back` is the address of the pointer that leads here, so the first link needs no special case.
void Link::untie()
{
    if (!_owner) return;
    *_back = _next;
    if (_next) _next->_back = _back;
    _owner = nullptr;
    _next = nullptr;
    _back = nullptr;
}

Object::~Object()
{
    cutLinks();
    endLife();
    --_alive;
}

void Object::resetForReuse()
{
    clearListeners();
    cutLinks();
    endLife();
}

void Object::endLife()
{
    Life* life = std::exchange(_life, nullptr);
    if (!life) return;
    life->object = nullptr;
    // Otherwise the last `Weak` deletes the record.
    if (life->weak == 0) delete life;
}

void Object::dispose()
{
    if (std::exchange(_ending, true)) return;
    // onDispose() may drop the last other reference.
    Ref<Object> keep(this);
    onDispose();
    _disposed = true;
    clearListeners();
    cutLinks();
}

void Object::dropRef()
{
    if (--_refs > 0) return;
    _refs = 1 << 30; // references taken during destruction must not delete the object again
    cutLinks();
    delete this;
}

Object::Life* Object::life()
{
    if (!_life) _life = new Life{this};
    return _life;
}

void Object::cutLinks()
{
    // Starts from the head each time, because ownerGone() may delete or untie links.
    while (Link* link = _links) {
        link->untie();
        link->ownerGone();
    }
}
