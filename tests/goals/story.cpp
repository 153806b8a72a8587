// The whole story, played by somebody who has only what it brings. He does what the finger, the guide and the tasks ask
// for, and fights with auto-battle. The seed decides which hero leads, and whether he makes his heroes stronger.
// STORY=10 plays that many; without it nobody plays, since one takes minutes.
#include "Chance.h"
#include "data/GoodsSort.h"
#include "data/GuideSteps.h"
#include "data/Team.h"
#include "GuideTest.h"
#include "server/Features.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/Team.h"

/// The parameter is the random seed.
class AnyStory : public GuideTest, public testing::WithParamInterface<int>, protected Chance
{
protected:
    AnyStory() : Chance(GetParam(), phone, habits) {}

    /// Waits for what he has opened or pressed: until no spinner shows, and the button isn't dimmed.
    void await(const std::string& button = "")
    {
        step(1), settle();
        auto isDimmed = [&] { return shown(button) && shown(button)->alpha() < 1; };
        EXPECT_TRUE(wait([&] { return !shown("busy") && !isDimmed(); })) << button;
    }
    /// Presses those of the controls that are shown, one after the other. False if none is.
    bool pressAll(const std::vector<std::string>& controls)
    {
        bool isAny = false;
        for (const std::string& name : controls)
            if (Node* control = shown(name)) isAny = true, tap(control), await(name);
        return isAny;
    }
    static std::string item(int sort)
    {
        constexpr const char* kItems[] = {"weaponImg_1", "clothesImg_1", "ringImg_1", "necklaceImg_1"};
        return kItems[std::clamp(sort, 1, 4) - 1];
    }

    // The tasks ----------------------------------------------------------------------------------------------------

    Value task() { return taskList(*server)[0]; }
    /// Adds the portraits of his heroes, the captain's first, then the strongest, and the button that begins the fight.
    static std::vector<std::string> withTeam(std::vector<std::string> way, const char* portrait, const char* begin)
    {
        std::vector<RoleObj*> heroes = ::team();
        std::ranges::sort(heroes, std::greater<>(),
                          [](const RoleObj* hero) { return std::pair(hero->IsHead, hero->AllPower()); });
        for (const RoleObj* hero : heroes) way.push_back(fmt::format("{}{}", portrait, hero->RoleId));
        way.push_back(begin);
        return way;
    }
    /// On to the next floor of the tower. If heroes have fallen there, he first starts again, which brings them back.
    /// That is possible once a day; until then he rests, because the others are too weak.
    std::vector<std::string> climb()
    {
        if (!Common::towerWin.isReady()) return {};
        bool hasFallen = !featureState(*server, "Tower")["Dead"].empty();
        if (hasFallen && today(*server)["TowerResets"].toInt()) return rest(), std::vector<std::string>{};
        if (hasFallen) return {"fightAgainBt", "enterBt1"};
        int floor = towerFloors(Common::nowTowLayer, Common::maxTowLayer).current;
        return withTeam({fmt::format("TowBox_{}", floor)}, "selectRole", "fightTowerBt");
    }
    /// The controls that lead through its window to what the task asks for.
    std::vector<std::string> way()
    {
        int target = task()["TargetId"].toInt();
        switch (task()["TaskSortId"].toInt()) {
        case TaskSort::ID_4_Intensify:
        case TaskSort::ID_38_EquipUp:
            return {item(target), "btn_goStrengthenBt", "btn_strengthenBt", "btn_jinjie2"};
        case TaskSort::ID_24_UpSkill:
            if (Common::nowTaskId == guide::kComboTask) return {"frendSkillBt", "frendSkillUpBt"};
            return {"skill_" + one(heroOfClass(*server, 1)["Skills"])["SkillId"].toText(), "upSkillBt", "skillLvBreak"};
        case TaskSort::ID_44_Elite:
            return withTeam({fmt::format("box_{}", target), "flyMapBt"}, "role", "fightBt");
        case TaskSort::ID_46_Trial:
            return climb();
        case TaskSort::ID_27_1v1:
            return {"rolePvpBt", "playerStand5", "gotoRolePvpBt"};
        case TaskSort::ID_31_BuyGoods:
            return {"shopList", "buyItemBt"};
        case TaskSort::ID_32_UseMoneyTree:
            return {"costbuttenBt"};
        }
        return {};
    }

    // His heroes ---------------------------------------------------------------------------------------------------

    static bool hasGold() { return Common::gameMoney > 2000; } ///< the rest is for the next task
    bool canAdvance() { return owned(*server, GoodsId::Iron) >= 10 && owned(*server, GoodsId::RefiningStone) >= 3; }
    /// Opens a window in the town. False if a lesson or a fight has begun meanwhile.
    bool visit(const std::function<void()>& window)
    {
        if (!isFree()) return false;
        window(), await();
        return true;
    }
    /// Spends his gold and materials on what his heroes wear and can do.
    void makeStronger()
    {
        for (const RoleObj* hero : ::team()) {
            if (!hero->Position && !_beaten.contains(hero->RoleId)) continue;
            if (!visit([=] { openRoleWindow(hero->RoleId); })) return;
            for (int sort = 1; sort <= 4 && hasGold(); ++sort) {
                pressAll({item(sort), "btn_goStrengthenBt", "btn_strengthenBt", "btn_strengthenBt"});
                if (canAdvance()) pressAll({"btn_jinjie2"});
                pressAll({"strengthen_bg", "break_bg"});
            }
            main->closeAllWinodws();
            if (!visit([=] { openSkillWindow(hero->RoleId); })) return;
            for (const Value& skill : heroOfClass(*server, hero->RoleId)["Skills"])
                if (Common::nowSp && hasGold())
                    pressAll({"skill_" + skill["SkillId"].toText(), "upSkillBt", "skillLvBreak"});
            main->closeAllWinodws();
        }
    }
    /// The potion on the shelf of the open shop; null until the goods are listed.
    Node* potion()
    {
        auto* shelf = static_cast<List*>(shown("shopList"));
        for (int i = 0; shelf && shelf->collection() && i < shelf->collection()->size(); ++i)
            if ((*shelf->collection())[i]["goods"].equals(GoodsId::LifePotion)) return shelf->row(i);
        return nullptr;
    }
    /// Buys potions if he has few.
    void buyPotions()
    {
        constexpr int kFew = 30;
        if (owned(*server, GoodsId::LifePotion) >= kFew || !hasGold()) return;
        auto openShop = [this] {
            if (city()._shopBt->visible()) city().openShopWin();
        };
        if (!visit(openShop)) return;
        wait([&] { return potion() || !isWindowOpen(); });
        if (Node* article = potion()) tap(article), await();
        if (auto* count = static_cast<TextInput*>(shown("buyNum"))) {
            count->setText(std::to_string(kFew));
            count->dispatch("change");
            pressAll({"buyItemBt"});
        }
        main->closeAllWinodws();
    }
    /// Makes this hero the captain.
    void lead(const RoleObj& hero)
    {
        constexpr int kFirst = 4, kScroll = 190, kCard = 245; // the heroes on standby are in a strip beside the others
        auto before = std::ranges::count_if(
            ::team(), [&](const RoleObj* other) { return !other->Position && other->RoleId < hero.RoleId; });
        openTeamWindow(), await();
        pressAll({"roleInfoBg1"});
        auto* strip = static_cast<Scroller*>(shown("teamBigBox"));
        if (!strip) return; // a lesson has begun
        if (!hero.Position) strip->setScrollX(kScroll + kCard * int(before));
        pressAll({fmt::format("roleInfoBg{}", hero.Position ? hero.Position : kFirst + before)});
        main->closeAllWinodws();
    }
    /// What he does before a task, and after a defeat.
    void prepare()
    {
        const RoleObj* hero = heroOf(_captain);
        if (hero && !hero->IsHead) lead(*hero);
        buyPotions();
        if (!_isSaving) makeStronger();
    }

    // Playing ------------------------------------------------------------------------------------------------------

    double minutes() const { return (Clock::now() - _begin) / 60000; }
    void note(const std::string& what) { _log += fmt::format("{:.1f} {}, ", minutes(), what); }
    std::string place()
    {
        return fmt::format("task {}, {} of {}, guide {} row {}, street {}, fight {}", Common::nowTaskId,
                           task()["NowNum"].toInt(), task()["NeedNum"].toInt(), Common::newGuideSortId, Common::step,
                           Common::streetId, Common::fight.kind);
    }
    bool isFree()
    {
        bool isFirstGuide = Common::newGuideSortId == NewGuideSort::Battle; // it appears a moment after the town
        return inStreet() && !Common::isCityOut && !isWindowOpen() && !isGuided() && !isFirstGuide && !Common::storyWin;
    }
    /// What he does while auto-battle fights: he accepts the offer for the first partner who falls, which is free. If
    /// potions come late, he drinks in time, and gives the others theirs.
    void help()
    {
        auto isLow = [](const HeroClip* hero, double share) { return hero && hero->nowHp() < hero->maxHp * share; };
        double most = Common::eliteLimits.perHp > 0 ? Common::eliteLimits.perHp : 1; // an elite stage limits his HP
        Node* potion = _isSlow ? shown("hpImg") : nullptr;
        if (potion && isLow(&leader(), most * 0.7)) press(potion);
        hud::Portraits& team = Common::mainUIWin->jobs->portraits;
        for (hud::Partner* partner : {&team.center, &team.right}) {
            if (partner->reviveBox->visible()) return press(partner->reviveBg);
            if (potion && isOn() && isLow(fighter(partner->headPic->data.toInt()), most * 0.5)) press(partner->headPic);
        }
    }
    void playOn()
    {
        if (Node* next = task()["IsFinish"].toBool() ? nullptr : shown("nextbutten")) return tap(next);
        if (Node* revive = _lost[fightId()] > 1 ? shown("addHp") : nullptr) return note("revives"), tap(revive);
        if (isOn() && !isGuided() && Common::hasAiOnMyHero) return help();
        if (isOn() && !isGuided() && shown("automaticBt")) return press("automaticBt");
        if (inStreet() && isWindowOpen() && !isGuided() && task()["IsFinish"].toBool()) return main->closeAllWinodws();
        if (inStreet() && isWindowOpen() && !finger() && pressAll(way())) return;
        if (inFight() || !choose()) play();
    }
    /// Puts the phone away, for example until he has stamina again. That time doesn't count.
    void rest()
    {
        double before = Clock::now();
        takeCall();
        _begin += Clock::now() - before;
    }
    static int fightId() { return Common::fight.street ? Common::fight.street : Common::fight.id; }
    /// Counts the defeats in each fight.
    void watch()
    {
        // A refused revive is no other defeat.
        bool isLost = Common::fight.isLost || (_isLost && Common::battleReportWin);
        if (std::exchange(_isLost, isLost) || !isLost) return;
        note(fmt::format("loses {}", fightId()));
        EXPECT_LE(++_lost[fightId()], 2) << fightId();
        for (const Value& army : ownFighters(*server)) _beaten.insert(army["RoleId"].toInt());
        _prepared = 0;
    }
    /// Plays until no task is left and he stands in the town.
    void follow()
    {
        constexpr double kLongest = 60, kSeen = 0.3; // minutes
        constexpr int kPatience = 15;
        std::string last;
        int now = 0, tries = 0;
        _begin = Clock::now();
        for (double since = 0, begun = 0; !(isFree() && taskList(*server).empty()) && !HasFailure();) {
            step(0.1), settle(), answer();
            watch();
            if (int task = mainTask(*server); std::exchange(now, task) != task)
                note(fmt::format("task {}", task)), begun = minutes();
            if (isFree() && std::exchange(_prepared, now) != now) prepare(), since = minutes();
            if (std::string here = place(); here != last) last = here, since = minutes(), tries = 0;
            if (minutes() - since > kSeen && inStreet()) {
                main->closeAllWinodws(), since = minutes();
                if (++tries >= kPatience) note("rests at " + last), rest();
            }
            if (oneIn(5)) playOn();
            EXPECT_LT(minutes() - begun, kLongest) << last;
        }
    }

    const int _captain = 1 + GetParam() % 5; ///< the class of the hero who leads as soon as he has joined
    const bool _isSlow = habits.find("apart") != std::string::npos; ///< the server, which makes fights harder
    const bool _isSaving = !_isSlow && GetParam() % 3 == 2;         ///< he never makes his heroes stronger
    double _begin = 0;                                              ///< when he began, in ms
    int _prepared = 0;                                              ///< for this task
    bool _isLost = false;
    std::map<int, int> _lost; ///< by street or fight
    std::set<int> _beaten;    ///< the classes of those who have lost a fight
    std::string _log;
};

TEST_P(AnyStory, comesToItsEnd)
{
    _isHasty = true;
    enterAnew();
    follow();
    if (!HasFailure()) expectPeace();
    if (!HasFailure()) EXPECT_TRUE(canWalk());
    if (HasFailure()) look(fmt::format("story_{}", GetParam()));
    fmt::print("Class {} leads{}: {}\n", getLeaderRole()->RoleId, _isSaving ? " and saves" : "", _log);
}

GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(AnyStory);
INSTANTIATE_TEST_SUITE_P(, AnyStory, testing::Range(0, std::getenv("STORY") ? players("STORY") : 0));
