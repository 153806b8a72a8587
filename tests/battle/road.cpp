// A whole fight as it is played: out of the gate into a stage, through its waves, and back into the street.
#include "battle/Battle.h"
#include "city/TownTest.h"
#include "data/Identifiers.h"
#include "data/RoleObj.h"
#include "hud/MainUIWin.h"

#include <set>

class FightRoad : public TownTest
{
protected:
    Battle& battle() { return *Common::battleWin.get(); }
    HeroClip& leader() { return *battle()._myHero.get(); }
    bool inStreet() { return Common::cityWin && city()._myHero && !main->_mask && !Common::battleWin; }
    bool inFight() { return Common::battleWin && battle()._myHero && !main->_mask; }

    /// Through the gate that leads to the stages.
    void enterStage()
    {
        city().worldJump(102);
        ASSERT_TRUE(wait([&] { return inStreet(); }));
        city()._myHero->_hero->_order = Order::RunLeft;
        ASSERT_TRUE(wait([&] { return inFight(); }));
    }

    // What a player does: one finger holds the stick, the other one presses the buttons.
    void steer(int side)
    {
        if (side == _side) return;
        if (_side) touch(TouchPhase::Ended, {120 + 60.0 * _side, 400}, 1);
        _side = side;
        if (!side) return;
        touch(TouchPhase::Began, {120, 400}, 1);
        touch(TouchPhase::Moved, {120 + 60.0 * side, 400}, 1);
    }
    void press(const std::string& button)
    {
        Node* node = find(button);
        Rect size = node->localBounds();
        Point centre = node->toScreen({size.x + size.width / 2, size.y + size.height / 2});
        touch(TouchPhase::Began, centre, 2);
        step(0.05);
        touch(TouchPhase::Ended, centre, 2);
    }
    HeroClip* nearestFoe()
    {
        HeroClip* nearest = nullptr;
        auto way = [&](const HeroClip& army) { return std::abs(army._centerX() - leader()._centerX()); };
        for (HeroClip* army : battle()._enemyArmyArr)
            if (army->visible() && !army->_isDead && (!nearest || way(*army) < way(*nearest))) nearest = army;
        return nearest;
    }
    /// Until the next wave is asked for; gives what the leader did meanwhile.
    std::set<int> fightByHand()
    {
        std::set<int> actions;
        bool hasCast = false;
        for (int i = 0; i < 1500 && inFight() && !hasAsked(10257); ++i) {
            HeroClip* foe = nearestFoe();
            int way = foe ? foe->_centerX() - leader()._centerX() : 400;
            steer(std::abs(way) > 90 ? (way > 0 ? 1 : -1) : 0);
            if (i == 0) press("jumpBox");
            bool casts = !hasCast && actions.contains(ActionType::Attack_4) && leader()._actionType <= ActionType::Run;
            if (casts)
                press("skillBt2");
            else if (std::abs(way) < 120)
                press("skillBt1");
            hasCast = hasCast || casts;
            actions.insert(leader()._actionType);
            step(0.05);
            actions.insert(leader()._actionType);
        }
        steer(0);
        return actions;
    }
    bool hasAsked(int code)
    {
        return std::ranges::count(peer->sent(), code, [](const Request& request) { return request.code; });
    }

    /// The fight's requests since the last forget, each kind once in a row.
    std::string asked()
    {
        std::string codes;
        int last = 0;
        for (const Request& request : peer->sent()) {
            bool ofFight = request.code / 100 == 102 || request.code / 100 == 190 || request.code == 11502;
            if (ofFight && request.code != last) codes += std::to_string(last = request.code) + " ";
        }
        return codes;
    }
    std::set<std::string> looks()
    {
        std::set<std::string> names;
        for (const auto& [look, atlas] : Common::gpuStage->roleRender->_resTextureContainer) names.insert(look);
        return names;
    }

    int _side = 0;
};

TEST_F(FightRoad, leadsOutOfTheGateThroughTwoWavesAndBackAgain)
{
    enterTown();
    peer->forget();
    enterStage();
    EXPECT_EQ(asked(), "11502 10207 ");
    EXPECT_FALSE(Common::cityWin);
    EXPECT_EQ(battle()._myArmyArr.size(), 3);
    look("fight_1_stands");

    std::set<int> actions = fightByHand();
    look("fight_2_wave");
    for (int action : {ActionType::Run + 0, ActionType::Attack_3 + 0, ActionType::Attack_4 + 0, ActionType::Jump + 0})
        EXPECT_TRUE(actions.contains(action)) << action;
    EXPECT_GT(*std::ranges::max_element(actions, {}, [](int a) { return a < ActionType::Attack_Max ? a : 0; }), 14)
        << "a skill";

    leader().setNowHp(leader().maxHp / 2);
    press("hpImg");
    step(0.2);
    EXPECT_EQ(leader().nowHp(), leader().maxHp);
    EXPECT_EQ(asked(), "11502 10207 10253 10257 10256 ");

    peer->forget();
    press("automaticBt");
    ASSERT_TRUE(wait([&] { return !Common::battleWin || Common::isBattleOver; }));
    look("fight_3_won");
    double x = 0;
    ASSERT_TRUE(wait([&] {
        if (Common::battleWin && battle()._myHero) x = leader().x();
        return inStreet();
    }));
    look("fight_4_home");
    EXPECT_EQ(asked(), "10253 19002 ");
    EXPECT_NEAR(city()._myHero->x(), x, 60);

    enterStage();
    press("automaticBt"); // it was still on
    step(2);
    main->switchAcount();
    step(0.2);
    settle();
    EXPECT_FALSE(Common::battleWin);
    EXPECT_TRUE(Common::loginWin);
    EXPECT_EQ(Common::gpuStage->roleRender->_roleSprite->count(), 0);
    EXPECT_TRUE(Common::gpuStage->mainRender->skillEffectArr.empty());
    EXPECT_EQ(looks(), (std::set<std::string>{"1_1", "2_1", "3_1", Common::cityPic}));
    enterTown();
}
