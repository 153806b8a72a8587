#pragma once

#include "kit/assets/QueqeLoader.h"

class City;
class Hero;

namespace city
{

/// A place in a street; whatever a peer names, it stays countable.
int px(const Value& place);

/// Makes everybody who stands in the street, and lets them go.
class Actors
{
public:
    explicit Actors(City& city);

    // The street's own: people, monsters, exits
    static std::vector<std::string> bossLooks(int streetId); ///< atlases that bosses need there
    void loadStreet(int streetId);
    Hero* loadNpc(int cityLayoutId);
    Hero* doLoadNpc(const Value& row); ///< a row of `citylayout` with its `res` row
    static Value npcRow(int cityLayoutId);
    static Ref<Hero> makeNpc(const Value& row); ///< for whoever places it himself

    // Players with their partners and pets, as the server lists them
    void getCityUserList(const Value& heroes);
    void addEntry(const Value& entry, bool strikes); ///< of a story's actor; loadRoles() makes it
    void loadRoles();                                ///< brings the looks that are missing, then makes all who wait
    void hideOtherHero();
    void changeHeroWait();
    void sendGetRoleAgain();

    Hero* find(const std::string& name) const; ///< "citynpc_103", "user_2101"
    void leaderToTop();
    void refreshDummies() const;
    /// Out of the street and of every list; the clip goes back to its pool. True for one of City::_allHeroArr.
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
    Value _userArr = Value::list();  ///< who waits for a look
    bool _isNeedOtherPlayer = false; ///< they are asked for once the own heroes stand
    bool _isAskLocked = false;
};

} // namespace city
