/*
 * Draws effects, banners and overlays over a street with three actors and checks that each leaves
 * a visible mark. SetUp() loads the background and the actors' textures, then places the actors.
 * In each test the first show() keeps the plain street as reference, and later calls compare their
 * picture with it. Between pictures, time passes or things are cleared so that one effect doesn't
 * spill into the next.
 */
#include "battle/view/BossHpEffect.h"
#include "battle/view/EffectImage.h"
#include "battle/view/PaBodyEffect.h"
#include "city/TalkTip.h"
#include "data/Fight.h"
#include "data/GoodsSort.h"
#include "engine/EngineTest.h"
#include "hud/JoyStick.h"
#include "kit/BaseUI.h"
#include "kit/GoodsItem.h"
#include "kit/Visual.h"
#include "stage/actors/HeroClip.h"
#include "stage/MapRender.h"
#include "stage/RoleRender.h"
#include "windows/heroes/skill/Skill.h"

/// Draws everything that the render root and its overlays can show, as pictures in the gallery.
class Gallery : public SceneTest
{
protected:
    void SetUp() override
    {
        SceneTest::SetUp();
        Common::gpuStage->mapRender->loadBg("forest1");
        for (const char* look : {"image/player/1_1", "image/player/3_1", "image/npc/npc_2", "image/player/502_1"})
            loadTexture(root(), look,
                        [this, look](GameTexture* atlas) { actors()._resTextureContainer[look] = atlas; });
        // The textures arrive through the callback, and stand() can find them only once they are
        // in the container.
        settle();
        stand("image/player/1_1", "1_1", 200);
        stand("image/player/3_1", "3_1", 320);
        stand("image/player/502_1", "502_1", 600, -1);
    }
    void TearDown() override
    {
        // Let go before the base class tears down, as the live objects were counted before this
        // picture existed.
        _empty = nullptr;
        SceneTest::TearDown();
    }
    RoleRender& actors() { return *Common::gpuStage->roleRender; }
    // A side of -1 mirrors the actor to face the other way.
    void stand(const std::string& look, const std::string& action, double x, int side = 1)
    {
        Ref<HeroClip> actor = actors().addHero(look, action);
        ASSERT_TRUE(actor) << action;
        actor->setScaleX(side);
        // Subtracting the actor's own _py brings figures of different build to the same ground
        // line.
        actor->move(x, Common::BaseMapY - actor->_py);
        actors()._roleSprite->add(actor);
    }
    /// Lets time pass and keeps a picture, which must differ from the empty street.
    void show(const std::string& name, double seconds)
    {
        step(seconds);
        auto picture = look(name);
        int changed = 0;
        // Every fourth pixel in both directions gives 214 x 120 = 25680 samples, of which more
        // than 40 must differ. Without a reference nothing is counted.
        for (int y = 0; y < 480; y += 4)
            for (int x = 0; x < 854; x += 4) changed += _empty && picture->pixel(x, y) != _empty->pixel(x, y);
        if (_empty) EXPECT_GT(changed, 40) << name;
        // Only the first picture is kept, so a test has to begin with the bare street.
        if (!_empty) _empty = picture;
    }

    Ref<Bitmap> _empty;
};

TEST_F(Gallery, numbersAndBanners)
{
    show("street", 0.1);
    root()->loadHitLab(180, 300, 567, NumSprite::Damage);
    root()->loadHitLab(560, 200, 1234, NumSprite::Critical);
    root()->loadHitLab(300, 300, 89, NumSprite::Green);
    // 854 is the right edge of the picture.
    root()->loadHitLab(854, 100, 1, NumSprite::Combo);
    root()->loadHitLab(854, 100, 95, NumSprite::Combo);
    for (int i = 0; i < 4; ++i) root()->spriteEnterFraem();
    show("numbers", 0.5);
    NumSprite::clearAllNumSprite();
    root()->hideHitFont();
    step(2);

    root()->showTip("恢复20点体力");
    show("tip", 0.6);
    step(2);
    root()->showBattleReport(Value::record({{"Exp", 1234}, {"GameMoney", 5678}}));
    show("reward", 0.8);
    step(5);
    root()->starTimeDown(30, 20, 10);
    show("stars", 4.5);
    root()->clearStarTime();
    root()->playCombatPowerEffect(357, "down");
    show("power", 0.3);
    step(3);
    Common::fight.kind = BattleKind::ExpRaid;
    root()->loadRaidTip();
    // Raises the expected number of live objects by one, for what the raid tip leaves behind.
    ++_alive;
    show("raid", 0.5);
    step(5);
    root()->roleLevelUp();
    show("levelUp", 1);
    step(2);
    Common::gpuStage->mapRender->startEffect(500);
    show("battleEnd", 0.3);
}

TEST_F(Gallery, celebrations)
{
    show("street", 0.1);
    root()->playNewHeroMovie(3);
    show("newHero1", 0.3);
    // The same movie a second later, 1.3 seconds after its start.
    show("newHero2", 1);
    step(6);
    root()->playNewHeroMovie(0, {"skill1_15", "skill1_20"});
    show("newSkills", 1.4);
    step(6);
    auto item = [](const char* name, const char* pic) {
        return Value::record({{"Name", name}, {"Pic", pic}, {"pos", Value::record({{"x", 700.0}, {"y", 400.0}})}});
    };
    root()->playNewMovie(Value::list({item("a", "skill1_15"), item("b", "skill2_9")}), {}, {}, 0.2, 0.8);
    show("newThings", 1);
    step(6);
    root()->playCombatPowerEffect(357, "up");
    show("powerUp", 1.2);
    step(3);
    auto window = make<BaseUI>("Skill", false);
    Common::skillWin.set(window);
    settle();
    // The middle of the 854 x 480 picture.
    root()->showUpEffect(MainRender::UpSkill, 427, 240);
    show("upgrade", 1.1);
    step(1);
    window->closeWin();
}

TEST_F(Gallery, overlays)
{
    show("street", 0.1);
    // Stays open until the end of the test, since the gauges are built on it.
    auto battle = make<BaseUI>("Battle", false);
    settle();
    for (int share : {100, 60, 40, 20}) {
        auto gauge = make<BossHpEffect>(battle);
        gauge->initMaxHp(3);
        // A share of 60 means 600 of 1000 points, reported three times to a gauge set up with 3.
        for (int i = 0; i < 3; ++i) gauge->nowHp(share * 10, 1000);
        // A smaller share sits lower: y is 20, 60, 80 and 100.
        gauge->move(50, 120 - share);
        root()->add(gauge);
    }
    auto face = make<EffectImage>(root()->effectTexture->getTexture("battleFace1"));
    face->setY(130);
    root()->add(face);
    face->goInit();
    for (int num : {1, 25, 120000}) {
        auto slot = make<GoodsItem>();
        slot->setGoodsData(Value::record({{"Pic", "gem_atk_3"}, {"Num", num}, {"GoodsSortId", GoodsSort::GameMoney}}));
        // The child count grows with every slot added, so the three land in different columns out
        // of 300, 370 and 440.
        slot->move(300 + root()->count() % 3 * 70, 30);
        root()->add(slot);
    }
    int x = 420;
    // x grows before each use, which puts the hits at 510, 600 and 690.
    for (const char* hit : {"1_cut", "1_fire", "1_ice"}) root()->addAtkEffect(hit, x += 90, 100, "", 12);
    auto talk = make<TalkTip>();
    root()->add(talk);
    talk->show(1, TalkTip::Greeting);
    talk->move(300, 200);
    auto aura = make<PaBodyEffect>();
    aura->move(600, 330);
    root()->add(aura);
    auto stick = make<JoyStick>(root()->selectCommonByName("moveBg"), root()->selectCommonByName("moveIcon1"),
                                root()->selectCommonByName("moveIcon2"));
    stick->setPosition(110, 380);
    root()->add(stick);
    // This move() takes a touch and doesn't place the stick. The finger lands on its centre and
    // then drags 30 px right and 10 px up.
    stick->move(Touch{.phase = TouchPhase::Began, .point = {110, 380}});
    stick->move(Touch{.phase = TouchPhase::Moved, .point = {140, 370}});
    callOut(stick, "按住这里，带领你的队伍前进", "up");
    show("overlays", 0.5);
    battle->closeWin();
}
