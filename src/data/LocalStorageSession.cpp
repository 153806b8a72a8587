/*
 * Keeps flags as entries of one record in the local store and flushes the store after each change.
 */
#include "data/LocalStorageSession.h"

static constexpr const char* kFlags = "localValueString";

LocalStorageSession& LocalStorageSession::localStorageSession()
{
    static LocalStorageSession session;
    return session;
}

LocalStorageSession::LocalStorageSession() : _store(Store::fileOf(kName), true)
{
    // The other methods index into this record, so a missing or different value is replaced by an
    // empty one first.
    if (!_store.get(kFlags).isRecord()) _store.set(kFlags, Value::record());
}

bool LocalStorageSession::getFlag(const std::string& name) const { return _store.get(kFlags)[name].text() == "flag"; }

void LocalStorageSession::setFlag(const std::string& name)
{
    _store.get(kFlags).set(name, "flag");
    _store.flush();
}

void LocalStorageSession::deleteFlag(const std::string& name)
{
    _store.get(kFlags).remove(name);
    _store.flush();
}
