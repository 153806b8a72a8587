/*
 * Fills a street with its folk, bosses, heroes and pets, and takes them out again. Rows of the
 * street's own table become actors at once. Entries from the server wait in _userArr, and bosses
 * without an atlas in _placeArr, until the loader is done and loadRoleTextureFinish() creates
 * them. New actors join the actor layer and one or more lists of City, so they have to leave
 * through deleteHero(), which knows all of these. After the player's own heroes have arrived, the
 * other players are requested.
 */
#include "city/Actors.h"

#include "battle/Battle.h"
#include "battle/phases/Loading.h"
#include "city/City.h"
#include "city/Dummy.h"
#include "city/Jobs.h"
#include "city/Kinds.h"
#include "city/Looks.h"
#include "city/TalkTip.h"
#include "data/Common.h"
#include "data/HeroClass.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"
#include "windows/goals/NewGuide.h"
#include "wire/DataSendPack.h"
#include "wire/GameDebug.h"

#include <fmt/format.h>
#include <set>

namespace city
{

constexpr size_t kLooks = 4; ///< outfits of other players; the rest of a list gets the outfit of the player's leader
constexpr int kPetHeight = 100;
constexpr const char* kPlaces = "SELECT cl.*, r.Pic, r.RoleId, r.Speed, r.CityId AS PicChapterId "
                                "FROM citylayout cl, res r WHERE cl.ResId = r.Id";

static bool isOwn(const Value& entry) { return entry["UserId"] == Common::userId; }
/// Whether the player's own heroes are in the list. Somebody who came before them may be its first entry.
static bool hasOwn(const Value& entries)
{
    for (const Value& entry : entries)
        if (isOwn(entry)) return true;
    return false;
}

/// The player can hide other players and their pets; never street folk, monsters and the actors of a story.
static bool isHidden(const HeroClip& clip) { return Common::isHiderOtherHero && clip._userId > 0 && !clip.isOwn(); }

static std::string lookOf(const Value& entry)
{
    // An entry without a fashion wears outfit 1: role 3 with FashionId 0 gives "3_1".
    int fashion = entry["FashionId"].toInt();
    return fmt::format("{}_{}", entry["RoleId"].toInt(), fashion ? fashion : 1);
}

Actors::Actors(City& city) : _city(city)
{
    _roleQueueLoader = make<QueqeLoader>(&city, [this](LoadedEvent& loaded) { resLoadComplete(loaded); });
}

// A child of that name that isn't a Hero counts as not found.
Hero* Actors::find(const std::string& name) const { return dynamic_cast<Hero*>(actorLayer()->child(name)); }

void Actors::leaderToTop()
{
    if (Hero* leader = _city._myHero.get()) actorLayer()->add(leader);
}

// The street's own --------------------------------------------------------------------------------

void Actors::loadStreet(int streetId)
{
    // Rows that aren't marked IsShow are left out here, but loadNpc() can still create them,
    // because npcRow() doesn't ask for the mark.
    for (const Value& row :
         SQLite::queryById(std::string(kPlaces) + " AND cl.IsShow = 1 AND cl.CityStreetId = :id", streetId))
        doLoadNpc(row);
    leaderToTop();
}

Value Actors::npcRow(int cityLayoutId)
{
    return SQLite::rowById(std::string(kPlaces) + " AND cl.Id = :id", cityLayoutId);
}

Hero* Actors::loadNpc(int cityLayoutId)
{
    Value row = npcRow(cityLayoutId);
    return row.isAbsent() ? nullptr : doLoadNpc(row);
}

/// Bosses use the atlas of their fights.
static std::string bossLook(const Value& row)
{
    int role = row["RoleId"].toInt();
    return battle::isBossRole(role) ? fmt::format("{}_1", role) : "";
}

static std::string atlasOf(const Value& row)
{
    // doLoadNpc() doesn't wait for a boss's atlas. If it isn't loaded, he is drawn from the atlas
    // of the street like everybody else.
    if (std::string look = bossLook(row); isLookLoaded(look)) return look;
    return row["PicChapterId"].toInt() > 0 ? Common::cityPic : "citynpc";
}

/// A boss waits for his atlas.
void Actors::addPlace(const Value& row)
{
    std::string look = bossLook(row);
    if (look.empty() || isLookLoaded(look)) {
        doLoadNpc(row);
        return;
    }
    // Stored before loadRoles(), which creates those who wait at once if the queue is empty.
    _placeArr.push(row);
    queueLook(look);
    loadRoles();
}

std::vector<std::string> Actors::bossLooks(int streetId)
{
    std::vector<std::string> looks;
    // Unlike loadStreet(), this includes rows that aren't shown. Two bosses with the same role
    // give the same name twice.
    for (const Value& row : SQLite::queryById(std::string(kPlaces) + " AND cl.CityStreetId = :id", streetId))
        if (std::string look = bossLook(row); !look.empty()) looks.push_back(look);
    return looks;
}

Ref<Hero> Actors::makeNpc(const Value& row)
{
    std::string atlas = atlasOf(row);
    Ref<Hero> hero = makeActor("citynpc_" + row["Id"].toText(), atlas, row["Pic"].toText());
    if (!hero) return nullptr;
    // Marks somebody who belongs to no player. isHidden() and the clearing of old players both ask
    // for an id above 0, so they pass him by.
    hero->_hero->_userId = -1;
    hero->_hero->_roleId = row["RoleId"].toInt();
    hero->_id = row["Id"].toInt();
    hero->_resId = row["ResId"].toInt();
    hero->_resSortId = row["ResSortId"].toInt();
    return hero;
}

// With this limit, sums such as _initX + area stay far inside the range of int.
int pixels(const Value& sent) { return std::clamp(sent.toInt(), -100'000, 100'000); }

Hero* Actors::doLoadNpc(const Value& row)
{
    Ref<Hero> hero = makeNpc(row);
    if (!hero) return nullptr;
    HeroClip* clip = hero->_hero;
    // Street folk move at a third of the table's value, so 9 becomes 3. Players get RoleSpeed as
    // it is sent.
    clip->_roleSpeed = row["Speed"].toReal() / 3;
    clip->_isBoss = row["IsBoss"].toInt() == 1;
    hero->_streetId = row["SendCityStreetId"].toInt();
    const Kind& kind = kindOf(*hero);
    kind.dress(*hero, row);

    int area = pixels(row["PatrolArea"]);
    // The whole _px is subtracted here, but only half of it for players in makeHero(): MapX 500
    // with a _px of 60 gives 440 here and 470 there.
    hero->move(pixels(row["MapX"]) - clip->_px, pixels(row["MapY"]) - clip->_py);
    // Needs the final x, so it comes after move(). Only actors in the right half are turned.
    if (kind.looksInward && hero->_centerX() > _city._mapWidth / 2) clip->face(-1);
    // The patrol is centred on the starting place: x 440 and an area of 50 give 390 to 490. An
    // area of 0 or less means no patrol.
    hero->_initX = hero->_patrolX = int(hero->x());
    hero->_isPatrol = area > 0;
    hero->_patrolLeft = hero->_initX - area;
    hero->_patrolRight = hero->_initX + area;

    actorLayer()->add(hero);
    Common::gpuStage->roleRender->sortRoleLayerWithCity();
    _city._allHeroArr.push_back(hero);
    // Those who patrol join _otherHeroArr too, and so count towards Common::maxHeroNum and the
    // number handed to Dummy.
    if (hero->_isPatrol) {
        _city._otherHeroArr.push_back(hero);
        _city.jobs->movement.patrolAction(hero);
    }
    return hero;
}

// Players -----------------------------------------------------------------------------------------

void Actors::getCityUserList(const Value& heroes)
{
    // The flag is tested last, so an empty list or one with the player's own heroes doesn't use it
    // up. The loop walks a copy, because deleteHero() erases from the list itself.
    if (!heroes.empty() && !hasOwn(heroes) && std::exchange(_areOthersOld, false))
        for (Hero* hero : City::Heroes(_city._otherHeroArr))
            if (hero->_hero->_userId > 0 && !hero->_hero->isOwn()) deleteHero(hero);
    // The limit applies only when the leader is there. Before that, a crowd of patrolling street
    // folk must not keep him out.
    bool isFull = _city._myHero && int(_city._otherHeroArr.size()) >= Common::maxHeroNum;
    // In a town, others who come before the player's own heroes are still in the last street: those of this one are
    // only requested afterwards.
    bool isLate = !Common::isCityOut && !_city._myHero && !hasOwn(heroes) && !hasOwn(_userArr);
    if (heroes.empty() || isFull || isLate || _city.jobs->streets.isUnderWay()) return;
    // The others' list may begin with the player, too. Asking again then would never end.
    bool isOthers = std::exchange(_awaitsOthers, false) && find("user_" + heroes[0]["HeroId"].toText());
    // A list that begins with the player is the awaited answer only if that hero already stands
    // here. Otherwise it is his arrival, and the others are requested after loading.
    if (isOwn(heroes[0]) && !isOthers && !Common::isCityOut) _isNeedOtherPlayer = true;
    // Has to come before queueLook(), because it changes the RoleId and FashionId from which
    // lookOf() makes the name of the atlas.
    limitLooks(heroes);
    for (const Value& hero : heroes) {
        if (!isOwn(hero) && _city._isStorying) continue; // afterwards the street is requested again
        _userArr.push(hero);
        queueLook(lookOf(hero));
    }
    loadRoles();
}

void Actors::limitLooks(const Value& heroes) const
{
    std::set<std::string> looks;
    // Own entries go first, so that their outfits are counted before those of other players. Own
    // heroes and pets keep what they wear, yet their outfits count as well.
    for (bool own : {true, false})
        for (const Value& hero : heroes) {
            if (isOwn(hero) != own || !looks.insert(lookOf(hero)).second || looks.size() <= kLooks) continue;
            const RoleObj* leader = getLeaderRole();
            if (own || !leader || hero["IsPet"].toBool()) continue;
            hero.set("RoleId", leader->RoleId);
            hero.set("FashionId", leader->FashionId);
        }
    for (const Value& hero : heroes) {
        int role = hero["RoleId"].toInt();
        // These two join the team late in the story.
        bool isLate = role == HeroClass::Alchemist || role == HeroClass::Assassin;
        // Until the player has such a role in his own team, others with that role are shown in
        // outfit 1.
        if (!isOwn(hero) && isLate && !Common::mainUIWin->isHaveRole(role)) hero.set("FashionId", 1);
    }
}

void Actors::addEntry(const Value& entry, bool strikes)
{
    _userArr.push(entry);
    queueLook(lookOf(entry));
    // A fighter in a story needs a second atlas for his attacks, if his outfit has one.
    if (std::string attacks = attackAtlas(lookOf(entry)); strikes && !attacks.empty()) queueLook(attacks);
}

void Actors::queueLook(const std::string& look)
{
    if (!isLookLoaded(look))
        _roleQueueLoader->addLoaderQueue(ResLoaderObj::getResLoaderObject(1, "image/player/" + look, look));
}

void Actors::loadRoles()
{
    // With an empty queue no LoadedEvent would come to finish the work, so the actors are created
    // directly.
    if (_roleQueueLoader->hasLoaderList())
        _roleQueueLoader->startLoad();
    else
        loadRoleTextureFinish();
}

void Actors::resLoadComplete(LoadedEvent& loaded)
{
    // A texture that failed isn't stored, but the queue goes on. makeHero() then reports the
    // missing look, and a boss falls back to the atlas of the street.
    if (loaded.texture->isReady)
        Common::gpuStage->roleRender->_resTextureContainer[loaded.request->resName] = loaded.texture;
    // While the city isn't ready, the entries stay in their lists, and a later loadRoles() creates
    // them.
    if (loaded.isFinish && _city._isinitComplete) loadRoleTextureFinish();
}

void Actors::loadRoleTextureFinish()
{
    // Both lists are emptied before anybody is created, so entries that arrive meanwhile go to a
    // new list and not into the one being walked.
    Value places = std::exchange(_placeArr, Value::list());
    // Somebody may have created the same actor while the atlas was loading; a second one would
    // share his name.
    for (const Value& row : places)
        if (!find("citynpc_" + row["Id"].toText())) doLoadNpc(row);
    Value entries = std::exchange(_userArr, Value::list());
    if (!entries.empty()) {
        GameDebug::attempt("loadFinish:", 2283, [&] { addHero(entries); });
        // The leader is tested first, so the request stays pending until he stands in the street.
        if (_city._myHero && std::exchange(_isNeedOtherPlayer, false)) {
            _awaitsOthers = true;
            _city.jobs->protocol.sendOtherPlayer();
        }
    }
    if (hasOwn(entries) || !places.empty()) _city.jobs->autoWalk.newNpcByMove(); // the leader or the guard is new
    if (hasOwn(entries) && _city._myHero && Common::newGuideWin) Common::newGuideWin->getNpc();
    _city.jobs->movement.start();
    refreshDummies();
}

/// Adds passers-by to a quiet street, but not during a story.
void Actors::refreshDummies() const
{
    if (!_city._isStorying) Dummy::getInstance().fill(int(_city._otherHeroArr.size()));
}

void Actors::addHero(const Value& entries)
{
    for (const Value& entry : entries) makeHero(entry);
    // Only after the whole list, because a pet's entry may come before its owner's.
    placePets();

    // The street's people are there, so the fight that is still on screen can end.
    if (Common::battleWin && hasOwn(entries) && std::exchange(_city._isinitOpenCity, false) &&
        !(Common::newGuideWin && Common::newGuideWin->batteleId > 0 &&
          Common::fight.kind == BattleKind::Guide)) // that fight is only about to begin
        Common::battleWin->finallyClear();
    // From now on heroes appear where the server puts them. The ones just created in the wild
    // stood at the stored place from before the fight.
    Common::isFromBattle = false;
}

/// Does nothing if the hero is there already. Before a hero changes his outfit, the server removes him (10603).
void Actors::makeHero(const Value& entry)
{
    std::string name =
        entry["IsNpc"].toBool() ? "citynpc_" + entry["NpcId"].toText() : "user_" + entry["HeroId"].toText();
    std::string look = lookOf(entry);
    // Hands over to the one who is there, except when the leader's entry finds only an older copy
    // of him while the city has no leader yet.
    if (Hero* there = find(name)) {
        bool isLeaderMissing = !_city._myHero && isOwn(entry) && entry["IsHead"].toBool();
        if (!isLeaderMissing) return;
        deleteHero(there); // he came with a late message about the last street, where he followed
    }
    Ref<Hero> hero = isLookLoaded(look) ? makeActor(name, look, entry["RoleId"].toText()) : nullptr;
    if (!hero) return GameDebug::reportBugInfo("addHero:" + look, 2393);
    HeroClip* clip = hero->_hero;
    clip->_userId = entry["UserId"].toInt();
    clip->_roleId = entry["RoleId"].toInt();
    clip->_id = entry["Id"].toInt();
    clip->_roleSpeed = entry["RoleSpeed"].toReal();
    clip->_weight = entry["Weight"].toInt();
    clip->_petSortId = entry["PetSortId"].toInt();

    hero->setTouchable(false);
    hero->_resSortId = entry["ResSortId"].toInt();
    // MapX is the middle of a player's clip. The height is taken from the clip, not from the
    // entry.
    hero->move(pixels(entry["MapX"]) - clip->_px / 2, clip->groundY());
    // A pet ends here: it gets no order to walk and isn't entered in _allHeroArr.
    if (entry["IsPet"].toBool()) return addPet(hero, entry);

    if (isOwn(entry)) {
        addOwnHero(hero, entry);
    } else {
        _city._otherHeroArr.push_back(hero);
        // Actors of a story without a user id get no name from here.
        if (clip->_userId > 0) hero->addName(entry["Name"].toText());
        hero->setVisible(!isHidden(*clip));
    }
    // Only somebody with speed 0 takes his side from IsLeft.
    if (clip->_roleSpeed == 0 && entry["IsLeft"].toInt() == 1) hero->_hero->face(-1);
    // An EndX of 0 or less means that he stays where he is.
    if (int goal = pixels(entry["EndX"]); goal > 0) hero->walkTo(goal);
    actorLayer()->add(hero);
    Common::gpuStage->roleRender->sortRoleLayerWithCity();
    leaderToTop();
    _city._allHeroArr.push_back(hero);
}

void Actors::addOwnHero(Hero* hero, const Value& entry)
{
    HeroClip& clip = *hero->_hero;
    MainUIWin& hud = *Common::mainUIWin.get();
    if (Common::series == Series::Trial) hud.jobs->lineup.changeIsBattle(clip._roleId);
    // The leader is kept in _myHero and out of _otherHeroArr, so he doesn't count towards the
    // limit of heroes. Partners are in both _otherHeroArr and _myHeroArr.
    if (entry["IsHead"].toBool()) {
        _city._myHero = hero;
        const RoleObj* leader = getLeaderRole(); // the server may have refused him during the last fight, even silently
        if (leader && heroOf(clip._roleId) && !hud.jobs->lineup.isSwapped())
            hud.jobs->lineup.changeLeader(clip._roleId, leader->RoleId);
        if (!Common::isCityOut && !_city._isStorying) hero->addName(entry["Name"].toText());
        // Some servers name the pet only in its own record, which may come first.
        if (_city._myPetTalk && clip._petSortId) _city._myPetTalk->setPetSortId(clip._petSortId);
    } else {
        _city._otherHeroArr.push_back(hero);
        _city._myHeroArr.push_back(hero);
    }
    if (hud.isHaveTwoLeader())
        GameDebug::reportBugInfo(
            fmt::format("出现两个队长:{} {} {}", clip._roleId, clip._userId, entry["HeroId"].toText()));
    if (Common::battleWin && Common::battleWin->_myHero) Common::battleWin->_myHero->recycle();

    RoleObj* slot = heroOf(clip._roleId);
    if (!slot) return;
    // In town the side he faced in the wild is forgotten. It has to be reset before the next line
    // reads it.
    if (!Common::isCityOut) slot->ScaleX = 1;
    if (slot->ScaleX < 0) hero->_hero->face(-1);
    // Back from a fight he stands where the slot says. Facing left, he is moved by his _px: MapX
    // 500 and a _px of 60 give 440.
    if (Common::isFromBattle && Common::isCityOut)
        hero->setX(slot->MapX - (slot->ScaleX < 0 ? clip._px : 0));
    else if (Common::newGuideSortId == NewGuideSort::Battle)
        hero->setX(slot->MapX);
}

void Actors::addPet(Hero* pet, const Value& entry)
{
    pet->_isPet = true;
    pet->setY(pet->y() - kPetHeight);
    if (isOwn(entry)) {
        _city._myPet = pet;
        // If the leader isn't there yet, the pet keeps the place from its entry; placePets()
        // leaves own pets alone.
        if (_city._myHero) pet->setX(_city._myHero->x());
        int sort = entry["PetSortId"].toInt();
        _city._myPetTalk = make<TalkTip>();
        _city._myPetTalk->setPetSortId(sort);
        pet->addSign(_city._myPetTalk, _city._myPetTalk->x(), -35);
        if (Common::isFirstMove) _city._myPetTalk->show(sort, Common::isCityOut ? TalkTip::Outside : TalkTip::InTown);
    } else {
        pet->setVisible(!isHidden(*pet->_hero));
    }
    actorLayer()->add(pet);
    // Pets are in this list but not in _allHeroArr, which is why clear() goes through both.
    _city._otherHeroArr.push_back(pet);
}

/// Places the pets of other players beside their owners.
void Actors::placePets()
{
    for (Hero* pet : _city._otherHeroArr) {
        if (!pet->_isPet || pet->_hero->isOwn()) continue;
        for (int i = 0; i < actorLayer()->count(); ++i) {
            auto* owner = dynamic_cast<Hero*>(actorLayer()->childAt(i));
            // Partners share the user id of their leader, so the first hero on the layer with that
            // id counts as the owner.
            if (!owner || !owner->_hero || owner->_isPet || owner->_hero->_userId != pet->_hero->_userId) continue;
            // The pet stays on the side where it is. With an owner at 300 whose _px is 60, a pet
            // at 900 gets 360 + PetGap, and one at 100 gets 300 - PetGap. Within PetReach of that
            // place it isn't moved.
            double goal = owner->x() + (owner->x() <= pet->x() ? owner->_hero->_px + Hero::PetGap : -Hero::PetGap);
            if (std::abs(pet->x() - goal) > Hero::PetReach) pet->setX(goal);
            break;
        }
    }
}

void Actors::hideOtherHero()
{
    for (Hero* hero : _city._otherHeroArr) hero->setVisible(!isHidden(*hero->_hero));
    Dummy::getInstance().fill();
}

void Actors::changeHeroWait()
{
    // A standing leader without a journey is left alone, since pause() would also start the timer
    // that looks for his next goal.
    bool isMoving = _city._myHero && _city._myHero->_hero->_actionType != ActionType::Wait;
    if (isMoving || _city.jobs->autoWalk.isUnderWay()) _city.jobs->autoWalk.pause();
}

void Actors::sendGetRoleAgain()
{
    // The lock is tested last and so is taken only when a request really goes out. Further calls
    // in the next 3 seconds do nothing.
    if (_city._isStorying || _city.jobs->streets.isUnderWay() || std::exchange(_isAskLocked, true)) return;
    DataSendPack::SendData(10600, _city._tempNpcId);
    after(&_city, 3s, [this] { _isAskLocked = false; });
}

// Leaving -----------------------------------------------------------------------------------------

static void removeRows(const Value& list, const char* key, const Value& id)
{
    // Repeats until no row is left, because the same id may wait more than once. A row left behind
    // would be created after its actor had gone.
    for (int row; (row = findRow(list, key, id)) >= 0;) list.removeAt(row);
}

void Actors::sendAway(const Value& heroId)
{
    removeRows(_userArr, "HeroId", heroId);
    deleteHero(find("user_" + heroId.toText()));
}

void Actors::removePlace(const Value& id)
{
    removeRows(_placeArr, "Id", id);
    deleteHero(find("citynpc_" + id.toText()));
}

bool Actors::deleteHero(Hero* hero)
{
    if (!hero) return false;
    // Keeps him alive until dispose() is done, even if the lists and the layer held the last
    // references.
    Ref<Hero> keep(hero);
    auto isHero = [=](const ForwardRef<Hero>& other) { return other.get() == hero; };
    std::erase_if(_city._otherHeroArr, isHero);
    std::erase_if(_city._myHeroArr, isHero);
    // Only this list decides the result, so deleting a pet returns false.
    bool stood = std::erase_if(_city._allHeroArr, isHero) > 0;
    hero->removeFromParent();
    hero->dispose();
    return stood;
}

void Actors::clear()
{
    _userArr = Value::list();
    _placeArr = Value::list();
    // deleteHero() takes each one out of both lists, so the second pass finds just those who were
    // never in the first, such as pets.
    for (City::Heroes* heroes : {&_city._allHeroArr, &_city._otherHeroArr})
        while (!heroes->empty()) deleteHero(heroes->back());
}

} // namespace city
