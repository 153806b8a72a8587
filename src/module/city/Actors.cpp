/*
 * Passes a "City::" name to notBuilt() for each call on the street's actors, and returns null or
 * false where a result is due.
 */
#include "module/city/Actors.h"

#include "common/Windows.h"

namespace city
{

// Only a reference is kept, so the city must outlive this object.
Actors::Actors(City& city) : _city(city) {}
Hero* Actors::doLoadNpc(const Value& row)
{
    notBuilt("City::doLoadNpc");
    return nullptr;
}
void Actors::getCityUserList(const Value& heroes) { notBuilt("City::getCityUserList"); }
void Actors::addEntry(const Value& entry) { notBuilt("City::addEntry"); }
void Actors::loadRoles() { notBuilt("City::loadRoles"); }
void Actors::loadRoleTextureFinish() { notBuilt("City::loadRoleTextureFinish"); }
bool Actors::deleteHero(Hero* hero)
{
    notBuilt("City::deleteHero");
    return false;
}
void Actors::hideOtherHero() { notBuilt("City::hideOtherHero"); }
void Actors::changeHeroWait() { notBuilt("City::changeHeroWait"); }
void Actors::sendGetRoleAgain() { notBuilt("City::sendGetRoleAgain"); }
Hero* Actors::find(const std::string& name) const
{
    notBuilt("City::find");
    // Null is the answer for whatever name is given, so callers must check before they use the
    // hero.
    return nullptr;
}

} // namespace city
