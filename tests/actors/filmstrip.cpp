/*
 * Plays the heroes' motions and skills with the real pictures of the package, and saves them as
 * contact sheets while checking that each action ends with the hero standing on the ground. SetUp
 * loads the atlases, paints a backdrop and places the hero. A test then starts an action, lets
 * film() copy one row of screen pictures while time advances, and calls endAction() to play out
 * the rest. Both tests run once for each class from 1 to 5.
 */
#include "actors/ActorTest.h"

#include "data/Common.h"
#include "data/SQLite.h"
#include "kit/assets/QueqeLoader.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HitReaction.h"
#include "stage/actors/SkillCache.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/RoleRender.h"

#include <fmt/format.h>

/// Draws all motions and skills of the package's heroes into the gallery, as "hero<class>.png" and "skills<class>.png":
/// one row for each motion, with the ground line. Pictures of attacks are 50 ms apart.
class Filmstrip : public ActorTest, public testing::WithParamInterface<int>
{
protected:
    static constexpr int kWidth = 240, kHeight = 190, kPictures = 12;

    bool usesPackage() const override { return true; }
    void SetUp() override
    {
        ActorTest::SetUp();
        int role = GetParam();
        RoleRender& layers = *Common::gpuStage->roleRender;
        std::string look = fmt::format("{}_1", role), skills = fmt::format("role_{}", role);
        // Attack pictures have an atlas of their own, so both are loaded before the hero is made.
        for (const std::string& atlas : {look, attackAtlas(look)})
            load("image/player/" + atlas, layers._resTextureContainer[atlas]);
        load("image/skill/" + skills, Common::gpuStage->mainRender->skillEffectArr[skills]);
        auto ground = make<Quad>(854, 1, 0x804000);
        ground->setY(Common::BaseMapY);
        // The backdrop goes in before the ground line, which it would otherwise cover. It has the
        // colour of the empty strip, so cells without a picture blend in.
        layers._effBottomRoleSprire->add(make<Quad>(854, 480, 0xE8E4D8));
        layers._effBottomRoleSprire->add(ground);

        fight();
        hero = layers.addHero(look, look); // the first action has the same name as the first outfit
        hero->_resName = look;
        hero->_roleId = role;
        hero->_userId = Common::userId;
        hero->_weight = 100;
        hero->_skillInfos = hero->setSkillInfo(Value::list());
        hero->move(400, hero->groundY());
    }
    void TearDown() override
    {
        hero = nullptr;
        Common::gpuStage->roleRender->_effBottomRoleSprire->removeAll(true);
        ActorTest::TearDown();
    }

    void load(const std::string& path, Ref<Texture>& place)
    {
        // The callback writes through references to this call's arguments, so settle() comes
        // before the return.
        loadTexture(native(), path, [&](GameTexture* texture) {
            EXPECT_TRUE(texture->isReady) << path;
            place = texture;
        });
        settle();
    }
    bool stands() const { return hero->_actionType == 1 && !hero->_isJumping; }

    /// Draws one row, until the hero stands again or the row is full.
    void film(int stepsBetween)
    {
        // The first picture is taken in any case, so a row is never empty. Row 0 is filled even
        // though the hero stands, because standing is what the hero motion sheet shows there.
        for (int i = 0; i < kPictures && (i == 0 || !stands() || _row == 0); ++i) {
            auto picture = Screen::instance().picture();
            // The cut follows the hero sideways but is fixed in height, from 220 to 410, so jumps
            // and throws show against the ground line.
            strip->copy(*picture, {hero->_centerX() - kWidth / 2.0, 410.0 - kHeight, kWidth, kHeight}, i * kWidth,
                        _row * kHeight);
            step(stepsBetween / 60.0);
        }
        ++_row;
    }
    void endAction()
    {
        // The limit turns an action that doesn't end into a failed check instead of a hang.
        for (int i = 0; i < 600 && !stands(); ++i) step();
        EXPECT_TRUE(stands());
        EXPECT_NEAR(hero->foot().y, Common::BaseMapY, 1e-6);
    }

    Ref<HeroClip> hero;
    // Eight rows match the eight film() calls of everyMotionEndsStanding; everySkillEnds makes a
    // strip of its own size.
    Ref<Bitmap> strip = make<Bitmap>(kWidth * kPictures, kHeight * 8, 0xE8E4D8, 1);

private:
    int _row = 0;
};

TEST_P(Filmstrip, everyMotionEndsStanding)
{
    film(8);
    hero->changeAction(2);
    film(3);
    hero->changeAction(1);
    hero->jump();
    film(5);
    endAction();
    hero->changeAction(3);
    // One action continues over up to three rows. If it ends early, the remaining calls still add
    // a row with one picture.
    film(3);
    film(3);
    film(3);
    endAction();
    for (int lift : {0, 60}) {
        std::vector<Weak<HeroClip>> queue{hero.get()};
        react(queue, {.HitFloat = lift, .HitStand = 300, .HitBack = lift * 2}, kMelee, -1);
        film(lift ? 8 : 3);
        endAction();
    }
    strip->savePng(fmt::format("hero{}.png", GetParam()));
}

TEST_P(Filmstrip, everySkillEnds)
{
    Value skills =
        SQLite::query(fmt::format("SELECT * FROM skill WHERE RoleId={} AND Action BETWEEN 3 AND 49", GetParam()));
    ASSERT_GE(skills.size(), 10);
    Value learned = Value::list();
    for (const Value& skill : skills) learned.push(Value::record({{"SkillId", skill["Id"]}, {"SkillLv", 1}}));
    hero->_skillInfos = hero->setSkillInfo(learned);
    auto foe = actor(GetParam(), 700);
    // The number of skills differs between classes, so the strip gets one row for each skill
    // found.
    strip = make<Bitmap>(kWidth * kPictures, kHeight * int(skills.size()), 0xE8E4D8, 1);
    for (const Value& skill : skills) {
        int action = skill["Action"].toInt();
        SCOPED_TRACE(fmt::format("{}_{}", GetParam(), action));
        // What was said for the previous skill would otherwise satisfy the strike check below.
        battle->said.clear();
        hero->_target = foe.get();
        hero->_targets = {foe.get()};
        hero->setCenterX(400);
        hero->changeAction(action);
        EXPECT_NE(hero->_actionType, 1);
        film(3);
        endAction();
        bool strikes = skill["SkillTypeId"].toInt() == 1;
        // A striking skill must have had an effect: either the battle reported something or an
        // arrow is still on its way.
        EXPECT_TRUE(!strikes || !battle->said.empty() || !battle->_arrowArr.empty());
        // The loop walks over a copy, so recycling may change the battle's list. Arrows left over
        // would count for the next skill.
        for (auto arrows = battle->_arrowArr; const auto& arrow : arrows) SkillCache::recycleArrow(arrow.get());
    }
    strip->savePng(fmt::format("skills{}.png", GetParam()));
}

INSTANTIATE_TEST_SUITE_P(Heroes, Filmstrip, testing::Range(1, 6));
