// Lessons that can't be followed any more release the player.
#include "city/Jobs.h"
#include "data/NewGuideSort.h"
#include "data/Team.h"
#include "GuideTest.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kit/Ask.h"
#include "kit/GuideRows.h"
#include "server/State.h"
#include "stage/MainRender.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/bonus/Pet.h"
#include "windows/goals/NewGuide.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "wire/ClientSocket.h"

class LostLessons : public GuideTest
{
protected:
    void begin(int sort)
    {
        change(*server, {{"NewGuideSortId", sort}, {"Step", 1}});
        ASSERT_TRUE(wait([&] { return isGuided() && guide().isLocked(); }));
    }
};

TEST_F(LostLessons, endWithTheirWindow)
{
    enterTown();
    begin(NewGuideSort::StudySkill);
    for (int i = 0; i < 400 && !Common::skillWin.isReady(); ++i) play(), step(0.05);
    ASSERT_TRUE(Common::skillWin.isReady());
    main->closeAllWinodws();
    step(1);
    EXPECT_TRUE(Common::newGuideWin) << "it may come back at once";
    step(5);
    settle();
    EXPECT_FALSE(Common::newGuideWin);
    EXPECT_TRUE(isLearned(NewGuideSort::StudySkill)) << "nor at the next login";
}

TEST_F(LostLessons, waitWhileAnotherWindowIsOpen)
{
    enterTown();
    begin(NewGuideSort::StrengthenArmor);
    openTowerWindow();
    settle();
    step(0.5);
    EXPECT_FALSE(guide().isLocked());
}

/// The next lesson waits until the player has taken his prize. He can't do that while the first lesson locks the
/// screen.
TEST_F(LostLessons, giveWayToTheNextLesson)
{
    constexpr int kSword = 1112;
    enterTown();
    begin(NewGuideSort::StudySkill);
    gain(*server, Value::record({{"goods", kSword}}));
    change(*server, {{"NewGuideSortId", NewGuideSort::Achieve}, {"Step", 1}});
    step(1), settle();
    EXPECT_FALSE(guide().isLocked());
    tap("pickEquipBt");
    EXPECT_TRUE(wait([&] { return isGuided() && guide().isLocked(); }));
    EXPECT_EQ(Common::newGuideSortId, NewGuideSort::Achieve + 0);
}

/// The first guide hides the buttons at the bottom, but the next lesson may begin there.
TEST_F(LostLessons, bringBackWhatTheFirstGuideHides)
{
    server->player.set("NewGuideSortId", NewGuideSort::Battle);
    server->player.set("Step", 42);
    enterTown();
    ASSERT_FALSE(city()._buttonBox->visible());
    begin(NewGuideSort::StudySkill);
    EXPECT_TRUE(city()._buttonBox->visible());
    EXPECT_EQ(city()._navCoverBox->clip()->x, 0) << "buttons show although the bar is retracted";
}

/// However the first guide ends, the player can go on alone.
TEST_F(LostLessons, leaveTheHandAtTheTask)
{
    server->player.set("NewGuideSortId", NewGuideSort::Battle);
    server->player.set("Step", 42);
    enterTown();
    step(1);
    EXPECT_FALSE(isShown("fingerclick"));
    guide().closeWin();
    step(0.1);
    EXPECT_TRUE(isShown("fingerclick"));
    EXPECT_TRUE(city()._buttonBox->visible() && city()._buttonBox->touchable());
    openStoryWindow(51, 4, 103);
    step(0.1);
    EXPECT_FALSE(isShown("fingerclick")) << "below the talk";
    Common::storyWin.window()->closeWin();
    step(0.1);
    EXPECT_TRUE(isShown("fingerclick"));
}

/// What the server is told last must be the newest row, or the lesson begins again at the next login.
TEST_F(LostLessons, endAlsoWhileTheGameReconnects)
{
    enterTown();
    server->cut(20013, GameServer::Cut::After);
    tell(20013, {5, NewGuideSort::ComboSkill, false});
    ASSERT_TRUE(wait([] { return Common::socketConn->isAlertTip(); }));
    server->reply(10099, Value()); // its answer comes later
    tap("confirm");
    ASSERT_TRUE(wait([] { return Common::socketConn->isConnect(); }));
    tell(20013, {8, NewGuideSort::ComboSkill, false});
    settle();
    push(10099, 0);
    std::string last;
    for (const Request& request : server->requests())
        if (request.code == 20013) last = request.text();
    EXPECT_EQ(last, "20013 8|38|false");
}

/// A server may know more rows than this client.
TEST_F(LostLessons, endAtAnUnknownRow)
{
    enterTown();
    begin(NewGuideSort::StudySkill);
    change(*server, {{"Step", 99}});
    settle();
    EXPECT_TRUE(wait([] { return !Common::newGuideWin; }));
}

/// In a tutorial skills don't have to recharge.
TEST_F(LostLessons, dontChangeOtherFights)
{
    enterTown();
    change(*server, {{"NewGuideSortId", NewGuideSort::EquipRaid}, {"Step", 1}});
    ASSERT_TRUE(wait([&] { return finger(); }));
    openFight(BattleKind::Tower);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    leader().changeAction(ActionType::Attack_15);
    leader().changeAction(ActionType::Wait);
    EXPECT_GT(leader().rechargeLeft(ActionType::Attack_15), 0);
    EXPECT_FALSE(finger());
    battle::leaveFight(battle::Destination::Home);
    EXPECT_TRUE(wait([&] { return inStreet() && finger(); })) << "they go on afterwards";
}

/// The server may end the fight while the connection is lost.
TEST_F(LostLessons, beginTheirFightAgain)
{
    enterTown();
    change(*server, {{"NewGuideSortId", NewGuideSort::BattlePart2}, {"Step", 2}});
    for (int answer : {1, -2}) {
        ASSERT_TRUE(wait([&] { return inFight() && Common::step > 2; })) << answer;
        push(10099, answer);
        ASSERT_FALSE(Common::battleWin) << answer;
        EXPECT_TRUE(wait([&] { return inFight() && guide().isLocked(); })) << answer;
    }
}

/// Otherwise the next reconnect, at any time, would take him out of the town.
TEST_F(LostLessons, dontBeginTheirFightAgainForWhoeverHasLostIt)
{
    enterTown();
    change(*server, {{"NewGuideSortId", NewGuideSort::BattlePart4}, {"Step", 2}});
    ASSERT_TRUE(wait([&] { return inFight() && Common::step > 2; }));
    battle::leaveFight(battle::Destination::Tired);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    settle();
    main->closeAllWinodws();
    openRoleWindow(); // as he is advised to
    settle();
    EXPECT_FALSE(guide().isLocked()) << "the lesson would talk about the fight here";
    push(10099, 0);
    step(2), settle();
    EXPECT_TRUE(Common::cityWin && Common::roleWin);
}

/// A lesson that is a fight itself would change the team and the waves.
TEST_F(LostLessons, endInAnotherFightIfTheyWaitForTheirOwn)
{
    constexpr int kSword = 1112;
    enterTown();
    gain(*server, Value::record({{"goods", kSword}})); // the lesson waits until he has taken it
    settle();
    change(*server, {{"NewGuideSortId", NewGuideSort::BattlePart2}, {"Step", 2}});
    settle();
    Common::mainUIWin->jobs->lineup.changeTeamInfo({2, 3, 1});
    std::string chosen = strByRoleList();
    openFight(BattleKind::Tower);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    EXPECT_EQ(battle()._myArmyArr.size(), 3);
    EXPECT_EQ(strByRoleList(), chosen);
}

/// So does one whose fight he has left, for example after a reconnect.
TEST_F(LostLessons, endInAnotherFightIfTheirOwnWasLeft)
{
    enterTown();
    change(*server, {{"NewGuideSortId", NewGuideSort::BattlePart3}, {"Step", 2}});
    ASSERT_TRUE(wait([&] { return isOn(); }));
    battle::leaveFight(battle::Destination::Home);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    Common::mainUIWin->jobs->lineup.changeTeamInfo({2, 3, 1});
    std::string chosen = strByRoleList();
    openFight(BattleKind::Tower);
    ASSERT_TRUE(wait([&] { return isOn(); }));
    EXPECT_EQ(strByRoleList(), chosen);
}

/// The end of TaskBtClick starts SkillRaid, which is shown when the town is back.
TEST_F(LostLessons, comeBackWithTheTown)
{
    enterTown();
    begin(NewGuideSort::TaskBtClick);
    push(10655, 7);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    battle::leaveFight(battle::Destination::Home);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    step(2);
    city().jobs->streets.worldJump(103);
    EXPECT_TRUE(wait([&] { return finger(); }));
    EXPECT_EQ(Common::newGuideSortId, NewGuideSort::SkillRaid + 0);
}

/// New skills are shown in the next fight.
class NewSkills : public LostLessons
{
protected:
    void rise(const char* player = "somebody new")
    {
        Settings::set("channelUserId", player);
        server->play(player);
        server->player.set("Step", 0);
        enterTown();
        setLevel(*server, captain(*server), 5);
        settle();
        push(10655, 7);
        ASSERT_TRUE(wait([&] { return inFight() && isGuided() && Common::newGuideSortId == NewGuideSort::Battle_3; }));
    }
    void expectFight()
    {
        int foes = battle()._enemyArmyArr.size();
        for (int i = 0; i < 1200 && battle()._enemyArmyArr.size() == foes; ++i) play(), step(0.05), settle();
        EXPECT_LT(battle()._enemyArmyArr.size(), foes) << "the fight goes on";
    }
};

/// The skills can be used although the player has only just reached the level.
TEST_F(NewSkills, canBeUsedByBeginners)
{
    rise();
    for (int i = 0; i < 1200 && Common::newGuideWin; ++i) play(), step(0.05), settle();
    EXPECT_FALSE(Common::newGuideWin);
    expectFight();
}

TEST_F(NewSkills, areShownOnceToEachPlayer)
{
    for (const char* player : {"somebody new", "his sister"}) {
        rise(player);
        main->jobs->session.backLogin();
        step(1);
    }
    Settings::set("channelUserId", "somebody new");
    enterTown();
    EXPECT_TRUE(Common::getNewGuideSkillArr.empty());
}

/// The server may end the fight while the connection is lost. The lesson then lasts until the next one begins.
TEST_F(NewSkills, mayOutliveTheirFight)
{
    rise();
    push(10099, -2);
    ASSERT_TRUE(wait([&] { return inStreet(); }));
    ASSERT_TRUE(Common::newGuideWin);
    push(10655, 7);
    ASSERT_TRUE(wait([&] { return inFight(); }));
    expectFight();
}

/// The next lesson belongs to the town, so the current one has to release the fight itself.
TEST_F(NewSkills, releaseTheFightWhenAnotherLessonStarts)
{
    rise();
    change(*server, {{"NewGuideSortId", NewGuideSort::Achieve}, {"Step", 1}});
    settle();
    expectFight();
}

TEST_F(LostLessons, endWhenThePlayerSignsOut)
{
    enterTown();
    begin(NewGuideSort::TaskBtClick); // its end starts another lesson
    main->jobs->session.backLogin();
    settle();
    EXPECT_FALSE(Common::newGuideWin);
}

TEST_F(LostLessons, goOnAfterTheNextLogin)
{
    enterTown();
    begin(NewGuideSort::Strengthen);
    for (int i = 0; i < 400 && !Common::roleWin.isReady(); ++i) play(), step(0.05);
    ASSERT_TRUE(Common::roleWin.isReady());
    main->jobs->session.backLogin();
    settle();
    EXPECT_FALSE(isLearned(NewGuideSort::Strengthen));
}

/// These two are hidden until the player opens their window. Otherwise the first one would strengthen the sword that is
/// chosen there.
TEST_F(LostLessons, beginAgainInTheirWindowAfterTheNextLogin)
{
    server->player.merge(Value::record({{"NewGuideSortId", NewGuideSort::StrengthenRing}, {"Step", 3}}));
    enterTown();
    openRoleWindow();
    EXPECT_TRUE(wait([&] { return guide().isLocked(); }));
    EXPECT_EQ(Common::step, 2) << "it points at the necklace";

    main->jobs->session.backLogin();
    step(1);
    server->player.merge(Value::record({{"NewGuideSortId", NewGuideSort::Pet}, {"Step", 1}}));
    enterTown();
    openPetWindow();
    EXPECT_TRUE(wait([&] { return guide().isLocked(); }));
}

/// The last row only shows the way out of the window.
TEST_F(LostLessons, dontStrengthenAgainAfterTheNextLogin)
{
    constexpr int kWayOut = 8;
    server->player.merge(Value::record({{"NewGuideSortId", NewGuideSort::StrengthenRing}, {"Step", kWayOut}}));
    enterTown();
    openRoleWindow();
    step(2), settle();
    EXPECT_EQ(Common::step, kWayOut);
    EXPECT_FALSE(guide().isLocked());
}

/// The player opens their window before the news about his last task have ended.
TEST_F(LostLessons, leaveTheirWindowOpen)
{
    enterTown();
    main->root()->playCombatPowerEffect(60);
    change(*server, {{"NewGuideSortId", NewGuideSort::StrengthenRing}, {"Step", 1}});
    settle();
    openRoleWindow();
    EXPECT_TRUE(wait([&] { return guide().isLocked(); }));
    step(10), settle();
    EXPECT_TRUE(Common::roleWin && guide().isLocked());
}

/// Closing the hero window usually ends a lesson.
TEST_F(LostLessons, beginTheirFightAlsoIfTheHeroWindowIsOpen)
{
    server->player.set("CityStreetId", 7);
    enterTown();
    std::string own = strByRoleList();
    openRoleWindow();
    settle();
    change(*server, {{"NewGuideSortId", NewGuideSort::BattlePart3}, {"Step", 2}});
    ASSERT_TRUE(wait([&] { return isOn(); }));
    ASSERT_TRUE(Common::newGuideWin);
    EXPECT_NE(strByRoleList(), own);
    guide().finish();
    EXPECT_EQ(strByRoleList(), own);
}
