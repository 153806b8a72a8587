#pragma once

#include "baseClass/QueqeLoader.h"

class City;
class Hero;

namespace city
{

/// Makes everybody who stands in the street, and lets them go.
class Actors
{
public:
    explicit Actors(City& city);

    /// One of the street's own: a row of `citylayout` with its `res` row.
    Hero* doLoadNpc(const Value& row);
    /// Players with their partners and pets, as the server lists them.
    void getCityUserList(const Value& heroes);
    /// A hero entry that waits for its look; loadRoles() makes it.
    void addEntry(const Value& entry);
    /// Loads the looks that are missing, then makes all who wait.
    void loadRoles();
    void loadRoleTextureFinish();
    void forgetEntries() { _userArr = Value::list(); }

    /// Out of the street, of every list and of memory; the clip goes back to its pool. True for one of _allHeroArr.
    bool deleteHero(Hero* hero);
    void hideOtherHero();
    void changeHeroWait();
    void sendGetRoleAgain();
    Hero* find(const std::string& name) const; ///< "citynpc_103", "user_2101"

private:
    void limitLooks(const Value& heroes) const;
    bool queueLook(const std::string& look);
    void resLoadComplete(LoadedEvent& loaded);
    void addHero(const Value& entries);
    Hero* makeHero(const Value& entry);
    void placePets();

    [[maybe_unused]] City& _city;
    Ref<QueqeLoader> _roleQueueLoader;
    Value _userArr = Value::list();
    bool _isAllowAddHero = true;     ///< no look is being loaded
    bool _isNeedOtherPlayer = false; ///< the other players are asked for once the own heroes stand
    bool _isAskLocked = false;
};

} // namespace city
