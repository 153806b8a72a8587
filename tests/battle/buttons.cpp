// The skill buttons, in a stage whose enemies do nothing.
#include "battle/controls/BattleFun.h"
#include "battle/FightTest.h"
#include "battle/Jobs.h"
#include "data/RoleObj.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "server/State.h"

// Presses the battle's skill buttons, lets game time run with step and then checks the leader's
// action, the state of the buttons and what was paid. SkillButtons enters a stage with its enemies
// made too tough to die, while FollowUps and the test for hiding first rewrite the hero list on
// the server, because that decides who fights. Order matters: a skill has to start, the leader has
// to stand again and the cooldown has to pass before the next press tells anything. The leader is
// read anew through leader(), since lead() exchanges him.
class SkillButtons : public FightTest
{
protected:
    static constexpr int kWarrior = 1, kMage = 2, kArcher = 3;

    void SetUp() override
    {
        FightTest::SetUp();
        enterTown();
        enterStage();
        ASSERT_TRUE(wait([&] { return isOn(); }));
        battle().jobs->pauses.removeEmeyLister();
        for (HeroClip* foe : battle()._enemyArmyArr) {
            foe->setVisible(true);
            // The argument assigns maxHp before setNowHp runs, so both are 10000000 and the skills
            // can't end the fight by killing the enemies.
            foe->setNowHp(foe->maxHp = 10000000);
        }
    }
    bool stands() { return leader()._actionType == ActionType::Wait; }
    // Waits until the new leader has taken over and also stands, since a press during another
    // action would test something else. The result is false if that doesn't happen, so callers
    // assert it.
    bool lead(int roleId)
    {
        battle().jobs->partners.changeLeader(roleId);
        return wait([&] { return leader()._roleId == roleId && stands(); });
    }
    bool isReady(int number)
    {
        MyButton& button = *battle().skillBt(number);
        return button.isEnabled() && button.touchable();
    }
};

TEST_F(SkillButtons, recoverSeparatelyForEachHero)
{
    ASSERT_TRUE(lead(kArcher));
    EXPECT_TRUE(isReady(5));
    press("skillBt5");
    ASSERT_TRUE(wait([&] { return stands(); }));
    EXPECT_FALSE(isReady(5));
    step(8);
    ASSERT_TRUE(lead(kWarrior));
    EXPECT_TRUE(isReady(5));
    // The button is looked up by number alone, so this state is left over when the archer takes
    // over. It must not outlast his own recovery, after which the button has to be enabled again.
    battle().skillBt(5)->setEnabled(false); // as while the leader is being hit
    ASSERT_TRUE(lead(kArcher));
    EXPECT_FALSE(isReady(5));
    // The archer's skill is still recovering after the first 8 seconds and has to be ready after
    // these further 8.1.
    step(0.1);
    step(8);
    ASSERT_TRUE(wait([&] { return stands(); }));
    EXPECT_TRUE(isReady(5)) << "it recovers while another hero leads";
    press("skillBt5");
    EXPECT_EQ(leader()._actionType, ActionType::Attack_21);
    ASSERT_TRUE(wait([&] { return stands(); }));
    // Keeps the archer at hand while there is no leader. clearAllBtnCd must work without one and
    // still end his cooldown: he has just used skill 5 again, and no 8 seconds pass before it is
    // expected to be ready.
    Ref<HeroClip> archer = &leader();
    battle()._myHero = nullptr;
    BattleFun::clearAllBtnCd();
    battle()._myHero = archer;
    // Changing away and back makes the button show the archer's own cooldown anew.
    ASSERT_TRUE(lead(kWarrior) && lead(kArcher));
    EXPECT_TRUE(isReady(5));
}

TEST_F(SkillButtons, doNothingWhileTheyRecover)
{
    press("skillBt4");
    ASSERT_TRUE(wait([&] { return stands(); }));
    press("skillBt4");
    EXPECT_TRUE(stands()) << "the jump area is under the button";
    // Shows that a jump was possible all along, so the press before it was held back by the
    // recovering button and not by the leader's state.
    press("jumpBox");
    EXPECT_TRUE(leader()._isJumping);
}

TEST_F(SkillButtons, becomeTransparentOverTheLeader)
{
    auto isClear = [&](int number) { return battle().skillBt(number)->alpha() < 1; };
    for (int number = 1; number <= 5; ++number) EXPECT_FALSE(isClear(number));
    leader().setCenterX(650); // the end of the first area
    step(0.1);
    // The expectation follows the screen: a button moved aside doesn't cover the leader and stays
    // opaque, otherwise it has to become transparent.
    bool isAside = battle().skillBt(2)->offset().x > 0; // a long screen has room for the buttons beside the street
    EXPECT_EQ(isClear(2), !isAside);
    look("under_buttons");
}

TEST_F(SkillButtons, doNothingWhileTheFightIsPaused)
{
    int mp = leader().nowMp();
    for (const char* button : {"skillBt2", "skillBt3"}) {
        Clock::setGamePaused(true); // a reconnect begins, so the game stands still
        press(button);
    }
    // Unchanged MP shows that neither skill was paid for, and standing shows that skill 3 didn't
    // even begin to aim.
    EXPECT_EQ(leader().nowMp(), mp);
    EXPECT_TRUE(stands());
}

TEST_F(SkillButtons, theChoiceOfALeaderEndsWithATouchElsewhereOrWithTheFight)
{
    const hud::TouchInput& input = Common::mainUIWin->jobs->input;
    auto choose = [&] {
        tap(Common::mainUIWin->_bigHeadPic);
        return input.isChangeLeader();
    };
    ASSERT_TRUE(choose());
    touch(TouchPhase::Began, onStage({840, 200}));
    touch(TouchPhase::Ended, onStage({840, 200}));
    EXPECT_FALSE(input.isChangeLeader());
    EXPECT_TRUE(stands()) << "he doesn't jump either";
    // The touch has ended the first choice, so a new one is opened to see it end with the fight.
    ASSERT_TRUE(choose());
    battle().closeWin();
    EXPECT_FALSE(input.isChangeLeader());
}

TEST_F(SkillButtons, aimUntilTheyAreReleased)
{
    ASSERT_TRUE(lead(kMage));
    bool hasAimed = false;
    // Aiming is over by the time the press returns, so it is caught on each frame and remembered.
    listen(&battle(), "enterFrame", &battle(), [&] { hasAimed |= leader()._actionType == ActionType::Wait2; });
    press("skillBt3", 0.5);
    EXPECT_TRUE(hasAimed);
    EXPECT_EQ(leader()._actionType, ActionType::Attack_21);
    ASSERT_TRUE(wait([&] { return stands(); }));
    EXPECT_FALSE(isReady(3));
    step(8);
    EXPECT_TRUE(isReady(3));

    leader()._target = nullptr;
    Point button = battle().skillBt(3)->toScreen({30, 30});
    // The touch begins directly on the Screen and ends through the helper with the same finger, so
    // that both fall within one frame.
    Screen::instance().touch(2, TouchPhase::Began, button);
    touch(TouchPhase::Ended, button, 2);
    EXPECT_EQ(leader()._actionType, ActionType::Attack_21) << "a tap within one long frame counts, too";
    ASSERT_TRUE(wait([&] { return stands(); }));
    step(8);

    // Without this reset the aiming seen earlier would satisfy the check below.
    hasAimed = false;
    heroOf(kMage)->setNowMp(0);
    press("skillBt3", 0.5);
    EXPECT_TRUE(hasAimed && stands()) << "without MP he only aims";
    EXPECT_TRUE(isReady(3)) << "and pays nothing";
}

// Leaves the given role as the only one with a position, and as the head. It has to run before
// enterTown, which brings the heroes into the game. A missing hero is added first, or the loop
// would leave the team empty.
static void sendAlone(GameServer& server, int role)
{
    if (!heroOfClass(server, role).isRecord()) addHero(server, role, 18);
    for (const Value& hero : server.player["RoleList"]) {
        bool leads = hero["RoleId"] == role;
        hero.set("Position", int(leads));
        hero.set("IsHead", leads);
    }
}

// The parameter is a hero class and the buttons whose skills have a follow-up to try.
class FollowUps : public FightTest, public testing::WithParamInterface<std::pair<int, std::vector<int>>>
{
};

/// The first skill throws the enemy down or away, or the hero runs past him.
TEST_P(FollowUps, reachTheEnemyHitByTheFirstSkill)
{
    const auto& [role, buttons] = GetParam();
    sendAlone(*server, role);
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn() && leader()._actionType == ActionType::Wait; }));
    HeroClip& foe = *battle()._enemyArmyArr.first();
    for (HeroClip* army : battle()._enemyArmyArr) {
        army->_roleSpeed = 0.001;
        army->_atkArea = 0;
        // One enemy stands 80 in front of the leader at 300, the others far away at 1500, so the
        // hits land on the one whose HP is checked.
        army->setCenterX(army == &foe ? 380 : 1500);
        army->setNowHp(army->maxHp = 10000000);
    }
    foe.setVisible(true);
    for (int number : buttons) {
        SCOPED_TRACE(number);
        std::string name = "skillBt" + std::to_string(number);
        // The previous skills used up MP and moved both fighters, so each button starts from the
        // same places with full MP.
        leader().setNowMp(leader().maxMp);
        leader().setCenterX(300);
        leader().face(1);
        foe.stopAction();
        foe.setCenterX(380);
        press(name);
        int first = leader()._actionType;
        ASSERT_TRUE(wait([&] {
            // The button's own action differs from the first one when it offers the follow-up;
            // pressing earlier would be pointless.
            if (battle().jobs->button(number)._actionType != first) press(name); // or the follow-up begins by itself
            return leader()._actionType != first;
        }));
        // Ending in Wait would also change the action, but then no follow-up came.
        ASSERT_TRUE(ActionType::isAttack(leader()._actionType));
        // Read once the follow-up has begun, so the damage the first skill did before doesn't
        // count.
        int health = foe.nowHp();
        step(1.2);
        EXPECT_LT(foe.nowHp(), health);
        ASSERT_TRUE(wait([&] { return leader()._actionType == ActionType::Wait; }));
    }
}

// Adding 0 gives a plain int, so the pair is deduced with the parameter's type.
INSTANTIATE_TEST_SUITE_P(, FollowUps,
                         testing::Values(std::pair(HeroClass::Warrior + 0, std::vector{2, 3, 4, 5}),
                                         std::pair(HeroClass::Assassin + 0, std::vector{2, 4, 5})));

TEST_F(FightTest, anAttackEndsHiding)
{
    sendAlone(*server, HeroClass::Assassin);
    enterTown();
    enterStage();
    ASSERT_TRUE(wait([&] { return isOn(); }));
    leader().changeAction(ActionType::Wait2);
    step(0.5);
    ASSERT_EQ(leader().alpha(), 0.5);
    // Even without MP the first button has to start its attack, and that attack must end the
    // transparency at once.
    heroOf(HeroClass::Assassin)->setNowMp(0);
    press("skillBt1");
    EXPECT_EQ(leader()._actionType, ActionType::Attack_3);
    EXPECT_EQ(leader().alpha(), 1);
}

TEST_F(SkillButtons, noPotionIsWastedOnAHeroWhoHasRisen)
{
    gainExp(*server, 30000, true);
    pass(1.5);
    int potions = owned(*server, GoodsId::LifePotion);
    press(Common::mainUIWin->jobs->portraits.center.headPic);
    EXPECT_EQ(owned(*server, GoodsId::LifePotion), potions);
    EXPECT_EQ(fighter(kMage)->nowHp(), heroOf(kMage)->AllMaxHp());
}

TEST_F(SkillButtons, onlyTheNeededPotionGlows)
{
    // Automatic use could refill the values before the glow is checked.
    Common::isAutoUseHp = Common::isAutoUseMp = false;
    const battle::Potions& potions = battle().jobs->potions;
    // Both low: HP glows. Only MP low: MP glows. Only HP low: HP glows. Both full: neither does.
    for (auto [hp, mp] : {std::pair{0.1, 0.1}, {1.0, 0.1}, {0.1, 1.0}, {1.0, 1.0}}) {
        leader().setNowHp(int(leader().maxHp * hp));
        leader().setNowMp(leader().maxMp * mp);
        step(0.3);
        EXPECT_EQ(potions.hpWhiteImg->visible(), hp < 1);
        EXPECT_EQ(potions.mpWhiteImg->visible(), hp == 1 && mp < 1) << "HP first";
    }
}
