#pragma once

#include "kit/assets/QueqeLoader.h"

class City;
class Hero;

namespace city
{

/// A coordinate or a distance in a street, limited to what can be calculated with, whatever the server sends.
int pixels(const Value& sent);

/// Creates and removes everybody in the street.
class Actors
{
public:
    explicit Actors(City& city);

    // People, monsters and exits of the street itself
    static std::vector<std::string> bossLooks(int streetId); ///< atlases of the bosses in that street
    void loadStreet(int streetId);
    Hero* loadNpc(int cityLayoutId);
    Hero* doLoadNpc(const Value& row); ///< a row of `citylayout` joined with `res`
    void addPlace(const Value& row);   ///< the same for somebody whom the server sends
    void removePlace(const Value& id); ///< also if his atlas is still loading
    static Value npcRow(int cityLayoutId);
    static Ref<Hero> makeNpc(const Value& row); ///< the caller has to place it

    // Players with their partners and pets, as the server sends them
    void getCityUserList(const Value& heroes);
    void addEntry(const Value& entry, bool strikes); ///< for an actor in a story; loadRoles() creates it
    /// Loads the missing outfits, then creates everybody who waits for one.
    void loadRoles();
    bool isLoading() const { return _roleQueueLoader->hasLoaderList(); }
    /// The next list of other players replaces those who are here, because some may have left.
    void replaceOthers() { _areOthersOld = true; }
    void hideOtherHero();
    void changeHeroWait();
    void sendGetRoleAgain();

    Hero* find(const std::string& name) const; ///< "citynpc_103", "user_2101"
    void leaderToTop();
    void refreshDummies() const;
    void sendAway(const Value& heroId); ///< a hero or pet who has left, even if his outfit is still loading
    /// Removes him from the street and all lists, and returns his clip to the pool. Returns true if he was in
    /// City::_allHeroArr.
    bool deleteHero(Hero* hero);
    void clear();

private:
    void limitLooks(const Value& heroes) const;
    void queueLook(const std::string& look);
    void resLoadComplete(LoadedEvent& loaded);
    void loadRoleTextureFinish();
    void addHero(const Value& entries);
    void makeHero(const Value& entry);
    void addOwnHero(Hero* hero, const Value& entry);
    void addPet(Hero* pet, const Value& entry);
    void placePets();

    City& _city;
    Ref<QueqeLoader> _roleQueueLoader;
    Value _userArr = Value::list();  ///< those whose outfits are still loading
    Value _placeArr = Value::list(); ///< bosses sent by the server, while their atlases are loading
    bool _isNeedOtherPlayer = false; ///< ask for the other players as soon as the player's own heroes are there
    bool _awaitsOthers = false;
    bool _areOthersOld = false;
    bool _isAskLocked = false;
};

} // namespace city
