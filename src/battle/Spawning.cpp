/*
 * Turns the fighters of a wave's record into figures on the stage. addRoleNpc sorts the records
 * and builds the fighters one by one: each gets its values, its side's list, a place and its
 * strength, in that order, since later steps read what earlier ones set. Special fights and
 * lessons then overwrite the place. When all stand, the common list is rebuilt, the fighters learn
 * their targets and the loading flag falls. Enemies that were left hidden come in small groups
 * near the leader, on a timer. _index, shared by the placing methods, spreads the fighters of one
 * pass.
 */
#include "battle/Spawning.h"

#include "battle/Battle.h"
#include "battle/Camera.h"
#include "battle/Clocks.h"
#include "battle/Loading.h"
#include "battle/Marks.h"
#include "battle/Mind.h"
#include "battle/Rounds.h"
#include "battle/Scroll.h"
#include "city/City.h"
#include "data/Common.h"
#include "data/Identifiers.h"
#include "data/IncClass.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "hud/MainUIWin.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"
#include "stage/RoleRender.h"
#include "windows/goals/NewGuide.h"

#include <fmt/format.h>

namespace battle
{

// Role ids 1 to 5 are heroes; takeStrength and placeOwn treat the rest differently.
constexpr int kTownRole = 3010, kFirstOther = 6;
constexpr int kPetHeight = 100;
constexpr Ms kRevealPause = 500ms;
constexpr double kMonsterShare = 0.9; ///< of its reach, sight and speed
constexpr int kStagesWithoutAmbush = 7;

static Container& layer() { return *Common::gpuStage->roleRender->_roleSprite; }
static int between(int low, int high) { return int(IncClass::randomNumber(low, high)); }
static bool isHeroRole(int roleId) { return roleId > 0 && roleId < kFirstOther; }

static void face(HeroClip& army, int side)
{
    // changeDir follows the new sign, and is spared where the fighter already looks that way.
    if (army._scaleX == side) return;
    army._scaleX = side;
    army.changeDir();
}

// One pass -----------------------------------------------------------------------------------------------------

void Spawning::addRoleNpc(const Value& records)
{
    std::vector<Value> armies;
    for (const Value& record : records) armies.push_back(record);
    // The order decides the places and also who is built first. Partners and allies are placed in
    // relation to the leader, so he has to come before them.
    std::ranges::stable_sort(armies, {}, [](const Value& army) { return army["Position"].toInt(); });
    // In this step the highest RoleId comes first; the sort is stable, so equal ones keep the
    // order of their positions.
    if (Common::newGuideSortId == NewGuideSort::Battle && Common::step == 29)
        std::ranges::stable_sort(armies, std::greater(), [](const Value& army) { return army["RoleId"].toInt(); });
    // Both belong to one pass: the counter that alternates the sides, and the sign that the
    // touched monster has not been found yet.
    _index = 0;
    _isFirstHitArmy = true;
    City* city = Common::cityWin.get();
    if (city) city->deleteHero(city->_myPet.get());

    int place = 0;
    for (const Value& army : armies) {
        // Counted from 1, and pets or fighters that could not be built use up a number too. The
        // third record stands 240 from its edge.
        ++place;
        if (army["IsPet"].toBool())
            addPet(army);
        else
            addSingleRoleNpc(army, 80 * place);
    }
    // Comes after the loop, because takeOver and placeStreetMonster still need the town's figures.
    if (Common::cityWin) Common::cityWin->finallyClear(_battle._battleType);
    if (Common::newGuideWin) Common::newGuideWin->batteleId = 0;
    // Rebuilt from both sides' lists in each pass, so that a new wave's fighters are in it and
    // nobody is in it twice.
    _battle._allArmyArr.clear();
    _battle._allArmyArr.append(_battle._myArmyArr);
    _battle._allArmyArr.append(_battle._enemyArmyArr);

    HeroClip* leader = _battle._myHero.get();
    if (!leader) return endWithoutLeader(records);
    // In the first wave of this raid the town's place overrides placeOwn: everybody else on its
    // side starts 100 to the left of its centre.
    if (Common::isExpRaid && _battle._loading->_isFirstBackUp)
        for (HeroClip* town : _battle._myArmyArr)
            if (town->_roleId == kTownRole)
                for (HeroClip* army : _battle._myArmyArr)
                    if (army != town) army->setX(town->_centerX() - 100);
    // The picture jumps to the leader just for the first wave; scrollInside keeps the screen
    // within the map. In later waves it stays where the player sees it.
    if (_battle._loading->_isFirstBackUp)
        Common::gpuStage->mainRender->setMapRoleX(
            int(scrollInside(scrollTo(leader->_centerX()), _battle._minMapX, _battle._maxMapX)));
    layer().add(leader);
    // Targets are given out before the loading flag falls, so the fight doesn't go on with
    // fighters who have none.
    _battle._mind->setAIObject();
    _battle._isLoading = false;

    // advanceGuide changes Common::step, so the checks below use copies from before. Thus one pass
    // advances the guide at most once: from step 4 it comes to 5, and that step also clears the
    // finger.
    int sort = Common::newGuideSortId, step = Common::step;
    if (sort == NewGuideSort::Battle && (step == 4 || step == 16 || step == 29 || step == 31)) {
        advanceGuide(1);
        if (Common::step == 5 && Common::newGuideWin) Common::newGuideWin->clearfingerClick();
    }
    if (sort == NewGuideSort::Battle && step == 19) advanceGuide(3);
    bool isLesson =
        sort == NewGuideSort::BattlePart2 || sort == NewGuideSort::BattlePart4 || sort == NewGuideSort::BattlePart5;
    if (isLesson && step == 2) advanceGuide(1);
    // Asks for all enemies; if none is hidden, this ends at once.
    showArmyByNum(_battle._enemyArmyArr.size());
    _battle.initGuild3();
}

/// A leader whose pictures are missing costs nobody a defeat.
void Spawning::endWithoutLeader(const Value& records)
{
    // If the records do name a leader of this player, building him has failed, and the window
    // closes once this pass is over. Otherwise he has no leader in this fight, and it ends as lost
    // below.
    for (const Value& record : records)
        if (record["UserId"].toInt() == Common::userId && leads(record))
            return void(after(&_battle, 0ms, [this] { _battle.closeWin(); }));
    _battle._isReadyOver = true;
    Common::isStop = Common::isComboSkill = false;
    _battle.changeFirendButton(false, false);
    _battle._clocks->stopFight();
    _battle._rounds->sendBattleOver(0);
}

// One fighter --------------------------------------------------------------------------------------------------

/// The guild's heroes stand in for the player's.
bool Spawning::isLent() const
{
    bool lends = Common::isExpRaid || Common::isMatRaid || _battle._battleType == BattleKind::GuildChallenge ||
                 _battle._battleType == BattleKind::TeamRaid;
    // Without a guild the player fights with his own heroes even in these kinds.
    return lends && Common::userGuildId > 0;
}

bool Spawning::leads(const Value& record) const
{
    // Where heroes are lent, in towers and in the arena, the first position makes the leader;
    // elsewhere the record's own mark does.
    bool byPlace = isLent() || Common::isTowers || _battle._battleType == BattleKind::Arena;
    return byPlace ? record["Position"].toInt() == 1 : record["IsHead"].toBool();
}

HeroClip* Spawning::build(const Value& record, bool isOwn)
{
    // Everybody on the player's side and every model has an atlas of his own, such as "3_2". The
    // rest share the soldiers' atlas and, below, their skill atlas.
    bool isModelled = isOwn || isModel(record);
    std::string look = isModelled ? lookOf(record) : _battle._loading->_npcResKey;
    Ref<HeroClip> army = Common::gpuStage->roleRender->addHero(look, record["RoleId"].toText() + "_1");
    // Without a figure the callers leave this record out and go on with the next one.
    if (!army) return nullptr;
    army->_resName = look;
    if (!isModelled) army->_skillResKey = _battle._loading->_npcSkillResKey;
    return army;
}

HeroClip* Spawning::addSingleRoleNpc(const Value& record, int baseX)
{
    bool isOwn = _battle.isOwnSide(record["Camps"].toInt());
    // In this lesson the leader fights alone, so his partners are not even built.
    if (isOwn && Common::newGuideSortId == NewGuideSort::BattlePart2 && !record["IsHead"].toBool()) return nullptr;
    HeroClip* army = build(record, isOwn);
    if (!army) return nullptr;
    // Has to come first: side, leadership, place and strength are worked out from these fields.
    takeRecord(*army, record);
    bool isOwnLeader = isOwn && army->isOwn() && leads(record);
    // Allies on the player's side may be leaders as well, but _myHero is the player's own. Enemies
    // are not marked, even if their record says so.
    army->_isLeader = isOwnLeader || (isOwn && !army->isOwn() && record["IsHead"].toBool());
    if (isOwnLeader) _battle._myHero = army;
    army->_skillInfos = army->setSkillInfo(record["SkillInfos"]);
    (isOwn ? _battle._myArmyArr : _battle._enemyArmyArr).add(army);
    // Decided before placeEnemy, which gives a hidden soldier no place in an ordinary fight.
    // Models are not hidden.
    if (!isOwn && !isModel(record)) army->setVisible(staysVisible());
    if (isOwn)
        placeOwn(*army, record, baseX);
    else
        placeEnemy(*army, baseX);
    takeStrength(*army, record);

    // The player steers a leader with a user behind him, unless the AI has taken over his hero.
    army->_isUserControl = army->_userId > 0 && army->_isLeader && !Common::hasAiOnMyHero;
    // Replaces the place from above: the first camp stands between 750 and 900, the other between
    // 1100 and 1250, looking left.
    if (_battle._battleType == BattleKind::ArenaTeams) {
        bool isLeft = army->_camps == 1;
        army->setX((isLeft ? 700 : 1050) + between(50, 200));
        if (!isLeft) face(*army, -1);
    }
    // y grows downwards, so the building's layer and the height of flight lift the fighter off the
    // ground.
    army->setY(army->groundY() - record["BuildLayer"].toInt() - army->_distaneY);
    if (_battle._battleType == BattleKind::Guide && !isOwnLeader) placeForGuide(*army);
    if (army->_roleId == kTownRole) placeTown(*army);
    // Needs the final place, because the effect plays there. Hidden fighters get theirs when they
    // are revealed.
    if (army->visible()) showNewcomer(*army);
    return army;
}

void Spawning::takeRecord(HeroClip& army, const Value& record)
{
    auto number = [&](const char* key) { return record[key].toInt(); };
    army._id = number("Id");
    army._userId = number("UserId");
    army._heroId = number("HeroId");
    army._baseBodyPro = army._heroId > 0 ? record["BaseBody_Pro"].toReal() : 0;
    army._roleId = number("RoleId");
    army._camps = number("Camps");
    army._name = record["Name"].toText();
    army._lv = number("Lv");
    army._armySortId = number("ArmySortId");
    army._buildSortId = number("BuildSortId");
    army._buildNum = number("BuildNum");
    army._hitRecover = number("HitRecover");
    army._weight = number("Weight");
    army._roleSpeed = record["RoleSpeed"].toReal();
    army._area = number("Area");
    army._atkArea = number("AtkArea");
    army._atk = number("Atk");
    army._mAtk = number("MAtk");
    army._def = number("Def");
    army._mDef = number("MDef");
    army._crit = record["Crit"].toReal();
    army._aiSort = number("AiSort");
    army._atkTrend = number("AtkTrend");
    army._aiSkillLuck = record["AISkillLuck"].toReal();
    army._isBoss = record["IsBoss"].toBool();
    army._isNpc = record["IsNpc"].toBool();
    army._haveGameMoney = number("Res_GameMoney");
    army._havaMoney = number("Res_Money");
    army._haveExp = number("Res_Exp");
    army._goodList = record["GoodsList"];
    army._distaneY = record["FlyNum"].toReal();
    army._atkType = number("AtkType");
    army._buffPic = record["BuffPic"].toText();
    // Without a user it is a monster, and its reach and sight are cut to whole numbers: 305 * 0.9
    // = 274.5 becomes 274.
    if (army._userId == 0) {
        army._roleSpeed *= kMonsterShare;
        army._area = int(army._area * kMonsterShare);
        army._atkArea = int(army._atkArea * kMonsterShare);
    }
    // The town carries the boss mark too, but doesn't make this a boss fight.
    if (army._isBoss && army._roleId != kTownRole) _battle.isHaveBoss = true;
}

/// HP and MP. The player's heroes bring their own, all others have the record's.
void Spawning::takeStrength(HeroClip& army, const Value& record)
{
    auto take = [&](int maxHp, int hp, int maxMp, double mp) {
        // Both maxima are set before the current values, so that the setters already work with the
        // new limits.
        army.maxHp = maxHp;
        army.maxMp = maxMp;
        army.setNowHp(hp);
        army.setNowMp(mp);
    };
    int maxHp = record["MaxHp"].toInt(), maxMp = record["MaxMp"].toInt();
    // Soldiers, monsters and the town start at full strength, and so does everybody in step 26.
    if (!isHeroRole(army._roleId) || Common::step == 26) return take(maxHp, maxHp, maxMp, maxMp);

    army._position = record["Position"].toInt();
    // Duelists start full, with their HP multiplied; MP is not.
    if (Common::isArena) return take(maxHp * Common::ArenaTimes, maxHp * Common::ArenaTimes, maxMp, maxMp);
    bool isOwnSide = _battle.isOwnSide(army._camps), isTeamRaid = _battle._battleType == BattleKind::TeamRaid;
    MainUIWin& hud = *Common::mainUIWin.get();
    // The stored hero of this role, looked for just where the fighter is the player's or lent to
    // him. It stays null for opponents and for allies in ordinary fights, and they take the
    // record's values at the end.
    RoleObj* slot = isOwnSide && (army.isOwn() || isLent()) ? heroOf(army._roleId) : nullptr;
    if (slot && record["IsHire"].toBool()) {
        army._isHire = true;
        hud.refreshTempData(record);
        return take(maxHp * Common::ArenaTimes, maxHp * Common::ArenaTimes, maxMp, maxMp); // as his opponent has
    }
    // Lent heroes bring the record's strength into the first wave; afterwards their stored values
    // count, so that wounds last from wave to wave.
    bool isFirstLent = isOwnSide && isLent() && _battle._loading->_isFirstBackUp && (slot || isTeamRaid);
    if (isFirstLent) hud.refreshTempData(record);
    // Looked up again after refreshTempData, so in a team raid an ally's role can be found here
    // even if there was no slot. He then takes the stored maxima for HP, but his MP from the
    // record.
    if (const RoleObj* lent = heroOf(army._roleId); isFirstLent && isTeamRaid && lent) {
        if (slot) return take(lent->AllMaxHp(), lent->AllMaxHp(), lent->AllMaxMp(), lent->AllMaxMp());
        return take(lent->AllMaxHp(), lent->AllMaxHp(), maxMp, record["NowMp"].toInt());
    }
    if (slot && !isFirstLent) {
        if (int more = std::abs(int(slot->AllMaxHp() / Common::ArenaTimes) - maxHp)) slot->PassveAddHp = more;
        int now = int(slot->NowHp() * Common::ArenaTimes); // it was stored before a duel multiplied it
        // With ArenaTimes 3 and a maximum of 1500, a stored 400 becomes 1200 and is taken, while
        // 600 would be 1800 and is cut to 1500.
        return take(slot->AllMaxHp(), std::min(now, slot->AllMaxHp()), slot->AllMaxMp(), slot->NowMp());
    }
    take(maxHp * Common::ArenaTimes, record["NowHp"].toInt() * Common::ArenaTimes, maxMp, record["NowMp"].toInt());
}

// The player's side --------------------------------------------------------------------------------------------

void Spawning::placeOwn(HeroClip& army, const Value& record, int baseX)
{
    const RoleObj* slot = heroOf(army._roleId);
    // Plain story fights line the heroes up by their number in the list. Others continue from the
    // stored MapX, which setBounds has set for a street, so at 50 the hero starts at 100.
    bool isStory = _battle._battleType == BattleKind::Story && !Common::isTrialRaid && !Common::isTowers;
    if (!isHeroRole(army._roleId))
        army.setX(record["MapX"].toInt());
    else
        army.setX(slot && !isStory ? slot->MapX + 50 : baseX);

    bool isLeader = _battle._myHero == &army;
    if (army.isOwn()) {
        // On a way to the left the leader looks left and starts exactly at his MapX. With the 50
        // from above, 1980 would become 2030, beyond the end of the stage.
        if (isLeader && _battle._goArea < 0) {
            face(army, -1);
            if (slot) army.setX(slot->MapX);
        }
        if (slot && slot->ScaleX < 0) face(army, 1);
        takeOver(army, record["IsHead"].toBool() || record["Position"].toInt() == 1);
    } else if (HeroClip* leader = _battle._myHero.get()) {
        // An ally walks to somewhere within 200 of the leader: for a leader at 500, between 300
        // and 700. If there is no leader yet, he stays where he was placed.
        army.moveTo(int(leader->x()) + between(-200, 200));
    }
}

/// The town's hero gives way to the fighter.
void Spawning::takeOver(const HeroClip& army, bool isLeader)
{
    City* city = Common::cityWin.get();
    if (!city) return;
    if (isLeader) return void(city->deleteHero(city->_myHero.get()));
    // Partners are matched by role, as the town's figures are not the fighters themselves.
    for (Hero* hero : City::Heroes(city->_myHeroArr))
        if (hero->_hero->_roleId == army._roleId) city->deleteHero(hero);
}

void Spawning::addPet(const Value& record)
{
    std::string name = "user_" + record["HeroId"].toText();
    // The name holds the owner's hero id. A pet that is still on the layer from an earlier wave is
    // kept, and no second one is built.
    if (layer().child(name)) return;
    // Built as if on the player's side, whoever owns it, so that it gets its own look and not the
    // soldiers'.
    HeroClip* pet = build(record, true);
    if (!pet) return;
    pet->setName(name);
    pet->setTouchable(false);
    pet->_isPet = true;
    pet->_userId = record["UserId"].toInt();
    pet->_roleId = record["RoleId"].toInt();
    pet->_id = record["Id"].toInt();
    pet->_camps = record["Camps"].toInt();
    pet->_atk = record["Atk"].toInt();
    pet->_roleSpeed = record["RoleSpeed"].toReal();
    pet->_atkArea = record["AtkArea"].toInt();
    pet->_skillInfos = pet->setSkillInfo(record["SkillInfos"]);
    pet->setY(pet->groundY() - kPetHeight);
    // A pet joins neither side's list, so it doesn't count as a fighter. The player's own one is
    // remembered and starts at his leader, if he has been built already.
    if (!pet->isOwn()) return;
    _battle._myPet = pet;
    if (_battle._myHero) pet->setX(_battle._myHero->x());
}

// The other side -----------------------------------------------------------------------------------------------

void Spawning::placeEnemy(HeroClip& army, int baseX)
{
    placeDepth(army);
    // Holds until the touched monster has been found; the enemies after it are placed by the rules
    // below.
    if (_isFirstHitArmy && Common::nowFightHero && Common::cityWin) return void(placeStreetMonster(army, baseX));

    int left = _battle._minMapX, right = _battle._maxMapX, guide = Common::newGuideSortId;
    bool isGuided = guide == NewGuideSort::Battle || guide == NewGuideSort::BattlePart2 ||
                    guide == NewGuideSort::BattlePart3 || guide == NewGuideSort::BattlePart4 ||
                    guide == NewGuideSort::BattlePart5;
    if (Common::isExpRaid) {
        // The waves change sides. With a stage from 0 to 2000 and a baseX of 80, an even round
        // puts the fighter at 1870 and an odd one at 180.
        bool isEven = _battle._battleInfo["NowRound"].toInt() % 2 == 0;
        army.setX(isEven ? right - baseX - 50 : left + baseX + 100);
    } else if (isGuided) {
        army.setX(_index++ % 2 == 0 ? right - baseX - 100 : left + baseX + 200);
    } else if (!army.visible()) {
        return; // until it is revealed
    } else if (_battle._goArea < 0) {
        // On a way to the left the enemies wait at the left end and look right, so _px is
        // subtracted; for those who are turned left below it is added.
        army.setX(left + baseX - army._px);
    } else {
        face(army, -1);
        bool isAround = Common::isTowers || Common::isMatRaid;
        int side = _index++ % 2 == 0 ? 1 : -1;
        // In towers and this raid they surround the middle: on a stage up to 2000, a baseX of 160
        // gives 1160 or 840, plus _px. Otherwise they line up from the right end.
        army.setX(isAround ? right / 2 + side * baseX + army._px : right - baseX + army._px);
    }
}

/// The monster that was touched fights where it stood, the others come from both sides.
bool Spawning::placeStreetMonster(HeroClip& army, int baseX)
{
    // The caller has checked that there is such a monster and a town.
    Hero& monster = *Common::nowFightHero.get();
    if (army._armySortId != monster._resId) {
        army.setX(_index++ % 2 == 0 ? _battle._maxMapX - baseX - 100 : _battle._minMapX + baseX + 200);
        return false;
    }
    bool facedLeft = monster._hero && monster._hero->_scaleX < 0;
    if (facedLeft) face(army, -1);
    army.setX(Common::nowEnemyMapX + (facedLeft ? 2 * army._px : 0));
    // It was already in sight when it was touched, so it doesn't wait to be revealed like other
    // soldiers.
    army.setVisible(true);
    // The town's figure goes last, after its direction has been read; `monster` must not be used
    // from here on.
    Common::cityWin->deleteHero(&monster);
    _isFirstHitArmy = false;
    return true;
}

void Spawning::placeDepth(HeroClip& army)
{
    int place = 0;
    // Index 0 lies behind all others. In this raid a fighter goes further to the front: with 4 on
    // the layer to index 3, with more than 6 to index 5.
    if (Common::isExpRaid && army._roleId != kTownRole) place = layer().count() > 6 ? 5 : layer().count() - 1;
    layer().setIndex(&army, place);
}

void Spawning::placeTown(HeroClip& town)
{
    town.setX(Common::gpuStage->mapRender->_mapBg3->width() / 2 - 100);
    // The bar hangs 80 above the town and is centred by its pivot. It reads the town's y, so the
    // height must have been set before.
    Container& bar = *_battle._towerHpBox;
    bar.setPivotX(bar.width() / 2);
    bar.move(town._centerX(), town.y() - 80);
    bar.setVisible(true);
    layer().add(&bar);
    layer().setIndex(&town, 0);
}

// Lessons ------------------------------------------------------------------------------------------------------

namespace
{
// AsIs leaves the fighter's two flags alone, Free clears both, Held sets both.
enum Hold { AsIs, Free, Held };
struct Lesson {
    int sort, step; ///< 0: any
    Hold hold;
    bool centresLeader;
    int distance, gap; ///< from the leader, and between those who stand there
};
// The first row that fits wins, so the rows for single steps must stand before the row with step 0
// of the same lesson.
constexpr Lesson kLessons[] = {
    {NewGuideSort::Battle, 5, Held, false, 320, 0},    {NewGuideSort::Battle, 9, Held, false, 30, 0},
    {NewGuideSort::Battle, 29, Held, false, 250, 50},  {NewGuideSort::Battle, 31, Held, false, -150, 0},
    {NewGuideSort::Battle, 19, Free, false, 0, 100},   {NewGuideSort::Battle, 0, AsIs, true, 0, 80},
    {NewGuideSort::BattlePart2, 0, Held, true, 0, 95}, {NewGuideSort::BattlePart3, 0, Held, true, 0, 20},
    {NewGuideSort::BattlePart4, 0, Held, true, 0, 95}, {NewGuideSort::BattlePart5, 0, Free, true, 0, 95},
};
} // namespace

void Spawning::placeForGuide(HeroClip& army)
{
    constexpr int kMiddle = 427;
    for (const Lesson& lesson : kLessons) {
        if (lesson.sort != Common::newGuideSortId || (lesson.step && lesson.step != Common::step)) continue;
        HeroClip* leader = _battle._myHero.get();
        // Without a leader the first two lessons leave the fighter where he is. This comparison
        // relies on the order of the NewGuideSort values.
        if (!leader && lesson.sort != NewGuideSort::BattlePart3 && lesson.sort < NewGuideSort::BattlePart4) return;
        if (leader && lesson.centresLeader) leader->setX(kMiddle);
        int distance = lesson.distance;
        // placeEnemy has already moved _index on for a guided enemy, so it grows by two for each
        // of them. In BattlePart2, with a gap of 95, the first enemy stands 95 from the leader and
        // the second 285.
        if (lesson.gap) distance += lesson.gap * _index++;
        if (lesson.step == 9) distance += between(0, 70);
        if (lesson.step == 19 && _index == 3) distance = 90; // the third one stands beside the second
        // In the last two lessons a missing leader puts everybody at 427.
        if (!leader && lesson.sort != NewGuideSort::BattlePart3) distance = 0;
        if (lesson.step == 29) face(army, -1);
        army.setX((leader ? leader->x() : kMiddle) + distance);
        // Held fighters may not act, and count as steered by the user; free ones are left to
        // themselves.
        if (lesson.hold != AsIs) army._isNotAllowAction = army._isUserControl = lesson.hold == Held;
        return;
    }
}

// Those who arrive later ---------------------------------------------------------------------------------------

bool Spawning::staysVisible() const
{
    // Raids, towers, later steps, a fight that shows new skills and this stage have all soldiers
    // in view from the start; elsewhere they appear bit by bit.
    return Common::isExpRaid || Common::isMatRaid || Common::isTowers || Common::step > 1 ||
           !Common::getNewGuideSkillArr.empty() || Common::groupCityStreetId == kStagesWithoutAmbush;
}

void Spawning::showNewcomer(HeroClip& army)
{
    _battle._marks->addIcon(&army);
    // The small map shows everybody, but the effect of arrival belongs to monsters: no user behind
    // them and no NPC mark.
    if (army._userId != 0 || army._isNpc) return;
    Common::gpuStage->mainRender->addMovieAndDeleteByOnce2("newmonster", army._centerX(),
                                                           army._centerY() + army._py / 2 - 30, {}, 24);
}

int Spawning::shown() const
{
    return _battle._enemyArmyArr.count([](const HeroClip& army) { return army.visible(); });
}

void Spawning::showArmyByNum(int count)
{
    // A new wave may start this while the last one's timer still runs; cancelling keeps it to one
    // chain.
    cancel(_reveal);
    int visible = shown();
    if (visible == _battle._enemyArmyArr.size() || visible == count) return;
    // Of 8 hidden soldiers 3 come at once, 3 more after half a second and the last 2 after
    // another. If fewer are left than asked for, the extra calls find nobody.
    for (int i = visible <= 3 ? 3 : 2; i > 0; --i) showVisibleArmy();
    _reveal = after(&_battle, kRevealPause, [=, this] { showArmyByNum(count); });
}

void Spawning::showVisibleArmy()
{
    HeroClip* leader = _battle._myHero.get();
    if (!leader) return;
    // In the last wave but one the boss lets the others go first.
    bool isLastButOne = _battle._battleInfo["NowRound"] == _battle._battleInfo["MaxRound"];
    // The half is rounded down: of 7 enemies the boss waits while up to 3 are shown, and may come
    // from the fourth on.
    bool bossWaits = isLastButOne && shown() <= _battle._enemyArmyArr.size() / 2;
    for (HeroClip* army : _battle._enemyArmyArr) {
        if (army->visible() || (army->_isBoss && bossWaits)) continue;
        int centre = leader->_centerX();
        double x = between(centre - 300, centre + 300);
        // A fighter turned left reaches leftwards from his x, so x must be at least his width. One
        // who looks right is kept off the right bound.
        if (army->_scaleX < 0) x = std::max(x, army->width());
        if (army->_scaleX > 0) x = std::min(x, double(_battle._maxRoleX - army->_px - 100));
        // Near an end of the stage the choice from above is replaced. With a bound of 850 and the
        // leader at 1000, the newcomer appears ahead, from 1100 to 1300; with the leader at 1700,
        // behind him, from 1200 to 1500.
        if (x < _battle._minRoleX || centre < _battle._minRoleX + 200)
            x = between(centre + 100, centre + 300);
        else if (centre > 1650)
            x = between(centre - 500, centre - 200);
        army->setX(x);
        army->setVisible(true);
        army->setAlpha(0);
        tween(army, 0.4)->to(Prop::alpha, 1);
        showNewcomer(*army);
        // One call reveals one fighter; showArmyByNum decides how many calls follow each other.
        break;
    }
    // Targets are given out anew, now that another enemy is in view.
    _battle._mind->setAIObject();
}

} // namespace battle
