// Fights of all kinds, played by random touches, with hits, stuns, wrong answers and lost connections. Nobody stands
// still for long, the leader obeys, and nothing is paid without a press. Every fight ends and leaves nothing behind for
// the next one. FIGHTS=300 plays that many; a failure prints what was done.
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "battle/report/TeamBattleReport.h"
#include "Chance.h"
#include "data/EliteLimitType.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "native/NativeConfirm.h"
#include "platform/app/App.h"
#include "server/Features.h"
#include "stage/actors/HitReaction.h"
#include "windows/TipBox.h"

constexpr int kInARow = 3, kTrialStreet = 41;
constexpr double kLongest = 8; ///< seconds that a fighter may do nothing

/// Several fights of one player; the parameter is the random seed.
class AnyFight : public FightTest, public testing::WithParamInterface<int>, protected Chance
{
protected:
    AnyFight() : Chance(GetParam(), phone, habits) {}
    void TearDown() override
    {
        if (HasFailure()) ADD_FAILURE() << "player " << GetParam() << " did: " << _log;
        FightTest::TearDown();
    }

    void lead(int role)
    {
        if (!heroOfClass(*server, role).isRecord()) addHero(*server, role, 19);
        int place = 2;
        for (const Value& hero : server->player["RoleList"]) {
            bool leads = hero["RoleId"].toInt() == role;
            hero.set("Position", leads ? 1 : place <= 3 ? place++ : 0);
            hero.set("IsHead", leads);
        }
    }
    Value odd()
    {
        const Value bodies[] = {-1,
                                0,
                                7,
                                "",
                                "x|y",
                                "1,2,,x|3",
                                Value::list(),
                                Value::list({Value(), 3, "a"}),
                                Value::record(),
                                Value::list({Value::record({{"RoleId", 2}, {"Id", 2}})}),
                                Value::record({{"NowRound", 1}, {"Infos", Value::list()}})};
        return one(bodies);
    }

    void beCalled(int street)
    {
        push(10655, street);
        ASSERT_TRUE(wait([] { return bool(Common::battleWin); }));
    }
    void begin()
    {
        static const int streets[] = {7, 10, 14};
        static const int kinds[] = {BattleKind::Street,       BattleKind::Arena,    BattleKind::ArenaTeams,
                                    BattleKind::Story,        BattleKind::Invasion, BattleKind::ExpRaid,
                                    BattleKind::MaterialRaid, BattleKind::Maze,     BattleKind::GuildChallenge,
                                    BattleKind::Tower,        BattleKind::TeamRaid};
        int kind = kinds[_number++ % std::size(kinds)];
        if (kind == BattleKind::Street && oneIn(2)) { // the first street of several
            Common::series = oneIn(2) ? Series::Trial : Series::Elite;
            Common::eliteLimits.canUseHp = Common::series == Series::Trial;
            pickTeam(*server, Value::list({2, 1}));
            Common::mainUIWin->jobs->lineup.changeTeamInfo({2, 1});
            if (Common::series == Series::Trial) return beCalled(kTrialStreet);
        }
        Common::nowTowLayer = 1;
        Common::maxTowLayer = 3;
        if (kind == BattleKind::Street)
            beCalled(one(streets));
        else
            openFight(kind);
    }

    // Touches and disturbances --------------------------------------------------------------------------------------

    void pressShown(const std::string& name)
    {
        Node* button = inFight() ? battle().getUiButton(name) : nullptr;
        if (!button || !button->visible()) return;
        note(name);
        press(name);
    }
    /// Heals or revives a partner, or makes him the leader.
    void touchPortraits()
    {
        hud::Portraits& team = Common::mainUIWin->jobs->portraits;
        hud::Partner& partner = oneIn(2) ? team.center : team.right;
        if (!partner.box->visible()) return;
        note("partner");
        if (oneIn(2)) press(team.leader.headPic);
        press(partner.reviveBox->visible() ? partner.reviveBg : partner.headPic);
    }
    void touchSomething()
    {
        static const char* const buttons[] = {"skillBt1", "skillBt1", "skillBt1",     "skillBt2",
                                              "skillBt3", "skillBt4", "skillBt5",     "jumpBox",
                                              "hpImg",    "mpImg",    "firendSkillBt"};
        int todo = pick(14);
        if (todo < 2)
            steer(pick(3) - 1);
        else if (todo < 4)
            approach();
        else if (todo == 4)
            touchPortraits();
        else if (todo > 5)
            pressShown(one(buttons));
        else if (oneIn(8))
            pressShown("automaticBt");
    }
    void strikeSomebody()
    {
        std::vector<Ref<HeroClip>> all;
        for (HeroClip* army : battle()._allArmyArr)
            if (!army->_isDead && !army->_isLooker && !army->isTown()) all.push_back(army);
        if (all.empty()) return;
        HeroClip& victim = *one(all);
        note(fmt::format("strikes {}", victim._id));
        if (oneIn(4)) return victim.setNowHp(1);
        SkillObj blow{.HitFloat = pick(4) * 40, .HitStand = pick(5) * 150, .HitBack = pick(4) * 100};
        if (oneIn(3)) blow.DizzyRate = 100, blow.DizzyTime = 200 + pick(20) * 100;
        std::vector<Weak<HeroClip>> victims{&victim};
        react(victims, blow, one(std::vector{kMelee, kSkillClip, kArrow}), oneIn(2) ? 1 : -1);
    }
    void disturb()
    {
        static const int codes[] = {10250, 10251, 10252, 10254, 10256, 10257, 10290, 10298, 19000, 19001, 19002, 19004};
        if (oneIn(15)) {
            int code = one(codes);
            note(fmt::format("push {}", code));
            push(code, odd());
        }
        if (oneIn(12) && inFight()) strikeSomebody();
        if (oneIn(5)) note("fidgets"), fidget();
        if (oneIn(100)) {
            note("takes a call");
            takeCall();
        }
        if (oneIn(200)) note("starts the game anew"), lift(), startAnew();
        if (!oneIn(100)) return;
        note("line breaks");
        server->reply(10099, one(std::vector{0, 0, -2, 1}));
        server->drop();
        settle();
        step(0.1);
        _hasMissed = true;
    }
    /// Answers the questions and reports that cover the game.
    void answer(bool goesOn = false)
    {
        FightTest::answer();
        if (Common::tipBoxWin.isReady())
            if (Node* yes = shown(Common::tipBoxWin.window(), "enterBt1")) tap(yes);
        for (BaseUI* report : {Common::battleReportWin.window(), Common::teamBattleReportWin.window()}) {
            if (!report || !report->isReady()) continue;
            static const char* const ways[] = {"btn_backCity1Bt", "leaveBt", "CloseBoxBg1", "btn_raidBackCityBt",
                                               "btn_pickGiftBt",  "addHp",   "nextbutten",  "continueChallengeBt"};
            if (Node* way = shown(report, ways[pick(goesOn ? 8 : 5)])) return tap(way);
        }
    }
    bool isOver() { return !Common::battleWin && !Common::battleReportWin && !Common::teamBattleReportWin; }

    // Checks during the fight ---------------------------------------------------------------------------------------

    void note(const std::string& what) { _log += fmt::format("{:.1f} {}, ", _time, what); }
    int purse() { return server->player["Money"].toInt() + server->player["GameMoney"].toInt(); }

    /// Whether the fighter may stand still now.
    bool mayStand(const HeroClip& army)
    {
        if (army._isDead || army._isLooker || army._isNpc || army.isTown() || army._roleSpeed == 0) return true;
        bool hasFoes = battle().foesOf(army._camps).any([](const HeroClip& foe) { return !foe._isDead; });
        return army.mayAct() && (!hasFoes || battle().isSteered(army));
    }
    /// Checks that no fighter does nothing for too long; he must walk, attack or be hit.
    void watch(double seconds)
    {
        bool isOn = inFight() && battle().isOn() && !battle().isPause() && !Clock::isGamePaused();
        if (!isOn) return _still.clear();
        for (HeroClip* army : battle()._allArmyArr) {
            Still& still = _still[army->_id];
            Doing now{army->_actionType, int(army->x()), army->nowHp()};
            still.seconds = now == still.doing && !mayStand(*army) ? still.seconds + seconds : 0;
            still.doing = now;
            if (still.seconds < kLongest) continue;
            ADD_FAILURE() << fmt::format("{} of class {} has done {} for {} s, order {}, held {}, floats {}, combo {}",
                                         army->_id, army->_roleId, army->_actionType, kLongest, army->_order,
                                         !army->mayAct(), army->_isFloating, army->_isInCombo);
            still.seconds = -1000;
        }
    }
    /// Lets time pass without a touch and checks that nothing is paid.
    void pass(double seconds) override
    {
        constexpr double kLook = 0.05;
        settle();
        int had = purse();
        for (double passed = 0; passed < seconds; passed += kLook) {
            step(kLook);
            watch(kLook);
        }
        settle();
        _time += seconds;
        EXPECT_GE(purse(), had) << "nothing was pressed";
    }
    /// Checks that the leader still goes where the stick points and attacks when told.
    void expectLeaderObeys()
    {
        if (Common::hasAiOnMyHero) pressShown("automaticBt");
        bool hasWalked = false, hasStruck = false;
        for (int i = 0; i < 100 && !(hasWalked && hasStruck); ++i) {
            answer();
            if (!inFight() || !battle().isOn()) return;                          // the fight has been decided meanwhile
            for (HeroClip* foe : battle()._enemyArmyArr) foe->noActionTime(500); // or nine of them stun him
            leader().setNowHp(leader().maxHp);
            if (i % 10 == 0) steer(0); // release the stick, in case something has taken it over
            double before = leader()._centerX();
            bool isRight = before < (battle()._minRoleX + battle()._maxRoleX) / 2;
            steer(hasWalked ? 0 : isRight ? 1 : -1);
            if (hasWalked) pressShown("skillBt1");
            if (!inFight()) return;
            hasStruck |= ActionType::isAttack(leader()._actionType);
            pass(0.2);
            if (!inFight()) return;
            hasWalked |= (leader()._centerX() - before) * (isRight ? 1 : -1) > 20;
        }
        steer(0);
        EXPECT_TRUE(hasWalked && hasStruck) << hasWalked << hasStruck << " " << state();
    }

    /// Plays with random touches for a while, then attacks whoever is near; nobody may stand still for long.
    void play()
    {
        constexpr double kSeconds = 300, kTouches = 20;
        bool isTested = false;
        _still.clear();
        for (_time = 0; _time < kSeconds && !isOver() && !HasFailure();) {
            if (inFight() && _time < kTouches) {
                touchSomething();
                disturb();
            } else if (isOn()) {
                lift();
                if (!std::exchange(isTested, true)) expectLeaderObeys();
                if (!inFight()) continue;
                for (HeroClip* foe : battle()._enemyArmyArr) foe->setNowHp(std::min(foe->nowHp(), 1));
                if (std::abs(approach()) < 130 && inFight()) pressShown("skillBt1");
            }
            if (oneIn(4)) answer(_time < kTouches);
            // Only while connected, because the odd answers to a reconnect don't repeat what was missed.
            if (oneIn(10) && server->connected()) note(happen(*server));
            if (oneIn(20)) steer(0); // release the stick, in case something has taken it over
            pass(0.2);
        }
        steer(0);
        lift();
    }
    /// Whether he stands in a street. The server may have called him to the fight again, which he plays then.
    bool isBack()
    {
        answer();
        if (isOn()) play();
        return inStreet();
    }
    bool goHome()
    {
        return wait([&] {
            if (!isBack() || !Common::isCityOut) return inStreet();
            if (!Common::battleReportWin && !Common::tipBoxWin)
                Common::series == Series::Trial ? city().outRaid() : city().mapBackCity();
            return false;
        });
    }
    std::string state()
    {
        if (!Common::battleWin) return "no fight";
        HeroClip* hero = battle()._myHero.get();
        return fmt::format("phase {} leader {} does {} order {} at {} own {} foes {} holds {}: {}",
                           int(battle()._phase), bool(hero), hero ? hero->_actionType : -1, hero ? hero->_order : 0,
                           hero ? hero->_centerX() : 0, battle()._myArmyArr.size(), battle()._enemyArmyArr.size(),
                           battle()._holds.size(), asked());
    }

    struct Doing {
        int action, x, hp;
        bool operator==(const Doing&) const = default;
    };
    struct Still {
        Doing doing;
        double seconds;
    };

    int _number = GetParam() * kInARow;
    std::map<int, Still> _still; ///< by fighter id
    double _time = 0;            ///< seconds since this fight began
    bool _hasMissed = false;     ///< what was on its way when the line broke; the odd answers don't repeat it
    std::string _log;
};

TEST_P(AnyFight, endsAndLeavesNothingBehind)
{
    lead(1 + GetParam() % 5);
    seedChance(unsigned(GetParam()));
    enterTown();
    if (GetParam() % 2) joinGuild(*server, guilds(*server)[0]);
    settle();
    if (oneIn(3)) server->reply(one(std::vector{10256, 10257, 10298, 19001, 19002, 19004, 19005, 19101, 19102}), odd());
    for (int i = 0; i < kInARow; ++i) {
        server->clearRequests();
        _log.clear();
        begin();
        int kind = Common::fight.kind;
        SCOPED_TRACE(fmt::format("fight {} of kind {}", i + 1, kind));
        play();
        if (HasFailure()) return;
        ASSERT_TRUE(isOver()) << state();
        ASSERT_TRUE(wait([&] { return isBack(); })) << state();
        main->closeAllWinodws();
        ASSERT_TRUE(goHome());
        if (std::exchange(_hasMissed, false)) tellHeroes(*server);
        pass(2);
        ASSERT_TRUE(wait([&] { return inStreet(); })); // after a reconnect the town is built again
        EXPECT_TRUE(Common::series == Series::None);
        EXPECT_EQ(Common::fight.kind, BattleKind::None);
        EXPECT_TRUE(Common::eliteLimits.canUseHp);
        EXPECT_TRUE(Common::mainUIWin->_joystick->touchable() && Common::mainUIWin->touchable());
        EXPECT_EQ(Common::ArenaTimes, 1);
        expectPeace();
        EXPECT_TRUE(canWalk());
        ASSERT_TRUE(wait([&] { return inStreet(); })); // he may have left it
        for (const RoleObj* hero : ::team()) {
            Value own = heroOfClass(*server, hero->RoleId);
            // After a refused change of leader, the client only hears who leads, but not in which order the others
            // stand.
            if (hero->IsHead || habits.find("strict") == std::string::npos)
                EXPECT_EQ(hero->Position, own["Position"].toInt()) << hero->RoleId;
            EXPECT_EQ(hero->Lv, own["Lv"].toInt());
            EXPECT_EQ(hero->AllMaxHp(), total(*server, own, "Hp"));
            EXPECT_LE(hero->NowHp(), hero->AllMaxHp());
        }
    }
}

INSTANTIATE_TEST_SUITE_P(, AnyFight, testing::Range(0, players("FIGHTS", kInARow)));
