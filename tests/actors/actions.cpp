/*
 * Tests how actors change and play their actions, and what becomes of the effects and projectiles
 * they release. Each test writes frame rows, puts actors on the stage, calls changeAction and lets
 * time pass with step. It then compares the action, the position, or the text in which the fake
 * battle notes hits, skills and MP. Much depends on timing: the steps are chosen so that a known
 * frame is showing when the test looks.
 */
#include "actors/ActorTest.h"

#include "battle/Jobs.h"
#include "data/Common.h"
#include "data/RoleObj.h"
#include "data/SQLite.h"
#include "kit/assets/TextureCache.h"
#include "stage/actors/HeroClipCache.h"
#include "stage/actors/SkillCache.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"

#include <fmt/format.h>

class Actions : public ActorTest
{
protected:
    /// Adds frames of different sizes and foot points for each of these actions.
    void learn(int roleId, std::initializer_list<int> actions)
    {
        for (int action : actions) {
            // Action 16 gives 30 + 2 * 5 = 40, so its frames are 40, 48, 40 and 40 wide, with foot
            // points at 17, 20, 13 and 9. As these differ, a change of action that kept the corner
            // instead of the foot in place would be noticed.
            int size = 30 + action % 7 * 5;
            frames(fmt::format("{}_{}", roleId, action), {{100, "", size, 80, size / 2 - 3, 78},
                                                          {100, "", size + 8, 90, size / 2, 88},
                                                          {100, "", size, 70, size / 3, 70},
                                                          {100, "", size, 60, 9, 60}});
        }
    }
};

TEST_F(Actions, followTheRulesOfTheClassAndKeepTheFootInPlace)
{
    for (int role = 1; role <= 5; ++role) learn(role, {0, 1, 2, 3, 11, 16, 22, 23, 24, 33, 34, 36, 99, 100, 111});
    learn(102, {0, 1, 2, 99});
    struct Case {
        int roleId, now, asked, result;
        void (*state)(HeroClip&) = [](HeroClip&) {};
    };
    // Each row reads: role, action under way, action asked for, action that results. In {1, 33, 1,
    // 36}, role 1 wants to stand after 33 but gets 36 first. Where the result equals the action
    // under way, the request was refused. Several rows come in pairs that differ in one point: 111
    // is granted to role 3 only as leader, and a waiting 111 replaces 1 for role 5 but not for
    // role 3.
    const Case cases[] = {
        {1, 1, 2, 2},
        {1, 33, 1, 36},
        {4, 22, 0, 23},
        {5, 33, 1, 34, [](HeroClip& a) { a._isAirKick = true; }},
        {102, 1, 99, 1, [](HeroClip& a) { a._distaneY = 30; }},
        {3, 1, 111, 1},
        {3, 1, 111, 111, [](HeroClip& a) { a._isLeader = true; }},
        {5, 2, 1, 111, [](HeroClip& a) { a._oldWaitActionType = 111; }},
        {3, 2, 1, 1, [](HeroClip& a) { a._oldWaitActionType = 111; }},
        {1, 99, 1, 99, [](HeroClip& a) { a._isDead = true; }},
        {102, 1, 2, 1, [](HeroClip& a) { a._roleSpeed = 0; }},
        {4, 11, 1, 11, [](HeroClip& a) { a._isNeedChange = true; }},
        {1, 1, 16, 1,
         [](HeroClip& a) {
             // The table's keys are role and action, and IsEarth marks an action that needs the
             // ground, so it is refused in the air.
             a._skillInfos = Value::record({{"1_16", Value::record({{"IsEarth", 1}})}});
             a._isAir = true;
         }},
        {4, 100, 11, 100,
         [](HeroClip& a) {
             a._skillInfos = Value::record({{"4_11", Value::record({{"IsEarth", 1}})}});
             a._isAir = a._isJumping = true;
         }},
    };
    for (const Case& c : cases) {
        // Both directions are tried, because a mirrored picture lies on the other side of its foot
        // point.
        for (int turn : {1, -1}) {
            auto clip = actor(c.roleId);
            clip->changeAction(c.now);
            // Reset so that only the state of the case can hold back the change: with this flag
            // set, the row {4, 11, 1, 11} is refused.
            clip->_isNeedChange = false;
            c.state(*clip);
            if (turn < 0) clip->_scaleX = -1;
            // Read after mirroring, since the foot must stay where it is just before the change
            // that is tested.
            Point foot = clip->foot();
            clip->changeAction(c.asked);
            std::string what = fmt::format("{}_{} -> {}", c.roleId, c.now, c.asked);
            EXPECT_EQ(clip->_actionType, c.result) << what;
            EXPECT_NEAR(clip->foot().x, foot.x, 1e-6) << what;
            EXPECT_NEAR(clip->foot().y, foot.y, 1e-6) << what;
            clip->setCenterX(317);
            EXPECT_EQ(clip->_centerX(), 317) << what;
            clip->recycle();
        }
    }
}

TEST_F(Actions, hpChangesReachTheHeroRecordAndTheFight)
{
    Common::isAutoUseHp = true;
    auto slot = make<RoleObj>();
    slot->MaxHp = slot->MaxMp = 100;
    Common::roleInfoList[1] = slot;
    fight();
    auto clip = actor(1);
    int own = clip->_userId;
    // Registers the same clip under two user ids, so that the arena list has a record both for the
    // player and for somebody else.
    for (int userId : {own, own + 1}) {
        clip->_userId = userId;
        battle->jobs->pvp.addRoleObj(*clip);
    }
    struct Case {
        int userId;
        bool leads, arena;
        int hp, stored;
        std::string said;
    };
    // The order matters, as the stored value carries over: the last two rows belong to another
    // user and leave the 10 of the row before. With a maximum of 100, the leader takes a potion at
    // 25 but not at 26.
    const Case cases[] = {
        {own, true, false, 20, 20, "takes potion "},
        {own, true, false, 25, 25, "takes potion "}, // also when HP rises
        {own, true, false, 26, 26, ""},
        {own, true, false, 130, 100, ""}, // the hero's record is limited to his maximum
        {own, false, false, 10, 10, ""},
        {own + 1, true, false, 5, 10, ""},
        {own + 1, true, true, 4, 10, ""},
    };
    for (const Case& c : cases) {
        battle->said.clear();
        // Shown before each case, so that a hidden arrow afterwards proves that this change of HP
        // hid it.
        battle->_hpArrow->setVisible(true);
        clip->_userId = c.userId;
        clip->_isLeader = c.leads;
        Common::fight.kind = c.arena ? BattleKind::Arena : BattleKind::Street;
        clip->setNowHp(c.hp);
        clip->setNowMp(c.hp);
        EXPECT_EQ(clip->nowHp(), c.hp);
        EXPECT_EQ(slot->NowHp(), c.stored) << c.hp;
        EXPECT_EQ(slot->NowMp(), c.stored) << c.hp;
        EXPECT_EQ(battle->said, c.said) << c.hp;
        EXPECT_EQ(battle->_hpArrow->visible(), c.said.empty()) << c.hp;
        const ArenaRoleObj& shown = *battle->jobs->pvp.find(1, c.userId);
        // The arena record must follow in an arena fight and must lag behind in any other, hence
        // the comparison with the flag.
        EXPECT_EQ(shown.NowHp == c.hp && shown.NowMp == c.hp, c.arena) << c.hp;
    }
    Common::roleInfoList[1] = nullptr;
    clip->_userId = own;
    // The fight is still an arena from the last case, so the record there must change although the
    // player's own slot is now empty.
    clip->setNowHp(3); // a class that the player does not have
    EXPECT_EQ(battle->jobs->pvp.find(1, own)->NowHp, 3);
}

TEST_F(Actions, hitInTheirAttackFramesAndContinueTheChain)
{
    learn(1, {0, 1});
    // Frames last 90 ms, so 0.15 s after the start the second one is showing. The first also has
    // IsAtk and MoveX, to show that an action's opening frame neither hits nor moves the actor.
    frames("1_3", {{90, "IsAtk=1, MoveX=50"}, {90, "IsAtk=1, HitRight=80, AtkPer=120"}, {90, "MoveX=10"}, {90}});
    frames("1_4", {{90}, {90, "IsAtk=1"}, {90}});
    sql("INSERT INTO skill(Id,RoleId,Action,BaseAtk,AtkPer,IsStudy) VALUES (900,1,3,12,20,0)");
    fight();
    auto hero = actor(1);
    hero->_isLeader = true;
    hero->_skillInfos = hero->setSkillInfo(Value::list());
    int place = hero->_centerX();
    hero->changeAction(3);
    step(0.15);
    EXPECT_EQ(battle->said, "hit ") << "the first frame doesn't hit";
    EXPECT_EQ(hero->_skillObj.MinHit, 12);
    EXPECT_DOUBLE_EQ(hero->_skillObj.Atk, 1.2);
    EXPECT_DOUBLE_EQ(hero->_skillObj.AtkPer, 1.2);
    EXPECT_EQ(hero->_centerX(), place);
    // Asks for the next attack at 0.15 s. At 0.25 s the third frame of action 3 would still be
    // showing, as it lasts from 180 to 270 ms, yet action 4 must already have begun.
    hero->goNextAction();
    step(0.1);
    EXPECT_EQ(hero->_actionType, 4) << "the chain goes on before the last frame shows";
    step(0.5);
    EXPECT_EQ(hero->_actionType, 1) << "no third attack was requested";
    EXPECT_EQ(battle->said, "hit hit ");

    // After an action was played once, nothing more is read from the database.
    sql("DELETE FROM actioninfo; DELETE FROM actionparts; DELETE FROM skillaction; DELETE FROM skill");
    SQLite::clear();
    hero->changeAction(3);
    step(0.15);
    EXPECT_EQ(battle->said, "hit hit hit ");
}

TEST_F(Actions, repeatedFramesCostMpAndEndWithoutIt)
{
    learn(1, {1});
    frames("1_16", {{50}, {50}, {50, "LoopBegin=2, LoopEnd=4, LoopNum=2"}, {50}, {50}, {50, "IsAtk=1"}});
    fight();
    auto hero = actor(1);
    hero->changeAction(16);
    std::string shown = "0";
    // Notes a frame only when it differs from the last one noted, so the string shows the order of
    // frames however many steps each one lasts. It starts with "0" for the frame that is already
    // showing.
    for (; hero->_actionType == 16; step())
        if (char frame = char('0' + hero->currentFrame()); frame != shown.back()) shown += frame;
    // Frames count from 0. LoopNum=2 means two repeats after the first pass: 2 to 4 are played
    // three times in all. Each repeat asks for MP, the first pass doesn't, hence "mp" twice before
    // the hit of frame 5.
    EXPECT_EQ(shown, "012342342345");
    EXPECT_EQ(battle->said, "mp mp hit ");
    battle->said.clear();
    battle->hasMp = false;
    hero->changeAction(16);
    // Frames 0 to 4 take 250 ms. The first repeat is then refused, so the action ends without
    // reaching the frame that hits.
    step(0.35);
    EXPECT_EQ(battle->said, "mp ");
    EXPECT_EQ(hero->_actionType, 1);
}

TEST_F(Actions, aWarriorsFollowUpWaitsForTheHit)
{
    learn(1, {1, 20, 100});
    frames("1_16", {{50}, {50}, {50, "IsAtk=1"}, {50}, {50}, {50}});
    // The skillaction row makes 20 the follow-up of 16.
    sql("INSERT INTO skill(Id,RoleId,Action,ButtonNum) VALUES (8,1,16,2),(9,1,20,2);"
        "INSERT INTO skillaction(RoleId,FrontAction,Action) VALUES (1,16,20)");
    fight();
    auto hero = actor(1);
    hero->changeAction(16);
    hero->changeAction(20);
    // A repeated request must not be queued again: _backArr holds 20 once.
    hero->changeAction(20);
    EXPECT_EQ(hero->_actionType, 16);
    EXPECT_EQ(hero->_backArr, std::vector{20});
    step(0.2);
    EXPECT_EQ(battle->said, "hit ");
    step(0.2);
    EXPECT_EQ(hero->_actionType, 20);

    hero->changeAction(1);
    hero->changeAction(16);
    step(0.2);
    hero->changeAction(20);
    EXPECT_EQ(hero->_actionType, 20) << "after the hit it starts at once";

    // An action that needs the ground is ignored in the air.
    step(2);
    hero->_skillInfos = Value::record({{"1_20", Value::record({{"IsEarth", 1}})}});
    hero->jump();
    step(0.2);
    hero->changeAction(16);
    hero->changeAction(20);
    // Being in the air doesn't keep 20 out of the queue, although it needs the ground.
    EXPECT_EQ(hero->_backArr, std::vector{20});
    step(2);
    EXPECT_EQ(hero->_actionType, 1);
    EXPECT_EQ(hero->foot().y, 390);
}

TEST_F(Actions, aDiveEndsOnTheGround)
{
    learn(4, {1, 20, 23, 100});
    // The moves add up to -60 + 20 = -40, and y grows downwards, so the frames alone would leave
    // him 40 above the ground. He has to come down to 390 in all four combinations: started from
    // the ground or in a jump, played out or cut short by another action.
    frames("4_22", {{50, "IsAir=1"}, {50, "MoveY=-60"}, {50, "MoveY=20"}, {50}});
    fight();
    for (bool jumps : {false, true})
        for (bool isCut : {false, true}) {
            auto hero = actor(4);
            if (jumps) hero->jump();
            step(0.25);
            hero->changeAction(22);
            step(0.1);
            EXPECT_LT(hero->foot().y, 390);
            if (isCut) hero->changeAction(20);
            step(2);
            EXPECT_EQ(hero->_actionType, 1);
            EXPECT_EQ(hero->foot().y, 390) << jumps << isCut;
            hero->recycle();
        }
}

TEST_F(Actions, effectsAndProjectilesLeaveTheActor)
{
    learn(2, {1});
    frames("2_9", {{50},
                   {50, "IsSkill=1, Ef='ice'"},
                   {50, "IsSkill=1, IsArrow=1, Ef='fire', ArrowSort=2, ArrowSpeed=10"},
                   {500}});
    frames("ice", {{50, "MoveX=60, MoveY=-5", 30, 40, 15, 20}, {50, "IsAtk=1"}, {50}}, true);
    frames("fire", {{50, "MoveX=30, MoveY=12, IsAtk=1, HitStand=70"}}, true);
    fight();
    auto mage = actor(2);
    mage->_skillInfos = Value::record();
    mage->changeAction(9);
    // At 90 ms the second frame is showing, which releases the ice; 50 ms later the third has
    // released the projectile.
    step(0.09);
    ASSERT_EQ(mage->_skillArr.size(), 1u);
    Ref<SkillClip> ice = mage->_skillArr[0];
    // The effect's own foot point is put at the offset, so its left edge is 60 - 15 = 45 to the
    // right of the mage's x. A projectile starts from his centre instead, and its foot point isn't
    // subtracted.
    EXPECT_EQ(ice->x(), mage->x() + 60 - 15);
    EXPECT_EQ(ice->y(), mage->y() - 5 - 20);
    step(0.05);
    ASSERT_EQ(battle->_arrowArr.size(), 1u);
    Ref<ArrowClip> fire = battle->_arrowArr[0].get();
    EXPECT_EQ(fire->x(), mage->_centerX() + 30);
    EXPECT_EQ(fire->y(), mage->y() + 12);
    EXPECT_DOUBLE_EQ(fire->_speed, 8);
    EXPECT_TRUE(fire->_isReadyHit);
    EXPECT_EQ(fire->_skillObj.HitStand, 70);
    step(0.2);
    // Only the ice calls skillAction, in its second frame. The attack frame of the projectile just
    // makes it ready to hit.
    EXPECT_EQ(battle->said, "skill ");
    EXPECT_TRUE(mage->_skillArr.empty());

    auto foe = actor(5);
    battle->_allArmyArr.add(foe);
    foe->setArrowHiCount("fire2");
    // Links the projectile to the foe by his id, so that recycling it can find him and clear his
    // count for "fire2".
    fire->sethitArmyObj(5);
    SkillCache::recycleArrow(fire);
    EXPECT_EQ(foe->getArrowHitCount("fire2"), 0);
    // Recycled a second time on purpose. If the pool then held it twice, both calls of getArrow
    // below would return the same projectile.
    SkillCache::recycleArrow(fire);
    EXPECT_TRUE(battle->_arrowArr.empty());
    EXPECT_EQ(SkillCache::getArrow("role_2", "fire", mage), fire);
    EXPECT_NE(SkillCache::getArrow("role_2", "fire", mage), fire);
    EXPECT_EQ(SkillCache::getSkill("role_2", "ice"), ice);
    EXPECT_FALSE(SkillCache::getSkill("role_2", "no such effect"));

    // The pooled clip was handed out just above, so this is a second one. Clearing must dispose of
    // both, but not release the atlas they share.
    auto second = SkillCache::getSkill("role_2", "ice");
    SkillCache::recycleSkill(ice);
    SkillCache::recycleSkill(second);
    SkillCache::clearAllSkill();
    EXPECT_TRUE(ice->disposed() && second->disposed());
    auto next = SkillCache::getSkill("role_2", "ice");
    EXPECT_FALSE(next->texture()->base()->released()) << "the pictures are still needed in the fight";
    SkillCache::recycleSkill(next);
    Ref<Texture>& atlas = Common::gpuStage->mainRender->skillEffectArr["role_2"];
    // Replaces the atlas while a clip made from the old one lies in the pool. What getSkill
    // returns must show the new atlas, not the released one.
    atlas->releaseBase();
    atlas = make<Bitmap>(64, 128, 0x8080FF, 1)->texture();
    EXPECT_EQ(SkillCache::getSkill("role_2", "ice")->texture()->base(), atlas->base()) << "the atlas of the next round";
}

/// Not mirrored, unlike all other projectiles: to the left the shower begins farther away.
TEST_F(Actions, meteorsStartInTheSameRangeOnBothSides)
{
    learn(2, {1});
    frames("2_22", {{50}, {50, "IsSkill=1, IsArrow=1, Ef='fire', ArrowSort=3, ArrowSpeed=20"}, {50}});
    frames("fire", {{50}}, true);
    fight();
    auto mage = actor(2, 1000);
    for (int side : {1, -1}) {
        mage->face(side);
        // Thirty throws to each side give a start outside the range many chances to show.
        for (int i = 0; i < 30; ++i) {
            mage->changeAction(22);
            // Outlasts the three frames of 50 ms, so that each round begins the action anew and
            // its projectile is the last in the list.
            step(0.2);
            const ArrowClip& meteor = *battle->_arrowArr.back();
            EXPECT_GE(meteor.x(), mage->x() - 700);
            EXPECT_LT(meteor.x(), mage->x() + 300);
            EXPECT_EQ(meteor.scaleX(), side) << "it flies the way he faces";
        }
    }
}

TEST_F(Actions, effectsCanBeReusedAfterTheirLayerWasCleared)
{
    frames("ice", {{50}, {50}}, true);
    RoleRender& layers = *Common::gpuStage->roleRender;
    TextureCache::textureRowConvertToTextureArray(layers._resTextureContainer["look"], 2, 10, "cut");
    fight();
    auto mage = actor(2);
    layers.loadAtkEffect("cut");
    SkillCache::recycleSkill(SkillCache::getSkill("role_2", "ice"));
    step(0.5);
    // Empties the layer behind the back of the pools. Both loaders must still return clips that
    // have a parent, or the effects would never be seen again.
    layers._roleSprite->removeAll(true);
    EXPECT_TRUE(layers.loadAtkEffect("cut")->parent());
    EXPECT_TRUE(SkillCache::getSkill("role_2", "ice")->parent());
}

TEST_F(Actions, skillsAndProjectilesCanShareAnEffect)
{
    frames("ice", {{50}, {50}}, true);
    fight();
    auto mage = actor(2);
    SkillCache::recycleSkill(SkillCache::getSkill("role_2", "ice"));
    // Now a skill and a projectile are pooled under the same atlas and effect name. They must be
    // kept apart, or getArrow could be handed a clip of the wrong class.
    SkillCache::recycleArrow(SkillCache::getArrow("role_2", "ice", mage));
    EXPECT_EQ(SkillCache::getArrow("role_2", "ice", mage)->numFrames(), 2);
}

TEST_F(Actions, aChannelingActorWaitsOnlyForItsOwnEffect)
{
    learn(4, {1});
    frames("4_24", {{50}, {50, "IsSkill=1, Ef='blast'"}, {50}});
    frames("4_31", {{50}, {50, "IsSkill=1, Ef='beam'"}, {50}});
    frames("blast", {{50}, {50, "LoopBegin=1, LoopEnd=2, LoopNum=2"}, {50}, {50}}, true);
    // With nine repeats the beam is still running at the check 0.6 s later, while the blast with
    // two is over by then.
    frames("beam", {{50}, {50, "LoopBegin=1, LoopEnd=2, LoopNum=9"}, {50}, {50}}, true);
    fight();
    auto hero = actor(4);
    hero->_skillInfos = Value::record();
    hero->changeAction(24);
    step(0.1);
    Ref<SkillClip> blast = hero->_skillArr.at(0);
    double x = blast->x();
    hero->changeAction(31);
    // Moves the actor while both effects run. The beam belongs to his present action and must
    // follow him; the blast belongs to the earlier one and must stay where it was.
    hero->setX(500);
    step(0.6);
    EXPECT_EQ(blast->x(), x);
    EXPECT_FALSE(blast->visible()) << "its own loops are over";
    ASSERT_EQ(hero->_skillArr.size(), 1u);
    EXPECT_EQ(hero->_skillArr[0]->x(), 500 + hero->_skillArr[0]->_px);
    // He is held in the action as long as his beam lasts, and goes back to standing once it is
    // over.
    EXPECT_TRUE(hero->_isNeedChange);
    step(1);
    EXPECT_FALSE(hero->_isNeedChange);
    EXPECT_EQ(hero->_actionType, 1);
}

TEST_F(Actions, actionsRunWithoutTheirAtlas)
{
    learn(1, {1, 2, 3});
    fight();
    auto hero = actor(1);
    // No texture is stored under this name. The action must still have its four frames and end in
    // time, so that the course of a fight doesn't depend on loaded pictures; only adding a new
    // actor fails.
    hero->_resName = "released";
    hero->changeAction(3);
    EXPECT_EQ(hero->numFrames(), 4);
    step(1);
    EXPECT_EQ(hero->_actionType, 1);
    EXPECT_FALSE(Common::gpuStage->roleRender->addHero("released", "1_1"));
}

TEST_F(Actions, aRecycledActorHasTheStateOfANewOne)
{
    learn(1, {0, 1, 99, 100});
    // PicId1=2 refers to the first picture that learn has added, as the ids of a test begin with
    // 2.
    frames("1_3", {{50}, {50, "IsAtk=1, IsSkill=1, Ef='ice', PicId1=2"}, {50}});
    frames("ice", {{50}, {50}}, true);
    fight();
    auto friendly = actor(2), hero = actor(1);
    Ref<HeroClip> clip = hero;
    // The friend refers to the hero in three places. Recycling must clear them all, or he would go
    // on chasing whoever gets the clip next.
    friendly->_target = hero.get();
    friendly->_targets = {hero.get()};
    friendly->_targetObjArr = {AIObj::getAIObject()};
    friendly->_targetObjArr[0]->_target = hero.get();
    int heard = 0;
    // The listener and the tween must end with the recycling too; otherwise they would act on the
    // next actor that uses this clip.
    listen(clip.get(), "complete", friendly, [&] { ++heard; });
    tween(clip, 1)->to(Prop::alpha, 0);

    hero->_isWeak = hero->_isNpc = true;
    hero->_batterSkillRole.set("2", 2);
    hero->setRotation(1);
    hero->changeNotBreak();
    hero->changeAction(3);
    battle->endsWithHit = true; // the actor is recycled during his own step
    step(0.2);
    EXPECT_FALSE(hero->parent());
    // He was already recycled by his own hit. This second call must not pool him again, or the two
    // actors made below would be the same clip.
    hero->recycle();
    EXPECT_FALSE(friendly->_target || friendly->_targets[0] || friendly->_targetObjArr[0]->_target);
    EXPECT_FALSE(friendly->selectObj(hero));

    auto again = actor(1), fresh = actor(1);
    EXPECT_EQ(again, clip) << "pooled once";
    EXPECT_FALSE(again->_skillEffect || again->_nowActionAllFrame);
    EXPECT_TRUE(again->_skillArr.empty());
    EXPECT_NE(fresh, clip);
    // Outlasts the tween, so that a leftover of it would show in the transparency compared below.
    step(2.5);
    EXPECT_EQ(heard, 0);
    auto state = [](const HeroClip& a) {
        return fmt::format("{} {} {} {} {} {} {} {} {} {} {} {} {} {} {}", a._actionType, a._isWeak, a._isNpc,
                           a._batterSkillRole.size(), a.rotation(), a.alpha(), a.x(), a.y(), a.width(), a.height(),
                           a._isNotBreak, a.currentFrame(), a.isStepping(), a._passTime, a.nowMp());
    };
    EXPECT_EQ(state(*again), state(*fresh));
}

TEST_F(Actions, skillTablesContainTheLearnedSkills)
{
    sql("INSERT INTO skill(Id,RoleId,Action,BaseAtk,IsStudy,ContSkillId,IsPassive) VALUES"
        "(1,1,3,5,0,0,0),(2,1,16,6,1,2,0),(3,1,20,7,1,2,0),(4,1,25,8,1,0,0),(5,1,50,9,1,0,1);"
        "UPDATE skill SET EffPic='glow' WHERE Id=5;"
        "INSERT INTO skillup(SkillId,Lv,IsUp,BaseAtk,Mp) VALUES (2,3,0,60,11),(3,3,0,70,12),(2,1,0,61,1);"
        "INSERT INTO resup(ResId,Lv,BaseAtk,PreLv) VALUES (0,12,33,14)");
    frames("glow", {{}, {}}, true);
    auto keys = [](const Value& table) {
        auto names = table.keys();
        return Value::list(std::vector<Value>(names.begin(), names.end())).join(" ");
    };
    // Skill 2 at level 3 has a skillup row. Skill 3 isn't learned, but its ContSkillId is 2, so it
    // comes along with its own row for level 3 and a BaseAtk of 70. Skill 4 has no row for level 9
    // and is left out.
    auto learned =
        Value::list({Value::record({{"SkillId", 2}, {"SkillLv", 3}}), Value::record({{"SkillId", 4}, {"SkillLv", 9}})});
    auto hero = actor(1);
    hero->_isLeader = true;
    // No list and an empty list differ: without one the table stays empty, while an empty one
    // still gives the attack that needs no study, 1_3.
    EXPECT_EQ(keys(hero->setSkillInfo()), "");
    EXPECT_EQ(keys(hero->setSkillInfo(Value::list())), "1_3");
    hero->_skillInfos = hero->setSkillInfo(learned);
    EXPECT_EQ(keys(hero->_skillInfos), "1_3 1_16 1_20") << "a skill brings its chain, a missing level nothing";
    EXPECT_EQ(hero->skillRow(20)["BaseAtk"].toInt(), 70);
    EXPECT_EQ(hero->getPassSkillMov().size(), 2u);
    // The first argument selects the skillup row by IsUp: 0 finds the BaseAtk of 60, 1 that of 61.
    hero->changeSkillInfo(0, 16);
    EXPECT_EQ(hero->skillRow(16)["BaseAtk"].toInt(), 60);
    hero->changeSkillInfo(1, 16);
    EXPECT_EQ(hero->skillRow(16)["BaseAtk"].toInt(), 61);

    auto monster = actor(102);
    // The level leads to the resup row for 12, whose PreLv of 14 becomes the SkillLv of the
    // monster's attack.
    monster->_lv = 12;
    monster->_skillInfos = monster->setSkillInfo(Value::list());
    EXPECT_EQ(keys(monster->_skillInfos), "102_3");
    EXPECT_EQ(monster->skillRow(3)["SkillLv"].toInt(), 14);
    EXPECT_EQ(monster->skillRow(3)["SkillNum"].toInt(), 1);
}

TEST_F(Actions, aComboEndsWithItsLastPartner)
{
    learn(2, {1, 22});
    learn(3, {1, 21});
    fight();
    auto leader = actor(1);
    battle->_myHero = leader.get();
    auto other = actor(4);
    struct Case {
        int roleId, action;
        bool otherStays;
    };
    for (const Case& c : {Case{2, 22, false}, {2, 22, true}, {3, 21, true}, {3, 21, false}}) {
        auto partner = actor(c.roleId);
        for (HeroClip* army : {partner.get(), other.get()}) battle->_myArmyArr.add(army);
        battle->jobs->combo.isUnderWay = partner->_isInCombo = true;
        // The combo may end only when no one in the army is left in it, so this flag alone decides
        // whether it is still under way after the partner has finished.
        other->_isInCombo = c.otherStays;
        partner->changeAction(c.action);
        step(1);
        EXPECT_FALSE(partner->_isInCombo);
        EXPECT_EQ(battle->jobs->combo.isUnderWay, c.otherStays) << c.roleId;
        // Emptied before the partner is recycled, so that the next round doesn't count him or the
        // other actor twice.
        battle->_myArmyArr.clear();
        partner->recycle();
    }
}
