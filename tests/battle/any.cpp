// Fights played by random touches, with odd answers and lines that break: each ends, and nothing of it reaches the
// next. FIGHTS=300 plays that many.
#include "battle/FightTest.h"
#include "battle/report/TeamBattleReport.h"
#include "data/EliteLimitType.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "native/NativeConfirm.h"
#include "platform/display/Screen.h"
#include "server/Tasks.h"
#include "windows/TipBox.h"

#include <random>

constexpr int kInARow = 3, kTrialStreet = 41;

/// Several fights of one player, each under another star.
class AnyFight : public FightTest, public testing::WithParamInterface<int>
{
protected:
    int pick(int count) { return int(_random() % unsigned(count)); }
    bool oneIn(int count) { return pick(count) == 0; }
    template <class List> auto one(const List& list) { return list[size_t(pick(int(std::size(list))))]; }

    void lead(int role)
    {
        if (!heroOfClass(*peer, role).isRecord()) addHero(*peer, role, 19);
        int place = 2;
        for (const Value& hero : peer->player["RoleList"]) {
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

    void begin()
    {
        static const int streets[] = {7, 10, 14};
        static const int kinds[] = {BattleKind::Street,       BattleKind::Arena,    BattleKind::ArenaTeams,
                                    BattleKind::Story,        BattleKind::Invasion, BattleKind::ExpRaid,
                                    BattleKind::MaterialRaid, BattleKind::Maze,     BattleKind::GuildChallenge,
                                    BattleKind::Tower,        BattleKind::TeamRaid};
        int kind = kinds[_number++ % std::size(kinds)];
        if (kind == BattleKind::Street && oneIn(2)) { // the first of several
            Common::series = oneIn(2) ? Series::Trial : Series::Elite;
            Common::eliteLimits.canUseHp = Common::series == Series::Trial;
            pickTeam(*peer, Value::list({2, 1}));
            Common::mainUIWin->jobs->lineup.changeTeamInfo({2, 1});
            if (Common::series == Series::Trial) return push(10655, kTrialStreet);
        }
        Common::nowTowLayer = 1;
        Common::maxTowLayer = 3;
        if (kind == BattleKind::Street)
            push(10655, one(streets));
        else
            openFight(kind);
    }
    void pressShown(const char* name)
    {
        Node* button = inFight() ? battle().getUiButton(name) : nullptr;
        if (button && button->visible()) press(name);
    }
    void touchSomething()
    {
        static const char* const buttons[] = {"skillBt1", "skillBt1", "skillBt1",     "skillBt2",
                                              "skillBt3", "skillBt4", "skillBt5",     "jumpBox",
                                              "hpImg",    "mpImg",    "firendSkillBt"};
        switch (pick(12)) {
        case 0:
            return steer(pick(3) - 1);
        case 1:
            return tapAt({one(std::vector{40.0, 240.0, 410.0}), one(std::vector{30.0, 40.0})}); // the portraits
        case 2:
            if (oneIn(8)) pressShown("automaticBt");
            return;
        default:
            return pressShown(one(buttons));
        }
    }
    void tapAt(Point place)
    {
        touch(TouchPhase::Began, onStage(place), 3);
        step(0.05);
        touch(TouchPhase::Ended, onStage(place), 3);
    }
    void disturb()
    {
        static const int codes[] = {10250, 10251, 10252, 10254, 10256, 10257, 10290, 10298, 19000, 19001, 19002, 19004};
        if (oneIn(15)) push(one(codes), odd());
        if (oneIn(40) && inFight()) leader().setNowHp(1);
        if (!oneIn(100)) return;
        peer->reply(10099, one(std::vector{0, 0, -2, 1}));
        peer->drop();
        settle();
        step(0.1);
    }
    /// What lies over the game and waits for an answer.
    void answer(bool goesOn = false)
    {
        for (int i = 0; i < 5 && NativeConfirm::isAnyOpen(); ++i) {
            tap("confirm");
            settle();
            step(0.1);
        }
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

    /// Random touches for a while; then he strikes whoever is near, and nobody stands much.
    void play()
    {
        constexpr double kSeconds = 300, kTouches = 40;
        for (double seconds = 0; seconds < kSeconds && !isOver(); seconds += 0.25) {
            if (inFight() && seconds < kTouches) {
                touchSomething();
                disturb();
            } else if (inFight() && Common::isAllowAction) {
                for (HeroClip* foe : battle()._enemyArmyArr) foe->setNowHp(std::min(foe->nowHp(), 1));
                if (std::abs(approach()) < 130 && inFight()) pressShown("skillBt1");
            }
            if (oneIn(4)) answer(seconds < kTouches);
            if (oneIn(20)) steer(0); // what had taken the stick away has gone
            step(0.2);
            settle();
        }
        steer(0);
    }
    bool goHome()
    {
        return wait([&] {
            answer();
            if (!inStreet() || !Common::isCityOut) return inStreet();
            if (!Common::battleReportWin && !Common::tipBoxWin)
                Common::series == Series::Trial ? city().outRaid() : city().mapBackCity();
            return false;
        });
    }
    std::string state()
    {
        if (!Common::battleWin) return "no fight";
        HeroClip* hero = battle()._myHero.get();
        return fmt::format("wave {} leader {} does {} order {} at {} own {} foes {} allowed {} stopped {}: {}",
                           int(battle()._wave), bool(hero), hero ? hero->_actionType : -1, hero ? hero->_order : 0,
                           hero ? hero->_centerX() : 0, battle()._myArmyArr.size(), battle()._enemyArmyArr.size(),
                           Common::isAllowAction, Common::isStop, asked());
    }

    std::mt19937 _random{unsigned(GetParam())};
    int _number = GetParam() * kInARow;
};

TEST_P(AnyFight, endsAndLeavesNothing)
{
    lead(1 + GetParam() % 5);
    enterTown();
    if (GetParam() % 2) joinGuild(*peer, guilds(*peer)[0]);
    settle();
    if (oneIn(3)) peer->reply(one(std::vector{10256, 10257, 10298, 19001, 19002, 19004, 19005, 19101, 19102}), odd());
    for (int i = 0; i < kInARow; ++i) {
        peer->forget();
        begin();
        int kind = Common::fight.kind;
        SCOPED_TRACE(fmt::format("fight {} of kind {}", i + 1, kind));
        play();
        ASSERT_TRUE(isOver()) << state();
        ASSERT_TRUE(wait([&] {
            answer();
            return inStreet();
        })) << state();
        main->closeAllWinodws();
        ASSERT_TRUE(goHome());
        step(1.1);
        EXPECT_TRUE(Common::series == Series::None);
        EXPECT_EQ(Common::fight.kind, BattleKind::None);
        EXPECT_FALSE(Common::isStop || Common::isComboSkill || Common::isBattleOver);
        EXPECT_TRUE(Common::isAllowAction && Common::eliteLimits.canUseHp);
        EXPECT_TRUE(Common::mainUIWin->_joystick->touchable() && Common::mainUIWin->touchable());
        EXPECT_EQ(Common::ArenaTimes, 1);
        for (const RoleObj* hero : ::team()) {
            Value own = heroOfClass(*peer, hero->RoleId);
            EXPECT_EQ(hero->Position, own["Position"].toInt()) << hero->RoleId;
            EXPECT_EQ(hero->Lv, own["Lv"].toInt());
            EXPECT_EQ(hero->AllMaxHp(), total(*peer, own, "Hp"));
            EXPECT_LE(hero->NowHp(), hero->AllMaxHp());
        }
    }
}

static int players()
{
    const char* fights = getenv("FIGHTS");
    return fights ? atoi(fights) / kInARow : 4;
}
INSTANTIATE_TEST_SUITE_P(, AnyFight, testing::Range(0, players()));
