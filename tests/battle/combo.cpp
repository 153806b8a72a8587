// Partners who join the leader's combo.
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "server/State.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MapRender.h"

// Offers a combo through the leader's skill, presses its button and watches which partners come,
// in which order and what remains afterwards. Combos prepares the fight, call plays one combo
// frame by frame and returns the roles that joined as digits, and expectIdle checks that the fight
// runs again and the dark background has gone. The tests share the combo counter, the leader's
// record of learned partners and the combo job, so a further combo in the same fight needs some
// seconds of waiting first. FirstPartner measures how soon a single partner hits.
class Combos : public FightTest
{
protected:
    void SetUp() override
    {
        FightTest::SetUp();
        enterTown();
        enterStage();
        Common::battlebuttonList.set("firendSkillBt", Value::record());
        Common::nowBatter = 3;
        // Partners who may join are keyed by their role as text. The record belongs to this
        // leader, so another leader needs his own.
        for (int role : {2, 3}) leader()._batterSkillRole.set(std::to_string(role), role);
        // The enemies must survive the leader and his partners, or the fight would end during a
        // combo.
        for (HeroClip* foe : battle()._enemyArmyArr) foe->maxHp = 1000000, foe->setNowHp(1000000);
    }
    // The order counts: call treats everything from FirstKilled on as a case in which the partner
    // is killed.
    enum Mishap { None, FirstInTheAir, FirstKilled, FirstKilledInHisCloseUp };
    /// Uses the skill that offers a combo, then the button. Returns the partners who joined, in order.
    std::string call(Mishap mishap = None)
    {
        leader().changeAction(ActionType::Attack_16);
        if (mishap == FirstInTheAir) fighter(2)->changeAction(ActionType::Wait), fighter(2)->jump();
        step(0.1);
        // Without an offer nothing can be pressed, so nobody came.
        if (!battle()._firendSkillBt->visible()) return "";
        press("firendSkillBt");
        std::string came;
        // The first 120 frames run in any case, because the combo may not be under way right after
        // the press. Then the loop follows it to its end, and 900 frames stop one that hangs.
        for (int i = 0; i < 900 && (i < 120 || battle().jobs->combo.isUnderWay); ++i) {
            for (int role : {2, 3}) {
                HeroClip* partner = fighter(role);
                std::string name = std::to_string(role);
                // A partner may be gone after his death, hence the check for null. A role is added
                // when first seen in the combo, so "23" means that 2 joined before 3.
                if (partner && partner->_isInCombo && came.find(name) == std::string::npos) came += name;
            }
            // FirstKilled waits for a frame in which the fight runs, FirstKilledInHisCloseUp for
            // one in which it is stopped. The kill itself also needs partner 2 to be visible in
            // the combo.
            bool isKilled = mishap >= FirstKilled && battle().isStop() == (mishap == FirstKilledInHisCloseUp);
            if (isKilled && fighter(2) && fighter(2)->_isInCombo && fighter(2)->visible())
                kill(*battle()._enemyArmyArr.first(), *fighter(2));
            step();
            if (i % 30 == 0 && getenv("LOOK")) look("combo" + std::to_string(i));
        }
        return came;
    }
    void expectIdle()
    {
        EXPECT_FALSE(battle().jobs->combo.isUnderWay);
        EXPECT_FALSE(battle().isStop());
        // The background may take a while to leave, so it is checked only after four seconds.
        step(4);
        EXPECT_FALSE(Common::gpuStage->mapRender->child("blackBg"));
    }
};

TEST_F(Combos, bothPartnersJoinInTurnAndLeaveNothingBehind)
{
    EXPECT_EQ(call(), "23");
    expectIdle();

    step(5); // until a combo is allowed again
    EXPECT_EQ(call(FirstInTheAir), "3") << "a partner in the air doesn't join";
    expectIdle();

    step(5);
    // This case comes last because partner 2 is dead afterwards and couldn't join another combo.
    EXPECT_EQ(call(FirstKilled), "2") << "his death ends it at once";
    expectIdle();
}

TEST_F(Combos, aPartnerWhoDiesInHisCloseUpLeavesNothingBehind)
{
    EXPECT_EQ(call(FirstKilledInHisCloseUp), "2");
    expectIdle();
    // Partner 2 has to be back for a complete combo, and that combo proves that his death left no
    // state that blocks the next one.
    battle().jobs->revive.sendreliveOneHero(0, 0, 2);
    settle();
    ASSERT_TRUE(fighter(2));
    leader().changeAction(ActionType::Wait);
    step(5);
    Common::nowBatter = 3;
    EXPECT_EQ(call(), "23");
    expectIdle();
}

/// The partner dies while his close-up pauses the fight. The leader must be able to act again.
TEST_F(Combos, giveTheLeaderBackWhenWhoCameIsKilled)
{
    leader().changeAction(ActionType::Attack_16);
    step(0.1);
    leader().changeAction(ActionType::Wait);
    press("firendSkillBt");
    // He must be visible in his close-up before he is killed, or the pause he leaves behind
    // wouldn't be tested.
    ASSERT_TRUE(wait([&] { return fighter(2)->_isInCombo && fighter(2)->visible(); }));
    ASSERT_TRUE(battle().isStop());
    // The leader's animation time shows whether he is held: it must stand still during the pause
    // and move on after the partner's death.
    double shown = leader().currentTime();
    step(0.1);
    EXPECT_EQ(leader().currentTime(), shown);
    kill(*battle()._enemyArmyArr.first(), *fighter(2));
    ASSERT_TRUE(wait([&] { return !battle().isStop(); }));
    step(0.1);
    EXPECT_NE(leader().currentTime(), shown);
    EXPECT_TRUE(battle().skillBt(1)->isEnabled());
}

TEST_F(Combos, takeNoSkillsUntilThePartnerHasCome)
{
    leader().changeAction(ActionType::Attack_16); // its follow-ups pulse on the buttons
    step(0.1);
    press("firendSkillBt");
    step(0.1);
    ASSERT_TRUE(battle().isStop());
    for (int button = 1; button <= 5; ++button) EXPECT_FALSE(battle().skillBt(button)->isEnabled()) << button;
}

/// The player may release the stick while the combo pauses the fight.
TEST_F(Combos, leaveTheLeaderWhereHeWasLetGo)
{
    leader().changeAction(ActionType::Attack_16);
    step(0.1);
    leader().changeAction(ActionType::Wait);
    steer(1);
    step(0.2);
    press("firendSkillBt");
    ASSERT_TRUE(battle().isStop());
    // The finger moves and lifts while the fight is paused. If the release were lost, the leader
    // would walk on after the combo and leave the 10 units allowed around x.
    touch(TouchPhase::Moved, onStage({182, 401}), 1);
    steer(0);
    double x = leader().x();
    ASSERT_TRUE(wait([&] { return !battle().jobs->combo.isUnderWay; }));
    EXPECT_NEAR(leader().x(), x, 10);
}

TEST_F(Combos, turningAutoBattleOffDuringAComboBringsTheButtonsBack)
{
    leader().changeAction(ActionType::Attack_16);
    step(0.1);
    battle().automatic();
    leader().changeAction(ActionType::Wait);
    battle().firendSkill();
    ASSERT_TRUE(battle().isStop());
    // Auto battle was turned on before the combo, so this second call turns it off. The buttons
    // must stay hidden while the combo runs and come back when it ends.
    battle().automatic();
    EXPECT_FALSE(battle().skillBt(1)->visible());
    ASSERT_TRUE(wait([&] { return !battle().jobs->combo.isUnderWay; }));
    EXPECT_TRUE(battle().skillBt(1)->visible() && battle().skillBt(1)->isEnabled());
}

TEST_F(Combos, onlyPartnersWhoHaveLearnedThemJoin)
{
    const struct {
        std::vector<int> learned;
        const char* came;
    } kCases[] = {{{2}, "2"}, {{3}, "3"}, {{}, ""}};
    for (const auto& c : kCases) {
        step(6); // until a combo is allowed again
        leader().changeAction(ActionType::Wait);
        // A new record replaces the old one, so partners learned in the previous case don't join
        // this one.
        leader()._batterSkillRole = Value::record();
        for (int role : c.learned) leader()._batterSkillRole.set(std::to_string(role), role);
        Common::nowBatter = 3;
        EXPECT_EQ(call(), c.came);
        expectIdle();
    }
}

TEST_F(Combos, everyLeaderCanStartThem)
{
    battle().jobs->partners.changeLeader(HeroClass::Mage);
    // SetUp filled the record of the former leader. The mage is class 2, so his partners are 1 and
    // 3.
    for (int role : {1, 3}) leader()._batterSkillRole.set(std::to_string(role), role);
    ASSERT_TRUE(wait([&] { return leader()._actionType == ActionType::Wait; }));
    leader().changeAction(ActionType::Attack_9);
    EXPECT_TRUE(battle()._firendSkillBt->visible());
}

struct Entry {
    int leader, offers; ///< hero class, and the skill after which partners may join
    int partner;
};
class FirstPartner : public FightTest, public testing::WithParamInterface<Entry>
{
};

TEST_P(FirstPartner, attacksWithinTwoSeconds)
{
    auto [first, offers, second] = GetParam();
    if (second == 5) addHero(*server, 5, 18);
    for (const Value& hero : server->player["RoleList"]) {
        int role = hero["RoleId"].toInt();
        // Only the leader and the partner get a position, so the last of the own army is the
        // partner.
        hero.set("Position", role == first ? 1 : role == second ? 2 : 0);
        hero.set("IsHead", role == first);
    }
    enterTown();
    enterStage();
    Common::battlebuttonList.set("firendSkillBt", Value::record());
    Common::nowBatter = 3;
    leader()._batterSkillRole.set(std::to_string(second), second);
    HeroClip* partner = battle()._myArmyArr.last();
    for (HeroClip* foe : battle()._enemyArmyArr) {
        foe->maxHp = 1000000, foe->setNowHp(1000000);
        foe->setVisible(true);
        // All enemies stand close in front of the leader, so the partner has no long way to his
        // first hit.
        foe->setCenterX(leader()._centerX() + 170);
    }
    leader().changeAction(offers);
    step(0.1);
    press("firendSkillBt");
    auto hurt = [&] {
        int hurt = 0;
        for (HeroClip* foe : battle()._enemyArmyArr)
            if (const AIObj* record = foe->selectObj(partner)) hurt += record->_hate;
        return hurt;
    };
    // Hate from before the press is subtracted by comparing with this value. If the partner
    // doesn't hit at all, the loop ends at 300 frames and the check against 130 fails.
    int frames = 3, before = hurt(); // the press took three frames
    while (hurt() == before && frames < 300) step(), ++frames;
    EXPECT_LE(frames, 130) << "two seconds, and a bit of chance";
}

// Each partner appears once, which keeps the generated names unique, as the test framework
// demands.
INSTANTIATE_TEST_SUITE_P(, FirstPartner,
                         testing::Values(Entry{2, 9, 1}, Entry{1, 16, 2}, Entry{1, 16, 3}, Entry{1, 16, 4},
                                         Entry{1, 16, 5}),
                         [](const auto& info) { return "ofClass" + std::to_string(info.param.partner); });
